/*
 * Lays one tile under each cell that can be entered and animates them from what happened on the
 * grid. Awake builds the tiles and keeps them by cell; Update first turns this frame's moves of
 * snakes and ropes into a target scale and a lit material, then lets every tile drift towards its
 * target and go dark when its timer is done. Other code can reach tiles by cell in the same way,
 * and a cell without a tile is passed over quietly.
 */
#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "engine/Templates.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(GridCellModelComp)
SYSTEM_PHASES(GridCellModelSystem, Awake, Update)

void GridCellModelComp::Bind(GridCellModelComp& tile, GameObjectEntity&) {
  // Whatever the renderer carries now is what the tile returns to after each effect, so a
  // different material for it has to be in place before this.
  if (tile.meshRenderer) tile.defaultMaterial = tile.meshRenderer->material;
  tile.effectMaterialRestoreTimer.Restart(tile.normalEffectDuration);
}

void GridCellModelSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  const Vec2i size = grid.description.size;
  gridCellModelEntitiesOnGrid = GridContainer<Entity>(grid.description, Entity::Null);
  litMaterials.clear();
  parent = GameObject::Create("GridCellParent");
  if (const GameObject* tray = FindTemplate("Tray", {{"width", size.x}, {"height", size.y}}))
    Clone(*tray, {.parent = &parent->transform, .position = grid.gridTransform->Position(), .rotation = kNoRotation});
  for (int i = 0; i < grid.description.CellCount(); ++i) {
    const Vec2i cell = grid.description.IdxToGridPos(i);
    const Entity occupant = grid.GetCell(cell);
    // An empty cell gets a tile, and so does one with an occupant that is not restricted, as that
    // may move away.
    if (!occupant.IsAlive() || !occupant.HasComponent<RestrictedCellComp>()) CreateTile(cell);
  }
}

Entity GridCellModelSystem::CreateTile(Vec2i cell) {
  const GridComp grid = GameGrid(world());
  const GameObject* prefab = world().Q().Singleton<GameGridComp>().Get<GameGridComp>().gridCellModelPrefab.Get();
  if (!prefab) return Entity::Null;
  const Placement placement{
      .parent = &parent->transform, .position = grid.GridPosToWorldPos(cell), .rotation = kNoRotation};
  const Entity tile = Instantiate(world(), *prefab, placement, [&](GameObject& copy) {
    const auto* authored = copy.Get<GameObjectEntity>()->Find<GridCellModelComp>();
    // A chessboard: 0,0 and 1,1 have even sums and keep the authored material, 1,0 and 0,1 get the
    // second.
    if (authored && authored->secondMaterial && (cell.x + cell.y) % 2)
      authored->meshRenderer->material = authored->secondMaterial;
  });
  gridCellModelEntitiesOnGrid.SetCell(cell, tile);
  return tile;
}

Entity GridCellModelSystem::TileAt(Vec2i cell) const {
  const Entity* tile = gridCellModelEntitiesOnGrid.TryGetCell(cell);
  // The stored entity may have been destroyed since, so it is checked before it is handed out.
  return tile && tile->IsAlive() ? *tile : Entity::Null;
}

void GridCellModelSystem::SetTargetScale(Vec2i cell, Vec3 scale) {
  const Entity tile = TileAt(cell);
  if (!tile.IsNull()) tile.GetComponent<GridCellModelComp>().targetScale = scale;
}

void GridCellModelSystem::GridColorEffect(Vec2i cell, bool skate) {
  const Entity entity = TileAt(cell);
  if (entity.IsNull()) return;
  auto& tile = entity.GetComponent<GridCellModelComp>();
  // A reference into the map: the first tile of a kind finds it empty and fills it, later ones
  // share that material instead of making their own. The default is copied, never changed, as
  // unlit tiles still use it.
  std::shared_ptr<Material>& lit = litMaterials[tile.defaultMaterial];
  if (!lit) {
    lit = std::make_shared<Material>(*tile.defaultMaterial);
    const float brighter = tile.effectColorMultiplier;
    lit->color = {lit->color.r * brighter, lit->color.g * brighter, lit->color.b * brighter, 1};
  }
  tile.meshRenderer->material = lit;
  // Starts over when the tile is lit already, so repeated steps keep it bright.
  tile.effectMaterialRestoreTimer.Restart(skate ? tile.skateEffectDuration : tile.normalEffectDuration);
}

void GridCellModelSystem::Update() {
  constexpr float kPressed = 0.93f, kSharpness = 6;
  const auto press = [&](const SnakeMovedOnGridThisFrameComp& moved) {
    if (!moved.HasEnteredCell()) return;
    for (const Vec2i cell : moved.newGridPoints) {
      SetTargetScale(cell, Vec3(kPressed));
      GridColorEffect(cell, false);
    }
  };
  Q().For([&](const SnakeMovedOnGridThisFrameComp& snake) { press(snake); });
  Q().For([&](const RopeMovedOnGridThisFrameComp& rope) { press(rope); });

  const GridComp& grid = GameGrid(world());
  Q().For([&](GridCellModelComp& tile, const TransformComp& place) {
    Transform& transform = *place.transform;
    const Entity above = grid.GetCell(grid.WorldPosToGridPos(transform.Position()));
    // Only an empty cell lets its tile rise. Under an occupant the last target stays, so a tile
    // remains pressed while a snake rests, and one under a snake that has not moved since the
    // start was never pressed.
    if (!above.IsAlive()) tile.targetScale = Vec3(1);
    if (!above.HasComponent<SkateComp>()) tile.effectMaterialRestoreTimer.Update(Time::Delta());  // it shines below
    if (tile.effectMaterialRestoreTimer.Done()) tile.meshRenderer->material = tile.defaultMaterial;
    const Vec3 scale = transform.LocalScale();
    if (scale == tile.targetScale) return;
    const float gap = glm::distance(scale, tile.targetScale);
    // The step shrinks with the gap: at 60 frames a second it is 6/60, a tenth of what is left.
    // That alone would never arrive, so a gap below 0.0001 is closed at once and the tile then
    // costs no more work.
    transform.SetLocalScale(gap < 1e-4f ? tile.targetScale
                                        : MoveTowards(scale, tile.targetScale, gap * kSharpness * Time::Delta()));
  });
}

}  // namespace Game
