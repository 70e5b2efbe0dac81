/*
 * Checks how injected touches are spread over frames. Each test injects events, and frame() begins
 * a frame and writes its fingers as text to compare. Input's state outlives a test, so the fixture
 * clears it at the end.
 */
#include "engine/Input.h"

#include <gtest/gtest.h>

using namespace Vesko;
using enum TouchPhase;

namespace {

class InputTest : public testing::Test {
 protected:
  ~InputTest() override {
    Input::SetMultiTouch(true);
    Input::ReleaseAll();
    // One frame may not be enough: a finger that has just begun is canceled in a later one, and a
    // canceled finger stays listed for its frame.
    while (!frame().empty()) {
    }
  }
  // "0 Began 5, 1 Moved 7": what the next frame says of each finger.
  static std::string frame() {
    // Indexed by the phase, so the order must be that of TouchPhase.
    constexpr const char* names[] = {"Began", "Moved", "Stationary", "Ended", "Canceled"};
    Input::BeginFrame();
    std::string text;
    for (const Touch& touch : Input::Touches())
      text += fmt::format("{}{} {} {}", text.empty() ? "" : ", ", touch.id, names[int(touch.phase)], touch.position.x);
    return text;
  }
};

TEST_F(InputTest, ADragIsReportedFrameByFrame) {
  Input::Inject({0, {5, 0}, Began});
  EXPECT_EQ(frame(), "0 Began 5");
  EXPECT_EQ(frame(), "0 Stationary 5");
  Input::Inject({0, {6, 0}, Moved});
  Input::Inject({0, {7, 0}, Moved});
  // Both moves fit into one frame, and the later position wins.
  EXPECT_EQ(frame(), "0 Moved 7");
  Input::Inject({0, {8, 0}, Ended});
  EXPECT_EQ(frame(), "0 Ended 8");
  EXPECT_EQ(frame(), "");
}

TEST_F(InputTest, AFingerGoesDownWhereItTouchedHoweverLongTheFrame) {
  Input::Inject({0, {5, 0}, Began});
  Input::Inject({0, {9, 0}, Moved});
  Input::Inject({0, {12, 0}, Moved});
  EXPECT_EQ(frame(), "0 Began 5");
  // Both moves had to wait, as the finger began in the frame before; now they are taken together
  // and end at 12.
  EXPECT_EQ(frame(), "0 Moved 12");
}

TEST_F(InputTest, TapsWithinOneFrameAreAllSeen) {
  for (float x : {1.0f, 2.0f}) {
    Input::Inject({0, {x, 0}, Began});
    Input::Inject({0, {x, 0}, Ended});
  }
  // Four events of one finger need four frames. Once one waits, the later ones of that finger wait
  // behind it, which keeps their order.
  for (const char* expected : {"0 Began 1", "0 Ended 1", "0 Began 2", "0 Ended 2", ""}) EXPECT_EQ(frame(), expected);
}

TEST_F(InputTest, WithoutMultiTouchASecondFingerIsIgnoredToItsEnd) {
  Input::SetMultiTouch(false);
  Input::Inject({0, {1, 0}, Began});
  Input::Inject({1, {2, 0}, Began});
  EXPECT_EQ(frame(), "0 Began 1");
  Input::Inject({1, {3, 0}, Moved});
  // Finger 1 never entered the list, so its move is dropped.
  EXPECT_EQ(frame(), "0 Stationary 1");
  Input::Inject({0, {1, 0}, Ended});
  Input::Inject({2, {4, 0}, Began});
  EXPECT_EQ(frame(), "0 Ended 1");
  EXPECT_EQ(frame(), "2 Began 4") << "the next finger came in the frame in which the first one left";
}

TEST_F(InputTest, ALostFocusLiftsFingersThatLieAndThatJustCame) {
  Input::Inject({0, {1, 0}, Began});
  frame();
  Input::Inject({1, {2, 0}, Began});
  Input::ReleaseAll();
  // Finger 1 still has to be seen going down, so its cancel waits one frame.
  EXPECT_EQ(frame(), "0 Canceled 1, 1 Began 2");
  EXPECT_EQ(frame(), "1 Canceled 2");
  EXPECT_EQ(frame(), "");
}

}  // namespace
