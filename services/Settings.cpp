#include "services/Settings.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace Vesko {

VES_BEHAVIOURS(SettingsOverride)

namespace {

std::vector<SettingsClass>& classes() {
  static std::vector<SettingsClass> all;
  return all;
}

}  // namespace

bool EnterSettings(const SettingsClass& one) {
  classes().push_back(one);
  return true;
}

const SettingsClass* FindSettings(std::string_view name) {
  const auto found = std::ranges::find(classes(), name, [](const SettingsClass& one) { return one.type->name; });
  return found == classes().end() ? nullptr : &*found;
}

void ReadAuthoredSettings(std::string_view file, const Type& type, void* value) {
  const auto path = Files::FindAsset("GlobalSettings", file);
  const auto text = path ? Files::Read(*path) : std::nullopt;
  if (!text) return Log::Error("[GlobalSettings] {}: there is no readable GlobalSettings/{}.json", type.name, file);
  try {
    ReadJson(Json::Parse(*text, path->filename().string(), Json::Syntax::Authored), type, value, Dialect::Authored);
  } catch (const JsonError& error) {
    Log::Error("[GlobalSettings] {}", error.what());
  }
}

void Refuse(bool isWrong, std::string_view what) {
  if (isWrong) throw JsonError(std::string(what));
}

void RefuseNegativeNumbers(const Type& type, const void* value, const std::string& place) {
  if (type.kind == TypeKind::Integer || type.kind == TypeKind::Float)
    return Refuse(WriteJson(type, value, Dialect::Engine).starts_with('-'), place + " is negative");
  for (const Field& field : type.Fields())
    RefuseNegativeNumbers(*field.type, static_cast<const std::byte*>(value) + field.offset,
                          place.empty() ? field.name : place + "." + field.name);
  if (type.container && type.element)
    type.container->ForEach(const_cast<void*>(value), [&](const void*, const void* one) {  // which changes nothing
      RefuseNegativeNumbers(*type.element, one, place);
    });
  if (type.kinds)
    if (const auto [kind, record] = type.kinds->get(value); record)
      for (const RecordKind& one : type.kinds->list())
        if (*one.id == *kind) RefuseNegativeNumbers(*one.type, record, place);
}

void SettingsOverride::Awake() {
  for (const One& one : settings)
    if (const SettingsClass* known = FindSettings(one.settingsClass))
      known->load(one.file);
    else
      Log::Error("[SettingsOverride] there are no settings of the class '{}'", one.settingsClass);
}

}  // namespace Vesko
