#pragma once
#include "ecs/Entity.h"

namespace Vesko::Ecs {

// What was asked for while an iteration ran, in that order.
class Changes {
 public:
  struct Change {
    EntityId entity;
    int component;
    int value;           // its row among the recorded values; -1: remove the component
    bool isNew = false;  // known at playback
  };
  std::vector<EntityId> destroyed;
  std::vector<Change> components;

  bool IsEmpty() const { return destroyed.empty() && components.empty(); }

  template <Component T>
  void Add(EntityId entity, T value) {
    const int id = ComponentInfo<T>::Id();
    const int row = newValue(id);
    static_cast<ColumnOf<T>&>(*values[id].column).rows[row] = std::move(value);
    components.emplace_back(entity, id, row);
  }
  void Add(EntityId entity, int component, const void* value) {
    const int row = newValue(component);
    values[component].column->CopyIn(row, value, false);
    components.emplace_back(entity, component, row);
  }
  void Remove(EntityId entity, int component) { components.emplace_back(entity, component, -1); }
  void* Value(const Change& change) const { return values[change.component].column->At(change.value); }
  void Clear();

 private:
  struct Values {
    std::unique_ptr<Column> column;
    int count = 0, capacity = kRowsInChunk;
  };
  std::vector<Values> values;  // by component id

  int newValue(int component);
};

}  // namespace Vesko::Ecs
