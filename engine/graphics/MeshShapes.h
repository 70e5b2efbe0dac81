#pragma once
#include <functional>
#include <span>

#include "engine/graphics/Mesh.h"

// The forms that felt and wool things are made of.
namespace Vesko::MeshShapes {

Mesh RoundedBox(Vec3 size, float radius, int segments = 5);
// Turned round the y axis: x of the profile is the radius. Going up the profile shows its outside.
Mesh Lathe(std::span<const Vec2> profile, int segments = 40);
Mesh Sphere(float radius, int around = 32, int rows = 20);  // its poles lie on y
Mesh Dome(int around, int rows);                            // the upper half of a sphere of radius 1
Mesh Torus(float ringRadius, float tubeRadius, int around = 48, int across = 16, float flatness = 1);  // lies flat

struct TubeOptions {
  int segments = 20;
  Vec3 up{0, 1, 0};
  Vec2 scale{1};         // of the cross section, sidewards and upwards
  float squareness = 2;  // 2 is round; 4 a cushion
};
// Along points. `radius` gets the part of the way (0..1), the distance from its start, and the whole length.
using TubeRadius = std::function<float(float part, float distance, float length)>;
Mesh Tube(std::span<const Vec3> points, const TubeRadius& radius, const TubeOptions& = {});

// A thread, a wire, a handle: a tube of one width with round ends. It is closed when it ends where it begins.
Mesh Cord(std::span<const Vec3> corners, float radius, float bend = 0.5f);
// Links along a line, each turned a quarter against the one before.
Mesh Chain(std::span<const Vec3> corners, float linkLength, float thickness, float bend = 0.5f);
// A flat piece with soft edges, round the origin, from where its whole outline must be seen: a star, an arrow, a cross.
Mesh Plate(std::span<const Vec2> outline, float thickness, float bevel, float bend = 0);

void LayRibbon(Mesh&, std::span<const Vec3> points, float halfWidth, float height);  // flat, for a shade below a body
Mesh Quad(Vec2 halfSize, float height = 0);                                          // flat; uv from -1 to 1
// Only what can be seen from above, with a bevelled edge; its top is at 0.
Mesh Tile(float width, float bevel);

// A line with round corners, in even steps.
std::vector<Vec3> Smooth(std::span<const Vec3> corners, float radius = 0.5f, float step = 0.045f);

}  // namespace Vesko::MeshShapes
