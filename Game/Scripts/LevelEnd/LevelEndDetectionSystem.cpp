/*
 * Finds out whether the level is won or lost, and carries out its end. Update() looks at the
 * snakes, the timer and the bombs; end() then stops all that is still going on and calls win() or
 * fail(). Both change the level's state, which keeps a second end from starting, and launch
 * showScreen(), which brings up the right screen after a delay and the outros. A win runs the
 * steps of kWon and saves before its screen is started, so the rewards don't depend on the screen.
 */
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Events/EventsInReports.h"
#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelSteps.h"
#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "Game/Scripts/LevelEnd/LevelCompletedUISystem.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/NextFeature/NextFeatureBar.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/Tool/Tool.h"
#include "app/CrashReport.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "core/Sound.h"
#include "core/tutorial/Highlight.h"
#include "engine/Haptics.h"
#include "engine/Log.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

using State = LevelState::GameState;

SYSTEM_PHASES(LevelEndDetectionSystem, Update)

namespace {

// Then nothing is lost any more.
bool areAllOnTheirWayHome(World& world, int snakesLeft) {
  // With no snakes left both sides are 0, so this holds then as well.
  return world.Q().Include<SnakeMoveToHoleComp>().NumberOfEntities() == snakesLeft;
}

bool hasEnded(const LevelState& level) {
  return level.state == State::LevelComplete || level.state == State::LevelFailed;
}

}  // namespace

// Only asks: it neither ends the level nor sets a fail reason, so others can call it before
// Update() has acted.
bool LevelEndDetectionSystem::IsDecided(World& world) {
  const LevelState& level = *world.GetInjection<LevelState>();
  if (hasEnded(level) || areAllOnTheirWayHome(world, SnakeUtils::GetSnakeCount(world))) return true;
  bool isLost = level.levelTimer.Done();
  world.Q().For([&](const SnakeBombComp& bomb) { isLost |= bomb.bombTimer.Done(); });
  // While time is being collected, a timer that ran out decides nothing yet; Update() holds back
  // for the same count.
  return isLost && level.collectingTimeCount == 0;
}

// Wins without waiting for the snakes to arrive, as end() completes their movements. Unlike
// Update() it waits neither for the intro nor for time being collected.
void LevelEndDetectionSystem::WinIfNothingIsLeftToDo() {
  if (!hasEnded(*GetInjection<LevelState>()) && areAllOnTheirWayHome(world(), SnakeUtils::GetSnakeCount(world())))
    end(true);
}

void LevelEndDetectionSystem::Update() {
  const LevelState& level = *GetInjection<LevelState>();
  if (hasEnded(level)) return;
  if (level.collectingTimeCount > 0 || Get<LevelIntroSystem>().IsIntroRunning()) return;

  const int snakesLeft = SnakeUtils::GetSnakeCount(world());
  const bool failed = hasFailed(snakesLeft);
  const bool won = snakesLeft == 0 || triggerLevelComplete;
  // A win goes before a loss: if triggerLevelComplete is set in the frame in which the time runs
  // out, the level is won.
  if (won || failed) end(won);
}

void LevelEndDetectionSystem::end(bool won) {
  Log::Info("[LevelEndDetectionSystem] Level Ended, isLevelComplete : {0} ", won ? "True" : "False");
  LevelTimerSystem::StartLevel(world());  // one that ended before any move is an attempt too
  Tutorial::DestroyTutorialCanvas(world());
  finishMovements();
  PayBegunToolUses(SceneDriver::Running()->Systems());
  // The request is used up here. Left set, it would win the level as soon as Update() found it in
  // play again.
  triggerLevelComplete = false;
  if (won)
    win();
  else
    fail();
}

// Writes the reason that fail() reports later. The level timer is asked first, so OutOfTime is the
// reason when a bomb is due in the same frame.
bool LevelEndDetectionSystem::hasFailed(int snakesLeft) {
  if (areAllOnTheirWayHome(world(), snakesLeft)) return false;
  LevelState& level = *GetInjection<LevelState>();
  if (level.levelTimer.Done()) {
    Log::Info("[LevelEndDetectionSystem] Level failed, out of time");
    level.failReason = FailReason::OutOfTime;
    return true;
  }
  if (!SnakeBombSystem::AnyBombWillExplode(world())) return false;
  Log::Info("[LevelEndDetectionSystem] Level failed, bomb exploded");
  level.failReason = FailReason::BombExplode;
  return true;
}

void LevelEndDetectionSystem::finishMovements() {
  Q().Include<SnakeWalkerFollowerComp>().For(
      [](Entity snake) { SnakeWalkerMovementSystem::ForceCompleteMovement(snake, true); });
  Q().Include<RopeWalkerFollowerComp>().For([](Entity rope) { RopeSystem::ForceCompleteMovement(rope, true); });
  // Lets go of the snake that is being steered, so that no drag goes on after the end.
  Get<GameInputSystem>().OnFingerUp();
}

