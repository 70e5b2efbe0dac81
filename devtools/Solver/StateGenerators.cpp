/*
 * Expands a board of snakes into the boards one slide away and walks on from those, breadth first,
 * one level a call, or depth first. Each walk owns a deque of boards; Begin must put in the first,
 * then GenerateNewStates slides the snakes by both ends and appends what is new. A hash, updated
 * by a few XORs per cell moved, tells the bit set whether a board was met before. Parents and
 * results are pointers into the deque, which stay valid because boards are only appended.
 */
#include "devtools/Solver/StateGenerators.h"

#include <algorithm>

namespace Game::SolverOptimized {

namespace {

constexpr int kLongestSlide = 5;

// Forward, to the left, to the right, as seen from the end that moves.
std::array<Vec2, 3> directionsOf(Vec2 facing) {
  // A quarter turn maps (x, y) to (-y, x): facing (1, 0) gives (0, 1), and its negative is (0,
  // -1). The way back is left out, as the snake's own next cell lies there.
  const auto turnedLeft = Vec2{static_cast<std::int8_t>(-facing.y), facing.x};
  return {facing, turnedLeft, Vec2() - turnedLeft};
}

Vec2 cellOf(const BoardState& state, int idx) {
  return state.snakePositions[static_cast<std::size_t>(idx)];
}

}  // namespace

ZobristHashing::ZobristHashing(const BoardShared& shared) : shared(shared) {
  // Types index the table directly, so the highest index sets its size: types 0 and 3 alone still
  // give four slots a cell.
  for (const SnakeShared& snake : shared.snakes) typeCount = std::max(typeCount, snake.typeHashIdx + 1);
  std::mt19937_64 random(16);
  valueTable.resize(static_cast<std::size_t>(shared.size.x * shared.size.y * typeCount));
  for (Values& values : valueTable) {
    values.mid = static_cast<std::int64_t>(random());
    values.end = static_cast<std::int64_t>(random());
  }
}

std::int64_t ZobristHashing::ComputeHash(const BoardState& state) const {
  std::int64_t hash = 0;
  for (const SnakeShared& snake : shared.snakes)
    for (int i = snake.headIdx; i <= snake.tailIdx; ++i) {
      const Values& values = at(cellOf(state, i), snake.typeHashIdx);
      // Head and tail draw the same value, so a snake lying the other way round on the same cells
      // hashes alike.
      hash ^= i == snake.headIdx || i == snake.tailIdx ? values.end : values.mid;
    }
  return hash;
}

std::int64_t ZobristHashing::MoveHead(const BoardState& state, const SnakeShared& snake, Vec2 newHead) const {
  return move(state.hash, snake.typeHashIdx, cellOf(state, snake.headIdx), cellOf(state, snake.tailIdx),
              cellOf(state, snake.tailIdx - 1), newHead);
}

std::int64_t ZobristHashing::MoveTail(const BoardState& state, const SnakeShared& snake, Vec2 newTail) const {
  return move(state.hash, snake.typeHashIdx, cellOf(state, snake.tailIdx), cellOf(state, snake.headIdx),
              cellOf(state, snake.headIdx + 1), newTail);
}

// The old end becomes body, the other end leaves its cell, and its neighbour is the end there.
std::int64_t ZobristHashing::move(std::int64_t hash, int type, Vec2 from, Vec2 otherEnd, Vec2 besideOtherEnd,
                                  Vec2 to) const {
  // With a snake on A, B, C whose head goes to D, A turns from end to mid, C drops out, B turns
  // from mid to end and D comes in. With two cells, A is also the one beside the other end: its
  // four terms cancel and it stays an end.
  return hash ^ at(from, type).end ^ at(from, type).mid ^ at(otherEnd, type).end ^ at(besideOtherEnd, type).mid ^
         at(besideOtherEnd, type).end ^ at(to, type).end;
}

// The memory comes zeroed, and what is never touched costs nothing.
FastHashSet::FastHashSet(int sizeMegabytes)
    : tableSize(static_cast<std::uint64_t>(std::clamp(sizeMegabytes, 1, kMostMegabytes)) * 1048576 / 64),
      table(static_cast<std::uint64_t*>(std::calloc(tableSize, sizeof(std::uint64_t)))) {
  if (!table) throw std::bad_alloc();
}

bool FastHashSet::Add(std::int64_t hash) {
  // Place 130 is bit 2 of word 2. The constructor's lower clamp keeps the divisor above zero.
  const std::uint64_t place = static_cast<std::uint64_t>(hash) % (tableSize * 64), bit = std::uint64_t{1} << place % 64;
  return !(std::exchange(table[place / 64], table[place / 64] | bit) & bit);
}

BoardStateGenerator::BoardStateGenerator(const BoardShared& shared, int visitedMegabytes)
    : shared(shared), obstacles(shared), zobristHashing(shared), stateSet(visitedMegabytes) {}

BoardState& BoardStateGenerator::Begin(const BoardState& startingState, std::deque<BoardState>& states) {
  BoardState& start = states.emplace_back();
  start.snakePositions = startingState.snakePositions;
  start.hash = zobristHashing.ComputeHash(start);
  stateSet.Add(start.hash);
  return start;
}

int BoardStateGenerator::GenerateNewStates(const BoardState& current, std::deque<BoardState>& states) {
  obstacles.Mark(current, true);
  int count = 0;
  for (std::size_t i = 0; i < shared.snakes.size(); ++i) {
    const SnakeShared& snake = shared.snakes[i];
    // The step from the neighbour to the end is the way that end faces, so a snake needs at least
    // two cells.
    const auto byHead = directionsOf(cellOf(current, snake.headIdx) - cellOf(current, snake.headIdx + 1));
    const auto byTail = directionsOf(cellOf(current, snake.tailIdx) - cellOf(current, snake.tailIdx - 1));
    for (std::size_t way = 0; way < byHead.size(); ++way)
      count += slide(current, i, true, byHead[way], states) + slide(current, i, false, byTail[way], states);
  }
  obstacles.Mark(current, false);
  return count;
}

// Moves one end in a straight line and appends a board for each cell, until a cell is blocked, a
// board is known or the longest slide is done. Returns how many it appended, 2 if the third cell
// is blocked; the depth-first walk counts back from the deque's end by the sum.
int BoardStateGenerator::slide(const BoardState& current, std::size_t snakeIdx, bool byHead, Vec2 direction,
                               std::deque<BoardState>& states) {
  const SnakeShared& snake = shared.snakes[snakeIdx];
  const BoardState* previous = &current;
  Vec2 cell = cellOf(current, byHead ? snake.headIdx : snake.tailIdx);
  for (int count = 0; count < kLongestSlide; ++count) {
    cell = cell + direction;
    // The marks are those of the board the slide began with: cells the snake has left since then
    // still block it, and those it has entered need no mark, as a straight line does not return to
    // them.
    if (obstacles[cell]) return count;
    const std::int64_t hash =
        byHead ? zobristHashing.MoveHead(*previous, snake, cell) : zobristHashing.MoveTail(*previous, snake, cell);
    if (!stateSet.Add(hash)) {
      ++duplicateStatesFound;
      return count;
    }
    BoardState& next = states.emplace_back(*previous);
    // Cells are stored from head to tail: A, B, C becomes D, A, B when the head goes to D, and B,
    // C, D when the tail does.
    const auto head = next.snakePositions.begin() + snake.headIdx, end = head + snake.length;
    if (byHead)
      std::shift_right(head, end, 1);
    else
      std::shift_left(head, end, 1);
    (byHead ? *head : *(end - 1)) = cell;
    next.parent = previous;
    next.hash = hash;
    next.lastMove = {static_cast<std::uint8_t>(snakeIdx), cell, byHead};
    previous = &next;
  }
  return kLongestSlide;
}

void BFSBoardStateGenerator::Search(const BoardShared& shared, const BoardState& startingState, int maxDepth,
                                    int visitedMegabytes) {
  constexpr int kNotedFrom = 30;
  BoardStateGenerator generator(shared, visitedMegabytes);
  uniqStatesGenerated = {&generator.Begin(startingState, states)};
  std::size_t next = 0;
  for (int depth = 0; depth < maxDepth && next < states.size(); ++depth) {
    // The deque is also the queue: next to end is the level being walked on from, and its children
    // land behind end.
    const std::size_t end = states.size();
    for (; next < end; ++next) generator.GenerateNewStates(states[next], states);
    if (depth >= kNotedFrom)
      for (std::size_t i = end; i < states.size(); ++i) uniqStatesGenerated.push_back(&states[i]);
  }
}

BFSWithStepsBoardStateGenerator::BFSWithStepsBoardStateGenerator(const BoardShared& shared,
                                                                 const BoardState& startingState, int visitedMegabytes)
    : boardStateGenerator(shared, visitedMegabytes) {
  uniqStatesGenerated.push_back(&boardStateGenerator.Begin(startingState, states));
}

void BFSWithStepsBoardStateGenerator::Step() {
  const std::size_t end = states.size();
  while (next < end) {
    boardStateGenerator.GenerateNewStates(states[next++], states);
    // Checked after the work, so a step handles one board even if cancel was set before. As next
    // keeps its place, a later step takes up the rest of the level together with the children
    // already found.
    if (cancel) break;
  }
  for (std::size_t i = end; i < states.size(); ++i) uniqStatesGenerated.push_back(&states[i]);
}

void DFSBoardStateGenerator::Search(const BoardShared& shared, const BoardState& startingState, int maxDepth) {
  search(shared, startingState, maxDepth, false);
}

void DFSBoardStateGenerator::SearchRandom(const BoardShared& shared, const BoardState& startingState, int maxDepth) {
  search(shared, startingState, maxDepth, true);
}

void DFSBoardStateGenerator::search(const BoardShared& shared, const BoardState& startingState, int maxDepth,
                                    bool shuffles) {
  BoardStateGenerator generator(shared, visitedMegabytes);
  uniqStatesGenerated.clear();
  std::vector<std::pair<const BoardState*, int>> waiting{{&generator.Begin(startingState, states), 0}};
  while (!waiting.empty()) {
    const auto [state, depth] = waiting.back();
    waiting.pop_back();
    uniqStatesGenerated.push_back(state);
    if (depth >= maxDepth) continue;
    const auto count = static_cast<std::ptrdiff_t>(generator.GenerateNewStates(*state, states));
    for (auto found = states.end() - count; found != states.end(); ++found) waiting.emplace_back(&*found, depth + 1);
    // Only the new children on top of the stack are shuffled, so the walk still goes deep first.
    if (shuffles) std::shuffle(waiting.end() - count, waiting.end(), random);
  }
}

}  // namespace Game::SolverOptimized
