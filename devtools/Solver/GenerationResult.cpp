/*
 * Turns the result of a walk into JSON and back. Most members go through their declared fields,
 * while the two wall lists are written and read by hand through kWalls. ReadResult fills a whole
 * result first and then lets check compare its parts with each other: the board's size, the walls,
 * the ranges of the snakes, and the cells of states and holes.
 */
#include "devtools/Solver/GenerationResult.h"

#include <algorithm>

#include "core/grid/Grid.h"
#include "engine/Json.h"

namespace Game::SolverOptimized {

namespace {

// Writer and reader loop over these same pairs of key and member, so the names cannot drift apart.
constexpr std::pair<const char*, std::vector<bool> BoardShared::*> kWalls[] = {
    {"walls", &BoardShared::walls}, {"wallsWithPadding", &BoardShared::wallsWithPadding}};

void check(const BoardSateGenerationResult& result, const Vesko::Json& place) {
  const auto refuseIf = [&](bool isWrong, std::string_view what) {
    if (isWrong) place.Fail(what);
  };
  const BoardShared& shared = result.shared;
  const Vesko::GridDescription grid{shared.size}, padded{shared.size + 2};
  // Cells are packed into std::int8_t coordinates, which end at 127.
  constexpr int kLargest = 127;
  refuseIf(std::min(shared.size.x, shared.size.y) < 1 || std::max(shared.size.x, shared.size.y) > kLargest,
           "there is no board of that size");
  // A board of 5 by 5 needs 25 walls, and 7 * 7 = 49 with a padding of one cell on each side.
  refuseIf(std::ssize(shared.walls) != grid.CellCount() || std::ssize(shared.wallsWithPadding) != padded.CellCount(),
           "there is not one wall for each cell");
  // The sum of the lengths so far, which is where the next snake has to begin. Lengths of 3 and 2
  // ask for the indices 0 to 2 and 3 to 4, and in the end for 5 positions in each state.
  int cells = 0;
  for (const SnakeShared& snake : shared.snakes) {
    refuseIf(snake.length < 2 || snake.headIdx != cells || snake.tailIdx != cells + snake.length - 1,
             "its snakes do not follow each other");
    refuseIf(snake.typeHashIdx < 0 || snake.typeHashIdx > std::ssize(shared.snakes), "there is no such type");
    cells += snake.length;
  }
  for (const BoardState& state : result.states) {
    refuseIf(std::ssize(state.snakePositions) != cells, "a state has not all snakes");
    for (const Vec2 cell : state.snakePositions)
      refuseIf(grid.IsOutOfBounds({cell.x, cell.y}), "a snake lies outside of the board");
  }
  for (const HoleShared& hole : shared.holes)
    refuseIf(grid.IsOutOfBounds({hole.pos.x, hole.pos.y}), "a hole lies outside of the board");
}

}  // namespace

std::string WriteResult(const BoardSateGenerationResult& result) {
  // The declared fields leave out the walls, so the text is parsed once more to put them into its
  // "shared" object.
  Vesko::Json root = Vesko::Json::Parse(WriteJson(result, Vesko::Dialect::Engine));
  Vesko::Json shared = root.At("shared");
  for (const auto& [name, walls] : kWalls) {
    Vesko::Json& list = shared.Set(name, Vesko::Json::MakeList());
    for (const bool isWall : result.shared.*walls) list.Add(isWall);
  }
  root.Set("shared", std::move(shared));
  return root.Write();
}

BoardSateGenerationResult ReadResult(std::string_view text, std::string_view origin) {
  const Vesko::Json root = Vesko::Json::Parse(text, origin);
  BoardSateGenerationResult result;
  ReadJson(root, Vesko::TypeOf<BoardSateGenerationResult>(), &result, Vesko::Dialect::Engine);
  // The walls are appended, which relies on the lists of a new result being empty. This has to
  // come before check, which counts them.
  for (const auto& [name, walls] : kWalls)
    for (const Vesko::Json& isWall : root.At("shared").At(name).Items())
      (result.shared.*walls).push_back(isWall.AsBool());
  check(result, root);
  return result;
}

Vesko::Files::Path LatestResult() {
  return Vesko::Files::PersistentFolder() / "Vesko" / "Solver" / "result.json";
}

}  // namespace Game::SolverOptimized
