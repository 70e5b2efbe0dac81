/*
 * Brings the snakes of a won level home into a glass box in the main menu. Their types wait in a
 * state that outlives the level's world until MainMenuAwake hands them to the spawners;
 * AskForSnakes then requests a turn in the menu's schedule to drop them. The box system notes who
 * has landed and closes the lid once the number fits. The rotate system works apart from this and
 * turns parts by finger, in physics steps.
 */
#include "app/menu/Terrarium.h"

#include "app/menu/MainMenuScheduleSystem.h"

#include <algorithm>

#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/PhysicalSnake.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "engine/Haptics.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Random.h"
#include "engine/Templates.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(TerrariumBoxComp, TerrariumRotateComp, TerrariumSnakeSpawnerComp)
SYSTEM_PHASES(TerrariumRotateSystem, Update)
SYSTEM_PHASES(TerrariumBoxSystem, Update)
SYSTEM_PHASES(TerrariumSnakeSpawnerSystem, SaveInGameSnakeTypes, SendSnakeTypesToMainMenu, MainMenuAwake, AskForSnakes)

namespace {

ProcessState<std::vector<TovriType>> SpawnTypesInMainMenu;  // on their way from the level that was won last

}  // namespace

void TerrariumSnakeSpawnerSystem::SendSnakeTypesToMainMenu() {
  SpawnTypesInMainMenu->clear();
  // The index is the type and the value is how many there are: counts of 2, 0 and 1 give the list
  // 0, 0, 2.
  for (std::size_t type = 0; type < savedSnakeTypesMapInGame.size(); ++type)
    SpawnTypesInMainMenu->insert(SpawnTypesInMainMenu->end(), static_cast<std::size_t>(savedSnakeTypesMapInGame[type]),
                                 static_cast<TovriType>(type));
}

void TerrariumSnakeSpawnerSystem::MainMenuAwake() {
  Q().For([](TerrariumSnakeSpawnerComp& spawner) {
    spawner.spawnTypes.insert(spawner.spawnTypes.end(), SpawnTypesInMainMenu->begin(), SpawnTypesInMainMenu->end());
  });
  // Without this, the next visit to the menu would drop the same snakes again.
  SpawnTypesInMainMenu->clear();
}

void TerrariumSnakeSpawnerSystem::AskForSnakes() {
  bool areComing = false;
  Q().For([&](const TerrariumSnakeSpawnerComp& spawner) { areComing |= !spawner.spawnTypes.empty(); });
  if (areComing) Get<MainMenuScheduleSystem>().Request("PhysicalSnakeSpawnerId", letThemFall());
}

Routine TerrariumSnakeSpawnerSystem::letThemFall() {
  Transform& box = GetTransform(Q().Include<TerrariumBoxComp>().Singleton());
  Q().For([&](const TerrariumSnakeSpawnerComp& spawner) {
    for (const TovriType type : spawner.spawnTypes) spawn(type, spawner.spawnPos->transform.Position(), box);
  });
  // areAllInside waits for the spawners to be gone, so they may go only after the last snake
  // exists.
  Q().Include<TerrariumSnakeSpawnerComp>().DestroyAll();
  co_return;
}

void TerrariumSnakeSpawnerSystem::spawn(TovriType type, Vec3 around, Transform& box) {
  constexpr float kHeightSpread = 6, kFallSpeed = 100;
  const GameObject* prefab = FindTemplate("PhysicalSnake", {{"color", std::string(NameOf(type))}});
  if (!prefab) {
    Log::Error("Snake Type Not Found: {}", NameOf(type));
    return;
  }
  const Vec2 aside = Random::InsideUnitCircle();
  const Vec3 offset(aside.x, Random::Range(-kHeightSpread, kHeightSpread), aside.y);
  Vec3 angles;
  for (int axis = 0; axis < 3; ++axis) angles[axis] = static_cast<float>(Random::Range(0, 360));
  const Entity snake = Instantiate(world(), *prefab, {.position = around + offset, .rotation = FromEuler(angles)});
  GetTransform(snake).SetParent(&box);
  snake.GetComponent<PhysicalSnakeComp>().snakePartRigidbodies.front()->SetVelocity(-kUp * kFallSpeed);
}

void TerrariumBoxSystem::Update() {
  Q().For([this](TerrariumBoxComp& box) {
    collect(box);
    if (areAllInside(box)) close(box);
  });
}

