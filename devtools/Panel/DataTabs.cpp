/*
 * Offers tabs that look into the running program: its data as JSON, the scenes with their files, a
 * window with frame figures and the render scale. DataTab and BuildScenesTab only read, DebugTab
 * creates and destroys an object that outlives scene changes, and OptimizationTab changes the
 * shared renderScale.
 */
#include <algorithm>
#include <set>

#include "app/LevelList.h"
#include "app/PlayerData.h"
#include "devtools/Panel/DevPanel.h"
#include "engine/Files.h"
#include "engine/GameObject.h"
#include "engine/ImmediateGui.h"
#include "engine/Json.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/RenderTarget.h"
#include "services/Settings.h"

namespace Game {

namespace {

// The player's document and all tunables as they are now.
class DataTab : public SceneTab {
 public:
  void Draw(int, int) override {
    Gui::Space(10);
    show("PlayerData", [] { return WriteJson(PlayerData::Get(), Dialect::Document, true); });
    // FindSettings must know this name and the next, as the results are dereferenced at once.
    // Assets listed further down may have no settings class, and the loop skips those.
    showSettings("Level List Remote Settings", *FindSettings("LevelListRemoteSettings"));
    showSettings("Loop Level List Remote Settings", *FindSettings("LoopLevelListRemoteSettings"));
    Gui::Label("-- GlobalSettings --");
    // Static, so the folder is listed once and not in each frame.
    static const std::vector<std::string> kNames = Files::AssetNames("GlobalSettings");
    for (const std::string& name : kNames)
      if (const SettingsClass* settings = FindSettings(name)) showSettings(name, *settings);
  }

 private:
  void showSettings(const std::string& title, const SettingsClass& settings) {
    show(title, [&] { return WriteJson(*settings.type, settings.instance(), Dialect::Engine, true); });
  }

  // Draws a title with a button that opens or closes the JSON below it. The text comes from a
  // callback, which runs only while the block is open, so closed blocks cost no conversion.
  template <class Write>
  void show(const std::string& title, const Write& write) {
    Gui::Label(title);
    // erase returns how many titles it removed. A 1 means the block was open and is now closed; a
    // 0 means it was closed, so it is inserted and opens.
    if (Gui::Button("Show/Hide") && showData.erase(title) == 0) showData.insert(title);
    if (!showData.contains(title)) return;
    // Written anew in each frame, so it follows the live data, and whatever is typed into the text
    // area is discarded.
    std::string json = write();
    if (Gui::Button("CopyJson")) System::SetClipboard(json);
    Gui::TextArea(json, {0, 300});
  }

  // Titles of the open blocks. The title is the key, so two blocks with the same title would open
  // and close together.
  std::set<std::string> showData;
};

class BuildScenesTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    static const std::vector<std::string> kNames = Scenes::Names();
    Gui::Label(fmt::format("Scenes in Build Settings: {0}", kNames.size()));
    for (const std::string& name : kNames) {
      const auto path = Files::FindAsset("scenes", name);
      // Searched among the scenes first and then among the levels; a name found in neither leaves
      // the place after the arrow empty.
      Gui::Label(fmt::format("{}->{}", name, (path ? path : Files::FindAsset("levels", name)).value_or("").string()));
    }
  }
};

// What the engine does in a frame, in a corner of the screen.
class DebugWindow : public BehaviourOf<DebugWindow> {
 public:
  void OnGui() override {
    const Gui::Area box({0, 550}, {170, 70}, true);
    // The unscaled delta is in seconds, so 0.0167 shows as 16.7 ms, and it doesn't follow the
    // game's time scale.
    Gui::Label(fmt::format("Frame {}: {:.1f} ms", Time::FrameCount(), Time::UnscaledDelta() * 1000));
    Gui::Label(fmt::format("Time {:.1f} s, scale {:.1f}", Time::SinceStart(), Time::Scale()));
    Gui::Label(fmt::format("Drawn things: {}", SceneRenderer::BuildDrawList()));
  }
};
VES_FIELDS(DebugWindow)
VES_BEHAVIOURS(DebugWindow)

class DebugTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!Gui::Button("Open Debug Manager")) return;
    // The one button both opens and closes. Nothing here clears window after Destroy, so this test
    // relies on the Ref being false once its object is gone.
    if (!window) {
      GameObject& object = GameObject::Create("DebugWindow");
      // Otherwise the window would go away with the scene in which it was opened.
      object.KeepAcrossScenes();
      window = object.Add<DebugWindow>();
    } else {
      window->Owner().Destroy();
    }
  }

 private:
  Ref<DebugWindow> window;
};

class OptimizationTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    // Lasts to the end of the method and so puts the label and both buttons in one line.
    const Gui::Row row;
    if (Gui::Button("-0.1")) change(-0.1f);
    Gui::Label(fmt::format("Render Scale: {:.1f}", renderScale));
    if (Gui::Button("+0.1")) change(0.1f);
  }

 private:
  // Keeps the scale between 0.1 and 2.0, so it can't reach zero: at 0.1 a further press of minus
  // leaves it at 0.1.
  static void change(float by) { renderScale = std::clamp(renderScale + by, 0.1f, 2.0f); }
};

}  // namespace

DEVELOPMENT_TAB(DataTab)
DEVELOPMENT_TAB(BuildScenesTab)
DEVELOPMENT_TAB(DebugTab)
DEVELOPMENT_TAB(OptimizationTab)

}  // namespace Game
