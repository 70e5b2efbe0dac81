#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Game/Scripts/Level/Mechanics.h"

// Which level comes when. The lists may come from outside; what a level holds is read from its file.
namespace Game {

struct LevelSettingsOverride {  // what a list entry says of its level, in place of the level's file
  int levelTime = 0;            // seconds; 0: as in the file
  LevelDifficulty difficulty = LevelDifficulty::None;
};
VES_FIELDS(LevelSettingsOverride, levelTime, difficulty)

struct LevelEntryRemote {
  std::string sceneName;
  LevelSettingsOverride levelSettingsOverride;
};
VES_FIELDS(LevelEntryRemote, sceneName, levelSettingsOverride)

struct LevelListRemoteSettings {  // played once each, in this order
  std::vector<LevelEntryRemote> levelListRemote;
};
VES_FIELDS(LevelListRemoteSettings, levelListRemote)

struct LoopLevelListRemoteSettings {  // then these, again and again
  std::vector<LevelEntryRemote> loopLevelListRemote;
};
VES_FIELDS(LoopLevelListRemoteSettings, loopLevelListRemote)

// What level N is.
struct LevelSample {
  int levelNo = 0;                 // as the player sees it
  int levelNoUsedForSampling = 0;  // its place in the unique list, or the number of the loop level
  LevelDataExtracted extractedData;
  LevelSettingsOverride levelSettingsOverride;
  std::string sceneName;  // empty when there are no levels at all
  bool isLoopLevel = false;

  void OverrideLevelSettings(LevelSettings&) const;
  LevelDifficulty GetDifficulty() const;
  float GetLevelTime() const;  // seconds
  bool HasTutorial() const { return extractedData.hasTutorial; }
  const std::vector<MechanicType>& GetMechanics() const { return extractedData.mechanics; }
  std::string GetExtractedLevelDataInfoText() const;  // coloured, for developers
};

struct MechanicEntry {
  MechanicType mechanic;
  int firstLevel;  // in the unique list, from 1
};

struct NextMechanicEncounter {
  MechanicType mechanicType{};
  float barStart = 0, barEnd = 0;  // how far the player was and is on the way to it, 0 to 1
  int remainingLevels = 0;
};

// Puts another scene in the place of one level number.
struct LevelEntryOverride {
  int levelNo = 0;
  LevelEntryRemote entry;
  bool isLoopLevel = false;
};

class LevelListSettings {
 public:
  using LevelsByName = std::map<std::string, LevelDataExtracted, std::less<>>;

  static LevelListSettings& Instance();  // of the lists as they stood at the last `Init`
  static void Init();                    // from the settings of the two lists and the levels of the build

  // Entries whose level the build lacks are left out.
  LevelListSettings(LevelsByName, std::vector<LevelEntryRemote> unique, std::vector<LevelEntryRemote> loop);

  int NumberOfUniqLevels() const { return static_cast<int>(uniqLevels.size()); }
  LevelSample GetLevelSample(int levelNo, int realLevelNo, int loopLevelNo) const;
  const std::vector<LevelEntryRemote>& GetLevels() const { return uniqLevels; }
  const std::vector<LevelEntryRemote>& GetLoopLevels() const { return loopLevels; }
  const LevelsByName& GetSceneNameToLevelDataMap() const { return sceneNameToLevelDataMap; }
  const std::vector<MechanicEntry>& GetMechanics() const { return mechanics; }
  // The next mechanic that is new to the player; none in the loop and once all are known.
  std::optional<NextMechanicEncounter> GetNewMechanicProgression(int realLastUnlockedLevel) const;

  std::optional<LevelEntryOverride> levelEntryOverride;  // set at start-up

 private:
  LevelsByName sceneNameToLevelDataMap;  // of every level of the build
  std::vector<LevelEntryRemote> uniqLevels, loopLevels;
  std::vector<MechanicEntry> mechanics;  // by first level
};

}  // namespace Game
