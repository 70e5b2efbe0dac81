/*
 * Handles values through their run-time descriptions: looks up fields and enum names, visits the
 * references inside a value and keeps values in memory of their own. WalkReferences goes down
 * through records and containers, and asks MayHoldReferences first so that it needn't go through
 * containers without scene references. Keys are visited in AnyValue copies outside their
 * container.
 */
#include "engine/Type.h"

#include <mutex>
#include <new>
#include <unordered_map>
#include <vector>

namespace Vesko {

const Field* FindField(const Type& type, std::string_view name) {
  for (const Field& field : type.Fields())
    if (field.name == name) return &field;
  return nullptr;
}

// Where several names share a value, the one listed first is given.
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

namespace {

// Keys may not change where they are: they are taken out, visited and put back.
void walkKeys(const Type& type, void* container, void* context, ReferenceVisitor visit) {
  std::vector<std::pair<AnyValue, AnyValue>> pairs;
  type.container->ForEach(container, [&](const void* key, void* value) {
    // A set has no values, so its pairs get an empty AnyValue as their second part.
    pairs.emplace_back(AnyValue(*type.key, key), value ? AnyValue(*type.element, value) : AnyValue());
  });
  type.container->clear(container);
  for (auto& [key, value] : pairs) {
    WalkReferences(*type.key, key.Data(), context, visit);
    void* const place = type.container->insert(container, key.Data());
    // A set gives no place here, which also keeps the empty second part from being used.
    if (place) type.element->move(place, value.Data());
  }
}

}  // namespace

void WalkReferences(const Type& type, void* value, void* context, ReferenceVisitor visit) {
  // Record fields are not filtered, so a visitor also meets references to assets and has to tell
  // them apart itself.
  if (type.kind == TypeKind::Reference) return visit(context, type, value);
  for (const Field& field : type.Fields())
    WalkReferences(*field.type, static_cast<char*>(value) + field.offset, context, visit);
  // Keys go first because this empties and refills the container; the values are then visited
  // where they ended up.
  if (type.key && MayHoldReferences(*type.key)) walkKeys(type, value, context, visit);
  if (type.element && MayHoldReferences(*type.element))
    type.container->ForEach(value, [&](const void*, void* one) { WalkReferences(*type.element, one, context, visit); });
}

bool MayHoldReferences(const Type& type) {
  if (type.kind == TypeKind::Reference) return !type.reference->read;
  if (type.key && MayHoldReferences(*type.key)) return true;
  if (type.element && MayHoldReferences(*type.element)) return true;
  if (type.kind != TypeKind::Record || type.isVector) return false;

  static std::mutex mutex;
  static std::unordered_map<const Type*, bool> known;
  {
    const std::lock_guard lock(mutex);
    // Found again while it is being looked through: a record that holds itself, where a needless walk does no harm.
    if (const auto [entry, isNew] = known.try_emplace(&type, true); !isNew) return entry->second;
  }
  // The lock is free while the fields are looked through, since the recursion takes it again and a
  // std::mutex can't be locked twice by one thread.
  bool result = false;
  for (const Field& field : type.Fields()) result = result || MayHoldReferences(*field.type);
  const std::lock_guard lock(mutex);
  return known[&type] = result;
}

AnyValue::AnyValue(const Type& valueType) : type(&valueType), data(::operator new(valueType.size)) {
  type->construct(data);
}

// The value is constructed first because `copy` assigns, which needs a living object at the
// target.
AnyValue::AnyValue(const Type& valueType, const void* copied) : AnyValue(valueType) {
  type->copy(data, copied);
}

AnyValue& AnyValue::operator=(const AnyValue& other) {
  // The new value is built aside and swapped in by the move assignment. If copying throws, this
  // one keeps its old value; otherwise the temporary destroys it.
  if (this != &other) *this = other.type ? AnyValue(*other.type, other.data) : AnyValue();
  return *this;
}

AnyValue::~AnyValue() {
  // An empty value, or one that was moved from by construction, has no type and owns no memory.
  if (!type) return;
  type->destroy(data);
  ::operator delete(data);
}

}  // namespace Vesko
