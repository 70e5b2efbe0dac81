/*
 * Holds the rules of the race and plays the rivals, who are simulated from the time that has
 * passed. StartNewStage sets them up at the player's own level; after that Update lets them catch
 * up with the clock and then decides the stage. A decided stage stays as it is until CompleteStage
 * or FailStage moves the session on. When the session's time is over and no stage is under way,
 * Update resets it. The player's own steps come in through ClimbTape.
 */
#include "Game-Meta/MineDash/MineDashData.h"

#include <algorithm>
#include <stdexcept>

#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Events/Rivals.h"
#include "Game-Meta/Quests/QuestCount.h"
#include "app/LevelList.h"
#include "app/ProgressData.h"
#include "app/profile/ProfileAvatar.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

QUEST_COUNT(ClimbStages, MineDashData::Get().currentStage)

int StageSettingsMineDash::WinRate(LevelDifficulty difficulty) const {
  switch (difficulty) {
    case LevelDifficulty::Easy:
      return winRateForEasyLevel;
    case LevelDifficulty::Medium:
      return winRateForMediumLevel;
    case LevelDifficulty::Hard:
      return winRateForHardLevel;
    case LevelDifficulty::VeryHard:
      return winRateForVeryHardLevel;
    default:
      throw std::out_of_range("_levelDifficulty");
  }
}

const StageSettingsMineDash& MineDashSettings::GetStageSettings(int stage) const {
  if (stage < 1 || stage > StageCount) throw std::out_of_range("_stage: Invalid stage number");
  return stage == 1 ? stage1 : stage == 2 ? stage2 : stage3;
}

const MineDashSettings& MineDashSettings::Get() {
  return GlobalSettings<MineDashSettings>::Instance();
}

// A stage without levels would be won as soon as it began, since step 0 would already be the top.
// No rivals at all is allowed. The win rates are not looked at here; IsLevelWin clamps them.
void MineDashSettings::Check() const {
  for (int stage = 1; stage <= StageCount; ++stage) {
    const StageSettingsMineDash& settings = GetStageSettings(stage);
    Refuse(settings.levelCount < 1 || settings.prize < 0 || settings.enemyCount < 0,
           fmt::format("stage {} has no levels, or negative numbers", stage));
  }
}

bool OtherPlayerDataMineDash::IsLevelWin(LevelDifficulty difficulty, const StageSettingsMineDash& settings,
                                         bool passedThisPlayer) {
  constexpr int kHighest = 1000;
  // The weak rate replaces the one for the difficulty and is not combined with it. At 0 or below
  // it is off.
  const bool isHeldBack = passedThisPlayer && settings.weakEnemyWinRate >= 1;
  const int rate = isHeldBack ? settings.weakEnemyWinRate : settings.WinRate(difficulty);
  // A rate of 600 wins on the draws 0 to 599. A rate of 0 can never win, as no draw is below it.
  return Random::Range(0, kHighest + 1) < std::clamp(rate, 0, kHighest);
}

// With 100 unique levels, a rival at real level 100 goes to 101 and his loop count stays. From the
// next win on the real level remains 101 and the loop count grows instead. The loop is therefore
// checked before the real level is raised.
void OtherPlayerDataMineDash::LevelWin(int levelCount) {
  const int uniqueLevels = LevelListSettings::Instance().NumberOfUniqLevels();
  realStep = std::min(realStep + 1, levelCount);
  ++lastUnlockedLevel;
  if (realLastUnlockedLevel > uniqueLevels) ++loopLevel;
  realLastUnlockedLevel = std::min(realLastUnlockedLevel + 1, uniqueLevels + 1);
}

// A win after the stage is decided does not count, and the step stops at the top.
void StageDataMineDash::PlayerLevelWin() {
  if (stageState == StageStateMineDash::InProgress)
    thisPlayerRealStep = std::min(thisPlayerRealStep + 1, stageSettings.levelCount);
}

void StageDataMineDash::OtherPlayerLevelWin(int idx) {
  if (stageState != StageStateMineDash::InProgress) return;
  if (idx < 0 || idx >= std::ssize(otherPlayerDataList)) return Log::Error("Invalid player index: {0}", idx);
  otherPlayerDataList[static_cast<std::size_t>(idx)].LevelWin(stageSettings.levelCount);
}

