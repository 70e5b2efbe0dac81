#include "Game/Scripts/Look/SnakeFace.h"

#include <numbers>

#include "engine/Time.h"

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(SnakeFace)

namespace {

// How far the face turns when the head goes in a direction that far from the player's. One that turns only a part of
// the way doesn't turn at all when the player sees it from behind, or it would jump from one side to the other.
float turnFor(float degrees, float part, float farthest) {
  const float away = std::abs(degrees), back = part < 1 ? Clamp01((180 - away) / 40) : 1;
  return std::copysign(std::min(away * part, farthest) * back, degrees);
}

void lookAt(GameObject* pupil, const GameObject* target) {
  constexpr float kInwards = 0.014f, kUpwards = 0.01f, kFarthest = 0.03f;
  if (!pupil) return;
  Transform& place = pupil->transform;
  const Transform& eye = *place.Parent();
  Vec3 gaze(0);
  if (target)
    gaze = eye.InverseTransformDirection(Normalized(target->transform.Position() - eye.Position())) * kFarthest;
  const float towardsNose = eye.LocalPosition().x > 0 ? -kInwards : kInwards;
  const Vec3 at(gaze.x + towardsNose, gaze.y + kUpwards, place.LocalPosition().z);
  if (at != place.LocalPosition()) place.SetLocalPosition(at);
}

constexpr float kShakeSeconds = 0.4f;

float shakeFor(float secondsLeft) {
  constexpr float kDegrees = 24, kTimes = 3;
  const float left = secondsLeft / kShakeSeconds;
  return kDegrees * left * std::sin(2 * std::numbers::pi_v<float> * kTimes * left);
}

}  // namespace

void SnakeFace::ShakeHead() {
  shakeLeft = kShakeSeconds;
}

void SnakeFace::LateUpdate() {
  if (neck && (seenVersion != transform().Version() || shakeLeft > 0)) {
    shakeLeft = std::max(shakeLeft - Time::Delta(), 0.0f);
    const Vec3 forward = transform().Forward();
    const float fromPlayer = glm::degrees(std::atan2(forward.x, -forward.z));
    neck->transform.SetLocalRotation(AngleAxis(turnFor(fromPlayer, turn, farthestTurn) + shakeFor(shakeLeft), kUp) *
                                     AngleAxis(-tilt, kRight));
    seenVersion = transform().Version();
  }
  lookAt(pupilLeft.Get(), gazeTarget.Get());
  lookAt(pupilRight.Get(), gazeTarget.Get());
}

}  // namespace Game
