/*
 * Draws solver boards as grids of letters in the immediate GUI and counts the boards of a walk
 * depth by depth. Show makes an object that owns copies of its boards, and OnGui draws them from
 * there at each call. ShowTree rebuilds the tree from the parent pointers of the states, so the
 * boards they point to must be alive while it runs; the copies it hands on no longer need them.
 */
#include "devtools/Solver/BoardVisualizer.h"

#include <unordered_map>

#include "engine/ImmediateGui.h"

namespace Game::SolverOptimized {

VES_BEHAVIOURS(BoardStateListVisualizerMono)

namespace {

// Snakes as letters, the head a capital one.
std::vector<std::string> draw(const BoardShared& shared, const BoardState& state) {
  const auto width = static_cast<std::size_t>(shared.size.x);
  std::vector<std::string> rows(static_cast<std::size_t>(shared.size.y), std::string(width, '.'));
  const auto at = [&](Vec2 cell) -> char& {
    // Text runs downwards while y grows upwards: on a board 5 high, y = 0 lands in rows[4] and y =
    // 4 in rows[0].
    return rows[rows.size() - 1 - static_cast<std::size_t>(cell.y)][static_cast<std::size_t>(cell.x)];
  };
  // Walls lie row after row from y = 0: with a width of 5, index 7 is the cell (2, 1).
  for (std::size_t i = 0; i < shared.walls.size(); ++i)
    if (shared.walls[i]) at({std::int8_t(i % width), std::int8_t(i / width)}) = '#';
  for (const HoleShared& hole : shared.holes) at(hole.pos) = 'O';
  char name = 'a';
  for (const SnakeShared& snake : shared.snakes) {
    // The tail's index belongs to the range. A capital lies 32 below its small letter in ASCII, so
    // a first snake of three cells reads Aaa.
    for (int i = snake.headIdx; i <= snake.tailIdx; ++i)
      at(state.snakePositions[static_cast<std::size_t>(i)]) = static_cast<char>(i == snake.headIdx ? name - 32 : name);
    ++name;
  }
  return rows;
}

}  // namespace

void BoardStateListVisualizerMono::OnGui() {
  constexpr float kCell = 18, kLeft = 12, kTop = 60, kLowest = 1000;
  constexpr std::size_t kColumns = 4;
  // One cell more than the board leaves a gap between neighbours: 5 cells a side take 6 * 18 = 108
  // units.
  const Vesko::Vec2 size = Vesko::Vec2(shared.size + 1) * kCell;
  const Vesko::Vec3 place = Owner().transform.Position() * kCell;
  for (std::size_t i = 0; i < boardStates.size(); ++i) {
    // Board 5 stands in column 1 of row 1, as 5 % 4 = 1 and 5 / 4 = 1. The place's y is taken away
    // because the screen counts downwards: a place of -6 cells starts 108 units lower.
    const Vesko::Vec2 corner =
        Vesko::Vec2(kLeft + place.x, kTop - place.y) + size * Vesko::Vec2(i % kColumns, i / kColumns);
    // Later boards are never higher up than this one, so the loop can end here instead of
    // skipping.
    if (corner.y > kLowest) return;  // no screen reaches so far
    const std::vector<std::string> rows = draw(shared, boardStates[i]);
    for (std::size_t y = 0; y < rows.size(); ++y)
      for (std::size_t x = 0; x < rows[y].size(); ++x) {
        const Vesko::Gui::Area cell(corner + Vesko::Vec2(x, y) * kCell, Vesko::Vec2(kCell));
        Vesko::Gui::Label(rows[y].substr(x, 1));
      }
  }
}

Vesko::GameObject& BoardStateListVisualizerMono::Show(std::string_view name, const BoardShared& shared,
                                                      std::vector<BoardState> states, Vesko::Transform* parent) {
  Vesko::GameObject& object = Vesko::GameObject::Create(std::string(name), parent);
  auto& list = object.Add<BoardStateListVisualizerMono>();
  list.shared = shared;
  list.boardStates = std::move(states);
  for (BoardState& state : list.boardStates) state.parent = nullptr;  // its walk ends before this
  return object;
}

std::vector<int> ShowTree(const BoardShared& shared, const BoardState& root,
                          const std::vector<const BoardState*>& states) {
  // Children are looked up by hash and not by address, so `root` may be a copy of the board that
  // they name as their parent.
  std::unordered_map<std::int64_t, std::vector<const BoardState*>> childrenTable;  // by the hash of their parent
  for (const BoardState* state : states)
    if (state->parent) childrenTable[state->parent->hash].push_back(state);

  constexpr std::size_t kDrawDepth = 1;
  std::vector<int> depthCountTable;
  std::vector<BoardState> drawn;
  // One pass for each depth, until no board has children. It ends because no board is its own
  // descendant; a hash that came back further down its own branch would keep it going.
  for (std::vector<const BoardState*> level{&root}; !level.empty();) {
    std::vector<const BoardState*> next;
    for (const BoardState* state : level) {
      // The table grows after each level, so its size here is the current depth: the root at 0 and
      // its children at 1 are drawn, deeper boards are just counted.
      if (depthCountTable.size() <= kDrawDepth) drawn.push_back(*state);
      if (const auto children = childrenTable.find(state->hash); children != childrenTable.end())
        next.insert(next.end(), children->second.begin(), children->second.end());
    }
    depthCountTable.push_back(static_cast<int>(level.size()));
    level = std::move(next);
  }
  BoardStateListVisualizerMono::Show("BFS-Tree", shared, std::move(drawn));
  return depthCountTable;
}

}  // namespace Game::SolverOptimized
