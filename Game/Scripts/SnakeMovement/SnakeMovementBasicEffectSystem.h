#pragma once
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "core/tween/Spring.h"

namespace Game {

// A snake in the hand, and for the moment after in which it settles.
struct SnakeInHandComp {
  Vector3Spring headScale{Vec3(1), Vec3(0)};
  bool isHeld = true;
};

// What the player feels, hears and sees of a drag: each new cell, how the snake is taken up and let go, and its no.
class SnakeMovementBasicEffectSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void play(const Ref<GameObject>& sound);
  void settle(Entity snake, SnakeInHandComp&, const SnakeModelComp&);
  Ref<GameObject> gazeTarget;  // where the finger is
};

}  // namespace Game
