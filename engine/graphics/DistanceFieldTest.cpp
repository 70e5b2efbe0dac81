/*
 * Paints simple shapes, adds their outlines and reads the distances back from the pixels, for
 * overlapping parts and for a closing gap.
 */
#include "engine/graphics/DistanceField.h"

#include <gtest/gtest.h>

namespace Vesko {
namespace {

// A square from 10 to 30, made of two halves that overlap between 18 and 22.
TEST(DistanceField, TellsTheWayToTheOutlineOfAllPartsTogether) {
  constexpr int side = 40;
  std::vector<std::uint8_t> picture(side * side);
  for (int y = 10; y < 30; ++y) std::fill_n(&picture[static_cast<std::size_t>(y * side + 10)], 20, 255);
  DistanceField field(picture, Vec2i(side), 8);
  for (const auto [left, right] : {std::pair(10.0f, 22.0f), {18.0f, 30.0f}}) {
    const Vec2 corners[] = {{left, 10}, {right, 10}, {right, 30}, {left, 30}};
    for (std::size_t i = 0; i < 4; ++i) field.AddLine(corners[i], corners[(i + 1) % 4]);
  }
  const auto pixels = field.Pixels();
  const auto distanceAt = [&](int x, int y) {
    // Eight pixels of reach share 128 levels, so 16 levels are one pixel.
    return (static_cast<float>(pixels[static_cast<std::size_t>(y * side + x)]) - 128) / 16;
  };
  // Pixel 12 has its centre at 12.5, which is 2.5 from the edge at 10.
  EXPECT_NEAR(distanceAt(12, 20), 2.5f, 0.1f);
  EXPECT_NEAR(distanceAt(20, 12), 2.5f, 0.1f);
  // The nearest outer edge is 9.5 away, cut to the reach of 8; the line at 22 would be just 1.5
  // away.
  EXPECT_NEAR(distanceAt(20, 20), 8, 0.1f) << "the lines where the halves overlap don't count";
  EXPECT_NEAR(distanceAt(7, 20), -2.5f, 0.1f);
  EXPECT_NEAR(distanceAt(6, 5), -std::hypot(3.5f, 4.5f), 0.1f);
  EXPECT_EQ(pixels[0], 0);
  EXPECT_EQ(field.Pixels(0.2f)[0], 0) << "nothing closes outside";
}

// Two bars, 12 pixels apart.
TEST(DistanceField, GapsCloseBeforeTheyAreSpecks) {
  constexpr int side = 40;
  std::vector<std::uint8_t> picture(side * side);
  for (const int left : {4, 24})
    for (int y = 0; y < side; ++y) std::fill_n(&picture[static_cast<std::size_t>(y * side + left)], 8, 255);
  DistanceField field(picture, Vec2i(side), 8);
  // Only the long sides: the bars run out of the picture at both ends.
  for (const float x : {4.0f, 12.0f, 24.0f, 32.0f}) field.AddLine({x, 0}, {x, side});
  const auto farthest = [&](float closingPart) {  // in the gap
    const auto pixels = field.Pixels(closingPart);
    return (128 - static_cast<float>(pixels[20 * side + 17])) / 16;
  };
  EXPECT_NEAR(farthest(0), 5.5f, 0.1f);
  // The peak of 5.5 in the middle loses a fifth: 5.5 * 0.8 = 4.4.
  EXPECT_NEAR(farthest(0.2f), 4.4f, 0.1f);
}

}  // namespace
}  // namespace Vesko
