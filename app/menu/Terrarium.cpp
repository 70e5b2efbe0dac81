#include "app/menu/Terrarium.h"

#include <algorithm>

#include "app/menu/MainMenuController.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "engine/Haptics.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "engine/Time.h"

namespace Game {

namespace {

std::vector<TovriType> SpawnTypesInMainMenu;  // on their way from the level that was won last

const TaskId& PhysicalSnakeSpawnerId() {
  static const TaskId id = TaskId::New("PhysicalSnakeSpawnerId");
  return id;
}

constexpr float kFallHeight = 20, kFallSeconds = 0.5f;

// From above to where it belongs, with a small bounce.
void Drop(Transform& falling, float delay) {
  const Vec3 place = falling.Position();
  falling.SetPosition(place + kUp * kFallHeight);
  Tween(falling)
      .Wait(delay)
      .MoveTo(kFallSeconds, place)
      .Move(0.1f, kUp * 0.25f)
      .Move(0.1f, kUp * -0.25f)
      .SetPosition(place)
      .Run();
}

}  // namespace

void TerrariumSnakeSpawnerSystem::Reset() {
  SpawnTypesInMainMenu.clear();
}

void TerrariumSnakeSpawnerSystem::SendSnakeTypesToMainMenu() {
  SpawnTypesInMainMenu.clear();
  for (std::size_t type = 0; type < savedSnakeTypesMapInGame.size(); ++type)
    SpawnTypesInMainMenu.insert(SpawnTypesInMainMenu.end(), static_cast<std::size_t>(savedSnakeTypesMapInGame[type]),
                                static_cast<TovriType>(type));
}

void TerrariumSnakeSpawnerSystem::MainMenuAwake() {
  Q().For([](TerrariumSnakeSpawnerComp& spawner) { spawner.spawnTypes = SpawnTypesInMainMenu; });
  SpawnTypesInMainMenu.clear();
}

void TerrariumSnakeSpawnerSystem::ScheduleTasksMainMenu(Scheduler& scheduler) {
  Q().For([&](const TerrariumSnakeSpawnerComp& spawner) {
    if (!spawner.spawnTypes.empty()) scheduler.Schedule(PhysicalSnakeSpawnerId());
  });
}

void TerrariumSnakeSpawnerSystem::StartScheduledTaskMainMenu(Scheduler& scheduler) {
  if (!scheduler.IsScheduled(PhysicalSnakeSpawnerId())) return;
  Q().For([this](const TerrariumSnakeSpawnerComp& spawner) { spawn(spawner); });
  Q().Include<TerrariumSnakeSpawnerComp>().DestroyAll();
  scheduler.EndTask(PhysicalSnakeSpawnerId());
}

void TerrariumSnakeSpawnerSystem::spawn(const TerrariumSnakeSpawnerComp& spawner) {
  const Entity box = Q().Include<TerrariumBoxComp>().Singleton();
  const std::size_t count = std::min(spawner.spawnTypes.size(), spawner.places.size());  // it is full then
  for (std::size_t i = 0; i < count; ++i) {
    const std::string_view color = NameOf(spawner.spawnTypes[i]);
    const GameObject* prefab = FindTemplate(spawner.places[i], {{"color", std::string(color)}});
    if (!prefab) {
      Log::Error("Snake Type Not Found: {}", color);
      continue;
    }
    Drop(GetTransform(Instantiate(world(), *prefab, {.parent = &GetTransform(box)})), 0.15f * static_cast<float>(i));
  }
}

void TerrariumBoxSystem::Update() {
  Q().For([this](TerrariumBoxComp& box) {
    if (box.isClosed) return;
    collect(box);
    const int snakes = Q().Include<PhysicalSnakeComp>().NumberOfEntities();
    const bool allAreInside = snakes > 0 && snakes == static_cast<int>(box.insideSnakeEntities.size());
    if (allAreInside && Q().Include<TerrariumSnakeSpawnerComp>().IsEmpty()) close(box);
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
    if (std::ranges::find(box.insideSnakeEntities, snake) != box.insideSnakeEntities.end()) continue;
    box.insideSnakeEntities.push_back(snake);
    box.terrariumAnimator->Play("Base Layer.BoxCollectAnim", 0, 0);
    Haptics::Play(Pulse::Light);
  }
}

void TerrariumBoxSystem::close(TerrariumBoxComp& box) {
  box.isClosed = true;
  box.boxCapModelGO->SetActive(true);
  Drop(box.boxCapModelGO->transform, kFallSeconds);  // the last snake has only just come in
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
    if (finger.DownThisFrameNoUI() && isTouched(part)) part.isUserRotating = true;
    if (part.isUserRotating && finger.down) part.angularVelocityY += finger.DeltaInch().x * part.rotationSpeed;
    if (finger.upThisFrame) part.isUserRotating = false;

    part.rotationThisFrameList.clear();
    for (int i = 0; i < steps; ++i) {
      const float angle = Time::FixedDelta() * std::clamp(part.angularVelocityY, -kFastest, kFastest);
      part.rotationThisFrameList.push_back(angle);
      if (angle != 0) place.transform->SetRotation(AngleAxis(angle, -kUp) * place.transform->Rotation());
      part.angularVelocityY -= part.angularVelocityY * part.rotationDrag * Time::FixedDelta();
    }
  });
}

}  // namespace Game
