/*
 * Tests the logger and the parser together by writing a real log and reading it back, then tests
 * the parser alone on difficult text. The first test follows the logger's life: a message before
 * Init, messages after it, some from several threads, and the deletion.
 */
#include "devtools/Log/Logger.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

#include "devtools/Log/LogBlockParser.h"
#include "engine/Log.h"
#include "tests/LogCapture.h"

using namespace Game;
using namespace Vesko;

namespace {

TEST(Logger, WritesWhatWasSaidBeforeAndReadsItBack) {
  LogCapture capture;
  Log::Info("too early");
  Logger::Init(true);
  Log::Write(Log::Level::Error, "it broke", "at a place");
  std::vector<std::thread> threads;
  // Four threads write at the same time to show that entries are neither mixed nor lost.
  for (int i = 0; i < 4; ++i) threads.emplace_back([] { Log::Warning("at once"); });
  for (std::thread& thread : threads) thread.join();

  const auto entries = Logging::LogBlockParser::Parse(Logger::ReadFullLog());
  // Counters must run 0, 1, 2 without a gap, which fails if two messages share a number or a
  // header is torn.
  for (std::size_t i = 0; i < entries.size(); ++i) EXPECT_EQ(entries[i].Counter, static_cast<int>(i));
  const auto find = [&](std::string_view message) {
    return std::ranges::find(entries, message, &Logging::ParsedLog::Message);
  };
  EXPECT_LT(find("too early"), find("[Logger] New Session Started"));
  EXPECT_EQ(std::ranges::count(entries, "at once", &Logging::ParsedLog::Message), 4);
  ASSERT_NE(find("it broke"), entries.end());
  EXPECT_EQ(find("it broke")->Kind, Logging::LogKind::Error);
  // The stack is part of Content, while Message holds the first line only.
  EXPECT_EQ(find("it broke")->Content, "it broke\nat a place");

  Logger::DeleteLog();
  EXPECT_EQ(Logger::ReadFullLog(), "Log file not found");
}

TEST(LogBlockParser, ReadsOtherSeparatorsAndGivesUpOnHugeNumbers) {
  // "lost" precedes the first header and is dropped. The lone carriage return splits "one" from
  // "more", which then joins the first entry with a line feed.
  const auto entries = Logging::LogBlockParser::Parse(
      "lost\r\n[Error 01.02-03:04:05 7]: one\rmore\n[Assert 01/02-03:04:05 99999999999]: two\n");
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].DateRaw, "01.02-03:04:05");
  EXPECT_EQ(entries[0].Content, "one\nmore");
  EXPECT_EQ(entries[1].Counter, 0);
  EXPECT_TRUE(Logging::LogBlockParser::Parse("").empty());
}

}  // namespace
