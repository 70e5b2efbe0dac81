/*
 * Keeps a coloured wall on the board while snakes of its colour are left. Awake takes the cells
 * and notes the number of such snakes; Update compares it with the present number and acts only on
 * a change. The wall then swings and throws scraps, and at zero it also gives up its cells and
 * breaks away.
 */
#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/ColorWall/ColorWall.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Look/Yarn.h"
#include "Game/Scripts/Snake/Snake.h"
#include "core/Sound.h"
#include "engine/ParticleSystem.h"

namespace Game {

VES_COMPONENTS(ColorWallComp)
SYSTEM_PHASES(ColorWallSystem, Awake, Update)

LEVEL_WORDS({.place = kBoard,
             .word = "wall",
             .value = Value::Colour,
             .mechanic = MechanicType::ColoredStone,
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json& colour, LevelBuilder& builder) -> GameObject& {
               return builder.Place("ColorWall", thing.cells.front(), {{"color", colour}});
             }})

void ColorWallSystem::Awake() {
  BoardObject::TakeCells<ColorWallComp>(world());
  const SnakeCounts counts = SnakeUtils::GetSnakeCounts(world());
  // Without this first count the default 0 would look like a change, and the first Update would
  // swing the wall.
  Q().For(
      [&](ColorWallComp& wall) { wall.lastAliveSameTypeSnakeCount = counts.at(static_cast<std::size_t>(wall.type)); });
}

void ColorWallSystem::Update() {
  const SnakeCounts counts = SnakeUtils::GetSnakeCounts(world());
  Q().For([&](Entity entity, ColorWallComp& wall, const TransformComp& place) {
    const int left = counts.at(static_cast<std::size_t>(wall.type));
    // Stores the new count and compares the old one in one step. A wall whose colour has no snakes
    // from the start stays at 0 and never falls.
    if (std::exchange(wall.lastAliveSameTypeSnakeCount, left) == left) return;
    const Entity scraps =
        Instantiate(world(), *wall.rockExplosivePrefab,
                    {.position = place.transform->Position() + kUp, .rotation = AngleAxis(-90, kRight)});
    SetStartColor(GetGameObject(scraps), YarnOf(wall.type).body);
    BoardObject::Swing(entity);
    InstantiateSound(world(), left > 0 ? *wall.hitSoundPrefab : *wall.breakSoundPrefab);
    if (left > 0) return;
    BoardObject::Leave(entity);
    BoardObject::BreakAway(entity);
    // Later updates no longer find the wall, though its entity lives on while it breaks away.
    entity.RemoveComponent<ColorWallComp>();
  });
}

}  // namespace Game
