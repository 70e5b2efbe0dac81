#pragma once
#include <optional>
#include <string_view>

#include "app/LevelList.h"

namespace Game {

enum class SceneType { Pellarin, Preload, MainMenu, Level };  // the first is the publisher's own
VES_ENUM(SceneType, Pellarin, Preload, MainMenu, Level)

// Every change of scene goes through here. It knows which level is played, and enters it into the player's progress.
class CustomSceneManager {
 public:
  struct HistoryEntry {
    SceneType sceneType;
    std::optional<LevelSample> levelSample;
  };

  static int CurrentLevelNo();  // 0: a scene opened by hand
  static int ShownLevelNo();    // as the player sees it: of a level opened by hand its place in the list
  static LevelSample& CurrentLevelSample();
  static SceneType GetCurrentSceneType();
  static SceneType SceneTypeFromSceneName(std::string_view name);
  static bool IsSceneLoading();  // also for a moment after the new scene has begun
  static const HistoryEntry* GetPreviousScene();

  // Not while a scene is loading: that is logged, and nothing changes.
  static void LoadLastUnlockedLevel(bool fromPreload = false);
  static void LoadLevel(int levelNo, int realLevelNo, int loopLevelNo, bool fromPreload = false);
  static void LoadMainMenu(bool fromPreload = false);
  static void ReloadScene();  // the same level anew, without a loading screen
};

}  // namespace Game
