/*
 * Checks the animator from outside, on a small box with a lamp, and then the reading of
 * controllers. Each fixture test gets a fresh box and moves time either by FrameLoop::Step, which
 * leaves an unchanged pose alone, or by Advance, which writes it again. The expected numbers
 * follow from the keys in kBox. The last two tests do without the box and look at faults in the
 * text and at the files in the assets.
 */
#include "engine/Animator.h"

#include <gtest/gtest.h>

#include "engine/AnimationController.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Json.h"
#include "engine/ui/RectTransform.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

// Offers a number, a color that is moved by its part a, and a text. The tests count on the
// starting values to see them put back.
class Lamp : public BehaviourOf<Lamp> {
 public:
  float glow = 0.5f;
  Color color;
  std::string picture = "off";
};
VES_FIELDS(Lamp, glow, color, picture)
VES_BEHAVIOURS(Lamp)

constexpr int Idle = StateHash("Base Layer.Idle"), Open = StateHash("Base Layer.Open"),
              Shake = StateHash("Base Layer.Shake"), Nothing = StateHash("Base Layer.Nothing"),
              Unknown = StateHash("Base Layer.Unknown");

// Shake gives no seconds; the tests count on it ending at its last key, 0.5. Idle moves the scale
// and Open everything but that, so going from one to the other shows what is put back.
constexpr const char* kBox = R"({ "states": {
  "Idle": { "seconds": 2, "loop": true, "keys": { "": { "scale": [[0, 1], [1, [1, 2, 1]], [2, 1]] } } },
  "Open": { "seconds": 1, "keys": {
    "": { "+position": [[0, 0], [1, [0, 4, 0]]], "rotation": [[0, 0], [1, 90]] },
    "Lamp": { "glow": [[0, 0], [0.5, 1], [1, 0]], "color.a": [[0, 0], [1, 1]],
              "Lamp.picture": [[0, "opening"], [0.9, "open"]], "active": [[0, true], [1, false]] } } },
  "Shake": { "keys": { "": { "rotation": [[0, 0], [0.25, 10], [0.5, 0]] } }, "then": "Idle", "fade": 0.5 },
  "Nothing": {} } })";

// A box with a lamp in it, alone in the scene.
struct AnimatorTest : testing::Test {
  AnimatorTest() {
    EnterAnimationController("test box", ReadAnimationController(kBox, "test box"));
    lamp = &lampObject.Add<Lamp>();
    animator.controller = "test box";
  }
  ~AnimatorTest() override {
    box.Destroy();
    FrameLoop::Step(0);
  }

  // Members are made in this order, before the constructor's body: the lamp's object needs the
  // box's transform. The controller's name may follow later, as it is looked up at the first use.
  GameObject& box = GameObject::Create("Box");
  GameObject& lampObject = GameObject::Create("Lamp", &box.transform);
  Lamp* lamp;
  Animator& animator = box.Add<Animator>();
};

TEST_F(AnimatorTest, PlayTakesEffectAtOnceAndRestartsOnlyWithATime) {
  EXPECT_TRUE(animator.IsState(Idle));
  FrameLoop::Step(0.5f);
  animator.Play(Open);
  EXPECT_TRUE(animator.IsState(Open));
  EXPECT_EQ(animator.NormalizedTime(), 0);
  EXPECT_EQ(animator.CurrentState().shortHash, StateHash("Open"));
  FrameLoop::Step(0.25f);
  // Without a time this leaves Open at 0.25, where the frame brought it; with one, as below, it
  // jumps.
  animator.Play(Open);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.25f);
  EXPECT_FALSE(animator.PlayOnce(Open));
  animator.Play("Open", 0, 0.5f);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.5f);
  animator.SetNormalizedTime(0.1f);
  EXPECT_TRUE(animator.IsState(Open));
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.1f);

  // There is no layer 7, so the request falls away without touching layer 0.
  animator.Play(Open, 7, 0);
  EXPECT_TRUE(animator.IsState(Open));
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.1f);
}

