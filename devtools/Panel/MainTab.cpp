/*
 * Shows facts about the device and the application, and offers switches for the whole run: reset,
 * pause, logout, time scale and frame rate. Most act at once while the page is drawn, but the
 * reset is left to an object of its own, which deletes the player's data in its next LateUpdate
 * and then quits.
 */
#include <algorithm>
#include <array>

#include "app/PlayerStorage.h"
#include "devtools/Panel/DevPanel.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/ImmediateGui.h"
#include "engine/Preferences.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "services/sdk/PublisherCore.h"

namespace Game {

namespace {

// Others may store something while they say goodbye: the preferences go once more after them.
class ResetAndQuitMono : public BehaviourOf<ResetAndQuitMono> {
 public:
  static void ResetAndQuit() {
    GameObject& object = GameObject::Create("");
    // A change of scene must not remove the object before it has done its work.
    object.KeepAcrossScenes();
    object.Add<ResetAndQuitMono>();
  }
  void LateUpdate() override {
    PlayerStorage::DeleteAll();
    Preferences::DeleteAll();
    FrameLoop::Quit();
  }
  void OnDestroy() override {
    Preferences::DeleteAll();
    // The program is ending, so the emptied preferences are written out now.
    Preferences::Flush();
  }
};
VES_FIELDS(ResetAndQuitMono)
VES_BEHAVIOURS(ResetAndQuitMono)

class MainTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    showInfo();
    // The button is drawn in every run, but it has an effect in development only.
    if (Gui::Button("Copy IDFA") && IsDevelopment()) System::SetClipboard(idfa);
    if (Gui::Button("Request IDFA") && IsDevelopment()) idfa = SDK::PublisherCore::Instance().VendorId();
    if (Gui::Button("Reset And Quit")) ResetAndQuitMono::ResetAndQuit();
    // Going on always sets the scale to 1: a game that ran at 4 is paused at 0 and then runs at 1.
    if (Gui::Button("Pause")) Time::SetScale(Time::Scale() == 0 ? 1 : 0);
    if (Gui::Button("Logout")) {
      // The panel must be hidden while it can still be reached: once loggedIn is false, OnGui
      // draws no button to close it, and the input blocker would stay active.
      DevUIMono::Instance().SetVisible(false);
      *DevUIMono::loggedIn = false;
    }
    // During a pause the choices below are not offered, as choosing a time scale would end it.
    if (Time::Scale() == 0) return;

    Gui::Label("-- Time Scale --");
    if (const float chosen = choose(std::array{1.0f, 2.0f, 4.0f, 8.0f}, Time::Scale(), "x")) Time::SetScale(chosen);
    Gui::Label("-- FPS --");
    if (const int chosen = choose(std::array{5, 15, 30, 60, 120}, Time::TargetFrameRate(), ""))
      Time::SetTargetFrameRate(chosen);
  }

 private:
  // Marks the one that holds, if it is among them. 0: none was pressed.
  template <class T, std::size_t N>
  static T choose(const std::array<T, N>& choices, T current, std::string_view unit) {
    std::vector<std::string> captions;
    for (const T choice : choices) captions.push_back(fmt::format("{}{}", choice, unit));
    // If current is not among the choices, this is N and marks none of them, as with a frame rate
    // of 45. A press changes it to the index pressed. Since T() means that nothing was pressed, 0
    // cannot be a choice.
    int selected = static_cast<int>(std::ranges::find(choices, current) - choices.begin());
    return Gui::SelectionGrid(captions, selected, static_cast<int>(N)) ? choices.at(static_cast<std::size_t>(selected))
                                                                       : T();
  }

  void showInfo() const {
    // Static, so the system is asked only at the first draw.
    static const std::string deviceName = System::DeviceInfo().name;
    const System::Application& application = System::ApplicationInfo();
    Gui::Label("-- Info --");
    Gui::Label("Device Name: " + deviceName);
    Gui::Label("Product Name: " + application.name);
    Gui::Label("Package Name: " + application.package);
    Gui::Label("Version: " + application.version);
    Gui::Label(fmt::format("Install Mode: {0}", IsDevelopment() ? "Editor" : "Unknown"));
    Gui::Label("IDFA: " + idfa);
  }

  std::string idfa;
};

}  // namespace

DEVELOPMENT_TAB(MainTab)

}  // namespace Game
