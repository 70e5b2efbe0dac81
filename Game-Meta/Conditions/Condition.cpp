/*
 * Keeps the known kinds of condition by id, and lets a Condition, which holds just an id and a
 * state, hand its calls to the rule of its kind.
 */
#include "Game-Meta/Conditions/Condition.h"

#include <map>

#include "Game-Meta/Conditions/ConditionKind.h"

using namespace Vesko;

namespace Game {

namespace {

auto& kinds() {
  // Local to the function, so that it exists as soon as the first kind is entered, even while
  // constants of other files are still being initialised.
  static std::map<std::string, std::unique_ptr<ConditionScriptable>, std::less<>> all;
  return all;
}

}  // namespace

bool EnterCondition(std::unique_ptr<ConditionScriptable> kind, std::string id) {
  // For an id already taken, emplace keeps the first rule and this yields false.
  return kinds().emplace(std::move(id), std::move(kind)).second;
}

const ConditionScriptable* GetConditionScriptable(std::string_view conditionId) {
  const auto found = kinds().find(conditionId);
  return found == kinds().end() ? nullptr : found->second.get();
}

Condition::Condition(const ConditionConfig& config) : id(config.id) {
  const ConditionScriptable* const kind = GetConditionScriptable(id);
  if (!kind) throw std::out_of_range(fmt::format("There is no condition '{}'", id));
  kind->Begin(state, config);
}

void Condition::Update(const LevelHistory* played) {
  // An id without a rule is passed over here, though the constructor throws for it: a condition
  // read from JSON into a default one does not go through that check.
  if (const ConditionScriptable* kind = GetConditionScriptable(id)) kind->Update(state, played);
}

bool Condition::IsMet() {
  const ConditionScriptable* const kind = GetConditionScriptable(id);
  return kind && kind->IsDone(state);
}

void Condition::ForceComplete() {
  if (const ConditionScriptable* kind = GetConditionScriptable(id)) kind->ForceComplete(state);
}

}  // namespace Game
