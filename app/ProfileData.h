#pragma once
#include <string>
#include <vector>

#include "app/SaveRecord.h"

namespace Game {

struct ProfileData : SaveRecord<ProfileData> {
  std::string username = "Player";
  int iconIndex = 0;        // id of the chosen avatar
  bool veskoFound = false;  // the hidden avatar
  std::vector<int> unlockedAvatarIds;
  int firstTryWinCount = 0;
  int collectedTovriCount = 0;  // snakes brought home
  int beatenChampTimeCount = 0;
  int longestWinStreak = 0;

  bool Unlock(int avatarId);   // false when the player has it already
  void OnAfterPlayerLoaded();  // a new player gets the default avatars
};
VES_FIELDS(ProfileData, username, iconIndex, veskoFound, unlockedAvatarIds, firstTryWinCount, collectedTovriCount,
           beatenChampTimeCount, longestWinStreak)

}  // namespace Game
