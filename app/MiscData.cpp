/*
 * Records which social network rewards were granted and copies that record into the preferences
 * after loading.
 */
#include "app/MiscData.h"

#include <fmt/format.h>

#include "engine/Preferences.h"
#include "services/sdk/SocialNetworks.h"

using namespace Vesko;

namespace Game {

// The key is stored as given, so it must have the full "social_reward_" form that
// OnAfterPlayerLoad looks up.
void MiscData::SetSocialMediaFollowStatus(std::string_view socialMedia, bool isFollowing) {
  socialMediaFollowMap.insert_or_assign(std::string(socialMedia), isFollowing);
  Save();
}

void MiscData::OnAfterPlayerLoad() const {
  for (const EnumName& network : TypeOf<SDK::SocialNetwork>().Names()) {
    const std::string name = fmt::format("social_reward_{}", network.name);
    const auto found = socialMediaFollowMap.find(name);
    // A network missing from the map counts as 0, so a stale 1 in the preferences is cleared.
    const int isPaid = found != socialMediaFollowMap.end() && found->second;
    if (Preferences::GetInt(name) != isPaid) Preferences::SetInt(name, isPaid);
  }
}

}  // namespace Game
