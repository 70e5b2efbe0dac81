/*
 * Shows the level list in three pages: where each mechanic starts, which scenes match a choice of
 * mechanics, and which levels are to come. The last two can also start a level, and both do so
 * through jumpToLevel, which overwrites the player's progress. Everything else they keep, such as
 * the chosen mechanics and the typed number, lives in the page objects and is not saved.
 */
#include <algorithm>
#include <charconv>
#include <map>
#include <set>

#include "Game-Meta/Economy/Currency.h"
#include "app/CustomSceneManager.h"
#include "app/LevelList.h"
#include "app/ProgressData.h"
#include "devtools/Panel/DevPanel.h"
#include "engine/ImmediateGui.h"
#include "engine/Log.h"

namespace Game {

namespace {

// Makes the given level the last unlocked one and loads it. The player's former progress is lost,
// as the new one is saved at once. The three numbers must fit together, and they must be set
// before the load, which takes its level from the progress.
void jumpToLevel(int levelNo, int realLevelNo, int loopLevelNo) {
  ProgressData& progress = ProgressData::Get();
  progress.lastUnlockedLevel = levelNo;
  progress.realLastUnlockedLevel = realLevelNo;
  progress.loopLevel = loopLevelNo;
  ProgressData::Save();
  CustomSceneManager::LoadLastUnlockedLevel();
}

class LevelInfoTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const LevelListSettings& levels = LevelListSettings::Instance();
    Gui::Label(fmt::format("Uniq Level Count: {}", levels.NumberOfUniqLevels()));
    for (const MechanicEntry& entry : levels.GetMechanics()) {
      const Gui::Row row;
      Gui::Label(std::string(NameOf(entry.mechanic)), 150);
      Gui::Label(fmt::format("Start Level {0}", entry.firstLevel));
    }
  }
};

// Which levels have all of some mechanics and none of others.
class LevelFilterTab : public DevUITabBase {
 public:
  void OnGUI(int, int height) override {
    const Vec2 size(0, height);
    const Gui::Row columns;
    {
      // The inner block ends this view before the next one begins, so the two stand side by side
      // in the row and not one within the other.
      const Gui::ScrollView view(mechanicScrollPos, {180, size.y});
      {
        const Gui::Row header;
        Gui::Label("+", kToggleWidth);
        Gui::Label("Mechanic", kNameWidth);
        Gui::Label("-");
      }
      // Stops at the first value without a name, so the values of MechanicType must follow each
      // other from 0 without a gap.
      for (int i = 0; !NameOf(static_cast<MechanicType>(i)).empty(); ++i) drawMechanic(static_cast<MechanicType>(i));
    }
    const Gui::ScrollView view(filterScrollPos, {136, size.y});
    const std::vector<std::string> found = search();
    Gui::Label(fmt::format("Filtered Scenes: {}", found.size()));
    Gui::Space(10);
    for (const std::string& scene : found)
      if (Gui::Button(scene)) jumpTo(scene);
  }

 private:
  using Mechanics = std::set<MechanicType>;
  static constexpr float kToggleWidth = 30, kNameWidth = 84;

  void drawMechanic(MechanicType mechanic) {
    const Gui::Row row;
    // The two calls pass the same sets in opposite order, so each toggle clears what the other one
    // has set.
    choose("+", mechanic, included, excluded);
    Gui::Label(NameOf(mechanic), kNameWidth);
    choose("-", mechanic, excluded, included);
  }

  static void choose(std::string_view caption, MechanicType mechanic, Mechanics& chosen, Mechanics& other) {
    bool isOn = chosen.contains(mechanic);
    // Toggle has already put the new state into isOn when it returns true.
    if (!Gui::Toggle(caption, isOn)) return;
    // Keeps the sets disjoint: pressing - for a mechanic that is under + moves it over. Without
    // this no level could match.
    other.erase(mechanic);
    if (isOn)
      chosen.insert(mechanic);
    else
      chosen.erase(mechanic);
  }

  // Runs at each draw, so the list follows the toggles at once. With both sets empty every level
  // matches. Each scene in the level list must also be in the data map, as at() throws otherwise.
  std::vector<std::string> search() const {
    const LevelListSettings& levels = LevelListSettings::Instance();
    std::vector<std::string> found;
    for (const LevelEntryRemote& entry : levels.GetLevels()) {
      const auto& mechanics = levels.GetSceneNameToLevelDataMap().at(entry.sceneName).mechanics;
      const auto isThere = [&](MechanicType one) { return std::ranges::find(mechanics, one) != mechanics.end(); };
      if (std::ranges::all_of(included, isThere) && std::ranges::none_of(excluded, isThere))
        found.push_back(entry.sceneName);
    }
    return found;
  }

