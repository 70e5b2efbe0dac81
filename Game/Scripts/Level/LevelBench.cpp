/*
 * Measures the time and the allocations of a frame, with its draw list, on crowded levels. Each
 * benchmark builds its level, presses something if it needs to, and hands Measure a function that
 * plays one frame. The variants share one layout of thirty snakes, so their numbers can be
 * compared: quiet or dragged, plain or of many kinds, with or without events. One more level is
 * full of things and has a hose dragged through it.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "app/App.h"
#include "engine/graphics/MeshRenderer.h"
#include "tests/AllEvents.h"
#include "tests/Allocations.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Whoever adds a kind adds it here.
const std::vector<std::string> kKinds = {
    R"(, "frozen": 9)",
    R"(, "hidden": 9)",
    R"(, "headOnly": true)",
    R"(, "dirty": true)",
    R"(, "masked": true)",
    R"(, "bonus": 20)",
    R"(, "bomb": 3000)",
    R"(, "firework": true)",
    R"(, "straight": true)",
    "",  // an ordinary one
    R"(, "worker": [1])",
    R"(, "scissors": true)",
    R"(, "rope": 99)",
    R"(, "stacked": ["Red"])",
    R"(, "matryoshka": ["Red"])",
    R"(, "hollow": [1])",
    R"(, "royal": true)",
    R"(, "key": "k")",
    R"(, "lock": "k")",
    R"(, "turret": 1)",
};

// Thirty snakes of three cells, in three rows of ten, and a free lane round them. Those of the last column are ordinary
// ones: the first of them is dragged.
std::string FullLevel(const std::vector<std::string>& kinds = {""}) {
  // The board has 11 columns and 12 rows. Snakes start in rows 1, 4 and 7 and reach up two cells,
  // which leaves row 0, column 10 and the rows from 10 up free of them.
  std::string snakes, board = "\"R.N..N..WW.\"";
  for (int row = 1; row < 12; ++row) board += ", \"...........\"";
  for (int i = 0; i < 30; ++i) {
    const bool isOrdinary = i % 10 == 9;
    // Taking off i / 10 leaves out the ordinary snakes of the last column, so no kind is skipped:
    // snake 8 gets kind 8 and snake 10 gets kind 9. That makes 27 places, so a list of more than
    // 27 kinds would not fit in.
    const std::string& kind = kinds[static_cast<std::size_t>(i - i / 10) % kinds.size()];
    snakes += fmt::format(R"({}{{"id": "s{}", "type": "Red", "body": "{},{} UU"{}}})", i ? ", " : "", i, i % 10,
                          i / 10 * 3 + 1, isOrdinary ? "" : kind);
  }
  // Doubled braces come out as single ones in the JSON.
  return fmt::format(R"({{ "name": "Full", "time": 9000, "difficulty": "Easy", "board": [{}],
    "legend": {{ "R": {{"hole": "Red"}}, "W": {{"bucket": true}}, "N": {{"ribbon": true}} }}, "snakes": [{}] }})",
                     board, snakes);
}

// Crates, walls and dust everywhere, and a lane for a hose.
constexpr auto kFullOfThings = R"({ "name": "Things", "time": 9000, "difficulty": "Easy",
  "board": ["R.SSSSSSSS", "..WWWWWWWW", "..SSSSSSSS", "..........", "..........", "..........", "V.........", "##########"],
  "over": [["..........", "..........", "..........", "CDCDCDCDCD", "DCDCDCDCDC", "MMMMMMMMMM", "..........", ".........."]],
  "legend": { "R": {"hole": "Red"}, "S": {"stone": 1}, "W": {"wall": "Red"}, "C": {"crate": 1}, "D": {"crate": 1},
              "M": {"smoke": true}, "V": {"vacuum": true} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,5 U"}, {"id": "b", "type": "Red", "body": "1,5 U"} ] })";

void Measure(benchmark::State& state, LevelRun& run, const auto& frame) {
  // The first second or so of frames is played unmeasured, so that the work of starting a level
  // does not count.
  run.Frames(60);
  const std::size_t before = AllocationCount();
  int frames = 0;
  for (auto _ : state) {
    frame(frames++);
    benchmark::DoNotOptimize(SceneRenderer::BuildDrawList());
  }
  // An average for each measured frame, in which the draw list is included.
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
  // Snake 9 is the ordinary one of the lowest row, and its head is at 9,1.
  run.Press({9, 1});
  // The target changes sides every 60 frames: frames 0 to 59 pull to 0,0, frames 60 to 119 to
  // 10,0. So the snake keeps moving along the free row.
  Measure(state, run, [&](int frame) { run.Hold(frame / 60 % 2 ? Vec2i(10, 0) : Vec2i(0, 0)); });
}
BENCHMARK(FrameWith30SnakesAndOneDragged);

void QuietFrameWith30SnakesOfAllKinds(benchmark::State& state) {
  LevelRun run(FullLevel(kKinds));
  Measure(state, run, [&](int) { run.Frames(1); });
}
BENCHMARK(QuietFrameWith30SnakesOfAllKinds);

void FrameWith30SnakesOfAllKindsAndOneDragged(benchmark::State& state) {
  LevelRun run(FullLevel(kKinds));
  // The last column stays ordinary with this list too, so the same snake can be dragged.
  run.Press({9, 1});
  Measure(state, run, [&](int frame) { run.Hold(frame / 60 % 2 ? Vec2i(10, 0) : Vec2i(0, 0)); });
}
BENCHMARK(FrameWith30SnakesOfAllKindsAndOneDragged);

// Differs from the plain dragged benchmark by the joined events alone, so the gap between the two
// is what they cost.
void FrameWith30SnakesAndAllEvents(benchmark::State& state) {
  JoinAllEvents();
  LevelRun run(FullLevel());
  run.Press({9, 1});
  Measure(state, run, [&](int frame) { run.Hold(frame / 60 % 2 ? Vec2i(10, 0) : Vec2i(0, 0)); });
}
BENCHMARK(FrameWith30SnakesAndAllEvents);

void FrameWithManyThingsAndAHoseHeld(benchmark::State& state) {
  LevelRun run(kFullOfThings);
  // The vacuum stands at 0,1, and row 1 is the free lane between the walls below and the smoke
  // above.
  run.Press({0, 1});
  Measure(state, run, [&](int frame) { run.Hold({frame / 60 % 2 ? 9 : 1, 1}); });
}
BENCHMARK(FrameWithManyThingsAndAHoseHeld);

}  // namespace
}  // namespace Game
