#pragma once
#include <span>
#include <string>

#include "app/SaveRecord.h"

namespace Game {

struct LevelEntryRemote;

// Where the player stands in the order of levels.
struct ProgressData : SaveRecord<ProgressData> {
  // The level to play next: its number as the player sees it; its place in the unique list, from 1, or beyond the
  // list's end while the player is in the loop; and which level of the endless loop, from 1.
  int lastUnlockedLevel = 1, realLastUnlockedLevel = 1, loopLevel = 1;

  std::string enteredLastUniqSceneName;    // entered and not yet won
  std::string completedLastUniqSceneName;  // last won
  std::string lastPlayedSceneName;         // empty after a win
  bool isLastPlayedLoopLevel = false;

  int lastEnteredLevelTryCount = 0;
  int winStreakCount = 0;
  bool loseStreakOnNewSession = false;  // from a level's start to its end: left unfinished, it costs the streak

  bool lockProgressionOnce = false;  // not stored: the next win only moves the number that the player sees

  static int GetNumberOfUniqLevels();
  bool IsInLoop() const { return realLastUnlockedLevel > GetNumberOfUniqLevels(); }
  // Brings the counters within the bounds of the lists first, also those of a damaged document. 0, which old documents
  // hold, stands for lastUnlockedLevel.
  int GetRealLastUnlockedLevel();

  void LoadScene(std::string_view sceneName);  // a level is entered
  void LevelCompleted();                       // who calls it saves
  void LoseWinStreak();
  void OnAfterPlayerLoad();
  // Moves the player on, never back, when the list has put new levels before the one that was last seen.
  void UpdateLastPlayedUniqLevelIfOutdated(std::span<const LevelEntryRemote> levels);
};
VES_FIELDS(ProgressData, lastUnlockedLevel, realLastUnlockedLevel, loopLevel, enteredLastUniqSceneName,
           completedLastUniqSceneName, lastPlayedSceneName, isLastPlayedLoopLevel, lastEnteredLevelTryCount,
           winStreakCount, loseStreakOnNewSession)

// The level to play next, as the player and all reports number it.
inline int LastUnlockedLevel() {
  return ProgressData::Get().lastUnlockedLevel;
}

struct LevelData : SaveRecord<LevelData> {
  bool forceEnterToLevelFlag = true;  // the game opens the next level, not the main menu; until the first life is lost

  bool ShouldPlayLevel();
};
VES_FIELDS(LevelData, forceEnterToLevelFlag)

}  // namespace Game
