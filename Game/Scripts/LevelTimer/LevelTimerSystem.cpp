/*
 * Runs the clock of a level: counts down the level and its bombs, writes the time, gives the
 * warning near the end and begins the attempt. The time is kept in LevelState, apart from the
 * display. Update reads that state to decide whether time passes, while the locks, set by events,
 * hold just the animations and the sound. Nothing counts down before StartLevel has run.
 */
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"
#include "Game/Scripts/Level/LevelSteps.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/Snake/Snake.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(LevelTimerComp)
SYSTEM_PHASES(LevelTimerSystem, PreAwake, Awake, Update, LateUpdate)

namespace {
constexpr float kWarningSeconds = 30;
constexpr int kHasTime = StateHash("Base Layer.HasTime"), kTimerTimesUp = StateHash("Base Layer.TimerTimesUp");
constexpr auto kTimerStandsKey = "LevelTimer";  // under which the warning is silent
}  // namespace

void LevelTimerSystem::PreAwake() {
  C().For([this](Entity timer, LevelTimerComp&) {
    LevelEvents& events = *GetInjection<LevelEvents>();
    // The handlers keep the entity and not the component, which may move. The entity may also be
    // gone when an event comes, so lock checks that first.
    events.onPause.Add([timer](bool paused) { lock(timer, LockConstants::OnGamePauseKey, paused); });
    events.onFreeze.Add([timer](bool frozen) { lock(timer, LockConstants::OnTimerFreezeKey, frozen); });
    // Turned round: the key is held until the level has started.
    events.onLevelStarted.Add([timer](bool started) { lock(timer, LockConstants::OnLevelStartedKey, !started); });
  });
}

void LevelTimerSystem::Awake() {
  Q().For([](Entity entity, LevelTimerComp& timer) {
    timer.freezeEffectAnimator->Advance(5);  // to where it rests
    lock(entity, LockConstants::OnLevelStartedKey, true);
  });
  GetInjection<LevelState>()->levelTimer = Timer(GetInjection<LevelSettings>()->levelTime);
}

void LevelTimerSystem::lock(Entity entity, std::string_view key, bool locked) {
  if (!entity.IsAlive()) return;
  LevelTimerComp& timer = entity.GetComponent<LevelTimerComp>();
  if (!timer.timerLockList.Set(key, locked)) return;
  // Several keys can be held at once. If a freeze and a pause overlap, the end of the pause alone
  // leaves the clock standing.
  const bool stands = !timer.timerLockList.IsOpen();
  if (timer.timerSoundEntity.IsAlive())
    timer.timerSoundEntity.GetComponent<AudioSourceComp>().SetPause(kTimerStandsKey, stands);
  timer.timerAnimator->speed = timer.timeIsUpAnimator->speed = stands ? 0 : 1;
}

void LevelTimerSystem::Update() {
  LevelState& level = *GetInjection<LevelState>();
  if (level.state != LevelState::GameState::Game && level.state != LevelState::GameState::Tool) return;
  // Comes before the checks for pause and start, so a level of 20 seconds shows its warning before
  // the first move. The locks keep it silent until then.
  Q().For([&](LevelTimerComp& timer) { warn(timer, level.levelTimer.TimeRemaining()); });
  if (level.paused || !level.levelStarted) return;
  // During a freeze just the freeze timer runs, and the return spares the level and the bombs
  // alike.
  if (!Q().Include<TimeFrozenComp>().IsEmpty()) {
    level.freezeTimer.Update(Time::Delta());
    return;
  }
  level.levelTimer.Update(Time::Delta());
  Q().For([](SnakeBombComp& bomb) { bomb.bombTimer.Update(Time::Delta()); });
}

void LevelTimerSystem::warn(LevelTimerComp& timer, float secondsLeft) {
  if (secondsLeft <= kWarningSeconds) {
    if (!timer.timerSoundEntity.IsAlive()) {
      timer.timerSoundEntity = InstantiateSound(world(), *timer.timerSoundEntityPrefab);
      // The locks may have been set before this sound existed, when lock had nothing to pause, so
      // it is made up for here.
      if (!timer.timerLockList.IsOpen())
        timer.timerSoundEntity.GetComponent<AudioSourceComp>().SetPause(kTimerStandsKey, true);
    }
    timer.timeIsUpAnimator->Play(kTimerTimesUp);
  } else {
    // Time can be gained during the warning: 10 seconds left and 60 more make 70, and the clock
    // has to calm down again.
    timer.timerSoundEntity.Destroy();
    // Left just from the warning state, so that HasTime is not started anew in every frame.
    if (timer.timeIsUpAnimator->IsState(kTimerTimesUp)) timer.timeIsUpAnimator->Play(kHasTime);
  }
}

void LevelTimerSystem::LateUpdate() {
  // The fraction is dropped: 75.9 seconds read 01:15, and the last one reads 00:00 while there is
  // still time to play.
  const int seconds = static_cast<int>(GetInjection<LevelState>()->levelTimer.TimeRemaining());
  Q().For([&](LevelTimerComp& timer) {
    timer.levelTimerText->text = fmt::format("{0:02}:{1:02}", seconds / 60, seconds % 60);
  });
}

void LevelTimerSystem::StartLevel(World& world) {
  LevelState& level = *world.GetInjection<LevelState>();
  if (level.levelStarted) return;
  const LevelSample& sample = CustomSceneManager::CurrentLevelSample();
  ++ProgressData::Get().lastEnteredLevelTryCount;
  SDK::AnalyticsUtils::LevelStarted(CustomSceneManager::CurrentLevelNo(), sample.sceneName,
                                    CurrencyData::Get().goldCoin, sample.isLoopLevel);
  world.GetInjection<LevelEvents>()->onLevelStarted(true);
  // Counted now, as the number with which the attempt begins.
  level.initialSnakeCount = SnakeUtils::GetSnakeCount(world);
  SceneDriver::Running()->Run(LevelSteps::kStarted);
  // Saved after the steps have run, together with the raised try count.
  ProgressData::Save();
  // Set last, so the listeners of onLevelStarted and the steps of kStarted still find it false.
  level.levelStarted = true;
}

// The duration grows and the time passed stays: of 100 seconds with 40 gone, 60 more leave 120.
void LevelTimerSystem::IncreaseLevelTime(World& world, float seconds) {
  Timer& timer = world.GetInjection<LevelState>()->levelTimer;
  timer.ChangeDuration(timer.Duration() + seconds);
}

void LevelTimerSystem::AddBonusTime(World& world, float seconds) {
  IncreaseLevelTime(world, seconds);
  AddLevelTimerToCollectTimeAnimation(world);
  SnakeBombSystem::IncreaseBombTime(world, seconds);
}

void LevelTimerSystem::AddLevelTimerToCollectTimeAnimation(World& world) {
  world.Q().For([&](LevelTimerComp& timer) {
    for (GameObject* part : {&timer.levelTimerText->Owner(), &timer.timerRectTransform->Owner()}) {
      const Entity entity = BindToEntity(*part, world);
      // A second bonus may come within the 0.3 seconds of the hop. The old one is finished first,
      // so that two tweens do not pull at the same scale.
      ForceCompleteTween(entity);
      Tween(entity).ScaleTo(0.1f, Vec3(1.5f)).ScaleTo(0.1f, Vec3(0.8f)).ScaleTo(0.1f, Vec3(1));
    }
  });
}

}  // namespace Game
