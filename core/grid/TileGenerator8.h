#pragma once
#include <algorithm>
#include <array>
#include <vector>

#include "core/grid/Grid.h"

namespace Vesko {

// Which of the eight cells round one belong to the same shape: clockwise from the left, as IterateNeighborPositionsAll.
using NeighborPattern = std::array<bool, 8>;
template <class Belongs>  // belongs(cell), also for cells outside of the board
NeighborPattern PatternAround(Vec2i cell, const Belongs& belongs) {
  NeighborPattern pattern;
  std::ranges::transform(IterateNeighborPositionsAll(cell), pattern.begin(), belongs);
  return pattern;
}

// Sixteen pieces, each in up to four turns, put any shape together.
struct Tile8 {
  int kind = 0;       // 1 single, 2 end, 3 bend, 4 straight, ... 15 surrounded: see the table in TileGenerator8.cpp
  int zRotation = 0;  // degrees; 90 carries right to up
};
Tile8 GetTile(const NeighborPattern&);
NeighborPattern PatternOf(int kind);  // what the piece is joined to as long as it isn't turned

// The models of a shape's pieces, by kind; 0 is empty.
struct TileGeneratorComp {
  std::vector<Ref<GameObject>> tiles;
};
VES_FIELDS(TileGeneratorComp, tiles)

}  // namespace Vesko
