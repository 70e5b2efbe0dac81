#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

enum class SliceSnakeType { Front, Back };  // the half with the head, with the tail
VES_ENUM(SliceSnakeType, Front, Back)

// Half a snake. No hole takes it until its cut end meets that of the other half.
struct SlicedSnakeComp {
  SliceSnakeType sliceSnakeType = SliceSnakeType::Front;
  Ref<GameObject> boneConnectedEffectPrefab, snapSoundEffectPrefab;
  Ref<GameObject> slicedModelGo;  // over the cut end
};
VES_FIELDS(SlicedSnakeComp, boneConnectedEffectPrefab, snapSoundEffectPrefab)

class SlicedSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();

 private:
  void join(Entity front, Entity back);
};

}  // namespace Game
