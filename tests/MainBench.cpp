#include <benchmark/benchmark.h>

#include "engine/Engine.h"

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
  Vesko::StartEngine();
  benchmark::RunSpecifiedBenchmarks();
  Vesko::StopEngine();
  return 0;
}
