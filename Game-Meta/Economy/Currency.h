#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/KeyLocks.h"
#include "engine/Fields.h"

namespace Game {

// What was earned and is not yet in the counter on the screen, as it still has to fly there.
struct FlyingAmount {
  int notAnimatedPart = 0;        // waits
  int currentlyAnimatedPart = 0;  // is on its way

  int StartAnimateAll() {  // returns how much
    const int amount = notAnimatedPart;
    StartAnimate(amount);
    return amount;
  }
  void StartAnimate(int amount) {
    notAnimatedPart -= amount;
    currentlyAnimatedPart += amount;
  }
  void EndAnimate(int amount) { currentlyAnimatedPart -= amount; }  // arrived
  bool AllAnimated() const { return notAnimatedPart == 0 && currentlyAnimatedPart == 0; }
};

// Something that is counted. Nothing here marks the player's document: who changes an amount saves it.
class CurrencyBase : public FlyingAmount {
 public:
  Vesko::KeyLocks spawners;  // while one is held, nothing flies to the counters

  virtual int& RealValue() = 0;  // what the player owns
  int DisplayValue() { return RealValue() - notAnimatedPart - currentlyAnimatedPart; }

  bool HasEnough(int amount) { return RealValue() >= amount; }
  void Increase(int amount, bool animate = false);
  void Decrease(int amount);  // to 0 at the least: ask HasEnough first

  void SetCurrencySpawnerPause(std::string_view key, bool pause) { spawners.Set(key, pause); }
  bool PauseCurrencySpawners() const { return !spawners.IsOpen(); }

 protected:
  ~CurrencyBase() = default;
};

class GoldCoin final : public CurrencyBase {
 public:
  static GoldCoin& Instance();
  int& RealValue() override;
};

// Those that the main menu lets fly in one after the other, in this order.
enum class CurrencyType { GoldCoin };
VES_ENUM(CurrencyType, GoldCoin)
CurrencyBase& GetCurrency(CurrencyType);

struct EconomySettings {
  int completeReward = 0;           // gold for a won level
  int completeRewardWithBonus = 0;  // all in all, when an ad was watched
  int initialGoldAmount = 0;
  std::vector<int> revivePrices;  // of the first, second, ... time that the same level goes on
  int reviveExtraTimeInSeconds = 0;

  int GetRevivePrice(int failCounter) const;  // from 1
};
VES_FIELDS(EconomySettings, completeReward, completeRewardWithBonus, initialGoldAmount, revivePrices,
           reviveExtraTimeInSeconds)

}  // namespace Game
