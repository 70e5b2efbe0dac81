/*
 * Moves the player through the unique levels and then round the loop. LoadScene notes which scene
 * was entered and from which list, and LevelCompleted turns that into progress or, under the lock,
 * into a higher shown number only. GetRealLastUnlockedLevel pulls the counters into range;
 * LevelCompleted calls it after counting up, and UpdateLastPlayedUniqLevelIfOutdated before it
 * compares places.
 */
#include "app/ProgressData.h"

#include <algorithm>

#include "app/LevelList.h"
#include "app/MiscSettings.h"
#include "ecs/System.h"
#include "engine/Log.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

// Steps of a level
void WinStreakIsAtStake(Ecs::SystemManager&) {
  ProgressData::Get().loseStreakOnNewSession = true;
}
void AdvanceProgress(Ecs::SystemManager&) {
  ProgressData::Get().LevelCompleted();
}
void LoseWinStreak(Ecs::SystemManager&) {
  ProgressData::Get().LoseWinStreak();
}

int ProgressData::GetNumberOfUniqLevels() {
  return LevelListSettings::Instance().NumberOfUniqLevels();
}

int ProgressData::GetRealLastUnlockedLevel() {
  // Has to happen before the clamp, which would turn 0 into 1 and lose the player's place.
  if (realLastUnlockedLevel == 0) realLastUnlockedLevel = lastUnlockedLevel;
  realLastUnlockedLevel = std::clamp(realLastUnlockedLevel, 1, GetNumberOfUniqLevels() + 1);
  loopLevel = std::max(loopLevel, 1);
  return realLastUnlockedLevel;
}

void ProgressData::LoadScene(std::string_view sceneName) {
  lastPlayedSceneName = sceneName;
  // Under the lock the scene is being replayed from the list in which it was begun, while IsInLoop
  // judges by the present lists. The older answer is therefore kept.
  if (!lockProgressionOnce) isLastPlayedLoopLevel = IsInLoop();
  if (!IsInLoop()) enteredLastUniqSceneName = sceneName;
}

void ProgressData::LevelCompleted() {
  lastPlayedSceneName.clear();
  loseStreakOnNewSession = false;
  lastEnteredLevelTryCount = 0;
  ++winStreakCount;
  ++lastUnlockedLevel;
  // Reading the lock also clears it, so just one win is held back. The shown number and the streak
  // have already moved by now.
  if (std::exchange(lockProgressionOnce, false)) return;
  // Asked before the counter goes up: with two unique levels, winning the second moves
  // realLastUnlockedLevel from 2 to 3 but leaves loopLevel at 1.
  if (IsInLoop())
    ++loopLevel;
  else
    completedLastUniqSceneName = enteredLastUniqSceneName;
  ++realLastUnlockedLevel;
  // In the loop the line above steps one too far, say from 3 to 4 with two unique levels, and the
  // clamp brings it back to 3.
  GetRealLastUnlockedLevel();
  enteredLastUniqSceneName.clear();
}

void ProgressData::OnAfterPlayerLoad() {
  if (loseStreakOnNewSession) LoseWinStreak();
}

void ProgressData::LoseWinStreak() {
  winStreakCount = 0;
  loseStreakOnNewSession = false;
}

void ProgressData::UpdateLastPlayedUniqLevelIfOutdated(std::span<const LevelEntryRemote> levels) {
  GetRealLastUnlockedLevel();  // or the 0 of an old document would be behind every level
  if (IsInLoop()) return;
  const auto placeOf = [&](const std::string& name) {  // from 1; 0 when it is gone
    const auto found = std::ranges::find(levels, name, &LevelEntryRemote::sceneName);
    return found == levels.end() ? 0 : static_cast<int>(found - levels.begin()) + 1;
  };
  const bool hasSeenIt = !enteredLastUniqSceneName.empty();
  if (!hasSeenIt && completedLastUniqSceneName.empty()) return;
  // A level that was only entered is still to be played, so its own place counts; after a
  // completed one, the next place does. A name that is gone gives 0 or 1, which is never ahead of
  // the clamped counter.
  const int place = hasSeenIt ? placeOf(enteredLastUniqSceneName) : placeOf(completedLastUniqSceneName) + 1;
  if (realLastUnlockedLevel >= place) return;
  Log::Info("[ProgressData] Player {} realLastUnlockedLevel scene, and it is behind{} Updating,old:{}, new:{}",
            hasSeenIt ? "saw the last" : "didnt see the", hasSeenIt ? "," : " ,", realLastUnlockedLevel, place);
  realLastUnlockedLevel = place;
}

bool LevelData::ShouldPlayLevel() {
  // From this level on the flag is cleared in the record itself, not just in the answer.
  if (LastUnlockedLevel() >= GlobalSettings<MiscSettings>::Instance().showMainMenuAfterReachedLevel)
    forceEnterToLevelFlag = false;
  return forceEnterToLevelFlag;
}

}  // namespace Game
