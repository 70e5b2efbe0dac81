#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "app/SaveRecord.h"
#include "services/DateTime.h"

// A gift for who comes back after some days away: once a start of the game, and not again for a while.
namespace Game {

struct WelcomeBackGiftSettings {
  struct Tier {
    int minIncludeDay = 0, maxExcludeDay = -1;  // whole days away; -1: however long
    std::string tierName;                       // in reports
    std::vector<Gift> gifts;
  };
  bool enabled = true;
  int cooldownDay = 7;
  std::vector<Tier> tiers;

  const Tier* GetTierByInactiveDay(int days) const;  // the first that fits, or nullptr
  void Check() const;
};
VES_FIELDS(WelcomeBackGiftSettings::Tier, minIncludeDay, maxExcludeDay, tierName, gifts)
VES_FIELDS(WelcomeBackGiftSettings, enabled, cooldownDay, tiers)

struct WelcomeBackGiftData : SaveRecord<WelcomeBackGiftData> {
  std::int64_t claimLatestTimeTick = 0;  // UTC; 0: never

  int CooldownDaysLeft(Vesko::DateTime sessionStart);  // 0 or less: a gift may come
};
VES_FIELDS(WelcomeBackGiftData, claimLatestTimeTick)

}  // namespace Game
