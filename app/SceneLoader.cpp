/*
 * Changes the scene behind a loading screen. Load creates an object whose Start begins the routine
 * load; that one clones the screen, switches the scene, fills the bar and leaves the screen to
 * FadeAway. Screen and loader are both kept across scenes, because the routine goes on using them
 * after the switch.
 */
#include "app/SceneLoader.h"

#include "core/Timer.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"
#include "engine/Time.h"

using namespace Vesko;

namespace Game {

VES_BEHAVIOURS(SceneLoader, LoadingUIMono)

void LoadingUIMono::FadeAway() {
  for (Graphic* one : Owner().AllInChildren<Graphic>()) one->touchTarget = false;
  StartRoutine(fade(*this));
}

Routine LoadingUIMono::fade(LoadingUIMono& screen) {
  constexpr float kSeconds = 0.2f;
  for (Timer timer(kSeconds); !timer.Update(Time::Delta());) {
    // Opacity runs from 1 down to 0 in 0.2 seconds; after 0.1 seconds it is 0.5.
    screen.canvasGroup->alpha = 1 - timer.NormalizedTime();
    co_await Frame();
  }
  screen.Owner().Destroy();
}

void SceneLoader::Load(std::string sceneName, bool fromPreload) {
  SceneLoader& loader = GameObject::Create("SceneLoader").Add<SceneLoader>();
  loader.sceneName = std::move(sceneName);
  loader.fromPreload = fromPreload;
  running = loader;
}

void SceneLoader::Start() {
  StartRoutine(load(*this));
}

Routine SceneLoader::load(SceneLoader& loader) {
  constexpr float kBarAtStart = 0.25f, kBarWhenLoaded = 0.45f, kSecondsToShowOn = 0.5f;

  GameObject& screen = Clone(GetTemplate(loader.fromPreload ? "LoadingUI" : "LoadingUI_Scene"));
  Slider& bar = *screen.Get<LoadingUIMono>()->slider;
  bar.value = kBarAtStart;
  screen.KeepAcrossScenes();
  loader.Owner().KeepAcrossScenes();
  co_await Frame();

  // A scene that cannot be loaded is replaced by the menu, and the routine goes on as usual, so
  // the screen is taken away in either case.
  if (!Scenes::Load(loader.sceneName)) {
    Log::Error("[SceneLoader] '{}' cannot be played; back to the main menu", loader.sceneName);
    Scenes::Load("MainMenu");
  }
  co_await Frame();

  for (Timer timer(kSecondsToShowOn); !timer.Update(Time::Delta());) {
    // Fills the rest of the bar by time, not by progress: halfway through the half second it
    // stands at 0.45 + 0.55 * 0.5 = 0.725.
    bar.value = kBarWhenLoaded + (1 - kBarWhenLoaded) * timer.NormalizedTime();
    co_await Frame();
  }
  bar.value = 1;
  screen.Get<LoadingUIMono>()->FadeAway();
  loader.Owner().Destroy();
}

}  // namespace Game
