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
    Preferences::Flush();
  }
};
VES_FIELDS(ResetAndQuitMono)
VES_BEHAVIOURS(ResetAndQuitMono)

class MainTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    showInfo();
    if (Gui::Button("Copy IDFA") && IsDevelopment()) System::SetClipboard(idfa);
    if (Gui::Button("Request IDFA") && IsDevelopment()) idfa = SDK::PublisherCore::Instance().VendorId();
    if (Gui::Button("Reset And Quit")) ResetAndQuitMono::ResetAndQuit();
    if (Gui::Button("Pause")) Time::SetScale(Time::Scale() == 0 ? 1 : 0);
    if (Gui::Button("Logout")) {
      DevUIMono::Instance().SetVisible(false);
      *DevUIMono::loggedIn = false;
    }
    if (Time::Scale() == 0) return;

    static const std::vector<std::string> kTimeScales{"1x", "2x", "4x", "8x"},
        kFrameRates{"5", "15", "30", "60", "120"};
    Gui::Label("-- Time Scale --");
    if (Gui::SelectionGrid(kTimeScales, selectedTimeScaleOptionIdx, 4))
      Time::SetScale(std::array{1.0f, 2.0f, 4.0f, 8.0f}.at(static_cast<std::size_t>(selectedTimeScaleOptionIdx)));
    Gui::Label("-- FPS --");
    if (Gui::SelectionGrid(kFrameRates, selectedFPSOptionIdx, 5))
      Time::SetTargetFrameRate(std::array{5, 15, 30, 60, 120}.at(static_cast<std::size_t>(selectedFPSOptionIdx)));
  }

 private:
  void showInfo() const {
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

  int selectedTimeScaleOptionIdx = 0, selectedFPSOptionIdx = 0;
  std::string idfa;
};

}  // namespace

DEVELOPMENT_TAB(MainTab)

}  // namespace Game
