#pragma once
#include <vector>

#include "core/PathMath.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// When it gets home, a rocket flies to each of the walls that wait for one.
struct FireworkHolderSnakeComp {
  Ref<GameObject> fireworkBoxEntityPrefab;
  Entity fireworkBoxEntity;
};
VES_FIELDS(FireworkHolderSnakeComp, fireworkBoxEntityPrefab)

struct FireworkBoxComp {
  Ref<GameObject> fireworkModel;  // lights when this has sunk into the hole
  Ref<GameObject> fireworkEntityPrefab, fireworkSoundEntityPrefab;
  Entity targetSnakeEntity;  // who carries it
};
VES_FIELDS(FireworkBoxComp, fireworkModel, fireworkEntityPrefab, fireworkSoundEntityPrefab)

struct FireworkComp {
  Ref<GameObject> rocketDustParticleGo;
};
VES_FIELDS(FireworkComp, rocketDustParticleGo)

struct FireworkWallComp {
  Ref<GameObject> wallDestroyEffectGo, wallBreakSoundEntityPrefab;
};
VES_FIELDS(FireworkWallComp, wallDestroyEffectGo, wallBreakSoundEntityPrefab)

// On a rocket in the air.
struct FireworkMovementComp {
  Entity targetWallEntity;
  std::vector<Vec3> movementPath;
  PathWalker movementWalker;
};

class FireworkSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();

 private:
  void launch(Entity box, const FireworkBoxComp&, Vec3 from);
  void breakWall(Entity wall);
};

}  // namespace Game
