#pragma once
#include "Game/Scripts/Level/LevelData.h"
#include "core/grid/AStar.h"
#include "core/grid/Grid.h"

namespace Game {

using namespace Vesko;

// What lies on a cell without holding it: others may stand there, or come.
struct CellGround {
  TovriType floor = TovriType::None;  // a mat of that colour
  Entity apple = Entity::Null;
  TovriType appleType = TovriType::None;
  Entity smoke = Entity::Null;
};

// Marks the board among the grids of a level.
struct GameGridComp {
  Ref<GameObject> gridCellModelPrefab;  // the tile of a free cell
  GridContainer<CellGround> ground;

  static void Bind(GameGridComp&, GameObjectEntity&);
};
VES_FIELDS(GameGridComp, gridCellModelPrefab)

// The board of the level. Copies share its cells, so a copy may be kept over a frame.
inline const GridComp& GameGrid(World& world) {
  return world.Q().Include<GameGridComp>().Singleton<GridComp>().Get<GridComp>();
}

// Who lays something on a cell writes it here, and takes it away again.
inline GridContainer<CellGround>& GameGround(World& world) {
  return world.Q().Singleton<GameGridComp>().Get<GameGridComp>().ground;
}

// Who moves over the board, by what stops him.
struct Mover {
  enum Obstacle : unsigned { Walls = 1, Others = 2, Apples = 4, Floors = 8, Smoke = 16 };

  unsigned stoppedBy = 0;
  TovriType type = TovriType::None;  // apples and floors of his own colour let him pass
  bool headFirst = false;            // but no apple does when he comes with his tail

  static constexpr Mover Snake(TovriType type, bool headFirst) {
    return {Others | Apples | Floors | Smoke, type, headFirst};
  }
  static constexpr Mover Rope() { return {Others | Apples | Floors | Smoke}; }
  static constexpr Mover Cone() { return {Others | Apples | Smoke}; }
  static constexpr Mover Hose() { return {Others | Apples}; }
  static constexpr Mover Box() { return {Others | Floors}; }
  static constexpr Mover PickedSnake() { return {Walls}; }
};

// Whether he may enter that cell now. His own cells stop him like all others.
bool CanMoveToCell(const GridComp&, const GridContainer<CellGround>&, Vec2i cell, const Mover&);
// All cells that he may not enter now.
void FindBlockedCells(World&, const Mover&, BlockedGrid& blocked);

}  // namespace Game
