/*
 * Sends rockets from a snake's firework box to the walls that wait for them. Awake gives each
 * holder snake a box, and Render makes the box ride on the snake. Update launches once the box has
 * sunk into the hole or the snake is dead: every wall gets a rocket of its own, and the box is
 * destroyed, which in turn makes Render drop the holder component. Rockets then follow their
 * stored path in Update and break their wall on arrival.
 */
#include <optional>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/FireworkSnake/FireworkSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "engine/ParticleSystem.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(FireworkHolderSnakeComp, FireworkBoxComp, FireworkComp, FireworkWallComp, FireworkMovementComp)
SYSTEM_PHASES(FireworkSnakeSystem, Awake, Update, Render)

namespace {

constexpr float kRocketSpeed = 10, kEffectSeconds = 10;

// Refuses a level whose wall could not be broken. One snake with the word is enough for any number
// of walls, since launch serves them all from one box.
void checkFirework(const Json& wall, const WordOwner& owner) {
  for (const SnakeLine& snake : owner.level.snakes)
    if (snake.words.Find("firework")) return;
  wall.Fail("no snake brings a firework for this wall");
}

// Where the rockets start from, once the box has gone home or its snake is no more.
std::optional<Vec3> canFireworkCollect(Entity snake, Vec3 box) {
  // A dead snake has no hole to ask for, so the rockets start from where the box is.
  if (!snake.IsAlive()) return box;
  if (!snake.HasComponent<SnakeMoveToHoleComp>()) return {};
  const Vec3 hole = GetTransform(snake.GetComponent<SnakeMoveToHoleComp>().holeEntity).Position();
  // The model must be at least 0.1 below the hole: with the hole at height 0, -0.05 still waits
  // and -0.1 launches. The hole's position is returned, not that of the sunken box.
  return box.y <= hole.y - 0.1f ? std::optional(hole) : std::nullopt;
}

// Samples a Bezier curve whose inner points lie at a quarter and three quarters of the way, both
// raised by 5. From x = 0 to x = 8 on the ground they are at x = 2 and x = 6, and the curve peaks
// at 3.75 in the middle.
std::vector<Vec3> highArc(Vec3 from, Vec3 to) {
  constexpr int kPoints = 100;
  const Vec3 way = to - from, height = kUp * 5.0f;
  std::vector<Vec3> path;
  for (int i = 0; i < kPoints; ++i)
    path.push_back(BezierMath::GetPoint4(from, from + way * 0.25f + height, from + way * 0.75f + height, to,
                                         static_cast<float>(i) / kPoints));
  return path;
}

// The effect outlives what it belongs to.
void leaveBehind(GameObject& effect) {
  // Detached first, or the effect would be destroyed together with its owner. It then has 10
  // seconds of its own to fade.
  effect.transform.SetParent(nullptr);
  effect.Destroy(kEffectSeconds);
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "firework",
             .mechanic = MechanicType::FireworkTovri,
             .add = AddKind<FireworkHolderSnakeComp>},
            {.place = kBoard,
             .word = "fireworkWall",
             .isSolid = true,
             .check = checkFirework,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("FireworkWall", thing.cells.front());
             }})

void FireworkSnakeSystem::Awake() {
  // Has to come before the query below, which looks for the holder on entities that also have
  // SnakeComp.
  CarryToSnakes<FireworkHolderSnakeComp>(world());
  Q().Include<SnakeComp>().For([this](Entity snake, FireworkHolderSnakeComp& holder) {
    holder.fireworkBoxEntity = Instantiate(world(), *holder.fireworkBoxEntityPrefab);
    // The box needs its snake, because Update starts from the boxes and asks the snake whether it
    // is going home.
    holder.fireworkBoxEntity.GetComponent<FireworkBoxComp>().targetSnakeEntity = snake;
  });
  BoardObject::TakeCells<FireworkWallComp>(world());
}

void FireworkSnakeSystem::Update() {
  Q().For([this](Entity box, const FireworkBoxComp& firework) {
    // launch destroys the box, so a box fires once. The start is raised by kUp to bring the
    // rockets out above the hole.
    if (const auto from = canFireworkCollect(firework.targetSnakeEntity, firework.fireworkModel->transform.Position()))
      launch(box, firework, *from + kUp);
  });
  Q().For([this](Entity rocket, const FireworkComp& firework, FireworkMovementComp& flight,
                 const TransformComp& place) {
    // The step is speed times frame time, so the flight takes equally long at any frame rate: at
    // 0.02 seconds a frame, a rocket moves 0.2.
    const bool hasArrived = PathMath::Walk(flight.movementPath, flight.movementWalker, kRocketSpeed * Time::Delta());
    place.transform->SetPose(flight.movementWalker.currentPosition,
                             LookRotation(PathMath::GetDirection(flight.movementPath, flight.movementWalker)));
    if (!hasArrived) return;
    if (flight.targetWallEntity.IsAlive()) breakWall(flight.targetWallEntity);  // another one may have come first
    // The dust is stopped and detached before the rocket is destroyed, so that what is already in
    // the air can still be seen.
    firework.rocketDustParticleGo->Get<ParticleSystem>()->Stop();
    leaveBehind(*firework.rocketDustParticleGo);
    rocket.Destroy();
  });
}

void FireworkSnakeSystem::launch(Entity box, const FireworkBoxComp& firework, Vec3 from) {
  Q().Include<FireworkWallComp>().For([&](Entity wall, const TransformComp& place) {
    // The path ends where the wall stands at launch; it is not computed again during the flight.
    FireworkMovementComp flight{wall, highArc(from, place.transform->Position())};
    // The walker is set up from the finished path, so this must follow highArc.
    flight.movementWalker = PathMath::GetStartWalker(flight.movementPath);
    Instantiate(world(), *firework.fireworkEntityPrefab, {.position = from, .rotation = LookRotation(kUp)})
        .AddComponent(std::move(flight));
  });
  InstantiateSound(world(), *firework.fireworkSoundEntityPrefab);
  box.Destroy();
}

void FireworkSnakeSystem::breakWall(Entity wall) {
  const FireworkWallComp& broken = wall.GetComponent<FireworkWallComp>();
  // Gives back the cells that Awake took, so that snakes can pass. The wall itself goes last,
  // since `broken` refers to a component on it.
  BoardObject::Leave(wall);
  broken.wallDestroyEffectGo->SetActive(true);
  leaveBehind(*broken.wallDestroyEffectGo);
  InstantiateSound(world(), *broken.wallBreakSoundEntityPrefab);
  wall.Destroy();
}

void FireworkSnakeSystem::Render() {
  // The box lives on for a while after its snake has started into the hole, so it is the box, not
  // the snake, that decides when riding ends.
  Q().For([](Entity snake, const FireworkHolderSnakeComp& holder, const SnakeModelComp& model) {
    if (holder.fireworkBoxEntity.IsAlive())
      Ride(GetTransform(holder.fireworkBoxEntity), model, {.fromHead = 0.5f, .lift = -1, .facesTail = 1});
    else
      snake.RemoveComponent<FireworkHolderSnakeComp>();
  });
}

}  // namespace Game
