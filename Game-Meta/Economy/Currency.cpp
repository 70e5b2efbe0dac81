/*
 * Keeps the amounts of all currencies behind one interface and tracks which part of them the
 * counters do not show yet. Features enter a function that finds their stored number; it is called
 * anew at each access, so that storage may come and go.
 */
#include "Game-Meta/Economy/Currency.h"

#include <algorithm>

#include "Game-Meta/Economy/CurrencyData.h"
#include "engine/ProcessState.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

CURRENCY(GoldCoin, &CurrencyData::Get().goldCoin)

namespace {

using Amount = int* (*)();

Amount& amountOf(CurrencyType type) {
  // Lives inside the function because currencies are entered by static constants of several source
  // files, whose order of initialisation is not fixed.
  static std::array<Amount, kCurrencyTypeCount> all{};
  return all.at(static_cast<std::size_t>(type));
}

struct NumberedCurrencies {
  Currencies all;
  NumberedCurrencies() {
    for (int i = 0; i < kCurrencyTypeCount; ++i) all[static_cast<std::size_t>(i)].type = static_cast<CurrencyType>(i);
  }
};
ProcessState<NumberedCurrencies> currencies;

}  // namespace

bool EnterCurrency(CurrencyType type, Amount amount) {
  amountOf(type) = amount;
  return true;
}

Currencies& AllCurrencies() {
  return currencies->all;
}

CurrencyBase& GetCurrency(CurrencyType type) {
  return currencies->all.at(static_cast<std::size_t>(type));
}

int* CurrencyBase::owned() const {
  const Amount amount = amountOf(type);
  return amount ? amount() : nullptr;
}

int& CurrencyBase::RealValue() {
  static int nothing;
  if (int* const amount = owned()) return *amount;
  // Without storage, callers still get a reference they can write to. Clearing it on each call
  // keeps an earlier write from showing up as an amount.
  nothing = 0;  // whatever was written to it
  return nothing;
}

int CurrencyBase::DisplayValue() {
  // With 100 owned, 30 waiting and 20 flying, 50 are shown. If 70 are then spent, 30 - 50 would be
  // negative, and 0 is shown.
  return std::max(RealValue() - notAnimatedPart - currentlyAnimatedPart, 0);
}

void CurrencyBase::Increase(int amount, bool animate) {
  // Leaves early so that no flight is noted for an amount that was never stored.
  if (!owned()) return;
  *owned() += amount;
  if (animate) notAnimatedPart += amount;
}

void CurrencyBase::Decrease(int amount) {
  RealValue() = std::max(RealValue() - amount, 0);
}

bool SpendGold(int levelNo, int price, std::string_view source) {
  CurrencyBase& gold = GoldCoin::Instance();
  if (!gold.HasEnough(price)) return false;
  gold.Decrease(price);
  // Reported after the deduction, so the balance in the report is the new one.
  SDK::AnalyticsUtils::GoldCoinTransaction(levelNo, -price, gold.RealValue(), source);
  CurrencyData::Save();
  return true;
}

void EarnGold(int levelNo, int amount, std::string_view source) {
  CurrencyBase& gold = GoldCoin::Instance();
  gold.Increase(amount, true);
  SDK::AnalyticsUtils::GoldCoinTransaction(levelNo, amount, gold.RealValue(), source);
  CurrencyData::Save();
}

void EconomySettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(revivePrices.empty(), "revivePrices is empty");
  Refuse(completeRewardWithBonus < completeReward, "the ad after a win would cost coins");
}

int EconomySettings::GetRevivePrice(int failCounter) const {
  // Further failures cost the last price: with three prices, a counter of 5 gives index 2. A
  // counter of 0 would wrap around, and at() would throw.
  return revivePrices.at(std::min<std::size_t>(failCounter, revivePrices.size()) - 1);
}

}  // namespace Game
