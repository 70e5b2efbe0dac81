/*
 * Builds samples of the shapes and lets one loop check them all: every mesh must have some width
 * and no face that CountWrongFaces objects to. A new shape needs just one more row in the table.
 */
#include "engine/graphics/MeshShapes.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "tests/MeshFaces.h"

using namespace Vesko;

namespace {

TEST(MeshShapes, TrianglesShowTheirOutsideAndAgreeWithTheirNormals) {
  const std::vector<Vec3> bend = MeshShapes::Smooth(std::vector<Vec3>{{0, 0, 0}, {2, 0, 0}, {2, 0, 2}});
  const auto thin = [](float, float, float) { return 0.3f; };
  const Vec2 cup[] = {{0.3f, 0}, {0.5f, 1}};
  const Vec2 arrow[] = {{-1, -0.5f}, {0, 1}, {1, -0.5f}};
  Mesh ribbon;
  MeshShapes::LayRibbon(ribbon, bend, 0.8f, 0);  // wider than the bend
  // Some rows take the special cases: the post runs along y, which is also the default up of a
  // tube; the ring ends at its first corner and so is closed; the two plates go round the same
  // arrow in opposite directions.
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
      {"cord", MeshShapes::Cord(bend, 0.1f)},
      {"post", MeshShapes::Cord(std::vector<Vec3>{{0, 0, 0}, {0, 1, 0}}, 0.1f)},
      {"ring", MeshShapes::Cord(std::vector<Vec3>{{0, 0, 0}, {1, 0, 0}, {1, 0, 1}, {0, 0, 1}, {0, 0, 0}}, 0.1f)},
      {"chain", MeshShapes::Chain(bend, 0.3f, 0.05f)},
      {"plate", MeshShapes::Plate(arrow, 0.2f, 0.05f, 0.1f)},
      {"plate the other way", MeshShapes::Plate(std::vector<Vec2>(std::rbegin(arrow), std::rend(arrow)), 0.2f, 0.05f)},
  };
  for (const auto& [name, mesh] : shapes) {
    const auto isOut = [](const MeshVertex& vertex) { return vertex.position.x != 0; };
    // A mesh without vertices has no faces to count as wrong, so it must fail here.
    EXPECT_TRUE(std::ranges::any_of(mesh.vertices, isOut)) << name << " has no width";
    EXPECT_EQ(CountWrongFaces(mesh), 0) << name << " of " << mesh.indices.size() / 3;
  }
}

}  // namespace
