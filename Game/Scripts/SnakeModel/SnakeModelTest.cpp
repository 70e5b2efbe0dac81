/*
 * Checks the snake's model in two ways. The SnakeModels tests lay a straight line of points by
 * hand and run single systems on one snake, without a level. The SnakeFace tests play small levels
 * and ask which state the head's animator is in after something that hid or held the snake has
 * changed.
 */
#include "Game/Scripts/SnakeModel/SnakeModel.h"

#include <gtest/gtest.h>

#include "engine/Templates.h"
#include "engine/Time.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// One red snake in a world of its own. The world is declared first because the systems and the
// snake are built from it.
struct SnakeModels : testing::Test {
  World world;
  Ecs::SystemManager systems{world};
  Entity snake = Instantiate(world, GetTemplate("Snake", {{"color", "Red"}}));

  SnakeModels() {
    // A power of two is exact in a float, so that a few frames add up to precisely the seconds a
    // test asks for.
    Time::ForceNextDelta(1.0f / 64);
    Time::BeginFrame(0);
  }
  SnakeModelComp& Model() { return snake.GetComponent<SnakeModelComp>(); }
  // Puts the first point at head and the others step apart behind it, then renders, as poses and
  // visibility change in Render alone.
  void Lay(int points, Vec3 head, Vec3 step) {
    Model().renderPointsWorld.clear();
    for (int i = 0; i < points; ++i) Model().renderPointsWorld.push_back(head + step * static_cast<float>(i));
    systems.Get<SnakeModelSystem>().Render();
  }
};

TEST_F(SnakeModels, ATailIsShownFromElevenPointsOn) {
  // Going back to 10 shows that the tail is hidden again and not just shown late.
  for (const auto& [points, shown] : {std::pair(10, false), {11, true}, {10, false}}) {
    Lay(points, {0, 0.3f, 0}, {0, 0, -0.1f});
    EXPECT_EQ(Model().snakeTailModel->ActiveSelf(), shown) << points;
  }
}

TEST_F(SnakeModels, WhoHidesSomethingNeverShowsWhatOthersHide) {
  SnakeModelActiveness& shown = Model().snakeModelActiveness;
  shown.SetFrontLegInActivators("Crate", true);
  // Setting a key twice counts once: the single release below is enough for "Crate", and "Hollow"
  // alone keeps the legs hidden.
  shown.SetFrontLegInActivators("Crate", true);
  shown.SetFrontLegInActivators("Hollow", true);
  shown.SetFrontLegInActivators("Crate", false);
  Lay(20, {0, 0.3f, 0}, {0, 0, -0.1f});
  EXPECT_FALSE(Model().snakeLegModels[0]->ActiveSelf());
  EXPECT_FALSE(shown.frontLegAnimatorsInActivators.IsOpen());
  // Leg 2 belongs to the back pair, which nobody has locked.
  EXPECT_TRUE(Model().snakeLegModels[2]->ActiveSelf());
  shown.SetFrontLegInActivators("Hollow", false);
  Lay(20, {0, 0.3f, 0}, {0, 0, -0.1f});
  EXPECT_TRUE(Model().snakeLegModels[0]->ActiveSelf());
  EXPECT_TRUE(shown.frontLegAnimatorsInActivators.IsOpen());
}

TEST_F(SnakeModels, LegsStepWithTheHeadAndBackwardsWhenItIsPushed) {
  const auto stepTo = [&](float z) {
    Lay(20, {0, 0.3f, z}, {0, 0, -0.1f});
    systems.Get<SnakeAnimationSystem>().SetHeadDefaultTargetPositions();
    systems.Get<SnakeAnimationSystem>().Update();
    return Model().snakeLegAnimators[0]->NormalizedTime();
  };
  // Brings the head to its starting place, so that the steps measured below are of a known length.
  stepTo(0);
  const float start = stepTo(0.1f);
  const float ahead = stepTo(0.2f);
  EXPECT_NEAR(ahead - start, 0.1f * Model().legAnimationSpeed, 1e-3f);
  // The same place again: time passes, but the legs stand still.
  EXPECT_EQ(stepTo(0.2f), ahead);
  EXPECT_NEAR(stepTo(0.1f), start, 1e-3f);
  EXPECT_NEAR(Model().snakeLegAnimators[1]->NormalizedTime(), start + 0.5f, 1e-3f);
}

