/*
 * Tests purchases, removed ads, revenue and one setting against values copied from a config. These
 * kinds count no levels: Start fills the state by position, and Follow looks at the present data
 * and gives its comparison to Meet, which sets the flag and reports whether that is new. So a
 * condition once met stays met though the data may change later. CollectionCondition is the
 * exception and follows its setting both ways. Whether an upper bound is itself included, and
 * whether a negative one lifts it, differs from kind to kind.
 */
#include <algorithm>
#include <numeric>

#include "Game-Meta/Collection/CollectionSettings.h"
#include "Game-Meta/Conditions/ConditionKind.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSettings.h"
#include "services/Settings.h"
#include "services/sdk/PublisherAnalytics.h"

using namespace Vesko;

// Conditions that ask what the player has paid so far, and what is open to him.
namespace Game {

namespace {

std::vector<float> worthOfPurchases() {  // the dearest first
  std::vector<float> worth;
  for (const PurchaseHistoryEntry& purchase : PurchaseData::Get().history) {
    const ShopSettingsEntry* const product = GlobalSettings<ShopSettings>::Instance().GetSettings(purchase.productId);
    // A product without shop settings still counts as a purchase, worth 0, and so can pull the
    // average down.
    worth.push_back(product ? product->worth : 0);
  }
  // Both users rely on this order: the average keeps only the front of the list, and the biggest
  // purchase is its first element.
  std::ranges::sort(worth, std::greater());
  return worth;
}

bool isBelowLimit(float value, float limit) {  // a negative one is none
  // The limit itself is out: 9.99 is not below 9.99, but it passes a limit of -1.
  return limit < 0 || value < limit;
}

}  // namespace

struct AveragePurchaseConditionConfig : ConditionConfig {
  // Left at their defaults the bounds let nothing in, since no average is both at least 0 and
  // below 0.
  float minAveragePurchase = 0, maxAveragePurchase = 0;  // below the second; negative: no limit

  AveragePurchaseConditionConfig() : ConditionConfig("average_purchase_condition") {}
  static constexpr const char* kColumns[] = {"MinAveragePurchase", "MaxAveragePurchase"};
};
VES_FIELDS_FROM(AveragePurchaseConditionConfig, ConditionConfig, minAveragePurchase, maxAveragePurchase)

struct AveragePurchaseConditionState {
  float minAveragePurchase = 0, maxAveragePurchase = 0;
  bool inBetween = false;
};
VES_FIELDS(AveragePurchaseConditionState, minAveragePurchase, maxAveragePurchase, inBetween)

struct AveragePurchaseCondition : ConditionKind<AveragePurchaseConditionConfig, AveragePurchaseConditionState,
                                                &AveragePurchaseConditionState::inBetween> {
  AveragePurchaseConditionState Start(const AveragePurchaseConditionConfig& asked) const override {
    return {asked.minAveragePurchase, asked.maxAveragePurchase};
  }
  bool Follow(AveragePurchaseConditionState& state) const override {
    std::vector<float> worth = worthOfPurchases();
    // Only the three dearest count. The min keeps resize from filling a shorter list up with
    // zeros: a single purchase of 9.99 stays at 9.99 and does not become 3.33.
    worth.resize(std::min<std::size_t>(worth.size(), 3));
    // Purchases of 19.99, 9.99, 4.99 and 1.99 give 34.97 / 3 = 11.66. Without purchases the
    // average is 0, which also avoids a division by 0.
    const float mean =
        worth.empty() ? 0 : std::accumulate(worth.begin(), worth.end(), 0.0f) / static_cast<float>(worth.size());
    return Meet(state, state.minAveragePurchase <= mean && isBelowLimit(mean, state.maxAveragePurchase));
  }
};

struct BiggestPurchaseConditionConfig : ConditionConfig {
  int minPurchaseAmount = 1, maxPurchaseAmount = 1;

  BiggestPurchaseConditionConfig() : ConditionConfig("biggest_purchase_condition") {}
  static constexpr const char* kColumns[] = {"MinPurchaseAmount", "MaxPurchaseAmount"};
};
VES_FIELDS_FROM(BiggestPurchaseConditionConfig, ConditionConfig, minPurchaseAmount, maxPurchaseAmount)

struct BiggestPurchaseConditionState {
  int minPurchaseAmount = 0, maxPurchaseAmount = 0;
  bool inBetween = false;
};
VES_FIELDS(BiggestPurchaseConditionState, minPurchaseAmount, maxPurchaseAmount, inBetween)

struct BiggestPurchaseCondition : ConditionKind<BiggestPurchaseConditionConfig, BiggestPurchaseConditionState,
                                                &BiggestPurchaseConditionState::inBetween> {
  BiggestPurchaseConditionState Start(const BiggestPurchaseConditionConfig& asked) const override {
    return {asked.minPurchaseAmount, asked.maxPurchaseAmount};
  }
  bool Follow(BiggestPurchaseConditionState& state) const override {
    const std::vector<float> worth = worthOfPurchases();
    const double largest = worth.empty() ? 0 : worth.front();
    // Both bounds are included, and a negative maximum has no special meaning here. With 7 to 13,
    // a player who bought for 19.99 and 9.99 does not meet it, as only the 19.99 is looked at.
    return Meet(state, state.minPurchaseAmount <= largest && largest <= state.maxPurchaseAmount);
  }
};

struct LTVConditionConfig : ConditionConfig {
  float minLTV = 0, maxLTV = 0;  // up to the second; negative: no limit

