/*
 * Times GetGridPath from corner to corner of a 20 by 20 board, once round walls and once without;
 * the path vector is reused from round to round.
 */
#include "core/grid/AStar.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Vesko;

// Across a 20 by 20 board, round staggered walls.
void AStarAcrossBoard(benchmark::State& state) {
  BlockedGrid grid({20, 20});
  // Columns 3, 11 and 19 leave rows 16 to 19 open, columns 7 and 15 leave rows 0 to 3.
  for (int x = 3; x < 20; x += 4)
    for (int y = 0; y < 16; ++y) grid.Set({x, x % 8 == 3 ? y : 19 - y}, true);
  std::vector<Vec2i> path;
  for (auto _ : state) AStar::GetGridPath({0, 0}, {19, 19}, grid, path);
  if (path.empty()) state.SkipWithError("no way");
}
BENCHMARK(AStarAcrossBoard);

void AStarOpenBoard(benchmark::State& state) {
  const BlockedGrid grid({20, 20});
  std::vector<Vec2i> path;
  for (auto _ : state) AStar::GetGridPath({0, 0}, {19, 19}, grid, path);
}
BENCHMARK(AStarOpenBoard);

}  // namespace
