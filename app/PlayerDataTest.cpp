/*
 * Puts the player's document through restarts, damaged files, a full disk and killed processes,
 * and checks what a new run finds. The gold tells which stored text was read: saving 1 and then 2
 * leaves 2 in the newest file and 1 in the one before, so a restart that yields 1 has fallen back.
 * A restart is App::Reset and then the first access, which loads from the disk again. Captured log
 * lines show which way loading or saving went.
 */
#include "app/PlayerData.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "app/App.h"
#include "app/PlayerStorage.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/RunMode.h"
#include "tests/FullDisk.h"
#include "tests/LogCapture.h"
#include "tests/Mutations.h"

using namespace Game;
using namespace Vesko;

namespace {

const Files::Path& PlayerFile() {
  static const Files::Path path = Files::PersistentFolder() / "player.json";
  return path;
}

int GoldAfterRestart() {
  App::Reset();
  return CurrencyData::Get().goldCoin;
}

// ASSERT_TRUE ends this helper, not the test that called it: that one goes on and counts as
// failed.
void SaveGold(int gold) {
  CurrencyData::Get().goldCoin = gold;
  ASSERT_TRUE(PlayerData::SaveImmediately());
}

TEST(PlayerData, IsWrittenOnceInAFrameThatAskedForIt) {
  for (const RunMode mode : {RunMode::Device, RunMode::Development}) {
    runMode = mode;
    PlayerData::Get();
    FrameLoop::Step();  // writes what loading has made of it
    // The write that loading asked for must be over before the capture begins, so that the count
    // below answers for the ten requests alone.
    PlayerStorage::Finish();
    LogCapture log;
    CurrencyData::Get().goldCoin = 70;
    for (int i = 0; i < 10; ++i) CurrencyData::Save();
    FrameLoop::Step();
    // This second frame finds the mark cleared and must not write again.
    FrameLoop::Step();
    EXPECT_EQ(log.Count(IsDevelopment() ? "[PlayerData] Editor SaveStorage()" : "[PlayerData] Pellarin.SaveStorage()"),
              1);
    // In the development run a background save sets the preference without flushing it.
    Preferences::Flush();
    EXPECT_EQ(GoldAfterRestart(), 70);
    // The next mode has to load for itself and must not find the document of this one.
    App::Reset();
  }
  runMode = RunMode::Device;
}

TEST(PlayerData, ReadsOlderAndNewerDocuments) {
  // The text has no checksum line, and futureData matches no member: neither may stop the reading.
  Files::WriteWhole(PlayerFile(), R"({"newInstall":false, "futureData":{"a":[1]}, "settingsData":{"soundOn":false},
      "installInformation":{"installDateTicks":638000000000000000, "installVersion":"1.0"}, "profileData":{"unlockedAvatarIds":[3,4]}})");
  const PlayerData& player = PlayerData::Get();
  EXPECT_FALSE(player.settingsData.soundOn);
  EXPECT_FALSE(player.settingsData.vibrationOn);
  EXPECT_EQ(player.installInformation.installVersion, "1.0");
  EXPECT_EQ(player.profileData.unlockedAvatarIds, (std::vector{3, 4}));
  EXPECT_EQ(player.currencyData.goldCoin, 0) << "whoever has a document is no new player";
  EXPECT_EQ(player.progressData.lastUnlockedLevel, 1);
}

