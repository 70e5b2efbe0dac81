#pragma once
#include <cstdlib>
#include <deque>
#include <memory>
#include <random>
#include <vector>

#include "devtools/Solver/BoardModel.h"

// Walks through all boards that can be reached by moving snakes. None of them looks for a solution: SolutionChecker.h
// does, in what they found.
namespace Game::SolverOptimized {

// A number for each board: the same for boards that differ only in which of two like snakes lies where.
class ZobristHashing {
 public:
  explicit ZobristHashing(const BoardShared&);
  std::int64_t ComputeHash(const BoardState&) const;
  // What the hash will be once that end has moved on by one cell.
  std::int64_t MoveHead(const BoardState&, const SnakeShared&, Vec2 newHead) const;
  std::int64_t MoveTail(const BoardState&, const SnakeShared&, Vec2 newTail) const;

 private:
  struct Values {
    std::int64_t mid = 0, end = 0;  // for a cell of the body, and for one with the head or the tail
  };
  const Values& at(Vec2 cell, int type) const {
    return valueTable[static_cast<std::size_t>((cell.x * shared.size.y + cell.y) * typeCount + type)];
  }
  std::int64_t move(std::int64_t hash, int type, Vec2 from, Vec2 otherEnd, Vec2 besideOtherEnd, Vec2 to) const;

  const BoardShared& shared;
  int typeCount = 0;
  std::vector<Values> valueTable;
};

// Remembers hashes by one bit each. Two that fall on the same bit count as one, so a walk may miss a board.
class FastHashSet {
 public:
  static constexpr int kMostMegabytes = 2047;
  explicit FastHashSet(int sizeMegabytes);
  bool Add(std::int64_t hash);  // false when it was there

 private:
  struct Free {
    void operator()(std::uint64_t* memory) const { std::free(memory); }
  };
  std::uint64_t tableSize;  // words
  std::unique_ptr<std::uint64_t[], Free> table;
};

class BoardStateGenerator {
 public:
  static constexpr int kVisitedMegabytes = 1024;
  explicit BoardStateGenerator(const BoardShared&, int visitedMegabytes = kVisitedMegabytes);

  // Begins a walk: its first board, hashed and marked as visited.
  BoardState& Begin(const BoardState& startingState, std::deque<BoardState>& states);
  // Appends what one slide of one snake makes of a board, up to five cells in any of three directions; a slide of three
  // cells is three boards, each the parent of the next. How many they are.
  int GenerateNewStates(const BoardState& current, std::deque<BoardState>& states);

  int duplicateStatesFound = 0;  // slides that ended on a board which had been visited

 private:
  int slide(const BoardState& current, std::size_t snakeIdx, bool byHead, Vec2 direction, std::deque<BoardState>&);

  const BoardShared& shared;
  Obstacles obstacles;
  ZobristHashing zobristHashing;
  FastHashSet stateSet;
};

// All walks keep their boards alive, as each board knows its parent.
using BoardStates = std::vector<const BoardState*>;

// The nearest boards first. `maxDepth` counts slides; boards are noted from the 31st level on, and the first of all.
class BFSBoardStateGenerator {
 public:
  void Search(const BoardShared&, const BoardState& startingState, int maxDepth,
              int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes);
  BoardStates uniqStatesGenerated;

 private:
  std::deque<BoardState> states;
};

// The same, one level a call, and all are noted.
class BFSWithStepsBoardStateGenerator {
 public:
  BFSWithStepsBoardStateGenerator(const BoardShared&, const BoardState& startingState,
                                  int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes);
  void Step();

  BoardStates uniqStatesGenerated;  // may be emptied between two steps
  bool cancel = false;              // ends the step after the board that it is at

 private:
  BoardStateGenerator boardStateGenerator;
  std::deque<BoardState> states;  // in the order in which they wait
  std::size_t next = 0;           // the first that has not been walked on from
};

// Goes on from the latest board.
class DFSBoardStateGenerator {
 public:
  explicit DFSBoardStateGenerator(int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes)
      : visitedMegabytes(visitedMegabytes) {}
  void Search(const BoardShared&, const BoardState& startingState, int maxDepth);
  void SearchRandom(const BoardShared&, const BoardState& startingState, int maxDepth);
  BoardStates uniqStatesGenerated;

 private:
  void search(const BoardShared&, const BoardState& startingState, int maxDepth, bool shuffles);

  int visitedMegabytes;
  std::deque<BoardState> states;
  std::mt19937 random{std::random_device()()};  // its own, as several walk at once
};

}  // namespace Game::SolverOptimized
