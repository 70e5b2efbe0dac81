// Flights to and over the user interface, each in a bow that chance bends to one side or the other.
#include "core/PathMath.h"
#include "core/tween/Tween.h"
#include "engine/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

namespace Vesko {

namespace {

// Control points a quarter and three quarters along the way, moved aside by up to `reach` of `side`.
struct Bow {
  Vec3 early, late;
  Bow(Vec3 from, Vec3 to, Vec3 side, float reach) {
    // Chance is asked once for each point, so they may lie on different sides and the way becomes
    // an S.
    early = from + (to - from) * 0.25f + side * Random::Range(-reach, reach);
    late = from + (to - from) * 0.75f + side * Random::Range(-reach, reach);
  }
};

// Where the element appears at that distance from the camera.
Vec3 placeBefore(const Camera& camera, const RectTransform& element, const Canvas& canvas, float distance) {
  const Vec3 place = element.transform().Position();
  // In a world canvas the element already has a place in the world, and the distance isn't used.
  if (canvas.RootCanvas().mode == CanvasMode::World) return place;
  return camera.ScreenToWorld(Vec3(canvas.WorldToScreen(place), distance));
}

}  // namespace

TweenRunner& TweenRunner::MoveToUI(float seconds, RectTransform& target, float distanceToCamera, float bend,
                                   Camera* camera, Canvas* canvas) {
  if (!camera) camera = Camera::Main();
  if (!canvas) canvas = target.Owner().GetInParents<Canvas>();
  if (!camera || !canvas) throw std::logic_error("MoveToUI needs a camera, and a target in a canvas");
  const Vec3 from = SetupState().pos, to = placeBefore(*camera, target, *canvas, distanceToCamera);
  // The way as it is seen in the viewport. Turned by a quarter it gives the side, and its length
  // scales the bow: a way of {0.6, 0} with bend 0.5 goes up or down by at most 0.3.
  const Vec2 seen = Vec2(camera->WorldToViewport(to)) - Vec2(camera->WorldToViewport(from));
  const Bow bow(from, to, Normalized(Vec3(-seen.y, seen.x, 0)), glm::length(seen) * bend);
  return BezierMoveTo(seconds, bow.early, bow.late, to, Easing::SmoothStart2);
}

TweenRunner& TweenRunner::UIMoveCurved(float seconds, const RectTransform& area, Vec2 from, Vec2 to) {
  const auto corners = area.WorldCorners();
  const Vec2 lowest(corners[0]), highest(corners[2]), way = to - from;
  const Vec2 side = Normalized(Vec2(-way.y, way.x));
  // The reach is the area's extent along the side: for a level way, its whole height.
  const Bow bow(Vec3(from, 0), Vec3(to, 0), Vec3(side, 0), glm::dot(side, highest - lowest));
  // A Bezier curve stays within the hull of its four points, so with these two clamped it can't
  // leave the area as long as `from` and `to` lie in it.
  const Vec3 early(glm::clamp(Vec2(bow.early), lowest, highest), 0),
      late(glm::clamp(Vec2(bow.late), lowest, highest), 0);
  return Add(seconds, [=](TweenState& state, float t) {
    // Only x and y are moved; z stays as the transform has it. The flight begins at `from`,
    // wherever the steps before it ended.
    state.pos = Vec3(Vec2(BezierMath::GetPoint4(Vec3(from, 0), early, late, Vec3(to, 0), t)), state.pos.z);
  });
}

TweenRunner& TweenRunner::UIMoveCurved3D(float seconds, const RectTransform& area, Vec3 from, Vec3 to, float bend) {
  const auto corners = area.WorldCorners();
  const Vec3 right = area.transform().Right();
  // The side is 2.5 long, so a point goes aside by up to 1.25 times the width times bend: 5 for a
  // width of 4 and a bend of 1.
  const Bow bow(from, to, right * 2.5f, glm::dot(right, corners[2] - corners[0]) * 0.5f * bend);
  return Add(seconds,
             [=](TweenState& state, float t) { state.pos = BezierMath::GetPoint4(from, bow.early, bow.late, to, t); });
}

}  // namespace Vesko