TEST_F(AnimatorTest, WaitsForAnEndNeverHang) {
  animator.Play(Nothing, 0, 0);
  EXPECT_EQ(animator.NormalizedTime(), 1);
  animator.Play(Open, 0, 0);
  // Time runs on past the end of Open, 1.5 seconds of 1, though its pose stops at the last key.
  FrameLoop::Step(1.5f);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 1.5f);
  animator.Play(Idle);
  FrameLoop::Step(5);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 2.5f);  // two loops and a half
  EXPECT_TRUE(animator.CurrentState().loops);

  box.SetActive(false);
  // The layer takes the request, but reading gives no state at time 1 until the box is on again.
  // Switching it off once more rewinds to Idle, the first state.
  animator.Play(Open, 0, 0);
  EXPECT_FALSE(animator.IsState(Open));
  EXPECT_EQ(animator.NormalizedTime(), 1);
  box.SetActive(true);
  EXPECT_TRUE(animator.IsState(Open));
  EXPECT_EQ(animator.NormalizedTime(), 0);
  box.SetActive(false);
  box.SetActive(true);
  EXPECT_TRUE(animator.IsState(Idle));

  // Without a controller there are no layers, and the default answer is at its end.
  auto& empty = lampObject.Add<Animator>();
  EXPECT_EQ(empty.NormalizedTime(), 1);
}

TEST_F(AnimatorTest, AStateThatItLacksIsToldOnceAndCountsAsFinished) {
  LogCapture log;
  for (int i = 0; i < 2; ++i) {
    // Idle never stopped, so this only takes back the missing state; the loop isn't restarted.
    animator.Play(Idle);
    FrameLoop::Step(0.5f);
    animator.Play("Hide");
    EXPECT_TRUE(animator.IsState(StateHash("Hide")));
    EXPECT_EQ(animator.NormalizedTime(), 1);
    FrameLoop::Step(0.5f);
    EXPECT_EQ(animator.NormalizedTime(), 1);
  }
  EXPECT_EQ(log.Count("it has no state 'Hide', but Idle, "), 1);
  // Four frames of 0.5 seconds bring Idle to 2, where the loop is back at scale 1. The missing
  // state held nothing up.
  EXPECT_FLOAT_EQ(box.transform.LocalScale().y, 1) << "the pose goes on";

  animator.CrossFade(Unknown, 0.3f);
  EXPECT_TRUE(animator.IsState(Unknown));
  EXPECT_FALSE(animator.CrossFadeOnce(Unknown, 0.3f));
  animator.Play(Open);
  EXPECT_TRUE(animator.IsState(Open));
}

TEST_F(AnimatorTest, MovesWhatItsKeysNameAndPutsItBack) {
  box.transform.SetLocalPosition({1, 1, 1});
  lamp->color = {0.5f, 0.5f, 0.5f, 1};
  animator.Play(Open);
  // A quarter into Open, position adds 1 to the y of 1, rotation is 22.5 of 90, and glow is half
  // way to its key at 0.5 seconds.
  animator.Advance(0.25f);
  EXPECT_EQ(box.transform.LocalPosition(), Vec3(1, 2, 1));
  EXPECT_NEAR(box.transform.LocalEuler().z, 22.5f, 0.001f);
  EXPECT_FLOAT_EQ(lamp->glow, 0.5f);
  EXPECT_EQ(lamp->color, (Color{0.5f, 0.5f, 0.5f, 0.25f}));
  EXPECT_EQ(lamp->picture, "opening");
  animator.Advance(0.65f);
  EXPECT_EQ(lamp->picture, "open");
  EXPECT_TRUE(lampObject.ActiveSelf());
  // The clock reaches 1.9 but the pose stops at 1: the lamp goes off and y is 1 + 4.
  animator.Advance(1);
  EXPECT_FALSE(lampObject.ActiveSelf());
  EXPECT_EQ(box.transform.LocalPosition(), Vec3(1, 5, 1));

  animator.Play(Idle);
  // Idle has no tracks for what Open moved, so all of it goes back in this one pose and is then
  // free, which is why the later move to 7 stays.
  animator.Advance(0.5f);
  EXPECT_EQ(box.transform.LocalPosition(), Vec3(1, 1, 1));
  EXPECT_FLOAT_EQ(box.transform.LocalScale().y, 1.5f);
  EXPECT_TRUE(lampObject.ActiveSelf());
  EXPECT_EQ(lamp->picture, "off");
  EXPECT_EQ(lamp->color.a, 1);
  EXPECT_EQ(lamp->glow, 0.5f);
  box.transform.SetLocalPosition({7, 0, 0});
  animator.Advance(0.1f);
  EXPECT_EQ(box.transform.LocalPosition(), Vec3(7, 0, 0));  // no business of this state
}

