#pragma once
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Vesko::Files {

using Path = std::filesystem::path;

Path AssetFolder();       // read only, part of the build
Path PersistentFolder();  // the player's; --data moves it
Path TemporaryFolder();

std::optional<std::string> Read(const Path&);  // none when it cannot be read
bool WriteWhole(const Path&,
                std::string_view text);  // under a temporary name, flushed, then renamed: old or new, never half
// Renames a faulty file, which may still be worth something to its owner. False when it had to stay: then nothing may
// be written over it.
bool KeepAside(const Path&);
std::vector<Path> NewestFirst(const Path& folder, std::string_view extension = {});
bool WriteZip(const Path& archive, std::span<const Path> files);

// An authored file by its name without extension, wherever it lies under assets/<folder>; none when there is none.
std::optional<Path> FindAsset(std::string_view folder, std::string_view name);
std::vector<std::string> AssetNames(std::string_view folder);  // sorted
void AddAssetFolder(const Path&);  // searched like the build's own, anew with each call: for tests

void SetDataFolder(const Path&);

}  // namespace Vesko::Files
