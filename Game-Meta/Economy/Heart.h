#pragma once
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartData.h"

namespace Game {

// The player's lives, with those that still have to fly to the counter.
class Heart : public FlyingAmount {
 public:
  static Heart& Instance();

  int RealValue() const { return HeartData::Get().currentAmount; }
  int DisplayValue() const;  // what counters show; never below 0, also when lives are spent that have not arrived yet
  int MaxAmount() const { return HeartData::GetMaxAmount(); }

  void Earn(int amount);
  void Spend(int amount) { HeartData::Get().Spend(amount); }
  void EarnUnlimitedHeart(Vesko::TimeSpan time) { HeartData::Get().EarnUnlimitedHeart(time); }
  bool CanPlay(int required) const { return HeartData::Get().CanPlay(required); }
  void EndAnimate(int amount);
  void ForgetFlights();

  bool pauseAnimation = false;
  int overflow = 0;  // of what flies: the part that was more than the player can hold
};

}  // namespace Game
