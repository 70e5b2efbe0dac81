/*
 * Tests that files are replaced whole or not at all, listed by age and archived, and that
 * Preferences keeps its values through a restart, faulty files and a full disk. The tests write
 * real files below PersistentFolder. An fsync defined here counts flushed folders before it passes
 * the call on to the kernel. In the tests of preferences, Forget comes before a getter so that the
 * value has to come from the file.
 */
#include "engine/Files.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <fstream>

#include "engine/Preferences.h"
#include "tests/FullDisk.h"
#include "tests/LogCapture.h"
#include "tests/Mutations.h"

using namespace Vesko;

namespace {
std::atomic<int> flushedFolders = 0;
}

// In place of the system's: a power cut can't be tried, but what would survive it can be counted.
extern "C" int fsync(int file) {
  // The descriptor's link under /proc leads to what was opened: a folder adds one, a file nothing.
  // The raw system call is needed because calling fsync here would call this function itself.
  flushedFolders += std::filesystem::is_directory(fmt::format("/proc/self/fd/{}", file));
  return static_cast<int>(syscall(SYS_fsync, file));
}

namespace {

TEST(Files, AWrittenFileOutlastsAPowerCut) {
  const int before = flushedFolders;
  ASSERT_TRUE(Files::WriteWhole(Files::PersistentFolder() / "safe.json", "text"));
  // WriteWhole flushes twice, the new file and then its folder; only the second is counted.
  EXPECT_EQ(flushedFolders, before + 1) << "the rename is still on its way";
}

TEST(Files, AFailedWriteLeavesTheOldFileWhole) {
  const Files::Path path = Files::PersistentFolder() / "whole" / "save.json";
  ASSERT_TRUE(Files::WriteWhole(path, "the old text, longer than the disk"));
  {
    LogCapture log;
    FullDisk full;
    EXPECT_FALSE(Files::WriteWhole(path, "the new text, longer than the disk"));
    EXPECT_TRUE(log.Has("save.json: cannot be written"));
  }
  EXPECT_EQ(Files::Read(path), "the old text, longer than the disk");
  // Lists files of any extension, so a leftover save.json.new would make it two.
  EXPECT_EQ(Files::NewestFirst(path.parent_path()).size(), 1u) << "a half written file was left behind";
}

TEST(Files, ListsTheNewestFirst) {
  const Files::Path folder = Files::PersistentFolder() / "newest";
  const auto now = std::filesystem::file_time_type::clock::now();
  // Ages are in hours: d.txt is the newest but has the wrong extension, which leaves c with 1, b
  // with 2 and a with 3.
  for (auto [name, age] : {std::pair("b.replay", 2), {"a.replay", 3}, {"c.replay", 1}, {"d.txt", 0}}) {
    Files::WriteWhole(folder / name, "");
    std::filesystem::last_write_time(folder / name, now - std::chrono::hours(age));
  }
  EXPECT_EQ(Files::NewestFirst(folder, ".replay"),
            (std::vector<Files::Path>{folder / "c.replay", folder / "b.replay", folder / "a.replay"}));
  EXPECT_TRUE(Files::NewestFirst(folder / "absent").empty());
}

TEST(Files, AnArchiveIsCompleteOrFails) {
  const Files::Path folder = Files::PersistentFolder() / "zip", archive = folder / "report.zip";
  Files::WriteWhole(folder / "bug_report.txt", "it went wrong");
  EXPECT_TRUE(Files::WriteZip(archive, std::vector{folder / "bug_report.txt"}));
  EXPECT_EQ(Files::Read(archive).value_or("").substr(0, 2), "PK");
  LogCapture log;
  EXPECT_FALSE(Files::WriteZip(folder / "other.zip", std::vector{folder / "absent.txt"}));
  EXPECT_TRUE(log.Has("other.zip: cannot be written"));
  EXPECT_FALSE(std::filesystem::exists(folder / "other.zip"));
}

class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() {
    Preferences::Forget();
    Preferences::DeleteAll();
  }
  ~PreferencesTest() override {
    Preferences::DeleteAll();
    Preferences::Flush();
  }
  const Files::Path path = Files::PersistentFolder() / "preferences.json";
};

