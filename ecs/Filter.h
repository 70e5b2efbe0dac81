#pragma once
#include "ecs/Callback.h"
#include "ecs/World.h"

namespace Vesko::Ecs {

// The components of the first entity that a filter found. Kept over frames it shows whatever entity is first then.
template <Component... Ts>
class ComponentRef {
 public:
  ComponentRef() = default;
  explicit ComponentRef(const Archetype& archetype) : first(&archetype.Get<Ts>(0)...) {}

  explicit operator bool() const { return std::get<0>(first) != nullptr; }  // false: no entity matched
  template <Component T>
  T& Get() const {
    if (T* value = std::get<T*>(first)) return *value;
    throw std::logic_error("No entity matched when this was looked up: " + std::string(TypeName<T>()));
  }

 private:
  std::tuple<Ts*...> first;
};

// Which entities: those with all included and none of the excluded components. Includes and excludes are part of the
// type, so the query behind a filter is found by the type's number instead of by its mask.
template <class... Included, class... Excluded>
class Filter<Types<Included...>, Types<Excluded...>> {
 public:
  template <Component... Ts>
  auto Include() const {
    return Filter<Types<Included..., Ts...>, Types<Excluded...>>(world, startMask);
  }
  template <Component... Ts>
  auto Exclude() const {
    return Filter<Types<Included...>, Types<Excluded..., Ts...>>(world, startMask);
  }

  // Calls back for every entity that matches now and has the components of the callback's parameters:
  //   For([&](Entity snake, SnakeComp& body, const SnakeModelComp& model) { ... })
  // Entities that come to match meanwhile are left out.
  template <class F>
  void For(F&& callback) const {
    using Parameters = Callback<std::remove_cvref_t<F>>;
    Query& query = including(typename Parameters::Components()).query();
    if (query.inhabited == 0) return;
    world->deferring([&] {
      query.ForRows([&](Archetype& archetype, int rows) { return Parameters::CallForRows(callback, archetype, rows); });
    });
  }

  // The first match. Without types: the entity, or Entity() if there is none.
  template <Component... Ts>
  auto Singleton() const {
    if constexpr (sizeof...(Ts) == 0) {
      const Archetype* archetype = query().FirstInhabited();
      return archetype ? archetype->EntityAt(0) : Entity();
    } else {
      const Archetype* archetype = Include<Ts...>().query().FirstInhabited();
      return archetype ? ComponentRef<Ts...>(*archetype) : ComponentRef<Ts...>();
    }
  }

  bool IsEmpty() const { return query().inhabited == 0; }
  int NumberOfEntities() const { return query().NumberOfEntities(); }
  int GetEntities(std::span<Entity> results) const;  // as many as fit; returns how many
  void DestroyAll() const {
    For([](Entity entity) { entity.Destroy(); });
  }
  template <Component T>
  void RemoveComponentAll() const {
    For([](Entity entity) { entity.RemoveComponent<T>(); });
  }

 private:
  friend class World;
  template <class, class>
  friend class Filter;

  Filter(World* world, const ComponentMask* startMask) : world(world), startMask(startMask) {}

  template <class... Ts>
  auto including(Types<Ts...>) const {
    return Include<Ts...>();
  }

  Query& query() const {
    Query*& known = world->queryByFilter.template At<Filter>();
    return known && !startMask ? *known : findQuery(known);
  }
  // Apart from query(), which is compiled into every system a dozen times.
  [[gnu::noinline]] Query& findQuery(Query*& known) const {
    ComponentMask mask = startMask ? *startMask : ComponentMask();
    Query& query = world->queryOf(mask.Include<Included...>().template Exclude<Excluded...>());
    if (!startMask) known = &query;
    return query;
  }

  World* world;
  const ComponentMask* startMask;  // known only at run time; the world owns it
};

template <class... Included, class... Excluded>
int Filter<Types<Included...>, Types<Excluded...>>::GetEntities(std::span<Entity> results) const {
  size_t found = 0;
  query().ForRows([&](Archetype& archetype, int rows) {
    for (int row = 0; row < rows && found < results.size(); ++row) results[found++] = archetype.EntityAt(row);
    return found < results.size();
  });
  return int(found);
}

inline Filter<> World::Q() {
  return Filter<>(this, nullptr);
}
inline Filter<> World::Q(const ComponentMask& mask) {
  return Filter<>(this, &queryOf(mask).mask);
}

}  // namespace Vesko::Ecs
