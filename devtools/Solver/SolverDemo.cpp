/*
 * Behaviours that run the solver inside scenes. StateGeneratorTestMono makes one walk of the
 * chosen kind and, as its flags say, shows, keeps or searches the boards. SolutionFinderTestMono
 * takes turns between a step of a breadth-first walk and a search of the boards it added.
 * HashTestMono reads the file that the first one writes when keepResult is set, so it needs such a
 * run before it. The lists of a walk hold pointers to its boards, hence they are used up while the
 * walk is alive.
 */
#include <map>
#include <stdexcept>
#include <thread>

#include "core/Watch.h"
#include "devtools/Solver/BoardVisualizer.h"
#include "devtools/Solver/GenerationResult.h"
#include "devtools/Solver/SolutionChecker.h"
#include "engine/Log.h"

// What the scene "solver" shows: how far a walk gets on a board, and the way home of the first snake that has one. The
// scene "solverHashes" sorts by their hashes what that walk has left.
namespace Game::SolverOptimized {

namespace {

enum class GeneratorType { BFS, DFS, DFSRandom, DFSRandomParallel, DFSRandomParallelIterateTillSolution };
VES_ENUM(GeneratorType, BFS, DFS, DFSRandom, DFSRandomParallel, DFSRandomParallelIterateTillSolution)

int processors() {
  // hardware_concurrency may answer 0 when the number is unknown.
  return static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
}

}  // namespace

// Runs one of the walks each time `generate` is set.
class StateGeneratorTestMono : public Vesko::BehaviourOf<StateGeneratorTestMono> {
 public:
  LevelSnapshot level;
  bool generate = false;
  GeneratorType generatorType = GeneratorType::BFS;
  int maxDepth = 4;
  bool searchSolution = false, visualize = false;
  bool keepResult = false;  // for the scene "solverHashes"; a large walk makes a large file
  int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes;  // of each walk

  void Update() override {
    // The flag is cleared before the walk starts, so one that throws is not tried again in the
    // next frame.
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
        // The boards are judged inside the case, because the walk goes away at its closing brace.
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
    // The time covers judging too: drawing, writing the file and the search, not the walk alone.
    Vesko::Watch::StopWatch(fmt::format("[Solver] {}", Vesko::NameOf(generatorType)));
    Vesko::Log::Info("[Solver] Report:\n{}", report);
  }

 private:
  void judge(const BoardShared& shared, const BoardStates& states, std::string& report) const {
    report += fmt::format("UniqStates: {}\n", states.size());
    if (visualize) {
      // The first entry is taken for the root, so the list has to begin with the starting board
      // and must not be empty.
      const std::vector<int> counts = ShowTree(shared, *states.front(), states);
      for (std::size_t depth = 0; depth < counts.size(); ++depth)
        report += fmt::format("Depth: {}, States: {}\n", depth, counts[depth]);
    }
    keep(shared, states, report);
    checkSolution(shared, states);
  }

  void walkInParallel(const BoardShared& shared, const BoardState& start, std::string& report) const {
    // One walk more than there are processors, and each has its own share of memory: 8 processors
    // make 9 walks of visitedMegabytes each.
    std::vector<DFSBoardStateGenerator> walks(static_cast<std::size_t>(processors()) + 1,
                                              DFSBoardStateGenerator(visitedMegabytes));
    {
      // A jthread joins when it is destroyed, so the end of this block waits for all walks.
      // Without the block the merging below would read lists that are still being written.
      std::vector<std::jthread> threads;
      for (DFSBoardStateGenerator& walk : walks)
        threads.emplace_back([&, depth = maxDepth] { walk.SearchRandom(shared, start, depth); });
    }
    // Random walks overlap, and equal hashes count as the same board, of which the first one met
    // is kept. Walks of 5 and 4 boards with 3 in common give 6.
    std::map<std::int64_t, const BoardState*> distinct;
    BoardStates merged;
    for (const DFSBoardStateGenerator& walk : walks) {
      report += fmt::format("UniqStates: {}\n", walk.uniqStatesGenerated.size());
      // The merged list points into `walks`, so it must not outlive this method. It begins with
      // the first board of the first walk.
      for (const BoardState* state : walk.uniqStatesGenerated)
        if (distinct.emplace(state->hash, state).second) merged.push_back(state);
    }
    report += fmt::format("Total UniqStates: {}\n", merged.size());
    keep(shared, merged, report);
    checkSolution(shared, merged);
  }

  void keep(const BoardShared& shared, const BoardStates& states, const std::string& report) const {
    if (!keepResult) return;
    // The report goes along as it stands at this moment, and HashTestMono logs it later as the
    // summary.
    BoardSateGenerationResult result{shared, *states.front(), {}, report};
    // Copies still carry their parent pointers, but these are no declared field and do not reach
    // the text.
    for (const BoardState* state : states) result.states.push_back(*state);
    Vesko::Files::WriteWhole(LatestResult(), WriteResult(result));
  }

