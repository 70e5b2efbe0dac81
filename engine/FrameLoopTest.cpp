#include "engine/FrameLoop.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

TEST(FrameLoop, ResultsFromOutsideArriveInTheNextFrameAndOneFaultStopsNoOther) {
  std::string heard;
  Post([] { throw std::runtime_error("a broken answer"); });
  std::thread([&] {
    Post([&] {
      heard += "a";
      Post([&] { heard += "b"; });
    });
  }).join();
  EXPECT_EQ(heard, "");
  LogCapture log;
  FrameLoop::Step();
  EXPECT_TRUE(log.Has("a broken answer"));
  EXPECT_EQ(heard, "a");
  FrameLoop::Step();
  EXPECT_EQ(heard, "ab");
}

}  // namespace
