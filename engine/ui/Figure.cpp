/*
 * Renders the meshes below the object into a texture of the rectangle's size in pixels, then draws
 * that texture as one quad in the batch. So meshes keep their place among flat graphics.
 */
#include "engine/ui/Figure.h"

#include <array>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/GameObject.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/ui/Canvas.h"

namespace Vesko {

VES_BEHAVIOURS(Figure)

void Figure::Draw(Batch2D& batch, Color) {
  const Rect area = rect().LocalRect();
  const Vec2 size = area.max - area.min, center = (area.min + area.max) * 0.5f;
  const Canvas* canvas = Owner().GetInParents<Canvas>();
  const Vec2i pixels(glm::round(size * (canvas ? canvas->RootCanvas().ScaleFactor() : 1)));
  // Also keeps an empty rectangle from dividing by zero below.
  if (pixels.x < 1 || pixels.y < 1) return;

  // From so far that the rectangle fills the view.
  const float distance = size.y / 2 / std::tan(glm::radians(fieldOfView) / 2);
  // For a height of 200 and 20 degrees the eye is 100 / tan(10°), about 567 units, before the
  // rectangle.
  const Vec3 eye(center, -distance);
  // Read from the right: world to the rectangle's space, then to the eye's, then the projection.
  // Depths from a quarter to twice the distance are kept.
  const Mat4 toClip = glm::perspectiveLH_NO(glm::radians(fieldOfView), size.x / size.y, distance / 4, distance * 2) *
                      glm::translate(Mat4(1), -eye) * glm::inverse(transform().LocalToWorld());
  const unsigned picture = SceneRenderer::DrawInto(target, pixels, Owner(), toClip, transform().TransformPoint(eye));
  if (!picture) return;
  const std::array<Batch2D::Vertex, 4> corners{{{{area.min, 0}, {0, 0}, color},
                                                {{area.min.x, area.max.y, 0}, {0, 1}, color},
                                                {{area.max, 0}, {1, 1}, color},
                                                {{area.max.x, area.min.y, 0}, {1, 0}, color}}};
  static constexpr std::array<std::uint32_t, 6> kTriangles{0, 1, 2, 0, 2, 3};
  batch.Draw(corners, kTriangles, picture);
}

}  // namespace Vesko