TEST_F(SnakeModels, AHeadTurnsAtMostSquareToItsBody) {
  Lay(20, {0, 0.3f, 0}, {0, 0, -0.1f});
  // The body points along kForward, so this is about 134 degrees off, well past the limit of 89.
  Model().headLookTarget = {3, 0, -3};  // behind, to the right
  // An Update covers just a part of the remaining turn; 300 of them, nearly five seconds, let the
  // head come to rest.
  for (int i = 0; i < 300; ++i) systems.Get<SnakeAnimationSystem>().Update();
  EXPECT_NEAR(AngleBetween(Model().snakeHeadModel->transform.Forward(), kForward), 89, 0.5f);
}

TEST_F(SnakeModels, ABounceEndsWhereItBegan) {
  Lay(20, {0, 0.3f, 0}, {0, 0, -0.1f});
  const TovriPipeMeshSettings& tube = Model().snakeBodyLineRenderer3D->tovriPipeMeshSettings;
  const float radius = tube.radius, frame = Time::Delta();
  SnakeScaleTweenSystem::AddSnakeScalePingPongTween(snake, 1.3f, frame * 4, 1);
  // Two of the tween's four frames bring it to its widest.
  for (int i = 0; i < 2; ++i) systems.Get<SnakeScaleTweenSystem>().Update();
  EXPECT_NEAR(tube.radius, radius * 1.3f, 1e-4f);
  // More frames than are left, to show that it stops by itself and removes its component.
  for (int i = 0; i < 4; ++i) systems.Get<SnakeScaleTweenSystem>().Update();
  EXPECT_EQ(tube.radius, radius);
  // Still mirrored: the tween has kept the sign that placeLeg gave to a right leg.
  EXPECT_EQ(Model().snakeLegModels[0]->transform.LocalScale().x, -1);
  EXPECT_FALSE(snake.HasComponent<SnakeScalePingPongTweenComp>());
}

// A head that was hidden is the same again, and no reason to close its eyes is forgotten.
bool Shows(const LevelRun& run, std::string_view snake, std::string_view face) {
  return run.Snake(snake).GetComponent<SnakeModelComp>().headAnimator->IsState(StateHash(face));
}

TEST(SnakeFace, SleepsOnASkateAlsoWhenItComesOutThere) {
  LevelRun run(R"({ "name": "Bunk", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "...B"],
    "over": [["....", "....", "SS.."]], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "S": {"skate": true} },
    "snakes": [ {"id": "a", "type": "Red", "stacked": ["Blue"], "body": "0,0 R"} ] })");
  // Rows count from the bottom, so a lies on both skate cells. Holding its head at 0,1 puts it
  // under the red hole, and the Blue stacked in it comes out.
  run.Press({0, 0});
  run.Hold({0, 1}, 60);
  run.Lift();
  run.Frames(120);
  EXPECT_TRUE(Shows(run, "a", "Base Layer.TovriSleeping"));
}

TEST(SnakeFace, LooksSickAlsoAfterItsCrateIsGone) {
  LevelRun run(R"({ "name": "Ward", "time": 60, "difficulty": "Easy", "board": ["R....B", "......", "......"],
    "over": [["......", "......", "C....."]], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "C": {"crate": 1} },
    "snakes": [ {"id": "a", "type": "Red", "sick": true, "body": "0,0 R"}, {"id": "c", "type": "Red", "body": "0,1 R"},
                {"id": "b", "type": "Blue", "medic": 1, "body": "4,0 R"} ] })");
  // The crate stands on the head of a. Taking c, which is right under the red hole, uses up its
  // count of 1.
  run.Press({0, 1});
  run.Frames(2);
  run.Lift();
  run.Frames(200);
  EXPECT_TRUE(Shows(run, "a", "Base Layer.TovriSick"));
}

TEST(SnakeFace, ClosesItsEyesWhenItsIceBreaksOverAnother) {
  LevelRun run(R"({ "name": "Arch", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", ".....", "B...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "hollow": [2], "frozen": 1, "body": "1,2 RRR"},
                {"id": "b", "type": "Blue", "body": "3,1 L"}, {"id": "c", "type": "Red", "body": "0,2 D"} ] })");
  // Takes b through the hollow cell of a, at 3,2, where its second cell comes to rest.
  run.Drag("b.head 3,3");
  // c goes into the red hole and the ice of a breaks, but b still holds it in place.
  run.Drag("c.head 0,2");
  run.Frames(120);
  EXPECT_TRUE(Shows(run, "a", "Base Layer.TovriClosedEyes"));
  // Pulls b back out by its tail, to 3,0 and 3,1, which leaves the hollow cell empty and a free.
  run.Drag("b.tail 3,0");
  EXPECT_FALSE(Shows(run, "a", "Base Layer.TovriClosedEyes"));
}

}  // namespace
}  // namespace Game
