/*
 * Opens a page from a template and turns a click on one of its buttons into a call of the answer
 * with the same index. Awake connects the buttons, choose locks them, and answer waits, removes
 * the page and makes the call.
 */
#include "services/sdk/OutsidePage.h"

#include "engine/Random.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Widgets.h"

namespace SDK {

using namespace Vesko;

VES_BEHAVIOURS(OutsidePage)

void OutsidePage::Open(std::string_view templateName, Answers answers, const TemplateArguments& arguments) {
  // The template must carry an OutsidePage, as the result of Get is used unchecked.
  Clone(GetTemplate(templateName, arguments)).Get<OutsidePage>()->answers = std::move(answers);
}

bool OutsidePage::IsAnyOpen() {
  return FindBehaviour<OutsidePage>() != nullptr;
}

void OutsidePage::Awake() {
  Owner().KeepAcrossScenes();
  if (auto* canvas = Owner().Get<Canvas>()) canvas->sortingOrder = 9999;
  const auto buttons = Owner().AllInChildren<Button>();
  // The handler keeps only the index and looks into answers at the click, so the buttons can be
  // connected before Open has filled it. The order of the buttons must match that of the answers.
  for (std::size_t i = 0; i < buttons.size(); ++i) buttons[i]->clicked.Add([this, i] { choose(i); });
}

void OutsidePage::choose(std::size_t button) {
  // During the wait a second click would otherwise start a second answer.
  for (Button* one : Owner().AllInChildren<Button>()) one->interactable = false;
  if (button < answers.size() && answers[button])
    StartRoutine(answer(answers[button]));
  else
    Owner().Destroy();
}

Routine OutsidePage::answer(std::function<void()> call) {
  // call is a parameter by value, so the coroutine keeps its own copy over the wait.
  co_await WaitSeconds(Random::Range(0.5f, 1.0f));
  Owner().Destroy();
  call();
}

}  // namespace SDK
