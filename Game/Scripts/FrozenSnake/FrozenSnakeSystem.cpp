/*
 * Holds a snake in ice until enough others are home. Awake lays one block on each of its cells and
 * locks its input and head animation. Update counts the snakes that get home; at zero, count gives
 * each block a MeltSnakeIceComp with a growing delay, and later Updates break the blocks from the
 * head to the tail. The snake is released once none of them is alive.
 */
#include <algorithm>

#include "Game/Scripts/FrozenSnake/FrozenSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(FrozenSnakeComp, MeltSnakeIceComp)
SYSTEM_PHASES(FrozenSnakeSystem, Awake, Update)

LEVEL_WORDS({.place = kSnake,
             .word = "frozen",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::FrozenTovri,
             .add = [](GameObject& head, const Json& count, LevelBuilder&) {
               AddKind<FrozenSnakeComp>(head).requiredSnakes.left = count.AsInt();
             }})

namespace {

constexpr float kSecondsBetweenBreaks = 0.1f;

// Both locks are set and released together under one key, so other reasons for a lock keep their
// own.
void freeze(SnakeModelComp& model, SnakeInteractionComp& interaction, bool freeze) {
  interaction.inputLockers.Set(LockConstants::FrozenSnakeKey, freeze);
  model.snakeModelActiveness.headAnimatorLockers.Set(LockConstants::FrozenSnakeKey, freeze);
}

}  // namespace

void FrozenSnakeSystem::Awake() {
  // Comes first, because the query below expects FrozenSnakeComp beside the snake's own
  // components.
  CarryToSnakes<FrozenSnakeComp>(world());
  const GridComp& grid = GameGrid(world());
  Q().For(
      [&](FrozenSnakeComp& frozen, const SnakeComp& snake, SnakeModelComp& model, SnakeInteractionComp& interaction) {
        for (const Vec2i cell : snake.pointsGrid) {
          const Entity ice = Instantiate(world(), *frozen.snakeIcePrefabEntity,
                                         {.position = grid.GridPosToWorldPos(cell), .rotation = kNoRotation});
          // The list is empty only for the first cell. Since pointsGrid starts with the head, the
          // number lands on the head's block.
          const bool isHead = frozen.iceEntities.empty();
          ice.GetComponent<IceBlockComp>().counterText->text = isHead ? std::to_string(frozen.requiredSnakes.left) : "";
          frozen.iceEntities.push_back(ice);
        }
        freeze(model, interaction, true);
      });
}

void FrozenSnakeSystem::Update() {
  Q().For([](Entity ice, const IceBlockComp&, MeltSnakeIceComp& melt) {
    // The blocks time themselves here. This query runs before the counting below, so a block
    // marked in one Update breaks in a later one at the earliest.
    if (!melt.explodeDelayTimer.Update(Time::Delta())) return;
    ShowBreak(ice);
    ice.Destroy();
  });
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, const FrozenSnakeComp& frozen, const SnakeComp& snake) {
    // Block i lies on pointsGrid[i], the order in which Awake made them. A block is shown while
    // the grid gives this snake for that cell, and hidden while something else does.
    for (std::size_t i = 0; i < frozen.iceEntities.size(); ++i)
      if (frozen.iceEntities[i].IsAlive())  // a crate may lie over it
        GetGameObject(frozen.iceEntities[i]).SetActive(grid.GetCell(snake.pointsGrid[i]) == entity);
  });
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity snake, FrozenSnakeComp& frozen, SnakeModelComp& model, SnakeInteractionComp& interaction) {
    // Once melting has begun, further snakes must not count: count reads the front block, which is
    // the first to be destroyed.
    if (!frozen.meltingStarted && frozen.requiredSnakes.Step(completed) != 0) count(frozen);
    // Waits for the last block, so the snake can't be taken while it is partly in ice.
    if (std::ranges::any_of(frozen.iceEntities, &Entity::IsAlive)) return;
    freeze(model, interaction, false);
    snake.RemoveComponent<FrozenSnakeComp>();
  });
}

void FrozenSnakeSystem::count(FrozenSnakeComp& frozen) {
  const IceBlockComp& numbered = frozen.iceEntities.front().GetComponent<IceBlockComp>();
  numbered.counterText->text = std::to_string(frozen.requiredSnakes.left);
  // Both ways out of count depend on this: above zero the ice cracks, at zero it starts to melt.
  frozen.meltingStarted = frozen.requiredSnakes.left == 0;
  if (!frozen.meltingStarted) {
    std::ranges::for_each(frozen.iceEntities, ShowCrack);
    InstantiateSound(world(), *numbered.iceHitSoundEntityPrefab);
    return;
  }
  // Three blocks get delays of 0, 0.1 and 0.2 seconds, starting at the head. The sound is played
  // once for the whole snake.
  for (std::size_t i = 0; i < frozen.iceEntities.size(); ++i)
    frozen.iceEntities[i].AddComponent(MeltSnakeIceComp{Timer(static_cast<float>(i) * kSecondsBetweenBreaks)});
  InstantiateSound(world(), *numbered.iceBreakSoundEntityPrefab);
}

}  // namespace Game
