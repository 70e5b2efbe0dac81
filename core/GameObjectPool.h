#pragma once
#include <vector>

#include "engine/GameObject.h"

namespace Vesko {

// Copies of a template that are switched off instead of destroyed; the latest released is used first.
class GameObjectPool {
 public:
  GameObjectPool() = default;
  explicit GameObjectPool(const GameObject& prefab, int ready = 1) : prefab(prefab) {
    for (int i = 0; i < std::max(ready, 1); ++i) pooledObjects.push_back(Clone(prefab, {.active = false}));
  }

  Transform& GetTransform(Vec3 position, Quat rotation) {
    while (!pooledObjects.empty() && !pooledObjects.back()) pooledObjects.pop_back();  // gone with their scene
    if (pooledObjects.empty()) pooledObjects.push_back(Clone(*prefab, {.active = false}));
    GameObject& object = *pooledObjects.back();
    pooledObjects.pop_back();
    object.transform.SetPose(position, rotation);
    object.SetActive(true);
    return object.transform;
  }
  void ReleaseGameObject(GameObject& view) {
    view.SetActive(false);
    pooledObjects.push_back(view);
  }

 private:
  Ref<const GameObject> prefab;
  std::vector<Ref<GameObject>> pooledObjects;
};

}  // namespace Vesko