TEST(PlayerData, WhatCannotBeReadIsKeptAsideAndTheOneBeforeCounts) {
  SaveGold(1);
  SaveGold(2);
  const std::string sound = Files::Read(PlayerFile()).value();
  std::vector<std::string> texts = Mutations(sound, 200);
  for (const char* text : {"", "null", "[]", "{", "{\"currencyData\":{\"goldCoin\":\"many\"}}"}) texts.push_back(text);
  // Cuts after 1, 98, 195 bytes and so on, as a write that broke off would leave them.
  for (std::size_t length = 1; length < sound.size(); length += 97) texts.push_back(sound.substr(0, length));

  int faulty = 0;
  for (const std::string& text : texts) {
    // Each round starts with an empty folder, so the copy kept aside can have the number 1 every
    // time.
    std::filesystem::remove_all(Files::PersistentFolder());
    App::Reset();
    SaveGold(1);
    SaveGold(2);
    Files::WriteWhole(PlayerFile(), text);
    LogCapture log;
    const int gold = GoldAfterRestart();
    // A text that was read without complaint says nothing about falling back.
    if (!log.Has("is kept as")) continue;
    ++faulty;
    EXPECT_EQ(gold, 1) << text;
    // Saving has to work again after the fault, and must leave the copy as it was, byte for byte.
    SaveGold(3);
    EXPECT_EQ(Files::Read(PlayerFile().string() + ".faulty1"), text);
  }
  // Without this the test would pass even if each round had been skipped above.
  EXPECT_GT(faulty, 100);
}

// The file must not be empty, since the position is taken modulo its size.
void FlipABit(const Files::Path& path, std::size_t at) {
  std::string text = Files::Read(path).value();
  text[at % text.size()] ^= 1;
  Files::WriteWhole(path, text);
}

TEST(PlayerData, OneFlippedBitIsNoticedWhereverItIs) {
  SaveGold(1);
  SaveGold(2);
  const std::string sound = Files::Read(PlayerFile()).value();
  // The steps run through the checksum line as well: damage there counts like damage in the
  // document.
  for (std::size_t at = 0; at < sound.size(); at += 13) {
    App::Reset();
    Files::WriteWhole(PlayerFile(), sound);
    FlipABit(PlayerFile(), at);
    LogCapture log;
    ASSERT_EQ(GoldAfterRestart(), 1) << "bit in byte " << at;
    ASSERT_TRUE(log.Has("is kept as")) << at;
    // The folder is not emptied between these rounds, so the copy has to go.
    std::filesystem::remove(PlayerFile().string() + ".faulty1");
  }
}

// Both documents are damaged: one in the middle of its progress, the other one cut off there.
TEST(PlayerData, WhatIsLeftOfTwoDamagedDocumentsIsTaken) {
  ProgressData::Get().lastUnlockedLevel = 7;
  SettingsData::Get().soundOn = false;
  MiscData::Get() = {};
  SaveGold(1);
  SaveGold(2);
  const Files::Path before = PlayerFile().parent_path() / "player.previous.json";
  const std::string text = Files::Read(PlayerFile()).value();
  const std::size_t progress = text.find("\"progressData\":{");
  FlipABit(PlayerFile(), progress + 16);  // its bracket
  // The older file gets the newest text, cut before currencyData: it still has level 7, but
  // neither gold nor a checksum line. So the gold of 2 must come from the newest file, and the
  // level, damaged there, from this one.
  Files::WriteWhole(before, text.substr(0, text.find("\"currencyData\"")));
  LogCapture log;
  EXPECT_EQ(GoldAfterRestart(), 2);
  EXPECT_EQ(ProgressData::Get().lastUnlockedLevel, 7) << "from the one before";
  EXPECT_FALSE(SettingsData::Get().soundOn);
  EXPECT_TRUE(log.Has("progressData is lost"));
}

TEST(PlayerData, StoredTimesAreBelievedWithinReason) {
  struct Case {
    const char *start, *duration;
    bool isBelieved;
  };
  // The start goes into the heart timer and into the install date. A timer of 0 and 0 is not set
  // and passes quietly. The longest numbers are the limits of 64 bits, where adding a duration
  // could overflow.
  for (const auto& [start, duration, isBelieved] : {Case{"638000000000000000", "18000000000", true},
                                                    {"0", "0", true},
                                                    {"1", "18000000000", false},
                                                    {"9223372036854775807", "18000000000", false},
                                                    {"-9223372036854775808", "18000000000", false},
                                                    {"638000000000000000", "-5", false},
                                                    {"638000000000000000", "9223372036854775807", false}}) {
    App::Reset();
    Files::WriteWhole(PlayerFile(),
                      fmt::format(R"({{"newInstall":false, "installInformation":{{"installDateTicks":{0}}},
        "heartData":{{"currentAmount":2, "unlimitedTimer":{{"startTimeTicks":{0},"durationTicks":{1}}}}}}})",
                                  start, duration));
    LogCapture log;
    const DateTimeTimer& timer = HeartData::Get().unlimitedTimer;
    EXPECT_EQ(log.Has("heartData.unlimitedTimer."), !isBelieved) << start << " " << duration;
    if (!isBelieved) EXPECT_EQ(timer.durationTicks, 0) << start << " " << duration;
    EXPECT_GE(InstallInformation::Get().GetDaysSinceInstall(), 0) << start;
  }
}

