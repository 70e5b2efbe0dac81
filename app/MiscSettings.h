#pragma once
#include "engine/Fields.h"

namespace Game {

struct MiscSettings {
  int showRateUsLevel = 0;
  int showSocialMediaFollowUsReminderLevel = 50;
  int showRateUsIntervalInDays = 0;
  int showMainMenuAfterReachedLevel = 0;  // below it, a win leads straight to the next level
};
VES_FIELDS(MiscSettings, showRateUsLevel, showSocialMediaFollowUsReminderLevel, showRateUsIntervalInDays,
           showMainMenuAfterReachedLevel)

}  // namespace Game
