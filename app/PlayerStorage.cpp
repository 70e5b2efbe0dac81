/*
 * Keeps the player's document between runs so that a damaged or refused write costs little. Saving
 * turns it into text, adds a checksum, renames the current file to the one before and writes the
 * new one. Loading tries these two files, the newest first, and gathers single records from both
 * when neither can be read. The development run uses a preference instead, with neither checksum
 * nor second copy. Loading, deleting and saving at once to the file first wait for the background
 * writer, which works on the same files.
 */
#include "app/PlayerStorage.h"

#include <stdexcept>

#include "engine/BackgroundWriter.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "services/OutsideTimes.h"

using namespace Vesko;

namespace Game::PlayerStorage {

namespace {

constexpr std::string_view kPreference = "player_data";

// A document has a line below it that tells whether it still is as it was written.
constexpr std::string_view kChecksum = "\nchecksum ";

// The background job reads mayWrite too, so Load and DeleteAll change it after the writer has
// finished. DeleteAll leaves it false until the next Load.
struct State {
  bool mayWrite = true;  // not over a file that could neither be read nor be moved aside
  BackgroundWriter writer;
};
ProcessState<State> state;

// Space and dot belong to the log lines, which the tests count by their exact text.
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
  // A text such as null or [] is valid JSON but no document.
  if (!all.IsObject()) all.Fail("a document expected");
  ReadJson(all, TypeOf<PlayerData>(), &document, Dialect::Document, fill);
}

// This is FNV-1a with 64 bits, where the product may wrap around. Multiplying by an odd number
// loses nothing, so a single changed byte always changes the sum. The cast makes bytes above 127
// count the same whether char is signed or not. An empty text gives cbf29ce484222325.
std::string checksum(std::string_view text) {
  std::uint64_t sum = 14695981039346656037u;
  for (const char letter : text) sum = (sum ^ static_cast<unsigned char>(letter)) * 1099511628211u;
  return fmt::format("{:016x}", sum);
}

std::string withChecksum(std::string_view text) {
  return fmt::format("{}{}{}", text, kChecksum, checksum(text));
}

// Older versions wrote none.
std::string_view withoutChecksum(std::string_view text, const std::string& origin) {
  const std::size_t end = text.rfind(kChecksum);
  // Nothing is checked then, and the JSON parser alone decides.
  if (end == text.npos) return text;
  if (text.substr(end + kChecksum.size()) != checksum(text.substr(0, end)))
    throw std::runtime_error(origin + ": it is damaged, as its checksum says");
  return text.substr(0, end);
}

// The text of the value with which this one begins.
std::string_view firstValue(std::string_view text) {
  // For {"a":[1,2]},"b":3 the depth goes to 2, the comma within the list is passed over, the
  // brackets bring it back to 0, and the next comma ends the value: {"a":[1,2]} is returned.
  int depth = 0;
  bool isInText = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char letter = text[i];
    if (isInText) {
      // The letter after a backslash is skipped, so an escaped quote does not end the text.
      if (letter == '\\') ++i;
      isInText = letter != '"';
    } else if (letter == '"') {
      isInText = true;
    } else if (letter == '{' || letter == '[') {
      ++depth;
    } else if (letter == '}' || letter == ']' || letter == ',') {
      // At depth 0 these belong to whatever surrounds the value.
      if (depth == 0) return text.substr(0, i);
      if (letter != ',') --depth;
    }
  }
  return text;
}

// Takes each record that can still be read out of a damaged text.
void readRecords(std::string_view text, PlayerData& document) {
  for (const Field& record : TypeOf<PlayerData>().Fields()) {
    const std::string name = fmt::format("\"{}\":", record.name);
    const std::size_t at = text.find(name);
    if (at == text.npos) continue;
    try {
      ReadJson(firstValue(text.substr(at + name.size())), *record.type,
               reinterpret_cast<std::byte*>(&document) + record.offset, Dialect::Document);
      // One record that can be read is enough: PlayerData::Get must not set this player up as a
      // new one.
      document.newInstall = false;
    } catch (const JsonError&) {
      Log::Error("[PlayerData] {} is lost", record.name);
    }
  }
}

