#pragma once
#include "app/App.h"
#include "app/SceneDriver.h"
#include "core/ui/Buttons.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/ui/Canvas.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "tests/Touch.h"

namespace Game {

// Opens a feature at the first level, where it has the menu for itself: else the lessons of others come first.
template <class Settings>
void OpenAlone() {
  Settings& settings = Vesko::GlobalSettings<Settings>::Instance();
  settings.showAfterReachedLevel = settings.unlockReachedLevel = 1;
}

// What a player finds who comes to the main menu now.
class MenuRun {
 public:
  MenuRun() {
    if (!App::Enter("MainMenu")) throw std::runtime_error("There is no main menu.");
    Frames(1);
  }
  // At a time of the test's own: a whole start would set the clock.
  explicit MenuRun(Vesko::DateTime now) {
    Vesko::TestTimeProvider::SetDateTime(now);
    if (!Vesko::Scenes::Load("MainMenu")) throw std::runtime_error("There is no main menu.");
    Vesko::Scenes::EnterLoaded();
    Frames(1);
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) Vesko::FrameLoop::Step(1.0f / 60);
  }
  static Vesko::Ecs::World& GetWorld() { return SceneDriver::Running()->GetWorld(); }

  static Vesko::Ecs::SystemManager& Systems() { return SceneDriver::Running()->Systems(); }

  template <class T>
  static bool Has() {
    return !GetWorld().Q().Include<T>().IsEmpty();
  }
  template <class T>
  static T& The() {  // the first of its kind
    return GetWorld().Q().Singleton<T>().template Get<T>();
  }
  static void Click(const Vesko::Ref<Vesko::UI::ButtonMono>& button) { Click(*button->buttons.front()); }
  static void Click(Vesko::Button& button) {
    button.clicked();
    Frames(1);
  }
  // With a finger, so that it must be seen and lie above all others.
  static void Tap(const Vesko::GameObject& element) { TapOn(element); }
};

}  // namespace Game
