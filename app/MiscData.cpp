#include "app/MiscData.h"

#include "engine/Preferences.h"

namespace Game {

void MiscData::SetSocialMediaFollowStatus(std::string_view socialMedia, bool isFollowing) {
  socialMediaFollowMap.insert_or_assign(std::string(socialMedia), isFollowing);
  Save();
}

void MiscData::OnAfterPlayerLoad() const {
  for (const auto& [socialMedia, isFollowing] : socialMediaFollowMap)
    Vesko::Preferences::SetInt(socialMedia, isFollowing);
}

}  // namespace Game
