/*
 * Steps routines by hand and looks at what each step has done: order, timing, errors and lifetime.
 * No frame loop runs; time moves where a test begins a frame itself. The last test covers the
 * bounds and the replay of random numbers.
 */
#include "engine/Routine.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

#include "engine/Random.h"
#include "engine/Time.h"

using namespace Vesko;

namespace {

Routine TwoFrames(std::vector<int>* seen) {
  seen->push_back(1);
  co_await Frame();
  seen->push_back(2);
  co_await Frame();
  seen->push_back(3);
}

Routine Outer(std::vector<int>* seen) {
  co_await TwoFrames(seen);
  seen->push_back(4);
  co_await Frame();
  co_await WaitSeconds(0);
  seen->push_back(5);
}

TEST(Routine, ACallerGoesOnInTheStepInWhichTheAwaitedOneEnds) {
  std::vector<int> seen;
  Routine routine = Outer(&seen);
  // Making a routine runs none of it; the first Step does.
  EXPECT_TRUE(seen.empty());
  EXPECT_FALSE(routine.Step());
  EXPECT_EQ(seen, std::vector<int>({1}));
  EXPECT_FALSE(routine.Step());
  // TwoFrames ends here with 3, and Outer adds 4 in the same step.
  EXPECT_FALSE(routine.Step());
  EXPECT_EQ(seen, std::vector<int>({1, 2, 3, 4}));
  // The wait of 0 seconds costs no frame, so 5 and the end come at once.
  EXPECT_TRUE(routine.Step());
  EXPECT_TRUE(routine.Step());
  EXPECT_EQ(seen, std::vector<int>({1, 2, 3, 4, 5}));
}

TEST(Routine, WaitsInGameTime) {
  std::vector<float> shown;
  Routine waiting = WaitSeconds(0.5f), animating = Animate(0.5f, [&](float t) { shown.push_back(t); });
  // The time sums to 0.2, 0.4 and 0.6: progress 0.4, 0.8 and, capped, 1. The fourth step only
  // finds that it is over.
  for (int step = 1; step <= 4; ++step) {
    Time::BeginFrame(0.2f);
    EXPECT_EQ(waiting.Step(), step == 4) << step;
    EXPECT_EQ(animating.Step(), step == 4) << step;
  }
  ASSERT_EQ(shown.size(), 3u);
  EXPECT_FLOAT_EQ(shown[0], 0.4f);
  EXPECT_EQ(shown[2], 1.0f);
}

Routine Throws() {
  co_await Frame();
  throw std::runtime_error("lost");
}

Routine Catches(bool* caught) {
  try {
    co_await Throws();
  } catch (const std::runtime_error&) {
    *caught = true;
  }
}

TEST(Routine, ErrorsReachTheCallerAndEndTheRoutine) {
  bool caught = false;
  Routine catching = Catches(&caught);
  catching.Step();
  EXPECT_TRUE(catching.Step());
  EXPECT_TRUE(caught);

  Routine throwing = Throws();
  throwing.Step();
  EXPECT_THROW(throwing.Step(), std::runtime_error);
  // The error was handed out once; after that the routine merely counts as ended.
  EXPECT_TRUE(throwing.Step());
}

Routine DropsItself(Routine* self, std::string text, std::string* seen) {
  co_await Frame();
  *self = Routine();
  *seen = text;  // its own values still live
  // Not resumed: with its owner emptied, the frame goes when Step returns.
  co_await Frame();
}

TEST(Routine, MayDestroyItsOwnerWhileItRuns) {
  std::string seen;
  Routine routine;
  routine = DropsItself(&routine, "a text too long to be kept inside the string itself", &seen);
  routine.Step();
  routine.Step();
  EXPECT_EQ(seen, "a text too long to be kept inside the string itself");
  EXPECT_TRUE(routine.IsDone());
}

TEST(Random, RangesKeepTheirBoundsAndTheStateRepeats) {
  RandomGenerator random(7);
  const RandomState start = random.state;
  std::vector<int> first;
  for (int i = 0; i < 1000; ++i) {
    first.push_back(random.Range(-3, 4));
    EXPECT_TRUE(first.back() >= -3 && first.back() < 4);
    const float downwards = random.Range(2.0f, -2.0f);
    EXPECT_TRUE(downwards >= -2 && downwards <= 2);
  }
  EXPECT_EQ(random.Range(5, 5), 5);
  EXPECT_EQ(random.Range(5, 1), 5);
  random.state = start;
  for (int value : first) {
    EXPECT_EQ(random.Range(-3, 4), value);
    // Stands for the float drawn in the first loop, so both take two draws a round.
    random.Value();
  }
}

}  // namespace
