#pragma once
#include "engine/GameObject.h"

namespace Game {

// Keeps a snake's face turned up and a little towards the player, whichever way the head goes, and its eyes on what
// it looks at.
class SnakeFace : public Vesko::BehaviourOf<SnakeFace> {
 public:
  static constexpr int kLateUpdateOrder = 1000;  // the head has been placed

  Vesko::Ref<Vesko::GameObject> neck;  // turned by this; animations move what hangs on it
  Vesko::Ref<Vesko::GameObject> pupilLeft, pupilRight;
  Vesko::Ref<Vesko::GameObject> gazeTarget;  // none: straight ahead
  float tilt = 46, farthestTurn = 34;        // degrees
  float turn = 0.45f;                        // part of the way to the player; 1: looks at them from everywhere

  void ShakeHead();  // no
  void LateUpdate() override;

 private:
  float shakeLeft = 0;  // seconds
  std::uint32_t seenVersion = 0;
};
VES_FIELDS(SnakeFace, neck, pupilLeft, pupilRight, gazeTarget, tilt, farthestTurn, turn)

}  // namespace Game
