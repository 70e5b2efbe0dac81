/*
 * Checks what System hands to the desktop and what it keeps for itself, and that haptics can be
 * switched off. For the addresses a shell script named xdg-open stands first in PATH and writes
 * its arguments to a file. It runs as a program of its own, so whatOpened has to wait for that
 * file.
 */
#include "engine/System.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/Files.h"
#include "engine/Haptics.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

// Stands where the desktop's program for addresses would, and writes down what it gets.
class SystemTest : public testing::Test {
 protected:
  SystemTest() {
    std::filesystem::remove(opened);
    const Files::Path program = folder / "xdg-open";
    // Each argument is followed by a |, so the text shows whether it is complete and whether the
    // address was split.
    Files::WriteWhole(program, "#!/bin/sh\nprintf '%s|' \"$@\" > '" + opened.string() + "'\n");
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);
  }
  ~SystemTest() override { setenv("PATH", path.c_str(), 1); }

  std::string whatOpened() {
    // Up to 200 times 10 ms, two seconds in all; after that the text is empty and the comparison
    // fails.
    for (int i = 0; i < 200; ++i) {
      const auto text = Files::Read(opened).value_or("");
      if (text.ends_with('|')) return text;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return {};
  }

  const std::string path = std::getenv("PATH");
  const Files::Path folder = Files::PersistentFolder() / "desktop", opened = folder / "opened";
};

TEST_F(SystemTest, OpensWebAndStoreAddressesAndNothingElse) {
  {
    LogCapture log;
    for (const char* refused : {"file:///etc/passwd", "--help", "", "https://", "javascript:alert(1)",
                                "https://a.example/\n--x", "https://a.example/ b", "mailto:a@b.example", "httpx://a"})
      EXPECT_FALSE(System::OpenAddress(refused)) << refused;
  }
  // No shell may expand the $( ) or cut at the ;, and the capitals must arrive unchanged.
  EXPECT_TRUE(System::OpenAddress("HTTPS://a.example/?a=1&b=$(touch%20x);c"));
  EXPECT_EQ(whatOpened(), "HTTPS://a.example/?a=1&b=$(touch%20x);c|");
  // Otherwise whatOpened could return the first address again.
  std::filesystem::remove(opened);
  EXPECT_TRUE(System::OpenAddress("market://details?id=a.b"));
  EXPECT_EQ(whatOpened(), "market://details?id=a.b|");
}

TEST_F(SystemTest, AMailCarriesItsTextWhole) {
  EXPECT_TRUE(System::WriteMail("a@b.example,c@d.example", "Tovri Fen", "50% & more?\nü"));
  EXPECT_EQ(whatOpened(), "mailto:a@b.example,c@d.example?subject=Tovri%20Fen&body=50%25%20%26%20more%3F%0A%C3%BC|");
}

TEST(Haptics, OnlyWhileThePlayerAllowsIt) {
  Haptics::Play(Pulse::Light);
  Haptics::SetAllowed(false);
  const int before = Haptics::PlayedCount();
  Haptics::Play(Pulse::Heavy);
  EXPECT_EQ(Haptics::PlayedCount(), before);
  // Set back, as the setting outlives this test.
  Haptics::SetAllowed(true);
}

TEST(System, TheClipboardWorksWithoutADesktop) {
  System::SetClipboard("copied");
  EXPECT_EQ(System::Clipboard(), "copied");
}

}  // namespace
