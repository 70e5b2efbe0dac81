#pragma once
#include <string>

#include "engine/Behaviour.h"
#include "engine/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Widgets.h"

namespace Game {

// The picture over a change of scene.
class LoadingUIMono : public Vesko::BehaviourOf<LoadingUIMono> {
 public:
  Vesko::Ref<Vesko::Slider> slider;
  Vesko::Ref<Vesko::CanvasGroup> canvasGroup;

  void FadeAway();  // and is gone; touches reach the new scene at once

 private:
  static Vesko::Routine fade(LoadingUIMono&);
};
VES_FIELDS(LoadingUIMono, slider, canvasGroup)

// Takes the player to another scene behind a loading screen. It lives on for half a second in the new scene.
class SceneLoader : public Vesko::BehaviourOf<SceneLoader> {
 public:
  static void Load(std::string sceneName, bool fromPreload);
  static bool IsRunning() { return bool(running); }

  void Start() override;

 private:
  static Vesko::Routine load(SceneLoader&);

  std::string sceneName;
  bool fromPreload = false;
  static inline Vesko::Ref<SceneLoader> running;
};
VES_FIELDS(SceneLoader)

}  // namespace Game
