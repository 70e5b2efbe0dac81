#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "ecs/World.h"
#include "engine/Fields.h"

// The board as the solver sees it: what never changes stands once in BoardShared, and the millions of boards that it
// walks through are little more than the cells of their snakes.
//
// It looks for the way home of one snake past others and walls, whatever else is on the board. Whether a level can be
// won says ./solve, a program of its own that knows all words of level files: tools/level_solver.
namespace Game::SolverOptimized {

// A cell, or a step to the next one. Two bytes, so boards have at most 127 cells a side.
struct Vec2 {
  std::int8_t x = 0, y = 0;

  bool operator==(const Vec2&) const = default;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {std::int8_t(a.x + b.x), std::int8_t(a.y + b.y)}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {std::int8_t(a.x - b.x), std::int8_t(a.y - b.y)}; }
};

inline constexpr Vec2 kUp{0, 1}, kDown{0, -1}, kLeft{-1, 0}, kRight{1, 0};

struct Move {
  std::uint8_t snakeIdx = 0;  // in BoardShared::snakes
  Vec2 newPos;                // where the moved end is now
  bool isHeadMove = false;
};

struct BoardState {
  const BoardState* parent = nullptr;  // one cell of one snake earlier
  Move lastMove;                       // from there to here
  std::int64_t hash = 0;
  std::vector<Vec2> snakePositions;  // of all movable snakes, each from head to tail
};

struct SnakeShared {
  int headIdx = 0, tailIdx = 0;  // in BoardState::snakePositions
  int length = 0;
  int typeHashIdx = 0;  // the colour's number from 1; 0 for a snake that no hole takes
  std::string typeGUID;
};

struct HoleShared {
  Vec2 pos;
  std::string typeGUID;
  std::vector<int> matchingSnakeIndices;  // in BoardShared::snakesThatCanEnterHoles
};

struct BoardShared {
  Vesko::Vec2i size{0};
  std::vector<SnakeShared> snakes;  // those that can be moved
  std::vector<SnakeShared> snakesThatCanEnterHoles;
  std::vector<HoleShared> holes;       // that some snake could use
  std::vector<bool> walls;             // row after row
  std::vector<bool> wallsWithPadding;  // the same with a frame of walls, so that nobody looks past an edge
};

// Blocked cells of a searcher's own, as it marks snakes in them.
class Obstacles {
 public:
  explicit Obstacles(const BoardShared& board)
      : width(board.size.x + 2), cells(board.wallsWithPadding.begin(), board.wallsWithPadding.end()) {}
  std::uint8_t& operator[](Vec2 cell) { return cells[static_cast<std::size_t>(cell.x + 1 + (cell.y + 1) * width)]; }
  void Mark(const BoardState& state, bool blocked) {
    for (Vec2 cell : state.snakePositions) (*this)[cell] = blocked;
  }

 private:
  int width;
  std::vector<std::uint8_t> cells;
};

struct SnakeDataCompact {
  std::string typeGUID;  // snakes and holes with the same text belong together
  bool canBeMoved = true, canEnterHole = true;
  std::vector<Vesko::Vec2i> gridPositionsHeadToTail;
};
VES_FIELDS(SnakeDataCompact, typeGUID, canBeMoved, canEnterHole, gridPositionsHeadToTail)

struct HoleDataCompact {
  std::string typeGUID;
  Vesko::Vec2i pos{0};
  bool snakeCanEnter = true;
};
VES_FIELDS(HoleDataCompact, typeGUID, pos, snakeCanEnter)

// A board at one moment, as text files hold it.
struct LevelSnapshot {
  Vesko::Vec2i boardSize{0};
  std::vector<SnakeDataCompact> snakes;
  std::vector<HoleDataCompact> holes;
  std::vector<Vesko::Vec2i> walls;

  // Throws std::invalid_argument for a board that the search cannot hold.
  std::pair<BoardShared, BoardState> CreateBoardData() const;
};
VES_FIELDS(LevelSnapshot, boardSize, snakes, holes, walls)

namespace LevelSnapshotGenerator {
LevelSnapshot TakeSnapshot(Vesko::Ecs::World& runningLevel);
}

}  // namespace Game::SolverOptimized
