#pragma once
#include <vector>

#include "Game-Meta/Events/Event.h"
#include "Game/Scripts/Level/LevelData.h"
#include "app/SaveRecord.h"
#include "ecs/World.h"

// The tape race: three stages within a day. Each level won is a step up, and so it is for the rivals, who play the same
// levels meanwhile. Who is first at the top wins the stage.
namespace Game {

enum class ProgressStateMineDash { EventNotStarted, InStage, WaitingStartNewStage, AllStagesCompleted };
VES_ENUM(ProgressStateMineDash, EventNotStarted, InStage, WaitingStartNewStage, AllStagesCompleted)

enum class StageStateMineDash { InProgress, Won, Lost };
VES_ENUM(StageStateMineDash, InProgress, Won, Lost)

enum class LostStateMineDash { None, OtherPlayerWon, TimeOut };
VES_ENUM(LostStateMineDash, None, OtherPlayerWon, TimeOut)

struct StageSettingsMineDash {
  int prize = 0, levelCount = 0, enemyCount = 0;
  // A rival's chance to win a level, in 1001.
  int winRateForEasyLevel = 0, winRateForMediumLevel = 0, winRateForHardLevel = 0, winRateForVeryHardLevel = 0;
  int weakEnemyWinRate = 0;  // in place of these while the player is not ahead of him; 0: never

  int WinRate(LevelDifficulty) const;
};
VES_FIELDS(StageSettingsMineDash, prize, levelCount, enemyCount, winRateForEasyLevel, winRateForMediumLevel,
           winRateForHardLevel, winRateForVeryHardLevel, weakEnemyWinRate)

struct MineDashSettings {
  static constexpr int StageCount = 3;

  bool enabled = true;
  int showAfterReachedLevel = 10, unlockReachedLevel = 30;
  float tutorialLevelDurationSec = 10;  // what a rival takes for a level with a lesson, which he always wins
  int dailyUnlimitedHeartMin = 15;      // for who joins
  StageSettingsMineDash stage1, stage2, stage3;

  const StageSettingsMineDash& GetStageSettings(int stage) const;
  static const MineDashSettings& Get();
  void Check() const;
};
VES_FIELDS(MineDashSettings, enabled, showAfterReachedLevel, unlockReachedLevel, tutorialLevelDurationSec,
           dailyUnlimitedHeartMin, stage1, stage2, stage3)

struct OtherPlayerDataMineDash {
  int idx = 0;
  int lastSeenStep = 0, realStep = 0;                                   // as the player saw it last, and now
  int lastUnlockedLevel = 1, realLastUnlockedLevel = 1, loopLevel = 1;  // as in the player's own progress
  int usernameIdx = 0, avatarIdx = 0;
  std::int64_t updateTimeTick = 0;  // until then he has played

  std::int64_t levelDurationTicks = 0;  // not stored: of his next level, 0 until it is asked for

  static bool IsLevelWin(LevelDifficulty, const StageSettingsMineDash&, bool passedThisPlayer);  // draws
  void LevelWin(int levelCount);
};
VES_FIELDS(OtherPlayerDataMineDash, idx, lastSeenStep, realStep, lastUnlockedLevel, realLastUnlockedLevel, loopLevel,
           usernameIdx, avatarIdx, updateTimeTick)

struct StageDataMineDash {
  int stage = 0;
  int stageStartLevelNo = 0;
  int thisPlayerLastSeenStep = 0, thisPlayerRealStep = 0;
  std::vector<OtherPlayerDataMineDash> otherPlayerDataList;
  StageStateMineDash stageState{};
  LostStateMineDash lostState{};
  StageSettingsMineDash stageSettings;  // as they were when it began

  void PlayerLevelWin();
  void OtherPlayerLevelWin(int idx);
  void CatchUp(Vesko::DateTime now);  // what the rivals have played since the last time
  void Decide(bool isTimeOut);

 private:
  bool play(OtherPlayerDataMineDash&, Vesko::DateTime now);  // one level, if there was time for it
  void keepBelowTop(const OtherPlayerDataMineDash* winner = nullptr);
};
VES_FIELDS(StageDataMineDash, stage, stageStartLevelNo, thisPlayerLastSeenStep, thisPlayerRealStep, otherPlayerDataList,
           stageState, lostState, stageSettings)

struct MineDashData : SaveRecord<MineDashData> {
  StageDataMineDash stageData;
  int currentStage = 0;  // from 1
  ProgressStateMineDash progressState{};
  bool tutorialShown = false;
  ContestTimer sessionTimer;
  std::vector<int> excludeUserNameIdxList;  // the rivals' names, each of its own

  static EventVisibility EventState() { return VisibilityBy<MineDashSettings>(); }
  bool IsSessionTimeOut() const { return IsEventPeriodOver(sessionTimer); }
  bool CanJoin() const {  // not before it is known how late it is
    return !Vesko::TimeProvider::IsFrozen() && (progressState == ProgressStateMineDash::EventNotStarted ||
                                                progressState == ProgressStateMineDash::WaitingStartNewStage);
  }
  bool IsStageDecided() const {
    return progressState == ProgressStateMineDash::InStage && stageData.stageState != StageStateMineDash::InProgress;
  }

  void StartNewStage(Vesko::Ecs::World&, const StageSettingsMineDash&);
  void CompleteStage();  // a won one
  void FailStage();      // a lost one
  void ResetSession();
  void Update();  // what has happened since the last time
};
VES_FIELDS(MineDashData, stageData, currentStage, progressState, tutorialShown, sessionTimer, excludeUserNameIdxList)

}  // namespace Game
