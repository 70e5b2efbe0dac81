#pragma once
#include <span>
#include <string>

#include "app/SaveRecord.h"

namespace Game {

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
};
VES_FIELDS(ProgressData, lastUnlockedLevel, realLastUnlockedLevel, loopLevel, enteredLastUniqSceneName,
           completedLastUniqSceneName, lastPlayedSceneName, isLastPlayedLoopLevel, lastEnteredLevelTryCount,
           winStreakCount, loseStreakOnNewSession)

struct LevelData : SaveRecord<LevelData> {
  bool forceEnterToLevelFlag = true;  // the game opens the next level, not the main menu; until the first life is lost
};
VES_FIELDS(LevelData, forceEnterToLevelFlag)

}  // namespace Game
