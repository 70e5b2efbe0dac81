#pragma once
#include <map>
#include <string>
#include <string_view>

#include "app/SaveRecord.h"

namespace Game {

struct MiscData : SaveRecord<MiscData> {
  bool socialMediaFollowUsReminderShown = false;
  std::map<std::string, bool> socialMediaFollowMap;  // "social_reward_TikTok": its reward was granted

  void SetSocialMediaFollowStatus(std::string_view socialMedia, bool isFollowing);
  void OnAfterPlayerLoad() const;  // the preferences know as well who is followed
};
VES_FIELDS(MiscData, socialMediaFollowUsReminderShown, socialMediaFollowMap)

}  // namespace Game
