#include <map>
#include <stdexcept>
#include <thread>

#include "core/Watch.h"
#include "devtools/Solver/SolutionChecker.h"
#include "engine/GameObject.h"
#include "engine/ImmediateGui.h"
#include "engine/Log.h"

// What the scene "solver" shows: how far a walk gets on a board, and the way home of the first snake that has one.
namespace Game::SolverOptimized {

namespace {

enum class GeneratorType { BFS, DFS, DFSRandom, DFSRandomParallel, DFSRandomParallelIterateTillSolution };
VES_ENUM(GeneratorType, BFS, DFS, DFSRandom, DFSRandomParallel, DFSRandomParallelIterateTillSolution)

int processors() {
  return static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
}

// Snakes as letters, the head a capital one.
std::vector<std::string> draw(const BoardShared& shared, const BoardState& state) {
  const auto width = static_cast<std::size_t>(shared.size.x);
  std::vector<std::string> rows(static_cast<std::size_t>(shared.size.y), std::string(width, '.'));
  const auto at = [&](Vec2 cell) -> char& {
    return rows[rows.size() - 1 - static_cast<std::size_t>(cell.y)][static_cast<std::size_t>(cell.x)];
  };
  for (std::size_t i = 0; i < shared.walls.size(); ++i)
    if (shared.walls[i]) at({std::int8_t(i % width), std::int8_t(i / width)}) = '#';
  for (const HoleShared& hole : shared.holes) at(hole.pos) = 'O';
  char name = 'a';
  for (const SnakeShared& snake : shared.snakes) {
    for (int i = snake.headIdx; i <= snake.tailIdx; ++i)
      at(state.snakePositions[static_cast<std::size_t>(i)]) = static_cast<char>(i == snake.headIdx ? name - 32 : name);
    ++name;
  }
  return rows;
}

}  // namespace

// Boards side by side.
class BoardStateListVisualizerMono : public Vesko::BehaviourOf<BoardStateListVisualizerMono> {
 public:
  BoardShared shared;
  std::vector<BoardState> boardStates;

  void OnGui() override {
    constexpr float kCell = 18, kLeft = 12, kTop = 60;
    constexpr std::size_t kColumns = 4;
    const Vesko::Vec2 size = Vesko::Vec2(shared.size + 1) * kCell;
    for (std::size_t i = 0; i < boardStates.size(); ++i) {
      const Vesko::Vec2 corner = Vesko::Vec2(kLeft, kTop) + size * Vesko::Vec2(i % kColumns, i / kColumns);
      const std::vector<std::string> rows = draw(shared, boardStates[i]);
      for (std::size_t y = 0; y < rows.size(); ++y)
        for (std::size_t x = 0; x < rows[y].size(); ++x) {
          const Vesko::Gui::Area cell(corner + Vesko::Vec2(x, y) * kCell, Vesko::Vec2(kCell));
          Vesko::Gui::Label(rows[y].substr(x, 1));
        }
    }
  }

  static void Show(const BoardShared& shared, std::vector<BoardState> states) {
    auto& list = Vesko::GameObject::Create("Solution").Add<BoardStateListVisualizerMono>();
    list.shared = shared;
    list.boardStates = std::move(states);
  }
};
VES_FIELDS(BoardStateListVisualizerMono)

// Runs one of the walks each time `generate` is set.
class StateGeneratorTestMono : public Vesko::BehaviourOf<StateGeneratorTestMono> {
 public:
  LevelSnapshot level;
  bool generate = false;
  GeneratorType generatorType = GeneratorType::BFS;
  int maxDepth = 4;
  bool searchSolution = false, visualize = false;
  int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes;  // of each walk

  void Update() override {
    if (std::exchange(generate, false)) Generate();
  }

