/*
 * Checks the length of a step at several frame rates, and then the whole glide of one model over a
 * distance of one.
 */
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"

#include <gtest/gtest.h>

#include "engine/Time.h"

namespace Game {
namespace {

TEST(SteeringMovement, SlowFramesCatchUpInPart) {
  struct Case {
    float framesPerSecond, factor;
  };
  // From 40 frames per second upwards a step keeps its nominal length. Below that it grows, and
  // from 20 downwards the higher limit comes in as well.
  for (const Case& one : {Case{120, 1}, {60, 1}, {40, 1}, {30, 1.25f}, {20, 1.5f}, {10, 1.75f}})
    EXPECT_NEAR(SteeringMovementSystem::StepOf(1 / one.framesPerSecond), 0.0167f * one.factor, 1e-5f)
        << one.framesPerSecond;
}

TEST(SteeringMovement, TheModelGlidesAfterItsThing) {
  GameObject& box = GameObject::Create("box");
  GameObject& model = GameObject::Create("model", &box.transform);
  World world;
  Ecs::SystemManager systems{world};
  const Entity entity = BindToEntity(box, world);
  entity.AddComponent(SteeringMovementComp{.model = model});
  auto& steering = systems.Get<SteeringMovementSystem>();
  steering.AfterAwake();
  box.transform.SetPosition({1, 0, 0});
  entity.GetComponent<SteeringMovementComp>().target = {1, 0, 0};
  // The box has moved but its model hasn't, which shows that AfterAwake took it off.
  EXPECT_EQ(model.transform.Position().x, 0);
  float furthest = 0;
  for (int frame = 0; frame < 60; ++frame) {
    // A sixtieth is a little less than the nominal 0.0167, so each of these steps has the nominal
    // length.
    Time::ForceNextDelta(1.0f / 60);
    Time::BeginFrame(0);
    steering.Update();
    if (frame == 2) EXPECT_LT(model.transform.Position().x, 0.5f);
    furthest = std::max(furthest, model.transform.Position().x);
  }
  // The model has to swing past its target, but by less than a tenth, and be at rest there by the
  // end.
  EXPECT_GT(furthest, 1.001f);
  EXPECT_LT(furthest, 1.1f);
  EXPECT_NEAR(model.transform.Position().x, 1, 0.001f);
}

}  // namespace
}  // namespace Game
