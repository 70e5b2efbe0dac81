/*
 * Checks the takeover of old saves through the whole start of the game: which file wins, that it
 * happens once, and what follows a full disk, a crash or unreadable files. PutOldSave plants files
 * with chosen ages, getting PlayerData or CurrencyData triggers the load, and App::Reset stands
 * for a restart. Files on disk outlive that reset, so the steps within a test build on each other.
 */
#include <gtest/gtest.h>

#include "app/App.h"
#include "app/OldPlayerData.h"
#include "app/PlayerData.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "tests/FullDisk.h"
#include "tests/LogCapture.h"

using namespace Game;
using namespace Vesko;

namespace {

// Holds keys the Old structs lack, such as installSource and maxAmount, and omits unlimitedTimer:
// neither may make the file count as corrupt.
constexpr auto kOld = R"({
  "settingsData": {"soundOn": false, "vibrationOn": true},
  "progressData": {"lastUnlockedLevel": 120, "realLastUnlockedLevel": 95, "loopLevel": 4},
  "installInformation": {"installDateTicks": 638000000000000000, "installVersion": "2.1", "installSource": "store"},
  "currencyData": {"goldCoin": 4321},
  "heartData": {"maxAmount": 5, "currentAmount": 3, "loseHeartOnNewSession": true,
                "renewalTimer": {"startTimeTicks": 99, "durationTicks": 0}},
  "offerData": {"removeAdsOfferShown": true, "lastRateUsShowDay": 12},
  "adData": {"interCounter": 7, "rewardedCounter": 8},
  "purchaseData": {"adsRemoved": true, "history": [{"productId": "tovrifen_bundle_1", "localValidationResult": true}]},
  "toolData": {"toolCountMap": {"keys": [0], "values": [3]}, "toolTutorialMap": {"keys": [0, 2], "values": [true, false]}}
})";

void PutOldSave(const char* name, std::string_view text, int ageInHours) {
  const auto file = Files::PersistentFolder() / "VodavUredo" / "player_data" / name;
  // The write time is set after writing, because writing would make the file the newest.
  Files::WriteWhole(file, text);
  std::filesystem::last_write_time(file,
                                   std::filesystem::file_time_type::clock::now() - std::chrono::hours(ageInHours));
}

// The newest file is cut off in the middle, so the second must win. The oldest is valid too, and
// its single coin would show if the search went on too far.
TEST(OldPlayerData, TheNewestReadableOneIsTakenOverOnce) {
  PutOldSave("oldest", R"({"currencyData": {"goldCoin": 1}})", 3);
  PutOldSave("older", kOld, 2);
  PutOldSave("newest", "{\"currencyData\": ", 1);
  {
    LogCapture log;
    const PlayerData& player = PlayerData::Get();
    // Exactly one: the search stops at the first readable file.
    EXPECT_EQ(log.Count("File Corrupted"), 1);
    EXPECT_FALSE(player.newInstall);
    EXPECT_FALSE(player.settingsData.soundOn);
    EXPECT_EQ(player.progressData.lastUnlockedLevel, 120);
    EXPECT_EQ(player.progressData.realLastUnlockedLevel, 95);
    EXPECT_EQ(player.progressData.loopLevel, 4);
    EXPECT_EQ(player.installInformation.installVersion, "2.1");
    EXPECT_EQ(player.currencyData.goldCoin, 4321) << "not the coins of a new player";
    // The save holds 3 hearts and loseHeartOnNewSession, so loading takes one away.
    EXPECT_EQ(player.heartData.currentAmount, 2) << "a level was left unfinished";
    EXPECT_TRUE(player.offerData.removeAdsOfferShown);
    EXPECT_EQ(player.offerData.lastRateUsShowDay, 12);
    EXPECT_EQ(player.adData.rewardedCounter, 8);
    EXPECT_TRUE(player.purchaseData.HasPurchased("tovrifen_bundle_1"));
    EXPECT_EQ(player.toolData.hammerToolCount, 3);
    EXPECT_TRUE(player.toolData.IsTutorialShown(ToolType::Hammer));
    EXPECT_FALSE(player.toolData.IsTutorialShown(ToolType::Picker));
  }
  // Newer than all the others, so its 9 coins would appear if the folder were read again.
  PutOldSave("later", R"({"currencyData": {"goldCoin": 9}})", 0);
  App::Reset();  // before a frame has ended: the old files are never asked again, so this must be stored already
  EXPECT_EQ(CurrencyData::Get().goldCoin, 4321);

  App::Reset();
  // Now only the stored new document can keep the old files from being used.
  std::filesystem::remove(Files::PersistentFolder() / "preferences.json");  // with the mark that they were read
  EXPECT_EQ(CurrencyData::Get().goldCoin, 4321) << "old progress over newer";
}

// There is room for the preferences, but not for the new document.
TEST(OldPlayerData, AreReadAgainUntilTheNewDocumentIsStored) {
  PutOldSave("only", kOld, 0);
  // Five starts are more than the three attempts allowed, so this fails if a refused write is
  // counted as a crash.
  for (int start = 0; start < 5; ++start) {
    const FullDisk disk;
    rlimit size{};
    getrlimit(RLIMIT_FSIZE, &size);
    // Only the soft limit is lowered; the hard limit stays as getrlimit reported it.
    size.rlim_cur = 2000;
    setrlimit(RLIMIT_FSIZE, &size);
    const LogCapture log;
    EXPECT_EQ(CurrencyData::Get().goldCoin, 4321);
    App::Reset();
  }
  EXPECT_EQ(CurrencyData::Get().goldCoin, 4321);
}

// Calls the handler directly and reports neither success nor failure, which leaves each attempt
// open just as a crash would.
TEST(OldPlayerData, ThatCrashTheGameDoSoThreeTimesAtMost) {
  PutOldSave("only", kOld, 0);
  for (int crash = 0; crash < 3; ++crash) {
    PlayerData lost;  // nobody hears what became of it
    EXPECT_TRUE(OldPlayerDataHandler::TryUpdatePlayerDataByOldPlayerData(lost));
  }
  // The fourth try finds the count at 3 and gives up the old save, so the player gets the 250
  // coins of a new one.
  EXPECT_EQ(CurrencyData::Get().goldCoin, 250);
}

// First there is no old folder at all, which sets the mark. Deleting the persistent folder removes
// that mark along with the preferences, so the second half reads again. Its file is valid JSON,
// but an array instead of an object.
TEST(OldPlayerData, WithoutAReadableOneAPlayerIsNew) {
  EXPECT_EQ(CurrencyData::Get().goldCoin, 250);
  EXPECT_EQ(Preferences::GetInt("IsMigratedBefore"), 1);
  App::Reset();
  std::filesystem::remove_all(Files::PersistentFolder());
  PutOldSave("only", "[]", 0);
  LogCapture log;
  EXPECT_EQ(CurrencyData::Get().goldCoin, 250);
  EXPECT_TRUE(log.Has("All files are corrupted"));
}

}  // namespace
