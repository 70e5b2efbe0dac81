/*
 * Reports to analytics how offer popups fare, and asks the scheduler for the rating request and
 * the social media reminder when they are due. Update enters each new popup in liveOffers with the
 * purchases made so far; it leaves the list as accepted when that count rises, or as rejected when
 * the popup is gone. The two requests depend on saved marks, which their routines write before
 * they show anything.
 */
#include <algorithm>
#include <numeric>

#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game-Meta/Shop/Offers/Offers.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/AppData.h"
#include "app/MiscData.h"
#include "app/MiscSettings.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"
#include "services/MiscService.h"
#include "services/Settings.h"
#include "services/sdk/SocialNetworks.h"

namespace Game {

VES_COMPONENTS(OfferPopupComp)
SYSTEM_PHASES(OfferSystem, Update, AskForPopups)

namespace {

std::vector<std::string> productsOf(const std::vector<ShopItemType>& types) {
  std::vector<std::string> ids;
  for (const ShopItemType type : types)
    for (const ShopSettingsEntry& product : GlobalSettings<ShopSettings>::Instance().GetSettingsList(type))
      if (ShopSystem::IsSold(product)) ids.push_back(product.productId);
  return ids;
}

// Counts all purchases ever made, so a single result says little; only the growth since the offer
// appeared does. With two earlier purchases the offer is accepted at three.
int countPurchases(const std::vector<std::string>& productIds) {
  const PurchaseData& purchases = PurchaseData::Get();
  return std::accumulate(productIds.begin(), productIds.end(), 0,
                         [&](int sum, const std::string& id) { return sum + purchases.PurchaseCount(id); });
}

bool isRatingDue() {
  const MiscSettings& settings = GlobalSettings<MiscSettings>::Instance();
  const int today = InstallInformation::Get().GetDaysSinceInstall();
  int& lastDay = OfferData::Get().lastRateUsShowDay;
  // With a stored day 40 and today 10, the stored day becomes 10, so the interval runs from now
  // and not from day 40. The -1 survives, being smaller than any day here.
  lastDay = std::min(lastDay, std::max(today, 0));  // the clock was ahead on that day
  const int days = today - lastDay;
  return LastUnlockedLevel() >= settings.showRateUsLevel &&
         (lastDay == -1 || days >= settings.showRateUsIntervalInDays);
}

// One enabled network whose reward is still to be had is enough; with none left the reminder would
// promise nothing.
bool isReminderDue() {
  using enum SDK::SocialNetwork;
  return !MiscData::Get().socialMediaFollowUsReminderShown &&
         LastUnlockedLevel() >= GlobalSettings<MiscSettings>::Instance().showSocialMediaFollowUsReminderLevel &&
         std::ranges::any_of(std::array{Facebook, Instagram, TikTok}, [](auto network) {  // it promises coins
           auto& networks = SDK::SocialNetworks::Instance();
           return networks.IsEnabled(network) && !networks.IsRewardReceived(network);
         });
}

Routine showRateUs() {
  // Stored first, so that the next check counts zero days since the last request.
  OfferData::Get().lastRateUsShowDay = InstallInformation::Get().GetDaysSinceInstall();
  OfferData::Save();
  MiscService::Instance()->ShowRateUs();
  co_return;
}

Routine showReminder(World& world) {
  MiscData::Get().socialMediaFollowUsReminderShown = true;
  MiscData::Save();
  Instantiate(world, GetTemplate("SocialMediaFollowReminderPopup"));
  SDK::AnalyticsUtils::SocialMediaReminderPopupShown(LastUnlockedLevel());
  co_return;
}

}  // namespace

void OfferSystem::Update() {
  Q().For([this](Entity popup, OfferPopupComp& offer) {
    // Marks the popup while reading the mark, so that later frames do not enter it again.
    if (std::exchange(offer.isReported, true)) return;
    std::vector<std::string> ids = productsOf(offer.productTypes);
    // Taken when the popup is first seen; a purchase counts as acceptance only if it comes after
    // this.
    const int bought = countPurchases(ids);
    liveOffers.push_back({popup, offer.offerType, std::move(ids), bought});
    SDK::AnalyticsUtils::OfferShown(LastUnlockedLevel(), offer.offerType);
  });
  // First who has bought: a purchase may close its popup in the same frame.
  std::erase_if(liveOffers, [](const LiveOffer& offer) {
    if (countPurchases(offer.offeredProductIds) <= offer.lastOfferedPurchaseCount) return false;
    SDK::AnalyticsUtils::OfferAccepted(LastUnlockedLevel(), offer.offerType);
    return true;
  });
  // Offers with a purchase have left the list by now, so a popup that is gone means that nothing
  // was bought.
  std::erase_if(liveOffers, [](const LiveOffer& offer) {
    if (offer.entity.IsAlive()) return false;
    SDK::AnalyticsUtils::OfferRejected(LastUnlockedLevel(), offer.offerType);
    return true;
  });
}

void OfferSystem::AskForPopups() {
  if (isRatingDue()) Get<MainMenuScheduleSystem>().Request("ShowRateUs", showRateUs());
  if (isReminderDue()) Get<MainMenuScheduleSystem>().Request("SocialMediaFollowUsReminder", showReminder(world()));
}

}  // namespace Game
