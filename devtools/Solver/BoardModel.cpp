/*
 * Turns a level snapshot into the two halves that the solver works on: the fixed board and the
 * cells of the movable snakes. The snapshot is checked first, and everything after that relies on
 * it, as cells are then packed into bytes and used as indices without another look.
 */
#include "devtools/Solver/BoardModel.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "core/grid/Grid.h"

namespace Game::SolverOptimized {

namespace {

// The largest value of a signed byte, in which the solver keeps a coordinate.
constexpr int kLargest = 127;
constexpr std::size_t kMostSnakes = 256;  // that a Move can tell apart

[[noreturn]] void refuse(const std::string& why) {
  throw std::invalid_argument("This level cannot be searched: " + why);
}

void check(const LevelSnapshot& level) {
  // The size is checked before any cell, since the bounds of the cells hang on it.
  const Vesko::GridDescription grid{level.boardSize};
  if (std::min(grid.size.x, grid.size.y) < 1 || std::max(grid.size.x, grid.size.y) > kLargest)
    refuse(fmt::format("a board has 1 to {} cells a side, not {} by {}", kLargest, grid.size.x, grid.size.y));
  const auto checkCell = [&](Vesko::Vec2i cell) {
    if (grid.IsOutOfBounds(cell)) refuse(fmt::format("the cell {},{} lies outside of the board", cell.x, cell.y));
  };
  std::ranges::for_each(level.walls, checkCell);
  std::ranges::for_each(level.holes, checkCell, &HoleDataCompact::pos);
  if (level.snakes.size() > kMostSnakes) refuse(fmt::format("{} snakes are too many", level.snakes.size()));
  for (const SnakeDataCompact& snake : level.snakes) {
    const auto& cells = snake.gridPositionsHeadToTail;
    std::ranges::for_each(cells, checkCell);
    if (cells.size() < 2) refuse("a snake has at least two cells");
    // Finds the first two cells in a row that are not neighbours.
    if (std::ranges::adjacent_find(cells, std::not_fn(Vesko::IsNeighbor)) != cells.end())
      refuse("the cells of a snake lie side by side");
  }
}

// Loses nothing after check: coordinates run from 0 to 126 at most.
Vec2 pack(Vesko::Vec2i cell) {
  return {static_cast<std::int8_t>(cell.x), static_cast<std::int8_t>(cell.y)};
}

}  // namespace

std::pair<BoardShared, BoardState> LevelSnapshot::CreateBoardData() const {
  check(*this);
  BoardShared board{boardSize};
  BoardState state;
  const Vesko::GridDescription inner{boardSize}, padded{boardSize + 2};
  board.walls.resize(static_cast<std::size_t>(inner.CellCount()));
  // Begins as walls throughout, and the loop opens the inner cells. A board of 2 by 2 gets 16
  // cells, of which 4 are opened and 12 stay as the frame.
  board.wallsWithPadding.resize(static_cast<std::size_t>(padded.CellCount()), true);
  for (int i = 0; i < inner.CellCount(); ++i)
    board.wallsWithPadding[static_cast<std::size_t>(padded.GridPosToIdx(inner.IdxToGridPos(i) + 1))] = false;
  const auto block = [&](Vesko::Vec2i cell) {
    board.walls[static_cast<std::size_t>(inner.GridPosToIdx(cell))] = true;
    board.wallsWithPadding[static_cast<std::size_t>(padded.GridPosToIdx(cell + 1))] = true;
  };

  std::map<std::string, int> typeNumbers;
  for (const SnakeDataCompact& snake : snakes) {
    const auto& cells = snake.gridPositionsHeadToTail;
    // A snake that can't move becomes walls and gets no entry, so numbers in board.snakes may
    // differ from those in the snapshot.
    if (!snake.canBeMoved) {
      std::ranges::for_each(cells, block);
      continue;
    }
    // The head's index is the number of cells stored so far: snakes of 3 and 2 cells get heads 0
    // and 3, tails 2 and 4.
    const int head = static_cast<int>(state.snakePositions.size()), length = static_cast<int>(cells.size());
    const int nextType = static_cast<int>(typeNumbers.size()) + 1;
    // A known type keeps its number and nextType goes unused: types A, B, A give 1, 2, 1.
    const int type = snake.canEnterHole ? typeNumbers.try_emplace(snake.typeGUID, nextType).first->second : 0;
    board.snakes.push_back({head, head + length - 1, length, type, snake.typeGUID});
    if (snake.canEnterHole) board.snakesThatCanEnterHoles.push_back(board.snakes.back());
    std::ranges::transform(cells, std::back_inserter(state.snakePositions), pack);
  }

  // Comes after the snakes, whose list must be complete for the matching. A hole that is closed or
  // fits no snake remains a mere wall.
  for (const HoleDataCompact& hole : holes) {
    block(hole.pos);  // nobody passes over a hole
    HoleShared active{pack(hole.pos), hole.typeGUID, {}};
    for (std::size_t i = 0; i < board.snakesThatCanEnterHoles.size(); ++i)
      if (board.snakesThatCanEnterHoles[i].typeGUID == hole.typeGUID)
        active.matchingSnakeIndices.push_back(static_cast<int>(i));
    if (hole.snakeCanEnter && !active.matchingSnakeIndices.empty()) board.holes.push_back(std::move(active));
  }
  std::ranges::for_each(walls, block);
  return {std::move(board), std::move(state)};
}

}  // namespace Game::SolverOptimized