// The rivals take turns, so that a long absence does not favour the first.
void StageDataMineDash::CatchUp(DateTime now) {
  // Each pass gives a rival one level at most, and passes go on until one in which nobody had time
  // to play. The first to reach the top ends it at once, so the others get no further levels after
  // the race is won.
  for (bool hasPlayed = true; std::exchange(hasPlayed, false);)
    for (OtherPlayerDataMineDash& rival : otherPlayerDataList) {
      hasPlayed |= play(rival, now);
      if (rival.realStep >= stageSettings.levelCount) return;
    }
}

// Returns true when a level was played, won or lost, as both use up time and CatchUp must come
// round again. False means that the rival is at the top or that his level is still running.
bool StageDataMineDash::play(OtherPlayerDataMineDash& rival, DateTime now) {
  if (rival.realStep >= stageSettings.levelCount) return false;
  rival.updateTimeTick = std::min(rival.updateTimeTick, now.ticks);  // the clock may have gone back
  // The stored duration spares the search for the level on each Update while he is still busy with
  // it.
  if (rival.levelDurationTicks != 0 && now.ticks - rival.updateTimeTick < rival.levelDurationTicks) return false;

  const LevelListSettings& levels = LevelListSettings::Instance();
  rival.realLastUnlockedLevel = std::min(rival.realLastUnlockedLevel, levels.NumberOfUniqLevels() + 1);
  const LevelSample level =
      levels.GetLevelSample(rival.lastUnlockedLevel, rival.realLastUnlockedLevel, rival.loopLevel);
  const float seconds = level.HasTutorial() ? MineDashSettings::Get().tutorialLevelDurationSec : level.GetLevelTime();
  // The duration must be above zero. A level of no length would use up no time, and CatchUp would
  // never come to an end; 0 also stands for a duration not yet asked for.
  rival.levelDurationTicks = std::max(TimeSpan::FromSeconds(seconds).ticks, TimeSpan::kSecond);
  if (now.ticks - rival.updateTimeTick < rival.levelDurationTicks) return false;

  // His clock moves by the length of the level, not up to now, so the rest counts towards the next
  // one. After 250 seconds with levels of 100 he has played two and is 50 seconds into the third.
  // The duration goes back to 0 because the next level may differ.
  rival.updateTimeTick += std::exchange(rival.levelDurationTicks, 0);
  const bool hasWon = rival.IsLevelWin(level.GetDifficulty(), stageSettings, rival.realStep >= thisPlayerRealStep);
  // The index must be the rival's place in the list, as StartNewStage sets it. After a loss he
  // plays the same level again.
  if (hasWon || level.HasTutorial()) OtherPlayerLevelWin(rival.idx);
  return true;
}

void StageDataMineDash::Decide(bool isTimeOut) {
  const auto winner = std::ranges::find_if(
      otherPlayerDataList, [this](const auto& rival) { return rival.realStep >= stageSettings.levelCount; });
  // The order of the cases is the rule. Time comes first, so even a player at the top loses when
  // it is over; then the player comes before the rivals, so he wins if both got there in the same
  // Update.
  if (isTimeOut) {
    stageState = StageStateMineDash::Lost;
    lostState = LostStateMineDash::TimeOut;
    // Steps the player has not seen are taken back, so the lost race stands as he last saw it.
    thisPlayerRealStep = thisPlayerLastSeenStep;
    keepBelowTop();
  } else if (thisPlayerRealStep >= stageSettings.levelCount) {
    stageState = StageStateMineDash::Won;
    keepBelowTop();
  } else if (winner != otherPlayerDataList.end()) {
    stageState = StageStateMineDash::Lost;
    lostState = LostStateMineDash::OtherPlayerWon;
    keepBelowTop(&*winner);
  }
}

// Leaves nobody at the top but the winner: with 10 levels, a rival at 10 is set to 9. Without an
// argument this holds for every rival, as when the player has won. The winner is told by his
// address, so it must point into the list itself.
void StageDataMineDash::keepBelowTop(const OtherPlayerDataMineDash* winner) {
  for (OtherPlayerDataMineDash& rival : otherPlayerDataList)
    if (&rival != winner) rival.realStep = std::min(rival.realStep, stageSettings.levelCount - 1);
}

