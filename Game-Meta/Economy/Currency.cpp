#include "Game-Meta/Economy/Currency.h"

#include <algorithm>

#include "Game-Meta/Economy/CurrencyData.h"
#include "engine/ProcessState.h"

namespace Game {

void CurrencyBase::Increase(int amount, bool animate) {
  RealValue() += amount;
  if (animate) notAnimatedPart += amount;
}

void CurrencyBase::Decrease(int amount) {
  RealValue() = std::max(RealValue() - amount, 0);
}

GoldCoin& GoldCoin::Instance() {
  static Vesko::ProcessState<GoldCoin> instance;
  return *instance;
}

int& GoldCoin::RealValue() {
  return CurrencyData::Get().goldCoin;
}

CurrencyBase& GetCurrency(CurrencyType type) {
  switch (type) {
    case CurrencyType::GoldCoin:
      return GoldCoin::Instance();
  }
  throw std::out_of_range("no such currency");
}

int EconomySettings::GetRevivePrice(int failCounter) const {
  return revivePrices.at(std::min<std::size_t>(failCounter, revivePrices.size()) - 1);
}

}  // namespace Game
