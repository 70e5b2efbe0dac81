#include "services/Settings.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace Vesko {

void ReadAuthoredSettings(const Type& type, void* value) {
  const auto path = Files::FindAsset("GlobalSettings", type.name);
  const auto text = path ? Files::Read(*path) : std::nullopt;
  if (!text)
    return Log::Error("[GlobalSettings] {}: there is no readable GlobalSettings/{}.json", type.name, type.name);
  try {
    ReadJson(Json::Parse(*text, path->filename().string(), Json::Syntax::Authored), type, value, Dialect::Authored);
  } catch (const JsonError& error) {
    Log::Error("[GlobalSettings] {}", error.what());
  }
}

}  // namespace Vesko
