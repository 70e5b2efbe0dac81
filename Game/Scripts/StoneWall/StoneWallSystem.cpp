/*
 * Runs walls that block cells until enough snakes have gone home. The level word places a wall
 * with its count, Awake puts it on the grid, and Update compares the count with the completed
 * snakes, shows the damage and finally lets the wall go.
 */
#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/StoneWall/StoneWall.h"
#include "core/Sound.h"

namespace Game {

VES_COMPONENTS(StoneWallComp)
SYSTEM_PHASES(StoneWallSystem, Awake, Update)

LEVEL_WORDS({.place = kBoard,
             .word = "stone",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::StoneWall,
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json& count, LevelBuilder& builder) -> GameObject& {
               GameObject& wall =
                   builder.Place("StoneWall", thing.cells.front(), {{"text", std::to_string(count.AsInt())}});
               // The number is given twice, as text and as count, because Update writes the text
               // just when the count changes.
               wall.Get<GameObjectEntity>()->Find<StoneWallComp>()->requiredSnakes.left = count.AsInt();
               return wall;
             }})

void StoneWallSystem::Awake() {
  BoardObject::TakeCells<StoneWallComp>(world());
}

void StoneWallSystem::Update() {
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity wall, StoneWallComp& stones, const TransformComp& place) {
    if (stones.requiredSnakes.Step(completed) == 0) return;
    const int left = stones.requiredSnakes.left;
    stones.counterText->text = std::to_string(left);
    // The last three counts choose the look: 3 or more gives model 2, 2 gives model 1, and 1 or 0
    // gives model 0, the most damaged.
    const std::size_t health = static_cast<std::size_t>(std::clamp(left - 1, 0, 2));
    for (std::size_t i = 0; i < stones.modelsByHealth.size(); ++i) stones.modelsByHealth[i]->SetActive(i == health);
    Instantiate(world(), *stones.rockExplosivePrefab, {.position = place.transform->Position() + kUp});
    BoardObject::Swing(wall);
    InstantiateSound(world(), left > 0 ? *stones.hitSoundPrefab : *stones.breakSoundPrefab);
    if (left > 0) return;
    stones.counterText->Owner().SetActive(false);
    // The cells are given back at once, while the wall itself is still breaking away.
    BoardObject::Leave(wall);
    BoardObject::BreakAway(wall);
    // Ends the countdown for this wall. It comes last because stones refers to this component.
    wall.RemoveComponent<StoneWallComp>();
  });
}

}  // namespace Game
