#pragma once
#include <cstdint>
#include <vector>

#include "engine/Math.h"

namespace Vesko {

// Pixels that tell how far they are from the outline of a shape: 128 on it, 255 at `reach` pixels inside and 0 at as
// many outside.
class DistanceField {
 public:
  // `picture` shows the shape as it is painted.
  DistanceField(std::vector<std::uint8_t> picture, Vec2i size, int reach);

  // All lines of the outline, in pixels. Where its parts overlap, lines run inside the shape: they don't count.
  void AddLine(Vec2 from, Vec2 to);
  // When the shape is thickened, gaps close all at once that have shrunk to this part of what they were.
  std::vector<std::uint8_t> Pixels(float closingPart = 0) const;

 private:
  std::size_t indexOf(int x, int y) const { return static_cast<std::size_t>(y * size.x + x); }
  bool isInside(Vec2i pixel) const;
  void lowerPeaks(std::vector<float>& outwards, float part) const;

  std::vector<std::uint8_t> picture;
  std::vector<float> distances;
  Vec2i size;
  int reach;
};

}  // namespace Vesko
