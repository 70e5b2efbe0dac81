#pragma once
#include <algorithm>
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
  void EndAnimate(int amount) {  // arrived, perhaps after its event has ended and all was forgotten
    currentlyAnimatedPart = std::max(currentlyAnimatedPart - amount, 0);
  }
  void ForgetFlights() { notAnimatedPart = currentlyAnimatedPart = 0; }  // the counter shows all at once
  bool AllAnimated() const { return notAnimatedPart == 0 && currentlyAnimatedPart == 0; }
};

// All that is counted. The main menu lets them fly in one after the other, in this order, up to the last of its chain.
enum class CurrencyType {
  GoldCoin,
  SeasonPassKey,
  HeartRushWinPoint,
  WinFrenzyToken,
  AppleHuntCurrency,
  WinCountCollectionKey,
  CardPieceKey,
  GoldenPieceCollection,
  DailyQuestToken,
  WeeklyQuestToken,
};
VES_ENUM(CurrencyType, GoldCoin, SeasonPassKey, HeartRushWinPoint, WinFrenzyToken, AppleHuntCurrency,
         WinCountCollectionKey, CardPieceKey, GoldenPieceCollection, DailyQuestToken, WeeklyQuestToken)
inline constexpr int kCurrencyTypeCount = static_cast<int>(CurrencyType::WeeklyQuestToken) + 1;
inline constexpr CurrencyType kLastOfMenuChain = CurrencyType::CardPieceKey;

// Where the player's amount of a currency is kept. The .cpp of its feature says so:
//
//   CURRENCY(SeasonPassKey, &SeasonPassData::Get().collectedKeyCount)
//
// It may be nullptr for a while, say between two seasons: then the player has none, and what he earns is lost.
bool EnterCurrency(CurrencyType, int* (*amount)());  // true, so that it can initialise a constant
#define CURRENCY(type, where)                             \
  [[maybe_unused]] static const bool k##type##IsEntered = \
      ::Game::EnterCurrency(::Game::CurrencyType::type, []() -> int* { return where; });

// Nothing here marks the player's document: who changes an amount saves it.
class CurrencyBase : public FlyingAmount {
 public:
  CurrencyType type{};
  Vesko::KeyLocks spawners;  // while one is held, nothing flies to the counters

  bool IsKept() const { return owned(); }
  int& RealValue();    // what the player owns
  int DisplayValue();  // what counters show; never below 0, also when he spends what has not arrived yet

  bool HasEnough(int amount) { return RealValue() >= amount; }
  void Increase(int amount, bool animate = false);
  void Decrease(int amount);  // to 0 at the least: ask HasEnough first

  void SetCurrencySpawnerPause(std::string_view key, bool pause) { spawners.Set(key, pause); }
  bool PauseCurrencySpawners() const { return !spawners.IsOpen(); }

 private:
  int* owned() const;
};

using Currencies = std::array<CurrencyBase, kCurrencyTypeCount>;
Currencies& AllCurrencies();  // in the order of their types
CurrencyBase& GetCurrency(CurrencyType);

struct GoldCoin {
  static CurrencyBase& Instance() { return GetCurrency(CurrencyType::GoldCoin); }
};

// Takes the price, reports it and marks the document. False when the player has not enough: then nothing happens.
bool SpendGold(int levelNo, int price, std::string_view source);
// The same for what he earns, which then flies to the counters.
void EarnGold(int levelNo, int amount, std::string_view source);

struct EconomySettings {
  int completeReward = 0;           // gold for a won level
  int completeRewardWithBonus = 0;  // all in all, when an ad was watched
  int initialGoldAmount = 0;
  std::vector<int> revivePrices;  // of the first, second, ... time that the same level goes on
  int reviveExtraTimeInSeconds = 0;

  int GetRevivePrice(int failCounter) const;  // from 1
  void Check() const;
};
VES_FIELDS(EconomySettings, completeReward, completeRewardWithBonus, initialGoldAmount, revivePrices,
           reviveExtraTimeInSeconds)

}  // namespace Game
