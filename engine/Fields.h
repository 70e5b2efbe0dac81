/*
 * Builds a Type for each C++ type at compile time. The macros give a struct or enum its FieldsOf
 * or NamesOf, the concepts sort a type by what it offers, and Describe fills a table of plain
 * function pointers that build, copy and destroy its values or reach into containers. Other code
 * can then handle a value through its Type and a void pointer, without templates. The kinds of a
 * base are entered separately, by static constants.
 */
#pragma once
#include <array>
#include <concepts>
#include <map>
#include <memory>
#include <new>
#include <optional>
#include <set>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/Math.h"
#include "engine/Type.h"

// One description per type. From it come scenes, templates, settings, saves, recordings and access by name.
//
//   struct BarComp { float fillSpeed = 2; std::vector<int> steps; };
//   VES_FIELDS(BarComp, fillSpeed, steps)             // beside the struct, in its namespace; only what is stored
//
//   struct WideBarComp : BarComp { float width = 1; };
//   VES_FIELDS_FROM(WideBarComp, BarComp, width)      // those of the base come first
//
//   enum class Tool { None, Hammer, Picker };
//   VES_ENUM(Tool, None, Hammer, Picker)
//
// Members may be numbers, bool, std::string, described enums and structs, the vectors of Math.h, references (below),
// and std::vector, array, map, set, unordered_map, unordered_set and optional of all these. A std::shared_ptr is an
// optional that copies share until one of them is read anew.
//
// Rows of several kinds are described structs with one base that has virtual functions. A std::shared_ptr of the base
// holds any of those that a .cpp entered, and texts name them: {"type": "WideBar", "width": 2}.
//
//   VES_KINDS(Bar, WideBar, HighBar)
namespace Vesko {

// Empty for a value that VES_ENUM doesn't list.
template <class E>
std::string_view NameOf(E value) {
  return NameOfValue(TypeOf<E>(), static_cast<std::int64_t>(value));
}
// Empty for a name that VES_ENUM doesn't list; upper and lower case count.
template <class E>
std::optional<E> ValueOf(std::string_view name) {
  const EnumName* found = FindEnumName(TypeOf<E>(), name);
  return found ? std::optional(static_cast<E>(found->value)) : std::nullopt;
}

// Makes T a reference: specialise it with a static constant `info`, which is or derives from ReferenceInfo.
template <class T>
struct ReferenceTraits {};

namespace Detail {

// Short values that authored files may write as a list of their numbers.
template <class T, class... Vectors>
concept IsOneOf = (std::same_as<T, Vectors> || ...);
template <class T>
concept IsMathVector = IsOneOf<T, Vec2, Vec2i, Vec3, Vec4, Quat, Color>;

// The general ReferenceTraits has no info, so this is false until somebody specialises it for the
// type.
template <class T>
concept IsReference = requires { ReferenceTraits<T>::info; };
template <class T>
concept IsMap = requires { typename T::mapped_type; };
// Maps have a key_type, too: only the missing mapped_type tells a set.
template <class T>
concept IsSet = requires { typename T::key_type; } && !IsMap<T>;
// Compares the whole type, so a vector with an allocator of its own doesn't match.
template <class T>
concept IsVector = std::same_as<T, std::vector<typename T::value_type>>;
template <class T>
concept IsArray = requires {
  typename T::value_type;
  std::tuple_size<T>::value;
};
template <class T>
concept IsShared = std::same_as<T, std::shared_ptr<typename T::element_type>>;
// Polymorphic, so that typeid and dynamic_cast find what the pointer really holds.
template <class T>
concept IsAnyKind = IsShared<T> && std::is_polymorphic_v<typename T::element_type>;
template <class T>
concept IsOptional = IsShared<T> || std::same_as<T, std::optional<typename T::value_type>>;
// The call is only checked, not made. FieldsOf is found through the namespace of the type, which
// is why the macros stand beside it.
template <class T>
concept IsDescribedRecord = requires(const T* value) { FieldsOf(value); };
template <class T>
concept IsDescribedEnum = requires(T value) { NamesOf(value); };

// Picks at compile time what a container can do and leaves out the rest: an array has a fixed
// size, so it gets neither clear nor append.
template <class C>
constexpr ContainerOps MakeContainerOps() {
  ContainerOps ops{};
  if constexpr (IsOptional<C>) {
    ops.count = [](const void* at) { return std::size_t(*static_cast<const C*>(at) ? 1 : 0); };
    ops.clear = [](void* at) { static_cast<C*>(at)->reset(); };
    // Fills an empty optional; a full one keeps its value, as there is no room for a second. A
    // full shared pointer moves to a copy of its own with the same value.
    ops.append = [](void* at) -> void* {
      C& optional = *static_cast<C*>(at);
      if constexpr (IsShared<C>) {
        using Element = typename C::element_type;
        optional = optional ? std::make_shared<Element>(*optional) : std::make_shared<Element>();  // others keep theirs
      } else if (!optional) {
        optional.emplace();
      }
      return &*optional;
    };
  } else {
    ops.count = [](const void* at) { return static_cast<const C*>(at)->size(); };
    if constexpr (!IsArray<C>) ops.clear = [](void* at) { static_cast<C*>(at)->clear(); };
  }
  if constexpr (IsVector<C>) {
    // The address holds until the next append, which may move all elements.
    ops.append = [](void* at) -> void* { return &static_cast<C*>(at)->emplace_back(); };
    ops.removeLast = [](void* at) { static_cast<C*>(at)->pop_back(); };
  } else if constexpr (IsMap<C>)
    ops.insert = [](void* at, void* key) -> void* {
      // A key that is there already gives its present element, not a fresh one. The key is handed
      // over, so the caller can't count on its value afterwards.
      return &(*static_cast<C*>(at))[std::move(*static_cast<typename C::key_type*>(key))];
    };
  else if constexpr (IsSet<C>)
    ops.insert = [](void* at, void* key) -> void* {
      // Doubles are dropped. A set has nothing beside its keys, hence nullptr.
      static_cast<C*>(at)->insert(std::move(*static_cast<typename C::key_type*>(key)));
      return nullptr;
    };
  ops.each = [](void* at, void* context, void (*visit)(void*, const void*, void*)) {
    C& container = *static_cast<C*>(at);
    if constexpr (IsOptional<C>) {
      if (container) visit(context, nullptr, &*container);
    } else {
      for (auto& one : container) {
        if constexpr (IsMap<C>)
          visit(context, &one.first, &one.second);
        else if constexpr (IsSet<C>)
          visit(context, &one, nullptr);
        else
          visit(context, nullptr, &one);
      }
    }
  };
  return ops;
}

template <class C>
inline constexpr ContainerOps kContainerOps = MakeContainerOps<C>();

template <class Base>
std::vector<RecordKind>& KindsOf() {
  // Inside the function, so that it exists when the first VES_KINDS constant of some .cpp adds to
  // it.
  static std::vector<RecordKind> all;
  return all;
}

// Puts a fresh T into the std::shared_ptr of Base that the argument points to, which lets go of
// what it held. The result is the address of the T itself, as the offsets of its fields count from
// there; its Base part may lie elsewhere.
template <class Base, class T>
void* MakeKind(void* pointer) {
  auto made = std::make_shared<T>();
  T* const at = made.get();
  *static_cast<std::shared_ptr<Base>*>(pointer) = std::move(made);
  return at;
}

template <class Base>
inline constexpr KindTable kKindTable{
    PlainName<Base>(),
    [] { return std::span<const RecordKind>(KindsOf<Base>()); },
    [](const void* pointer) {
      // The cast to void gives the start of the whole object, so it fits the type that typeid
      // names. An empty pointer gives two nullptrs.
      const Base* const held = static_cast<const std::shared_ptr<Base>*>(pointer)->get();
      return held ? std::pair(&typeid(*held), dynamic_cast<const void*>(held))
                  : std::pair<const std::type_info*, const void*>();
    },
};

// Announced first, as Describe and kType need each other: the description of a list points to that
// of its elements.
template <class T>
constexpr Type Describe();
template <class T>
inline constexpr Type kType = Describe<T>();

// Starts as a record and then settles the kind. The first branch that fits wins, so their order
// counts. A std::vector of int, for example, becomes a List whose element is the description of
// int.
template <class T>
constexpr Type Describe() {
  Type type{PlainName<T>(), TypeKind::Record, sizeof(T)};
  // Builds in raw memory, while copy and move below assign and so need a living value at the
  // target. A type that can't do one of these goes without that function.
  if constexpr (std::is_default_constructible_v<T>) type.construct = [](void* at) { new (at) T(); };
  type.destroy = [](void* at) { static_cast<T*>(at)->~T(); };
  if constexpr (std::is_copy_assignable_v<T>) {
    type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    type.move = [](void* to, void* from) { *static_cast<T*>(to) = std::move(*static_cast<T*>(from)); };
  }

  // Before the integers, as the standard traits count bool among them.
  if constexpr (std::is_same_v<T, bool>) {
    type.kind = TypeKind::Bool;
  } else if constexpr (std::is_integral_v<T>) {
    type.kind = TypeKind::Integer;
    type.isSigned = std::is_signed_v<T>;
  } else if constexpr (std::is_floating_point_v<T>) {
    type.kind = TypeKind::Float;
  } else if constexpr (std::is_same_v<T, std::string>) {
    type.kind = TypeKind::Text;
  } else if constexpr (IsDescribedEnum<T>) {
    type.kind = TypeKind::Enum;
    type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
    type.listNames = [] { return NamesOf(T()); };
  } else if constexpr (IsReference<T>) {
    type.kind = TypeKind::Reference;
    type.reference = &ReferenceTraits<T>::info;
  } else if constexpr (IsDescribedRecord<T>) {
    // A function and not a ready list: a struct may hold a list of itself, whose description
    // points back to this one. The null pointer only picks the overload.
    type.listFields = [] { return FieldsOf(static_cast<const T*>(nullptr)); };
    type.isVector = IsMathVector<T>;
  } else if constexpr (IsMap<T>) {
    type.kind = TypeKind::Map;
    type.key = &kType<typename T::key_type>;
    type.element = &kType<typename T::mapped_type>;
    type.container = &kContainerOps<T>;
  } else if constexpr (IsSet<T>) {
    type.kind = TypeKind::Set;
    type.key = &kType<typename T::key_type>;
    type.container = &kContainerOps<T>;
  } else if constexpr (IsAnyKind<T>) {
    // Before the plain shared pointers, as it is one of them, too. It names no element, since the
    // held type may differ from value to value.
    type.kind = TypeKind::AnyKind;
    type.kinds = &kKindTable<typename T::element_type>;
  } else if constexpr (IsShared<T>) {
    type.kind = TypeKind::Optional;
    type.element = &kType<typename T::element_type>;
    type.container = &kContainerOps<T>;
  } else if constexpr (IsVector<T> || IsArray<T> || IsOptional<T>) {
    static_assert(!std::is_same_v<T, std::vector<bool>>, "std::vector<bool> has no real elements: use another list");
    type.kind = IsOptional<T> ? TypeKind::Optional : TypeKind::List;
    type.element = &kType<typename T::value_type>;
    type.container = &kContainerOps<T>;
  } else {
    // One of the two fails for whatever ends up here, with its own advice: the first for an enum,
    // the second for anything else.
    static_assert(!std::is_enum_v<T>, "Name the values of this enum beside it: VES_ENUM(Type, A, B)");
    static_assert(std::is_enum_v<T>, "List the stored fields of this type beside it: VES_FIELDS(Type, a, b)");
  }
  return type;
}

// Puts the fields of Base before those of T. Their offsets count from the Base part, so each is
// shifted by where that part lies in T: with the part at 8, a field at 4 is found at 12.
template <class T, class Base>
std::vector<Field> JoinFields(std::span<const Field> own) {
  // A made-up address that is never read. A null pointer wouldn't do, as its cast stays null
  // whatever the distance.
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

// There is one such object per type, so descriptions can be told apart by address, as
// MayHoldReferences does.
template <class T>
const Type& TypeOf() {
  return Detail::kType<T>;
}

// Adds the kinds in the order given. Nothing looks for doubles, so a kind belongs in one VES_KINDS
// of one .cpp.
template <class Base, class... Entered>
bool EnterKinds() {  // true, so that it can initialise a constant
  (Detail::KindsOf<Base>().push_back({&TypeOf<Entered>(), &typeid(Entered), Detail::MakeKind<Base, Entered>}), ...);
  return true;
}

// clang-format off

// Applies `macro(a)` to every argument.
#define VES_FOR_EACH(macro, ...) __VA_OPT__(VES_EXPAND4(VES_FOR_EACH_STEP(macro, __VA_ARGS__)))
// Handles one argument and leaves a call for the rest that isn't complete yet: VES_PARENS turns
// into its brackets only after VES_FOR_EACH_AGAIN was passed over. The next scan finishes the
// call.
#define VES_FOR_EACH_STEP(macro, a, ...) macro(a) __VA_OPT__(VES_FOR_EACH_AGAIN VES_PARENS(macro, __VA_ARGS__))
// The detour is needed because a macro isn't expanded again inside its own expansion.
#define VES_FOR_EACH_AGAIN() VES_FOR_EACH_STEP
// Applies `macro(first, a)` to every other argument.
#define VES_FOR_EACH_OF(macro, first, ...) __VA_OPT__(VES_EXPAND2(VES_FOR_EACH_OF_STEP(macro, first, __VA_ARGS__)))
#define VES_FOR_EACH_OF_STEP(macro, first, a, ...) \
  macro(first, a) __VA_OPT__(VES_FOR_EACH_OF_AGAIN VES_PARENS(macro, first, __VA_ARGS__))
#define VES_FOR_EACH_OF_AGAIN() VES_FOR_EACH_OF_STEP
#define VES_PARENS ()
// Each level sends its text through the next one four times, so 4 * 4 * 4 = 64 times through
// VES_EXPAND1 alone, and each scan unfolds one more argument. A list that outlasts the scans stays
// half expanded and doesn't compile. VES_FOR_EACH_OF starts at VES_EXPAND2 and suits only short
// lists.
#define VES_EXPAND4(...) VES_EXPAND3(VES_EXPAND3(VES_EXPAND3(VES_EXPAND3(__VA_ARGS__))))
#define VES_EXPAND3(...) VES_EXPAND2(VES_EXPAND2(VES_EXPAND2(VES_EXPAND2(__VA_ARGS__))))
#define VES_EXPAND2(...) VES_EXPAND1(VES_EXPAND1(VES_EXPAND1(VES_EXPAND1(__VA_ARGS__))))
#define VES_EXPAND1(...) __VA_ARGS__

// Our compilers support offsets in classes with bases, and warn all the same. The empty last entry allows for no fields.
#define VES_FIELD(member) {#member, offsetof(Self, member), &::Vesko::Detail::kType<decltype(Self::member)>},
// Self tells VES_FIELD the class, as it is handed only the member. The array is static, so the
// span may outlive the call; its length leaves out the last entry.
#define VES_FIELD_LIST(T, ...)                                                                          \
  using Self [[maybe_unused]] = T;                                                                      \
  _Pragma("GCC diagnostic push") _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"")               \
  static constexpr ::Vesko::Field kOwn[] = {VES_FOR_EACH(VES_FIELD, __VA_ARGS__){nullptr, 0, nullptr}}; \
  _Pragma("GCC diagnostic pop")                                                                         \
  const std::span<const ::Vesko::Field> own(kOwn, std::size(kOwn) - 1);

// FieldsOf isn't a member, so the fields listed must be accessible from outside the class.
#define VES_FIELDS(T, ...)                                    \
  inline std::span<const ::Vesko::Field> FieldsOf(const T*) { \
    VES_FIELD_LIST(T, __VA_ARGS__)                            \
    return own;                                               \
  }

// The joined list is made at the first call and kept, as the returned span points into it.
#define VES_FIELDS_FROM(T, Base, ...)                                                         \
  inline std::span<const ::Vesko::Field> FieldsOf(const T*) {                                 \
    VES_FIELD_LIST(T, __VA_ARGS__)                                                            \
    static const std::vector<::Vesko::Field> all = ::Vesko::Detail::JoinFields<T, Base>(own); \
    return all;                                                                               \
  }

// The constant is named after the base alone, so a namespace in one .cpp can hold only one for
// each base.
#define VES_KINDS(Base, ...) \
  [[maybe_unused]] static const bool k##Base##KindsAreEntered = ::Vesko::EnterKinds<Base, __VA_ARGS__>();

#define VES_ENUM_VALUE(value) {#value, static_cast<std::int64_t>(Self::value)},
// Needs at least one value, as an array can't be empty.
#define VES_ENUM(E, ...)                                                                       \
  inline std::span<const ::Vesko::EnumName> NamesOf(E) {                                       \
    using Self = E;                                                                            \
    static constexpr ::Vesko::EnumName kNames[] = {VES_FOR_EACH(VES_ENUM_VALUE, __VA_ARGS__)}; \
    return kNames;                                                                             \
  }
// clang-format on

VES_FIELDS(Color, r, g, b, a)

}  // namespace Vesko

namespace glm {
// In the namespace of these types, where the lookup of FieldsOf finds them.
VES_FIELDS(vec2, x, y)
VES_FIELDS(ivec2, x, y)
VES_FIELDS(vec3, x, y, z)
VES_FIELDS(vec4, x, y, z, w)
VES_FIELDS(quat, x, y, z, w)
}  // namespace glm
