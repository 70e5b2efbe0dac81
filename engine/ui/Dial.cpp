/*
 * Draws the ring as a strip around the centre. Each spoke adds four vertices from the outer rim to
 * the inner one, and three quads join it to the spoke before: a fading edge, the solid band and
 * another fading edge.
 */
#include "engine/ui/Dial.h"

#include "engine/graphics/Batch2D.h"

namespace Vesko {

VES_BEHAVIOURS(Dial)

void Dial::Draw(Batch2D& batch, Color) {
  constexpr float kStep = glm::two_pi<float>() / 72, kSoftEdge = 1.5f;
  const Rect area = rect().LocalRect();
  const float radius = std::min(area.Size().x, area.Size().y) * 0.5f, end = Clamp01(fillAmount) * glm::two_pi<float>();
  if (end <= 0) return;
  // The same colour without alpha, so that the edges fade without changing their hue.
  const Color clear{color.r, color.g, color.b, 0};
  const std::pair<float, Color> rims[] = {
      {radius, clear}, {radius - kSoftEdge, color}, {radius - width + kSoftEdge, color}, {radius - width, clear}};

  std::vector<Batch2D::Vertex> vertices;
  std::vector<std::uint32_t> triangles;
  const auto addSpoke = [&](float angle) {
    // Sine for x and cosine for y: angle 0 points up, and a quarter turn points right.
    const Vec2 outwards(std::sin(angle), std::cos(angle));
    for (const auto& [distance, shade] : rims)
      vertices.push_back({Vec3(area.Center() + outwards * distance, 0), Vec2(0), shade});
  };
  addSpoke(0);
  for (float angle = 0; angle < end;) {
    // Steps are 5 degrees, the last one shorter: a fill of 0.26 ends at 93.6 degrees, after 18
    // whole steps and one of 3.6.
    angle = std::min(angle + kStep, end);
    const auto before = static_cast<std::uint32_t>(vertices.size()) - 4;
    addSpoke(angle);
    for (std::uint32_t at = before; at < before + 3; ++at)
      triangles.insert(triangles.end(), {at, at + 4, at + 1, at + 1, at + 4, at + 5});
  }
  batch.Draw(vertices, triangles);
}

}  // namespace Vesko
