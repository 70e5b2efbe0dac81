#pragma once
#include <vector>

#include "engine/Math.h"

namespace Vesko {

// Which cells cannot be entered. Everything outside counts as blocked.
class BlockedGrid {
 public:
  BlockedGrid() = default;
  explicit BlockedGrid(Vec2i size) { Reset(size); }
  void Reset(Vec2i newSize) {  // all free
    size = newSize;
    cells.assign(static_cast<std::size_t>(size.x * size.y), 0);
  }

  Vec2i Size() const { return size; }
  bool IsInside(Vec2i cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < size.x && cell.y < size.y; }
  bool IsBlocked(Vec2i cell) const { return !IsInside(cell) || cells[Index(cell)]; }
  void Set(Vec2i cell, bool blocked) {
    if (IsInside(cell)) cells[Index(cell)] = blocked;
  }
  std::size_t Index(Vec2i cell) const { return static_cast<std::size_t>(cell.x + cell.y * size.x); }

 private:
  Vec2i size{0};
  std::vector<char> cells;
};

// Shortest ways in steps to the four sides, start and target included. Which of several equally short ways is taken is
// a rule of the game.
namespace AStar {
// Empty when there is none, and when start and target are the same. The start itself may be blocked.
void GetGridPath(Vec2i start, Vec2i target, const BlockedGrid&, std::vector<Vec2i>& foundedPath);
// To the reachable cell nearest to the target when the target cannot be reached; a target outside is moved inside.
void GetGridPathClosestToTarget(Vec2i start, Vec2i target, const BlockedGrid&, std::vector<Vec2i>& foundedPath);
void GetGridPathFarthestFromStart(Vec2i start, const BlockedGrid&, std::vector<Vec2i>& foundedPath);
}  // namespace AStar

}  // namespace Vesko
