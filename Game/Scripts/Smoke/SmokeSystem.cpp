/*
 * Lays smoke on cells, locks the snake or hole below it, and lets a vacuum cleaner take it away.
 * Awake enters the cloud in the ground of its cell and remembers who stood there;
 * RemoveSmokeFromGrid takes the entry out, sends the leaves off and unlocks that same entity. Both
 * ways go through lock, with a key made of the cell.
 */
#include "Game/Scripts/Smoke/Smoke.h"

#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"

namespace Game {

VES_COMPONENTS(SmokeComp)
SYSTEM_PHASES(SmokeSystem, Awake)

LEVEL_WORDS({.place = kBoard,
             .word = "smoke",
             .mechanic = MechanicType::VacuumCleaner,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("Smoke", thing.cells.front());
             }})

void SmokeSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity cloud, SmokeComp& smoke, const TransformComp& place) {
    const Vec2i cell = grid.WorldPosToGridPos(place.transform->Position());
    GameGround(world()).At(cell).smoke = cloud;
    // Read from the board, so snakes and holes must hold their cells by now. Whoever comes to the
    // cell later isn't locked.
    smoke.locked = grid.GetCell(cell);
    lock(smoke.locked, cell, true);
  });
}

void SmokeSystem::RemoveSmokeFromGrid(Vec2i cell, Entity vacuumCleaner) {
  // The entry is emptied first, so a second call for the same cell ends at the next line.
  const Entity cloud = std::exchange(GameGround(world()).At(cell).smoke, Entity::Null);
  if (!cloud.IsAlive()) return;
  const SmokeComp& smoke = cloud.GetComponent<SmokeComp>();
  const Vec3 mouth = VacuumCleanerLeafMovementSystem::GetFrontPos(vacuumCleaner);
  std::vector<Transform*> leaves = smoke.leafParentTransform->transform.Children();
  // Nearest to the mouth first: the place in this order sets the delay, 0.01 seconds a leaf, so
  // the 21st starts after 0.2 seconds.
  std::ranges::sort(leaves, {}, [&](const Transform* leaf) { return glm::distance(leaf->Position(), mouth); });
  for (std::size_t i = 0; i < leaves.size(); ++i) {
    // Off the cloud, or they would shrink and be destroyed with it. The scale is read after this,
    // when no parent counts in it any more.
    leaves[i]->SetParent(nullptr);
    BindToEntity(leaves[i]->gameObject, world())
        .AddComponent(LeafMovementComp{.targetVacuumEntity = vacuumCleaner,
                                       .delayTimer = Timer(0.01f * static_cast<float>(i)),
                                       .startScale = leaves[i]->LocalScale()});
  }
  InstantiateSound(world(), *smoke.soundEntityPrefab);
  lock(smoke.locked, cell, false);
  Tween(cloud).ScaleTo(0.2f, Vec3(0), Easing::SmoothStop2).Callback([cloud] { cloud.Destroy(); });
}

void SmokeSystem::lock(Entity below, Vec2i cell, bool lock) {
  // A snake below two clouds holds two keys, and is free only when both are gone. Things that are
  // neither snake nor hole get no lock.
  const std::string key = LockConstants::GetSmokeKey(cell);
  if (below.HasComponent<SnakeComp>())
    lockSnake(below, key, lock);
  else if (below.HasComponent<HoleInteractionComp>())
    below.GetComponent<HoleInteractionComp>().holeLockers.Set(key, lock);
}

// It sleeps below the dust.
void SmokeSystem::lockSnake(Entity snake, std::string_view key, bool lock) {
  auto& interaction = snake.GetComponent<SnakeInteractionComp>();
  for (KeyLocks* lockers : {&interaction.headEnterHoleLockers, &interaction.tailEnterHoleLockers,
                            &interaction.inputLockers, &interaction.ignoreInputLogicLockers})
    lockers->Set(key, lock);
  snake.GetComponent<SnakeModelComp>().snakeModelActiveness.eyeLockers.Set(key, lock);
}

}  // namespace Game
