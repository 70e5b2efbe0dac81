/*
 * Hangs a countdown bomb on each snake that holds the component, and plays its last seconds and
 * its explosion. Awake creates the bomb entity and sets its timer, Update turns the time left into
 * text, colour and sound, and Render keeps the model on its snake. A snake that enters a hole
 * takes itself and its bomb out of these queries by losing both components. The timer is read and
 * lengthened here, but not advanced.
 */
#include <algorithm>

#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(BombHolderSnakeComp, SnakeBombComp)
SYSTEM_PHASES(SnakeBombSystem, PreAwake, Awake, OnEnteringHoleEvent, Update, Render)

LEVEL_WORDS({.place = kSnake,
             .word = "bomb",
             .value = Value::Seconds,
             .mechanic = MechanicType::BomberTovri,
             .add = [](GameObject& head, const Json& seconds, LevelBuilder&) {
               AddKind<BombHolderSnakeComp>(head).timeToExplode = seconds.AsInt();
             }})

namespace {

constexpr float kWarningSeconds = 5;
constexpr Color kCalm{1, 1, 1, 1}, kAlarm{1, 0, 0, 1};

// The listeners from PreAwake stay when the bomb's component goes, so it is looked up anew at each
// event. The sound exists only once the warning has begun.
void pauseWarning(Entity bomb, std::string_view key, bool pause) {
  if (!bomb.HasComponent<SnakeBombComp>()) return;
  const Entity sound = bomb.GetComponent<SnakeBombComp>().bombWarningSoundEntity;
  if (sound.IsAlive()) sound.GetComponent<AudioSourceComp>().SetPause(key, pause);
}

}  // namespace

void SnakeBombSystem::PreAwake() {
  C().For([this](Entity bomb, SnakeBombComp&) {
    LevelEvents& events = *GetInjection<LevelEvents>();
    events.onPause.Add([bomb](bool paused) { pauseWarning(bomb, "on_pause", paused); });
    events.onFreeze.Add([bomb](bool frozen) { pauseWarning(bomb, "on_freeze", frozen); });
  });
}

void SnakeBombSystem::Awake() {
  CarryToSnakes<BombHolderSnakeComp>(world());
  Q().Include<SnakeComp>().For([this](BombHolderSnakeComp& holder) {
    holder.bombEntity = Instantiate(world(), *holder.bombEntityPrefab);
    holder.bombEntity.GetComponent<SnakeBombComp>().bombTimer = Timer(static_cast<float>(holder.timeToExplode));
  });
}

void SnakeBombSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([](Entity snake, const BombHolderSnakeComp& holder) {
    // The sound goes first, since its handle is lost with the component. Without that component
    // neither Update nor AnyBombWillExplode finds the bomb, so one with 0.1 s left can't explode
    // during the 0.2 s of shrinking.
    holder.bombEntity.GetComponent<SnakeBombComp>().bombWarningSoundEntity.Destroy();
    holder.bombEntity.RemoveComponent<SnakeBombComp>();
    ShrinkAway(holder.bombEntity, 0.2f, Easing::SmoothStop2);
    // Render reaches the bomb's component through this one, so the two have to go together.
    snake.RemoveComponent<BombHolderSnakeComp>();
  });
}

void SnakeBombSystem::Update() {
  const LevelState::GameState state = GetInjection<LevelState>()->state;
  if (state != LevelState::GameState::Game && state != LevelState::GameState::Tool) return;
  Q().For([this](SnakeBombComp& bomb) {
    const float secondsLeft = bomb.bombTimer.TimeRemaining();
    // The fraction is cut off: 4.9 shows as 4, and the whole last second as 0.
    bomb.timerText->text = std::to_string(std::max(static_cast<int>(secondsLeft), 0));
    if (secondsLeft < kWarningSeconds) return warn(bomb);
    // Held at its start while the bomb is calm, so that the first blink sets out from white.
    bomb.textWarningTimer.Restart();
    bomb.timerText->color = kCalm;
  });
}

void SnakeBombSystem::warn(SnakeBombComp& bomb) {
  if (!bomb.bombWarningSoundEntity.IsAlive())
    bomb.bombWarningSoundEntity = InstantiateSound(world(), *bomb.bombWarningSoundEntityPrefab);
  bomb.textWarningTimer.UpdateLooped(Time::Delta());
  bomb.timerText->color = Lerp(kCalm, kAlarm, bomb.textWarningTimer.NormalizedTimePingPong());
}

void SnakeBombSystem::Render() {
  Q().For([](const BombHolderSnakeComp& holder, const SnakeModelComp& model) {
    const SnakeBombComp& bomb = holder.bombEntity.GetComponent<SnakeBombComp>();
    Ride(GetTransform(holder.bombEntity), model, {.fromHead = 0.7f, .hidden = bomb.model.Get()});
    // Its seconds count also below a crate, beside that one's number.
    bomb.timerText->transform().SetLocalPosition(bomb.model->ActiveSelf() ? Vec3(0) : Vec3(0, 0, 0.42f));
  });
}

void SnakeBombSystem::IncreaseBombTime(World& world, float addingTime) {
  // Only the duration grows, not the time already run: 9 seconds with 15 more become 24.
  world.Q().For([&](SnakeBombComp& bomb) { bomb.bombTimer.duration += addingTime; });
}

bool SnakeBombSystem::AnyBombWillExplode(World& world) {
  bool explodes = false;
  world.Q().For([&](const SnakeBombComp& bomb) {
    // One explosion is enough: of two bombs that end together, only the first one found is shown.
    if (explodes || !bomb.bombTimer.Done()) return;
    explodes = true;
    bomb.explosionEffectGo->SetActive(true);
    InstantiateSound(world, *bomb.bombExplosionSoundEntityPrefab);
    bomb.bombWarningSoundEntity.Destroy();
  });
  return explodes;
}

void SnakeBombSystem::ResetBombEffects(World& world) {
  world.Q().For([](const SnakeBombComp& bomb) {
    // Done() picks out the bombs, so this has to run before they are given more time.
    if (bomb.bombTimer.Done()) bomb.explosionEffectGo->SetActive(false);
  });
}

}  // namespace Game
