/*
 * Tests that posted calls wait for the next frame and outlive a fault among them, that physics
 * follows the given time in fixed steps, and that the time since the start stays exact at large
 * values.
 */
#include "engine/FrameLoop.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "engine/Time.h"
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

int physicsSteps = 0;

TEST(FrameLoop, PhysicsKeepsItsOwnPace) {
  // Stays registered after this test, hence a counter that outlives it.
  AtPhase(Phase::Physics, [] { ++physicsSteps; });
  FrameLoop::Step(0);
  physicsSteps = 0;
  for (const float seconds : {0.01f, 0.01f, 0.1f, 0.0f, 0.08f}) {
    FrameLoop::Step(seconds);
    EXPECT_NEAR(physicsSteps * Time::FixedDelta(), seconds, Time::FixedDelta()) << seconds;
    physicsSteps = 0;
  }
}

TEST(Time, CountsExactlyAfterADayOfPlay) {
  Time::ForceNextDelta(100'000);
  Time::BeginFrame(0);
  const float before = Time::SinceStart();
  // Near 100000 neighbouring floats lie 1/128 apart: a sum kept in a float would round each 1/60
  // to 2/128 and reach 9.375 instead of 10.
  for (int frame = 0; frame < 600; ++frame) Time::BeginFrame(1.0f / 60);
  EXPECT_NEAR(Time::SinceStart() - before, 10, 0.02f);
}

}  // namespace
