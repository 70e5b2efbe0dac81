/*
 * Runs the routine, destroy, parent and sound systems by hand in a world made anew for each test,
 * calling their updates directly so that frames can be counted. Entities are set up first, updates
 * then advance them, and the checks tell by which frame something has ended or begun.
 */
#include <gtest/gtest.h>

#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/FollowParent.h"
#include "core/Sound.h"
#include "engine/FrameLoop.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"
#include "tests/LogCapture.h"

namespace Vesko {
namespace {

// Marks the entities that go on while the mask in the first test holds.
struct UnpausedComp {};
VES_COMPONENTS(UnpausedComp)

struct CoreSystems : testing::Test {
  World world;
  Ecs::SystemManager systems{world};
};

// The first update only brings it to its wait, and each later one adds a step. It writes through
// the pointer, so the variable has to outlive the routine.
Routine Count(int* steps, int frames) {
  for (; *steps < frames; ++*steps) co_await Frame();
}

// Ends right after starting the other routine, so on its own host the new one arrives while the
// old is still there.
Routine StartsAnother(Entity host, int* steps) {
  co_await Frame();
  StartCoroutine(host, Count(steps, 2));
}

TEST_F(CoreSystems, RoutinesEndWithTheirEntityAndStandStillInAPause) {
  auto& coroutines = systems.Get<CoroutineSystem>();
  int own = 0, paused = 0, successor = 0;
  const Entity host = world.CreateEntity(UnpausedComp()), other = world.CreateEntity(UnpausedComp());
  // Its entity is made without UnpausedComp, so the mask will hold it back.
  const Entity free = coroutines.StartCoroutine(Count(&paused, 2));
  StartCoroutine(host, Count(&own, 100));
  StartCoroutine(other, StartsAnother(other, &successor));
  coroutines.componentMaskThatEffectsAllQueries = Ecs::ComponentMask().Include<UnpausedComp>();
  coroutines.Update();
  coroutines.Update();
  coroutines.componentMaskThatEffectsAllQueries.reset();
  host.Destroy();
  // The routine held back needs all three: one to reach its wait and two to count. The destroyed
  // host's count stays at the 1 it had after two updates.
  for (int i = 0; i < 3; ++i) coroutines.Update();
  EXPECT_EQ(own, 1);
  EXPECT_EQ(paused, 2);
  EXPECT_FALSE(free.IsAlive());
  EXPECT_EQ(successor, 2);
  EXPECT_TRUE(other.IsAlive());
  EXPECT_FALSE(other.HasComponent<CoroutineComp>());
}

TEST_F(CoreSystems, ARoutineMayBeginWhereAnotherHasJustEnded) {
  int ended = 0, steps = 0;
  const Entity host = world.CreateEntity(UnpausedComp()), other = world.CreateEntity(UnpausedComp());
  StartCoroutine(host, Count(&ended, 1));
  StartCoroutine(other, StartsAnother(host, &steps));
  // Update 2 ends the first routine and starts the new one on the same host; the remaining three
  // are enough for its wait and two steps.
  for (int i = 0; i < 5; ++i) systems.Get<CoroutineSystem>().Update();
  EXPECT_EQ(steps, 2);
  EXPECT_FALSE(host.HasComponent<CoroutineComp>());
}

TEST_F(CoreSystems, EntitiesGoAfterTheirTimeAndWithTheirPartner) {
  auto& destroy = systems.Get<DestroySystem>();
  const Entity first = world.CreateEntity(DestroyLaterComp{1.0f});
  const Entity second = world.CreateEntity(DestroyTogetherComp{first});
  const Entity third = world.CreateEntity(DestroyTogetherComp{second});
  for (int frame = 1; frame <= 4; ++frame) {
    // A forced delta keeps the test free of the real clock. The second is used up in frame 2 and
    // the entity is gone in frame 3.
    Time::ForceNextDelta(0.5f);
    Time::BeginFrame(0);
    destroy.LateUpdate();
    EXPECT_EQ(first.IsAlive(), frame < 3) << frame;
    EXPECT_EQ(third.IsAlive(), frame < 4) << frame;  // a chain goes link by link
  }
}

TEST_F(CoreSystems, AFaultEndsItsRoutineOnly) {
  auto& coroutines = systems.Get<CoroutineSystem>();
  int steps = 0;
  // The lambda captures nothing, as its closure is gone after this statement while the routine
  // still runs.
  const Entity faulty = coroutines.StartCoroutine([]() -> Routine {
    co_await Frame();
    throw std::runtime_error("stumbled");
  }());
  // Nine steps are more than three updates can give, so it must still be alive.
  const Entity sound = coroutines.StartCoroutine(Count(&steps, 9));
  LogCapture log;
  for (int i = 0; i < 3; ++i) coroutines.Update();
  EXPECT_TRUE(log.Has("stumbled"));
  EXPECT_FALSE(faulty.IsAlive());
  EXPECT_TRUE(sound.IsAlive());
  EXPECT_EQ(steps, 2);
}

TEST_F(CoreSystems, OnlyWhatTheCameraSeesStays) {
  GameObject& eye = GameObject::Create("Eye");
  eye.Add<Camera>();
  eye.transform.SetPosition({0, 0, -10});
  const auto put = [&](float x) {
    const Entity entity = BindToEntity(GameObject::Create("Thing"), world);
    GetTransform(entity).SetPosition({x, 0, 0});
    entity.AddComponent(DestroyOutOfScreenComp{Vec3(2)});
    return entity;
  };
  const Entity seen = put(0), far = put(50);
  systems.Get<DestroySystem>().LateUpdate();
  EXPECT_TRUE(seen.IsAlive());
  EXPECT_FALSE(far.IsAlive());
}

TEST_F(CoreSystems, FollowersOutliveTheirParentForAWhile) {
  auto& parents = systems.Get<ParentSystem>();
  parents.PreAwake();
  GameObject& smoke = GameObject::Create("Smoke");
  smoke.Add<GameObjectEntity>();
  GameObject& prefab = GameObject::Create("Train");
  prefab.Add<GameObjectEntity>().Add<SpawnChildEntityComp>(
      {.prefab = smoke, .localPos = {0, 2, 0}, .destroyIfParentIsNull = true, .destroyDelayDuration = 1});
  // The follower is made along with the train, at (5, 0, 0) + (0, 2, 0).
  const Entity train = Instantiate(world, prefab, {.position = Vec3(5, 0, 0)});
  const Entity follower = world.Q().Include<DetachAndFollowParentComp>().Singleton();
  EXPECT_EQ(GetTransform(follower).Position(), Vec3(5, 2, 0));
  GetTransform(train).SetPosition({7, 0, 0});
  parents.Update();
  EXPECT_EQ(GetTransform(follower).Position(), Vec3(7, 2, 0));
  EXPECT_EQ(GetTransform(follower).Parent(), nullptr);

  train.Destroy();
  // After two rounds the whole second has passed and the follower still stands; the third removes
  // it.
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_TRUE(follower.IsAlive()) << frame;
    FrameLoop::Step(0.5f);
    parents.Update();
  }
  EXPECT_FALSE(follower.IsAlive());
}

TEST_F(CoreSystems, OfEqualSoundsInOneFrameOneIsHeard) {
  GameObject& prefab = GameObject::Create("Sound");
  AudioSource& source = prefab.Add<AudioSource>();
  source.playOnAwake = false;
  source.clip = "button_press";
  source.pitch = 0.8f;
  prefab.Add<GameObjectEntity>().Add<AudioSourceComp>({source, false, nullptr, {}});
  auto& sounds = systems.Get<SoundSystem>();
  // Both come from one prefab before the update, so only the first plays; the third, made after
  // it, finds the list cleared.
  const Entity first = InstantiateSound(world, prefab, 2), second = InstantiateSound(world, prefab);
  sounds.LateUpdate();
  const Entity third = InstantiateSound(world, prefab);
  sounds.LateUpdate();
  auto& heard = first.GetComponent<AudioSourceComp>();
  EXPECT_TRUE(heard.audioSource->IsPlaying());
  EXPECT_EQ(heard.audioSource->pitch, 2);
  EXPECT_FALSE(second.GetComponent<AudioSourceComp>().audioSource->IsPlaying());
  EXPECT_EQ(second.GetComponent<AudioSourceComp>().audioSource->pitch, 0.8f);
  EXPECT_TRUE(third.GetComponent<AudioSourceComp>().audioSource->IsPlaying());

  heard.SetPause("menu", true);
  heard.SetPause("bomb", true);
  // The other key still holds the sound.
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
