/*
 * Runs listeners on a small controller with a state that ends, one that loops and one that is
 * empty. FrameLoop::Step moves the animator and then lets the listeners look, so the expected
 * calls follow from the summed step times. One listener is also updated by hand, to set exact
 * times between its looks.
 */
#include "core/tween/AnimatorEvents.h"

#include <gtest/gtest.h>

#include "engine/AnimationController.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"

using namespace Vesko;

namespace {

// The hashes are made from the layer and the state name together; Play also takes the bare name.
constexpr int Once = StateHash("Base Layer.Once"), Round = StateHash("Base Layer.Round");

struct AnimatorEvents : testing::Test {
  AnimatorEvents() {
    EnterAnimationController("test turns",
                             ReadAnimationController(
                                 R"({"states": {"Once": {"seconds": 1}, "Round": {"seconds": 1, "loop": true},
                                                   "Nothing": {}}})",
                                 "test turns"));
    animator.controller = "test turns";
  }
  ~AnimatorEvents() override {
    object.Destroy();
    FrameLoop::Step(0);
  }
  bool HasListener() const { return object.Get<AnimatorEventListenerMono>(); }

  GameObject& object = GameObject::Create("animated");
  Animator& animator = object.Add<Animator>();
  int calls = 0;
};

TEST_F(AnimatorEvents, CallsOnceAtItsMomentOrWhenTheStateIsLeft) {
  AddListener(animator, Once, 0.5f, [&] { ++calls; });
  AddListener(animator, Once, 1, [&] { calls += 100; });
  FrameLoop::Step(0.4f);
  EXPECT_EQ(calls, 0);
  FrameLoop::Step(0.2f);
  EXPECT_EQ(calls, 1);
  // The time is now past 1. The moment 1 is noticed by the loop count going from 0 to 1, since the
  // part within a loop stays below 1.
  FrameLoop::Step(0.5f);
  EXPECT_EQ(calls, 101);
  EXPECT_FALSE(HasListener());

  animator.Play(Once, 0, 0);
  AddListener(animator, Once, 0.5f, [&] { calls = 7; });
  FrameLoop::Step(0.3f);
  // Left at about 0.3, before its moment at 0.5, the state still counts as having reached it.
  animator.Play(Round);
  FrameLoop::Step(0.01f);
  EXPECT_EQ(calls, 7);
}

TEST_F(AnimatorEvents, AnEmptyStateIsAtItsEndAtOnce) {
  animator.Play("Nothing");
  AddListener(animator, StateHash("Base Layer.Nothing"), 1, [&] { ++calls; });
  FrameLoop::Step(0.01f);
  EXPECT_EQ(calls, 1);
}

TEST_F(AnimatorEvents, CallsInEveryLoop) {
  animator.Play(Round);
  AddListener(animator, Round, 0.9f, [&] { ++calls; }, true);
  // The 31 steps add up to 3.1, which passes 0.9, 1.9 and 2.9.
  for (int i = 0; i < 31; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(calls, 3);
  // Switching the object off removes the listener, as removeOnDisable is true by default.
  object.SetActive(false);
  EXPECT_FALSE(HasListener());

  // A frame that jumps over the moment and into the next loop has used up that loop too.
  AnimatorEventListener listener{animator, Round, 0.9f};
  object.SetActive(true);
  animator.Play(Round, 0, 0);
  const struct {
    float time;
    bool happens;
  } steps[] = {{0.8f, false}, {1.1f, true}, {1.95f, false}, {2.1f, false}, {2.5f, false}, {2.95f, true}};
  // At 1.1 the missed 0.9 is sent in loop 1, so 1.95 sends nothing. At 2.1 the new loop only makes
  // the listener ready, 2.5 is too early, and 2.95 sends again.
  for (const auto& [time, happens] : steps) {
    animator.SetNormalizedTime(time);
    EXPECT_EQ(listener.Update(true), happens) << time;
  }
}

TEST_F(AnimatorEvents, TheCallMayEndTheObject) {
  AddListener(animator, Once, 0.5f, [&] {
    ++calls;
    object.SetActive(false);
    // Added to an object that is switched off, this listener gets no updates, so the second step
    // leaves the count at 1.
    AddListener(animator, Once, 0.5f, [&] { ++calls; });
  });
  FrameLoop::Step(0.6f);
  FrameLoop::Step(0.6f);
  EXPECT_EQ(calls, 1);
}

}  // namespace
