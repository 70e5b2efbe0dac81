#pragma once
#include "Game-Meta/Conditions/Condition.h"

// A kind of condition is its configuration, its state and a rule, as a kind of quest is (QuestKind.h). The last field
// of its state says whether it is met. CONDITIONS makes it known.
namespace Game {

bool EnterCondition(std::unique_ptr<ConditionScriptable>,
                    std::string id);  // true, so that it can initialise a constant

bool& MetFlag(const Vesko::Type& state, void* value);

template <class Config, class State>
class ConditionKind : public RuleKind<ConditionScriptable, Config, State> {
 public:
  using Rules = RuleKind<ConditionScriptable, Config, State>;
  using Asked = Config;

  bool IsDone(const State& state) const final { return MetFlag(Vesko::TypeOf<State>(), const_cast<State*>(&state)); }
  void Complete(State& state) const final { MetFlag(Vesko::TypeOf<State>(), &state) = true; }
  std::shared_ptr<ConditionConfig> CreateConfigFromSheet(const Vesko::SheetSettings::SheetReader& sheet,
                                                         int row) const final {
    auto config = std::make_shared<Config>();
    ReadOwnFields(Vesko::TypeOf<Config>(), Vesko::TypeOf<ConditionConfig>(), config.get(), Config::kColumns, sheet,
                  row);
    return config;
  }

 protected:
  static bool Meet(bool& flag, bool isMet) {  // true when that is new
    return isMet && !std::exchange(flag, true);
  }
};

#define CONDITIONS(...) VES_FOR_EACH(VES_ENTER_CONDITION, __VA_ARGS__)
#define VES_ENTER_CONDITION(Kind) \
  [[maybe_unused]] static const bool k##Kind##IsEntered = EnterCondition(std::make_unique<Kind>(), Kind::Asked().id);

}  // namespace Game
