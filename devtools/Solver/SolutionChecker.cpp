/*
 * Finds boards on which a snake can reach a matching hole, by flooding the free cells outwards
 * from the hole until they touch an end of the snake. ReachedSolution marks the snakes of a board
 * as obstacles, floods from each hole in turn and builds the path for the snake it settles on.
 * SearchInParallel shares a list of boards among threads, each with a checker of its own since a
 * flood writes to `obstacles` and `queue`, and turns the first find into a Solution made of
 * copies.
 */
#include "devtools/Solver/SolutionChecker.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <future>
#include <mutex>
#include <thread>

namespace Game::SolverOptimized {

namespace {

constexpr std::array kNeighbours{kLeft, kRight, kUp, kDown};

// It is 1 just for the four cells at a side; a diagonal neighbour already gives 1 + 1 = 2.
int squaredDistance(Vec2 a, Vec2 b) {
  const int x = a.x - b.x, y = a.y - b.y;
  return x * x + y * y;
}

Vec2 cellOf(const BoardState& state, int idx) {
  return state.snakePositions[static_cast<std::size_t>(idx)];
}

// The boards from the first one on. Copies, as their walk may be gone by then.
std::vector<BoardState> chainTo(const BoardState& last) {
  std::vector<BoardState> chain;
  for (const BoardState* state = &last; state; state = state->parent) {
    chain.push_back(*state);
    chain.back().parent = nullptr;
  }
  // Following the parents yields the last board first, while a Solution begins with the starting
  // one.
  std::ranges::reverse(chain);
  return chain;
}

}  // namespace

// The board is held by reference and has to outlive the checker.
BoardSolutionChecker::BoardSolutionChecker(const BoardShared& shared) : shared(shared), obstacles(shared) {}

template <class Visit>
void BoardSolutionChecker::search(Vec2 hole, const Visit& isEnough) {
  // The hole is entry 0, and its parent -1 ends the way back. Its cell is not tested, since a hole
  // counts as an obstacle itself; that also keeps the flood from coming back to it.
  queue.assign(1, {hole, -1});
  // The queue grows while it is read, and push_back may move its storage, hence indices instead of
  // iterators. A cell is asked about before its neighbours are queued.
  for (int i = 0; i < static_cast<int>(queue.size()) && !isEnough(i); ++i)
    for (Vec2 step : kNeighbours) {
      const Vec2 next = queue[static_cast<std::size_t>(i)].pos + step;
      // Cells outside of the board count as obstacles too, so no test of the bounds is needed.
      if (obstacles[next]) continue;
      obstacles[next] = true;  // nobody comes here twice
      queue.push_back({next, i});
    }
  // Gives the visited cells back for the next flood. Entry 0 is left out because the hole was
  // blocked before and has to stay so.
  for (std::size_t i = 1; i < queue.size(); ++i) obstacles[queue[i].pos] = false;
}

bool BoardSolutionChecker::touches(const BoardState& state, int snakeIdx, Vec2 cell) const {
  const SnakeShared& snake = shared.snakesThatCanEnterHoles[static_cast<std::size_t>(snakeIdx)];
  return squaredDistance(cell, cellOf(state, snake.headIdx)) == 1 ||
         squaredDistance(cell, cellOf(state, snake.tailIdx)) == 1;
}

std::optional<BoardSolutionChecker::Found> BoardSolutionChecker::ReachedSolution(const BoardState& state) {
  // The marks have to last until the path is built, and are then lifted with the same state, so
  // that the checker can take another board.
  obstacles.Mark(state, true);
  std::optional<Found> last;  // of several, the last one counts
  for (std::size_t hole = 0; hole < shared.holes.size(); ++hole)
    search(shared.holes[hole].pos, [&](int node) {
      const Vec2 cell = queue[static_cast<std::size_t>(node)].pos;
      const auto& snakes = shared.holes[hole].matchingSnakeIndices;
      const auto near = std::ranges::find_if(snakes, [&](int snake) { return touches(state, snake, cell); });
      if (near != snakes.end()) last = {static_cast<int>(hole), *near, {}};
      // Going on to the end lets a farther cell replace a nearer find, and a later hole replace an
      // earlier one.
      return false;
    });
  // This floods again from the chosen hole and overwrites `queue`.
  if (last) last->path = holeToSnakePath(state, shared.holes[static_cast<std::size_t>(last->holeIdx)], last->snakeIdx);
  obstacles.Mark(state, false);
  return last;
}

bool BoardSolutionChecker::ReachedSolutionShallow(const BoardState& state) {
  return std::ranges::any_of(shared.holes, [&](const HoleShared& hole) {
    return std::ranges::any_of(hole.matchingSnakeIndices, [&](int snake) { return touches(state, snake, hole.pos); });
  });
}

std::vector<Vec2> BoardSolutionChecker::holeToSnakePath(const BoardState& state, const HoleShared& hole, int snakeIdx) {
  std::vector<Vec2> path;
  search(hole.pos, [&](int node) {
    const Vec2 cell = queue[static_cast<std::size_t>(node)].pos;
    if (!touches(state, snakeIdx, cell)) return false;
    const SnakeShared& snake = shared.snakesThatCanEnterHoles[static_cast<std::size_t>(snakeIdx)];
    const Vec2 head = cellOf(state, snake.headIdx), tail = cellOf(state, snake.tailIdx);
    // The first cell reached may touch both ends; the head wins a tie, as the tail has to be
    // strictly nearer.
    path.push_back(squaredDistance(cell, tail) < squaredDistance(cell, head) ? tail : head);
    // Parents lead back to the hole, which is left out itself. With the head at (2, 2) and the
    // hole at (2, 4) the path is (2, 2), (2, 3).
    for (int at = node; queue[static_cast<std::size_t>(at)].parent >= 0;
         at = queue[static_cast<std::size_t>(at)].parent)
      path.push_back(queue[static_cast<std::size_t>(at)].pos);
    return true;
  });
  return path;
}

std::optional<Solution> BoardSolutionChecker::SearchInParallel(const BoardShared& shared,
                                                               std::span<const BoardState* const> states, int workers) {
  // hardware_concurrency may answer 0, which still leaves one worker.
  if (workers == -1) workers = static_cast<int>(std::thread::hardware_concurrency()) + 1;
  // The last worker also takes the remainder: 10 boards among 4 make ranges of 2, 2, 2 and 4, and
  // 3 boards among 4 make 0, 0, 0 and 3.
  const std::size_t count = static_cast<std::size_t>(std::max(workers, 1)), chunk = states.size() / count;

  std::atomic<bool> isFound = false;
  std::mutex lock;
  const BoardState* lastState = nullptr;
  Found found;
  const auto work = [&](std::span<const BoardState* const> range) {
    BoardSolutionChecker checker(shared);
    for (const BoardState* state : range) {
      if (isFound) return;
      std::optional<Found> mine = checker.ReachedSolution(*state);
      if (!mine) continue;
      const std::scoped_lock hold(lock);
      // exchange gives back the old value, so just the first find is stored. Which one that is
      // depends on timing when several boards can be solved.
      if (!isFound.exchange(true)) lastState = state, found = *std::move(mine);
      return;
    }
  };
  std::vector<std::future<void>> running;
  for (std::size_t i = 0; i < count; ++i)
    running.push_back(std::async(std::launch::async, work,
                                 i + 1 < count ? states.subspan(i * chunk, chunk) : states.subspan(i * chunk)));
  // Once all have been waited for, `lastState` and `found` can be read without the lock.
  for (std::future<void>& one : running) one.get();  // passes on what went wrong there

  if (!lastState) return std::nullopt;
  // The find counts in snakesThatCanEnterHoles. No two snakes share a head index, so it identifies
  // the same snake in `snakes`.
  const int headIdx = shared.snakesThatCanEnterHoles[static_cast<std::size_t>(found.snakeIdx)].headIdx;
  const auto snake = std::ranges::find(shared.snakes, headIdx, &SnakeShared::headIdx);
  return Solution{chainTo(*lastState), found.holeIdx, static_cast<int>(snake - shared.snakes.begin()), found.snakeIdx,
                  std::move(found.path)};
}

}  // namespace Game::SolverOptimized
