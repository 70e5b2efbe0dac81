/*
 * Keeps a UI object's rectangle and its Transform in step, both ways. Changes to anchors, pivot or
 * size go through `Refresh`, which works out the size from the parent's rectangle, moves the
 * Transform to the anchor point plus the anchored position, and goes on to the children if the
 * size changed. A move made on the Transform itself comes back through `OnMoved` as a change of
 * the anchored position.
 */
#include "engine/ui/RectTransform.h"

#include "engine/GameObject.h"
#include "engine/graphics/Camera.h"

namespace Vesko {

VES_BEHAVIOURS(RectTransform)

RectTransform& RectOf(GameObject& object) {
  return object.transform.rect ? *object.transform.rect : object.Add<RectTransform>();
}

void RectTransform::OnAdded() {
  transform().rect = this;
  // Taken from where the object already stands, so that `Refresh` does not move it.
  anchoredPosition = Vec2(transform().LocalPosition()) - anchorPoint();
  Refresh();
}

void RectTransform::OnRemoved() {
  // Another rectangle may have been entered since; that one stays.
  if (transform().rect == this) transform().rect = nullptr;
}

const RectTransform* RectTransform::parentRect() const {
  const Transform* parent = transform().Parent();
  return parent ? parent->rect : nullptr;
}

Vec2 RectTransform::anchorPoint() const {
  const RectTransform* parent = parentRect();
  if (!parent) return Vec2(0);
  // For anchors (0,1) to (1,1) and pivot (0.5,1) in a centred parent of 1080 by 1920, this is (0,
  // 960): the middle of the top edge.
  return (anchorMin + (anchorMax - anchorMin) * pivot - parent->pivot) * parent->size;
}

void RectTransform::place() {
  const Vec2 wanted = anchoredPosition;
  const Vec3 now = transform().LocalPosition();
  const Vec2 place = anchorPoint() + wanted;
  if (place == Vec2(now)) return;
  transform().SetLocalPosition(Vec3(place, now.z));
  anchoredPosition = wanted;  // OnMoved has just counted this as a move
}

void RectTransform::Refresh() {
  const RectTransform* parent = parentRect();
  const Vec2 sizeNow = sizeDelta + (parent ? parent->size * (anchorMax - anchorMin) : Vec2(0));
  const bool resized = sizeNow != size;
  size = sizeNow;
  place();
  // Children depend on this size, not on this place, so the walk ends where a size stays the same.
  if (resized) refreshChildren();
}

void RectTransform::refreshChildren() {
  for (const Transform* child : transform().Children())
    if (child->rect) child->rect->Refresh();
}

void RectTransform::OnParentChanged(bool keptWorldPlace) {
  // The local position is now relative to the new parent. Without this, `Refresh` would apply the
  // old anchored position and move the object.
  if (keptWorldPlace) anchoredPosition = Vec2(transform().LocalPosition()) - anchorPoint();
  Refresh();
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  anchorMin = min;
  anchorMax = max;
  Refresh();
}

void RectTransform::SetPivot(Vec2 value) {
  if (value == pivot) return;
  pivot = value;
  Refresh();
  refreshChildren();  // their anchors count from the rectangle, their places from the pivot
}

void RectTransform::SetSizeDelta(Vec2 value) {
  sizeDelta = value;
  Refresh();
}

void RectTransform::SetSizeAlong(int axis, float length) {
  // Goes through the size, not the delta: a stretched width of 1000 with delta -80, set to 1100,
  // gets delta 20.
  Vec2 wanted = size;
  wanted[axis] = length;
  SetSize(wanted);
}

void RectTransform::SetAnchoredPosition(Vec2 value) {
  anchoredPosition = value;
  place();
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
  const Rect rect = LocalRect();
  const Mat4& toWorld = transform().LocalToWorld();
  const auto corner = [&](float x, float y) { return Vec3(toWorld * Vec4(x, y, 0, 1)); };
  return {corner(rect.min.x, rect.min.y), corner(rect.min.x, rect.max.y), corner(rect.max.x, rect.max.y),
          corner(rect.max.x, rect.min.y)};
}

std::optional<Vec3> RectTransform::ScreenToWorld(Vec2 screenPoint, const Camera* camera) const {
  const Ray ray = camera ? camera->ScreenRay(screenPoint) : Ray{Vec3(screenPoint, 0), kForward};
  const Vec3 normal = transform().Forward();
  const float along = glm::dot(normal, ray.direction);
  // The ray runs along the plane, and the division below would have no usable result.
  if (std::abs(along) < 1e-5f) return std::nullopt;
  const float distance = glm::dot(normal, transform().Position() - ray.origin) / along;
  // What lies behind a camera is not hit; without a camera the plane may lie on either side of the
  // ray's start.
  if (camera && distance < 0) return std::nullopt;
  return ray.origin + ray.direction * distance;
}

std::optional<Vec2> RectTransform::ScreenToLocal(Vec2 screenPoint, const Camera* camera) const {
  const auto world = ScreenToWorld(screenPoint, camera);
  if (!world) return std::nullopt;
  return Vec2(transform().InverseTransformPoint(*world));
}

}  // namespace Vesko
