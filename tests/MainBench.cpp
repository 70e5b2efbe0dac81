/*
 * Runs the benchmarks within a started game, whose data folder is set before the start and removed
 * after the engine has stopped, while the replaced operator new counts allocations for
 * AllocationCount to report.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "app/App.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "tests/Allocations.h"

namespace {
std::size_t allocations = 0;
}

std::size_t AllocationCount() {
  return allocations;
}

// The default new[] calls this one, so arrays are counted too.
void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
  const auto folder = std::filesystem::temp_directory_path() / "tovrifen-bench";  // never the player's own data
  Vesko::Files::SetDataFolder(folder);
  Vesko::Log::SetPrinting(false);
  Game::App::Start();
  benchmark::RunSpecifiedBenchmarks();
  Vesko::StopEngine();
  std::filesystem::remove_all(folder);
  return 0;
}
