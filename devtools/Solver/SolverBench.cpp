/*
 * Measures how many boards the stepwise breadth-first walk finds in a second, with one walk and
 * with eight at once. Each task has a generator of its own and shares just the constant board and
 * start.
 */
#include <benchmark/benchmark.h>

#include <future>

#include "devtools/Solver/StateGenerators.h"

namespace Game::SolverOptimized {
namespace {

// Boards found in a second, by as many walks side by side as the argument says.
void Solver_States(benchmark::State& run) {
  const LevelSnapshot level{{7, 8},
                            {{"A", true, true, {{0, 0}, {0, 1}, {0, 2}}},
                             {"B", true, true, {{2, 0}, {2, 1}, {2, 2}, {2, 3}}},
                             {"C", true, true, {{5, 5}, {4, 5}, {3, 5}}}},
                            {}};
  const auto [board, start] = level.CreateBoardData();
  std::size_t found = 0;
  const auto walk = [&board = board, &start = start] {
    // The level must have at least this many boards within reach, or the loop would not end. A
    // step may overshoot, so the real size is returned.
    BFSWithStepsBoardStateGenerator steps(board, start, 64);
    while (steps.uniqStatesGenerated.size() < 100'000) steps.Step();
    return steps.uniqStatesGenerated.size();
  };
  for (auto _ : run) {
    std::vector<std::future<std::size_t>> walks;
    for (int i = 0; i < run.range(0); ++i) walks.push_back(std::async(std::launch::async, walk));
    for (auto& one : walks) found += one.get();
  }
  run.counters["states"] = benchmark::Counter(static_cast<double>(found), benchmark::Counter::kIsRate);
}
// The work happens on other threads while this one waits, so the rate has to rest on real time.
BENCHMARK(Solver_States)->Arg(1)->Arg(8)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Game::SolverOptimized