  void checkSolution(const BoardShared& shared, const BoardStates& states) const {
    if (!searchSolution) return;
    Vesko::Watch::StartWatch();
    Vesko::Log::Info("[Solver] Searching for solution...");
    if (const auto solution = BoardSolutionChecker::SearchInParallel(shared, states, processors() + 1)) {
      BoardStateListVisualizerMono::Show("Solution", shared, {solution->LastState()});
      Vesko::Log::Info("[Solver] Solution found!");
    } else {
      Vesko::Log::Info("[Solver] No solution found.");
    }
    Vesko::Watch::StopWatch("[Solver] Solution Search");
  }
};
VES_FIELDS(StateGeneratorTestMono, level, generate, generatorType, maxDepth, searchSolution, visualize, keepResult,
           visitedMegabytes)

// Goes one slide deeper each frame, until some snake can go home.
class SolutionFinderTestMono : public Vesko::BehaviourOf<SolutionFinderTestMono> {
 public:
  LevelSnapshot level;
  int maxDepth = 0;
  int visitedMegabytes = BoardStateGenerator::kVisitedMegabytes;

  void Start() override { StartRoutine(SearchForASolution(this)); }

 private:
  // The routine keeps a plain pointer, so the behaviour has to live as long as it runs. The level
  // is read once at the start, while maxDepth is read anew for each depth.
  static Vesko::Routine SearchForASolution(SolutionFinderTestMono* self) {
    const auto [shared, start] = self->level.CreateBoardData();
    BFSWithStepsBoardStateGenerator walk(shared, start, self->visitedMegabytes);
    for (int depth = 0; depth < self->maxDepth; ++depth) {
      // The starting board is in the list from the beginning, so the first search covers it
      // together with the boards of the first step.
      walk.Step();
      if (auto solution = BoardSolutionChecker::SearchInParallel(shared, walk.uniqStatesGenerated, processors())) {
        // The solution holds copies, so the drawing outlasts the walk, which ends with the
        // routine.
        BoardStateListVisualizerMono::Show("Solution", shared, std::move(solution->states));
        Vesko::Log::Info("[Solver] Solution found!");
        co_return;
      }
      Vesko::Log::Info("[Solver] No solution found at depth {}.", depth);
      // Boards without a solution need no second look; the next search gets just what the next
      // step adds. The list holds pointers, so the parents stay with the walk for the chain of a
      // later solution.
      walk.uniqStatesGenerated.clear();
      // Hands the frame back, so a long search is spread over several frames.
      co_await Vesko::Frame();
    }
  }
};
VES_FIELDS(SolutionFinderTestMono, level, maxDepth, visitedMegabytes)

// Tells how many boards share a hash, and shows them group by group.
class HashTestMono : public Vesko::BehaviourOf<HashTestMono> {
 public:
  void Awake() override {
    const auto text = Vesko::Files::Read(LatestResult());
    // Without a file this is no error: it logs a hint and leaves the scene empty.
    if (!text) return Vesko::Log::Info("[Solver] No walk has left anything: the scene solver makes one.");
    const BoardSateGenerationResult result = ReadResult(*text, LatestResult().string());
    Vesko::Log::Info("{}", result.resultSummary);
    const ZobristHashing hashing(result.shared);
    std::map<std::int64_t, std::vector<BoardState>> groups;
    // The hash is computed anew from the positions instead of taken from the file, so the groups
    // show what the hashing itself does. The map sorts them by hash.
    for (const BoardState& state : result.states) groups[hashing.ComputeHash(state)].push_back(state);

    Vesko::Transform& parent = Vesko::GameObject::Create("Groups").transform;
    int row = 0;
    for (auto& [hash, states] : groups) {
      const std::string name = fmt::format("Group: {}: {}", row, hash);
      // The boards are moved away but the entries of the map stay, so groups.size() is still right
      // below. Rows lie a board and one cell apart: at a height of 5 they start at 0, -6 and -12.
      BoardStateListVisualizerMono::Show(name, result.shared, std::move(states), &parent)
          .transform.SetLocalPosition({0, -row * (result.shared.size.y + 1), 0});
      ++row;
    }
    // Boards beyond the first of each group are the duplicates: 3 boards with 2 different hashes
    // give 1.
    Vesko::Log::Info("[Solver] Total states: {}, Unique hashes: {}, Duplicate hashes: {}", result.states.size(),
                     groups.size(), result.states.size() - groups.size());
  }
};
VES_FIELDS(HashTestMono)

VES_BEHAVIOURS(StateGeneratorTestMono, SolutionFinderTestMono, HashTestMono)

}  // namespace Game::SolverOptimized
