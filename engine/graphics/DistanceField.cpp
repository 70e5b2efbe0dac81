#include "engine/graphics/DistanceField.h"

#include <algorithm>

namespace Vesko {

DistanceField::DistanceField(std::vector<std::uint8_t> shape, Vec2i pixels, int pixelReach)
    : picture(std::move(shape)),
      distances(picture.size(), static_cast<float>(pixelReach)),
      size(pixels),
      reach(pixelReach) {}

bool DistanceField::isInside(Vec2i pixel) const {
  for (int y = pixel.y - 1; y <= pixel.y + 1; ++y)
    for (int x = pixel.x - 1; x <= pixel.x + 1; ++x)
      if (x < 0 || y < 0 || x >= size.x || y >= size.y || picture[indexOf(x, y)] < 255) return false;
  return true;
}

void DistanceField::AddLine(Vec2 from, Vec2 to) {
  if (isInside(Vec2i((from + to) * 0.5f))) return;
  const Vec2 way = to - from;
  const float squared = std::max(glm::dot(way, way), 1e-6f);
  const Vec2i min = glm::max(Vec2i(glm::min(from, to)) - reach, Vec2i(0));
  const Vec2i max = glm::min(Vec2i(glm::max(from, to)) + reach, size - 1);
  for (int y = min.y; y <= max.y; ++y)
    for (int x = min.x; x <= max.x; ++x) {
      const Vec2 at = Vec2(x, y) + 0.5f - from;
      float& nearest = distances[indexOf(x, y)];
      nearest = std::min(nearest, glm::length(at - way * Clamp01(glm::dot(at, way) / squared)));
    }
}

std::vector<std::uint8_t> DistanceField::Pixels() const {
  std::vector<std::uint8_t> pixels(distances.size());
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const float inwards = picture[i] >= 128 ? distances[i] : -distances[i];
    pixels[i] = static_cast<std::uint8_t>(std::min(128 + inwards / static_cast<float>(reach) * 128, 255.0f));
  }
  return pixels;
}

}  // namespace Vesko
