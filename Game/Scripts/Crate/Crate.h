#pragma once
#include <vector>

#include "Game/Scripts/Level/CompletedCountdown.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// A crate of any shape over a part of the board. What lies below is locked until enough snakes have got home.
struct CrateComp {
  struct Part {
    Vec2i cell{0};
    Entity inside;  // what held the cell before the crate
  };

  CompletedCountdown requiredSnakes;
  Ref<TextMesh> requiredSnakeCountText;
  Ref<GameObject> damageEffectPrefab, destroyEffectPrefab, hitSoundPrefab, breakSoundPrefab;
  std::vector<Part> parts;
};
VES_FIELDS(CrateComp, requiredSnakes, requiredSnakeCountText, damageEffectPrefab, destroyEffectPrefab, hitSoundPrefab,
           breakSoundPrefab)

class CrateSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

 private:
  void showHit(const CrateComp&);
  void breakOpen(Entity crate, const CrateComp&);
};

}  // namespace Game
