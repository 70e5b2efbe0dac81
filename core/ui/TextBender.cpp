/*
 * Rebuilds the text's letters in each late update, bends their corners round the cylinder and into
 * the smile, then turns them towards the up of upReference.
 */
#include "core/ui/TextBender.h"

#include "engine/GameObject.h"

namespace Vesko::UI {

VES_BEHAVIOURS(TextBender)

Vec3 TextBender::bent(Vec3 point) const {
  if (useHorizontalBend && std::abs(horizontalRadius) > 0.001f) {
    // x is taken as a length along the arc: with radius 0.5, an x of 0.5 is one radian and lands
    // at x 0.42, z -0.23.
    const float angle = point.x / horizontalRadius;
    point.x = horizontalRadius * std::sin(angle);
    point.z = horizontalRadius * std::cos(angle) - horizontalRadius;
  }
  point.y += (invertSmile ? -1.0f : 1.0f) * point.x * point.x * smileStrength * 0.01f;
  return point;
}

void TextBender::LateUpdate() {
  if (!text) text = Owner().Get<Text>();
  if (!text) return;
  Vec3 up = upReference ? transform().InverseTransformDirection(upReference->transform.Up()) : kUp;
  if (glm::dot(up, up) < 1e-4f) up = kUp;
  const Vec3 axis = Normalized(glm::cross(kUp, up));
  const Quat upright = axis == Vec3(0) ? kNoRotation : AngleAxis(AngleBetween(kUp, up), axis);

  // Starts from fresh letters, since bending last frame's corners again would add bend to bend.
  text->RebuildLetters();
  for (Batch2D::Letter& letter : text->Letters())
    for (Vec3& corner : letter.corners) corner = upright * bent(corner);
}

}  // namespace Vesko::UI
