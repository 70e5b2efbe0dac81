#pragma once
#include "Game/Scripts/Snake/Snake.h"
#include "ecs/System.h"

namespace Game {

struct SnakeCantTakeInputEventComp {};  // it was pressed, but may not be dragged; until the end of the frame

// One finger, one drag: a snake with all that hang on it, a rope, a hose or a box.
class GameInputSystem : public Ecs::SystemBase {
 public:
  void Update();
  void OnFingerUp();  // lets go of all that is held

  // Takes it by that end, or refuses.
  void SetupSnakeToMovement(Entity snake, SnakePartType heldEnd);

  // The snake with the nearest end, Null when none is that near. Also tells how near.
  static Entity GetHitSnakeEntity(World&, Vec3 point, float radius, float& distance);

  // Puts a box that was let go on its cells.
  static void SnapMovableBoxToGrid(Entity box);

 private:
  void press(Vec3 point);
  void steer(Vec3 point);
  void setupRopeToMovement(Entity rope, SnakePartType heldEnd);
  void setupVacuumCleanerToMovement(Entity vacuumCleaner);
  void setupMovableBoxToMovement(Entity box, Vec3 point);
};

}  // namespace Game
