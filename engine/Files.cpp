/*
 * Finds the folders of the program and its user, reads and replaces whole files, and looks up
 * assets by name. A write goes through make, writeAll, a rename and flushFolder; its outcome ends
 * in tellOnce or forgetRefusal, which share the set of refusals. Asset lookups go through
 * assetsIn, which fills an index per folder on first use; AddAssetFolder empties them again.
 * SetDataFolder moves the user's folders only for calls that come after it.
 */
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
#include "engine/ProcessState.h"

namespace Vesko::Files {

namespace fs = std::filesystem;

namespace {

Path dataFolder;  // empty: the user's own

// An empty variable counts as unset. With neither XDG_CACHE_HOME nor HOME the result is
// /tmp/.cache/tovrifen; with the variable at /x it is /x/tovrifen, without belowHome.
Path userFolder(const char* variable, const char* belowHome) {
  const char* named = std::getenv(variable);
  const char* home = std::getenv("HOME");
  const Path base = named && *named ? Path(named) : Path(home ? home : "/tmp") / belowHome;
  return base / "tovrifen";
}

// Who cannot write tries again and again; the log needs to say it once.
std::mutex refusalMutex;
std::set<Path> refusals;

const AtNewProcess tellAgain([] {
  const std::lock_guard lock(refusalMutex);
  refusals.clear();
});

// Logs without the lock: those who listen to the log may write files, too.
void tellOnce(const Path& refused, std::string_view what, const std::string& reason) {
  {
    const std::lock_guard lock(refusalMutex);
    if (!refusals.insert(refused).second) return;
  }
  Log::Error("{}: {}: {}", refused.string(), what, reason);
}

void forgetRefusal(const Path& path) {
  const std::lock_guard lock(refusalMutex);
  refusals.erase(path);
}

bool make(const Path& folder) {
  std::error_code failed, ignored;
  fs::create_directories(folder, failed);
  if (!failed) return true;
  // For /a/b/c where only /a exists, the climb moves to /a/b, as that is missing too, and stops
  // there: the log names /a/b, once for whatever was wanted below it.
  Path first = folder;  // that is missing: all below it fail for the same reason
  while (first.has_relative_path() && !fs::exists(first.parent_path(), ignored)) first = first.parent_path();
  tellOnce(first, "cannot make this folder", failed.message());
  return false;
}

Path made(Path folder) {
  make(folder);
  return folder;
}

bool writeAll(int file, std::string_view text) {
  // A write may take only part of the text, so the rest goes round again; a signal before the
  // first byte costs just another try.
  while (!text.empty()) {
    const ssize_t written = ::write(file, text.data(), text.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    text.remove_prefix(static_cast<std::size_t>(written));
  }
  return true;
}

// Until then a power cut may take a rename back.
bool flushFolder(const Path& folder) {
  const int opened = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (opened < 0) return false;
  const bool isFlushed = ::fsync(opened) == 0 || errno == EINVAL;  // a file system that has no such call
  // close may overwrite errno, which WriteWhole reports as the reason.
  const int reason = errno;
  ::close(opened);
  errno = reason;
  return isFlushed;
}

using Index = std::map<std::string, Path, std::less<>>;

std::vector<Path> addedFolders;
std::map<std::string, Index, std::less<>> indexes;

const AtNewProcess onlyOfTheBuild([] {
  // Without added folders the indexes hold only the build's own files and stay valid.
  if (addedFolders.empty()) return;
  addedFolders.clear();
  indexes.clear();
});

// Read once: the files of a build do not change while it runs.
const Index& assetsIn(std::string_view folder) {
  if (const auto known = indexes.find(folder); known != indexes.end()) return known->second;
  // The entry exists even if nothing is found, so an absent folder is searched only once.
  // References into a std::map survive later insertions, but not the clearing of indexes.
  Index& index = indexes[std::string(folder)];
  std::vector<Path> searched = addedFolders, files;
  searched.push_back(AssetFolder());
  std::error_code missing;
  for (const Path& one : searched)
    for (const auto& entry : fs::recursive_directory_iterator(one / folder, missing))
      if (entry.is_regular_file() && entry.path().extension() != ".md") files.push_back(entry.path());
  // Directories are walked in no certain order. Once sorted, the lowest path takes a name and
  // emplace refuses the later ones: of a/hero.png and b/hero.png the first is found, whichever
  // folder was added first.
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
  // Inserting an empty buffer sets failbit, so without the peek an empty file would pass for an
  // unreadable one.
  if (!file || (file.peek() != std::ifstream::traits_type::eof() && !(text << file.rdbuf()))) return std::nullopt;
  return std::move(text).str();
}

bool WriteWhole(const Path& path, std::string_view text) {
  if (!make(path.parent_path())) return false;
  // In the target's own folder, since rename can't cross file systems.
  const Path fresh = path.string() + ".new";
  const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  // The content must be on disk before the rename, or a power cut could leave the final name on an
  // incomplete file.
  bool whole = file >= 0 && writeAll(file, text) && ::fsync(file) == 0;
  int reason = errno;
  // An opened file is closed in any case, but an error here counts only if nothing failed before,
  // so that the first reason is logged.
  if (file >= 0 && ::close(file) != 0 && whole) {
    whole = false;
    reason = errno;
  }
  if (whole && (::rename(fresh.c_str(), path.c_str()) != 0 || !flushFolder(path.parent_path()))) {
    whole = false;
    reason = errno;
  }
  if (!whole && file >= 0) ::unlink(fresh.c_str());

  if (whole)
    forgetRefusal(path);
  else
    tellOnce(path, "cannot be written", std::strerror(reason));
  return whole;
}

bool KeepAside(const Path& path) {
  std::error_code failed;
  Path aside;
  // The first round runs because aside is still empty. With save.json.faulty1 present the second
  // tries save.json.faulty2, so that earlier copies stay.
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
  // Pairs compare by time first; files of equal time come in descending order of path.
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
  // A folder listed twice would make each of its files clash with itself in assetsIn.
  if (std::ranges::find(addedFolders, folder) == addedFolders.end()) addedFolders.push_back(folder);
  indexes.clear();
}

}  // namespace Vesko::Files