TEST(PlayerData, AFullDiskLosesNothing) {
  SaveGold(5);
  // Loading has set the mark and SaveImmediately does not clear it, so this frame still has a
  // write to do before the disk is full.
  FrameLoop::Step();
  Preferences::Flush();
  LogCapture log;
  {
    const FullDisk full;
    CurrencyData::Get().goldCoin = 6;
    CurrencyData::Save();
    // Each refused write sets the mark again, so the frames keep trying. These tries must not cost
    // the document with gold 5, which the first of them has renamed to the one before.
    for (int i = 0; i < 200; ++i) {
      FrameLoop::Step();
      usleep(100);  // the disk has its own pace
    }
    PlayerStorage::Finish();
    EXPECT_EQ(log.Count("cannot be written"), 1) << "it tries again and again, and says it once";
  }
  EXPECT_EQ(GoldAfterRestart(), 5);
  SaveGold(7);
  EXPECT_EQ(GoldAfterRestart(), 7);
}

TEST(PlayerData, WhatTheDiskRefusedAtOnceIsWrittenLater) {
  PlayerData::Get();
  FrameLoop::Step();
  PlayerStorage::Finish();
  {
    const FullDisk full;
    LogCapture log;
    CurrencyData::Get().goldCoin = 6;
    // Nobody calls Save here: the refusal itself sets the mark on which the frame below acts.
    EXPECT_FALSE(PlayerData::SaveImmediately());
  }
  FrameLoop::Step();
  EXPECT_EQ(GoldAfterRestart(), 6);
}

// A child process plays and is killed somewhere.
TEST(PlayerData, SurvivesAKillAtAnyMoment) {
  // This memory starts at 0 and stays common to both processes after the fork. The child notes in
  // it the last gold that it knows to be stored.
  auto* saved =
      static_cast<volatile int*>(mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  RandomGenerator random(3);
  SaveGold(1);
  for (int i = 0; i < 300; ++i) {
    // After this the child loads the document itself, and counts on from what the last kill left.
    App::Reset();
    const pid_t child = fork();
    if (child == 0) {
      // The loop has no end, so the child cannot return into the test framework; the kill ends it.
      for (int gold = CurrencyData::Get().goldCoin + 1;; ++gold) {
        CurrencyData::Get().goldCoin = gold;
        CurrencyData::Save();
        FrameLoop::Step();
        // Odd amounts go through the background writer alone, even ones are also saved at once.
        // The note follows the write, so the disk may be ahead of it but not behind.
        if (gold % 2 == 0 && PlayerData::SaveImmediately()) *saved = gold;
      }
    }
    // Waiting for a few more saves, and then a random moment, spreads the kills over all steps of
    // a write. A child that makes no progress is given up after 10,000 naps, about a second or
    // more.
    const int enough = *saved + random.Range(0, 5);
    for (int wait = 0; wait < 10'000 && *saved < enough; ++wait) usleep(100);
    usleep(random.Range(0, 500));
    kill(child, SIGKILL);
    // The child must be gone before its files are read.
    waitpid(child, nullptr, 0);
    ASSERT_GE(GoldAfterRestart(), *saved) << "after kill " << i;
  }
  EXPECT_GT(*saved, 100) << "the child has hardly played";
  munmap(const_cast<int*>(saved), sizeof(int));
}

}  // namespace
