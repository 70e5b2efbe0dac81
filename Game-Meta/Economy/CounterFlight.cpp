/*
 * Moves particles along a curve from a source to a counter on the screen. Spawn creates one with
 * no size, and each later Update takes it through delay, growth and movement until it returns
 * true.
 */
#include "Game-Meta/Economy/CounterFlight.h"

#include "core/PathMath.h"
#include "core/ui/Popups.h"
#include "core/ui/UIMath.h"
#include "engine/Time.h"

using namespace Vesko;

namespace Game {

// Corners 0 and 2 lie opposite each other, so half their difference leads from the centre to a
// corner.
Vec3 FlightSource::HalfDiagonal() const {
  const auto corners = container->WorldCorners();
  return (corners[2] - corners[0]) * 0.5f;
}

Entity FlightSource::Spawn(World& world, Vec3 start) const {
  const Entity particle = Instantiate(world, *particleEntityPrefab, {.parent = &container->transform()});
  GetTransform(particle).SetLocalScale(Vec3(0));
  GetTransform(particle).SetPosition(start);
  return particle;
}

bool CounterFlight::Update(Transform& particle, const Style& style) {
  if (!spawnDelayTimer.Update(Time::Delta())) return false;
  if (!spawnAnimTimer.Update(Time::Delta())) {
    particle.SetLocalScale(Vec3(Lerp(style.scaleAtFirst, 1, Easing::SmoothStop2(spawnAnimTimer.NormalizedTime()))));
    // Without growth in flight the particle stays at its start until it has full size; otherwise
    // movement begins along with the growth.
    if (!style.growsInFlight) return false;
  }
  if (movementTimer.Update(Time::Delta())) return true;
  particle.SetPosition(BezierMath::GetPoint4(start, mid1, mid2, end, style.easing(movementTimer.NormalizedTime())));
  return false;
}

bool IsCounterOnTop(Entity counter) {
  World& world = counter.world();
  if (UI::PopupStack::Count(world) == 0) return true;
  const Canvas* canvas = GetGameObject(counter).GetInParents<Canvas>();
  // A counter without a canvas above it counts as covered while a popup is open.
  return canvas && EntityOf(canvas->Owner()) == UI::PopupStack::Topmost(world);
}

Vec3 TargetPosition(const RectTransform& target, const RectTransform& container) {
  using namespace UI::UIMath;
  return RectWorldToRectWorld(RootCanvasOf(target), target.transform().Position(), RootCanvasOf(container));
}

}  // namespace Game
