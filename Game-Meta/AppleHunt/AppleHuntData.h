#pragma once
#include <optional>

#include "Game-Meta/AppleHunt/AppleHuntSettings.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/Event.h"
#include "app/SaveRecord.h"

// A day of collecting apples against others. A win brings the more of them the more levels were won in a row before it.
namespace Game {

enum class OtherPlayerStateAppleHunt { NotStarted, Idle, Playing, Finished };
VES_ENUM(OtherPlayerStateAppleHunt, NotStarted, Idle, Playing, Finished)

// A rival. He plays levels in some sittings, by the same rules as the player.
struct OtherPlayerAppleHunt {
  int nameIdx = 0, collectedApple = 0, iconIdx = 0;
  std::string botId;
  int streakIdx = 0;
  int currentSessionCount = 0, totalSessionCount = 0;  // sittings
  std::int64_t lastUpdateTimeTick = -1;                // until then he has lived
  // What is left of each; -1 while it isn't running.
  std::int64_t firstSessionTimerTick = -1, playTimeTimerTick = -1, levelTimerTick = -1, betweenSessionTimerTick = -1;
  OtherPlayerStateAppleHunt state = OtherPlayerStateAppleHunt::NotStarted;

  void Simulate(Vesko::DateTime now, const BotSettingsAppleHunt&);

 private:
  bool rest(std::int64_t& timer, Vesko::DateTime now, const BotSettingsAppleHunt&);
  void play(std::int64_t budget, const BotSettingsAppleHunt&);
  void endLevel(const BotSettingsAppleHunt&);
};
VES_FIELDS(OtherPlayerAppleHunt, nameIdx, collectedApple, iconIdx, botId, streakIdx, currentSessionCount,
           totalSessionCount, lastUpdateTimeTick, firstSessionTimerTick, playTimeTimerTick, levelTimerTick,
           betweenSessionTimerTick, state)

// How far one is on the way through the gift steps.
struct AppleHuntGiftStepProgress {
  int stepIndex = 0;            // how many are done
  int collectedAppleCount = 0;  // for the one after them
  bool operator==(const AppleHuntGiftStepProgress&) const = default;

  const GiftStepAppleHunt& Step() const;  // the one that is on, or the last
  bool IsAllStepsCompleted() const;
  void NextStep();
};
VES_FIELDS(AppleHuntGiftStepProgress, stepIndex, collectedAppleCount)

struct AppleHuntSessionData {
  int streakIdx = 0;
  int collectedApple = 0;
  int lastSeenRank = 0;                           // from 0
  AppleHuntGiftStepProgress playerShownProgress;  // its gifts are paid
  bool resetStreakOnNewSession = false;           // a level was started and is not won yet
  std::vector<OtherPlayerAppleHunt> otherPlayers;

  void GiveAppleByStreak();
  void IncreaseStreak();
  void LoseStreak();
  int GetPlayerOrder() const;  // from 1. Who has as many apples as the player is ahead of him.
  AppleHuntGiftStepProgress GetGiftStepProgressFromCollectedApples() const;
};
VES_FIELDS(AppleHuntSessionData, streakIdx, collectedApple, lastSeenRank, playerShownProgress, resetStreakOnNewSession,
           otherPlayers)

struct AppleHuntData : SaveRecord<AppleHuntData> {
  ContestTimer eventTimer;
  AppleHuntSessionData sessionData;
  bool tutorialShown = false;
  std::vector<int> completedSessionRanks;
  std::string lastSessionDifficultyName;
  int difficultyStreak = 1;                                // how many sessions in a row were that hard
  std::optional<std::vector<int>> oldRequiredAppleCounts;  // of the gift steps when the session began

  // Not stored: what this start of the game has shown.
  int lastShownStreakIdxOnPopup = 0, lastShownStreakIdxOnMainMenu = 0;

  static EventVisibility EventState();
  static bool IsCounting();  // unlocked, and its lesson is over
  bool IsSessionOver() const { return IsEventPeriodOver(eventTimer); }
  void StartNewSession();  // with one apple, which flies in
  void CheckSession();     // at the menu's start: forgets all while the hunt is closed
  void FollowSettings();   // begins anew when the gifts have changed
  void ResetData();
  void OnAfterPlayerLoaded();
};
VES_FIELDS(AppleHuntData, eventTimer, sessionData, tutorialShown, completedSessionRanks, lastSessionDifficultyName,
           difficultyStreak, oldRequiredAppleCounts)

}  // namespace Game