  static void jumpTo(const std::string& scene) {
    const auto& levels = LevelListSettings::Instance().GetLevels();
    // Level numbers begin at 1 and positions at 0, so the scene at position 39 is level 40. If a
    // scene is listed twice, its first place counts.
    const auto at = std::ranges::find(levels, scene, &LevelEntryRemote::sceneName) - levels.begin();
    jumpToLevel(static_cast<int>(at) + 1, static_cast<int>(at) + 1, 1);
  }

  Mechanics included, excluded;  // a mechanic is in one of them at most
  Vec2 mechanicScrollPos{0}, filterScrollPos{0};
};

class LevelsTab : public SceneTab {
 public:
  void Draw(int, int) override {
    drawChosenLevel();
    Gui::Toggle("Start from current progress", startFromCurrentProgress);
    Gui::Space(10);
    Gui::Label("Levels");
    drawLevelsToCome();
  }

 private:
  void drawChosenLevel() {
    LevelListSettings& levels = LevelListSettings::Instance();
    Gui::Label("Please Enter A Level No");
    Gui::TextField(levelNoSelectedString);
    int wanted = 0;
    // Leaves wanted at 0 if the text is empty or does not begin with a number, and the next line
    // makes that 1. From 12ab it reads 12.
    std::from_chars(levelNoSelectedString.data(), levelNoSelectedString.data() + levelNoSelectedString.size(), wanted);
    // The inner max keeps the upper bound from falling below the lower one when there are no
    // levels, which clamp does not allow.
    wanted = std::clamp(wanted, 1, std::max(levels.NumberOfUniqLevels(), 1));
    const LevelSample sample = levels.GetLevelSample(wanted, wanted, -1);
    const std::string caption = fmt::format("Jump to Level {0} : {1}", sample.levelNo, sample.sceneName);
    if (Gui::Button(caption)) {
      GoldCoin::Instance().spawners = {};
      Log::Info("{}", caption);
      jumpToLevel(sample.levelNo, sample.levelNo, 1);
    }
    Gui::Label(sample.GetExtractedLevelDataInfoText());
  }

  void drawLevelsToCome() {
    constexpr int kRows = 201;
    LevelListSettings& levels = LevelListSettings::Instance();
    // A copy that is played forward in place of the player's progress, which changes only when a
    // button is pressed. Without the toggle it begins at the default values.
    ProgressData simulated;
    if (startFromCurrentProgress) {
      const ProgressData& progress = ProgressData::Get();
      simulated.lastUnlockedLevel = progress.lastUnlockedLevel;
      simulated.realLastUnlockedLevel = progress.realLastUnlockedLevel;
      simulated.loopLevel = progress.loopLevel;
    }
    // Each row shows the state after one more completed level, so the first is the starting point
    // and the last lies 200 levels beyond it.
    for (int i = 0; i < kRows; ++i, simulated.LevelCompleted()) {
      const int levelNo = simulated.lastUnlockedLevel, realLevelNo = simulated.GetRealLastUnlockedLevel();
      const LevelSample sample = levels.GetLevelSample(levelNo, realLevelNo, simulated.loopLevel);
      const std::string caption =
          fmt::format("{0}Level {1} : {2}", sample.isLoopLevel ? "Loop" : "", levelNo, sample.sceneName);
      if (Gui::Button(caption)) {
        Log::Info("Jump to : {}", caption);
        jumpToLevel(levelNo, realLevelNo, simulated.loopLevel);
      }
      // The first access makes an empty text, which is then filled once and kept, so that 201 rows
      // need not build theirs at each draw.
      std::string& info = levelNoToInfo[levelNo];
      if (info.empty()) info = sample.GetExtractedLevelDataInfoText();
      Gui::Label(info);
      Gui::Space(8);
    }
  }

  std::string levelNoSelectedString;
  bool startFromCurrentProgress = false;
  std::map<int, std::string> levelNoToInfo;
};

}  // namespace

DEVELOPMENT_TAB(LevelInfoTab)
DEVELOPMENT_TAB(LevelFilterTab)
DEVELOPMENT_TAB(LevelsTab)

}  // namespace Game
