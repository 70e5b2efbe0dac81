/*
 * Measures how long it takes to bind a fresh copy of a 50-part template to entities, with cloning
 * and clean-up done while the clock is stopped.
 */
#include <benchmark/benchmark.h>

#include "ecs_bridge/GameObjectEntity.h"
#include "engine/FrameLoop.h"

namespace {

using namespace Vesko;

struct BenchPartComp {
  int number = 0;
  Vec3 place{0};
};
VES_FIELDS(BenchPartComp, number, place)
VES_COMPONENTS(BenchPartComp)

// A template of 50 linked objects becomes entities; without copying it, and without destroying what was made.
void BindFiftyObjects(benchmark::State& state) {
  GameObject& awake = GameObject::Create("Bench");
  GameObject& root = CloneAsleep(awake);
  awake.Destroy();
  for (int i = 0; i < 50; ++i)
    GameObject::Create("Part", &root.transform).Add<GameObjectEntity>().Add<BenchPartComp>({i, {}});
  // One world serves all iterations: archetypes stay once made, so only the first iteration can
  // pay for creating them.
  World world;
  for (auto _ : state) {
    state.PauseTiming();
    GameObject& copy = Clone(root);
    state.ResumeTiming();
    BindNewGameObjectsToEntities(world);
    state.PauseTiming();
    copy.Destroy();
    FrameLoop::Step();
    state.ResumeTiming();
  }
  root.Destroy();
  FrameLoop::Step();
}
BENCHMARK(BindFiftyObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
