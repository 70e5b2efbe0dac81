/*
 * Builds a felt from up to two entries of a JSON file, a colour and a shape, and keeps it under
 * its full name. The file is read once, when the first felt is made.
 */
#include "engine/ui/Felt.h"

#include <unordered_map>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace Vesko {

namespace {

// `is_transparent` lets the map be searched with a string_view, without building a string.
struct NameHash : std::hash<std::string_view> {
  using is_transparent = void;
};

Json readLooks() {
  const Files::Path file = Files::AssetFolder() / "ui/felt.json";
  try {
    return Json::Parse(Files::Read(file).value_or("{}"), "ui/felt.json", Json::Syntax::Authored);
  } catch (const JsonError& error) {
    Log::Error("{}", error.what());
    return {};
  }
}

Felt make(std::string_view name) {
  static const Json looks = readLooks();
  Felt felt;
  const auto add = [&](const char* group, std::string_view part) {
    const Json* all = looks.Find(group);
    const Json* found = all ? all->Find(part) : nullptr;
    if (found) ReadJson(*found, TypeOf<Felt>(), &felt, Dialect::Authored);
    return found != nullptr;
  };
  // "green button" reads "green" from the colours, then "button" from the shapes, whose fields win
  // where both set one. If the first word is no colour, the whole name must be a shape.
  const std::size_t space = name.find(' ');
  const bool isColored = space != name.npos && add("colors", name.substr(0, space));
  if (!add("shapes", isColored ? name.substr(space + 1) : name)) Log::Error("There is no felt '{}'.", name);
  return felt;
}

}  // namespace

// References stay valid while the map grows, since its elements never move.
const Felt& FindFelt(std::string_view name) {
  static std::unordered_map<std::string, Felt, NameHash, std::equal_to<>> made;
  const auto found = made.find(name);
  return found != made.end() ? found->second : made.emplace(name, make(name)).first->second;
}

}  // namespace Vesko
