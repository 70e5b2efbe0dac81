/*
 * Moves a player's progress from the old save files into the current PlayerData. Each candidate
 * file is parsed into the Old structs, which mirror the old JSON, and takeOver copies the result
 * field by field. Two preferences steer this across starts: a mark that ends the migration for
 * good, and a count of attempts still open. The count goes up before reading, and a successful
 * call leaves the mark unset until the caller reports whether the new document was stored.
 */
#include "app/OldPlayerData.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

using namespace Vesko;

namespace Game::OldPlayerDataHandler {

// The field names in this and the following structs are the keys of the old JSON, so renaming one
// would lose its value.
struct OldSettingsData {
  bool soundOn = true, vibrationOn = true;
};
VES_FIELDS(OldSettingsData, soundOn, vibrationOn)

struct OldProgressData {
  // Level numbers count from 1, hence these defaults for a file without progress.
  int lastUnlockedLevel = 1, realLastUnlockedLevel = 1, loopLevel = 1;
};
VES_FIELDS(OldProgressData, lastUnlockedLevel, realLastUnlockedLevel, loopLevel)

struct OldInstallInformation {
  std::int64_t installDateTicks = -1;
  std::string installVersion;
};
VES_FIELDS(OldInstallInformation, installDateTicks, installVersion)

struct OldCurrencyData {
  int goldCoin = 0;
};
VES_FIELDS(OldCurrencyData, goldCoin)

struct OldHeartData {
  int currentAmount = 0;
  bool loseHeartOnNewSession = false;
  DateTimeTimer renewalTimer, unlimitedTimer;
};
VES_FIELDS(OldHeartData, currentAmount, loseHeartOnNewSession, renewalTimer, unlimitedTimer)

struct OldOfferData {
  bool removeAdsOfferShown = false;
  int lastRateUsShowDay = -1;
};
VES_FIELDS(OldOfferData, removeAdsOfferShown, lastRateUsShowDay)

struct OldAdData {
  int interCounter = 0, rewardedCounter = 0;
};
VES_FIELDS(OldAdData, interCounter, rewardedCounter)

struct OldPurchaseData {
  bool adsRemoved = false;
  std::vector<PurchaseHistoryEntry> history;
};
VES_FIELDS(OldPurchaseData, adsRemoved, history)

struct OldToolData {
  // The old files write a map as two parallel arrays, "keys" and "values", with the tools as
  // numbers.
  std::map<ToolType, int> toolCountMap;
  std::map<ToolType, bool> toolTutorialMap;
};
VES_FIELDS(OldToolData, toolCountMap, toolTutorialMap)

struct OldPlayerData {
  OldSettingsData settingsData;
  OldProgressData progressData;
  OldInstallInformation installInformation;
  OldCurrencyData currencyData;
  OldHeartData heartData;
  OldOfferData offerData;
  OldAdData adData;
  OldPurchaseData purchaseData;
  OldToolData toolData;
};
VES_FIELDS(OldPlayerData, settingsData, progressData, installInformation, currencyData, heartData, offerData, adData,
           purchaseData, toolData)

namespace {

constexpr auto kIsMigratedBefore = "IsMigratedBefore";

// Starts that have begun to read old files and did not come to their end: a file that crashes the game must not do so
// for ever.
constexpr auto kAttempts = "OldPlayerDataAttempts";
// Counts of 0, 1 and 2 still allow a read. At 3 the migration is marked as done without opening a
// file.
constexpr int kMostAttempts = 3;

void setAttempts(int count) {
  Preferences::SetInt(kAttempts, count);
  // Flushed at once: a crash while reading would otherwise lose the very count that is meant to
  // stop it.
  Preferences::Flush();
}

// Runs only after a file has been parsed completely, so a corrupt one changes nothing in player.
void takeOver(const OldPlayerData& old, PlayerData& player) {
  player.settingsData.soundOn = old.settingsData.soundOn;
  player.settingsData.vibrationOn = old.settingsData.vibrationOn;

  // Progress is reset as a whole first, so its fields that the old form lacks start from their
  // defaults. The other sections keep whatever player already holds in fields not named here.
  player.progressData = {};
  player.progressData.lastUnlockedLevel = old.progressData.lastUnlockedLevel;
  player.progressData.realLastUnlockedLevel = old.progressData.realLastUnlockedLevel;
  player.progressData.loopLevel = old.progressData.loopLevel;

  player.installInformation.installDateTicks = old.installInformation.installDateTicks;
  player.installInformation.installVersion = old.installInformation.installVersion;

  player.currencyData.goldCoin = old.currencyData.goldCoin;

  player.heartData.currentAmount = old.heartData.currentAmount;
  player.heartData.loseHeartOnNewSession = old.heartData.loseHeartOnNewSession;
  player.heartData.renewalTimer = old.heartData.renewalTimer;
  player.heartData.unlimitedTimer = old.heartData.unlimitedTimer;

  player.offerData.removeAdsOfferShown = old.offerData.removeAdsOfferShown;
  player.offerData.lastRateUsShowDay = old.offerData.lastRateUsShowDay;

  player.adData.interCounter = old.adData.interCounter;
  player.adData.rewardedCounter = old.adData.rewardedCounter;

  player.purchaseData.adsRemoved = old.purchaseData.adsRemoved;
  player.purchaseData.history = old.purchaseData.history;

  const auto& [counts, tutorials] = old.toolData;
  // Only these three tools are carried over. A tool missing from a map is skipped, and a tutorial
  // entry that says false counts as not shown.
  for (const ToolType tool : {ToolType::FreezeTime, ToolType::Hammer, ToolType::Picker}) {
    if (const auto shown = tutorials.find(tool); shown != tutorials.end() && shown->second)
      player.toolData.SetTutorialShown(tool);
    if (const auto count = counts.find(tool); count != counts.end())
      player.toolData.IncreaseToolCount(tool, count->second);
  }
}

}  // namespace

bool TryUpdatePlayerDataByOldPlayerData(PlayerData& player) {
  if (Preferences::GetInt(kIsMigratedBefore) == 1) return false;
  const Files::Path folder = Files::PersistentFolder() / "VodavUredo" / "player_data";
  const int attempts = Preferences::GetInt(kAttempts);
  // Without an old folder there is nothing to wait for, so the mark is set at once and a folder
  // that appears later is ignored.
  if (!std::filesystem::exists(folder) || attempts == kMostAttempts) {
    SetMigrated();
    return false;
  }
  // Must happen before the first file is opened, so that a start which dies in the loop below is
  // counted.
  setAttempts(attempts + 1);

  for (const Files::Path& file : Files::NewestFirst(folder)) {
    try {
      // Declared inside the loop so that values from a half-read file can't leak into the next
      // attempt.
      OldPlayerData old;
      ReadJson(Files::Read(file).value(), old, Dialect::Engine);
      takeOver(old, player);
      Log::Info("[OldPlayerDataHandler] File has found {}", file.string());
      // The mark is deliberately not set here. If the new document can't be written, the old files
      // are still needed at the next start.
      return true;
    } catch (const std::exception& fault) {
      Log::Error("[OldPlayerDataHandler] File Corrupted {0}", file.string());
      Log::Error("{}", fault.what());
    }
  }
  Log::Error("[OldPlayerDataHandler] All files are corrupted in {}. \nUsing default values for player data",
             folder.string());
  // Bad files are not tried again: the player goes on with default values from now on.
  SetMigrated();
  return false;
}

void SetMigrated() {
  Preferences::SetInt(kIsMigratedBefore, 1);
  Preferences::Flush();
}

// Takes back the one attempt that a successful TryUpdatePlayerDataByOldPlayerData added, for
// instance from 1 to 0. Call it only after such a result. Otherwise a disk that stays full would
// use up the three attempts in three starts.
void ForgetAttempt() {
  setAttempts(Preferences::GetInt(kAttempts) - 1);
}

}  // namespace Game::OldPlayerDataHandler
