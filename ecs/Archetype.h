#pragma once
#include <functional>

#include "ecs/Entity.h"

namespace Vesko::Ecs {

class Archetype;
struct Query;
using ConstructionHook = std::function<void(Archetype&, int row)>;

// All entities with exactly the same components: row r of every column belongs to the entity in row r.
class Archetype {
 public:
  explicit Archetype(const ComponentSet& components);

  const ComponentSet components;
  Entity EntityAt(int row) const { return entities[row]; }
  const Entity* Entities(int chunk) const { return entities.Chunk(chunk); }

  Column* ColumnFor(int componentId) const { return columns.at(componentId).get(); }  // nullptr if it has none
  template <Component T>
  ColumnOf<T>* ColumnFor() const {
    return static_cast<ColumnOf<T>*>(columns[ComponentInfo<T>::Id()].get());
  }
  template <Component T>
  T* Chunk(int index) const {
    return ColumnFor<T>()->rows.Chunk(index);
  }
  template <Component T>
  T& Get(int row) const {
    return ColumnFor<T>()->rows[row];
  }

 private:
  friend class World;
  friend struct Query;

  int append(Entity entity);
  void remove(int row);  // one of several; entities only: the columns follow
  void removeAll();

  int count = 0;
  int capacity = kRowsInChunk;
  Rows<Entity> entities;
  std::array<std::unique_ptr<Column>, kMaxComponents> columns;  // by component id, empty where the archetype lacks it
  std::vector<int> componentIds;                                // ascending
  std::vector<int> idsWithResetHook;
  std::vector<Query*> queries;                 // those that match
  std::vector<const ConstructionHook*> hooks;  // run for entities created whole, in the order they were attached
};

// All archetypes that match a mask, in the order in which they were made.
struct Query {
  explicit Query(const ComponentMask& mask) : mask(mask) {}

  const ComponentMask mask;
  std::vector<Archetype*> archetypes;
  int inhabited = 0;           // archetypes that have entities: a query without any costs nothing
  std::vector<int> rowCounts;  // what the iteration that began last may visit; one that runs meanwhile reads them too
  std::vector<std::unique_ptr<ConstructionHook>> hooks;

  void Add(Archetype& archetype);
  void AddHook(ConstructionHook hook);
  int NumberOfEntities() const;
  int CountRows();  // fills rowCounts; returns how many archetypes there are now
  Archetype* FirstInhabited() const;
  template <class Visit>
  void ForRows(Visit visit);  // visit(archetype, row count) for archetypes with rows, until it returns false
};

template <class Visit>
void Query::ForRows(Visit visit) {
  const int end = CountRows();
  for (int i = 0; i < end; ++i)
    if (rowCounts[i] > 0 && !visit(*archetypes[i], rowCounts[i])) return;
}

}  // namespace Vesko::Ecs
