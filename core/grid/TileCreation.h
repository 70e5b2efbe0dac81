#pragma once
#include "core/grid/Grid.h"
#include "core/grid/TileGenerator8.h"
#include "ecs/System.h"

namespace Vesko {

struct Tile8PlaceHolderComp {};  // marks the cell below it as part of the shape
VES_FIELDS(Tile8PlaceHolderComp)

// Builds joined tiles where a scene has placeholders. No scene of this game has them yet.
class Tile8CreationSystem : public Ecs::SystemBase {
 public:
  void Awake();

 private:
  void fillGrid();
  void placeModels();
};

class Tile8GeneratorLevelController : public BehaviourOf<Tile8GeneratorLevelController> {
 public:
  static constexpr int kUpdateOrder = 1;
  void Awake() override;

 private:
  World world;
  Ecs::SystemManager systems{world};
};
VES_FIELDS(Tile8GeneratorLevelController)

}  // namespace Vesko