// What was won is the player's before anything is shown of it.
void LevelEndDetectionSystem::win() {
  LevelState& level = *GetInjection<LevelState>();
  const LevelSample& sample = CustomSceneManager::CurrentLevelSample();
  SDK::CrashReportUtils::LevelCompleted();
  // Reported before the steps of kWon, because they advance the progress: the level number is
  // still that of the won level, and this win has to be added to the streak by hand.
  SDK::AnalyticsUtils::LevelCompleted(CustomSceneManager::CurrentLevelNo(), sample.sceneName,
                                      level.levelTimer.TimePassed(), HeartData::Get().currentAmount, sample.isLoopLevel,
                                      EventsInReports::Now().adventurersGiftStep,
                                      ProgressData::Get().winStreakCount + 1);
  // Has to come before showScreen() is started, since PayLevelReward() fills in the amounts that
  // the screen shows.
  SceneDriver::Running()->Run(LevelSteps::kWon);
  ProgressData::Save();

  level.lastStateBeforeLevelEnd = std::exchange(level.state, State::LevelComplete);
  const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
  Get<CoroutineSystem>().StartCoroutine(
      showScreen(prefabs.levelComplete, prefabs.levelCompleteSoundEntityPrefab, 0.65f));
}

void PayLevelReward(Ecs::SystemManager& systems) {
  LevelState& level = *systems.world.GetInjection<LevelState>();
  level.earningCoinCount = CoinsForWin(false);
  // Fixed now, together with the plain reward, so that both come from the same prize even if it
  // ends while the screen is open.
  systems.Get<LevelCompletedUISystem>().promisedWithAd = CoinsForWin(true);
  // Set before the coins are earned, so that their animation waits. showScreen() lifts the pause
  // with the same key once the screen is there.
  GoldCoin::Instance().SetCurrencySpawnerPause(LevelEndDetectionSystem::LevelCompleteCurrencyAnimPauseKey, true);
  EarnGold(CustomSceneManager::CurrentLevelNo(), level.earningCoinCount, "level_complete");
}

// Costs nothing yet: the player may buy more time, or give up. What the level's start put at stake stays so meanwhile.
void LevelEndDetectionSystem::fail() {
  LevelState& level = *GetInjection<LevelState>();
  const LevelSample& sample = CustomSceneManager::CurrentLevelSample();
  SDK::CrashReportUtils::LevelFailed();
  const EventsInReports events = EventsInReports::Now();
  SDK::AnalyticsUtils::LevelFailed(CustomSceneManager::CurrentLevelNo(), sample.sceneName, NameOf(level.failReason),
                                   HeartData::Get().currentAmount, sample.isLoopLevel, events.adventurersGiftStep,
                                   level.initialSnakeCount, SnakeUtils::GetSnakeCount(world()), events.isWipeOutActive);
  level.lastStateBeforeLevelEnd = std::exchange(level.state, State::LevelFailed);
  ++level.failCounter;
  const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
  Get<CoroutineSystem>().StartCoroutine(
      showScreen(prefabs.levelFailedPlayOn, prefabs.levelFailedSoundEntityPrefab, 0.5f));
}

// Takes the shortest remaining time off all timers, so the one that is next runs out and the rest
// keep their distance. With 40 seconds for the level and bombs at 12 and 25, 12 are taken: 28, 0
// and 13 are left. The failure itself is then found by the usual check.
void LevelEndDetectionSystem::ForceFail(World& world) {
  Timer& level = world.GetInjection<LevelState>()->levelTimer;
  float seconds = level.TimeRemaining();
  world.Q().For([&](const SnakeBombComp& bomb) { seconds = std::min(seconds, bomb.bombTimer.TimeRemaining()); });
  level.Update(seconds);
  world.Q().For([&](SnakeBombComp& bomb) { bomb.bombTimer.Update(seconds); });
}

// The references are taken by value because the coroutine goes on after win() or fail() has
// returned.
Routine LevelEndDetectionSystem::showScreen(Ref<GameObject> screen, Ref<GameObject> sound, float delay) {
  inputBlockerUIEntity = InputBlockerUIUtils::CreateInputBlocker(world());  // once no popup holds the level
  co_await WaitSeconds(delay);
  SnakeBombSystem::ResetBombEffects(world());
  // The outros run as a coroutine of their own, which may go on in a pause. The loop below waits
  // until playOutros() has emptied the list.
  Get<CoroutineSystem>().StartCoroutine(playOutros()).AddComponent<ExecuteInPauseComp>();
  while (!outroCoroutineList.empty()) co_await Frame();
  Get<ToolUISystem>().SetToolsActive(false);
  Haptics::Play(Pulse::Heavy);
  const Entity last = screen ? Instantiate(world(), *screen) : Entity::Null;
  GoldCoin::Instance().SetCurrencySpawnerPause(LevelCompleteCurrencyAnimPauseKey, false);
  if (sound) InstantiateSound(world(), *sound);
  // Only now that the screen exists, so there is no moment in between when touches reach the
  // level.
  inputBlockerUIEntity.Destroy();
  if (GetInjection<LevelState>()->state == State::LevelComplete) Get<NextFeatureBarSystem>().SetFillBar(last);
}

Routine LevelEndDetectionSystem::playOutros() {
  // Goes by index and asks for the size each time, so an outro that is added while another plays
  // gets its turn too. The list is cleared only after the last one, and that is the sign
  // showScreen() waits for.
  for (std::size_t i = 0; i < outroCoroutineList.size(); ++i) co_await std::move(outroCoroutineList[i]);
  outroCoroutineList.clear();
}

}  // namespace Game
