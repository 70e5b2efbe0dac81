#pragma once
#include <optional>

#include "devtools/Solver/StateGenerators.h"

namespace Game::SolverOptimized {

// A board on which a snake can reach a hole of its colour, and the way to it.
struct Solution {
  std::vector<BoardState> states;  // from the starting board to that one
  int holeIdx = -1;
  int snakeIdx = -1;                  // in BoardShared::snakes
  int snakeIdxAtCanEnterHole = -1;    // in snakesThatCanEnterHoles
  std::vector<Vec2> holeToSnakePath;  // from the snake's end to the cell beside the hole

  const BoardState& LastState() const { return states.back(); }
};

// Looks whether some snake can go home. One for each thread.
class BoardSolutionChecker {
 public:
  explicit BoardSolutionChecker(const BoardShared&);

  struct Found {
    int holeIdx, snakeIdx;  // the latter in snakesThatCanEnterHoles
    std::vector<Vec2> path;
  };
  std::optional<Found> ReachedSolution(const BoardState&);
  bool ReachedSolutionShallow(const BoardState&);  // only snakes that already touch their hole

  // Ranges of the list side by side, one a worker (-1: one more than there are processors); all stop at the first find.
  static std::optional<Solution> SearchInParallel(const BoardShared&, std::span<const BoardState* const>, int workers);

 private:
  struct Node {
    Vec2 pos;
    int parent;  // in `queue`
  };
  // Asks `isEnough(index in queue)` at the hole's cell and at every free one that can be reached from there, near
  // first.
  template <class Visit>
  void search(Vec2 hole, const Visit& isEnough);
  bool touches(const BoardState&, int snakeIdx, Vec2 cell) const;
  std::vector<Vec2> holeToSnakePath(const BoardState&, const HoleShared&, int snakeIdx);

  const BoardShared& shared;
  Obstacles obstacles;
  std::vector<Node> queue;
};

}  // namespace Game::SolverOptimized
