#pragma once
#include <map>
#include <memory>

#include "core/Timer.h"
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

using namespace Vesko;

// The tile of a cell. It gives way a little and lights up when something steps on it.
struct GridCellModelComp {
  Ref<MeshRenderer> meshRenderer;
  std::shared_ptr<Material> secondMaterial;  // of every other tile
  float normalEffectDuration = 0.25f;        // seconds that it stays lit after a step
  float skateEffectDuration = 0.5f;
  float effectColorMultiplier = 1.06f;

  Timer effectMaterialRestoreTimer;
  Vec3 targetScale{1};
  std::shared_ptr<Material> defaultMaterial;

  static void Bind(GridCellModelComp&, GameObjectEntity&);
};
VES_FIELDS(GridCellModelComp, meshRenderer, secondMaterial, normalEffectDuration, skateEffectDuration,
           effectColorMultiplier)

class GridCellModelSystem : public Ecs::SystemBase {
 public:
  void Awake();  // lays the tray and the tiles; cells that nothing enters get none
  void Update();

  Entity CreateTile(Vec2i cell);    // also where a wall has broken
  Entity TileAt(Vec2i cell) const;  // Null where there is none
  void SetTargetScale(Vec2i cell, Vec3 scale);
  void GridColorEffect(Vec2i cell, bool skate);  // lights the tile up

 private:
  GridContainer<Entity> gridCellModelEntitiesOnGrid;
  std::map<std::shared_ptr<Material>, std::shared_ptr<Material>> litMaterials;  // by a tile's own
  Ref<GameObject> parent;
};

}  // namespace Game