TEST_F(PreferencesTest, ValuesSurviveTheProcess) {
  // The smallest int, written as a subtraction since 2147483648 itself does not fit an int.
  Preferences::SetInt("lives", -2147483647 - 1);
  Preferences::SetText("name \"x\"", "two\nlines, a \\ and \"quotes\" \r\t ü \xFF");
  Preferences::SetText("empty", "");
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  ASSERT_TRUE(Preferences::Flush());
  Preferences::Forget();
  EXPECT_EQ(Preferences::GetInt("lives"), -2147483647 - 1);
  EXPECT_EQ(Preferences::GetText("name \"x\""), "two\nlines, a \\ and \"quotes\" \r\t ü \xFF");
  EXPECT_TRUE(Preferences::Has("empty"));
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::GetInt("empty", 7), 7) << "a text is no number";
}

TEST_F(PreferencesTest, AFaultyFileIsNamedWithItsLineAndKeptAside) {
  for (const char* faulty : {"", "x", "{\n\"a\": 1", "{\n\"a\": 1, \"b\": 99999999999}", "{\n\"a\": 1.5}",
                             "{\n\"a\": []}", "[\n1]", "{\n\"a\": \"\\x\"}"}) {
    Files::WriteWhole(path, faulty);
    Preferences::Forget();
    LogCapture log;
    EXPECT_FALSE(Preferences::Has("a")) << faulty;
    EXPECT_TRUE(log.Has(faulty[0] == '{' ? "preferences.json:2:" : "preferences.json:1:")) << faulty;
    Preferences::SetInt("b", 1);
    EXPECT_TRUE(Preferences::Flush());
    // The extension is what follows the last dot, so preferences.json.faulty1 matches. Without the
    // removal below, the next round's file would become .faulty2.
    const auto aside = Files::NewestFirst(path.parent_path(), ".faulty1");
    ASSERT_EQ(aside.size(), 1u);
    EXPECT_EQ(Files::Read(aside[0]), faulty);
    std::filesystem::remove(aside[0]);
  }
}

TEST_F(PreferencesTest, WhatAFullDiskRefusedIsWrittenLater) {
  Preferences::SetInt("kept", 1);
  ASSERT_TRUE(Preferences::Flush());
  Preferences::SetText("new", "more than the disk can take");
  {
    LogCapture log;
    FullDisk full;
    EXPECT_FALSE(Preferences::Flush());
  }
  EXPECT_EQ(Files::Read(path), "{\n  \"kept\": 1\n}");
  // Nothing was set since the refusal, so the change must have stayed pending for this to write
  // it.
  EXPECT_TRUE(Preferences::Flush());
  Preferences::Forget();
  EXPECT_EQ(Preferences::GetText("new"), "more than the disk can take");
}

TEST_F(PreferencesTest, DamagedFilesNeverCrash) {
  const std::string sound = R"({"lives": 5, "player_data": "{\"level\":3}\n", "x": -12})";
  LogCapture log;
  // A mutation may still be readable, so the result of Has doesn't matter; but if something is
  // logged, the file must be named.
  for (const std::string& text : Mutations(sound, 400)) {
    std::ofstream(path, std::ios::binary) << text;
    Preferences::Forget();
    log.lines.clear();
    Preferences::Has("lives");
    if (!log.lines.empty()) EXPECT_TRUE(log.Has("preferences.json:")) << text;
  }
  // Left behind, these would take the number that the test of faulty files expects to be free.
  for (const auto& entry : std::filesystem::directory_iterator(path.parent_path()))
    if (entry.path().extension().string().starts_with(".faulty")) std::filesystem::remove(entry.path());
}

}  // namespace
