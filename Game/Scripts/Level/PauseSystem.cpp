#include "Game/Scripts/Level/PauseSystem.h"

#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "core/ui/Popups.h"
#include "engine/Log.h"

namespace Game {

SYSTEM_PHASES(PauseSystem, Awake, Update)

void PauseSystem::Update() {
  LevelState& level = *GetInjection<LevelState>();
  const bool paused = UI::PopupStack::Count(world()) > 0;
  if (paused == level.paused) return;
  Log::Info("[PauseSystem] Pause Changed {0}", paused ? "True" : "False");
  level.paused = paused;
  // Nobody would see the finger leave behind a popup, and the next press would steer two snakes.
  if (paused) Get<GameInputSystem>().OnFingerUp();
  GetInjection<LevelEvents>()->onPause(paused);
}

}  // namespace Game
