#pragma once
#include <map>
#include <optional>

#include "Game-Meta/Conditions/Condition.h"
#include "app/SaveRecord.h"
#include "services/Clock.h"

// "Lucky time": after a good or a bad run the player may win a prize that changes some rule for some minutes. Who has
// such a rule asks for it:
//
//   coins *= SessionEventData::PrizeAmount(PrizeType::CoinMultiplier, 1);
namespace Game {

enum class PrizeType {  // their numbers are saved
  None,
  UnlimitedHeart,
  EffectiveTools,
  AdventurersGiftAutoFill,
  UnlimitedBoosters,
  MoreBoosterWhileAdventurersGiftActive,
  EffectiveToolsWhileAdventurersGiftActive,
  TovriPassKeyAndAppleMultiplier,
  CoinMultiplier,
  ExtraPieceInPiecePack
};
VES_ENUM(PrizeType, None, UnlimitedHeart, EffectiveTools, AdventurersGiftAutoFill, UnlimitedBoosters,
         MoreBoosterWhileAdventurersGiftActive, EffectiveToolsWhileAdventurersGiftActive,
         TovriPassKeyAndAppleMultiplier, CoinMultiplier, ExtraPieceInPiecePack)

struct PrizeSettings {
  PrizeType prizeType{};
  int amount = 0;       // how many times as much, or how many more
  int minute = 0;       // how long
  int probability = 0;  // against the others; 0: never
};
VES_FIELDS(PrizeSettings, prizeType, amount, minute, probability)

enum class ConditionGroup { None, Win, Lose };
VES_ENUM(ConditionGroup, None, Win, Lose)

enum class SessionEventState { CheckConditions, Prize, Cooldown };
VES_ENUM(SessionEventState, CheckConditions, Prize, Cooldown)

struct SessionEventData : SaveRecord<SessionEventData> {
  SessionEventState state{};
  Vesko::PeriodTimer eventPeriodTimer;  // the day
  std::vector<Condition> activeConditions;
  std::vector<ConditionGroup> conditionGroups;  // of each condition
  Vesko::DateTimeTimer prizeTimer;
  std::optional<PrizeSettings> activePrizeSettings;
  int prizeMissCount = 0;  // since the last prize
  Vesko::DateTimeTimer cooldownTimer;

  static bool IsUnlocked();
  static bool IsActivePrize(PrizeType);
  static int PrizeAmount(PrizeType, int otherwise);  // while it is not active
  static bool IsPrizeValid(PrizeType);               // what it changes is open to the player

  bool HasPrize() const { return state == SessionEventState::Prize && activePrizeSettings; }
  bool TryToGivePrize(ConditionGroup);  // one draw: the prize, or nothing
  void ReInitializeConditions();
  void StartNewDay();
};
VES_FIELDS(SessionEventData, state, eventPeriodTimer, activeConditions, conditionGroups, prizeTimer,
           activePrizeSettings, prizeMissCount, cooldownTimer)

struct PrizeSettingsList {
  std::vector<PrizeSettings> prizeSettingsList;
};
VES_FIELDS(PrizeSettingsList, prizeSettingsList)

struct ConditionConfigRemoteSessionEvent {
  std::shared_ptr<ConditionConfig> conditionConfig;
  ConditionGroup conditionGroup{};
};
VES_FIELDS(ConditionConfigRemoteSessionEvent, conditionConfig, conditionGroup)

struct SessionEventRemoteSettings {
  bool enabled = false;
  int enableAfterReachedLevel = 0;
  int prizingProbabilityAfterConditionMet = 50;  // per cent
  int cooldownTimeMin = 10;
  std::vector<ConditionConfigRemoteSessionEvent> conditionConfigs;
  std::map<ConditionGroup, PrizeSettingsList> prizeSettingsGroupMap;

  static const SessionEventRemoteSettings& Get();
  ConditionGroup GetConditionGroup(const Condition&) const;  // of the first one with its id
  void Check() const;
};
VES_FIELDS(SessionEventRemoteSettings, enabled, enableAfterReachedLevel, prizingProbabilityAfterConditionMet,
           cooldownTimeMin, conditionConfigs, prizeSettingsGroupMap)

}  // namespace Game
