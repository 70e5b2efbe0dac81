#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/Curve.h"
#include "engine/GameObject.h"

namespace Vesko {

class Camera;
class Canvas;
class RectTransform;

enum class Space { World, Local };  // of positions and rotations; a scale is always the local one

struct TweenState {
  Vec3 pos{0};
  Quat rot = kNoRotation;
  Vec3 scale{1};

  static TweenState Of(const Transform&, Space);
  void ApplyTo(Transform&, Space) const;
};

// One step: writes what it moves for a progress of 0..1.
using TweenStep = std::function<void(TweenState&, float)>;

enum Freeze { FreezePositionX = 1, FreezePositionY = 2, FreezePositionZ = 4 };

// Moves a transform through a chain of timed steps:
//
//   Tween(card).ScaleTo(0.2f, Vec3(1.1f)).ScaleTo(0.1f, Vec3(1)).Callback(landed).And().Wait(0.1f).Move(0.2f, kUp);
//
// Steps start where the one before ends, as known when they are added. `And` opens a track that runs beside the others
// and starts from the transform as it is then. A runner is a handle: copies share the movement.
class TweenRunner {
 public:
  TweenRunner() = default;  // moves nothing, and is done
  TweenRunner(Transform&, Space);

  TweenRunner& And(Space = Space::World);

  TweenRunner& Move(float seconds, Vec3 movement, EasingFunction = Easing::Linear);
  TweenRunner& MoveTo(float seconds, Vec3 position, EasingFunction = Easing::Linear);
  TweenRunner& SetPosition(Vec3);
  TweenRunner& BezierMoveTo(float seconds, Vec3 control1, Vec3 control2, Vec3 position,
                            EasingFunction = Easing::Linear);
  TweenRunner& Jump(float seconds, Vec3 height);
  TweenRunner& JumpTo(float seconds, Vec3 position, Vec3 height);
  TweenRunner& RotateTo(float seconds, Quat rotation, EasingFunction = Easing::Linear);
  TweenRunner& SetRotation(Quat);
  TweenRunner& Scale(float seconds, Vec3 factor, EasingFunction = Easing::Linear);
  TweenRunner& ScaleTo(float seconds, Vec3 scale, EasingFunction = Easing::Linear);
  TweenRunner& SetScale(Vec3);
  // Relative: times the scale that the transform had when the runner was made.
  TweenRunner& ScaleToRelative(float seconds, Vec3 factor, EasingFunction = Easing::Linear);
  TweenRunner& SetScaleRelative(Vec3 factor);

  // They end where they began.
  TweenRunner& ShakePos(float seconds, float minDistance, float maxDistance, int frozen = 0, int samples = 5);
  TweenRunner& ShakeScale(float seconds, Vec3 amount, int shakes);
  TweenRunner& Swing(float seconds, Quat amount, int swings);

  // Flights in a bow that chance bends to one side or the other. The first goes to where a UI element appears at that
  // distance from the camera: the main one, if none is given. The others stay above the rectangle `area`.
  TweenRunner& MoveToUI(float seconds, RectTransform& target, float distanceToCamera, float bend, Camera* = nullptr,
                        Canvas* = nullptr);
  TweenRunner& UIMoveCurved(float seconds, const RectTransform& area, Vec2 from, Vec2 to);
  TweenRunner& UIMoveCurved3D(float seconds, const RectTransform& area, Vec3 from, Vec3 to, float bend);

  TweenRunner& Wait(float seconds);
  TweenRunner& Callback(std::function<void()>);
  TweenRunner& Generic(float seconds, EasingFunction, std::function<void(float)> show);

  // For kinds of steps of your own. The step is tried at once with progress 1, to know where the next one starts.
  TweenRunner& Add(float seconds, TweenStep);
  const TweenState& SetupState() const;  // where the step added next starts
  const TweenState& StartState() const;  // of the transform when the runner was made

  bool UpdateForward(float seconds);  // true once every track is done; what is left of a step's time goes to the next
  void ForceToEnd();                  // all steps of all tracks, callbacks too, within this call
  bool IsSame(const TweenRunner& other) const { return movement == other.movement; }

  // Steps once a frame, the first time at once; ends with its host, or else with the moved object.
  RoutineId Run(Behaviour* host = nullptr);

 private:
  struct Movement;
  TweenRunner& addStep(float seconds, TweenStep, std::function<void()> atEnd);
  std::shared_ptr<Movement> movement;
};

inline TweenRunner Tween(Transform& transform, Space space = Space::World) {
  return TweenRunner(transform, space);
}

}  // namespace Vesko
