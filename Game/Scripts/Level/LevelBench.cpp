#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "app/App.h"
#include "engine/graphics/MeshRenderer.h"
#include "tests/Allocations.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Thirty snakes of three cells, in three rows of ten, and a free lane round them.
std::string FullLevel() {
  std::string snakes, board = "\"R..........\"";
  for (int row = 1; row < 12; ++row) board += ", \"...........\"";
  for (int i = 0; i < 30; ++i)
    snakes += fmt::format(R"({}{{"id": "s{}", "type": "Red", "body": "{},{} UU"}})", i ? ", " : "", i, i % 10,
                          i / 10 * 3 + 1);
  return fmt::format(R"({{ "name": "Full", "time": 9000, "difficulty": "Easy", "board": [{}],
    "legend": {{ "R": {{"hole": "Red"}} }}, "snakes": [{}] }})",
                     board, snakes);
}

void Measure(benchmark::State& state, LevelRun& run, const auto& frame) {
  run.Frames(60);
  const std::size_t before = AllocationCount();
  int frames = 0;
  for (auto _ : state) {
    frame(frames++);
    benchmark::DoNotOptimize(SceneRenderer::BuildDrawList());
  }
  state.counters["allocations"] = static_cast<double>(AllocationCount() - before) / frames;
  App::Reset();
}

void QuietFrameWith30Snakes(benchmark::State& state) {
  LevelRun run(FullLevel());
  Measure(state, run, [&](int) { run.Frames(1); });
}
BENCHMARK(QuietFrameWith30Snakes);

void FrameWith30SnakesAndOneDragged(benchmark::State& state) {
  LevelRun run(FullLevel());
  run.Press({9, 1});
  Measure(state, run, [&](int frame) { run.Hold(frame / 60 % 2 ? Vec2i(10, 0) : Vec2i(0, 0)); });
}
BENCHMARK(FrameWith30SnakesAndOneDragged);

}  // namespace
}  // namespace Game
