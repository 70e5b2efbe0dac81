/*
 * Measures a frame with 100 animated heads among 500 objects, the rest standing by without
 * children or animator. Making and destroying them lies outside the timed loop, which steps the
 * whole frame loop and so counts more than the animators.
 */
#include "engine/Animator.h"

#include <benchmark/benchmark.h>

#include "engine/AnimationController.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"

using namespace Vesko;

namespace {

// Like the head of a snake: the whole breathes, the eyes turn, the lids come and go.
constexpr const char* kHead = R"({ "states": { "Idle": { "seconds": 2.4, "loop": true, "keys": {
  "": { "scale": [[0, 1], [1.2, [1.03, 1, 1.03], "SmoothStart2Stop2"], [2.4, 1, "SmoothStart2Stop2"]] },
  "Eyes": { "+position": [[0, 0], [1, [0, 0.02, 0]], [2.4, 0]], "rotation": [[0, 0], [1, [0, 20, 0]], [2.4, 0]] },
  "Eyes/Lids": { "active": [[0, false], [2.2, true], [2.3, false]], "scale": [[0, 1], [2.4, 1]] } } } } })";

void Frame100Animators(benchmark::State& state) {
  EnterAnimationController("bench head", ReadAnimationController(kHead, "bench head"));
  GameObject& root = GameObject::Create("heads");
  for (int i = 0; i < 500; ++i) {
    GameObject& object = GameObject::Create("head", &root.transform);
    if (i >= 100) continue;
    GameObject::Create("Lids", &GameObject::Create("Eyes", &object.transform).transform);
    Animator& animator = object.Add<Animator>();
    animator.controller = "bench head";
    // State 0 is the one that plays, here Idle. The starts lie 0.01 of its 2.4 seconds apart, so
    // the heads are at different places between their keys.
    animator.Play(0, 0, static_cast<float>(i) * 0.01f);
  }
  for (auto _ : state) FrameLoop::Step(1 / 60.0f);
  root.Destroy();
  FrameLoop::Step();
}
BENCHMARK(Frame100Animators)->Unit(benchmark::kMicrosecond);

}  // namespace
