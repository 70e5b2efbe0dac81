#pragma once
#include <string_view>

#include "engine/Json.h"

// Values deep inside a tree, by their path: "shop.prices.hammer". Nothing in this game asks for one yet.
namespace Vesko::JsonHelper {

const Json* Find(const Json& root, std::string_view fieldPath);  // nullptr when absent
void Set(Json& root, std::string_view fieldPath, Json value);    // makes the objects on the way

template <class T>
T Get(const Json& root, std::string_view fieldPath, T defaultValue) {  // also for null, and what is no T
  const Json* found = Find(root, fieldPath);
  if (!found || found->IsNull()) return defaultValue;
  try {
    T value{};
    ReadJson(*found, TypeOf<T>(), &value, Dialect::Document);
    return value;
  } catch (const JsonError&) {
    return defaultValue;
  }
}

}  // namespace Vesko::JsonHelper
