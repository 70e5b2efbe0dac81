#pragma once
// Entities, their components, and the queries that find them.
//
// Memory: all entities with exactly the same components form an archetype, which keeps one column of values per
// component type, row r of each for entity r. Columns consist of chunks of 64 rows that never move. An entity that
// gains or loses a component moves to the end of another archetype; the last row fills its place.
//
// Deferred: while an iteration (Filter::For) is open, adding and removing components and destroying entities are
// recorded, and played back when the outermost one ends: first all destructions, then every changed entity moves once,
// then the added values are written, each in the order asked. Creating entities and reading act at once, always.
#include <exception>
#include <unordered_map>

#include "ecs/Archetype.h"
#include "ecs/Changes.h"
#include "ecs/TypeMap.h"

namespace Vesko::Ecs {

template <class Included = Types<>, class Excluded = Types<>>
class Filter;
class EntityConstructorFactory;

class World {
 public:
  explicit World(int entityCapacity = 64);
  ~World();
  World(const World&) = delete;

  // Without values: an entity that no query sees before it gets a component. With values: created whole.
  template <Component... Ts>
  Entity CreateEntity(Ts... values);
  // Makes a bare entity whole: fill(archetype, row) writes its values, then the construction hooks run.
  template <class Fill>
  void Place(Entity bare, const ComponentSet& components, Fill&& fill);

  Filter<> Q();
  Filter<> Q(const ComponentMask& mask);
  EntityConstructorFactory C();

  // Objects that the systems of a scene share, one of each exact type. The world does not own them.
  template <class T>
  void Inject(T& object);
  template <class T>
  T* GetInjection();

 private:
  friend class Entity;
  template <class, class>
  friend class Filter;
  friend class EntityConstructorFactory;

  struct Slot {
    int generation = 0;
    int row = 0;
    Archetype* archetype = nullptr;  // none before the first component
  };

  static World* of(Entity e) { return worlds[e.worldNumber]; }
  bool isAlive(EntityId id) const {
    return unsigned(id.idx) < slots.size() && slots[id.idx].generation == id.generationId;
  }
  // Where the entity's components are; nullptr when it is dead or has none yet.
  const Slot* placeOf(EntityId id) const {
    if (unsigned(id.idx) >= slots.size()) return nullptr;
    const Slot& slot = slots[id.idx];
    return slot.generation == id.generationId && slot.archetype ? &slot : nullptr;
  }
  static const Slot* placeOf(Entity e) {
    const World* world = of(e);
    return world ? world->placeOf(e.id) : nullptr;
  }

  // Runs work while rows stay where they are; the outermost call plays back what was asked for meanwhile.
  template <class Work>
  void deferring(Work&& work);
  void settle();
  void playBack();
  void destroyEntities(const Changes& batch);
  void changeComponents(Changes& batch);
  size_t moverIndex(EntityId id);
  void moveAll();
  void move(std::span<const EntityId> entities, Archetype* from, Archetype* to);
  int leaveRow(EntityId id);
  void callResetHooks(std::span<const EntityId> entities, const Archetype& from, const Archetype* to);
  void keepHookError();

  Entity newEntity();
  int place(Entity bare, Archetype& archetype);
  void construct(Entity entity, Archetype& archetype);
  Archetype& archetypeOf(const ComponentSet& components);
  Query& queryOf(const ComponentMask& mask);

  static World** worlds;  // by number; nullptr once finished
  uint32_t number;

  std::vector<Slot> slots;
  std::vector<int> freeSlots;
  std::vector<std::unique_ptr<Archetype>> archetypes;
  std::unordered_map<ComponentSet, Archetype*> archetypeBySet;
  Archetype* latestArchetype = nullptr;
  std::vector<std::unique_ptr<Query>> queries;
  std::unordered_map<ComponentMask, Query*> queryByMask;
  TypeMap<Query*> queryByFilter;
  TypeMap<void*> injections;

  int openIterations = 0;
  Changes changes, spareChanges;
  Remains remains;
  std::exception_ptr hookError;

  // Working memory of a playback
  std::vector<EntityId> movers;
  std::vector<Archetype*> destinations;   // of each mover; nullptr: it is destroyed
  std::vector<ComponentSet> changedSets;  // of each mover
  std::vector<size_t> moverOfSlot;
  std::vector<int> leftRows;
};

template <class Work>
void World::deferring(Work&& work) {
  ++openIterations;
  try {
    work();
  } catch (...) {
    if (--openIterations == 0) settle();
    throw;
  }
  if (--openIterations == 0 && !changes.IsEmpty()) settle();
}

template <Component... Ts>
Entity World::CreateEntity(Ts... values) {
  const Entity entity = newEntity();
  if constexpr (sizeof...(Ts) > 0) {
    ComponentSet components;
    (components.set(ComponentInfo<Ts>::Id()), ...);
    Place(entity, components,
          [&](Archetype& archetype, int row) { ((archetype.Get<Ts>(row) = std::move(values)), ...); });
  }
  return entity;
}

template <class Fill>
void World::Place(Entity bare, const ComponentSet& components, Fill&& fill) {
  Archetype& archetype = archetypeOf(components);
  const int row = place(bare, archetype);
  deferring([&] { fill(archetype, row); });
  construct(bare, archetype);
}

template <class T>
void World::Inject(T& object) {
  void*& injection = injections.At<T>();
  if (injection) throw std::logic_error("Injected twice: " + std::string(TypeName<T>()));
  injection = &object;
}

template <class T>
T* World::GetInjection() {
  return static_cast<T*>(injections.At<T>());
}

template <Component T>
void Entity::AddComponent(T value) const {
  if (World* world = World::of(*this)) world->deferring([&] { world->changes.Add(id, std::move(value)); });
}

inline bool Entity::HasComponent(int componentId) const {
  const auto* place = World::placeOf(*this);
  return place && place->archetype->ColumnFor(componentId);
}

template <Component T>
T& Entity::GetComponent() const {
  if (const auto* place = World::placeOf(*this))
    if (auto* column = place->archetype->ColumnFor<T>()) return column->rows[place->row];
  throwMissing(*this, ComponentInfo<T>::Id());
}

}  // namespace Vesko::Ecs

#include "ecs/Construction.h"
#include "ecs/Filter.h"
