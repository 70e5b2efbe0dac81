/*
 * Times one menu frame at a sixtieth of a second, once in each of two run modes.
 */
#include <benchmark/benchmark.h>

#include "app/App.h"
#include "engine/FrameLoop.h"
#include "engine/RunMode.h"

using namespace Vesko;

namespace {

// What recording costs is the difference between the two.
void MenuFrame(benchmark::State& state, RunMode mode) {
  runMode = mode;
  Game::App::Enter("MainMenu");
  // Sixty steps, one second of game time, pass before the measuring starts.
  for (int i = 0; i < 60; ++i) FrameLoop::Step(1.0f / 60);
  for (auto _ : state) FrameLoop::Step(1.0f / 60);
  Game::App::Reset();
  runMode = RunMode::Device;
}
BENCHMARK_CAPTURE(MenuFrame, plain, RunMode::Device);
BENCHMARK_CAPTURE(MenuFrame, recorded, RunMode::Development);

}  // namespace
