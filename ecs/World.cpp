#include "ecs/World.h"

namespace Vesko::Ecs {

namespace {

World* noWorld = nullptr;

bool includes(const ComponentSet& all, const ComponentSet& some) {
  return (all & some) == some;
}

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
  const bool isHere = bare.worldNumber == number && isAlive(bare.id);
  Archetype* const given = isHere ? slots[bare.id.idx].archetype : nullptr;
  if (!isHere || (given && (openIterations > 0 || !includes(archetype.components, given->components))))
    throw std::logic_error(bare.ToString() + " is dead, already has components or is of another world");
  if (given) {  // by another's construction hook, before its own turn
    if (given != &archetype) move(std::span(&bare.id, 1), given, &archetype);
    return slots[bare.id.idx].row;
  }
  const int row = archetype.append(bare);
  slots[bare.id.idx].row = row;
  slots[bare.id.idx].archetype = &archetype;
  return row;
}

void World::construct(Entity entity, Archetype& archetype) {
  // A hook may add hooks, give the entity more components, move it by destroying others, or end it.
  for (size_t i = 0; i < archetype.hooks.size(); ++i) {
    const Slot* place = placeOf(entity.id);
    if (!place || !includes(place->archetype->components, archetype.components)) return;
    (*archetype.hooks[i])(*place->archetype, place->row);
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
  // An Assign hook may ask for changes while a batch is played: an error of that batch is not the hook's.
  const std::exception_ptr earlier = std::exchange(hookError, nullptr);
  while (!changes.IsEmpty()) playBack();
  if (const std::exception_ptr error = std::exchange(hookError, earlier)) std::rethrow_exception(error);
}

void World::playBack() {
  Changes batch = std::exchange(changes, std::exchange(spareChanges, {}));

  ++openIterations;  // while rows move, hooks can only ask for changes: these are played next
  moverOfSlot.resize(slots.size());
  destroyEntities(batch);
  changeComponents(batch);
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

void World::destroyEntities(const Changes& batch) {
  movers.clear();
  for (EntityId id : batch.destroyed)
    if (isAlive(id)) moverIndex(id);
  destinations.assign(movers.size(), nullptr);
  moveAll();
  for (EntityId id : movers) {
    ++slots[id.idx].generation;
    freeSlots.push_back(id.idx);
  }
}

void World::changeComponents(Changes& batch) {
  movers.clear();
  changedSets.clear();
  const ComponentSet none;
  for (auto& change : batch.components) {
    if (!isAlive(change.entity)) continue;
    const size_t index = moverIndex(change.entity);
    if (index == changedSets.size()) {
      const Archetype* archetype = slots[change.entity.idx].archetype;
      changedSets.push_back(archetype ? archetype->components : none);
    }
    auto hasComponent = changedSets[index][change.component];
    const bool adds = change.value >= 0;
    change.isNew = adds && !hasComponent;
    hasComponent = adds;
  }
  destinations.clear();
  for (const ComponentSet& components : changedSets) destinations.push_back(&archetypeOf(components));
  moveAll();
}

// Where the entity stands among the movers; it joins them if it has not yet.
size_t World::moverIndex(EntityId id) {
  size_t& index = moverOfSlot[id.idx];  // may be left from an earlier batch
  if (index >= movers.size() || movers[index] != id) {
    index = movers.size();
    movers.push_back(id);
  }
  return index;
}

void World::moveAll() {
  const auto origin = [&](size_t i) { return slots[movers[i].idx].archetype; };
  for (size_t begin = 0, end = 0; begin < movers.size(); begin = end) {
    Archetype *from = origin(begin), *to = destinations[begin];
    // Neighbours that go the same way go together, column by column: that is several times faster.
    while (++end < movers.size() && origin(end) == from && destinations[end] == to) {
    }
    if (from != to) move(std::span(movers).subspan(begin, end - begin), from, to);
  }
}

void World::move(std::span<const EntityId> entities, Archetype* from, Archetype* to) {
  leftRows.clear();
  Gaps gaps;
  if (from) {
    callResetHooks(entities, *from, to);
    gaps.end = from->count;
    gaps.allLeave = int(entities.size()) == from->count;
    for (EntityId id : entities) leftRows.push_back(gaps.allLeave ? slots[id.idx].row : leaveRow(id));
    if (gaps.allLeave) from->removeAll();
    gaps.rows = leftRows;
  }
  const int firstRow = to ? to->count : 0;
  for (EntityId id : entities) {
    slots[id.idx].archetype = to;
    if (to) slots[id.idx].row = to->append(Entity(id, number));
  }
  if (!from) return;
  for (int id : from->componentIds) {
    if (to && to->columns[id])
      to->columns[id]->TakeOver(firstRow, *from->columns[id], gaps);
    else
      from->columns[id]->Drop(gaps, remains);
  }
}

// Takes the entity out of its archetype's list; the columns follow. Returns its row.
int World::leaveRow(EntityId id) {
  Archetype& archetype = *slots[id.idx].archetype;
  const int row = slots[id.idx].row;
  archetype.remove(row);
  slots[archetype.entities[row].id.idx].row = row;  // who was last is here now
  return row;
}

void World::callResetHooks(std::span<const EntityId> entities, const Archetype& from, const Archetype* to) {
  if (from.idsWithResetHook.empty()) return;
  for (EntityId entity : entities)
    for (int id : from.idsWithResetHook) {
      if (to && to->columns[id]) continue;
      try {
        from.columns[id]->CallResetHook(slots[entity.idx].row);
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
  if (unsigned(componentId) >= kMaxComponents) throw std::out_of_range("No component has this id");
  World* world = World::of(*this);
  if (!world || (world->openIterations == 0 && !HasComponent(componentId))) return;
  world->deferring([&] { world->changes.Remove(id, componentId); });
}

}  // namespace Vesko::Ecs