void TerrariumBoxSystem::collect(TerrariumBoxComp& box) {
  const BoxCollider& trigger = *box.snakeListenerTrigger;
  const int count =
      Physics::OverlapBox(trigger.WorldBounds().Center(), trigger.size * trigger.transform().WorldScale() * 0.5f,
                          trigger.transform().Rotation(), overlapping);
  for (Collider* found : std::span(overlapping).first(static_cast<std::size_t>(count))) {
    const Entity snake = EntityOf(found->Owner());
    if (!snake.IsAlive() || !snake.HasComponent<PhysicalSnakeComp>()) continue;
    // A snake has several colliders and is found again in later frames; without this check it
    // would be noted, and the animation restarted, over and over.
    if (std::ranges::find(box.insideSnakeEntities, snake) != box.insideSnakeEntities.end()) continue;
    box.insideSnakeEntities.push_back(snake);
    snake.GetComponent<SnakeModelComp>().snakeModelActiveness.SetAnimatorAllLegsInActivators(
        LockConstants::TerrariumSnakeKey, true);
    box.terrariumAnimator->Play("Base Layer.BoxCollectAnim", 0, 0);
    Haptics::Play(Pulse::Light);
  }
}

// The lid may close when somebody is inside, no spawner is left and all snakes are noted: with 4
// snakes and 3 noted it stays open. close gives each noted snake a SnakeInsideTerrariumBoxComp,
// and asking for none of these keeps it from running again in the next frame.
bool TerrariumBoxSystem::areAllInside(const TerrariumBoxComp& box) const {
  const int inside = static_cast<int>(box.insideSnakeEntities.size());
  return inside > 0 && Q().Include<TerrariumSnakeSpawnerComp>().IsEmpty() &&
         Q().Include<SnakeInsideTerrariumBoxComp>().IsEmpty() &&
         Q().Include<PhysicalSnakeComp>().NumberOfEntities() == inside;
}

void TerrariumBoxSystem::close(const TerrariumBoxComp& box) {
  constexpr float kDropHeight = 20, kBounce = 0.25f;
  box.boxCapModelGO->SetActive(true);
  const Vec3 closed = GetTransform(box.boxCapEntity).LocalPosition();
  Tween(box.boxCapEntity, Space::Local)  // the box may turn meanwhile
      .SetPosition(closed + kUp * kDropHeight)
      .MoveTo(0.5f, closed)
      .Move(0.1f, kUp * kBounce)
      .Move(0.1f, -kUp * kBounce)
      .SetPosition(closed);
  // The rests grow by a second from snake to snake, 2, 3, 4 and so on, so they don't all set off
  // at once.
  float idleSeconds = 2;
  for (Entity snake : box.insideSnakeEntities) {
    snake.AddComponent(SnakeInsideTerrariumBoxComp{.idleTimer = Timer(idleSeconds)});
    ++idleSeconds;
  }
  box.terrariumAnimator->CrossFade(StateHash("Base Layer.BoxIdleAnim"), 0.2f);
}

bool TerrariumRotateSystem::isTouched(const TerrariumRotateComp& part) {
  const Ray ray = FingerInput::Default().Ray();
  const int count = Physics::Raycast(ray.origin, ray.direction, 1000, hits);
  return std::ranges::any_of(std::span(hits).first(static_cast<std::size_t>(count)), [&](const RayHit& hit) {
    return std::ranges::any_of(part.inputColliders, [&](const auto& one) { return one.Get() == hit.collider; });
  });
}

void TerrariumRotateSystem::Update() {
  constexpr float kFastest = 1080;
  const Finger finger = FingerInput::Default();
  const int steps = GetInjection<MainMenuLevelState>()->nFixedUpdateCall;
  Q().For([&](TerrariumRotateComp& part, const TransformComp& place) {
    // Taking hold needs a touch on a collider, but after that the finger may leave it and goes on
    // adding speed until it is lifted.
    if (finger.DownThisFrameNoUI() && isTouched(part)) part.isUserRotating = true;
    if (part.isUserRotating && finger.down) part.angularVelocityY += finger.DeltaInch().x * part.rotationSpeed;
    if (finger.upThisFrame) part.isUserRotating = false;

    // A frame can have no physics step; the list is then empty and nothing turns, though the
    // finger may still have added speed.
    part.rotationThisFrameList.clear();
    for (int i = 0; i < steps; ++i) {
      // The limit is on the angle and not on the stored speed: 5000 turns like 1080 until the drag
      // has brought it below that.
      const float angle = Time::FixedDelta() * std::clamp(part.angularVelocityY, -kFastest, kFastest);
      part.rotationThisFrameList.push_back(angle);
      if (angle != 0) place.transform->SetRotation(AngleAxis(angle, -kUp) * place.transform->Rotation());
      // Each step keeps the share 1 - drag * step: with a drag of 1 and steps of 0.02 seconds, a
      // speed of 100 falls to 98.
      part.angularVelocityY -= part.angularVelocityY * part.rotationDrag * Time::FixedDelta();
    }
  });
}

}  // namespace Game