  LTVConditionConfig() : ConditionConfig("ltv_condition") {}
  static constexpr const char* kColumns[] = {"MinLTV", "MaxLTV"};
};
VES_FIELDS_FROM(LTVConditionConfig, ConditionConfig, minLTV, maxLTV)

struct LTVConditionState {
  float minLTV = 0, maxLTV = 0;
  bool inBetween = false;
};
VES_FIELDS(LTVConditionState, minLTV, maxLTV, inBetween)

struct LTVCondition : ConditionKind<LTVConditionConfig, LTVConditionState, &LTVConditionState::inBetween> {
  LTVConditionState Start(const LTVConditionConfig& asked) const override { return {asked.minLTV, asked.maxLTV}; }
  bool Follow(LTVConditionState& state) const override {
    const auto revenue = static_cast<float>(SDK::PublisherAnalytics::Instance().LifetimeRevenue());
    // The equality lets the upper bound in, which isBelowLimit leaves out: with the defaults, 0
    // and 0, a revenue of 0 meets it. With a maximum of -1 only the minimum is left to check.
    return Meet(state, state.minLTV <= revenue && (revenue == state.maxLTV || isBelowLimit(revenue, state.maxLTV)));
  }
};

struct NoAdsConditionConfig : ConditionConfig {
  // The state asked for, not a switch: false wants a player whose ads are not removed, true one
  // whose ads are.
  bool adsRemoved = false;

  NoAdsConditionConfig() : ConditionConfig("no_ads_condition") {}
  static constexpr const char* kColumns[] = {"AdsRemoved"};
};
VES_FIELDS_FROM(NoAdsConditionConfig, ConditionConfig, adsRemoved)

struct NoAdsConditionState {
  bool adsRemoved = false, conditionMet = false;
};
VES_FIELDS(NoAdsConditionState, adsRemoved, conditionMet)

struct NoAdsCondition : ConditionKind<NoAdsConditionConfig, NoAdsConditionState, &NoAdsConditionState::conditionMet> {
  NoAdsConditionState Start(const NoAdsConditionConfig& asked) const override { return {asked.adsRemoved}; }
  bool Follow(NoAdsConditionState& state) const override {
    // If false was asked for and met, the flag stays even when the player removes the ads later.
    return Meet(state, PurchaseData::Get().adsRemoved == state.adsRemoved);
  }
};

struct PaidUserConditionConfig : ConditionConfig {
  bool paidUser = false;  // kept, but not asked: whoever has paid meets it

  PaidUserConditionConfig() : ConditionConfig("paid_user_condition") {}
  static constexpr const char* kColumns[] = {"paidUser"};
};
VES_FIELDS_FROM(PaidUserConditionConfig, ConditionConfig, paidUser)

struct PaidUserConditionState {
  bool paidUser = false, conditionMet = false;
};
VES_FIELDS(PaidUserConditionState, paidUser, conditionMet)

struct PaidUserCondition
    : ConditionKind<PaidUserConditionConfig, PaidUserConditionState, &PaidUserConditionState::conditionMet> {
  PaidUserConditionState Start(const PaidUserConditionConfig& asked) const override { return {asked.paidUser}; }
  bool Follow(PaidUserConditionState& state) const override {
    const PurchaseData& purchases = PurchaseData::Get();
    // Either is enough: removed ads count with an empty history, and an entry in the history
    // counts whatever it is worth.
    return Meet(state, purchases.adsRemoved || !purchases.history.empty());
  }
};

struct CollectionConditionConfig : ConditionConfig {
  bool enabled = false;

  CollectionConditionConfig() : ConditionConfig("collection_condition") {}
  static constexpr const char* kColumns[] = {"enabled"};
};
VES_FIELDS_FROM(CollectionConditionConfig, ConditionConfig, enabled)

struct CollectionConditionState {
  bool enabled = false, conditionMet = false;
};
VES_FIELDS(CollectionConditionState, enabled, conditionMet)

struct CollectionCondition
    : ConditionKind<CollectionConditionConfig, CollectionConditionState, &CollectionConditionState::conditionMet> {
  CollectionConditionState Start(const CollectionConditionConfig& asked) const override { return {asked.enabled}; }
  bool Follow(CollectionConditionState& state) const override {
    const bool isMet = GlobalSettings<CollectionRemoteSettings>::Instance().enabled == state.enabled;
    // Meet would not do here, as it cannot clear the flag. The new result replaces the old one,
    // and a change in either direction returns true: if false is asked for, the condition is met
    // while the setting is off and unmet again once it is on. A forced completion lasts only until
    // Follow finds that the setting differs.
    return std::exchange(state.conditionMet, isMet) != isMet;
  }
};

// The configs listed here and the rules in CONDITIONS belong together in pairs; a rule is found
// later by the id that its config sets.
VES_KINDS(ConditionConfig, AveragePurchaseConditionConfig, BiggestPurchaseConditionConfig, LTVConditionConfig,
          NoAdsConditionConfig, PaidUserConditionConfig, CollectionConditionConfig)
CONDITIONS(AveragePurchaseCondition, BiggestPurchaseCondition, LTVCondition, NoAdsCondition, PaidUserCondition,
           CollectionCondition)

}  // namespace Game
