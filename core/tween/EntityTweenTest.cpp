/*
 * Checks how movements live on entities: a new one replaces the old, an ended one takes its
 * component along, and a callback may start another within the same frame. The fixture holds a
 * world with a TweenSystem and plays frames by hand with a forced delta, so the expected positions
 * can be worked out from the seconds played.
 */
#include "core/tween/EntityTween.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

using namespace Vesko;

namespace {

struct UnpausedComp {};
VES_COMPONENTS(UnpausedComp)

struct EntityTween : testing::Test {
  ~EntityTween() override {
    root.Destroy();
    FrameLoop::Step(0);
  }
  Entity Add() { return BindToEntity(GameObject::Create("moved", &root.transform), world); }
  void Frame(float seconds) {
    // TweenSystem reads Time::Delta(), so the delta is forced before the frame begins.
    Time::ForceNextDelta(seconds);
    Time::BeginFrame(0);
    tweens.Update();
  }

  GameObject& root = GameObject::Create("tweens");
  World world;
  // Members are built in the order they stand in: systems needs the world, and tweens comes out of
  // systems.
  Ecs::SystemManager systems{world};
  TweenSystem& tweens = systems.Get<TweenSystem>();
};

TEST_F(EntityTween, RunsAndGoes) {
  const Entity entity = Add();
  Tween(entity).Move(1, kUp);
  EXPECT_TRUE(HasTween(entity));
  Frame(0.5f);
  EXPECT_EQ(GetTransform(entity).Position().y, 0.5f);
  // Starts from 0.5, so it ends at 1.5: after half a second it is at 1, after another half it is
  // done and its component goes.
  Tween(entity).Move(1, kUp);  // takes the place of the first
  Frame(0.5f);
  EXPECT_EQ(GetTransform(entity).Position().y, 1);
  Frame(0.5f);
  EXPECT_FALSE(entity.HasComponent<TweenComp>());
  EXPECT_FALSE(ForceCompleteTween(entity));

  Tween(entity).Move(9, kUp);
  EXPECT_TRUE(ForceCompleteTween(entity));
  EXPECT_EQ(GetTransform(entity).Position().y, 2.5f);
  EXPECT_FALSE(HasTween(entity));
  // Forcing only marks the component as completed; the next Update finds the runner done and
  // removes it.
  EXPECT_TRUE(entity.HasComponent<TweenComp>());
  Frame(0.1f);
  EXPECT_FALSE(entity.HasComponent<TweenComp>());
}

TEST_F(EntityTween, StandsStillInAPause) {
  const Entity paused = Add(), free = Add();
  free.AddComponent(UnpausedComp());
  Tween(paused).Move(1, kUp);
  Tween(free).Move(1, kUp);
  tweens.componentMaskThatEffectsAllQueries = Ecs::ComponentMask().Include<UnpausedComp>();
  Frame(0.5f);
  EXPECT_EQ(GetTransform(paused).Position().y, 0);
  EXPECT_EQ(GetTransform(free).Position().y, 0.5f);
}

TEST_F(EntityTween, ACallbackMayStartTheNextMovement) {
  const Entity first = Add(), second = Add();
  const auto begin = [](Entity entity) { Tween(entity).Move(1, kRight); };
  Tween(first).Callback([=] { begin(first); });
  Tween(second).Wait(0);
  Frame(0.1f);
  // The component now holds the runner that the callback put there, so IsSame fails for the ended
  // one and nothing is marked.
  EXPECT_TRUE(HasTween(first));
  EXPECT_FALSE(second.HasComponent<TweenComp>());

  // The second one's has just ended when the callback of a later entity begins it anew.
  const Entity third = Add();
  Tween(second).Wait(0);
  Tween(third).Callback([=] { begin(second); });
  Frame(0.1f);
  EXPECT_TRUE(HasTween(second));
  Frame(1);
  EXPECT_NEAR(GetTransform(second).Position().x, 1, 1e-5f);

  Tween(first).Callback([=] { begin(first); });
  ForceCompleteTween(first);
  EXPECT_TRUE(HasTween(first));
}

TEST_F(EntityTween, FliesToTheUserInterface) {
  GameObject& eye = GameObject::Create("camera", &root.transform);
  Camera& camera = eye.Add<Camera>();
  eye.transform.SetPosition({0, 10, 0});
  eye.transform.SetRotation(LookRotation(-kUp, kForward));
  GameObject& screen = GameObject::Create("canvas", &root.transform);
  screen.Add<Canvas>();
  RectTransform& counter = RectOf(GameObject::Create("counter", &screen.transform));
  // The camera looks down from a height of 10, so {1, 5, 2} lies 5 before it, the distance given
  // to MoveToUI below. The factor drops the depth from the screen position.
  counter.transform().SetPosition(Vec3(camera.WorldToScreen({1, 5, 2})) * Vec3(1, 1, 0));

  const Entity coin = Add();
  Tween(coin).MoveToUI(1, counter, 5, 0.5f, &camera);
  Frame(0.5f);
  EXPECT_GT(GetTransform(coin).Position().y, 0);
  Frame(0.5f);
  EXPECT_NEAR(glm::distance(GetTransform(coin).Position(), Vec3(1, 5, 2)), 0, 0.01f);

  RectTransform& area = RectOf(screen);
  const Rect rect = area.LocalRect();
  // From the lowest corner to nine tenths of the size, so both ends lie within the area.
  const Vec2 from(area.WorldCorners()[0]), to = from + rect.Size() * 0.9f;
  Tween(coin).UIMoveCurved(1, area, from, to);
  for (int i = 0; i < 10; ++i) {
    Frame(0.1f);
    const Vec3 at = GetTransform(coin).Position();
    EXPECT_TRUE(at.x >= from.x && at.y >= from.y && at.x <= area.WorldCorners()[2].x) << at.x << " " << at.y;
  }
  EXPECT_NEAR(glm::distance(Vec2(GetTransform(coin).Position()), to), 0, 0.5f);
}

}  // namespace
