#pragma once
#include <bitset>
#include <string>
#include <string_view>

#include "ecs/Column.h"

namespace Vesko::Ecs {

template <class... Ts>
struct Types {};

template <class T>
consteval std::string_view TypeName() {
  constexpr std::string_view text = __PRETTY_FUNCTION__;  // "... [T = Game::SnakeComp]"
  constexpr size_t begin = text.find("T = ") + 4;
  return text.substr(begin, std::min(text.find(';', begin), text.rfind(']')) - begin);
}

// "SnakeComp" of "Game::SnakeComp"
constexpr std::string_view WithoutScope(std::string_view typeName) {
  const size_t scope = typeName.rfind("::", typeName.find('<'));
  return scope == typeName.npos ? typeName : typeName.substr(scope + 2);
}

// The name marks a component, so that AddComponent(5) or a forgotten wrapper does not compile.
template <class T>
concept Component = std::is_class_v<T> && WithoutScope(TypeName<T>()).find("Comp") != std::string_view::npos;

using ColumnFactory = std::unique_ptr<Column> (*)();

// Using a component type in any typed operation registers it before main. Its id follows from the order of the type
// names: 1 to ComponentCount(), the same in every run and build.
class ComponentType {
 public:
  explicit ComponentType(std::string_view typeName);
  ComponentType(const ComponentType&) = delete;

  const std::string_view typeName;
  ColumnFactory makeColumn = nullptr;  // this and the id are set by AssignComponentIds
  int id = 0;
  ComponentType* const next;
};

template <Component T>
class ComponentInfo {
 public:
  static int Id() { return type.id; }
  static inline ComponentType type{TypeName<T>()};
};

// One file makes the storage of each type, before main, so that all who use the type need not compile it:
//   const bool kWormsAreStored = StoreComponents<WormComp, BurrowComp>();
bool EnterStorage(ComponentType& type, ColumnFactory makeColumn);  // true, so that it can initialise a constant
template <Component... Ts>
bool StoreComponents() {
  return (EnterStorage(ComponentInfo<Ts>::type, [] { return std::unique_ptr<Column>(new ColumnOf<Ts>()); }) && ...);
}

void AssignComponentIds();  // once, and not before main: the first World or mask calls it if nobody else has
int ComponentCount();
std::string_view ComponentName(int id);      // without namespace
int FindComponentId(std::string_view name);  // 0 if there is none
std::unique_ptr<Column> MakeColumn(int id);

inline constexpr int kMaxComponents = 512;  // ids below this; a set fills one cache line
using ComponentSet = std::bitset<kMaxComponents>;
std::string ToString(const ComponentSet& components);  // names, comma-separated

// What a query asks for.
struct ComponentMask {
  ComponentSet include, exclude;

  template <Component... Ts>
  ComponentMask& Include() {
    AssignComponentIds();
    (include.set(ComponentInfo<Ts>::Id()), ...);
    return *this;
  }
  template <Component... Ts>
  ComponentMask& Exclude() {
    AssignComponentIds();
    (exclude.set(ComponentInfo<Ts>::Id()), ...);
    return *this;
  }
  bool Matches(const ComponentSet& components) const {
    return (include & ~components).none() && (exclude & components).none();
  }
  bool operator==(const ComponentMask&) const = default;
};
std::string ToString(const ComponentMask& mask);  // "[+] included [-] excluded"

}  // namespace Vesko::Ecs

template <>
struct std::hash<Vesko::Ecs::ComponentMask> {
  size_t operator()(const Vesko::Ecs::ComponentMask& mask) const {
    const std::hash<Vesko::Ecs::ComponentSet> hash;
    return hash(mask.include) * 31 + hash(mask.exclude);
  }
};
