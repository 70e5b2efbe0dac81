#pragma once
#include "engine/Behaviour.h"
#include "engine/ui/Image.h"

namespace Game {

// Covers the screen while a level begins anew, and lives on until the new scene can be seen.
class LevelRestartWithEffect : public Vesko::BehaviourOf<LevelRestartWithEffect> {
 public:
  Vesko::Ref<Vesko::Image> tintImage;
  float loadingDuration = 0;  // seconds of both fades together

  static void RestartLevel();
  static bool IsRunning() { return bool(running); }

 private:
  static Vesko::Routine restart(LevelRestartWithEffect&);
  static inline Vesko::Ref<LevelRestartWithEffect> running;
};
VES_FIELDS(LevelRestartWithEffect, tintImage, loadingDuration)

}  // namespace Game
