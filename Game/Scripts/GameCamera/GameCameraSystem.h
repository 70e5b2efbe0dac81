#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/Camera.h"

namespace Game {

using namespace Vesko;

struct GameCameraComp {
  Ref<Camera> camera;
};
VES_FIELDS(GameCameraComp, camera)

// Places the level's camera when it starts, and again in a window of another size or with another banner: the board
// fills the view, above what lies at the bottom of the screen.
class GameCameraSystem : public Ecs::SystemBase {
 public:
  static constexpr auto kReferencePointTag = "CameraAdjustmentRefPoint";  // the board's near edge stays above it

  void Start();
  void FollowWindow();

 private:
  Vec2i fittedSize{0};
  float fittedCover = 0;
};

}  // namespace Game
