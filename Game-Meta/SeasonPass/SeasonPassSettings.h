#pragma once
#include "Game-Meta/Gifts/Gift.h"
#include "services/Sheet.h"

namespace Game {

// Keys that are left after the last step fill a purse, level by level.
struct BonusBankSettingsSeasonPass {
  int maxCoinAmount = 5000, coinPerLevel = 100, keysNecessaryToCompleteEachLevel = 10;
};
VES_FIELDS(BonusBankSettingsSeasonPass, maxCoinAmount, coinPerLevel, keysNecessaryToCompleteEachLevel)

struct SeasonPassSettings {
  bool enabled = true;
  bool lastChanceOfferEnabled = false;  // at a season's end, of the gifts that the pass would have given
  int showAfterReachedLevel = 10, unlockReachedLevel = 30;
  int maxHealth = 8;  // lives of those who have the pass
  int normalLevelSeasonPassCurrencyReward = 1, hardLevelSeasonPassCurrencyReward = 2,
      superHardLevelSeasonPassCurrencyReward = 3;
  BonusBankSettingsSeasonPass bonusBankSettings;

  static const SeasonPassSettings& Get();
  void Check() const;
};
VES_FIELDS(SeasonPassSettings, enabled, lastChanceOfferEnabled, showAfterReachedLevel, unlockReachedLevel, maxHealth,
           normalLevelSeasonPassCurrencyReward, hardLevelSeasonPassCurrencyReward,
           superHardLevelSeasonPassCurrencyReward, bonusBankSettings)

struct SeasonPassGiftStep {
  int level = 0;              // for designers
  int necessaryKeyCount = 0;  // after the step before; the first one is open from the start
  GiftGroup freeGift, premiumGift;
};
VES_FIELDS(SeasonPassGiftStep, level, necessaryKeyCount, freeGift, premiumGift)

struct SeasonPassMonthSettings {
  std::string sheetName;
  std::vector<SeasonPassGiftStep> steps;
};
VES_FIELDS(SeasonPassMonthSettings, sheetName, steps)

struct SeasonPassGiftSettings {
  std::vector<SeasonPassMonthSettings> months;  // from January on

  const std::vector<SeasonPassGiftStep>& GetMonthsGiftSteps(int month) const {
    return months.at(static_cast<std::size_t>(month) - 1).steps;
  }
  // From a row of a designer's table, whose columns are "Free/PackageType", "Free/Gifts/1/Type", "Free/Gifts/1/Amount"
  // and so on when the category is "Free".
  static GiftGroup ReadGiftGroup(const Vesko::SheetSettings::SheetReader&, const std::string& giftCategory, int rowIdx);
  static const SeasonPassGiftSettings& Get();
  void Check() const;
};
VES_FIELDS(SeasonPassGiftSettings, months)

}  // namespace Game
