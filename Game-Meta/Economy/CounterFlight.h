#pragma once
#include "core/Draw.h"
#include "core/Timer.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Curve.h"
#include "engine/ui/RectTransform.h"

// Coins and hearts that fly to their counter on the screen. Points lie in the world of the container's canvas.
namespace Game {

// Where they come from.
struct FlightSource {
  Vesko::Ref<Vesko::RectTransform> container;  // holds them while they fly
  Vesko::Ref<Vesko::RectTransform> spawnPos;
  Vesko::Ref<Vesko::GameObject> particleEntityPrefab;
  Vesko::FloatRange movementDuration;  // seconds

  Vesko::Vec3 HalfDiagonal() const;  // of the container
  // A new one, still invisible.
  Vesko::Entity Spawn(Vesko::World&, Vesko::Vec3 start) const;
};
VES_FIELDS(FlightSource, container, spawnPos, particleEntityPrefab, movementDuration)

struct CounterFlight {
  Vesko::Vec3 start{0}, mid1{0}, mid2{0}, end{0};  // a bow
  Vesko::Timer spawnDelayTimer, spawnAnimTimer, movementTimer;

  struct Style {
    float scaleAtFirst;
    bool growsInFlight;
    Vesko::EasingFunction easing;
  };
  bool Update(Vesko::Transform& particle, const Style&);  // true once it has arrived
};

// Whether particles may fly to this counter: an open popup covers all but its own.
bool IsCounterOnTop(Vesko::Entity counter);

// The place of `target` as the canvas of `container` sees it.
Vesko::Vec3 TargetPosition(const Vesko::RectTransform& target, const Vesko::RectTransform& container);

}  // namespace Game
