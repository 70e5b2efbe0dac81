#include "ecs/World.h"

namespace Vesko::Ecs {

namespace {

World* noWorld = nullptr;

}  // namespace

constinit World** World::worlds = &noWorld;

World::World(int entityCapacity) {
  AssignComponentIds();
  static auto& all = *new std::vector<World*>{noWorld};  // never freed: static objects may hold entities to the end
  number = uint32_t(all.size());
  all.push_back(this);
  worlds = all.data();
  slots.reserve(entityCapacity);
  slots.push_back({-1});  // so that the first entity has index 1
}

World::~World() {
  // Destructors of components find their entities dead, not half gone.
  worlds[number] = nullptr;
}

Entity World::newEntity() {
  int idx = int(slots.size());
  if (freeSlots.empty()) {
    slots.emplace_back();
  } else {
    idx = freeSlots.back();
    freeSlots.pop_back();
  }
  return Entity({idx, slots[idx].generation}, number);
}

int World::place(Entity bare, Archetype& archetype) {
  if (bare.worldNumber != number || !isAlive(bare.id) || slots[bare.id.idx].archetype)
    throw std::logic_error(bare.ToString() + " is dead, already has components or is of another world");
  const int row = archetype.append(bare);
  slots[bare.id.idx].row = row;
  slots[bare.id.idx].archetype = &archetype;
  return row;
}

void World::construct(Entity entity, Archetype& archetype) {
  // A hook may add hooks, move the entity by destroying others, or end it.
  for (size_t i = 0; i < archetype.hooks.size(); ++i) {
    const Slot* place = placeOf(entity.id);
    if (!place || place->archetype != &archetype) return;
    (*archetype.hooks[i])(archetype, place->row);
  }
}

Archetype& World::archetypeOf(const ComponentSet& components) {
  if (latestArchetype && latestArchetype->components == components) return *latestArchetype;
  Archetype*& archetype = archetypeBySet[components];
  if (!archetype) {
    archetype = archetypes.emplace_back(std::make_unique<Archetype>(components)).get();
    for (const auto& query : queries)
      if (query->mask.Matches(components)) query->Add(*archetype);
  }
  return *(latestArchetype = archetype);
}

Query& World::queryOf(const ComponentMask& mask) {
  Query*& query = queryByMask[mask];
  if (!query) {
    query = queries.emplace_back(std::make_unique<Query>(mask)).get();
    for (const auto& archetype : archetypes)
      if (mask.Matches(archetype->components)) query->Add(*archetype);
  }
  return *query;
}

void World::settle() {
  while (!changes.IsEmpty()) playBack();
  if (hookError) std::rethrow_exception(std::exchange(hookError, nullptr));
}

void World::playBack() {
  Changes batch = std::exchange(changes, std::exchange(spareChanges, {}));

  ++openIterations;  // while rows move, hooks can only ask for changes: these are played next
  for (EntityId id : batch.destroyed)
    if (isAlive(id)) destroy(id);
  collectChangedEntities(batch);
  moveChangedEntities();
  --openIterations;

  for (const auto& change : batch.components) {
    if (change.value < 0) continue;
    const Slot* place = placeOf(change.entity);
    Column* column = place ? place->archetype->ColumnFor(change.component) : nullptr;
    if (!column) continue;  // destroyed, or removed again in the same batch
    try {
      column->MoveIn(place->row, batch.Value(change), change.isNew);
    } catch (...) {
      keepHookError();
    }
  }

  ++openIterations;  // the destructors of values may ask for changes, too
  std::exchange(remains, {});
  batch.Clear();
  --openIterations;
  spareChanges = std::move(batch);
}

void World::collectChangedEntities(Changes& batch) {
  changedEntities.clear();
  changedSets.clear();
  changeOfSlot.resize(slots.size());
  for (auto& change : batch.components) {
    if (!isAlive(change.entity)) continue;
    int& index = changeOfSlot[change.entity.idx];  // may be left from an earlier batch
    if (index >= int(changedEntities.size()) || changedEntities[index] != change.entity) {
      index = int(changedEntities.size());
      changedEntities.push_back(change.entity);
      const Archetype* archetype = slots[change.entity.idx].archetype;
      changedSets.push_back(archetype ? archetype->components : ComponentSet());
    }
    const bool adds = change.value >= 0;
    change.isNew = adds && !changedSets[index][change.component];
    changedSets[index][change.component] = adds;
  }
}

void World::moveChangedEntities() {
  const auto archetypeAt = [&](size_t i) { return slots[changedEntities[i].idx].archetype; };
  for (size_t begin = 0, end = 0; begin < changedEntities.size(); begin = end) {
    Archetype* from = archetypeAt(begin);
    Archetype& to = archetypeOf(changedSets[begin]);
    // Neighbours that go the same way go together, which is several times faster.
    while (++end < changedEntities.size() && archetypeAt(end) == from && changedSets[end] == to.components) {
    }
    if (from != &to) move(std::span(changedEntities).subspan(begin, end - begin), from, to);
  }
}

void World::move(std::span<const EntityId> entities, Archetype* from, Archetype& to) {
  if (from)
    for (EntityId id : entities) callResetHooks(*from, slots[id.idx].row, to.components);

  const int firstRow = to.count, end = from ? from->count : 0;
  leftRows.clear();
  for (EntityId id : entities) {
    if (from) leftRows.push_back(leaveRow(id));
    slots[id.idx].row = to.append(Entity(id, number));
    slots[id.idx].archetype = &to;
  }
  if (!from) return;
  const Gaps gaps{leftRows, end};
  for (int id : from->componentIds) {
    if (to.columns[id])
      to.columns[id]->TakeOver(firstRow, *from->columns[id], gaps);
    else
      from->columns[id]->Drop(gaps, remains);
  }
}

void World::destroy(EntityId id) {
  if (Archetype* archetype = slots[id.idx].archetype) {
    callResetHooks(*archetype, slots[id.idx].row, {});
    const int end = archetype->count, row = leaveRow(id);
    const Gaps gap{{&row, 1}, end};
    for (int component : archetype->componentIds) archetype->columns[component]->Drop(gap, remains);
  }
  slots[id.idx].archetype = nullptr;
  ++slots[id.idx].generation;
  freeSlots.push_back(id.idx);
}

// Takes the entity out of its archetype's list; the columns follow. Returns its row.
int World::leaveRow(EntityId id) {
  Archetype& archetype = *slots[id.idx].archetype;
  const int row = slots[id.idx].row;
  archetype.remove(row);
  slots[archetype.entities[row].id.idx].row = row;  // who was last is here now
  return row;
}

void World::callResetHooks(const Archetype& archetype, int row, const ComponentSet& staying) {
  for (int id : archetype.idsWithResetHook) {
    if (staying[id]) continue;
    try {
      archetype.columns[id]->CallResetHook(row);
    } catch (...) {
      keepHookError();
    }
  }
}

// A hook that throws must not cost the other changes of its batch: the first error leaves when all are done.
void World::keepHookError() {
  if (!hookError) hookError = std::current_exception();
}

bool Entity::IsAlive() const {
  const World* world = World::of(*this);
  return world && world->isAlive(id);
}

World& Entity::world() const {
  if (World* world = World::of(*this)) return *world;
  throw std::logic_error(ToString() + " has no world, or one that has ended");
}

std::string Entity::ToString() const {
  if (worldNumber == 0) return IsNull() ? "Entity.Null" : "Entity - Undefined";
  return "Entity " + std::to_string(id.idx) + "," + std::to_string(id.generationId);
}

void Entity::throwMissing(Entity entity, int componentId) {
  throw std::logic_error(entity.ToString() + " is dead or has no " + std::string(ComponentName(componentId)));
}

void Entity::Destroy() const {
  if (World* world = World::of(*this)) world->deferring([&] { world->changes.destroyed.push_back(id); });
}

ComponentSet Entity::Components() const {
  const auto* place = World::placeOf(*this);
  return place ? place->archetype->components : ComponentSet();
}

void* Entity::FindComponent(int componentId) const {
  const auto* place = World::placeOf(*this);
  Column* column = place ? place->archetype->ColumnFor(componentId) : nullptr;
  return column ? column->At(place->row) : nullptr;
}

void Entity::AddComponent(int componentId, const void* value) const {
  if (World* world = World::of(*this)) world->deferring([&] { world->changes.Add(id, componentId, value); });
}

void Entity::RemoveComponent(int componentId) const {
  if (componentId < 1 || componentId > ComponentCount()) throw std::out_of_range("No component has this id");
  if (World* world = World::of(*this)) world->deferring([&] { world->changes.Remove(id, componentId); });
}

}  // namespace Vesko::Ecs
