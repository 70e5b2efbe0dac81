#pragma once
#include <map>
#include <string>

#include "app/SaveRecord.h"

namespace Game {

struct MiscData : SaveRecord<MiscData> {
  bool socialMediaFollowUsReminderShown = false;
  std::map<std::string, bool> socialMediaFollowMap;  // "social_reward_TikTok": its reward was granted
};
VES_FIELDS(MiscData, socialMediaFollowUsReminderShown, socialMediaFollowMap)

}  // namespace Game
