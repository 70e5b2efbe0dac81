#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"

#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "core/Sound.h"
#include "engine/Haptics.h"
#include "engine/Log.h"

namespace Game {

using State = LevelState::GameState;

void LevelEndDetectionSystem::Update() {
  const LevelState& level = *GetInjection<LevelState>();
  if (level.state == State::LevelComplete || level.state == State::LevelFailed) return;
  if (level.collectingTimeCount > 0) return;

  const int snakesLeft = SnakeUtils::GetSnakeCount(world());
  const bool failed = hasFailed(snakesLeft);
  const bool won = snakesLeft == 0 || triggerLevelComplete;
  if (!won && !failed) return;

  Log::Info("[LevelEndDetectionSystem] Level Ended, isLevelComplete : {0} ", won ? "True" : "False");
  LevelTimerSystem::StartLevel(world());  // one that ended before any move is an attempt too
  finishMovements();
  triggerLevelComplete = false;
  if (won)
    win();
  else
    fail();
}

// Nothing is lost any more once all that are left are on their way into holes.
bool LevelEndDetectionSystem::hasFailed(int snakesLeft) {
  if (Q().Include<SnakeMoveToHoleComp>().NumberOfEntities() == snakesLeft) return false;
  LevelState& level = *GetInjection<LevelState>();
  if (!level.levelTimer.Done()) return false;
  Log::Info("[LevelEndDetectionSystem] Level failed, out of time");
  level.failReason = FailReason::OutOfTime;
  return true;
}

void LevelEndDetectionSystem::finishMovements() {
  Q().Include<SnakeWalkerFollowerComp>().For(
      [](Entity snake) { SnakeWalkerMovementSystem::ForceCompleteMovement(snake, true); });
  Get<GameInputSystem>().OnFingerUp();
}

void LevelEndDetectionSystem::win() {
  LevelState& level = *GetInjection<LevelState>();
  level.lastStateBeforeLevelEnd = std::exchange(level.state, State::LevelComplete);
  const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
  Get<CoroutineSystem>().StartCoroutine(
      showScreen(prefabs.levelComplete, prefabs.levelCompleteSoundEntityPrefab, 0.65f));
}

void LevelEndDetectionSystem::fail() {
  LevelState& level = *GetInjection<LevelState>();
  level.lastStateBeforeLevelEnd = std::exchange(level.state, State::LevelFailed);
  ++level.failCounter;
  const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
  Get<CoroutineSystem>().StartCoroutine(
      showScreen(prefabs.levelFailedPlayOn, prefabs.levelFailedSoundEntityPrefab, 0.5f));
}

void LevelEndDetectionSystem::ForceFail(World& world) {
  Timer& timer = world.GetInjection<LevelState>()->levelTimer;
  timer.Update(timer.TimeRemaining());
}

Routine LevelEndDetectionSystem::showScreen(Ref<GameObject> screen, Ref<GameObject> sound, float delay) {
  co_await WaitSeconds(delay);
  Get<CoroutineSystem>().StartCoroutine(playOutros()).AddComponent<ExecuteInPauseComp>();
  while (!outroCoroutineList.empty()) co_await Frame();
  Haptics::Play(Pulse::Heavy);
  if (screen) Instantiate(world(), *screen);
  if (sound) InstantiateSound(world(), *sound);
}

Routine LevelEndDetectionSystem::playOutros() {
  for (std::size_t i = 0; i < outroCoroutineList.size(); ++i) co_await std::move(outroCoroutineList[i]);
  outroCoroutineList.clear();
}

}  // namespace Game
