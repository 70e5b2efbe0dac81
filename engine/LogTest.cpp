/*
 * Checks what hooks on the log are told: the text and trace of an exception, and lines that come
 * from several threads at once.
 */
#include "engine/Log.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "tests/LogCapture.h"

using namespace Vesko;

namespace Trial {
// Kept out of line so that it has a frame of its own for the trace to name.
[[gnu::noinline]] void OpenTheLid() {
  throw std::runtime_error("the lid is stuck");
}
}  // namespace Trial

namespace {

TEST(Log, AnExceptionTellsWhereItWasThrown) {
  const LogCapture expected;
  std::string message, trace;
  const int hook = Log::AddHook([&](Log::Level, std::string_view text, std::string_view stack) {
    message = text;
    trace = stack;
  });
  try {
    Trial::OpenTheLid();
  } catch (const std::exception& exception) {
    Log::Exception(exception, "Box.Update");
  }
  // The hook writes to locals by reference, so it has to go before they do.
  Log::RemoveHook(hook);
  EXPECT_EQ(message, "the lid is stuck");
  EXPECT_TRUE(trace.starts_with("  in Box.Update\n")) << trace;
#if !__has_feature(address_sanitizer)
  EXPECT_NE(trace.find("Trial::OpenTheLid()"), trace.npos) << trace;
#endif
}

TEST(Log, HooksHearEveryThreadAndMayLogThemselves) {
  std::vector<int> heard;  // unguarded: one call at a time is promised
  const int hook = Log::AddHook([&](Log::Level, std::string_view, std::string_view) {
    heard.push_back(1);
    // Isn't told back to the hook, or the count below would pass 400.
    Log::Info("from the hook");
  });
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([] {
      for (int line = 0; line < 100; ++line) Log::Info("{}", line);
    });
  for (auto& thread : threads) thread.join();
  Log::RemoveHook(hook);
  Log::Info("unheard");
  // 4 threads with 100 lines each.
  EXPECT_EQ(heard.size(), 400u);
}

}  // namespace
