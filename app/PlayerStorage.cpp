#include "app/PlayerStorage.h"

#include <stdexcept>

#include "engine/BackgroundWriter.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/RunMode.h"

using namespace Vesko;

namespace Game::PlayerStorage {

namespace {

constexpr std::string_view kPreference = "player_data";

BackgroundWriter writer;
bool mayWrite = true;  // not over a file that could neither be read nor be moved aside

std::string_view storageName() {
  return IsDevelopment() ? "Editor " : "Pellarin.";
}

Files::Path filePath() {
  return Files::PersistentFolder() / "player.json";
}
Files::Path theOneBefore(const Files::Path& path) {
  return path.parent_path() / "player.previous.json";
}

void read(std::string_view text, const std::string& origin, PlayerData& document, Fill fill) {
  const Json all = Json::Parse(text, origin);
  if (!all.IsObject()) all.Fail("a document expected");
  ReadJson(all, TypeOf<PlayerData>(), &document, Dialect::Document, fill);
}

// False when there is no such file, or it can't be read and is kept aside.
bool readFile(const Files::Path& path, PlayerData& document) {
  std::error_code failed;
  if (!std::filesystem::exists(std::filesystem::symlink_status(path, failed))) return false;
  try {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error(path.string() + ": cannot be read");
    read(*text, path.string(), document, Fill::Fresh);
    return true;
  } catch (const std::runtime_error& fault) {
    Log::Error("[PlayerData] {}", fault.what());
    mayWrite &= Files::KeepAside(path);
    return false;
  }
}

void readPreference(PlayerData& document) {
  const std::string text = Preferences::GetText(kPreference);
  if (text.empty()) return;
  try {
    read(text, std::string(kPreference), document, Fill::InPlace);
  } catch (const JsonError& fault) {
    std::string aside;
    for (int i = 1; aside.empty() || Preferences::Has(aside); ++i) aside = fmt::format("{}.faulty{}", kPreference, i);
    Preferences::SetText(aside, text);
    Log::Error("[PlayerData] {}; it is kept as the preference {}", fault.what(), aside);
  }
}

// Between the two steps, and while the disk refuses the new text, the one before is what a new run finds.
bool writeFile(const Files::Path& path, std::string_view text) {
  std::error_code isFirst;
  std::filesystem::rename(path, theOneBefore(path), isFirst);
  return Files::WriteWhole(path, text);
}

std::string toText(const PlayerData& document) {
  Log::Info("[PlayerData] {}SaveStorage()", storageName());
  return WriteJson(document, Dialect::Document);
}

}  // namespace

void Load(PlayerData& document) {
  Log::Info("[PlayerData] {}LoadStorage()", storageName());
  writer.Finish();
  mayWrite = true;
  if (IsDevelopment())
    readPreference(document);
  else if (!readFile(filePath(), document))
    readFile(theOneBefore(filePath()), document);
}

bool Save(const PlayerData& document) {
  const std::string text = toText(document);
  if (IsDevelopment()) {
    Preferences::SetText(kPreference, text);
    return Preferences::Flush();
  }
  writer.Finish();
  return mayWrite && writeFile(filePath(), text);
}

void SaveInBackground(const PlayerData& document, bool& isDirty) {
  writer.Update(isDirty, [&]() -> std::function<bool()> {
    std::string text = toText(document);
    if (!IsDevelopment())
      return [path = filePath(), text = std::move(text)] { return mayWrite && writeFile(path, text); };
    Preferences::SetText(kPreference, text);
    return [] { return true; };
  });
}

bool Finish() {
  return writer.Finish();
}

}  // namespace Game::PlayerStorage
