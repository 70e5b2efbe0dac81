#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <new>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/Math.h"

// One description per type, from which come scenes, settings, saves, recordings and access by name:
//
//   struct BarComp { float fillSpeed = 2; std::vector<int> steps; };
//   VES_FIELDS(BarComp, fillSpeed, steps)             // beside the struct, in its namespace; only what is stored
//   enum class Tool { None, Hammer, Picker };
//   VES_ENUM(Tool, None, Hammer, Picker)
namespace Vesko {

struct Type;

struct Field {
  const char* name;
  std::uint32_t offset;
  const Type* type;
};

struct EnumName {
  std::string_view name;
  std::int64_t value;
};

enum class TypeKind : std::uint8_t { Bool, Integer, Float, Text, Enum, Record, List, Set, Map, Optional, Reference };

// Operations of a container whose type is known only at run time.
struct ContainerOps {
  std::size_t (*count)(const void*);
  void (*clear)(void*);
  void* (*append)(void*);             // lists, optionals: a new default element; nullptr when an array is full
  void* (*insert)(void*, void* key);  // sets: nullptr; maps: the value of that key
  // Stops when `visit` returns false. Sets give each element as key, lists and optionals as value.
  void (*each)(void*, void* context, bool (*visit)(void* context, const void* key, void* value));
};

// What a kind of reference is to those who read and write it: scene objects, entities and assets each derive theirs.
struct ReferenceInfo {
  std::string_view kind;
};

struct Type {
  std::string_view name;
  TypeKind kind;
  std::uint32_t size;
  bool isSigned = false;                               // integers and enums
  bool isVector = false;                               // authored files may write this record as a list of its numbers
  std::span<const Field> (*listFields)() = nullptr;    // records
  std::span<const EnumName> (*listNames)() = nullptr;  // enums
  const Type* key = nullptr;                           // sets and maps
  const Type* element = nullptr;                       // lists, maps and optionals
  const ContainerOps* container = nullptr;
  const ReferenceInfo* reference = nullptr;

  void (*construct)(void*) = nullptr;
  void (*destroy)(void*) = nullptr;
  void (*copy)(void* to, const void* from) = nullptr;  // assigns
  void (*move)(void* to, void* from) = nullptr;        // assigns

  std::span<const Field> Fields() const { return listFields ? listFields() : std::span<const Field>(); }
  std::span<const EnumName> Names() const { return listNames ? listNames() : std::span<const EnumName>(); }
};

template <class T>
const Type& TypeOf();

const Field* FindField(const Type& type, std::string_view name);

// Calls `visit` with every reference inside a value, through records, lists and maps.
using ReferenceVisitor = void (*)(void* context, const Type& type, void* reference);
void WalkReferences(const Type& type, void* value, void* context, ReferenceVisitor visit);
bool MayHoldReferences(const Type& type);

std::string_view NameOfValue(const Type& enumType, std::int64_t value);  // empty when it has none
const EnumName* FindEnumName(const Type& enumType, std::string_view name);

template <class E>
std::string_view NameOf(E value) {
  return NameOfValue(TypeOf<E>(), static_cast<std::int64_t>(value));
}
template <class E>
std::optional<E> ValueOf(std::string_view name) {
  const EnumName* found = FindEnumName(TypeOf<E>(), name);
  return found ? std::optional(static_cast<E>(found->value)) : std::nullopt;
}

// A value of a type known only at run time, with its own memory.
class AnyValue {
 public:
  AnyValue() = default;
  explicit AnyValue(const Type& valueType);  // default constructed
  AnyValue(const Type& valueType, const void* copied);
  AnyValue(const AnyValue& other) : AnyValue() { *this = other; }
  AnyValue(AnyValue&& other) noexcept
      : type(std::exchange(other.type, nullptr)), data(std::exchange(other.data, nullptr)) {}
  AnyValue& operator=(const AnyValue&);
  AnyValue& operator=(AnyValue&& other) noexcept {
    std::swap(type, other.type);
    std::swap(data, other.data);
    return *this;
  }
  ~AnyValue();

