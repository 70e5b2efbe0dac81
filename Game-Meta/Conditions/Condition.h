#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Game-Meta/Quests/Rule.h"

// Who gets an offer: grand deal and session event test the player against conditions from their settings.
namespace Game {

// What is asked for:  {"type": "WinStreakConditionConfig", "winStreakCount": 3}
struct ConditionConfig : RuleConfig {
  std::string id;  // names its kind; set by the kind's own struct

  ConditionConfig() = default;
  explicit ConditionConfig(const char* kind) : id(kind) {}
};
VES_FIELDS(ConditionConfig, id)

// A condition that the player is on the way to meet. Once met it stays so, with one exception (CollectionCondition).
struct Condition {
  std::string id;
  RuleState state;

  Condition() = default;
  explicit Condition(const ConditionConfig&);

  void Update(const LevelHistory* played);  // see Rule::Update
  bool IsMet();
  void ForceComplete();
};
VES_FIELDS(Condition, id, state)

class ConditionScriptable : public Rule {
 public:
  virtual std::shared_ptr<ConditionConfig> CreateConfigFromSheet(const Vesko::SheetSettings::SheetReader&,
                                                                 int row) const = 0;
};

const ConditionScriptable* GetConditionScriptable(std::string_view conditionId);  // nullptr when there is none

}  // namespace Game
