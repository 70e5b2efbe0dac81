#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <typeinfo>
#include <utility>

// What is known of a C++ type while the game runs. Fields.h says how a type gets its description.
namespace Vesko {

struct Type;
class Json;

template <class T>
const Type& TypeOf();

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
}  // namespace Detail

struct Field {
  const char* name;
  std::uint32_t offset;
  const Type* type;
};

struct EnumName {
  std::string_view name;
  std::int64_t value;
};

enum class TypeKind : std::uint8_t {
  Bool,
  Integer,
  Float,
  Text,
  Enum,
  Record,
  List,
  Set,
  Map,
  Optional,
  Reference,
  AnyKind  // a pointer to one of several records
};

// A record that a pointer to its base class may hold.
struct RecordKind {
  const Type* type;
  const std::type_info* id;
  void* (*make)(void* pointer);  // a new default one, which the pointer holds from now on
};

struct KindTable {
  std::string_view baseName;
  std::span<const RecordKind> (*list)();
  std::pair<const std::type_info*, const void*> (*get)(const void* pointer);  // both nullptr when it holds none
};

struct ContainerOps {
  std::size_t (*count)(const void* container);
  void (*clear)(void* container);
  void* (*append)(
      void* container);  // lists: a new default element; optionals: the one, made if need be; nullptr for std::array
  void (*removeLast)(void* container);          // where lists append
  void* (*insert)(void* container, void* key);  // maps: the key's value; sets: nullptr. Takes the key's content.
  void (*each)(void* container, void* context, void (*visit)(void* context, const void* key, void* value));

  // visit(const void* key, void* value): a set has only keys, lists and optionals have only values.
  template <class Visit>
  void ForEach(void* container, Visit visit) const {
    each(container, &visit, [](void* at, const void* key, void* value) { (*static_cast<Visit*>(at))(key, value); });
  }
};

// What a kind of reference is to those who read and copy it; scene objects, entities and assets each have theirs.
struct ReferenceInfo {
  std::string_view kind;
  void (*read)(const Json&, void* reference) = nullptr;  // of assets, which a text can name outside any scene
};

struct Type {
  std::string_view name;  // without namespace
  TypeKind kind;
  std::uint32_t size;
  bool isSigned = false;                               // integers and enums
  bool isVector = false;                               // records that may be written as a list of their numbers
  std::span<const Field> (*listFields)() = nullptr;    // records
  std::span<const EnumName> (*listNames)() = nullptr;  // enums
  const Type* key = nullptr;                           // sets and maps
  const Type* element = nullptr;                       // lists, maps and optionals
  const ContainerOps* container = nullptr;
  const ReferenceInfo* reference = nullptr;
  const KindTable* kinds = nullptr;

  // nullptr where the type can't do it.
  void (*construct)(void* at) = nullptr;
  void (*destroy)(void* at) = nullptr;
  void (*copy)(void* to, const void* from) = nullptr;  // assigns
  void (*move)(void* to, void* from) = nullptr;        // assigns

  std::span<const Field> Fields() const { return listFields ? listFields() : std::span<const Field>(); }
  std::span<const EnumName> Names() const { return listNames ? listNames() : std::span<const EnumName>(); }
};

const Field* FindField(const Type& type, std::string_view name);

std::string_view NameOfValue(const Type& enumType, std::int64_t value);  // empty when it has none
const EnumName* FindEnumName(const Type& enumType, std::string_view name);

// Calls `visit` with every reference inside a value, through records and containers. It may change them.
using ReferenceVisitor = void (*)(void* context, const Type& type, void* reference);
void WalkReferences(const Type& type, void* value, void* context, ReferenceVisitor visit);
bool MayHoldReferences(const Type& type);  // those of assets don't count

template <class Visit>  // visit(const Type&, void* reference)
void WalkReferences(const Type& type, void* value, Visit visit) {
  WalkReferences(type, value, &visit,
                 [](void* at, const Type& kind, void* reference) { (*static_cast<Visit*>(at))(kind, reference); });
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

}  // namespace Vesko