  const Type* GetType() const { return type; }  // nullptr when empty
  void* Data() const { return data; }
  template <class T>
  T* As() const {
    return type == &TypeOf<T>() ? static_cast<T*>(data) : nullptr;
  }

 private:
  const Type* type = nullptr;
  void* data = nullptr;
};

// ---- How a C++ type becomes a Type. Specialise ReferenceTraits for an own kind of reference. ----

template <class T>
struct ReferenceTraits {};  // static constexpr / inline static `info`, derived from ReferenceInfo

namespace Detail {

// "SnakeComp" of "Game::SnakeComp"
template <class T>
consteval std::string_view PlainName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "... [T = Game::SnakeComp]" or "... [with T = ...; ...]"
  text.remove_prefix(text.find("T = ") + 4);
  text = text.substr(0, text.find_first_of("];<"));
  const std::size_t scope = text.rfind("::");
  return scope == text.npos ? text : text.substr(scope + 2);
}

template <class T>
constexpr Type Basic(TypeKind kind) {
  Type type{PlainName<T>(), kind, sizeof(T)};
  if constexpr (std::is_default_constructible_v<T>) type.construct = [](void* at) { new (at) T(); };
  type.destroy = [](void* at) { static_cast<T*>(at)->~T(); };
  if constexpr (std::is_copy_assignable_v<T>) {
    type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    type.move = [](void* to, void* from) { *static_cast<T*>(to) = std::move(*static_cast<T*>(from)); };
  }
  return type;
}

template <class T>
concept DescribedRecord = requires(const T* value) { FieldsOf(value); };
template <class T>
concept DescribedEnum = requires(T value) { NamesOf(value); };
template <class T>
concept IsReference = requires { ReferenceTraits<T>::info; };

template <class T>
struct Describe {
  static constexpr Type Make() {
    if constexpr (std::is_same_v<T, bool>) {
      return Basic<T>(TypeKind::Bool);
    } else if constexpr (std::is_integral_v<T>) {
      Type type = Basic<T>(TypeKind::Integer);
      type.isSigned = std::is_signed_v<T>;
      return type;
    } else if constexpr (std::is_floating_point_v<T>) {
      return Basic<T>(TypeKind::Float);
    } else if constexpr (std::is_same_v<T, std::string>) {
      return Basic<T>(TypeKind::Text);
    } else if constexpr (std::is_enum_v<T>) {
      static_assert(DescribedEnum<T>, "Name the values of this enum beside it: VES_ENUM(Type, A, B)");
      Type type = Basic<T>(TypeKind::Enum);
      type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
      type.listNames = [] { return NamesOf(T()); };
      return type;
    } else if constexpr (IsReference<T>) {
      Type type = Basic<T>(TypeKind::Reference);
      type.reference = &ReferenceTraits<T>::info;
      return type;
    } else {
      static_assert(DescribedRecord<T>, "List the stored fields of this type beside it: VES_FIELDS(Type, a, b)");
      Type type = Basic<T>(TypeKind::Record);
      type.listFields = [] { return FieldsOf(static_cast<const T*>(nullptr)); };
      return type;
    }
  }
};

template <class T>
inline constexpr Type kType = Describe<T>::Make();

template <class T, class Visit>
void VisitAll(T& elements, const Visit& visit) {
  for (auto& one : elements)
    if (!visit(one)) return;
}

template <class C, class Element>
constexpr Type MakeContainer(TypeKind kind, const ContainerOps& ops, const Type* key, const Type* element) {
  Type type = Basic<C>(kind);
  type.container = &ops;
  type.key = key;
  type.element = element;
  return type;
}

using Visitor = bool (*)(void* context, const void* key, void* value);

template <class T>
struct Describe<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "std::vector<bool> has no addressable elements: use char or a set");
  using List = std::vector<T>;
  static constexpr ContainerOps kOps{
      [](const void* list) { return static_cast<const List*>(list)->size(); },
      [](void* list) { static_cast<List*>(list)->clear(); },
      [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); }, nullptr,
      [](void* list, void* context, Visitor visit) {
        VisitAll(*static_cast<List*>(list), [&](T& one) { return visit(context, nullptr, &one); });
      }};
  static constexpr Type Make() { return MakeContainer<List, T>(TypeKind::List, kOps, nullptr, &kType<T>); }
};

