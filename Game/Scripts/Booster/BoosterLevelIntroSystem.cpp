/*
 * Brings the chosen boosters into the level's intro. AddIntro takes the choice and queues
 * BoosterSpawnR, which marks the snakes, lets each booster pop up before the camera, releases it
 * when its animation is nearly over and waits until all have acted. The steps before and after the
 * spawning are static, so that they can be used without the whole routine, but they have to keep
 * this order.
 */
#include <algorithm>
#include <vector>

#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "core/Sound.h"
#include "devtools/Cheats/LevelStartCheats.h"
#include "engine/Log.h"
#include "engine/graphics/Camera.h"

namespace Game {

VES_COMPONENTS(BoosterSpawnAnimationComp, CollectBoosterComp)
SYSTEM_PHASES(BoosterLevelIntroSystem, AddIntro)

namespace {

// The i-th of `count` places beside each other, before the camera.
Vec3 placeInRow(Vec3 middle, int i, int count) {
  constexpr float kSpacing = 0.2f;
  // Centred on the middle: three places lie at -0.2, 0 and 0.2, two at -0.1 and 0.1.
  return middle + kRight * ((static_cast<float>(i) - static_cast<float>(count - 1) / 2) * kSpacing);
}

}  // namespace

void BoosterLevelIntroSystem::AddIntro() {
  // Taking the choice also empties it, so the next level doesn't get the same boosters again.
  ActivatedBoosters chosen = std::exchange(ActivatedBoosters::Instance(), {});
  Log::Info("Level Started with Boosters: Time Booster: {0}, Tail Cutter Booster: {1}", chosen.timeBoosterCount,
            chosen.tailCutterBoosterCount);
  chosen.timeBoosterCount += levelStartCheats->usingTimeBoosterCount;
  chosen.tailCutterBoosterCount += levelStartCheats->usingTailCutterBoosterCount;
  if (chosen.timeBoosterCount > 0 || chosen.tailCutterBoosterCount > 0)
    Get<LevelIntroSystem>().AddIntro(BoosterSpawnR(chosen.timeBoosterCount, chosen.tailCutterBoosterCount));
}

Routine BoosterLevelIntroSystem::BoosterSpawnR(int timeBoosterCount, int tailCutterCount) {
  co_await PrepareSnakes(world());

  // Two rows when there are many; the clocks have the upper one, or else the right side.
  const bool hasTwoRows = timeBoosterCount * tailCutterCount > 1;
  const auto rowAt = [](float height) {
    return Camera::Main()->ViewportToWorld({0.5f, height, BoosterSpawnDistanceToCamera});
  };
  const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
  std::vector<Entity> animations;
  for (int i = 0; i < timeBoosterCount; ++i) {
    // The product decides: 2 clocks and 1 pair of scissors give 2 and so two rows, 1 of each gives
    // 1 and 3 clocks alone give 0, both one row. In a shared row the clocks' places start after
    // those of the scissors.
    const Vec3 place = hasTwoRows ? placeInRow(rowAt(0.6f), i, timeBoosterCount)
                                  : placeInRow(rowAt(0.5f), tailCutterCount + i, tailCutterCount + timeBoosterCount);
    animations.push_back(Spawn(world(), *prefabs.timeBoosterEntityPrefab, place));
  }
  for (int i = 0; i < tailCutterCount; ++i) {
    const Vec3 place = hasTwoRows ? placeInRow(rowAt(0.4f), i, tailCutterCount)
                                  : placeInRow(rowAt(0.5f), i, tailCutterCount + timeBoosterCount);
    animations.push_back(Spawn(world(), *prefabs.snakeTailCutterBoosterEntityPrefab, place));
    const Entity scissors = animations.back().GetComponent<BoosterSpawnAnimationComp>().boosterEntity;
    scissors.GetComponent<TailCutterBoosterComp>().targetUpPos = GetTransform(scissors).Position();
  }
  while (!animations.empty()) {
    // Release acts as well as answers: where it returns true the animation is destroyed, so its
    // entity has to leave the list at once. The others are asked again in the next frame.
    std::erase_if(animations, Release);
    co_await Frame();
  }
  co_await UntilAllHaveActed(world());
  BoosterData::Get().UseUpTaken();  // only now: until here the game may end without a use of them
}

Routine BoosterLevelIntroSystem::PrepareSnakes(World& world) {
  world.Q().For([](Entity entity, const SnakeComp& snake) {
    // Holds the length before any cut; it stays on the snake until all boosters have acted.
    entity.AddComponent(CutSnakeComp{.currentLength = static_cast<int>(snake.pointsGrid.size())});
  });
  co_await Frame();
}

Routine BoosterLevelIntroSystem::UntilAllHaveActed(World& world) {
  while (IsAnyBoosterActive(world)) co_await Frame();
  world.Q().Include<CutSnakeComp>().For([](Entity snake) { snake.RemoveComponent<CutSnakeComp>(); });
  co_await Frame();
}

bool BoosterLevelIntroSystem::IsAnyBoosterActive(World& world) {
  // Looks at the boosters' own components and not at CollectBoosterComp, so one that is still
  // popping up counts as active.
  return !world.Q().Include<TimeBoosterComp>().IsEmpty() || !world.Q().Include<TailCutterBoosterComp>().IsEmpty();
}

Entity BoosterLevelIntroSystem::Spawn(World& world, const GameObject& booster, Vec3 place) {
  const GameObject& prefab = *world.GetInjection<PrefabReferences>()->boosterSpawnAnimationEntityPrefab;
  const Entity entity = Instantiate(world, prefab, {.position = place, .rotation = kNoRotation});
  Transform& parent = entity.GetComponent<BoosterSpawnAnimationComp>().spawnParent->transform;
  const Entity held = Instantiate(world, booster, {.parent = &parent});
  // Fetched only after the booster has been created, so no reference to the component is held
  // across that Instantiate.
  auto& animation = entity.GetComponent<BoosterSpawnAnimationComp>();
  animation.boosterEntity = held;
  InstantiateSound(world, *animation.spawnSoundEntityPrefab);
  return entity;
}

bool BoosterLevelIntroSystem::Release(Entity spawnAnimation) {
  const auto& animation = spawnAnimation.GetComponent<BoosterSpawnAnimationComp>();
  // Until nine tenths of the animation have played, nothing is changed and the caller has to ask
  // again.
  if (animation.animator->NormalizedTime() < 0.9f) return false;
  const Entity booster = animation.boosterEntity;
  // Has to come before the animation is destroyed, or the booster would go with its parent.
  GetTransform(booster).SetParent(nullptr);
  booster.AddComponent<CollectBoosterComp>();
  spawnAnimation.Destroy();
  return true;
}

}  // namespace Game
