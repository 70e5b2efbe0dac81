#include "Game/Scripts/GameCamera/GameCameraSystem.h"

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"
#include "core/CameraFraming.h"
#include "core/PathMath.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/UIMath.h"
#include "engine/Input.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

VES_COMPONENTS(GameCameraComp)
SYSTEM_PHASES(GameCameraSystem, FollowWindow)

namespace {

// The cells that can be played, each as a box of size 1, and the middle of the world.
Bounds playableBoard(const GridComp& grid) {
  Bounds board{Vec3(-0.5f), Vec3(0.5f)};
  const GridDescription& cells = grid.description;
  for (int i = 0; i < cells.CellCount(); ++i) {
    const Vec2i cell = cells.IdxToGridPos(i);
    const Entity there = grid.GetCell(cell);
    if (there.IsAlive() && there.HasComponent<RestrictedCellComp>()) continue;
    const Vec3 middle = grid.GridPosToWorldPos(cell);
    board.min = glm::min(board.min, middle - 0.5f);
    board.max = glm::max(board.max, middle + 0.5f);
  }
  return board;
}

// Back until the board's near edge is above the reference point on the screen. The board's middle stays in the middle
// of the room that a banner leaves.
void backOff(Camera& camera, Vec3 center, Vec3 size) {
  const GameObject* point = FindObjectWithTag(GameCameraSystem::kReferencePointTag);
  if (!point) return;  // nothing lies at the bottom
  Canvas& canvas = point->GetInParents<Canvas>()->RootCanvas();
  canvas.camera = camera;
  canvas.FitToScreen();
  const float lowest = UI::UIMath::RectWorldToScreen(canvas, point->transform.Position()).y;
  const Vec3 nearEdge = center - Vec3(0, size.y, size.z) / 2.0f;
  Transform& eye = camera.transform();
  const Rect room = canvas.Display();
  const Vec3 lift = eye.Up() * (camera.HeightAt(1) * room.min.y / std::max(room.max.y, 1.0f) / 2);
  eye.SetPosition(eye.Position() - lift * glm::distance(eye.Position(), center));
  for (int i = 0; i < 1000 && camera.WorldToScreen(nearEdge).y <= lowest; ++i)
    eye.SetPosition(eye.Position() - (eye.Forward() + lift) * 0.1f);
}

void reachShadowsToTheTop(const Camera& camera) {
  const Ray top = camera.ViewportRay({0.5f, 1});
  if (top.direction.y >= 0) return;  // sees no end of the ground
  RenderSettings::Current().shadowDistance =
      glm::distance(camera.transform().Position(), VectorMath::RayToPointAtY(top, 0)) +
      GameSettings::Get().shadowDistanceMargin;
}

}  // namespace

void GameCameraSystem::FollowWindow() {
  if (Screen::Size() != fittedSize || Screen::Covered() != fittedCover) Start();
}

void GameCameraSystem::Start() {
  fittedSize = Screen::Size();
  fittedCover = Screen::Covered();
  const Bounds board = playableBoard(GameGrid(world()));
  Vec3 center = board.Center() + kUp, size = board.Size();
  if (Q().Include<Tutorial::HighlightUIComp>().NumberOfEntities() > 0) {  // a tutorial's texts need room above
    size.z += 1;
    center.z += 0.5f;
  }
  size.x += 0.15f;

  Q().For([&](GameCameraComp& level) {
    Camera& camera = *level.camera;
    Transform& eye = camera.transform();
    eye.SetPosition(center - eye.Forward() * 100.0f);
    eye.SetPosition(eye.Position() + CameraUtils::GetMinimumMovementToSeeTargets(camera, center, size).movement);
    backOff(camera, center, size);
    if (const auto framing = CameraUtils::GetMinimumMovementToSeeTargets(camera, center, size); !framing.needZoom)
      eye.SetPosition(eye.Position() + framing.movement);
    reachShadowsToTheTop(camera);
  });
}

}  // namespace Game
