/*
 * Reads the levels of the build, drops list entries that have no such level, and answers which
 * level belongs to a given number. Init feeds the constructor with the parsed levels and the two
 * configured lists; the constructor cleans the lists, fills an empty loop list and records where
 * each mechanic first appears. GetLevelSample and GetNewMechanicProgression then only read that
 * prepared state. They rely on the filtering and on the mechanics being sorted by first level.
 */
#include "app/LevelList.h"

#include <algorithm>
#include <memory>
#include <set>

#include "Game/Scripts/Level/LevelFile.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

// Null until the first Init. A later Init destroys the previous object, so a reference kept from
// Instance() must not outlive it.
ProcessState<std::unique_ptr<LevelListSettings>> instance;

LevelListSettings::LevelsByName readLevelsOfBuild() {
  LevelListSettings::LevelsByName levels;
  for (const std::string& name : Files::AssetNames("levels")) {
    const auto path = Files::FindAsset("levels", name);
    try {
      // The right side is evaluated before levels[name] creates an entry. A level that fails to
      // parse therefore leaves no empty record behind, and its list entries are deleted later as
      // unknown.
      levels[name] = Extract(ParseLevel(Files::Read(*path).value(), path->filename().string()));
    } catch (const std::exception& fault) {
      Log::Error("[LevelListSettings] {}", fault.what());
    }
  }
  return levels;
}

void deleteUnknown(std::vector<LevelEntryRemote>& list, const LevelListSettings::LevelsByName& levels,
                   std::string_view scene, std::string_view listName) {
  std::erase_if(list, [&](const LevelEntryRemote& entry) {
    if (levels.contains(entry.sceneName)) return false;
    Log::Info("[LevelListSettings] {} not found in any scene folder: {} \nDeleted from {}", scene, entry.sceneName,
              listName);
    return true;
  });
}

}  // namespace

// Difficulty and time are overridden independently. None, and a time of 0 or less, leave the given
// value as it is.
void LevelSample::OverrideLevelSettings(LevelSettings& settings) const {
  const auto& [levelTime, difficulty] = levelSettingsOverride;
  if (difficulty != LevelDifficulty::None) settings.levelDifficulty = difficulty;
  if (levelTime > 0) settings.levelTime = static_cast<float>(levelTime);
}

LevelDifficulty LevelSample::GetDifficulty() const {
  // Works on a copy, so extractedData keeps what the file says.
  LevelSettings settings = extractedData.levelSettings;
  OverrideLevelSettings(settings);
  return settings.levelDifficulty;
}

float LevelSample::GetLevelTime() const {
  LevelSettings settings = extractedData.levelSettings;
  OverrideLevelSettings(settings);
  return settings.levelTime;
}

LevelListSettings& LevelListSettings::Instance() {
  if (!*instance) Init();
  return **instance;
}

void LevelListSettings::Init() {
  *instance = std::make_unique<LevelListSettings>(
      readLevelsOfBuild(), GlobalSettings<LevelListRemoteSettings>::Instance().levelListRemote,
      GlobalSettings<LoopLevelListRemoteSettings>::Instance().loopLevelListRemote);
}

LevelListSettings::LevelListSettings(LevelsByName levels, std::vector<LevelEntryRemote> unique,
                                     std::vector<LevelEntryRemote> loop)
    : sceneNameToLevelDataMap(std::move(levels)), uniqLevels(std::move(unique)), loopLevels(std::move(loop)) {
  // This must come first: the lookups with [] below would add an empty level for an unknown name,
  // and GetLevelSample relies on finding the scene of each list entry.
  deleteUnknown(uniqLevels, sceneNameToLevelDataMap, "Scene", "level list");
  deleteUnknown(loopLevels, sceneNameToLevelDataMap, "Loop Scene", "loop level list");

  // Without a loop list, the unique levels without a tutorial are repeated. If all of them have
  // one, the whole list is used; if that is empty too, GetLevelSample returns a default sample.
  if (loopLevels.empty()) {
    Log::Info("[LevelListSettings] Loop level list is empty,not supposed to happen");
    std::ranges::copy_if(uniqLevels, std::back_inserter(loopLevels), [&](const LevelEntryRemote& entry) {
      return !sceneNameToLevelDataMap[entry.sceneName].hasTutorial;
    });
    if (loopLevels.empty()) loopLevels = uniqLevels;  // better a tutorial again than no level
  }

  // Keeps the first appearance only. If level 1 has A and level 3 has A and B, the result is A at
  // 1 and B at 3. Walking the levels upwards yields the ascending order that the search in
  // GetNewMechanicProgression needs.
  std::set<MechanicType> known;
  for (int i = 0; i < NumberOfUniqLevels(); ++i)
    for (const MechanicType mechanic : sceneNameToLevelDataMap[uniqLevels[i].sceneName].mechanics)
      if (known.insert(mechanic).second) mechanics.push_back({mechanic, i + 1});
}

LevelSample LevelListSettings::GetLevelSample(int levelNo, int realLevelNo, int loopLevelNo) const {
  const auto sample = [&](const LevelEntryRemote& entry, bool isLoopLevel) {
    const auto data = sceneNameToLevelDataMap.find(entry.sceneName);
    return LevelSample{levelNo,         isLoopLevel ? loopLevelNo : realLevelNo,
                       data->second,    entry.levelSettingsOverride,
                       entry.sceneName, isLoopLevel};
  };
  // Compared with the number the player sees, not with the place in a list, and it takes
  // precedence over both lists.
  if (levelEntryOverride && levelEntryOverride->levelNo == levelNo)
    return sample(levelEntryOverride->entry, levelEntryOverride->isLoopLevel);
  if (realLevelNo <= NumberOfUniqLevels()) return sample(uniqLevels[realLevelNo - 1], false);
  if (loopLevels.empty()) return {};
  // Loop numbers count from 1 and wrap around: with 20 loop levels, number 20 gives index 19 and
  // number 21 gives index 0.
  return sample(loopLevels[(loopLevelNo - 1) % loopLevels.size()], true);
}

// Finds the first mechanic at or after the given level and measures the way from the mechanic
// before it, or from level 1. With mechanics at 5 and 11 and the player at 8, gap is 6 and
// remaining 3, so the bar runs from about 0.33 to 0.5.
std::optional<NextMechanicEncounter> LevelListSettings::GetNewMechanicProgression(int realLastUnlockedLevel) const {
  if (realLastUnlockedLevel > NumberOfUniqLevels()) return std::nullopt;
  const auto next = std::ranges::find_if(
      mechanics, [&](const MechanicEntry& entry) { return entry.firstLevel >= realLastUnlockedLevel; });
  if (next == mechanics.end()) return std::nullopt;

  const int previousLevel = next == mechanics.begin() ? 1 : std::prev(next)->firstLevel;
  const int gap = next->firstLevel - previousLevel, remaining = next->firstLevel - realLastUnlockedLevel;
  if (gap == 0) return NextMechanicEncounter{next->mechanic, 0, 1, 0};  // new on level 1: no way leads there
  const float end = 1 - static_cast<float>(remaining) / gap;
  // The lower bound matters at the very start: with the first mechanic on level 5 and the player
  // on level 1, end is 0 and one step back would be -0.25.
  return NextMechanicEncounter{next->mechanic, std::max(end - 1.0f / gap, 0.0f), end, remaining};
}

}  // namespace Game
