/*
 * Collects the component types before main and numbers them once, when the first World or mask
 * asks. Constructors link the types into a list while EnterStorage notes their column factories;
 * AssignComponentIds joins the two, sorts by name and fills the table by id. Lookups by id or
 * name, and the making of columns, then read that table.
 */
#include "ecs/Component.h"

#include <algorithm>
#include <stdexcept>

namespace Vesko::Ecs {
namespace {

// All are ready before any type registers, whatever order the linker chose.
constinit ComponentType* registered = nullptr;
constinit std::vector<std::pair<ComponentType*, ColumnFactory>> storages;
constinit std::vector<const ComponentType*> types;  // by id; empty until the ids are assigned

const ComponentType& typeOf(int id) {
  if (id < 1 || id > ComponentCount()) throw std::out_of_range("No component has the id " + std::to_string(id));
  return *types[id];
}

}  // namespace

ComponentType::ComponentType(std::string_view typeName) : typeName(typeName), next(registered) {
  if (!types.empty()) throw std::logic_error("A World or a mask was made before main: component ids are incomplete.");
  registered = this;
}

bool EnterStorage(ComponentType& type, ColumnFactory makeColumn) {
  storages.emplace_back(&type, makeColumn);  // the type itself may not be ready yet
  return true;
}

void AssignComponentIds() {
  if (!types.empty()) return;
  for (const auto& [type, makeColumn] : storages) type->makeColumn = makeColumn;
  std::vector<ComponentType*> sorted;
  std::string forgotten;
  for (ComponentType* type = registered; type; type = type->next) {
    sorted.push_back(type);
    // Gathers the names first, so that one error lists every type without storage.
    if (!type->makeColumn) forgotten.append(" ").append(type->typeName);
  }
  if (!forgotten.empty()) throw std::logic_error("No storage: name them in VES_COMPONENTS, in a .cpp:" + forgotten);
  // Id 0 is taken, so 512 slots hold at most 511 types.
  if (sorted.size() >= kMaxComponents) throw std::logic_error("More component types than kMaxComponents.");
  std::ranges::sort(sorted, {}, &ComponentType::typeName);

  types.push_back(nullptr);  // id 0 stands for no component
  for (ComponentType* type : sorted) {
    type->id = int(types.size());
    types.push_back(type);
  }
}

// The table has an extra entry for id 0; while it is still empty the result is -1, and loops over
// the ids do nothing.
int ComponentCount() {
  return int(types.size()) - 1;
}

std::string_view ComponentName(int id) {
  return WithoutScope(typeOf(id).typeName);
}

// Names are compared without namespace; of two types that share one, the lower id wins, the one
// whose full name sorts first.
int FindComponentId(std::string_view name) {
  for (int id = 1; id <= ComponentCount(); ++id)
    if (ComponentName(id) == name) return id;
  return 0;
}

std::unique_ptr<Column> MakeColumn(int id) {
  return typeOf(id).makeColumn();
}

std::string ToString(const ComponentSet& components) {
  std::string names;
  for (int id = 1; id <= ComponentCount(); ++id)
    if (components[id]) names.append(names.empty() ? "" : ",").append(ComponentName(id));
  return names;
}

std::string ToString(const ComponentMask& mask) {
  return "[+] " + ToString(mask.include) + " [-] " + ToString(mask.exclude);
}

}  // namespace Vesko::Ecs