// Always full: reading overwrites its elements in order.
template <class T, std::size_t N>
struct Describe<std::array<T, N>> {
  using List = std::array<T, N>;
  static constexpr ContainerOps kOps{[](const void*) { return N; }, [](void*) {}, nullptr, nullptr,
                                     [](void* list, void* context, Visitor visit) {
                                       VisitAll(*static_cast<List*>(list),
                                                [&](T& one) { return visit(context, nullptr, &one); });
                                     }};
  static constexpr Type Make() { return MakeContainer<List, T>(TypeKind::List, kOps, nullptr, &kType<T>); }
};

template <class Set>
struct DescribeSet {
  using Key = typename Set::key_type;
  static constexpr ContainerOps kOps{[](const void* set) { return static_cast<const Set*>(set)->size(); },
                                     [](void* set) { static_cast<Set*>(set)->clear(); }, nullptr,
                                     [](void* set, void* key) -> void* {
                                       static_cast<Set*>(set)->insert(std::move(*static_cast<Key*>(key)));
                                       return nullptr;
                                     },
                                     [](void* set, void* context, Visitor visit) {
                                       VisitAll(*static_cast<Set*>(set),
                                                [&](const Key& one) { return visit(context, &one, nullptr); });
                                     }};
  static constexpr Type Make() { return MakeContainer<Set, Key>(TypeKind::Set, kOps, &kType<Key>, nullptr); }
};
template <class T, class C>
struct Describe<std::set<T, C>> : DescribeSet<std::set<T, C>> {};
template <class T>
struct Describe<std::unordered_set<T>> : DescribeSet<std::unordered_set<T>> {};

template <class Map>
struct DescribeMap {
  using Key = typename Map::key_type;
  using Value = typename Map::mapped_type;
  static constexpr ContainerOps kOps{
      [](const void* map) { return static_cast<const Map*>(map)->size(); },
      [](void* map) { static_cast<Map*>(map)->clear(); }, nullptr,
      [](void* map, void* key) -> void* { return &(*static_cast<Map*>(map))[std::move(*static_cast<Key*>(key))]; },
      [](void* map, void* context, Visitor visit) {
        VisitAll(*static_cast<Map*>(map), [&](auto& pair) { return visit(context, &pair.first, &pair.second); });
      }};
  static constexpr Type Make() { return MakeContainer<Map, Value>(TypeKind::Map, kOps, &kType<Key>, &kType<Value>); }
};
template <class K, class V, class C>
struct Describe<std::map<K, V, C>> : DescribeMap<std::map<K, V, C>> {};
template <class K, class V>
struct Describe<std::unordered_map<K, V>> : DescribeMap<std::unordered_map<K, V>> {};

template <class T>
struct Describe<std::optional<T>> {
  using Optional = std::optional<T>;
  static constexpr ContainerOps kOps{
      [](const void* optional) { return std::size_t(static_cast<const Optional*>(optional)->has_value()); },
      [](void* optional) { static_cast<Optional*>(optional)->reset(); },
      [](void* optional) -> void* { return &static_cast<Optional*>(optional)->emplace(); }, nullptr,
      [](void* optional, void* context, Visitor visit) {
        if (auto& one = *static_cast<Optional*>(optional)) visit(context, nullptr, &*one);
      }};
  static constexpr Type Make() { return MakeContainer<Optional, T>(TypeKind::Optional, kOps, nullptr, &kType<T>); }
};

// The fields of a base class, then the own ones.
template <class T, class Base>
std::vector<Field> JoinFields(std::span<const Field> own) {
  const auto* derived = reinterpret_cast<const T*>(std::uintptr_t{4096});
  const auto shift = reinterpret_cast<std::uintptr_t>(static_cast<const Base*>(derived)) - 4096;
  std::vector<Field> all;
  for (Field field : kType<Base>.Fields()) {
    field.offset += static_cast<std::uint32_t>(shift);
    all.push_back(field);
  }
  all.insert(all.end(), own.begin(), own.end());
  return all;
}

}  // namespace Detail

