#pragma once
#include <string>
#include <vector>

#include "app/ProfileData.h"
#include "engine/Random.h"

namespace Game {

struct ProfileAvatarSo {
  int id = 0;
  std::string avatar;                    // its picture
  bool seasonPassSpecialAvatar = false;  // usable only while the premium season pass is active
};
VES_FIELDS(ProfileAvatarSo, id, avatar, seasonPassSpecialAvatar)

struct ProfileAvatarContainer {
  std::vector<ProfileAvatarSo> allAvatars;  // that a player can own
  // Ids of those:
  int veskoAvatar = 0;              // the hidden one
  std::vector<int> defaultAvatars;  // every player has them; the first one stands in for any that is missing
  std::vector<int> botAvatars;      // of simulated opponents
};
VES_FIELDS(ProfileAvatarContainer, allAvatars, veskoAvatar, defaultAvatars, botAvatars)

struct ProfileSettings {
  bool enabled = true;
  int userNameMaxLength = 15;
};
VES_FIELDS(ProfileSettings, enabled, userNameMaxLength)

namespace ProfileAvatar {
const ProfileAvatarContainer& Container();
const ProfileAvatarSo& GetVeskoAvatar();
const ProfileAvatarSo& GetAvatarById(int id);
const ProfileAvatarSo& GetUserAvatar();
std::vector<const ProfileAvatarSo*> GetAllUnlockedAvatars();  // in the order in which they were unlocked
bool IsLocked(const ProfileAvatarSo&);                        // owned, and yet not to be chosen now

// The id for a new opponent.
int GetRandomOtherPlayerAvatarIndex(Vesko::RandomGenerator& = Vesko::SharedRandom());
const ProfileAvatarSo& GetOtherPlayerAvatar(int id);
}  // namespace ProfileAvatar

}  // namespace Game
