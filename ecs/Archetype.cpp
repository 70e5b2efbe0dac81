/*
 * Keeps the entity list of an archetype and, for queries, a running count of the archetypes that
 * have entities. append and removeAll adjust that count when the first entity comes or the last
 * ones go, so a query with nothing alive is known without a search. Hooks reach archetypes from
 * both sides: Add passes on those a query already has, AddHook serves the archetypes it already
 * knows.
 */
#include "ecs/Archetype.h"

namespace Vesko::Ecs {

Archetype::Archetype(const ComponentSet& components) : components(components) {
  for (int id = 1; id <= ComponentCount(); ++id) {
    if (!components[id]) continue;
    columns[id] = MakeColumn(id);
    componentIds.push_back(id);
    if (columns[id]->HasResetHook()) idsWithResetHook.push_back(id);
  }
}

int Archetype::append(Entity entity) {
  // Entities and columns grow together: the 65th entity adds a second chunk to each, and capacity
  // becomes 128.
  if (count == capacity) {
    entities.AddChunk();
    for (int id : componentIds) columns[id]->AddChunk();
    capacity += kRowsInChunk;
  }
  if (count == 0)
    for (Query* query : queries) ++query->inhabited;
  entities[count] = entity;
  return count++;
}

void Archetype::remove(int row) {
  entities[row] = entities[--count];
}

// Needs count above 0 beforehand, or the queries would subtract an archetype that they do not
// count.
void Archetype::removeAll() {
  count = 0;
  for (Query* query : queries) --query->inhabited;
}

void Query::Add(Archetype& archetype) {
  archetypes.push_back(&archetype);
  rowCounts.push_back(0);
  archetype.queries.push_back(this);
  if (archetype.count > 0) ++inhabited;
  for (const auto& hook : hooks) archetype.hooks.push_back(hook.get());
}

void Query::AddHook(ConstructionHook hook) {
  // Archetypes keep plain pointers to the hooks; these stay valid as the vector grows because each
  // hook has its own allocation.
  hooks.push_back(std::make_unique<ConstructionHook>(std::move(hook)));
  for (Archetype* archetype : archetypes) archetype->hooks.push_back(hooks.back().get());
}

int Query::NumberOfEntities() const {
  int sum = 0;
  for (const Archetype* archetype : archetypes) sum += archetype->count;
  return sum;
}

int Query::CountRows() {
  for (size_t i = 0; i < archetypes.size(); ++i) rowCounts[i] = archetypes[i]->count;
  return int(archetypes.size());
}

Archetype* Query::FirstInhabited() const {
  if (inhabited > 0)
    for (Archetype* archetype : archetypes)
      if (archetype->count > 0) return archetype;
  return nullptr;
}

}  // namespace Vesko::Ecs
