/*
 * One constant table describes the kinds of gift: when each is granted, what its reports are
 * called, how it looks and which function hands it over. The grant functions share one signature,
 * so a row can hold them as plain pointers, and ProcessClaimedGifts calls them without knowing the
 * kind. They change the player's data and, for several kinds, report the new balance. Find and Of
 * are the way into the table for the other files, and GiftIcon adds the pictures that depend on
 * the amount.
 */
#include <algorithm>

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Gifts/GiftKind.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/SeasonPass/SeasonPassPopup.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"
#include "app/profile/ProfileAvatar.h"
#include "core/Draw.h"
#include "engine/Log.h"
#include "services/Ads.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

namespace {

void grantCoins(World&, Gift gift, const std::string& source) {
  // The source goes along with the coins, so no separate analytics call follows here as it does
  // for keys, tools and boosters.
  EarnGold(LastUnlockedLevel(), gift.amount, source);
  Log::Info("[GiftSystem] Claimed {0} Gold Coins from {1}", gift.amount, source);
}

void grantSeasonPassKeys(World&, Gift gift, const std::string& source) {
  CurrencyBase& keys = GetCurrency(CurrencyType::SeasonPassKey);
  keys.Increase(gift.amount, true);
  // Read after Increase, so the report carries the balance that includes this gift.
  SDK::AnalyticsUtils::SeasonPassKeyTransaction(LastUnlockedLevel(), gift.amount, keys.RealValue(), source);
  Log::Info("[GiftSystem] Claimed {0} Season Pass Keys from {1}", gift.amount, source);
}

// The tool is a template parameter because the table needs a plain function pointer; each
// instantiation fits the grant signature without carrying any data.
template <ToolType tool>
void grantTools(World&, Gift gift, const std::string& source) {
  ToolData& tools = ToolData::Get();
  tools.IncreaseToolCount(tool, gift.amount);
  // The count is asked for after the increase: with 3 owned and 2 given, the report gets 2 as the
  // change and 5 as the result.
  SDK::AnalyticsUtils::BoosterTransaction(LastUnlockedLevel(), NameOf(tool), gift.amount, tools.GetToolCount(tool),
                                          source);
  Log::Info("[GiftSystem] Claimed {0} {1} Tools from {2}", gift.amount, NameOf(tool), source);
}

template <BoosterType booster>
void grantBoosters(World&, Gift gift, const std::string& source) {
  BoosterData& boosters = BoosterData::Get();
  boosters.IncreaseBoosterCount(booster, gift.amount);
  // Must follow the increase too, since the report takes the resulting count.
  SDK::AnalyticsUtils::PreBoosterTransaction(LastUnlockedLevel(), NameOf(booster), gift.amount,
                                             boosters.GetBoosterCount(booster), source);
  Log::Info("[GiftSystem] Claimed {0} {1} Boosters from {2}", gift.amount, NameOf(booster), source);
}

void grantUnlimitedHeart(World& world, Gift gift, const std::string& source) {
  // The amount is a duration here, so 30 means thirty minutes and not thirty hearts.
  Heart::Instance().EarnUnlimitedHeart(TimeSpan::FromMinutes(gift.amount));
  UnlimitedHeartParticleSpawnerSystem::SpawnUnlimitedHeartParticle(world);
  Log::Info("[GiftSystem] Claimed Unlimited Heart for {0} minutes from {1}", gift.amount, source);
}

template <BoosterType booster>
void grantUnlimitedBooster(World&, Gift gift, const std::string& source) {
  // Minutes again; the count of boosters that the player owns stays as it is.
  BoosterData::Get().EarnUnlimitedBooster(booster, TimeSpan::FromMinutes(gift.amount));
  Log::Info("[GiftSystem] Claimed Unlimited Time Booster for {0} minutes from {1}", gift.amount, source);
}

// They open once the player is in the main menu and sees it.
template <GiftType pack>
void grantPacks(World&, Gift gift, const std::string& source) {
  // Only stores the packs with their source. The sequences in GiftSystem.cpp wait for them after
  // their popup is gone.
  CollectionData::Get().AddUnclaimedPiecePack(pack, gift.amount, source);
}

void grantAvatar(World&, Gift gift, const std::string& source) {
  // The amount is the id, so 7 unlocks avatar 7 and not seven avatars. The log line is written
  // only if Unlock reports success.
  if (ProfileData::Get().Unlock(gift.amount))
    Log::Info("[GiftSystem] Claimed New Profile Avatar ID {0} from {1}", gift.amount, source);
}

void grantSeasonPass(World& world, Gift, const std::string& source) {
  // The amount plays no part: an activation is the same whatever number stands in the gift.
  ActivateSeasonPass(world, source);
  Log::Info("[GiftSystem] Claimed Season Pass Activation from {}", source);
}

void grantGrandDeal(World&, Gift, const std::string& source) {
  GrandDealData& deals = GrandDealData::Get();
  // Counts one pass for each claim, whatever the amount, and is raised before Save so that the
  // saved data includes it.
  ++deals.unactivatedBoughtPassCount;
  GrandDealData::Save();
  SDK::AnalyticsUtils::GrandDealOfferPurchased(LastUnlockedLevel(), deals.currentSessionData.DaysLeft());
  Log::Info("[GiftSystem] Claimed Grand Deal Offer from {0}", source);
}

void grantNoAds(World&, Gift, const std::string&) {
  PurchaseData::Get().adsRemoved = true;
  // The flag above is set first and doesn't depend on the service, which may be absent; then there
  // is no banner to hide.
  if (AdService* ads = AdService::Instance()) ads->HideBanner();
  Log::Info("[GiftSystem] Claimed Remove Ads from Gift");
}

std::string noText(int) {
  // An empty text has an effect: GiftUIComp::Bind then centres the icon in the tile.
  return {};
}
std::string sum(int amount) {
  return FormatWithSeparator(std::to_string(amount), '.');
}
std::string count(int amount) {
  // 3 becomes "x3".
  return fmt::format("x{0}", amount);
}
std::string minutes(int amount) {
  // 90 is handed over as a span of an hour and a half, with "h" and "m" as its units.
  return TimeFormatter::FormatTimeLeftUnlimitedHeart(TimeSpan::FromMinutes(amount), "h", "m");
}
std::string isNew(int) {
  // The number would be the avatar's id, which must not be read as a count.
  return "New";
}

// clang-format off
constexpr GiftKind kKinds[] = {
    {GiftType::Coin, GiftTurn::Currency, "_coin", "coin", sum, false, grantCoins},
    {GiftType::SeasonPassKey, GiftTurn::Currency, "_seasonpass_key", "key", sum, false, grantSeasonPassKeys},
    {GiftType::SeasonPassActivation, GiftTurn::SeasonPass, "_seasonpass_activation", "season-pass", noText, false, grantSeasonPass},
    {GiftType::Hammer, GiftTurn::Tool, "_hammer", "hammer", count, false, grantTools<ToolType::Hammer>},
    {GiftType::FreezeTime, GiftTurn::Tool, "_freeze_time", "snowflake", count, false, grantTools<ToolType::FreezeTime>},
    {GiftType::Picker, GiftTurn::Tool, "_picker", "picker", count, false, grantTools<ToolType::Picker>},
    {GiftType::TimeBooster, GiftTurn::Booster, "_time_booster", "time-booster", count, false, grantBoosters<BoosterType::TimeBooster>},
    {GiftType::SnakeTailCutterBooster, GiftTurn::Booster, "_snake_tail_cutter_booster", "scissors", count, false, grantBoosters<BoosterType::TailCutterBooster>},
    {GiftType::UnlimitedHeart, GiftTurn::Heart, "_unlimited_heart", "heart", minutes, true, grantUnlimitedHeart},
    {GiftType::UnlimitedTimeBooster, GiftTurn::Unlimited, "_unlimited_time_booster", "time-booster", minutes, true, grantUnlimitedBooster<BoosterType::TimeBooster>},
    {GiftType::UnlimitedSnakeTailCutterBooster, GiftTurn::Unlimited, "_unlimited_snake_tail_cutter_booster", "scissors", minutes, true, grantUnlimitedBooster<BoosterType::TailCutterBooster>},
    {GiftType::CommonPiecePackCollection, GiftTurn::CommonPack, "_common_piece_pack", "pack-common", count, false, grantPacks<GiftType::CommonPiecePackCollection>},
    {GiftType::RarePiecePackCollection, GiftTurn::RarePack, "_rare_piece_pack", "pack-rare", count, false, grantPacks<GiftType::RarePiecePackCollection>},
    {GiftType::EpicPiecePackCollection, GiftTurn::EpicPack, "_epic_piece_pack", "pack-epic", count, false, grantPacks<GiftType::EpicPiecePackCollection>},
    {GiftType::NewProfileAvatar, GiftTurn::Avatar, "_new_profile_avatar", "", isNew, false, grantAvatar},
    {GiftType::GrandDeal, GiftTurn::Deal, "_grand_deal_offer", "price-tag", noText, false, grantGrandDeal},
    {GiftType::RemoveAds, GiftTurn::Ads, "_remove_ads", "no-ads", noText, false, grantNoAds},
};
// clang-format on

}  // namespace

const GiftKind* GiftKind::Find(GiftType type) {
  // A linear search by type. The table is a constant with static storage, so the pointers and
  // references handed out stay valid for the whole run.
  const auto* found = std::ranges::find(kKinds, type, &GiftKind::type);
  return found == std::end(kKinds) ? nullptr : found;
}

const GiftKind& GiftKind::Of(GiftType type) {
  if (const GiftKind* kind = Find(type)) return *kind;
  // None ends here as well, with '-1' in the message. Callers that may meet it check for None or
  // use Find.
  throw std::invalid_argument(fmt::format("'{}' is no kind of gift", static_cast<int>(type)));
}

std::string GiftIcon(Gift gift) {
  // Up to 50 coins use the icon of the row, 51 to 200 "coins-1" and from 201 on "coins-2".
  if (gift.giftType == GiftType::Coin && gift.amount > 50) return gift.amount > 200 ? "coins-2" : "coins-1";
  // The row of avatars has an empty icon, because the picture depends on the id in the amount.
  if (gift.giftType == GiftType::NewProfileAvatar) return ProfileAvatar::GetAvatarById(gift.amount).avatar;
  return std::string(GiftKind::Of(gift.giftType).icon);
}

}  // namespace Game
