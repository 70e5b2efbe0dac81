/*
 * Puts turrets on snakes and targets on the board, and keeps the holes locked for those snakes
 * while a target remains. Awake spawns one turret entity for each holder and links snake and
 * turret to each other. Render then sets the turret on the drawn body, and Update lifts the lock
 * once no TurretBlockerComp exists. The targets themselves only watch for the held ends of dragged
 * snakes and lean away from them.
 */
#include <algorithm>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(TurretHolderComp, TurretComp, TurretBlockerComp, TurretBulletComp, ShotTurretBlockerComp)
SYSTEM_PHASES(TurretBlockerSystem, Awake, Update)
SYSTEM_PHASES(TurretHolderSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "turret",
             .value = Value::BodyCell,
             .mechanic = MechanicType::Turret,
             .add = [](GameObject& head, const Json& cell,
                       LevelBuilder&) { AddKind<TurretHolderComp>(head).snakePartIndex = cell.AsInt(); }},
            {.place = kBoard,
             .word = "turretTarget",
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("TurretBlocker", thing.cells.front());
             }})

namespace {

constexpr float kNear = 1.7f, kVeryNear = 0.85f, kFarAway = 1000;
constexpr float kTurnSpeed = 360;   // degrees a second
constexpr float kBeforeEnd = 0.2f;  // where the body ends it has no direction

// Locking and unlocking must use the same key, so both go through here.
void lockHoles(SnakeInteractionComp& interaction, bool lock) {
  interaction.SetBothEnterHoleLockers(LockConstants::TurretKey, lock);
}

// The held ends of all dragged snakes.
template <class Visit>
void forHeldEnds(World& world, const Visit& visit) {
  world.Q().For([&](const SnakeWalkerFollowerComp& follower, const SnakeComp& snake) {
    const std::vector<Vec3>& line = snake.interpolatedPointsWorld;
    if (follower.gridPointsStartIdx == 0) visit(follower.followReverse ? line.back() : line.front());
  });
}

}  // namespace

void TurretBlockerSystem::Awake() {
  BoardObject::TakeCells<TurretBlockerComp>(world());
}

// It leans away from who comes near, and once more when he comes very near.
void TurretBlockerSystem::Update() {
  // A target with a running tween is skipped, because the rotation read below is taken as its
  // upright one; in the middle of a lean, the tilt would become the new upright. A shot target
  // just waits for its pin.
  Q().Exclude<TweenComp, ShotTurretBlockerComp>().For(
      [this](Entity entity, TurretBlockerComp& blocker, const TransformComp& place) {
        const Vec3 position = place.transform->Position();
        Vec3 end = position + kUp * kFarAway;
        forHeldEnds(world(), [&](Vec3 one) {
          if (glm::distance(one, position) < glm::distance(end, position)) end = one;
        });
        const float distance = glm::distance(end, position);
        const int nearness = distance < kVeryNear ? 2 : distance < kNear ? 1 : 0;
        // The new value is stored and the old one compared, so only a rise makes it lean: 0 to 1
        // and 1 to 2 do, 2 to 1 doesn't, and coming back from 1 to 2 does again.
        if (nearness <= std::exchange(blocker.nearness, nearness)) return;
        const Quat upright = place.transform->Rotation();
        // The axis lies flat, at right angles to the way the target leans. If the end comes from
        // the left, away is +x, the axis is +z, and -30 degrees about it tips the top towards +x.
        const Vec3 axis = glm::cross(Normalized(position - end), kUp);
        Tween(entity).RotateTo(0.2f, AngleAxis(-30, axis) * upright).RotateTo(0.25f, upright, Easing::SmoothStop2);
      });
}

void TurretHolderSystem::Awake() {
  // Has to come before the query below, which needs the holder on the same entity as the
  // SnakeComp.
  CarryToSnakes<TurretHolderComp>(world());
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, TurretHolderComp& holder, SnakeInteractionComp& interaction, const SnakeComp& snake) {
    // The cell before this one is read too, so the index must be at least 1 and less than the
    // snake's number of cells. With 1 the turret looks from the second cell towards the head.
    const auto cell = snake.pointsGrid.begin() + holder.snakePartIndex;
    const Vec3 ahead = grid.GridPosToWorldPos(*(cell - 1)) - grid.GridPosToWorldPos(*cell);
    holder.turretEntity = Instantiate(world(), *holder.turretEntityPrefab, {.rotation = LookRotation(ahead)});
    TurretComp& turret = holder.turretEntity.GetComponent<TurretComp>();
    turret.snakeEntity = entity;
    turret.snakePartIndex = holder.snakePartIndex;
    lockHoles(interaction, true);
  });
}

// A shot target still counts until it is destroyed after its fall, so the holes open then and not
// when the pin leaves.
void TurretHolderSystem::Update() {
  if (!Q().Include<TurretBlockerComp>().IsEmpty()) return;
  Q().Include<TurretHolderComp>().For([](SnakeInteractionComp& interaction) { lockHoles(interaction, false); });
}

// On the back of its cell. After a shot it turns forward again.
void TurretHolderSystem::Render() {
  Q().For([](const TurretHolderComp& holder, const SnakeComp& snake, const SnakeModelComp& model) {
    const float fromHead = FromHeadToCell(snake, model, holder.snakePartIndex);
    // Direction and radius are read a little before the end, the position at the true distance. On
    // a body of length 3 with the turret at 3, it sits at 3 but is aimed by the body at 2.8.
    const BodyPlace place = BodyAt(model, std::min(fromHead, model.bodyLength - kBeforeEnd));
    Transform& turret = GetTransform(holder.turretEntity);
    turret.SetPosition(BodyAt(model, fromHead).position + kUp * place.radius);
    ShowWorn(turret.gameObject, model, static_cast<float>(holder.snakePartIndex));
    if (place.direction == Vec3(0)) return;
    const Quat wanted = LookRotation(-place.direction, kUp);
    const float angle = AngleBetween(turret.Rotation(), wanted);
    // At most 360 degrees a second: a frame of 1/60 s allows 6 degrees, so a gap of 90 gives a
    // share of 0.067 and a gap of 3 is capped at 1. An angle of 0 is kept out of the division.
    turret.SetRotation(
        Slerp(turret.Rotation(), wanted, angle > 0 ? std::min(Time::Delta() * kTurnSpeed / angle, 1.0f) : 1));
  });
}

}  // namespace Game
