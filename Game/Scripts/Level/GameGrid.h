#pragma once
#include "core/grid/Grid.h"

namespace Game {

using namespace Vesko;

// Marks the board among the grids of a level.
struct GameGridComp {
  Ref<GameObject> gridCellModelPrefab;  // the tile of a free cell
};
VES_FIELDS(GameGridComp, gridCellModelPrefab)

// The board of the level. Copies share its cells, so a copy may be kept over a frame.
inline const GridComp& GameGrid(World& world) {
  return world.Q().Include<GameGridComp>().Singleton<GridComp>().Get<GridComp>();
}

}  // namespace Game
