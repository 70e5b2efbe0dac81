/*
 * Decides whether the player has been away long enough for a gift, and if so asks the main menu's
 * schedule to run the coroutine that hands it out. That takes known session times, a cooldown that
 * is over and a tier that fits the days away. The coroutine claims and saves first and shows the
 * popup last, so quitting during the popup neither loses the gift nor brings it twice.
 */
#include "Game-Meta/WelcomeBackGift/WelcomeBackGift.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/ProgressData.h"
#include "app/TimeManager.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

ProcessState<bool> thisSessionClaimed;

Routine give(World& world, WelcomeBackGiftSettings::Tier tier, int daysAway, DateTime sessionStart) {
  std::vector<GiftGroup> gifts;
  for (const Gift& gift : tier.gifts) gifts.push_back(GiftGroup::SingleGift(gift.giftType, gift.amount));
  gifts = GiftGroup::MergeGifts(gifts);
  // Read before the claims, since the coin gifts are added to it below: 10 coins and gifts of 100
  // and 50 are reported as 160.
  int coins = GoldCoin::Instance().RealValue();
  for (const GiftGroup& group : gifts) {
    if (group.gifts[0].giftType == GiftType::Coin) coins += group.gifts[0].amount;
    group.Claim(world, "WelcomeBackGift");
  }
  Log::Info("[WelcomeBackGiftData] give welcome back gifts to the player and reset the day.Day: {0}", daysAway);
  SDK::AnalyticsUtils::WelcomeBackGiftClaimed(LastUnlockedLevel(), daysAway, tier.tierName, coins);
  *thisSessionClaimed = true;
  WelcomeBackGiftData::Get().claimLatestTimeTick = sessionStart.ticks;
  WelcomeBackGiftData::Save();
  co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(gifts, world, &GetTemplate("WelcomeBackGiftPopup")));
}

}  // namespace

void GiveWelcomeBackGift(Ecs::SystemManager& systems) {
  const WelcomeBackGiftSettings& settings = GlobalSettings<WelcomeBackGiftSettings>::Instance();
  if (!settings.enabled || *thisSessionClaimed) return;
  const auto session = TimeManager::TryGetSessionInfo();
  if (!session || WelcomeBackGiftData::Get().CooldownDaysLeft(session->thisSessionStart) > 0) return;
  const int daysAway = (session->thisSessionStart - session->prevSessionEnd).Days();
  if (const WelcomeBackGiftSettings::Tier* tier = settings.GetTierByInactiveDay(daysAway))
    systems.Get<MainMenuScheduleSystem>().Request("WelcomeBackGiftControlTask",
                                                  give(systems.world, *tier, daysAway, session->thisSessionStart));
}

int WelcomeBackGiftData::CooldownDaysLeft(DateTime sessionStart) {
  if (claimLatestTimeTick == 0) return 0;
  // The clock was ahead on that day, and has been turned back.
  if (claimLatestTimeTick - sessionStart.ticks > TimeSpan::kDay) {
    // The full cooldown now starts from this session. Left as it was, a claim 400 days ahead would
    // hold gifts back for 407 days with a cooldown of 7.
    claimLatestTimeTick = sessionStart.ticks;
    Save();
  }
  return GlobalSettings<WelcomeBackGiftSettings>::Instance().cooldownDay -
         TimeSpan{sessionStart.ticks - claimLatestTimeTick}.Days();
}

// The lower bound belongs to a tier and the upper one does not: of 1 to 3 and 3 to 7, day 3 takes
// the second. The result points into tiers, so it holds while that list is unchanged.
const WelcomeBackGiftSettings::Tier* WelcomeBackGiftSettings::GetTierByInactiveDay(int days) const {
  const auto found = std::ranges::find_if(tiers, [days](const Tier& tier) {
    return days >= tier.minIncludeDay && (tier.maxExcludeDay == -1 || days < tier.maxExcludeDay);
  });
  return found == tiers.end() ? nullptr : &*found;
}

void WelcomeBackGiftSettings::Check() const {
  for (const Tier& tier : tiers) RefuseFaultyGifts(tier.gifts);
}

}  // namespace Game
