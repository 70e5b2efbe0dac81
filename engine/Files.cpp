#include "engine/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>

#include "engine/Log.h"

namespace Vesko::Files {

namespace fs = std::filesystem;

namespace {

Path dataFolder;  // empty: the user's own

Path userFolder(const char* variable, const char* belowHome) {
  const char* named = std::getenv(variable);
  const char* home = std::getenv("HOME");
  const Path base = named && *named ? Path(named) : Path(home ? home : "/tmp") / belowHome;
  return base / "tovrifen";
}

Path made(Path folder) {
  std::error_code failed;
  fs::create_directories(folder, failed);
  if (failed) Log::Error("{}: cannot make this folder: {}", folder.string(), failed.message());
  return folder;
}

bool writeAll(int file, std::string_view text) {
  while (!text.empty()) {
    const ssize_t written = ::write(file, text.data(), text.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    text.remove_prefix(static_cast<std::size_t>(written));
  }
  return true;
}

// Who cannot write tries again and again; the log needs to say it once.
std::mutex refusalMutex;
std::set<Path> refusals;

using Index = std::map<std::string, Path, std::less<>>;

std::vector<Path> addedFolders;
std::map<std::string, Index, std::less<>> indexes;

// Read once: the files of a build do not change while it runs.
const Index& assetsIn(std::string_view folder) {
  if (const auto known = indexes.find(folder); known != indexes.end()) return known->second;
  Index& index = indexes[std::string(folder)];
  std::vector<Path> searched = addedFolders, files;
  searched.push_back(AssetFolder());
  std::error_code missing;
  for (const Path& one : searched)
    for (const auto& entry : fs::recursive_directory_iterator(one / folder, missing))
      if (entry.is_regular_file() && entry.path().extension() != ".md") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  for (const Path& file : files)
    if (const auto [at, isNew] = index.emplace(file.stem().string(), file); !isNew)
      Log::Error("{}: {} has the same name; only that one is found", file.string(), at->second.string());
  return index;
}

}  // namespace

Path AssetFolder() {
  static const Path besideTheProgram = fs::read_symlink("/proc/self/exe").parent_path() / "assets";
  return besideTheProgram;
}

Path PersistentFolder() {
  return made(dataFolder.empty() ? userFolder("XDG_DATA_HOME", ".local/share") : dataFolder);
}

Path TemporaryFolder() {
  return made(dataFolder.empty() ? userFolder("XDG_CACHE_HOME", ".cache") : dataFolder / "temporary");
}

void SetDataFolder(const Path& folder) {
  dataFolder = fs::absolute(folder);
}

std::optional<std::string> Read(const Path& path) {
  std::error_code failed;
  if (!fs::is_regular_file(path, failed)) return std::nullopt;
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  if (!file || (file.peek() != std::ifstream::traits_type::eof() && !(text << file.rdbuf()))) return std::nullopt;
  return std::move(text).str();
}

bool WriteWhole(const Path& path, std::string_view text) {
  std::error_code ignored;  // opening the file fails then, with the same reason
  fs::create_directories(path.parent_path(), ignored);
  const Path fresh = path.string() + ".new";
  const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  bool whole = file >= 0 && writeAll(file, text) && ::fsync(file) == 0;
  int reason = errno;
  if (file >= 0 && ::close(file) != 0 && whole) {
    whole = false;
    reason = errno;
  }
  if (whole && ::rename(fresh.c_str(), path.c_str()) != 0) {
    whole = false;
    reason = errno;
  }
  if (!whole && file >= 0) ::unlink(fresh.c_str());

  const std::lock_guard lock(refusalMutex);
  if (whole)
    refusals.erase(path);
  else if (refusals.insert(path).second)
    Log::Error("{}: cannot be written: {}", path.string(), std::strerror(reason));
  return whole;
}

bool KeepAside(const Path& path) {
  std::error_code failed;
  Path aside;
  for (int i = 1; aside.empty() || fs::exists(aside, failed); ++i)
    aside = path.string() + ".faulty" + std::to_string(i);
  fs::rename(path, aside, failed);
  Log::Error("{}: {}", path.string(),
             failed ? "it can't be moved aside, so nothing will be stored" : "is kept as " + aside.filename().string());
  return !failed;
}

std::vector<Path> NewestFirst(const Path& folder, std::string_view extension) {
  std::vector<std::pair<fs::file_time_type, Path>> files;
  std::error_code missing;
  for (const auto& entry : fs::directory_iterator(folder, missing)) {
    std::error_code gone;  // deleted meanwhile
    if (!entry.is_regular_file(gone) || (!extension.empty() && entry.path().extension() != extension)) continue;
    const auto time = entry.last_write_time(gone);
    if (!gone) files.emplace_back(time, entry.path());
  }
  std::sort(files.begin(), files.end(), std::greater<>());
  std::vector<Path> paths;
  for (auto& [time, path] : files) paths.push_back(std::move(path));
  return paths;
}

std::optional<Path> FindAsset(std::string_view folder, std::string_view name) {
  const Index& index = assetsIn(folder);
  const auto found = index.find(name);
  return found == index.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string> AssetNames(std::string_view folder) {
  std::vector<std::string> names;
  for (const auto& [name, path] : assetsIn(folder)) names.push_back(name);
  return names;
}

void AddAssetFolder(const Path& folder) {
  if (std::ranges::find(addedFolders, folder) == addedFolders.end()) addedFolders.push_back(folder);
  indexes.clear();
}

}  // namespace Vesko::Files
