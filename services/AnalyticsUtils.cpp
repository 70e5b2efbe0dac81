/*
 * Turns what happens in the game into analytics reports, along three routes. Most functions name
 * an Event, chain its parameters onto it and end with Send, which takes the level number and
 * passes the event on. Changes of what the player owns skip Event and go through transaction()
 * straight to the publisher. A store purchase is first verified by the publisher, and its revenue
 * is tracked from the callback once the answer is positive. No state is kept here between calls;
 * the callers supply every number, and the percentage of a level that remains is the one figure
 * worked out on the way.
 */
#include "services/AnalyticsUtils.h"

#include "engine/Log.h"
#include "engine/RunMode.h"
#include "services/AnalyticsEvent.h"
#include "services/BuildSettings.h"
#include "services/sdk/Attribution.h"
#include "services/sdk/PublisherAnalytics.h"
#include "services/sdk/Store.h"

namespace SDK::AnalyticsUtils {

namespace {

constexpr std::string_view LoopLevelPrefix = "LOOP_";

// Gives "LOOP_017" for "017" in a loop level and plain "017" otherwise, so that the two can be
// told apart in the reports. The result is a new string. Used as an argument in a chain, it lives
// until the end of the whole statement and so outlasts the Send call.
std::string uniqueLevelId(std::string_view id, bool isLoopLevel) {
  return std::string(isLoopLevel ? LoopLevelPrefix : "") + std::string(id);
}

// Shared by LevelFailed and KeepPlayingPurchased, so both report the same figure for the same
// counts. The result is not clamped: it lies between 0 and 100 as long as the remaining count lies
// between 0 and the initial one.
double remainingPercentage(int initialSnakeCount, int remainingSnakeCount) {
  // Covers zero and negative counts, which would otherwise end in a division by zero or a
  // meaningless sign. A reported 0 can therefore mean that nothing was left or that no count was
  // known.
  if (initialSnakeCount < 1) return 0;
  // The casts keep the fraction: 3 of 8 gives 37.5, while dividing the ints would give 0. The
  // arithmetic is done in float and widened on return, so a third comes out with float precision
  // only.
  return static_cast<float>(remainingSnakeCount) / static_cast<float>(initialSnakeCount) * 100;
}

// The common end of the five transaction functions below. It builds no Event, so what is set up
// for events, such as a parameter modifier, has no part in it.
void transaction(std::string_view type, int levelNo, int amount, int finalAmount, std::string_view source) {
  // The handlers that LoadServices picks for each mode are not involved here, so the mode has to
  // be checked by hand. In Development a transaction leaves no trace, not even in the log.
  if (Vesko::runMode == Vesko::RunMode::Development) return;
  PublisherAnalytics::Instance().Transaction(type, levelNo, amount, finalAmount, source);
}

}  // namespace

// The event name ends in "_common", but the publisher reports it as "level_started" with the level
// and the id in fixed places, as the tests show. The same goes for the completed and the failed
// level. Changing one of these names means changing whatever matches on it.
void LevelStarted(int levelNo, std::string_view uniqLevelId, int goldCoin, bool isLoopLevel) {
  Event("level_started_common")
      .Set(KeyCustom::UniqueLevelId, uniqueLevelId(uniqLevelId, isLoopLevel))
      .Set(KeyCustom::GoldCoin, goldCoin)
      .Send(levelNo);
}

// Takes the plain id and the loop flag separately, like LevelStarted. Both calls need the same
// pair for one level, or the start and the end are reported under different ids.
void LevelCompleted(int levelNo, std::string_view uniqLevelId, float timePassed, int heart, bool isLoopLevel,
                    int oldAdventurersGiftStep, int winStreakCount) {
  Event("level_completed_common")
      .Set(KeyCustom::UniqueLevelId, uniqueLevelId(uniqLevelId, isLoopLevel))
      .Set(KeyCustom::TimePassed, timePassed)
      .Set(KeyCustom::Heart, heart)
      .Set(KeyCustom::AdventurersGiftStep, oldAdventurersGiftStep)
      .Set(KeyCustom::WinStreakCount, winStreakCount)
      .Send(levelNo);
}

// The two snake counts are not sent themselves, only the percentage made from them. The wipe out
// flag reaches the publisher under another name, "island_quest_active", so searching the reports
// for the name used here finds nothing.
void LevelFailed(int levelNo, std::string_view uniqLevelId, std::string_view reason, int heart, bool isLoopLevel,
                 int oldAdventurersGiftStep, int initialSnakeCount, int remainingSnakeCount, bool isWipeOutActive) {
  Event("level_failed_common")
      .Set(KeyCustom::UniqueLevelId, uniqueLevelId(uniqLevelId, isLoopLevel))
      .Set(KeyCustom::Reason, reason)
      .Set(KeyCustom::Heart, heart)
      .Set(KeyCustom::AdventurersGiftStep, oldAdventurersGiftStep)
      .Set(KeyCustom::FailRemainingLevelPercentage, remainingPercentage(initialSnakeCount, remainingSnakeCount))
      .Set(KeyCustom::IsWipeOutActive, isWipeOutActive)
      .Send(levelNo);
}

void IAPStoreOpened(int levelNo, std::string_view source) {
  Event("iap_store_opened").Set(KeyCustom::Source, source).Send(levelNo);
}

void KeepPlayingClicked(int levelNo, int goldCoin, int heart, int failCount) {
  Event("keep_playing_clicked")
      .Set(KeyCustom::GoldCoin, goldCoin)
      .Set(KeyCustom::Heart, heart)
      .Set(KeyCustom::FailCount, failCount)
      .Send(levelNo);
}

// Sends what KeepPlayingClicked sends and adds both event steps and the remaining percentage. The
// wipe out step arrives at the publisher as "island_quest_step". All arguments are ints, so two
// swapped ones still compile and show up only as odd numbers in the reports.
void KeepPlayingPurchased(int levelNo, int goldCoin, int heart, int failCount, int adventurersGiftStep, int wipeOutStep,
                          int initialSnakeCount, int remainingSnakeCount) {
  Event("keep_playing_purchased")
      .Set(KeyCustom::GoldCoin, goldCoin)
      .Set(KeyCustom::Heart, heart)
      .Set(KeyCustom::FailCount, failCount)
      .Set(KeyCustom::AdventurersGiftStep, adventurersGiftStep)
      .Set(KeyCustom::WipeOutStep, wipeOutStep)
      .Set(KeyCustom::FailRemainingLevelPercentage, remainingPercentage(initialSnakeCount, remainingSnakeCount))
      .Send(levelNo);
}

void KeepPlayingCantAfford(int levelNo, int goldCoin, int heart, int failCount) {
  Event("keep_playing_cantafford")
      .Set(KeyCustom::GoldCoin, goldCoin)
      .Set(KeyCustom::Heart, heart)
      .Set(KeyCustom::FailCount, failCount)
      .Send(levelNo);
}

void GiveUpClicked(int levelNo, int heart) {
  Event("giveup_clicked").Set(KeyCustom::Heart, heart).Send(levelNo);
}

// The level number given to Send is all that this event and the following heart events up to
// UnlimitedHeartEnd carry, so there is no chain of Set calls.
void HeartRefillClicked(int levelNo) {
  Event("heartrefill_clicked").Send(levelNo);
}

void HeartRefillPurchased(int levelNo) {
  Event("heartrefill_purchased").Send(levelNo);
}

void HeartRefillCantAfford(int levelNo) {
  Event("heartrefill_cantafford").Send(levelNo);
}

void UnlimitedHeartBegin(int levelNo) {
  Event("unlimited_heart_begin").Send(levelNo);
}

void UnlimitedHeartEnd(int levelNo) {
  Event("unlimited_heart_end").Send(levelNo);
}

// Sends the earned time and the time already there as two separate values. They are not added up
// here, so a total has to be formed by whoever reads the reports.
void UnlimitedHeartEarned(int levelNo, double earnedDurationInMinutes, double alreadyHadDurationInMinutes) {
  Event("unlimited_heart_earned")
      .Set(KeyCustom::UnlimitedHeartDurationEarnedInMinutes, earnedDurationInMinutes)
      .Set(KeyCustom::UnlimitedHeartDurationAlreadyHadInMinutes, alreadyHadDurationInMinutes)
      .Send(levelNo);
}

// The booster type is required: an event of this name without it is logged as "Key not found:
// booster_type" and not sent. Removing the Set call would lose the whole event.
void BoosterUsed(int levelNo, std::string_view boosterType) {
  Event("booster_used").Set(KeyCustom::BoosterType, boosterType).Send(levelNo);
}

void BoosterPurchased(int levelNo, std::string_view boosterType) {
  Event("booster_purchased").Set(KeyCustom::BoosterType, boosterType).Send(levelNo);
}

void BoosterCantAfford(int levelNo, std::string_view boosterType) {
  Event("booster_cantafford").Set(KeyCustom::BoosterType, boosterType).Send(levelNo);
}

void PreBoosterUsed(int levelNo, std::string_view preBoosterType, std::string_view source) {
  Event("pre_booster_used").Set(KeyCustom::PreBoosterType, preBoosterType).Set(KeyCustom::Source, source).Send(levelNo);
}

void PreBoosterPurchased(int levelNo, std::string_view preBoosterType) {
  Event("pre_booster_purchased").Set(KeyCustom::PreBoosterType, preBoosterType).Send(levelNo);
}

void PreBoosterCantAfford(int levelNo, std::string_view preBoosterType) {
  Event("pre_booster_cantafford").Set(KeyCustom::PreBoosterType, preBoosterType).Send(levelNo);
}

void OfferShown(int levelNo, std::string_view offerType) {
  Event("offer_shown").Set(KeyCustom::OfferType, offerType).Send(levelNo);
}

void OfferAccepted(int levelNo, std::string_view offerType) {
  Event("offer_accepted").Set(KeyCustom::OfferType, offerType).Send(levelNo);
}

void OfferRejected(int levelNo, std::string_view offerType) {
  Event("offer_rejected").Set(KeyCustom::OfferType, offerType).Send(levelNo);
}

// The product id travels under the item name key, here and in the two functions below, so the
// steps of one purchase can be matched by it.
void IAPItemTapped(int levelNo, std::string_view productId, std::string_view source) {
  Event("iap_item_tapped").Set(KeyCustom::ItemName, productId).Set(KeyCustom::Source, source).Send(levelNo);
}

void IAPItemPurchased(int levelNo, std::string_view productId) {
  Event("iap_item_purchased").Set(KeyCustom::ItemName, productId).Send(levelNo);
}

// The reason uses the same key as in LevelFailed. The event name is what tells a failed purchase
// from a failed level.
void IAPItemPurchasedFailed(int levelNo, std::string_view productId, std::string_view reason) {
  Event("iap_item_failed").Set(KeyCustom::ItemName, productId).Set(KeyCustom::Reason, reason).Send(levelNo);
}

void DirectStoreToggled(int levelNo, bool toggledToOn) {
  // Sent as text and not as a flag, so the report holds "on" or "off".
  Event("direct_store_toggled").Set(KeyCustom::DirectStoreToggle, toggledToOn ? "on" : "off").Send(levelNo);
}

void RewardedTapped(int levelNo, std::string_view rewardedType) {
  Event("rw_ad_tapped").Set(KeyCustom::RewardedType, rewardedType).Send(levelNo);
}

void RewardedComplete(int levelNo, std::string_view rewardedType) {
  Event("rw_ad_completed").Set(KeyCustom::RewardedType, rewardedType).Send(levelNo);
}

void RewardedFailed(int levelNo, std::string_view rewardedType) {
  Event("rw_ad_failed").Set(KeyCustom::RewardedType, rewardedType).Send(levelNo);
}

void HasUnclaimedIAPPurchase(int levelNo) {
  Event("has_unclaimed_iap_purchase").Send(levelNo);
}

void UnclaimedIAPCollected(int levelNo) {
  Event("unclaimed_iap_collected").Send(levelNo);
}

void SocialMediaReminderPopupShown(int levelNo) {
  Event("social_media_reminder_popup_shown").Send(levelNo);
}

// The dates are passed on as the text they come in; nothing here parses them or checks that the
// start lies before the finish.
void BattlePassActivated(int levelNo, std::string_view startDate, std::string_view finishDate, int tier,
                         int battlePassNo, int totalSteps) {
  Event("battle_pass_activated")
      .Set(KeyCustom::BattlePassStartDate, startDate)
      .Set(KeyCustom::BattlePassFinishDate, finishDate)
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Set(KeyCustom::BattlePassTotalStep, totalSteps)
      .Send(levelNo);
}

// The golden ticket value is an int and is sent as one, unlike the wipe out flag of LevelFailed,
// which is a bool.
void BattlePassTierUnlocked(int levelNo, int tier, int battlePassNo, int goldenTicketActivated) {
  Event("battle_pass_tier_unlocked")
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Set(KeyCustom::BattlePassGoldenTicketActivated, goldenTicketActivated)
      .Send(levelNo);
}

void BattlePassRewardClaimed(int levelNo, std::string_view rewardType, int tier, int battlePassNo) {
  Event("battle_pass_reward_claimed")
      .Set(KeyCustom::BattlePassRewardType, rewardType)
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Send(levelNo);
}

void BattlePassBankCompleted(int levelNo, int tier, int battlePassNo, int goldenTicketActivated) {
  Event("battle_pass_bank_completed")
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Set(KeyCustom::BattlePassGoldenTicketActivated, goldenTicketActivated)
      .Send(levelNo);
}

// Repeats the dates, tier, number and step total of BattlePassActivated, so this event can be read
// without looking up the earlier one.
void GoldenTicketActivated(int levelNo, std::string_view startDate, std::string_view finishDate,
                           std::string_view consecutivePassPurchase, std::string_view source, int tier,
                           int battlePassNo, int totalSteps, double battlePassType) {
  Event("battle_pass_golden_ticket_activated")
      .Set(KeyCustom::BattlePassStartDate, startDate)
      .Set(KeyCustom::BattlePassFinishDate, finishDate)
      .Set(KeyCustom::BattlePassConsecutiveBattlePassPurchase, consecutivePassPurchase)
      .Set(KeyCustom::Source, source)
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Set(KeyCustom::BattlePassTotalStep, totalSteps)
      .Set(KeyCustom::BattlePassType, battlePassType)
      .Send(levelNo);
}

void BattlePassDeactivated(int levelNo, int tier, int battlePassNo) {
  Event("battle_pass_deactivated")
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Send(levelNo);
}

// The same three values as in BattlePassBankCompleted, plus the amount of coins, which is a double
// and may have a fraction.
void BattlePassBankClaimed(int levelNo, int tier, int battlePassNo, int goldenTicketActivated, double bankCoinAmount) {
  Event("battle_pass_bank_claimed")
      .Set(KeyCustom::BattlePassTier, tier)
      .Set(KeyCustom::BattlePassNo, battlePassNo)
      .Set(KeyCustom::BattlePassGoldenTicketActivated, goldenTicketActivated)
      .Set(KeyCustom::BattlePassBankCoinAmount, bankCoinAmount)
      .Send(levelNo);
}

void GoldCoinTransaction(int levelNo, int amount, int finalAmount, std::string_view source) {
  transaction("gold_coin", levelNo, amount, finalAmount, source);
}

void SeasonPassKeyTransaction(int levelNo, int amount, int finalAmount, std::string_view source) {
  transaction("season_pass_key", levelNo, amount, finalAmount, source);
}

void BoosterTransaction(int levelNo, std::string_view boosterType, int amount, int finalAmount,
                        std::string_view source) {
  // The prefix is put on here, so "Hammer" is reported as "booster_Hammer". It also keeps a
  // booster apart from a pre-booster of the same type, which gets "pre_booster_" below.
  transaction("booster_" + std::string(boosterType), levelNo, amount, finalAmount, source);
}

void PreBoosterTransaction(int levelNo, std::string_view preBoosterType, int amount, int finalAmount,
                           std::string_view source) {
  transaction("pre_booster_" + std::string(preBoosterType), levelNo, amount, finalAmount, source);
}

void GoldenPieceTransaction(int levelNo, int amount, int finalAmount, std::string_view source) {
  transaction("golden_piece", levelNo, amount, finalAmount, source);
}

// Works in two steps: the publisher is asked to verify the receipt, and the rest runs in the
// callback when the answer arrives. The function itself returns nothing, so the caller is not told
// how the check ended.
void IAPValidateAndSendAttributionEvent(const StorePurchase& purchase) {
  // Stops before both steps, so a development build neither asks for a verification nor tracks
  // revenue.
  if (Vesko::IsDevelopment()) return;
  const StoreProduct& product = purchase.product;
  const auto price = static_cast<float>(product.price);
  Vesko::Log::Info("[Vesko-TambirPurchaseHandler] VerifyPurchased");
  // The lambda captures product by value. Although product is a reference, this copies the
  // StoreProduct itself, so the callback stays valid even if it runs after the purchase is gone.
  // Capturing by reference would leave it reading a dead object in that case.
  PublisherAnalytics::Instance().VerifyPurchase(
      {price, product.currency, price, purchase.receipt, product.id, "shop"}, [product](bool verified) {
        Vesko::Log::Info("[Vesko-TambirPurchaseHandler] VerifyPurchased verification completed with result {0}",
                         verified ? "True" : "False");
        // Without a positive answer no revenue is tracked, and the log line above is the only
        // trace left by this callback.
        if (!verified) return;
        Vesko::Log::Info("[Vesko-TambirPurchaseHandler] Sending the attribution event");
        // Uses product.price as the store gave it, not the float made for the verification. The
        // token is looked up at this moment, when the answer has come in.
        Attribution::Instance().TrackRevenue(BuildSettings::Get().revenueToken, product.price, product.currency);
      });
}

}  // namespace SDK::AnalyticsUtils
