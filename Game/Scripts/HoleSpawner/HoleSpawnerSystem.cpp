/*
 * Brings out a queue of holes on one cell. Awake spawns the first; Update spawns the next when the
 * last one has gone, locked and at scale zero, and grow opens it when its animation is nearly
 * over. Each spawn has to be followed by showNext, which colours the icon for the hole after it
 * or, when the queue is used up, destroys the spawner.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Look/Yarn.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "core/Destroy.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(HoleSpawnerComp, NewSpawningHoleComp)
SYSTEM_PHASES(HoleSpawnerSystem, Awake, Update)

namespace {
constexpr int kSpawnAnim = StateHash("Base Layer.HoleSpawnAnim"), kIdleAnim = StateHash("Base Layer.HoleIdleAnim2 0");

GameObject& makeSpawner(const BoardThing& thing, const Json& colours, LevelBuilder& builder) {
  GameObject& spawner = builder.Place("HoleSpawner", thing.cells.front());
  auto& queue = spawner.Get<GameObjectEntity>()->Find<HoleSpawnerComp>()->spawningHoleEntityPrefab;
  // The queue holds templates only; spawn makes the holes from them, in the order of the level's
  // list.
  for (const Json& colour : colours.Items())
    queue.push_back(LevelBuilder::Template("SingleEntryHole", {{"color", colour}}));
  return spawner;
}

}  // namespace

LEVEL_WORDS({.place = kBoard,  // one hole after the other
             .word = "spawner",
             .value = Value::Colours,
             .mechanic = MechanicType::MultiHole,
             .isSolid = true,
             .takesSnakes = true,
             .make = makeSpawner})

void HoleSpawnerSystem::Awake() {
  Q().For([this](Entity entity, HoleSpawnerComp& spawner, const TransformComp& place) {
    // The first hole gets neither the lock nor the growing component, so it doesn't go through
    // grow.
    spawn(spawner, *place.transform);
    showNext(entity, spawner);
  });
}

void HoleSpawnerSystem::Update() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, HoleSpawnerComp& spawner, const TransformComp& place) {
    // A hole counts as gone once its HoleComp is. The index can't run past the queue here, as
    // showNext has destroyed the spawner after the last spawn.
    if (spawner.lastAliveHoleEntity.HasComponent<HoleComp>()) return;
    const Entity hole = spawn(spawner, *place.transform);
    hole.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::HoleSpawnAnimation, true);
    hole.AddComponent<NewSpawningHoleComp>();
    // The cell is taken at once, although the hole is still invisible and locked.
    grid.SetCell(hole, grid.WorldPosToGridPos(place.transform->Position()));
    GetTransform(hole).SetLocalScale(Vec3(0));
    showNext(entity, spawner);
  });
  grow();
}

Entity HoleSpawnerSystem::spawn(HoleSpawnerComp& spawner, const Transform& place) {
  // The index moves on with the spawn, so afterwards it names the hole to come, which is what
  // showNext reads. The queue needs at least one entry.
  const GameObject& next = *spawner.spawningHoleEntityPrefab[static_cast<std::size_t>(spawner.spawnIdx++)];
  return spawner.lastAliveHoleEntity =
             Instantiate(world(), next, {.position = place.Position(), .rotation = kNoRotation});
}

void HoleSpawnerSystem::showNext(Entity entity, HoleSpawnerComp& spawner) {
  GameObject& icon = *spawner.icon;
  // With Red, Blue, Red the index is 1 after the first spawn and the icon turns blue. After the
  // third it is 3, the size of the queue, and the spawner leaves.
  if (spawner.spawnIdx < static_cast<int>(spawner.spawningHoleEntityPrefab.size())) {
    const GameObject& next = *spawner.spawningHoleEntityPrefab[static_cast<std::size_t>(spawner.spawnIdx)];
    Dye(icon, next.Get<GameObjectEntity>()->Find<HoleComp>()->type);
    return;
  }
  icon.transform.SetParent(nullptr);  // it stays a moment longer than its spawner
  const Entity leaving = BindToEntity(icon, world());
  // The 0.2 seconds are the length of the two tweens below, 0.1 each.
  leaving.AddComponent(DestroyLaterComp{0.2f});
  Tween(leaving).ScaleTo(0.1f, icon.transform.LocalScale() * 1.1f).ScaleTo(0.1f, Vec3(0));
  // The spawner's component goes with its entity, so nothing may use it after this.
  entity.Destroy();
}

void HoleSpawnerSystem::grow() {
  Q().For([](Entity hole, const SingleEntryHoleComp& single, HoleInteractionComp& interaction,
             NewSpawningHoleComp& growing, const TransformComp& place) {
    if (!growing.waitTimer.Update(Time::Delta())) return;
    place.transform->SetLocalScale(Vec3(1));
    Animator& animator = *single.holeAnimator;
    if (animator.PlayOnce(kSpawnAnim)) animator.Advance(0.01f);
    // Until the animation is nine tenths through, the hole keeps its lock and comes back here in
    // the next frame.
    if (animator.IsState(kSpawnAnim) && animator.NormalizedTime() <= 0.9f) return;
    interaction.holeLockers.Set(LockConstants::HoleSpawnAnimation, false);
    animator.Play(kIdleAnim);
    animator.Advance(0.01f);
    // Without the component the query no longer finds this hole, so the steps above end with it.
    hole.RemoveComponent<NewSpawningHoleComp>();
  });
}

}  // namespace Game