  void Generate() {
    const auto [shared, start] = level.CreateBoardData();
    std::string report;
    Vesko::Watch::StartWatch();
    switch (generatorType) {
      case GeneratorType::BFS: {
        BFSBoardStateGenerator walk;
        walk.Search(shared, start, maxDepth, visitedMegabytes);
        judge(shared, walk.uniqStatesGenerated, report);
        break;
      }
      case GeneratorType::DFS:
      case GeneratorType::DFSRandom: {
        DFSBoardStateGenerator walk(visitedMegabytes);
        if (generatorType == GeneratorType::DFS)
          walk.Search(shared, start, maxDepth);
        else
          walk.SearchRandom(shared, start, maxDepth);
        judge(shared, walk.uniqStatesGenerated, report);
        break;
      }
      case GeneratorType::DFSRandomParallel:
        walkInParallel(shared, start, report);
        break;
      case GeneratorType::DFSRandomParallelIterateTillSolution:
        throw std::out_of_range("there is no such walk");
    }
    Vesko::Watch::StopWatch(fmt::format("[Solver] {}", Vesko::NameOf(generatorType)));
    Vesko::Log::Info("[Solver] Report:\n{}", report);
  }

 private:
  void judge(const BoardShared& shared, const BoardStates& states, std::string& report) const {
    report += fmt::format("UniqStates: {}\n", states.size());
    if (visualize) {
      std::map<int, int> counts;  // by depth
      for (const BoardState* state : states) {
        int depth = 0;
        for (const BoardState* one = state->parent; one; one = one->parent) ++depth;
        ++counts[depth];
      }
      for (const auto [depth, count] : counts) report += fmt::format("Depth: {}, States: {}\n", depth, count);
    }
    checkSolution(shared, states);
  }

  void walkInParallel(const BoardShared& shared, const BoardState& start, std::string& report) const {
    std::vector<DFSBoardStateGenerator> walks(static_cast<std::size_t>(processors()) + 1,
                                              DFSBoardStateGenerator(visitedMegabytes));
    {
      std::vector<std::jthread> threads;
      for (DFSBoardStateGenerator& walk : walks)
        threads.emplace_back([&, depth = maxDepth] { walk.SearchRandom(shared, start, depth); });
    }
    std::map<std::int64_t, const BoardState*> distinct;
    BoardStates merged;
    for (const DFSBoardStateGenerator& walk : walks) {
      report += fmt::format("UniqStates: {}\n", walk.uniqStatesGenerated.size());
      for (const BoardState* state : walk.uniqStatesGenerated)
        if (distinct.emplace(state->hash, state).second) merged.push_back(state);
    }
    report += fmt::format("Total UniqStates: {}\n", merged.size());
    checkSolution(shared, merged);
  }

  void checkSolution(const BoardShared& shared, const BoardStates& states) const {
    if (!searchSolution) return;
    Vesko::Watch::StartWatch();
    Vesko::Log::Info("[Solver] Searching for solution...");
    if (const auto solution = BoardSolutionChecker::SearchInParallel(shared, states, processors() + 1)) {
      BoardStateListVisualizerMono::Show(shared, {solution->LastState()});
      Vesko::Log::Info("[Solver] Solution found!");
    } else {
      Vesko::Log::Info("[Solver] No solution found.");
    }
    Vesko::Watch::StopWatch("[Solver] Solution Search");
  }
};
VES_FIELDS(StateGeneratorTestMono, level, generate, generatorType, maxDepth, searchSolution, visualize,
           visitedMegabytes)

// Goes one slide deeper each frame, until some snake can go home.
class SolutionFinderTestMono : public Vesko::BehaviourOf<SolutionFinderTestMono> {
 public:
  LevelSnapshot level;
  int maxDepth = 0;
  int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes;

  void Start() override { StartRoutine(SearchForASolution(this)); }

 private:
  static Vesko::Routine SearchForASolution(SolutionFinderTestMono* self) {
    const auto [shared, start] = self->level.CreateBoardData();
    BFSWithStepsBoardStateGenerator walk(shared, start, self->visitedMegabytes);
    for (int depth = 0; depth < self->maxDepth; ++depth) {
      walk.Step();
      if (auto solution = BoardSolutionChecker::SearchInParallel(shared, walk.uniqStatesGenerated, processors())) {
        BoardStateListVisualizerMono::Show(shared, std::move(solution->states));
        Vesko::Log::Info("[Solver] Solution found!");
        co_return;
      }
      Vesko::Log::Info("[Solver] No solution found at depth {}.", depth);
      walk.uniqStatesGenerated.clear();
      co_await Vesko::Frame();
    }
  }
};
VES_FIELDS(SolutionFinderTestMono, level, maxDepth, visitedMegabytes)

VES_BEHAVIOURS(BoardStateListVisualizerMono, StateGeneratorTestMono, SolutionFinderTestMono)

}  // namespace Game::SolverOptimized
