/*
 * Follows a dotted path name by name through a JSON tree, to read a value or to set one.
 */
#include "services/JsonHelper.h"

namespace Vesko::JsonHelper {

namespace {

// Eats from the caller's `path`: "a.b.c" gives "a" and leaves "b.c"; "c" leaves nothing, which
// ends the callers' loops.
std::string_view takeFirst(std::string_view& path) {
  const std::size_t end = std::min(path.find('.'), path.size());
  const std::string_view first = path.substr(0, end);
  path.remove_prefix(std::min(end + 1, path.size()));
  return first;
}

}  // namespace

const Json* Find(const Json& root, std::string_view fieldPath) {
  const Json* at = &root;
  while (at && !fieldPath.empty()) at = at->Find(takeFirst(fieldPath));
  return at;
}

void Set(Json& root, std::string_view fieldPath, Json value) {
  Json* at = &root;
  std::string_view name = takeFirst(fieldPath);
  for (; !fieldPath.empty(); name = takeFirst(fieldPath)) {
    const Json* next = at->Find(name);
    // What is no object gives way to an empty one: "a.b" over {"a": 5} loses the 5.
    at = next && next->IsObject() ? const_cast<Json*>(next) : &at->Set(name, Json::MakeObject());
  }
  at->Set(name, std::move(value));
}

}  // namespace Vesko::JsonHelper
