/*
 * Measures two costs of the engine: cloning a tree that was read from JSON text, and a frame in
 * which 500 behaviours update. Both clean up with Destroy and one more step, since Destroy alone
 * only asks for the removal.
 */
#include <benchmark/benchmark.h>

#include "engine/FrameLoop.h"
#include "engine/Templates.h"

using namespace Vesko;

namespace {

class Turning : public BehaviourOf<Turning> {
 public:
  float speed = 1;
  Ref<GameObject> target;
  std::string label;
  void Update() override { transform().SetLocalPosition({speed, 0, 0}); }
};
VES_FIELDS(Turning, speed, target, label)
VES_BEHAVIOURS(Turning)

// A root with 199 nodes below, ten to a branch.
GameObject& makeTemplate() {
  // `@Leaf` gives each branch a reference into its own tree, so cloning includes pointing it at
  // the copied leaf.
  std::string branch = R"({"name": "Branch", "parts": {"Turning": {"target": "@Leaf"}}, "children": [)";
  for (int i = 0; i < 9; ++i)
    branch += R"({"name": "Leaf", "position": [1, 2, 3], "parts": {"Turning": {"speed": 2}}},)";
  branch += "]},";
  std::string text = R"({"name": "Tree", "children": [)";
  for (int i = 0; i < 20; ++i) text += branch;
  return ReadTemplate(text + "]}", "bench");
}

void CloneTemplateOf200(benchmark::State& state) {
  GameObject& tree = makeTemplate();
  for (auto _ : state) {
    GameObject& copy = Clone(tree);
    // Copies are removed off the clock; left alive, they would pile up over the iterations.
    state.PauseTiming();
    copy.Destroy();
    FrameLoop::Step();
    state.ResumeTiming();
  }
  tree.Destroy();
  FrameLoop::Step();
}
BENCHMARK(CloneTemplateOf200)->Unit(benchmark::kMicrosecond);

void FrameOf500Updates(benchmark::State& state) {
  GameObject& root = GameObject::Create("root");
  for (int i = 0; i < 500; ++i) GameObject::Create("object", &root.transform).Add<Turning>();
  for (auto _ : state) FrameLoop::Step();
  root.Destroy();
  FrameLoop::Step();
}
BENCHMARK(FrameOf500Updates)->Unit(benchmark::kMicrosecond);

}  // namespace
