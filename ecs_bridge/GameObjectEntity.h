#pragma once
#include <functional>
#include <vector>

#include "ecs_bridge/Component.h"

// Scene objects become entities and stay linked to them: destroying the entity destroys its object, and the reverse.
namespace Vesko {

struct TransformComp {
  Transform* transform = nullptr;  // objects go at the end of the frame, so it holds while the entity lives
};

struct GameObjectEntityComp {
  Ref<GameObjectEntity> gameObjectEntity;

  static void Reset(GameObjectEntityComp&);  // the entity lets go of its object
};

// Links its object to an entity, and holds the component values that the scene file gives it. They stay as they are,
// so that a pooled object can be bound again, and may be read and written in templates.
class GameObjectEntity : public BehaviourOf<GameObjectEntity> {
 public:
  static constexpr int kUpdateOrder = -1000;  // wakes before all others

  Entity entity;             // without a world before binding, Null after its entity is gone
  bool spawnOnAwake = true;  // false: waits for `Spawn`

  void Spawn();

  template <Ecs::Component C>
  C* Find() {
    return static_cast<C*>(findValue(AuthoredTypeOf<C>()));
  }
  template <Ecs::Component C>
  C& Add(C value = {}) {  // or replaces
    return *static_cast<C*>(AddValue(AuthoredTypeOf<C>())) = std::move(value);
  }
  void* AddValue(const AuthoredType&);  // the one that is there, else a new default value
  template <Ecs::Component C>
  void Remove() {
    removeValue(AuthoredTypeOf<C>());
  }

  void OnCopied(const Behaviour& original, const TreeCopy&) override;
  void Awake() override;
  void OnDestroy() override;

 private:
  friend class Binding;
  friend Entity InstantiatePooled(World&, const GameObject&, const Placement&);
  friend struct GameObjectEntityComp;
  struct Authored {
    const AuthoredType* component;
    AnyValue value;
  };
  void* findValue(const AuthoredType&);
  void removeValue(const AuthoredType&);
  static GameObjectEntity* takeFreeView(const GameObject& prefab);

  std::vector<Authored> authored;
  Ref<const GameObject> pooledFrom;  // the template of a view that is used again
};
VES_FIELDS(GameObjectEntity, spawnOnAwake)

// Turns all awake objects with a link that are none yet into entities, parents before children. Returns how many.
int BindNewGameObjectsToEntities(World&);
int CountNewGameObjects();

// Copies a template and binds it. The entity is that of the shallowest linked object, Null when there is none.
// `prepare` may change the copy, its authored values too, before anything in it wakes.
using Prepare = std::function<void(GameObject& copy)>;
Entity Instantiate(World&, const GameObject& prefab, const Placement& = {}, const Prepare& prepare = {});

// For what comes and goes often: when its entity is destroyed, the object is switched off and waits for the next one.
// Only the root of such a template carries a link.
Entity InstantiatePooled(World&, const GameObject& prefab, const Placement& = {});
class PooledObjectReleaseHandler : public BehaviourOf<PooledObjectReleaseHandler> {
 public:
  virtual void OnRelease() = 0;
};
VES_FIELDS(PooledObjectReleaseHandler)

Entity BindToEntity(GameObject&, World&);  // an existing object: gets a link if it has none
void UnBindGameObject(Entity);             // the entity goes, the object stays

Transform& GetTransform(Entity);
GameObject& GetGameObject(Entity);
Entity EntityOf(const GameObject&);  // of the nearest linked object upwards; Null when there is none

}  // namespace Vesko
