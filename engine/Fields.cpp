/*
 * Does what can be done with a described type without knowing it at compile time: finds fields and
 * enum names, walks through a value to the references in it, and owns single values in AnyValue.
 * All of it goes by the tables and function pointers of Type.
 */
#include "engine/Fields.h"

#include <cstdlib>
#include <mutex>

namespace Vesko {

const Field* FindField(const Type& type, std::string_view name) {
  for (const Field& field : type.Fields())
    if (field.name == name) return &field;
  return nullptr;
}

// Where several names share a value, the first listed wins. A value without a name gives an empty
// text.
std::string_view NameOfValue(const Type& enumType, std::int64_t value) {
  for (const EnumName& one : enumType.Names())
    if (one.value == value) return one.name;
  return {};
}

const EnumName* FindEnumName(const Type& enumType, std::string_view name) {
  for (const EnumName& one : enumType.Names())
    if (one.name == name) return &one;
  return nullptr;
}

void WalkReferences(const Type& type, void* value, void* context, ReferenceVisitor visit) {
  switch (type.kind) {
    case TypeKind::Reference:
      visit(context, type, value);
      break;
    case TypeKind::Record:
      if (type.isVector) break;
      for (const Field& field : type.Fields())
        WalkReferences(*field.type, static_cast<char*>(value) + field.offset, context, visit);
      break;
    case TypeKind::List:
    case TypeKind::Map:
    case TypeKind::Optional: {
      // Spares a walk through, say, a long list of numbers.
      if (!MayHoldReferences(*type.element)) break;
      // The callback is a plain function pointer and can't capture, so what it needs travels
      // through the context.
      struct Walk {
        const Type& element;
        void* context;
        ReferenceVisitor visit;
      } walk{*type.element, context, visit};
      type.container->each(value, &walk, [](void* at, const void*, void* element) {
        const Walk& walk = *static_cast<Walk*>(at);
        WalkReferences(walk.element, element, walk.context, walk.visit);
        return true;
      });
      break;
    }
    default:
      break;
  }
}

// Answers for a type, not for one value, and remembers the answer for records. Map keys aren't
// looked at, and sets and AnyKind count as holding none, just as WalkReferences doesn't enter
// them.
bool MayHoldReferences(const Type& type) {
  static std::mutex mutex;
  static std::unordered_map<const Type*, bool> known;
  switch (type.kind) {
    case TypeKind::Reference:
      return true;
    case TypeKind::List:
    case TypeKind::Map:
    case TypeKind::Optional:
      return MayHoldReferences(*type.element);
    case TypeKind::Record:
      break;
    default:
      return false;
  }
  if (type.isVector) return false;
  {
    // Released before the fields are asked: they come back here, and one thread can't lock a
    // std::mutex twice.
    const std::lock_guard lock(mutex);
    // Found again while it is being looked through: a record that holds itself, where a needless walk does no harm.
    if (const auto [entry, isNew] = known.try_emplace(&type, true); !isNew) return entry->second;
  }
  bool result = false;
  for (const Field& field : type.Fields()) result = result || MayHoldReferences(*field.type);
  const std::lock_guard lock(mutex);
  return known[&type] = result;
}

AnyValue::AnyValue(const Type& valueType) : type(&valueType), data(::operator new(valueType.size)) {
  type->construct(data);
}

// Builds a default value first, since copy assigns to a living one. If the copy throws, the
// destructor still runs, as the other constructor was complete.
AnyValue::AnyValue(const Type& valueType, const void* copied) : AnyValue(valueType) {
  type->copy(data, copied);
}

AnyValue& AnyValue::operator=(const AnyValue& other) {
  // The copy is complete before the old value goes, so one that throws changes nothing.
  if (this != &other) *this = other.type ? AnyValue(*other.type, other.data) : AnyValue();
  return *this;
}

AnyValue::~AnyValue() {
  if (!type) return;
  type->destroy(data);
  ::operator delete(data);
}

}  // namespace Vesko
