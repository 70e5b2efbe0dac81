/*
 * Tracks lives on their way to the counter, including those earned beyond the maximum.
 */
#include "Game-Meta/Economy/Heart.h"

#include <algorithm>

#include "engine/ProcessState.h"

namespace Game {

Heart& Heart::Instance() {
  static Vesko::ProcessState<Heart> instance;
  return *instance;
}

int Heart::DisplayValue() const {
  return std::max(RealValue() + overflow - notAnimatedPart - currentlyAnimatedPart, 0);
}

void Heart::Earn(int amount) {
  HeartData& data = HeartData::Get();
  const int all = data.currentAmount + amount;
  data.Earn(amount);
  notAnimatedPart += amount;
  overflow += all - data.currentAmount;
}

void Heart::EndAnimate(int amount) {
  // Surplus lands first: with 4 of 5 lives and 3 earned, the counter shows 4, 4 and then 5 as they
  // arrive.
  overflow = std::max(overflow - amount, 0);
  FlyingAmount::EndAnimate(amount);
}

void Heart::ForgetFlights() {
  overflow = 0;
  FlyingAmount::ForgetFlights();
}

}  // namespace Game
