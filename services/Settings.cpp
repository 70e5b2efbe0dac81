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

void SettingsOverride::Awake() {
  for (const One& one : settings) {
    const auto known =
        std::ranges::find(classes(), one.settingsClass, [](const auto& each) { return each.type->name; });
    if (known == classes().end())
      Log::Error("[SettingsOverride] there are no settings of the class '{}'", one.settingsClass);
    else
      known->load(one.file);
  }
}

}  // namespace Vesko