// False when there is no such file, or it can't be read: then it is kept aside, and its text is in `damaged`.
bool readFile(const Files::Path& path, PlayerData& document, std::string& damaged) {
  std::error_code failed;
  // The link itself is looked at, not its target, so a link that leads nowhere counts as a file
  // that can't be read.
  if (!std::filesystem::exists(std::filesystem::symlink_status(path, failed))) return false;
  try {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error(path.string() + ": cannot be read");
    // Set before parsing, so that readRecords has the text when the parser throws.
    damaged = *text;
    read(withoutChecksum(*text, path.string()), path.string(), document, Fill::Fresh);
    return true;
  } catch (const std::runtime_error& fault) {
    Log::Error("[PlayerData] {}", fault.what());
    // KeepAside is called even if mayWrite is false already, and a later success does not make it
    // true again.
    state->mayWrite &= Files::KeepAside(path);
    return false;
  }
}

void readFiles(PlayerData& document) {
  std::string newest, before;
  if (readFile(filePath(), document, newest) || readFile(theOneBefore(filePath()), document, before)) return;
  // The older text comes first, so that records from the newest one replace it. Without any file
  // both texts are empty and the document stays that of a new player.
  readRecords(before, document);
  readRecords(newest, document);
}

void readPreference(PlayerData& document) {
  const std::string text = Preferences::GetText(kPreference);
  if (text.empty()) return;
  try {
    read(text, std::string(kPreference), document, Fill::InPlace);
  } catch (const JsonError& fault) {
    std::string aside;
    // Looks for the first free name: with player_data.faulty1 taken, it is player_data.faulty2.
    for (int i = 1; aside.empty() || Preferences::Has(aside); ++i) aside = fmt::format("{}.faulty{}", kPreference, i);
    Preferences::SetText(aside, text);
    Log::Error("[PlayerData] {}; it is kept as the preference {}", fault.what(), aside);
  }
}

// Between the two steps, and while the disk refuses the new text, the one before is what a new run finds.
bool writeFile(const Files::Path& path, std::string_view text) {
  std::error_code isFirst;
  // A failure is ignored: at the first save there is nothing to rename. Likewise, if a refused
  // write left no file, the next try fails here and so spares the one before.
  std::filesystem::rename(path, theOneBefore(path), isFirst);
  return Files::WriteWhole(path, withChecksum(text));
}

std::string toText(const PlayerData& document) {
  Log::Info("[PlayerData] {}SaveStorage()", storageName());
  return WriteJson(document, Dialect::Document);
}

}  // namespace

void Load(PlayerData& document) {
  Log::Info("[PlayerData] {}LoadStorage()", storageName());
  state->writer.Finish();
  state->mayWrite = true;
  if (IsDevelopment())
    readPreference(document);
  else
    readFiles(document);
  // This comes last, so it covers whichever source the document was filled from.
  for (const std::string& time : DropUnbelievableTimes(TypeOf<PlayerData>(), &document))
    Log::Error("[PlayerData] {} is no time between 2020 and 2100: it counts as not set", time);
}

bool Save(const PlayerData& document) {
  if (!state->mayWrite) return false;
  const std::string text = toText(document);
  if (IsDevelopment()) {
    Preferences::SetText(kPreference, text);
    return Preferences::Flush();
  }
  // Otherwise an older text still on its way could land on top of this one.
  state->writer.Finish();
  return writeFile(filePath(), text);
}

void SaveInBackground(const PlayerData& document, bool& isDirty) {
  // The text is made here, and the job owns it together with the path. The game may change the
  // document while the job runs.
  state->writer.Update(isDirty, [&]() -> std::function<bool()> {
    std::string text = toText(document);
    if (!IsDevelopment())
      return [path = filePath(), text = std::move(text)] { return state->mayWrite && writeFile(path, text); };
    // This job reports success even when nothing may be written, so it gives no reason to set the
    // mark again.
    if (state->mayWrite) Preferences::SetText(kPreference, text);
    return [] { return true; };
  });
}

void DeleteAll() {
  // A job still running could otherwise bring the file back after it was removed. Clearing
  // mayWrite then stops later saves, such as the one on quitting. Removing a file that does not
  // exist is no error.
  state->writer.Finish();
  state->mayWrite = false;
  Preferences::Delete(kPreference);
  for (const Files::Path& path : {filePath(), theOneBefore(filePath())}) {
    std::error_code failed;
    std::filesystem::remove(path, failed);
    if (failed) Log::Error("[PlayerData] {}: {}", path.string(), failed.message());
  }
}

// From the file this includes the checksum line. It does not wait for the writer, nor does it look
// at the one before.
std::string StoredText() {
  return IsDevelopment() ? Preferences::GetText(kPreference) : Files::Read(filePath()).value_or("");
}

bool Finish() {
  return state->writer.Finish();
}

}  // namespace Game::PlayerStorage
