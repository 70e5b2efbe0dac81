#pragma once
#include <string>
#include <string_view>

#include "engine/Type.h"

namespace Vesko {

// Where in a value a number or text stands.
struct PartPlace {
  std::string path;        // "stages.gifts.amount"
  std::string_view field;  // its last name
  bool isInRule = false;   // a quest or a condition asks for it
};

// Calls visit(type, value, place) for each number and text in a value, at any depth, and for the keys of its maps.
template <class Visit>
void VisitParts(const Type& type, const void* value, const PartPlace& place, const Visit& visit) {
  for (const Field& field : type.Fields())
    VisitParts(*field.type, static_cast<const std::byte*>(value) + field.offset,
               {place.path.empty() ? field.name : place.path + "." + field.name, field.name, place.isInRule}, visit);
  if (type.container)
    type.container->ForEach(const_cast<void*>(value), [&](const void* key, const void* one) {  // which changes nothing
      if (key) VisitParts(*type.key, key, place, visit);
      if (one) VisitParts(*type.element, one, place, visit);
    });
  if (type.kinds)
    if (const auto [kind, record] = type.kinds->get(value); record)
      for (const RecordKind& one : type.kinds->list())
        if (*one.id == *kind) VisitParts(*one.type, record, {place.path, place.field, true}, visit);
  if (!type.listFields && !type.container && !type.kinds) visit(type, value, place);
}

}  // namespace Vesko
