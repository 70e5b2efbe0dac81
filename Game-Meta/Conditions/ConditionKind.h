#pragma once
#include "Game-Meta/Conditions/Condition.h"

// A kind of condition is its configuration, its state and a rule, as a kind of quest is (QuestKind.h). `isMet` names
// the field of its state that says whether it is met. CONDITIONS makes it known.
namespace Game {

// True, so that it can initialise a constant.
bool EnterCondition(std::unique_ptr<ConditionScriptable>, std::string id);

template <class Config, class State, bool State::* isMet>
class ConditionKind : public RuleKind<ConditionScriptable, Config, State> {
 public:
  using Asked = Config;

  bool IsDone(const State& state) const final { return state.*isMet; }
  void Complete(State& state) const final { state.*isMet = true; }
  std::shared_ptr<ConditionConfig> CreateConfigFromSheet(const Vesko::SheetSettings::SheetReader& sheet,
                                                         int row) const final {
    auto config = std::make_shared<Config>();
    ReadOwnFields(Vesko::TypeOf<Config>(), Vesko::TypeOf<ConditionConfig>(), config.get(), Config::kColumns, sheet,
                  row);
    return config;
  }

 protected:
  static bool Meet(State& state, bool isMetNow) {  // true when that is new
    return isMetNow && !std::exchange(state.*isMet, true);
  }
};

#define CONDITIONS(...) VES_FOR_EACH(VES_ENTER_CONDITION, __VA_ARGS__)
#define VES_ENTER_CONDITION(Kind) \
  [[maybe_unused]] static const bool k##Kind##IsEntered = EnterCondition(std::make_unique<Kind>(), Kind::Asked().id);

}  // namespace Game
