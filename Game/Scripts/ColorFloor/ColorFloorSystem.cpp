#include "Game/Scripts/ColorFloor/ColorFloor.h"
#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(ColorFloorComp)
SYSTEM_PHASES(ColorFloorSystem, Awake)

LEVEL_WORDS({.place = kBoard,
             .word = "floor",
             .value = Value::Colour,
             .mechanic = MechanicType::ColoredPath,
             .notWith = {"restricted"},  // it has no tile to lie on
             .make = [](const BoardThing& thing, const Json& colour, LevelBuilder& builder) -> GameObject& {
               return builder.Place("ColorFloor", thing.cells.front(), {{"color", colour}});
             }})

// The mat belongs to the tile from now on: it gives way with it, and lights up in its place.
void ColorFloorSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity floor, const ColorFloorComp& mat, const TransformComp& place) {
    const Vec2i cell = grid.WorldPosToGridPos(place.transform->Position());
    GameGround(world()).At(cell).floor = mat.type;
    const Entity tile = Get<GridCellModelSystem>().TileAt(cell);
    mat.modelGo->Owner().transform.SetParent(&GetTransform(tile));
    auto& look = tile.GetComponent<GridCellModelComp>();
    look.meshRenderer = mat.modelGo;
    look.defaultMaterial = mat.modelGo->material;
    floor.Destroy();
  });
}

}  // namespace Game
