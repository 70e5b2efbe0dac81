/*
 * Times the rebuild of a tube whose path is laid once, as a wave of 71 points. After the first
 * pass the pattern of triangles stays the same, so mostly the writing of vertices is measured.
 */
#include <benchmark/benchmark.h>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "engine/GameObject.h"

using namespace Vesko;
using namespace Game;

namespace {

// A snake of eight cells that is dragged: its body is rebuilt in every frame.
void BodyTubeOfEightCells(benchmark::State& state) {
  GameObject& object = GameObject::Create("Body");
  MeshRenderer& renderer = object.Add<MeshRenderer>();
  auto& tube = object.Add<TovriLineRenderer3D>();
  tube.meshRenderer = renderer;
  // The path stands still, so without this the later passes would end at the check for changes.
  tube.forceUpdateEveryFrame = true;
  tube.tovriPipeMeshSettings.nVertexPerLoop = 19;
  tube.tovriPipeMeshSettings.lineRadiusCurve = {{0, 0.5f}, {0.2f, 1, Ease::SmoothStop2}, {1, 0.9f}};
  for (int i = 0; i <= 70; ++i) {
    const float along = static_cast<float>(i) * 0.1f;
    tube.tovriPathData.positions.push_back({along, 0, std::sin(along)});
  }
  for (auto _ : state) {
    tube.UpdateMesh();
    benchmark::DoNotOptimize(renderer.mesh->vertices.data());
  }
  object.Destroy();
}
BENCHMARK(BodyTubeOfEightCells);

}  // namespace
