#include "engine/graphics/MeshShapes.h"

#include <gtest/gtest.h>

using namespace Vesko;

namespace {

TEST(MeshShapes, TrianglesShowTheirOutsideAndAgreeWithTheirNormals) {
  const std::vector<Vec3> bend = MeshShapes::Smooth(std::vector<Vec3>{{0, 0, 0}, {2, 0, 0}, {2, 0, 2}});
  const auto thin = [](float, float, float) { return 0.3f; };
  const Vec2 cup[] = {{0.3f, 0}, {0.5f, 1}};
  Mesh ribbon;
  MeshShapes::LayRibbon(ribbon, bend, 0.3f, 0);
  const std::pair<const char*, Mesh> shapes[] = {
      {"box", MeshShapes::RoundedBox({2, 1, 3}, 0.2f)},
      {"sphere", MeshShapes::Sphere(1)},
      {"torus", MeshShapes::Torus(1, 0.3f)},
      {"lathe", MeshShapes::Lathe(cup)},
      {"tube", MeshShapes::Tube(bend, thin)},
      {"cushion", MeshShapes::Tube(bend, thin, {.squareness = 4})},
      {"quad", MeshShapes::Quad({1, 1})},
      {"dome", MeshShapes::Dome(12, 4)},
      {"tile", MeshShapes::Tile(1, 0.1f)},
      {"ribbon", ribbon},
      {"hole tile", MeshShapes::HoleTile(1, 0.36f)},
  };
  for (const auto& [name, mesh] : shapes) {
    int wrong = 0;
    for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
      const MeshVertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]],
                       &c = mesh.vertices[mesh.indices[i + 2]];
      const Vec3 face = glm::cross(b.position - a.position, c.position - a.position);
      wrong += glm::length(face) > 1e-5f && glm::dot(face, a.normal + b.normal + c.normal) <= 0;
    }
    EXPECT_GT(mesh.indices.size(), 0u) << name;
    EXPECT_EQ(wrong, 0) << name << " of " << mesh.indices.size() / 3;
  }
}

}  // namespace
