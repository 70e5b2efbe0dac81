/*
 * Draws pictures and pieces of felt as quads and rounded rectangles in the graphic's own space. A
 * Panel paints its layers from back to front, and its Carry hands ink and sinking on to what lies
 * on it; an Image uses that ink for the shade of a raised icon.
 */
#include "engine/ui/Image.h"

#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/graphics/Batch2D.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Felt.h"

namespace Vesko {

VES_BEHAVIOURS(Image, Panel)

namespace {

constexpr float kRaise = 5;  // canvas units between a white icon and its shade
constexpr float kStitch = 28, kStitchGap = 12;

// A picture of 50x50 in an area of 200x100 could grow 4 or 2 times; the smaller factor gives
// 100x100 in the middle. The lower bound of 1 avoids dividing by zero.
Rect fitted(const Rect& area, Vec2 picture) {
  const Vec2 size = area.Size(), scale = size / glm::max(picture, Vec2(1));
  const Vec2 half = picture * std::min(scale.x, scale.y) * 0.5f;
  return {area.Center() - half, area.Center() + half};
}

}  // namespace

void Image::Draw(Batch2D& batch, Color ink) {
  if (color.a <= 0) return;
  Rect area = rect().LocalRect();
  const Vec2 fill = fillsUpwards ? Vec2(1, Clamp01(fillAmount)) : Vec2(Clamp01(fillAmount), 1);
  if (sprite.empty()) return batch.Draw(RoundedRect{area.min, glm::mix(area.min, area.max, fill), 0, color, color});
  const Sprite* picture = FindSprite(sprite);
  if (!picture) {
    // Complains once per image, not in every frame.
    if (!std::exchange(hasComplained, true))
      Log::Warning("'{}' shows no picture: there is no '{}'", Owner().name, sprite);
    return;
  }
  // A sprite with a border is made to be stretched and keeps the whole area.
  if (picture->border == Vec4(0)) area = fitted(area, picture->size);
  if (raised && ink.a > 0) {
    const Vec2 below(0, -kRaise);
    batch.Draw(*picture, area.min + below, area.max + below, {ink.r, ink.g, ink.b, ink.a * color.a}, fill);
  }
  batch.Draw(*picture, area.min, area.max, color, fill);
}

void Panel::Draw(Batch2D& batch, Color) {
  const Felt& felt = FindFelt(style);
  const Rect place = rect().LocalRect();
  if (place.Size().x <= 0) return;  // of an empty bar not even the edge is seen
  // A radius beyond half the shorter side would make the corners overlap.
  const float height = place.Size().y, radius = std::min(felt.radius, 0.5f * std::min(place.Size().x, height));
  // One layer of the felt, moved down by `drop` and shrunk by `inset` on each side. A negative
  // inset makes it grow, as the ring needs, and the radius changes with it so that the curves stay
  // parallel.
  const auto layer = [&](float drop, float inset, Color top, Color bottom) {
    const auto tinted = [&](Color c) { return Color{c.r * color.r, c.g * color.g, c.b * color.b, c.a * color.a}; };
    const Vec2 down(0, -drop);
    return RoundedRect{place.min + down + inset, place.max + down - inset, radius - inset, tinted(top), tinted(bottom)};
  };

  if (felt.shadow.a > 0) {
    RoundedRect shadow = layer(felt.shadowDrop, 0, felt.shadow, felt.shadow);
    shadow.softness = felt.shadowBlur;
    batch.Draw(shadow);
  }
  if (felt.ringWidth > 0) batch.Draw(layer(0, -felt.ringWidth, felt.ring, felt.ring));
  const float sunk = pressed * felt.lipDepth;
  if (felt.lipDepth > 0) {
    RoundedRect lip = layer(felt.lipDepth, 0, felt.lip, felt.lip);
    // Leaves the lower rim in place and lets the upper one follow the face. With a depth of 10 and
    // half pressed, the lip reaches from 10 below the rectangle to 5 below its top.
    lip.max.y -= sunk - felt.lipDepth;
    batch.Draw(lip);
  }
  RoundedRect face = layer(sunk, 0, felt.top, felt.face);
  face.gradientEnd = felt.gradientEnd;
  batch.Draw(face);
  if (felt.edge.a > 0) {
    RoundedRect edge = layer(sunk, 0, felt.edge, {felt.edge.r, felt.edge.g, felt.edge.b, 0});
    edge.stroke = felt.edgeWidth;
    // Fades the light out within the height of the rounded corner.
    edge.gradientEnd = std::max(radius, 1.f) / std::max(height, 1.f);
    batch.Draw(edge);
  }
  if (felt.seam.a > 0) {
    RoundedRect seam = layer(sunk, felt.seamInset - felt.seamWidth * 0.5f, felt.seam, felt.seam);
    seam.stroke = felt.seamWidth;
    seam.dashOn = kStitch;
    seam.dashOff = kStitchGap;
    batch.Draw(seam);
  }
}

void Panel::Carry(DrawnGraphic& onIt) const {
  const Felt& felt = FindFelt(style);
  onIt.ink = felt.ink.value_or(felt.lip);
  // The last 0 makes it a direction: scale and rotation apply, the object's position doesn't.
  if (pressed != 0) onIt.shift -= Vec3(transform().LocalToWorld() * Vec4(0, pressed * felt.lipDepth, 0, 0));
}

}  // namespace Vesko
