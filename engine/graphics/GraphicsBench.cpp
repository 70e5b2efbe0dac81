/*
 * Measures how long the scene renderer takes for 300 meshes: once for the list of what to draw,
 * with some things moved each time, and once for whole pictures of a board at rest.
 */
#include <benchmark/benchmark.h>

#include "engine/GameObject.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/MeshShapes.h"
#include "engine/platform/Platform.h"

using namespace Vesko;

namespace {

// A board of 300 things of few kinds, all in view.
struct Board {
  explicit Board(Platform::Display display) {
    Platform::Open({.display = display});
    auto& camera = GameObject::Create("Camera", &root.transform).Add<Camera>();
    camera.transform().SetPose({7, 40, -12}, FromEuler({64, 0, 0}));
    camera.fieldOfView = 30;
    const std::shared_ptr<Mesh> meshes[] = {std::make_shared<Mesh>(MeshShapes::RoundedBox(Vec3(0.9f), 0.1f, 2)),
                                            std::make_shared<Mesh>(MeshShapes::Torus(0.3f, 0.1f, 24, 8))};
    std::vector<std::shared_ptr<Material>> materials(12);
    for (auto& one : materials) one = std::make_shared<Material>();
    // Twelve is even, so each material meets just one of the two meshes: 12 pairs with 25 things
    // each, in 20 rows of 15.
    for (int i = 0; i < 300; ++i) {
      auto& thing = GameObject::Create("thing", &root.transform).Add<MeshRenderer>();
      thing.mesh = meshes[i % 2];
      thing.material = materials[static_cast<std::size_t>(i % 12)];
      thing.transform().SetPosition({i % 15, 0, i / 15});
      things.push_back(&thing);
    }
  }
  // Takes down the scene first and the platform last, the other way round than it was built.
  ~Board() {
    root.Destroy();
    SceneRenderer::Close();
    CloseBatches();
    Platform::Close();
  }
  void Move() {  // as many as a dragged snake has parts
    // Each call counts on by 12, so a thing's height changes every time: the first one goes 1, 4,
    // 7 and back to 1.
    for (std::size_t i = 0; i < 12; ++i)
      things[i]->transform().SetLocalPosition({i, static_cast<float>(++moves % 9), 0});
  }

  GameObject& root = GameObject::Create("board");
  std::vector<MeshRenderer*> things;
  int moves = 0;
};

void DrawListOf300Meshes(benchmark::State& state) {
  Board board(Platform::Display::None);
  for (auto _ : state) {
    board.Move();
    // Keeps the compiler from dropping a list that nobody reads.
    benchmark::DoNotOptimize(SceneRenderer::BuildDrawList());
  }
}
BENCHMARK(DrawListOf300Meshes)->Unit(benchmark::kMicrosecond);

void Picture540x960Of300Meshes(benchmark::State& state) {
  Board board(Platform::Display::Offscreen);
  for (auto _ : state) {
    SceneRenderer::Draw();
    Platform::Present();
  }
}
BENCHMARK(Picture540x960Of300Meshes)->Unit(benchmark::kMillisecond);

}  // namespace
