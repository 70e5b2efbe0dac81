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

// Every peak loses that part of its height, and vanishes if it rises less above what joins it to others: the lowered
// field grows again as far as it can spread below the old one. What is out of reach is no peak but the outside:
// lowered, it would show as a faint box around small letters.
void DistanceField::lowerPeaks(std::vector<float>& outwards, float part) const {
  const std::vector<float> old = outwards;
  for (float& one : outwards)
    if (one < static_cast<float>(reach)) one -= std::max(one, 0.0f) * part;
  const auto width = static_cast<std::ptrdiff_t>(size.x), count = static_cast<std::ptrdiff_t>(old.size());
  for (bool isChanged = true; isChanged;) {
    isChanged = false;
    for (const std::ptrdiff_t way : {1, -1})  // from the first pixel to the last, and back
      for (std::ptrdiff_t step = 0; step < count; ++step) {
        const std::ptrdiff_t at = way > 0 ? step : count - 1 - step;
        float highest = outwards[static_cast<std::size_t>(at)];
        for (const std::ptrdiff_t next : {at - way, at - way * width})
          if (next >= 0 && next < count) highest = std::max(highest, outwards[static_cast<std::size_t>(next)]);
        highest = std::min(highest, old[static_cast<std::size_t>(at)]);
        isChanged |= highest > outwards[static_cast<std::size_t>(at)];
        outwards[static_cast<std::size_t>(at)] = highest;
      }
  }
}

std::vector<std::uint8_t> DistanceField::Pixels(float closingPart) const {
  std::vector<float> outwards(distances);
  for (std::size_t i = 0; i < outwards.size(); ++i)
    if (picture[i] >= 128) outwards[i] = -outwards[i];
  if (closingPart > 0) lowerPeaks(outwards, closingPart);
  std::vector<std::uint8_t> pixels(outwards.size());
  for (std::size_t i = 0; i < pixels.size(); ++i)
    pixels[i] = static_cast<std::uint8_t>(std::clamp(128 - outwards[i] / static_cast<float>(reach) * 128, 0.f, 255.f));
  return pixels;
}

}  // namespace Vesko
