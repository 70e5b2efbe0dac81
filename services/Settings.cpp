/*
 * Keeps the list of settings classes that can be reached by name, fills their objects from asset
 * files and refuses numbers that must not be negative. GlobalSettings enters its class here during
 * static initialisation; SettingsOverride later finds it by name and calls its load, which puts a
 * new object in place of the current one.
 */
#include "services/Settings.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "services/ValueParts.h"

namespace Vesko {

VES_BEHAVIOURS(SettingsOverride)

namespace {

// Held in a function because entries arrive from static initialisers of other source files, whose
// order against a global here is not fixed.
std::vector<SettingsClass>& classes() {
  static std::vector<SettingsClass> all;
  return all;
}

}  // namespace

bool EnterSettings(const SettingsClass& one) {
  classes().push_back(one);
  return true;
}

// The pointer leads into the vector, so a later EnterSettings may invalidate it.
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

void RefuseNegativeNumbers(const Type& type, const void* value, const std::string& path) {
  VisitParts(type, value, {path}, [](const Type& part, const void* at, const PartPlace& place) {
    if (part.kind != TypeKind::Integer && part.kind != TypeKind::Float) return;
    // The JSON text serves integers and floats alike: a leading minus means negative. Inside a
    // rule a float "maxPrice" of -1 passes, while -2 or an integer -1 is refused.
    const std::string number = WriteJson(part, at, Dialect::Engine);
    // -1 is no limit where conditions ask for a sum of money.
    const bool isNoLimit =
        place.isInRule && part.kind == TypeKind::Float && place.field.starts_with("max") && std::stod(number) == -1;
    Refuse(number.starts_with('-') && !isNoLimit, place.path + " is negative");
  });
}

// Entries apply in order, so a later one for the same class wins.
void SettingsOverride::Awake() {
  for (const One& one : settings)
    if (const SettingsClass* known = FindSettings(one.settingsClass))
      known->load(one.file);
    else
      Log::Error("[SettingsOverride] there are no settings of the class '{}'", one.settingsClass);
}

}  // namespace Vesko
