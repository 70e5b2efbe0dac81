#pragma once
#include <span>
#include <string>

#include "Game-Meta/Quests/LevelHistory.h"

namespace Vesko::SheetSettings {
class SheetReader;
}

// What quests (Quest.h) and the conditions of offers (Condition.h) share. A configuration says what is asked for, a
// state how far the player is, and a kind holds the rule that leads from one to the other.
namespace Game {

struct RuleConfig {
  virtual ~RuleConfig() = default;
};

// A record of the rule's kind, kept as text in the player's document. It is read when the text has changed, not in
// every frame.
class RuleState {
 public:
  std::string state;

  template <class T>
  T* Read() {  // nullptr when the text is no such record
    return static_cast<T*>(read(Vesko::TypeOf<T>()));
  }
  template <class T>
  void Write(const T& value) {
    record = Vesko::AnyValue(Vesko::TypeOf<T>(), &value);
    knownType = &Vesko::TypeOf<T>();
    Keep();
  }
  void Keep();  // after a change of the record

 private:
  void* read(const Vesko::Type&);

  Vesko::AnyValue record;  // empty when the text was none
  const Vesko::Type* knownType = nullptr;
  std::string knownText;
};
VES_FIELDS(RuleState, state)

class Rule {
 public:
  virtual ~Rule() = default;

  virtual bool Takes(const RuleConfig&) const = 0;
  virtual void Begin(RuleState&, const RuleConfig&) const = 0;
  virtual bool CanRead(RuleState&) const = 0;
  // `played`: the levels since the last time; each is counted once. nullptr in all other frames.
  virtual void Update(RuleState&, const LevelHistory* played) const = 0;
  virtual bool IsDone(RuleState&) const = 0;
  virtual void ForceComplete(RuleState&) const = 0;
};

// `Family` derives from Rule. What a kind writes itself is how it starts, and one of the three below that.
template <class Family, class Config, class State>
class RuleKind : public Family {
 public:
  virtual State Start(const Config& asked) const = 0;
  virtual void OnLevel(State&, const QuestLevelData&) const {}
  virtual void AfterLevels(State&) const {}
  virtual bool Follow(State&) const { return false; }  // a live value, each frame: true when the state has changed
  virtual bool IsDone(const State&) const = 0;
  virtual void Complete(State&) const = 0;  // at once, for the development tools

  bool Takes(const RuleConfig& config) const final { return dynamic_cast<const Config*>(&config); }
  void Begin(RuleState& state, const RuleConfig& config) const final {
    state.Write(Start(dynamic_cast<const Config&>(config)));
  }
  bool CanRead(RuleState& state) const final { return state.Read<State>(); }
  void Update(RuleState& state, const LevelHistory* played) const final {
    State* const record = state.Read<State>();
    if (!record) return;
    bool hasChanged = Follow(*record);
    if (played) {
      for (const QuestLevelData& level : *played) OnLevel(*record, level);
      AfterLevels(*record);
      hasChanged = true;
    }
    if (hasChanged) state.Keep();
  }
  bool IsDone(RuleState& state) const final {
    const State* const record = state.Read<State>();
    return record && IsDone(*record);
  }
  void ForceComplete(RuleState& state) const final {
    State* const record = state.Read<State>();
    if (!record) return;
    Complete(*record);
    state.Keep();
  }
};

// The fields that a configuration adds to those of its base, as a text: "3_Hard". It tells whether they have changed.
std::string HashOfOwnFields(const Vesko::Type& config, const Vesko::Type& base, const void* value);

// Fills the same fields from a designer's table, whose columns are named in their order. Empty and invalid cells leave
// the default.
void ReadOwnFields(const Vesko::Type& config, const Vesko::Type& base, void* value,
                   std::span<const char* const> columns, const Vesko::SheetSettings::SheetReader&, int row);

}  // namespace Game
