/*
 * Finds the faces of the player and of opponents by id, and keeps the list of those the player
 * owns. Lookups by id go through GetAvatarById, which falls back on the first default face, so
 * callers needn't handle an id that is missing. The profile holds only ids, and
 * OnAfterPlayerLoaded fills the list for a player who has none. Two steps of a level count
 * first-try wins and the longest streak.
 */
#include "app/profile/ProfileAvatar.h"

#include <algorithm>
#include <set>

#include "Game-Meta/Collection/CollectionSettings.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "app/ProgressData.h"
#include "ecs/System.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

ProcessState<std::set<int>> missingOnes;  // of which the log tells

const ProfileAvatarSo* findIn(const std::vector<ProfileAvatarSo>& avatars, int id) {
  const auto found = std::ranges::find(avatars, id, &ProfileAvatarSo::id);
  return found == avatars.end() ? nullptr : &*found;
}

// Among those that are always there, then among the prizes of all albums.
const ProfileAvatarSo* find(int id) {
  if (const auto* const avatar = findIn(ProfileAvatar::Container().allAvatars, id)) return avatar;
  for (const SeasonInfoCollection& season : GlobalSettings<CollectionSettings>::Instance().seasons)
    if (const auto* const avatar = findIn(season.mascotAvatarList, id)) return avatar;
  // insert tells whether the id is new, so a missing face that is asked for in every frame is
  // logged once.
  if (missingOnes->insert(id).second) Log::Warning("There is no face {}; the first one stands in for it", id);
  return nullptr;
}

}  // namespace

const ProfileAvatarContainer& ProfileAvatar::Container() {
  return GlobalSettings<ProfileAvatarContainer>::Instance();
}

const ProfileAvatarSo& ProfileAvatar::GetVeskoAvatar() {
  return GetAvatarById(Container().veskoAvatar);
}

const ProfileAvatarSo& ProfileAvatar::GetAvatarById(int id) {
  if (const ProfileAvatarSo* avatar = find(id)) return *avatar;
  if (const ProfileAvatarSo* avatar = find(Container().defaultAvatars.at(0))) return *avatar;
  throw std::runtime_error("The first default avatar is not among all avatars.");
}

const ProfileAvatarSo& ProfileAvatar::GetUserAvatar() {
  return GetAvatarById(ProfileData::Get().iconIndex);
}

std::vector<const ProfileAvatarSo*> ProfileAvatar::GetAllUnlockedAvatars() {
  std::vector<const ProfileAvatarSo*> unlocked;
  for (const int id : ProfileData::Get().unlockedAvatarIds) unlocked.push_back(&GetAvatarById(id));
  return unlocked;
}

bool ProfileAvatar::IsLocked(const ProfileAvatarSo& avatar) {
  return avatar.seasonPassSpecialAvatar && !SeasonPassData::Get().IsSeasonPassActivated();
}

int ProfileAvatar::GetRandomOtherPlayerAvatarIndex(RandomGenerator& random) {
  const auto& bots = Container().botAvatars;
  return bots.at(static_cast<std::size_t>(random.Range(0, static_cast<int>(bots.size()))));
}

const ProfileAvatarSo& ProfileAvatar::GetOtherPlayerAvatar(int id) {
  return GetAvatarById(id);
}

// Steps of a level
void CountFirstTryWin(Ecs::SystemManager&) {
  if (ProgressData::Get().lastEnteredLevelTryCount == 1) ++ProfileData::Get().firstTryWinCount;
}
void RaiseLongestWinStreak(Ecs::SystemManager&) {
  ProfileData& profile = ProfileData::Get();
  profile.longestWinStreak = std::max(profile.longestWinStreak, ProgressData::Get().winStreakCount);
}

// False means that it was owned already; this keeps new ids from being listed twice.
bool ProfileData::Unlock(int avatarId) {
  if (std::ranges::find(unlockedAvatarIds, avatarId) != unlockedAvatarIds.end()) return false;
  unlockedAvatarIds.push_back(avatarId);
  return true;
}

void ProfileData::OnAfterPlayerLoaded() {
  // Only an empty list is filled, so a default added later doesn't reach players who own
  // something.
  if (!unlockedAvatarIds.empty()) return;
  for (const int id : ProfileAvatar::Container().defaultAvatars) Unlock(id);
  if (veskoFound) Unlock(ProfileAvatar::Container().veskoAvatar);
}

}  // namespace Game
