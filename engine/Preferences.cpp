/*
 * Holds named numbers and texts in a map that is read from a JSON file at the first use and
 * written back whole. Reads and changes go through values(), which loads on demand, and real
 * changes set a flag. At the end of a frame the flag lets a background writer save a copy; Flush
 * and quitting save at once instead.
 */
#include "engine/Preferences.h"

#include <map>
#include <optional>
#include <stdexcept>
#include <variant>

#include "engine/BackgroundWriter.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"

namespace Vesko::Preferences {

namespace {

using Values = std::map<std::string, std::variant<int, std::string>, std::less<>>;

struct State {
  std::optional<Values> loaded;  // none until first used
  bool changed = false;
  bool mayWrite = true;  // not over a file that could neither be read nor be moved aside
  BackgroundWriter writer;
};
ProcessState<State> state;

Files::Path filePath() {
  return Files::PersistentFolder() / "preferences.json";
}

Values parse(std::string_view text, const std::string& origin) {
  Values result;
  const Json all = Json::Parse(text, origin);
  for (const auto& [key, value] : all.Members()) {
    if (value.IsText())
      result[key] = value.AsText();
    else
      result[key] = value.AsInt();
  }
  return result;
}

Values& values() {
  if (state->loaded) return *state->loaded;
  // Filled in before the file is tried, so a missing or faulty one leaves an empty map and is not
  // read again.
  state->loaded.emplace();
  const Files::Path path = filePath();
  std::error_code failed;
  // Asks about a link itself, not its target, so one whose target is gone still counts as there.
  if (!std::filesystem::exists(std::filesystem::symlink_status(path, failed))) return *state->loaded;
  try {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error(path.string() + ": cannot be read");
    *state->loaded = parse(*text, path.string());
  } catch (const std::runtime_error& fault) {
    Log::Error("{}", fault.what());
    state->mayWrite = Files::KeepAside(path);
  }
  return *state->loaded;
}

std::string toText() {
  Json all = Json::MakeObject();
  for (const auto& [key, value] : *state->loaded) std::visit([&](const auto& plain) { all.Set(key, plain); }, value);
  return all.Write(true);
}

template <class T>
T valueOr(std::string_view key, T otherwise) {
  const auto found = values().find(key);
  // A text asked for as a number gives the default, though Has says true.
  const T* value = found == values().end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

template <class T>
void set(std::string_view key, T value) {
  Values& all = values();
  const auto [at, isNew] = all.try_emplace(std::string(key), value);
  // An equal value must not cause a write; a number replaced by a text differs and does.
  if (!isNew && at->second == Values::mapped_type(value)) return;
  at->second = std::move(value);
  state->changed = true;
}

}  // namespace

bool Has(std::string_view key) {
  return values().contains(key);
}
int GetInt(std::string_view key, int otherwise) {
  return valueOr(key, otherwise);
}
std::string GetText(std::string_view key, std::string_view otherwise) {
  return valueOr(key, std::string(otherwise));
}
void SetInt(std::string_view key, int value) {
  set(key, value);
}
void SetText(std::string_view key, std::string_view value) {
  set(key, std::string(value));
}

void Delete(std::string_view key) {
  Values& all = values();
  if (const auto found = all.find(key); found != all.end()) {
    all.erase(found);
    state->changed = true;
  }
}

void DeleteAll() {
  // With |=, an earlier unsaved deletion that emptied the map still counts.
  state->changed |= !values().empty();
  state->loaded->clear();
}

bool Flush() {
  // Waits first, so that an older save can't land on top of this one; its failure makes the values
  // due again.
  if (!state->writer.Finish()) state->changed = true;
  if (!state->changed) return true;
  if (!state->mayWrite) return false;
  state->changed = !Files::WriteWhole(filePath(), toText());
  return !state->changed;
}

void EndFrame() {
  if (FrameLoop::IsQuitting()) {
    Flush();
  } else if (state->mayWrite) {
    // The job owns its path and text, so values may change while it writes.
    state->writer.Update(state->changed,
                         [] { return [path = filePath(), text = toText()] { return Files::WriteWhole(path, text); }; });
  }
}

void Forget() {
  // Lets a running save end before the file can be read anew; changes not yet handed over are
  // lost.
  state->writer.Finish();
  *state = {};
}

}  // namespace Vesko::Preferences
