/*
 * Tests the solver from the packing of a board up to playing real levels. The small tests mostly
 * change the board of Alone and compare with cells worked out by hand. Wins lets the search and
 * the running game take turns, and Follow turns each solution into drags. The scene test loads
 * "solver" before "solverHashes", because the second reads the file that the first leaves behind.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "devtools/Solver/GenerationResult.h"
#include "devtools/Solver/SolutionChecker.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Scenes.h"
#include "tests/LevelRun.h"
#include "tests/LogCapture.h"
#include "tests/Mutations.h"

namespace Game::SolverOptimized {

// GoogleTest finds this through the namespace of Vec2, so it stands outside of the unnamed one.
// The coordinates are small character types and would print as characters without the conversion.
void PrintTo(Vec2 cell, std::ostream* out) {
  *out << int(cell.x) << ',' << int(cell.y);
}

namespace {

using Cells = std::vector<Vesko::Vec2i>;
constexpr int kMegabytes = 1;

// The head is at (2, 2), the tail at (2, 0), and the hole in the upper left corner. The cells
// expected in several tests below rest on these numbers.
LevelSnapshot Alone() {
  return {{5, 5}, {{"Red", true, true, {{2, 2}, {2, 1}, {2, 0}}}}, {{"Red", {0, 4}}}};
}

TEST(Solver, KeepsWhatMattersOfABoard) {
  // B cannot be moved, so it is expected to turn into walls, which leaves its hole without a
  // snake.
  const LevelSnapshot level{{5, 5},
                            {{"A", true, true, {{1, 1}, {1, 2}, {1, 3}}}, {"B", false, true, {{3, 3}, {3, 4}}}},
                            {{"A", {0, 0}}, {"B", {4, 0}}},
                            {{2, 2}}};
  const auto [board, state] = level.CreateBoardData();
  ASSERT_EQ(board.snakes.size(), 1u);
  EXPECT_EQ(board.snakes[0].tailIdx, 2);
  EXPECT_EQ(board.snakes[0].typeHashIdx, 1);
  ASSERT_EQ(board.holes.size(), 1u) << "nobody who can move needs the other one";
  EXPECT_EQ(board.holes[0].matchingSnakeIndices, std::vector{0});
  Obstacles blocked(board);
  // In order: both holes, even the one that was dropped, the wall, the two cells of B, and two
  // cells outside of the board.
  for (Vec2 cell : {Vec2{0, 0}, Vec2{4, 0}, Vec2{2, 2}, Vec2{3, 3}, Vec2{3, 4}, Vec2{-1, 2}, Vec2{5, 5}})
    EXPECT_TRUE(blocked[cell]) << testing::PrintToString(cell);
  // The snake that can move is no obstacle until a state is marked.
  EXPECT_FALSE(blocked[state.snakePositions[0]]);
}

TEST(Solver, RefusesBoardsThatItCannotHold) {
  // Each case spoils one thing of a sound level, so the refusal can have no other cause.
  const auto with = [](auto change) {
    LevelSnapshot level = Alone();
    change(level);
    return level;
  };
  const std::pair<LevelSnapshot, const char*> cases[] = {
      {with([](LevelSnapshot& one) { one.boardSize = {128, 5}; }), "127 cells a side"},
      {with([](LevelSnapshot& one) { one.boardSize = {0, 0}; }), "127 cells a side"},
      {with([](LevelSnapshot& one) { one.walls = {{5, 0}}; }), "5,0 lies outside"},
      {with([](LevelSnapshot& one) { one.holes[0].pos = {0, -1}; }), "0,-1 lies outside"},
      {with([](LevelSnapshot& one) { one.snakes[0].gridPositionsHeadToTail = {{1, 1}}; }), "two cells"},
      {with([](LevelSnapshot& one) { one.snakes[0].gridPositionsHeadToTail = {{1, 1}, {3, 1}}; }), "side by side"},
  };
  for (const auto& [level, what] : cases) {
    try {
      // Reaching the line after this means that the bad level was accepted.
      level.CreateBoardData();
      ADD_FAILURE() << what;
    } catch (const std::invalid_argument& error) {
      EXPECT_NE(std::string(error.what()).find(what), std::string::npos) << error.what();
    }
  }
}

TEST(Solver, SlidesBothEndsInTheirOrder) {
  const auto [board, start] = Alone().CreateBoardData();
  // A deque keeps references to its elements valid while it grows at the end. `first` and the
  // parent pointers depend on that; a vector could move the boards away under them.
  std::deque<BoardState> states;
  BoardStateGenerator generator(board, kMegabytes);
  const BoardState& first = generator.Begin(start, states);
  // The head can slide up, left and right and the tail left and right, two cells each: 5 * 2 = 10
  // boards. The body and the edge block the rest.
  ASSERT_EQ(generator.GenerateNewStates(first, states), 10);
  const std::vector<Vec2> ends{{2, 3}, {2, 4}, {1, 2}, {0, 2}, {3, 0}, {4, 0}, {3, 2}, {4, 2}, {1, 0}, {0, 0}};
  for (std::size_t i = 0; i < ends.size(); ++i) {
    const BoardState& state = states[i + 1];
    EXPECT_EQ(state.lastMove.newPos, ends[i]);
    // A slide goes on from its previous cell: the head's board at (2, 4) has the one at (2, 3) as
    // its parent. The first cell of each slide comes straight from the starting board.
    EXPECT_EQ(state.parent, i % 2 ? &states[i] : &first);
    // The generator's own hash has to agree with one computed from the whole board.
    EXPECT_EQ(state.hash, ZobristHashing(board).ComputeHash(state)) << "foretold wrongly";
  }
  // After two steps of the head each cell has taken the place of the one two ahead of it, so the
  // old head cell (2, 2) is now the tail.
  EXPECT_EQ(states[2].snakePositions, (std::vector<Vec2>{{2, 4}, {2, 3}, {2, 2}}));
}

TEST(Solver, LikeSnakesMayChangePlaces) {
  LevelSnapshot level{{4, 4}, {{"A", true, true, {{0, 0}, {0, 1}}}, {"A", true, true, {{2, 0}, {2, 1}}}}};
  const auto [board, state] = level.CreateBoardData();
  // The same picture with the two snakes listed the other way round has to give the same hash, as
  // both are of type A.
  std::swap(level.snakes[0], level.snakes[1]);
  EXPECT_EQ(ZobristHashing(board).ComputeHash(state),
            ZobristHashing(board).ComputeHash(level.CreateBoardData().second));
  // With two different types the exchange would matter, so here the hash has to change.
  level.snakes[0].typeGUID = "B";
  const auto [other, changed] = level.CreateBoardData();
  EXPECT_NE(ZobristHashing(board).ComputeHash(state), ZobristHashing(other).ComputeHash(changed));
}

TEST(Solver, EachWalkFindsTheSameBoardsOnce) {
  const auto [board, start] = Alone().CreateBoardData();
  BFSWithStepsBoardStateGenerator steps(board, start, kMegabytes);
  // Steps until one adds nothing. Starting from 0 lets the first pass run, because the list
  // already holds the starting board.
  for (std::size_t before = 0; before != steps.uniqStatesGenerated.size();) {
    before = steps.uniqStatesGenerated.size();
    steps.Step();
  }
  DFSBoardStateGenerator deep(kMegabytes), random(kMegabytes);
  // The depth is set high enough that the limit cuts nothing off: the counts have to match the
  // stepwise walk, which has none.
  deep.Search(board, start, 1000);
  random.SearchRandom(board, start, 1000);
  EXPECT_GT(deep.uniqStatesGenerated.size(), 50u);
  EXPECT_EQ(deep.uniqStatesGenerated.size(), steps.uniqStatesGenerated.size());
  EXPECT_EQ(random.uniqStatesGenerated.size(), steps.uniqStatesGenerated.size());

  BFSBoardStateGenerator shallow;
  shallow.Search(board, start, 4, kMegabytes);
  EXPECT_EQ(shallow.uniqStatesGenerated.size(), 1u);
  DFSBoardStateGenerator none(kMegabytes);
  // At depth 0 the starting board alone remains.
  none.Search(board, start, 0);
  EXPECT_EQ(none.uniqStatesGenerated.size(), 1u);
}

TEST(Solver, FindsTheWayToAHole) {
  // Each case gives the hole, the walls and the expected path. A path begins at the end of the
  // snake that goes home and stops beside the hole, and an empty one means that there is no
  // solution.
  const std::tuple<Vesko::Vec2i, Cells, std::vector<Vec2>> cases[] = {
      {{2, 3}, {}, {{2, 2}}},                                // beside it
      {{2, 4}, {}, {{2, 2}, {2, 3}}},                        // a cell between
      {{0, 4}, {{0, 3}}, {{2, 2}, {2, 3}, {2, 4}, {1, 4}}},  // round a wall
      {{0, 4}, {{0, 3}, {1, 4}}, {}},                        // shut in
      {{4, 0}, {}, {{2, 0}, {3, 0}}},                        // the tail is nearer
  };
  for (const auto& [hole, walls, path] : cases) {
    LevelSnapshot level = Alone();
    level.holes[0].pos = hole;
    level.walls = walls;
    const auto [board, start] = level.CreateBoardData();
    for (int workers : {1, 4}) {
      // With one board and 4 workers the first three get empty ranges and the last one does the
      // work, so this also covers more workers than boards.
      const BoardState* const states[] = {&start};
      const auto solution = BoardSolutionChecker::SearchInParallel(board, states, workers);
      EXPECT_EQ(solution ? solution->holeToSnakePath : std::vector<Vec2>(), path);
    }
    // A path of one cell is just the snake's own end, which means that it touches the hole
    // already. That is the case the shallow check has to find, and no other.
    EXPECT_EQ(BoardSolutionChecker(board).ReachedSolutionShallow(start), path.size() == 1);
  }
}

TEST(Solver, ASnapshotIsAText) {
  const LevelSnapshot level = Alone();
  const std::string text = WriteJson(level, Vesko::Dialect::Engine);
  // Pins the names and the order of the first fields, which a comparison of two texts from the
  // same writer would not notice.
  EXPECT_TRUE(text.starts_with(R"({"boardSize":{"x":5,"y":5},"snakes":[{"typeGUID":"Red","canBeMoved":true,)")) << text;
  LevelSnapshot read;
  Vesko::ReadJson(text, read, Vesko::Dialect::Engine);
  EXPECT_EQ(WriteJson(read, Vesko::Dialect::Engine), text);
}

void Wait(LevelRun& run) {
  const auto moves = [&] {
    return !run.GetWorld().Q().Include<SnakeWalkerComp>().IsEmpty() ||
           !run.GetWorld().Q().Include<SnakeMoveToHoleComp>().IsEmpty();
  };
  // The limit of 600 frames ends the wait even if a snake never comes to rest.
  for (int frame = 0; frame < 600 && moves(); ++frame) run.Frames(1);
  run.Frames(60);  // holes that close, or grow anew
}

// Drags each end along the cells of the search, and the last one into its hole.
void Follow(const Solution& found, const BoardShared& board, LevelRun& run) {
  std::vector<Vec2> way;
  const auto drag = [&] {
    if (way.empty()) return;
    const auto cell = [](Vec2 packed) { return Vesko::Vec2i(packed.x, packed.y); };
    run.Press(cell(way.front()));
    for (Vec2 next : way) run.Hold(cell(next), 6);
    run.Lift();
    Wait(run);
    way.clear();
  };
  // Board 0 is the start; the lastMove of board i tells how it came out of board i - 1.
  for (std::size_t i = 1; i < found.states.size(); ++i) {
    const Move move = found.states[i].lastMove, before = found.states[i - 1].lastMove;
    const SnakeShared& snake = board.snakes[move.snakeIdx];
    // Moves of the same end of the same snake make one drag, and a change of either lifts the
    // finger first. At i = 1 there is nothing to lift yet, and drag returns at once for an empty
    // way.
    if (i == 1 || move.snakeIdx != before.snakeIdx || move.isHeadMove != before.isHeadMove) drag();
    const int end = move.isHeadMove ? snake.headIdx : snake.tailIdx;
    // The finger has to go down on the end itself, so a new drag starts at its cell before the
    // move.
    if (way.empty()) way.push_back(found.states[i - 1].snakePositions[static_cast<std::size_t>(end)]);
    way.push_back(move.newPos);
  }
  // Plays the last slide before `way` is replaced by the way home.
  drag();
  // The path starts at the snake's end but leaves out the hole, which is added here. For a hole at
  // (2, 4) the drag goes (2, 2), (2, 3), (2, 4).
  way = found.holeToSnakePath;
  way.push_back(board.holes[static_cast<std::size_t>(found.holeIdx)].pos);
  drag();
}

// The game and the search take turns until nobody is left: each finds a way home for one snake, which is then dragged.
// Of several holes the search names the last one, and some levels are lost by that choice.
bool Wins(const std::string& name, bool prefersFirstHole) {
  LevelRun run(name);
  const LevelFile& level = run.Driver().level;
  if (level.words.Find("tutorial")) run.Drag(level.solution.front());  // a lesson takes no other snake first
  // One turn brings one snake home, so there are at most as many turns as snakes.
  for (std::size_t turn = 0; turn < level.snakes.size() && run.State().state == LevelState::GameState::Game; ++turn) {
    // Taken anew each turn, since the last drag has changed the level.
    LevelSnapshot snapshot = LevelSnapshotGenerator::TakeSnapshot(run.GetWorld());
    // The checker lets a later hole replace an earlier one, so turning the list round makes it
    // prefer the first.
    if (prefersFirstHole) std::ranges::reverse(snapshot.holes);
    const auto [board, start] = snapshot.CreateBoardData();
    BFSWithStepsBoardStateGenerator walk(board, start, 16);
    std::optional<Solution> solution;
    // Searching before stepping covers the starting board as well. A step that adds nothing leaves
    // the list empty and ends the loop without a solution.
    while (!walk.uniqStatesGenerated.empty() && !solution) {
      solution = BoardSolutionChecker::SearchInParallel(board, walk.uniqStatesGenerated, 2);
      walk.uniqStatesGenerated.clear();
      // This runs once more even after a find, which does no harm as the solution holds copies.
      walk.Step();
    }
    if (!solution) return false;
    Follow(*solution, board, run);
  }
  return run.State().state == LevelState::GameState::LevelComplete;
}

TEST(Solver, BringsAllSnakesHome) {
  // Names are compared as text, which works for numbers padded to three digits: "040" is still
  // played, "041" is not. A level passes if either order of its holes wins.
  for (const std::string& name : Vesko::Files::AssetNames("levels"))
    if (name <= "040")  // what bends the rules later is unknown to the search
      EXPECT_TRUE(Wins(name, false) || Wins(name, true)) << name;
}

TEST(Solver, ShowsTheWayHomeInItsScene) {
  // The capture has to exist before the scene loads, or early lines would be missed.
  LogCapture log;
  ASSERT_TRUE(Vesko::Scenes::Load("solver"));
  for (int i = 0; i < 20; ++i) Vesko::FrameLoop::Step(1.0f / 60);
  EXPECT_TRUE(log.Has("[Solver] Solution found!"));
  EXPECT_TRUE(log.Has("Total UniqStates:"));

  // Boards of its walk have hashes of their own; one that is there twice counts as a duplicate.
  BoardSateGenerationResult result = ReadResult(*Vesko::Files::Read(LatestResult()), "result");
  const std::size_t count = result.states.size();
  EXPECT_GT(count, 50u);
  // A copy of the first board shares its hash: the total grows to count + 1, the different hashes
  // stay at count, and one duplicate is left.
  result.states.push_back(result.states.front());
  Vesko::Files::WriteWhole(LatestResult(), WriteResult(result));
  ASSERT_TRUE(Vesko::Scenes::Load("solverHashes"));
  Vesko::FrameLoop::Step(1.0f / 60);
  EXPECT_TRUE(
      log.Has(fmt::format("[Solver] Total states: {}, Unique hashes: {}, Duplicate hashes: 1", count + 1, count)));
}

TEST(Solver, ForeignResultsAreRefused) {
  const auto [board, start] = Alone().CreateBoardData();
  // The smallest complete result: a single state, which is also the starting one.
  const std::string sound = WriteResult({board, start, {start}, "one"});
  EXPECT_TRUE(sound.find(R"("walls":[false,)") != sound.npos) << sound;
  // Reading and writing again has to give the same text, walls included.
  EXPECT_EQ(WriteResult(ReadResult(sound, "sound")), sound);
  // Each changed text must either be read or be refused with an error that names its origin. An
  // exception of another kind is not caught here and fails the test.
  for (const std::string& text : Mutations(sound, 200)) try {
      const BoardSateGenerationResult read = ReadResult(text, "mutated");
      // Hashing uses the positions and types that were read, so it puts numbers to use that check
      // has let through.
      for (const BoardState& state : read.states) ZobristHashing(read.shared).ComputeHash(state);
    } catch (const std::runtime_error& fault) {
      EXPECT_TRUE(std::string_view(fault.what()).starts_with("mutated")) << fault.what();
    }
}

}  // namespace
}  // namespace Game::SolverOptimized
