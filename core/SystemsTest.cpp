#include <gtest/gtest.h>

#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/Sound.h"
#include "engine/FrameLoop.h"
#include "engine/Time.h"

namespace Vesko {
namespace {

struct UnpausedComp {};

struct CoreSystems : testing::Test {
  World world;
  Ecs::SystemManager systems{world};
};

Routine Count(int* steps, int frames) {
  for (; *steps < frames; ++*steps) co_await Frame();
}

Routine StartsAnother(Entity host, int* steps) {
  co_await Frame();
  StartCoroutine(host, Count(steps, 2));
}

TEST_F(CoreSystems, RoutinesEndWithTheirEntityAndStandStillInAPause) {
  auto& coroutines = systems.Get<CoroutineSystem>();
  int own = 0, paused = 0, successor = 0;
  const Entity host = world.CreateEntity(UnpausedComp()), other = world.CreateEntity(UnpausedComp());
  const Entity free = coroutines.StartCoroutine(Count(&paused, 2));
  StartCoroutine(host, Count(&own, 100));
  StartCoroutine(other, StartsAnother(other, &successor));
  coroutines.componentMaskThatEffectsAllQueries = Ecs::ComponentMask().Include<UnpausedComp>();
  coroutines.Update();
  coroutines.Update();
  coroutines.componentMaskThatEffectsAllQueries.reset();
  host.Destroy();
  for (int i = 0; i < 3; ++i) coroutines.Update();
  EXPECT_EQ(own, 1);
  EXPECT_EQ(paused, 2);
  EXPECT_FALSE(free.IsAlive());
  EXPECT_EQ(successor, 2);
  EXPECT_TRUE(other.IsAlive());
  EXPECT_FALSE(other.HasComponent<CoroutineComp>());
}

TEST_F(CoreSystems, EntitiesGoAfterTheirTimeAndWithTheirPartner) {
  auto& destroy = systems.Get<DestroySystem>();
  const Entity first = world.CreateEntity(DestroyLaterComp{1.0f});
  const Entity second = world.CreateEntity(DestroyTogetherComp{first});
  const Entity third = world.CreateEntity(DestroyTogetherComp{second});
  for (int frame = 1; frame <= 4; ++frame) {
    Time::ForceNextDelta(0.5f);
    Time::BeginFrame(0);
    destroy.LateUpdate();
    EXPECT_EQ(first.IsAlive(), frame < 3) << frame;
    EXPECT_EQ(third.IsAlive(), frame < 4) << frame;  // a chain goes link by link
  }
}

TEST_F(CoreSystems, OfEqualSoundsInOneFrameOneIsHeard) {
  GameObject& prefab = GameObject::Create("Sound");
  AudioSource& source = prefab.Add<AudioSource>();
  source.playOnAwake = false;
  source.clip = "button_press";
  prefab.Add<GameObjectEntity>().Add<AudioSourceComp>({source, false, nullptr, {}});
  auto& sounds = systems.Get<SoundSystem>();
  const Entity first = InstantiateSound(world, prefab, 2), second = InstantiateSound(world, prefab);
  sounds.LateUpdate();
  const Entity third = InstantiateSound(world, prefab);
  sounds.LateUpdate();
  auto& heard = first.GetComponent<AudioSourceComp>();
  EXPECT_TRUE(heard.audioSource->IsPlaying());
  EXPECT_EQ(heard.audioSource->pitch, 2);
  EXPECT_FALSE(second.GetComponent<AudioSourceComp>().audioSource->IsPlaying());
  EXPECT_TRUE(third.GetComponent<AudioSourceComp>().audioSource->IsPlaying());

  heard.SetPause("menu", true);
  heard.SetPause("bomb", true);
  heard.SetPause("menu", false);
  EXPECT_FALSE(heard.audioSource->IsPlaying());
  heard.SetPause("bomb", false);
  EXPECT_TRUE(heard.audioSource->IsPlaying());
  prefab.Destroy();
  world.Q().DestroyAll();
  FrameLoop::Step();
}

}  // namespace
}  // namespace Vesko
