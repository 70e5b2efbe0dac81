#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/Templates.h"

namespace SDK {

// What a phone lays over the game for others: an ad, the store's page, a question for a rating. This stand-in is a
// template whose buttons end it. It stays over everything, also when the scene changes.
class OutsidePage : public Vesko::BehaviourOf<OutsidePage> {
 public:
  // A click on the nth button calls the nth answer, after a moment, as a real one takes its time. One without an answer
  // closes the page at once, and nobody hears of it.
  using Answers = std::vector<std::function<void()>>;
  static void Open(std::string_view templateName, Answers, const Vesko::TemplateArguments& = {});
  static bool IsAnyOpen();

  void Awake() override;

 private:
  void choose(std::size_t button);
  Vesko::Routine answer(std::function<void()>);
  Answers answers;
};
VES_FIELDS(OutsidePage)

}  // namespace SDK
