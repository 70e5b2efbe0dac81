/*
 * Lets models glide after things that jump from cell to cell. AfterAwake takes the models off
 * their things, and Update then steers each towards its target with a velocity that lags behind,
 * which gives the slight swing past the end.
 */
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(SteeringMovementComp)
SYSTEM_PHASES(SteeringMovementSystem, AfterAwake, Update)

void SteeringMovementSystem::AfterAwake() {
  // The common parent is created with the first model, so a level without such things gets none.
  GameObject* parent = nullptr;
  Q().For([&](SteeringMovementComp& steering, const TransformComp& thing) {
    if (!parent) parent = &GameObject::Create("SteeringModelsParent");
    steering.model->transform.SetParent(&parent->transform);
    steering.target = thing.transform->Position();
  });
}

void SteeringMovementSystem::Update() {
  const float step = StepOf(Time::Delta());
  Q().For([&](SteeringMovementComp& steering) {
    Transform& model = steering.model->transform;
    const Vec3 wanted = (steering.target - model.Position()) * steering.velocityMultiplier;
    // At rest and one unit away, 15 is wanted; a step of 0.0167 gives 15 * 25 * 0.0167, about 6.3,
    // and moves the model by about 0.1.
    steering.modelVelocity += (wanted - steering.modelVelocity) * (steering.steeringMultiplier * step);
    model.SetPosition(model.Position() + steering.modelVelocity * step);
  });
}

float SteeringMovementSystem::StepOf(float frameSeconds) {
  constexpr float kNominal = 0.0167f;
  if (frameSeconds <= kNominal) return kNominal;
  const float framesPerSecond = 1 / frameSeconds;
  // At 30 frames per second the limit is 1.5 and half of the missed 0.5 counts, giving 1.25 steps.
  // At 10 the limit is 1.75 and all of it counts, giving 1.75.
  const float limit = 1.5f + 0.25f * Clamp01((20 - framesPerSecond) / 5);
  const float missed = std::min(frameSeconds / kNominal, limit) - 1;
  return (1 + Clamp01((40 - framesPerSecond) / 20) * missed) * kNominal;
}

}  // namespace Game