template <class T>
const Type& TypeOf() {
  return Detail::kType<T>;
}

// Applies `macro(a)` to every argument.
#define VES_FOR_EACH(macro, ...) __VA_OPT__(VES_EXPAND4(VES_FOR_EACH_STEP(macro, __VA_ARGS__)))
#define VES_FOR_EACH_STEP(macro, a, ...) macro(a) __VA_OPT__(VES_FOR_EACH_AGAIN VES_PARENS(macro, __VA_ARGS__))
#define VES_FOR_EACH_AGAIN() VES_FOR_EACH_STEP
#define VES_PARENS ()
#define VES_EXPAND4(...) VES_EXPAND3(VES_EXPAND3(VES_EXPAND3(VES_EXPAND3(__VA_ARGS__))))
#define VES_EXPAND3(...) VES_EXPAND2(VES_EXPAND2(VES_EXPAND2(VES_EXPAND2(__VA_ARGS__))))
#define VES_EXPAND2(...) VES_EXPAND1(VES_EXPAND1(VES_EXPAND1(VES_EXPAND1(__VA_ARGS__))))
#define VES_EXPAND1(...) __VA_ARGS__

// Our compilers support offsets in classes with bases, and warn all the same. A last empty entry allows for no fields.
#define VES_FIELD(member) {#member, offsetof(Self, member), &::Vesko::Detail::kType<decltype(Self::member)>},
#define VES_FIELD_LIST(T, ...)                                                                            \
  using Self [[maybe_unused]] = T;                                                                        \
  _Pragma("GCC diagnostic push")                                                                          \
      _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"") static constexpr ::Vesko::Field kOwn[] = { \
          VES_FOR_EACH(VES_FIELD, __VA_ARGS__){nullptr, 0, nullptr}};                                     \
  _Pragma("GCC diagnostic pop") const std::span<const ::Vesko::Field> own(kOwn, std::size(kOwn) - 1);

#define VES_FIELDS(T, ...)                                    \
  inline std::span<const ::Vesko::Field> FieldsOf(const T*) { \
    VES_FIELD_LIST(T, __VA_ARGS__)                            \
    return own;                                               \
  }

#define VES_FIELDS_FROM(T, Base, ...)                                                         \
  inline std::span<const ::Vesko::Field> FieldsOf(const T*) {                                 \
    VES_FIELD_LIST(T, __VA_ARGS__)                                                            \
    static const std::vector<::Vesko::Field> all = ::Vesko::Detail::JoinFields<T, Base>(own); \
    return all;                                                                               \
  }

#define VES_ENUM_VALUE(value) {#value, static_cast<std::int64_t>(Self::value)},
#define VES_ENUM(E, ...)                                                                       \
  inline std::span<const ::Vesko::EnumName> NamesOf(E) {                                       \
    using Self = E;                                                                            \
    static constexpr ::Vesko::EnumName kNames[] = {VES_FOR_EACH(VES_ENUM_VALUE, __VA_ARGS__)}; \
    return kNames;                                                                             \
  }

// The engine's own small values.
#define VES_VECTOR_TYPE(T, ...)                                                                        \
  template <>                                                                                          \
  struct Detail::Describe<T> {                                                                         \
    static constexpr Type Make() {                                                                     \
      Type type = Basic<T>(TypeKind::Record);                                                          \
      type.isVector = true;                                                                            \
      type.listFields = []() -> std::span<const Field> { VES_FIELD_LIST(T, __VA_ARGS__) return own; }; \
      return type;                                                                                     \
    }                                                                                                  \
  };
VES_VECTOR_TYPE(Vec2, x, y)
VES_VECTOR_TYPE(Vec2i, x, y)
VES_VECTOR_TYPE(Vec3, x, y, z)
VES_VECTOR_TYPE(Vec4, x, y, z, w)
VES_VECTOR_TYPE(Quat, x, y, z, w)
VES_VECTOR_TYPE(Color, r, g, b, a)

}  // namespace Vesko
