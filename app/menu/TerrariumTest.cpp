/*
 * Runs the menu's box in the real app, mostly with one physics step to a frame, and with random
 * numbers seeded so that the falls repeat. The fixture enters the main menu, may add snakes of its
 * own beside those of a won level, and reaches for components directly to set or check them. The
 * cases cover the way home from a level, the walls under fast spinning, a snake's rests and walks,
 * and turning by finger.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Collection/CollectionSettings.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "app/App.h"
#include "app/SceneDriver.h"
#include "app/menu/PhysicalSnake.h"
#include "app/menu/Terrarium.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

constexpr auto kFourSnakes = R"({ "name": "Four", "time": 60, "difficulty": "Easy",
  "board": ["..R", "..B", "...", "..."], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"}, {"id": "b", "type": "Blue", "body": "1,1 L"},
              {"id": "c", "type": "Red", "body": "1,2 L"}, {"id": "d", "type": "Red", "body": "1,3 L"} ] })";

class Terrarium : public testing::Test {
 protected:
  void SetUp() override {
    SharedRandom().Seed(1);  // how the snakes fall must not depend on the tests before
    GlobalSettings<CollectionRemoteSettings>::Instance().enabled = false;  // else the season's box stands there
  }

  static void Enter(const std::vector<TovriType>& others = {}) {  // beside those of a won level
    ASSERT_TRUE(App::Enter("MainMenu"));
    // They go in after MainMenuAwake and before the first frame here, in time to be dropped with
    // the rest.
    std::vector<TovriType>& snakes = The<TerrariumSnakeSpawnerComp>().spawnTypes;
    snakes.insert(snakes.end(), others.begin(), others.end());
    Frames(1);
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) FrameLoop::Step(Time::FixedDelta());
  }
  static World& GetWorld() { return SceneDriver::Running()->GetWorld(); }
  template <class T>
  static T& The() {  // the only component of its kind
    return GetWorld().Q().Singleton<T>().template Get<T>();
  }
  static int SnakeCount() { return GetWorld().Q().Include<PhysicalSnakeComp>().NumberOfEntities(); }
  static bool IsClosed() { return The<TerrariumBoxComp>().boxCapModelGO->ActiveSelf(); }
  static void Touch(Vec3 place, Vec2 aside, TouchPhase phase) {
    Input::Inject({0, Vec2(Camera::Main()->WorldToScreen(place)) + aside, phase});
    Frames(1);
  }
};

TEST_F(Terrarium, TheSnakesOfAWonLevelComeHomeOnce) {
  // The lost level goes first: had it left snakes behind, they would show in the menu, which must
  // be empty.
  for (const bool won : {false, true}) {
    {
      LevelRun run(kFourSnakes);
      if (won)
        run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
      else
        LevelEndDetectionSystem::ForceFail(run.GetWorld());
      run.Frames(2);
    }
    Enter();
    EXPECT_EQ(SnakeCount(), won ? 4 : 0);
  }
  Frames(400);
  EXPECT_TRUE(IsClosed());
  // No level was played before this visit, so the snakes of the last one must not return, and the
  // lid is off again.
  Enter();
  Frames(100);
  EXPECT_EQ(SnakeCount(), 0);
  EXPECT_FALSE(IsClosed());
}

// Many snakes, and a player who spins them as fast as it goes.
TEST_F(Terrarium, NobodyGetsOut) {
  SharedRandom().Seed(18);  // one of those that once pressed a snake through the glass
  std::vector<TovriType> snakes;
  for (int type = 0; type < 12; ++type) snakes.push_back(static_cast<TovriType>(type));
  Enter(snakes);
  Frames(500);
  ASSERT_TRUE(IsClosed());
  // Far above the limit of 1080, so the box turns at its fastest until drag has used up the
  // surplus.
  The<TerrariumRotateComp>().angularVelocityY = 5000;
  Frames(500);
  const Transform& box = The<TerrariumBoxComp>().terrariumAnimator->transform();
  GetWorld().Q().For([&](const PhysicalSnakeComp& snake) {
    for (const Ref<RigidBody>& ball : snake.snakePartRigidbodies) {
      // The absolute value folds both sides into one test. The middle of the box is 1.4 above its
      // origin, so a local height of 2.5 gives 1.1 and passes, while 3 gives 1.6 and fails.
      const Vec3 place = glm::abs(box.InverseTransformPoint(ball->transform().Position()) - Vec3(0, 1.4f, 0));
      EXPECT_TRUE(place.x < 2.1f && place.y < 1.4f && place.z < 1.4f) << place.x << ' ' << place.y << ' ' << place.z;
    }
  });
}

TEST_F(Terrarium, ASnakeRestsWalksAndHoldsStillWhileItIsSpun) {
  Enter({TovriType::Red});
  while (!IsClosed()) Frames(1);
  const SnakeInsideTerrariumBoxComp& inside = The<SnakeInsideTerrariumBoxComp>();
  const KeyLocks& legs = The<SnakeModelComp>().snakeModelActiveness.frontLegAnimatorsInActivators;
  // The first snake in the box rests for 2 seconds: these frames end before that, and the next 20
  // go beyond it.
  Frames(90);
  EXPECT_FALSE(legs.IsOpen());
  Frames(20);
  EXPECT_TRUE(legs.IsOpen());
  const RigidBody& head = *The<PhysicalSnakeComp>().snakePartRigidbodies.front();
  EXPECT_GT(glm::dot(head.Velocity(), inside.walkDirection), 1.9f);
  The<TerrariumRotateComp>().angularVelocityY = 100;
  Frames(2);
  EXPECT_FALSE(legs.IsOpen());
}

TEST_F(Terrarium, TurnsWithTheFingerThatTookHoldOfIt) {
  Enter();
  const TerrariumRotateComp& turning = The<TerrariumRotateComp>();
  // The point that misses comes first, because the speed must still be 0 when it is checked; the
  // second one takes hold and starts the turning.
  for (const auto& [place, turns] : {std::pair(Vec3(0, 6, 0), false), {Vec3(0, 1, 0), true}}) {
    Touch(place, {0, 0}, TouchPhase::Began);
    Touch(place, {50, 0}, TouchPhase::Moved);
    EXPECT_EQ(turning.angularVelocityY > 0, turns);
    Touch(place, {50, 0}, TouchPhase::Ended);
  }
  const float speed = turning.angularVelocityY;
  Frames(50);
  EXPECT_LT(turning.angularVelocityY, speed * 0.5f);
}

TEST_F(Terrarium, TurnsInPhysicsStepsAndNotTooFast) {
  Enter();
  TerrariumRotateComp& turning = The<TerrariumRotateComp>();
  turning.angularVelocityY = 100000;
  Frames(1);
  ASSERT_EQ(turning.rotationThisFrameList.size(), 1u);
  EXPECT_FLOAT_EQ(turning.rotationThisFrameList[0], 1080 * Time::FixedDelta());
  const Quat before = turning.inputColliders[0]->transform().Rotation();
  // A hundredth of a step is too short for physics to run, so nothing may turn although the speed
  // is still huge.
  FrameLoop::Step(Time::FixedDelta() / 100);
  EXPECT_TRUE(turning.rotationThisFrameList.empty());
  EXPECT_EQ(turning.inputColliders[0]->transform().Rotation(), before);
}

}  // namespace
}  // namespace Game
