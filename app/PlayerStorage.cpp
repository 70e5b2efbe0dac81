#include "app/PlayerStorage.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/RunMode.h"

using namespace Vesko;

namespace Game::PlayerStorage {

namespace {

constexpr auto kPreference = "player_data";

Files::Path filePath() {
  return Files::PersistentFolder() / "player.json";
}

}  // namespace

void Load(PlayerData& document) {
  if (IsDevelopment()) {
    const std::string text = Preferences::GetText(kPreference);
    if (!text.empty()) ReadJson(text, document, Dialect::Document, Fill::InPlace, kPreference);
    return;
  }
  if (const auto text = Files::Read(filePath()))
    ReadJson(*text, document, Dialect::Document, Fill::Fresh, filePath().string());
}

bool Save(const PlayerData& document) {
  const std::string text = WriteJson(document, Dialect::Document);
  if (!IsDevelopment()) return Files::WriteWhole(filePath(), text);
  Preferences::SetText(kPreference, text);
  return true;
}

}  // namespace Game::PlayerStorage
