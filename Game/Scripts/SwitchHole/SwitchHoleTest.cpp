/*
 * Feeds the system with a rising number of entered snakes and asks after each update whether the
 * hole takes one.
 */
#include "Game/Scripts/SwitchHole/SwitchHole.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"

namespace Game {
namespace {

TEST(SwitchHole, OpensAndShutsAsOthersEnter) {
  World world;
  Ecs::SystemManager systems{world};
  LevelState level;
  world.Inject(level);
  GameObject& fence = GameObject::Create("Fence");
  const Entity hole = BindToEntity(fence, world);
  // Stands for a hole that was authored open and has been bound: isClosed is already turned round,
  // and the first update turns it back.
  hole.AddComponent(SwitchHoleComp{.fenceAnimator = fence.Add<Animator>(), .isClosed = true});
  hole.AddComponent(HoleComp());
  hole.AddComponent(HoleInteractionComp());
  const auto isOpenAfter = [&](int entered) {
    level.instantCompletedSnakeCount = entered;
    systems.Get<SwitchHoleSystem>().Update();
    return hole.GetComponent<HoleInteractionComp>().CanEnterSnake();
  };
  EXPECT_TRUE(isOpenAfter(0)) << "authored open";
  EXPECT_FALSE(isOpenAfter(1));
  // From 1 to 3 is two snakes, so the hole stays shut; the single one from 3 to 4 opens it.
  EXPECT_FALSE(isOpenAfter(3)) << "two at once";
  EXPECT_TRUE(isOpenAfter(4));
  // With a snake inside, the odd step from 4 to 5 no longer switches this hole.
  hole.GetComponent<HoleComp>().enteredSnakeCount = 1;
  EXPECT_TRUE(isOpenAfter(5)) << "not below a snake";
}

}  // namespace
}  // namespace Game