TEST_F(AnimatorTest, AnEndedStateLeavesItsPoseToOthers) {
  animator.Play(Open);
  FrameLoop::Step(2);
  box.transform.SetLocalPosition({0, 9, 0});
  FrameLoop::Step(0.1f);
  EXPECT_EQ(box.transform.LocalPosition(), Vec3(0, 9, 0));
  // Advance writes the ended pose again. No new state has begun, so the move to 9 goes unnoticed
  // and the keys still count from 0: 0 + 4.
  animator.Advance(0);
  EXPECT_EQ(box.transform.LocalPosition(), Vec3(0, 4, 0));

  for (const bool fades : {false, true}) {
    box.transform.SetLocalPosition({0, 9, 0});
    animator.Play(Idle);
    // A new state looks for others first: 9 isn't the 4 that was written last, or the 13 in the
    // second round, so the box is let go. Open then takes 9 as its original and ends at 13, with
    // or without a fade.
    animator.Advance(0);
    EXPECT_EQ(box.transform.LocalPosition(), Vec3(0, 9, 0));  // not back to where it once was
    if (fades)
      animator.CrossFade(Open, 0.5f);
    else
      animator.Play(Open);
    animator.Advance(2);
    EXPECT_EQ(box.transform.LocalPosition(), Vec3(0, 13, 0));
  }
}

TEST_F(AnimatorTest, SpeedAndStepsBackwards) {
  animator.speed = 0;
  FrameLoop::Step(0.5f);
  animator.Advance(0.5f);
  EXPECT_EQ(animator.NormalizedTime(), 0);
  animator.speed = 2;
  FrameLoop::Step(0.25f);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.25f);
  // Twice -0.5 takes the clock from 0.5 to -0.5 seconds, a quarter of a loop before the start.
  animator.Advance(-0.5f);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), -0.25f);
  EXPECT_FLOAT_EQ(box.transform.LocalScale().y, 1.5f);  // as at 1.5 s of the loop
  // The object stays active, so the state is kept and can still be read; only the frames pass it
  // by.
  animator.SetEnabled(false);
  FrameLoop::Step(0.25f);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), -0.25f);
}

TEST_F(AnimatorTest, CrossFades) {
  animator.Advance(1);
  EXPECT_TRUE(animator.CrossFadeOnce(Open, 0.5f));
  EXPECT_TRUE(animator.IsState(Idle));
  EXPECT_TRUE(animator.IsNextState(Open));
  EXPECT_FALSE(animator.CrossFadeOnce(Open, 0.5f));
  // Half of the fade is done. Scale has no track in Open and goes from 2 to its original 1;
  // position goes from 0 to the 1 that Open has at 0.25 seconds.
  animator.Advance(0.25f);
  EXPECT_FLOAT_EQ(animator.NextState().normalizedTime, 0.25f);
  EXPECT_FLOAT_EQ(box.transform.LocalScale().y, 1.5f);     // half way back from 2
  EXPECT_FLOAT_EQ(box.transform.LocalPosition().y, 0.5f);  // half of what it is after a quarter
  animator.Advance(0.25f);
  EXPECT_TRUE(animator.IsState(Open));
  EXPECT_EQ(animator.NextState().hash, 0);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.5f);
  EXPECT_EQ(box.transform.LocalScale().y, 1);
}

TEST_F(AnimatorTest, AStateMayLeadToAnother) {
  animator.Play(Shake);
  // Shake ended 0.25 seconds ago. Idle has run for that long, 0.125 of its 2 seconds, and half of
  // the fade of 0.5 is done.
  FrameLoop::Step(0.75f);
  EXPECT_TRUE(animator.IsNextState(Idle));
  EXPECT_FLOAT_EQ(animator.NextState().normalizedTime, 0.125f);
  FrameLoop::Step(0.25f);
  EXPECT_TRUE(animator.IsState(Idle));
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.25f);
  animator.Play(Shake);
  // 4.5 less the 0.5 of Shake leaves 4 seconds in Idle, two whole loops.
  animator.Advance(4.5f);  // at once through the end and the fade
  EXPECT_TRUE(animator.IsState(Idle));
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 2);
}

