/*
 * Fades a tint over the screen, reloads the scene behind it and fades the tint out again, in one
 * routine that runs on the clone of the effect it animates.
 */
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"

#include "app/CustomSceneManager.h"
#include "engine/GameObject.h"
#include "engine/Templates.h"

using namespace Vesko;

namespace Game {

VES_BEHAVIOURS(LevelRestartWithEffect)

void LevelRestartWithEffect::RestartLevel() {
  if (IsRunning()) return;
  LevelRestartWithEffect& effect = *Clone(GetTemplate("LevelRestartEffectUI")).Get<LevelRestartWithEffect>();
  running = effect;
  effect.tintImage->color.a = 0;
  effect.StartRoutine(restart(effect));
}

Routine LevelRestartWithEffect::restart(LevelRestartWithEffect& effect) {
  float& alpha = effect.tintImage->color.a;
  const float half = effect.loadingDuration / 2;
  co_await Animate(half, [&](float t) { alpha = t; });
  // The routine runs on this object, so it has to outlive the reload for the second fade to
  // happen.
  effect.Owner().KeepAcrossScenes();
  co_await Frame();
  CustomSceneManager::ReloadScene();
  co_await WaitSeconds(0.1f);
  co_await Animate(half, [&](float t) { alpha = 1 - t; });
  effect.Owner().Destroy();
}

}  // namespace Game