void MineDashData::StartNewStage(World& world, const StageSettingsMineDash& settings) {
  const DateTime now = TimeProvider::Now();
  // The timer and the hearts belong to the session, not to the stage. Later stages run on with the
  // time that is left.
  if (progressState == ProgressStateMineDash::EventNotStarted) {
    const DateTime::Parts clock = now.Calendar();
    sessionTimer.StartDaily(now, clock.hour, clock.minute, 0);
    Heart::Instance().EarnUnlimitedHeart(TimeSpan::FromMinutes(MineDashSettings::Get().dailyUnlimitedHeartMin));
    UnlimitedHeartParticleSpawnerSystem::SpawnUnlimitedHeartParticle(world);
  }
  progressState = ProgressStateMineDash::InStage;
  ProgressData& progress = ProgressData::Get();
  // The record is replaced as a whole, which also clears the steps, the outcome and the old
  // rivals.
  stageData = {.stage = currentStage, .stageStartLevelNo = progress.lastUnlockedLevel, .stageSettings = settings};
  excludeUserNameIdxList.clear();
  for (int i = 0; i < settings.enemyCount; ++i) {
    const int name = BotUsernameContainer::Instance().GetRandomUsernameIndex(excludeUserNameIdxList);
    excludeUserNameIdxList.push_back(name);
    // The start time is taken from the session's timer because CatchUp is given that same clock. A
    // time from another one would give the rivals too many levels or none.
    stageData.otherPlayerDataList.push_back({.idx = i,
                                             .lastUnlockedLevel = progress.lastUnlockedLevel,
                                             .realLastUnlockedLevel = progress.GetRealLastUnlockedLevel(),
                                             .loopLevel = progress.loopLevel,
                                             .usernameIdx = name,
                                             .avatarIdx = ProfileAvatar::GetRandomOtherPlayerAvatarIndex(),
                                             .updateTimeTick = sessionTimer.Now().ticks});
  }
}

void MineDashData::CompleteStage() {
  if (stageData.stageState != StageStateMineDash::Won)
    return Log::Error("[MineDashData] Cannot complete stage that is not won.");
  // From stage 2 it goes to 3 and waits for the player; from 3 it goes to 4, which no settings
  // exist for, and the event is completed. The caller has to save.
  progressState = ++currentStage > MineDashSettings::StageCount ? ProgressStateMineDash::AllStagesCompleted
                                                                : ProgressStateMineDash::WaitingStartNewStage;
}

void MineDashData::FailStage() {
  if (stageData.stageState != StageStateMineDash::Lost)
    return Log::Error("[MineDashData] Cannot fail stage that is not lost.");
  // The stage number stays, so the player tries the same stage again.
  progressState = ProgressStateMineDash::WaitingStartNewStage;
}

// The lesson is not forgotten, so it does not come back with each new session.
void MineDashData::ResetSession() {
  currentStage = 1;
  progressState = ProgressStateMineDash::EventNotStarted;
}

void MineDashData::Update() {
  // Asked before the rivals play, so that one Update works with one answer.
  const bool isTimeOut = IsSessionTimeOut();
  if (progressState == ProgressStateMineDash::InStage) {
    // The outcome waits here for the player even when the session's time is over. The reset can
    // come only after CompleteStage or FailStage has taken the race out of InStage.
    if (IsStageDecided()) return;
    // Before the time is known, rivals would go back to when the player left, and live the hours since twice.
    if (!TimeProvider::IsFrozen()) stageData.CatchUp(sessionTimer.Now());
    stageData.Decide(isTimeOut);
    if (IsStageDecided()) Save();
  } else if (isTimeOut && progressState != ProgressStateMineDash::EventNotStarted) {
    // Reached between stages or after the last one, when nothing is left to show.
    ResetSession();
    Save();
  }
}

// A won level is a step. The last one of the stage decides it at once: the player may come back to the main menu, where
// he sees it, when the race is over.
void ClimbTape(Ecs::SystemManager&) {
  MineDashData& data = MineDashData::Get();
  if (data.progressState != ProgressStateMineDash::InStage) return;
  data.stageData.PlayerLevelWin();
  SDK::AnalyticsUtils::MineDashStepReached(LastUnlockedLevel(), data.currentStage, data.stageData.thisPlayerRealStep);
  // The rivals catch up first within this Update, but Decide looks at the player before them, so
  // his last step wins unless the time is over.
  if (data.stageData.thisPlayerRealStep >= data.stageData.stageSettings.levelCount) data.Update();
}

}  // namespace Game
