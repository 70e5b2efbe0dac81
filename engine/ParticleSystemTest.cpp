/*
 * Checks particle systems from birth to end: counts, the limit, stopping, world and object space,
 * and the effect templates. Most tests drive whole frames with FrameLoop::Step and compare with
 * numbers worked out by hand, while the last calls Advance directly. The fixture puts a second
 * system on a child object to show what reaches children.
 */
#include "engine/ParticleSystem.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Templates.h"

using namespace Vesko;

namespace {

struct Particles : testing::Test {
  Particles() {
    system.lifetime = {1, 1};
    system.speed = {2, 2};
  }
  ~Particles() override {
    object.Destroy();
    FrameLoop::Step(0);
  }
  GameObject& object = GameObject::Create("effect");
  ParticleSystem& system = object.Add<ParticleSystem>();
  ParticleSystem& child = GameObject::Create("more", &object.transform).Add<ParticleSystem>();
};

TEST_F(Particles, ComeByRateAndBurstsAndGoAfterTheirTime) {
  system.rate = 9.5f;
  // The last burst lies after the default one second of giving off, so its 100 must not appear.
  system.bursts = {{0, 5}, {0.5f, 7}, {2, 100}};
  FrameLoop::Step(0.1f);
  EXPECT_EQ(system.Live().size(), 5u);
  FrameLoop::Step(0.5f);
  // The rate has made 0.95 + 4.75 = 5.7 particles, of which 5 are whole; the bursts add 5 and 7.
  EXPECT_EQ(system.Live().size(), 17u);
  FrameLoop::Step(0.4f);
  EXPECT_EQ(system.Live().size(), 21u);
  EXPECT_TRUE(system.IsPlaying());
  FrameLoop::Step(0.7f);
  // Just the four from the third step are left, now 0.7 seconds old; the others have passed their
  // one second.
  EXPECT_EQ(system.Live().size(), 4u);
  FrameLoop::Step(1);
  EXPECT_EQ(system.Live().size(), 0u);
  EXPECT_FALSE(system.IsPlaying());
  system.Play();
  FrameLoop::Step(0.1f);
  EXPECT_EQ(system.Live().size(), 5u);
}

TEST_F(Particles, AreNoMoreThanThereIsRoomFor) {
  system.rate = 1e38f;
  // Together four thousand million, more than a 32-bit int can hold.
  system.bursts = {{0, 2'000'000'000}, {0, 2'000'000'000}};
  FrameLoop::Step(0.1f);
  EXPECT_EQ(std::ssize(system.Live()), system.maxCount);
}

TEST_F(Particles, StopLetsLiveOnesFadeAndIncludesChildren) {
  system.loop = child.loop = true;
  system.rate = child.rate = 100;
  SetStartColor(object, {1, 0, 0, 1});
  child.colorsOverLife = {{1, 1, 1, 1}, {1, 1, 1, 0}};
  FrameLoop::Step(0.1f);
  object.Get<ParticleSystem>()->Stop();
  EXPECT_FALSE(system.IsPlaying() || child.IsPlaying());
  FrameLoop::Step(0.5f);
  EXPECT_EQ(system.Live().size(), 10u);
  ASSERT_EQ(child.Live().size(), 10u);
  // Half of its life is over, so alpha is halfway from 1 to 0, multiplied with the red start
  // colour.
  EXPECT_EQ(child.Live()[0].color, (Color{1, 0, 0, 0.5f}));
  FrameLoop::Step(0.6f);
  EXPECT_EQ(system.Live().size() + child.Live().size(), 0u);
}

TEST_F(Particles, FlyInTheWorldOrWithTheirObject) {
  system.shape = child.shape = ParticleShape::Cone;
  system.angle = child.angle = 0;
  system.shapeSize = child.shapeSize = Vec3(0);
  system.gravity = child.gravity = 0;
  child.speed = {2, 2};
  child.inWorld = false;
  system.bursts = child.bursts = {{0, 1}};
  object.transform.SetPosition({10, 0, 0});
  object.transform.SetRotation(AngleAxis(-90, kRight));  // forward is up
  FrameLoop::Step(0.1f);
  system.gravity = 10;
  object.transform.SetPosition({20, 0, 0});
  FrameLoop::Step(0.5f);
  const Vec3 inWorld = system.Live()[0].position, inObject = child.Live()[0].position;
  // Speed 2 for 0.5 seconds rises 1. Gravity is added to the velocity before the move, so it takes
  // 10 * 0.5 * 0.5 = 2.5. x stays 10 although the object went to 20.
  EXPECT_NEAR(glm::distance(inWorld, Vec3(10, 1 - 2.5f, 0)), 0, 0.01f) << inWorld.y;
  EXPECT_NEAR(glm::distance(inObject, Vec3(0, 0, 1)), 0, 0.01f);
}

TEST(Effects, GiveOffSomethingAndEnd) {
  for (const char* name : {"FluffPuff", "YarnBurst", "YarnStream", "ButtonBurst", "Confetti"}) {
    GameObject* effect = FindTemplate(name);
    ASSERT_TRUE(effect) << name;
    auto& system = *Clone(*effect).Get<ParticleSystem>();
    system.Advance(0.05f);
    EXPECT_FALSE(system.Live().empty()) << name;
    // Five more seconds, in which the effect must end and its last particle go.
    for (int i = 0; i < 100; ++i) system.Advance(0.05f);
    EXPECT_FALSE(system.IsPlaying()) << name;
    system.Owner().Destroy();
  }
}

}  // namespace
