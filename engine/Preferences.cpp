#include "engine/Preferences.h"

#include <charconv>
#include <map>
#include <optional>
#include <stdexcept>
#include <variant>

#include "engine/Files.h"
#include "engine/Log.h"

// The file holds a line for each value:  "IsMigratedBefore" 1  or  "name" "Ada \"the\" snake"
namespace Vesko::Preferences {

namespace {

using Values = std::map<std::string, std::variant<int, std::string>, std::less<>>;

std::optional<Values> loaded;  // none until first used
bool changed = false;
bool mayWrite = true;  // not over a file that could neither be read nor be moved aside

Files::Path filePath() {
  return Files::PersistentFolder() / "preferences.txt";
}

std::string inQuotes(std::string_view text) {
  std::string result = "\"";
  for (const char c : text) {
    if (c == '\n')
      result += "\\n";
    else if (c == '"' || c == '\\')
      (result += '\\') += c;
    else
      result += c;
  }
  return result += '"';
}

// Takes a quoted text from the front of the line.
std::string takeText(std::string_view& line) {
  std::string text;
  if (!line.starts_with('"')) throw std::runtime_error("a text in quotes expected");
  for (std::size_t i = 1; i < line.size(); ++i) {
    if (line[i] == '"') {
      line.remove_prefix(i + 1);
      return text;
    }
    if (line[i] == '\\' && ++i < line.size())
      text += line[i] == 'n' ? '\n' : line[i];
    else if (i < line.size())
      text += line[i];
  }
  throw std::runtime_error("a quote is missing at the end");
}

void readLine(std::string_view line, Values& values) {
  std::string key = takeText(line);
  if (!line.starts_with(' ')) throw std::runtime_error("a blank expected between name and value");
  line.remove_prefix(1);
  if (line.starts_with('"')) {
    values[std::move(key)] = takeText(line);
  } else {
    int number = 0;
    const auto [end, failed] = std::from_chars(line.data(), line.data() + line.size(), number);
    if (failed != std::errc()) throw std::runtime_error("a whole number or a text in quotes expected");
    line.remove_prefix(static_cast<std::size_t>(end - line.data()));
    values[std::move(key)] = number;
  }
  if (!line.empty()) throw std::runtime_error("something follows the value");
}

Values parse(std::string_view text, const Files::Path& path) {
  Values values;
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = text.find('\n');
    try {
      if (end == std::string_view::npos) throw std::runtime_error("the file ends within a line");
      readLine(text.substr(0, end), values);
    } catch (const std::runtime_error& fault) {
      throw std::runtime_error(fmt::format("{}:{}: {}", path.string(), number, fault.what()));
    }
    text.remove_prefix(end + 1);
  }
  return values;
}

// What cannot be read may still be worth something to its owner.
void keepAside(const Files::Path& path) {
  std::error_code failed;
  Files::Path aside;
  for (int i = 1; aside.empty() || std::filesystem::exists(aside, failed); ++i)
    aside = path.string() + ".faulty" + std::to_string(i);
  std::filesystem::rename(path, aside, failed);
  if (failed) mayWrite = false;
  Log::Error("{}: starting with empty preferences; the file {}", path.string(),
             failed ? "stays, and nothing will be stored" : "is kept as " + aside.filename().string());
}

Values& values() {
  if (loaded) return *loaded;
  loaded.emplace();
  const Files::Path path = filePath();
  std::error_code failed;
  if (!std::filesystem::exists(std::filesystem::symlink_status(path, failed))) return *loaded;
  try {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error(path.string() + ": cannot be read");
    *loaded = parse(*text, path);
  } catch (const std::runtime_error& fault) {
    Log::Error("{}", fault.what());
    keepAside(path);
  }
  return *loaded;
}

template <class T>
T valueOr(std::string_view key, T otherwise) {
  const auto found = values().find(key);
  const T* value = found == values().end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

template <class T>
void set(std::string_view key, T value) {
  Values& all = values();
  const auto [at, isNew] = all.try_emplace(std::string(key), value);
  if (!isNew && at->second == Values::mapped_type(value)) return;
  at->second = std::move(value);
  changed = true;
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
    changed = true;
  }
}

void DeleteAll() {
  changed |= !values().empty();
  loaded->clear();
}

bool Flush() {
  if (!changed) return true;
  if (!mayWrite) return false;
  std::string text;
  for (const auto& [key, value] : *loaded) {
    const int* number = std::get_if<int>(&value);
    text += inQuotes(key) + ' ' + (number ? std::to_string(*number) : inQuotes(std::get<std::string>(value))) + '\n';
  }
  changed = !Files::WriteWhole(filePath(), text);
  return !changed;
}

void EndFrame() {
  constexpr int kFramesBetweenTries = 60;
  static int framesToWait = 0;
  if (framesToWait > 0)
    --framesToWait;
  else if (!Flush())
    framesToWait = kFramesBetweenTries;
}

void Forget() {
  loaded.reset();
  changed = false;
  mayWrite = true;
}

}  // namespace Vesko::Preferences
