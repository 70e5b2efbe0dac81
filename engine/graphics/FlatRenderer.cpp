/*
 * Draws sprites, texts and trails into a Batch2D, each under a transform it sets itself. The base
 * class keeps the enabled ones in a shared list, so a subclass with its own OnDisable must call
 * the base's too. A trail gathers points in LateUpdate, and Draw builds a ribbon from them that
 * faces the camera.
 */
#include "engine/graphics/FlatRenderer.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/Time.h"
#include "engine/Transform.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/TextMesh.h"
#include "engine/graphics/TrailRenderer.h"

namespace Vesko {

VES_BEHAVIOURS(FlatRenderer, SpriteRenderer, TextMesh, TrailRenderer)

ActiveList<FlatRenderer>& FlatRenderer::Active() {
  static ActiveList<FlatRenderer> active;
  return active;
}
void FlatRenderer::OnEnable() {
  Active().Add(*this);
}
void FlatRenderer::OnDisable() {
  Active().Remove(*this);
}

void SpriteRenderer::Draw(Batch2D& batch, const Camera&) const {
  const Sprite* picture = FindSprite(sprite);
  if (!picture) return;
  // A picture of 200 by 100 at height 2 reaches 2 to each side, and 1 up and down.
  const Vec2 half = Vec2(picture->size.x / picture->size.y, 1) * (height / 2);
  batch.SetTransform(transform().LocalToWorld());
  batch.Draw(*picture, -half, half, color);
}

void TextMesh::Draw(Batch2D& batch, const Camera& camera) const {
  const Transform& place = transform();
  const Quat facing = facesCamera ? camera.transform().Rotation() : place.Rotation();
  const Vec3 nearer = Normalized(camera.transform().Position() - place.Position()) * lift;
  batch.SetTransform(glm::translate(Mat4(1), place.Position() + nearer) * glm::mat4_cast(facing) *
                     glm::scale(Mat4(1), place.WorldScale()));
  const Vec2 start(-MeasureText(text, size) / 2, -Font::kCapitals / 2 * size);
  // Drawn first, so that the letters cover all of it but the rim.
  if (outline > 0) batch.DrawText(text, start, size, outlineColor, Font::kHeavier + outline);
  batch.DrawText(text, start, size, color, Font::kHeavier);
}

void TrailRenderer::LateUpdate() {
  for (Point& point : way) point.age += Time::Delta();
  std::erase_if(way, [this](const Point& point) { return point.age > seconds; });
  const Vec3 now = transform().Position();
  // A new point comes only after `step`, or once all old ones have faded: then the trail starts
  // from here.
  if (way.empty() || glm::distance(way.back().position, now) >= step) way.push_back({now, 0});
}

void TrailRenderer::OnDisable() {
  // Otherwise a trail switched on again elsewhere would stretch there from its old place.
  Clear();
  FlatRenderer::OnDisable();
}

void TrailRenderer::Draw(Batch2D& batch, const Camera& camera) const {
  const Vec3 eye = camera.transform().Position();
  constexpr std::uint32_t triangles[] = {0, 1, 2, 2, 1, 3};
  std::array<Batch2D::Vertex, 4> piece;  // two corners at its newer end, two at the older one
  bool isFirst = true;
  // Starts at the present place, since the last point may lie nearly a `step` behind.
  Point newer{transform().Position(), 0};
  batch.SetTransform(Mat4(1));
  for (auto point = way.rbegin(); point != way.rend(); ++point) {
    // Too close together to give the cross product a direction.
    if (glm::distance(newer.position, point->position) < 1e-4f) continue;
    const Vec3 side = Normalized(glm::cross(newer.position - point->position, eye - point->position));
    const auto place = [&](const Point& end, std::size_t corner) {
      const float part = Clamp01(end.age / seconds);
      const Vec3 reach = side * (Lerp(width, endWidth, part) / 2);
      piece[corner] = {end.position - reach, {}, Lerp(color, endColor, part)};
      piece[corner + 1] = {end.position + reach, {}, piece[corner].color};
    };
    if (std::exchange(isFirst, false)) place(newer, 0);
    place(*point, 2);
    batch.Draw(piece, triangles);
    // The next piece takes over these corners, so that no gaps open at bends.
    piece[0] = piece[2];
    piece[1] = piece[3];
    newer = *point;
  }
}

}  // namespace Vesko