TEST_F(AnimatorTest, MovesRectangles) {
  EnterAnimationController("test panel", ReadAnimationController(R"({"states": {"Up": {"keys": {
      "": {"+anchoredPosition.y": [[0, 0], [1, 100]], "sizeDelta": [[0, [10, 10]], [1, [30, 50]]]}}}}})",
                                                                 "test panel"));
  GameObject& panel = GameObject::Create("Panel", &box.transform);
  RectTransform& rect = RectOf(panel);
  rect.SetAnchoredPosition({5, 20});
  auto& mover = panel.Add<Animator>();
  mover.controller = "test panel";
  // Half way, y is 20 + 50 while x keeps its 5, as the key names y alone. The size is half way
  // from 10 to 30 and from 10 to 50.
  mover.Advance(0.5f);
  EXPECT_EQ(panel.transform.LocalPosition(), Vec3(5, 70, 0));
  EXPECT_EQ(rect.Size(), Vec2(20, 30));
}

TEST_F(AnimatorTest, SaysWhatItCannotFind) {
  EnterAnimationController("test faults", ReadAnimationController(R"({"states": {"A": {"keys": {
      "Lid": {"scale": [[0, 1]]}, "Lamp": {"glow": [[0, "much"]], "picture": [[0, 3]], "rotation.x": [[0, 1]]}}}}})",
                                                                  "test faults"));
  auto& faulty = box.Add<Animator>();
  faulty.controller = "test faults";
  LogCapture log;
  // Channels are bound with the first pose, so the warnings come here, one for each of the four: a
  // missing child, a text for a number, a number for a text, and a part that rotation lacks.
  faulty.Advance(0);
  EXPECT_TRUE(log.Has("Animation of 'Box': it has no 'scale' at 'Lid'."));
  EXPECT_EQ(log.lines.size(), 4u);
  EXPECT_EQ(lamp->glow, 0.5f);
}

TEST_F(AnimatorTest, OutlivesWhatItMoves) {
  animator.Play(Open);
  FrameLoop::Step(0.1f);
  // The channels of the lamp lose first the behaviour and then the object, and must notice before
  // they write; the clock runs on through four frames of 0.1.
  lampObject.Remove(*lamp);
  FrameLoop::Step(0.1f);
  lampObject.Destroy();
  FrameLoop::Step(0.1f);
  FrameLoop::Step(0.1f);
  EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.4f);
}

TEST(AnimationController, FaultsNameTheirPlace) {
  // The two states of 1e-30 seconds lead to each other: Layer::Advance would go round between them
  // without end, so the reader has to refuse them.
  const struct {
    const char *text, *fault;
  } cases[] = {
      {R"({"states": {}})", "no states"},
      {R"({"states": {"A": {"lop": true}}})", "a state has no 'lop'"},
      {R"({"states": {"A": {"loop": true}}})", "it lasts no time"},
      {R"({"states": {"A": {"seconds": 1e-30, "then": "B"}, "B": {"seconds": 1e-30, "then": "A"}}})",
       "it lasts no time"},
      {R"({"states": {"A": {"seconds": 1, "then": "B"}}})", "there is no state 'B'"},
      {R"({"states": {"A": {"keys": {"": {"scale": []}}}}})", "no keys"},
      {R"({"states": {"A": {"keys": {"": {"scale": [[1, 1], [1, 2]]}}}}})", "after that of the key before"},
      {R"({"states": {"A": {"keys": {"": {"scale": [[0, 1, "Smoth"]]}}}}})", "unknown easing 'Smoth'"},
      {R"({"states": {"A": {"keys": {"": {"scale": [[0, "big"], [1, 2]]}}}}})", "texts and numbers"},
  };
  for (const auto& [text, fault] : cases) {
    try {
      ReadAnimationController(text, "Box.json");
      ADD_FAILURE() << text;
    } catch (const JsonError& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with("Box.json:1:")) << error.what();
      EXPECT_NE(std::string(error.what()).find(fault), std::string::npos) << error.what();
    }
  }
}

TEST(AnimationController, EveryFileCanBeRead) {
  // Goes through the real assets, so a fault in one of them fails here under its name.
  for (const std::string& name : Files::AssetNames("animations")) EXPECT_TRUE(FindAnimationController(name)) << name;
  LogCapture log;
  EXPECT_FALSE(FindAnimationController("no such file"));
  EXPECT_TRUE(log.Has("there is no animation 'no such file'"));
}

}  // namespace
