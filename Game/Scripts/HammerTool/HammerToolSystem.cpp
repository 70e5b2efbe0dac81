/*
 * Keeps a list of the inner walls that still stand, offers those the hammer can get at as targets,
 * and breaks the chosen one. The list is filled once, after the grid is up, and thinned in each
 * Update before the shared tool logic of the base class runs. The overrides give that logic its
 * targets, the marker's pose, the entity under a tap and the blow itself.
 */
#include <algorithm>

#include "Game/Scripts/GameCamera/GameCameraSystem.h"
#include "Game/Scripts/HammerTool/HammerTool.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"
#include "app/CrashReport.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"

namespace Game {

VES_COMPONENTS(HammerToolComp)
SYSTEM_PHASES(HammerToolSystem, AfterGameGridAwake, Update)

namespace {

bool isWall(const GridComp& grid, Vec2i cell) {
  return grid.GetCell(cell).HasComponent<RestrictedCellComp>();
}

// A wall boxed in by other walls and the board's edge is out of reach until one of its neighbours
// stops being a wall. Neighbours outside the board are ruled out before the grid is read.
bool isWithinReach(const GridComp& grid, Vec2i wall) {
  return std::ranges::any_of(IterateNeighborPositions(wall),
                             [&](Vec2i near) { return !grid.description.IsOutOfBounds(near) && !isWall(grid, near); });
}

}  // namespace

// The outermost cells of a board are never broken.
void HammerToolSystem::AfterGameGridAwake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](HammerToolComp& hammer) {
    // On a board 5 wide and 4 high this visits x from 1 to 3 and y from 1 to 2; a board two cells
    // wide has no inner cells and gives no walls.
    for (int y = 1; y < grid.description.size.y - 1; ++y)
      for (int x = 1; x < grid.description.size.x - 1; ++x)
        if (isWall(grid, {x, y})) hammer.breakableWalls.push_back(grid.GetCell({x, y}));
  });
}

void HammerToolSystem::Update() {
  Q().For([](HammerToolComp& hammer) {  // others break walls, too
    std::erase_if(hammer.breakableWalls, [](Entity wall) { return !wall.IsAlive(); });
  });
  UpdateTool(Q().Include<HammerToolComp>().Singleton());
}

std::vector<Entity> HammerToolSystem::FindTargets() {
  const GridComp& grid = GameGrid(world());
  std::vector<Entity> walls;
  Q().For([&](const HammerToolComp& hammer) {
    for (const Entity wall : hammer.breakableWalls) {
      // The list is thinned in Update alone, so a wall may have died since.
      if (!wall.IsAlive()) continue;
      const Vec2i cell = grid.WorldPosToGridPos(GetTransform(wall).Position());
      // The grid then holds another entity at the wall's cell. The wall stays in the list and is
      // offered again once the grid gives it back.
      const bool isCovered = grid.GetCell(cell) != wall;  // by a crate
      if (!isCovered && isWithinReach(grid, cell)) walls.push_back(wall);
    }
  });
  return walls;
}

void HammerToolSystem::PlaceMarker(Transform& marker, Entity wall) {
  marker.SetPose(GetTransform(wall).Position() + kUp * 0.53f, AngleAxis(90, kRight));
}

Entity HammerToolSystem::FindTapped(const AimedToolComp&, Vec3 point) {
  const GridComp& grid = GameGrid(world());
  const Vec2i cell = grid.WorldPosToGridPos(point);
  // This is whatever the grid holds there, which need not be a wall or a target.
  return grid.description.IsOutOfBounds(cell) ? Entity::Null : grid.GetCell(cell);
}

void HammerToolSystem::UseOn(Entity wall, Entity marker) {
  const Vec2i cell = GameGrid(world()).WorldPosToGridPos(GetTransform(wall).Position());
  Get<RestrictedCellSystem>().BreakRestrictedCell(cell);
  SDK::CrashReportUtils::HammerUsed(cell);

  // The blow lands 0.34 s after the tap.
  Q().Include<GameCameraComp>().For([](Entity camera) {
    // A shake still under way is brought to its end first, so that the new one doesn't start from
    // a displaced camera.
    ForceCompleteTween(camera);
    Tween(camera).Wait(0.34f).ShakePos(0.35f, 0.1f, 0.15f, FreezePositionY, 7);
  });
  Q().For([this](const HammerToolComp& hammer) { InstantiateSound(world(), *hammer.hammerDestroySoundEntityPrefab); });
  // The callbacks run after this method has returned, so they hold copies of the marker and the
  // animator. The animation starts at 0.2 s, 0.14 s ahead of the blow, and the marker goes at 0.7
  // s.
  const Ref<Animator> blow = GetGameObject(marker).Get<Animator>();
  Tween(marker).Wait(0.2f).Callback([=] { blow->Play("Base Layer.HammerBreakeEffect"); }).Wait(0.5f).Callback([=] {
    marker.Destroy();
  });
}

}  // namespace Game
