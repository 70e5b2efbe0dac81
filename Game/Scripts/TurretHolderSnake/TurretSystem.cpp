/*
 * Lets turrets fire and carries their pins to the targets. After rendering, a turret works out
 * from the drawn body which cell it is on and which lies ahead, and accepts that pair only if the
 * real snake has it now or had it lately. The first thing along that line is shot if it is a
 * target: its cell is freed and a pin is spawned. TurretBulletSystem flies the pin, fixes it to
 * the target and starts the fall, after which the target is destroyed.
 */
#include <algorithm>
#include <optional>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(TurretSystem, AfterRender)
SYSTEM_PHASES(TurretBulletSystem, AfterTurretSystem)

namespace {

constexpr std::size_t kRemembered = 3;    // pairs of cells: the drawn body follows the real one
constexpr float kTargetHeight = 0.6f;     // of what the pins hit
constexpr float kSecondsPerUnit = 0.05f;  // of a pin's flight
constexpr float kPinSticksOut = 0.15f;

void remember(TurretComp& turret) {
  const std::vector<Vec2i>& cells = turret.snakeEntity.GetComponent<SnakeComp>().pointsGrid;
  const auto cell = cells.begin() + turret.snakePartIndex;
  const TurretComp::HitRequest pair{*(cell - 1), *cell};
  auto& known = turret.hitRequestForwardQueue;
  // A snake at rest has just her present pair, so her turret can't fire in a direction that she
  // has already left.
  if (!turret.snakeEntity.HasComponent<SnakeWalkerFollowerComp>()) known.clear();
  // A known pair isn't added again and keeps its place in the order, so the list holds up to three
  // different pairs and the oldest goes first.
  if (std::ranges::find(known, pair) != known.end()) return;
  known.push_back(pair);
  if (known.size() > kRemembered) known.erase(known.begin());
}

// The cell of the drawn body before that of the turret.
std::optional<Vec2i> cellAhead(const GridComp& grid, const std::vector<Vec3>& line, Vec3 turret) {
  constexpr int kFarthest = 15;  // points
  const Vec2i cell = grid.WorldPosToGridPos(turret);
  // Finds where on the line the turret stands; from there the search goes towards the head, whose
  // point is index 0.
  const int at = PathMath::GetClosestPointOnPath(line, turret).currentIdx;
  // From point 20 it looks at 20 down to 5, from point 8 at 8 down to 0. If all of them lie in the
  // turret's own cell there is no answer, and no shot in this frame.
  for (int i = at; i >= std::max(at - kFarthest, 0); --i)
    if (const Vec2i ahead = grid.WorldPosToGridPos(line[static_cast<std::size_t>(i)]); ahead != cell) return ahead;
  return {};
}

// The first thing from that cell on, but for the snake itself. Null when there is none.
Entity rayCast(const GridComp& grid, Vec2i cell, Vec2i step, Entity self) {
  // The step must not be zero or the loop wouldn't end; cellAhead sees to that by returning a cell
  // other than the turret's. Anything foreign stops the ray, so a snake or a wall shields a target
  // behind it.
  for (; !grid.description.IsOutOfBounds(cell); cell += step)
    if (!grid.IsEmpty(cell) && grid.GetCell(cell) != self) return grid.GetCell(cell);
  return Entity::Null;
}

Routine LeaveWhenFallen(Entity blocker, Ref<Animator> animator) {
  // An animator that is gone counts as finished, so the target is still destroyed.
  co_await Until([=] { return !animator || animator->NormalizedTime() >= 1; });
  blocker.Destroy();
}

}  // namespace

void TurretSystem::AfterRender() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, TurretComp& turret, const TransformComp& place) {
    // The turret is an entity of its own and has to be removed when its snake is gone.
    if (!turret.snakeEntity.IsAlive()) return entity.Destroy();
    // Must come before the pair is looked up below, or the snake's newest cells would be missing
    // from the list.
    remember(turret);
    const Vec3 position = place.transform->Position();
    const Vec2i cell = grid.WorldPosToGridPos(position);
    const std::vector<Vec3>& line = turret.snakeEntity.GetComponent<SnakeComp>().interpolatedPointsWorld;
    const std::optional<Vec2i> ahead = cellAhead(grid, line, position);
    if (!ahead) return;
    const auto& known = turret.hitRequestForwardQueue;
    // A drawn body that cuts a corner can give a pair that the real one never had, even a diagonal
    // one. Such a pair ends here, so the ray runs along a step that the snake really took.
    if (std::ranges::find(known, TurretComp::HitRequest{*ahead, cell}) == known.end()) return;
    const Entity hit = rayCast(grid, *ahead, *ahead - cell, turret.snakeEntity);
    if (hit.HasComponent<TurretBlockerComp>()) shoot(entity, turret, hit);
  });
}

// The target's cell is free at once, so it is shot once only.
void TurretSystem::shoot(Entity entity, const TurretComp& turret, Entity blocker) {
  // Ends a lean in progress, so that the target stands upright when its position is read and the
  // pin arrives. The component added below keeps it from leaning again.
  ForceCompleteTween(blocker);
  BoardObject::Leave(blocker);
  blocker.AddComponent<ShotTurretBlockerComp>();
  Transform& place = GetTransform(entity);
  const Vec3 target = GetTransform(blocker).Position() + kUp * kTargetHeight;
  // The height is taken out, so the turret turns flat. This comes before the exit point is read,
  // because a point that hangs on the turret moves with the turn.
  place.SetRotation(LookRotation((target - place.Position()) * Vec3(1, 0, 1)));
  const Vec3 from = turret.bulletExitTransform->transform.Position(), way = Normalized(target - from);
  const Entity pin =
      Instantiate(world(), *turret.turretBulletEntityPrefab, {.position = from, .rotation = LookRotation(way)});
  TurretBulletComp& bullet = pin.GetComponent<TurretBulletComp>();
  bullet.startPos = from;
  bullet.endPos = target - way * kPinSticksOut;
  bullet.targetTurretBlockerEntity = blocker;
  // The time grows with the distance, which gives all pins the same speed: 4 units take 0.2 s.
  bullet.moveTimer = Timer(glm::distance(from, bullet.endPos) * kSecondsPerUnit);
  InstantiateSound(world(), *turret.shootSoundEntityPrefab);
  turret.animator->Play("Base Layer.BowFire", 0, 0);
}

void TurretBulletSystem::AfterTurretSystem() {
  Q().For([this](Entity pin, TurretBulletComp& bullet, const TransformComp& place) {
    const Entity blocker = bullet.targetTurretBlockerEntity;
    if (!blocker.IsAlive()) return pin.Destroy();
    // The frame in which the timer runs out still goes through this block: it sets the pin on its
    // end position and plays the hit effects. The part below follows once Update reports true.
    if (!bullet.moveTimer.Update(Time::Delta())) {
      place.transform->SetPosition(Lerp(bullet.startPos, bullet.endPos, bullet.moveTimer.NormalizedTime()));
      if (!bullet.moveTimer.Done()) return;
      Instantiate(world(), *bullet.hitParticleEntityPrefab, {.position = bullet.endPos, .rotation = kNoRotation});
      InstantiateSound(world(), *bullet.hitSoundEntityPrefab);
      return;
    }
    const TurretBlockerComp& target = blocker.GetComponent<TurretBlockerComp>();
    // From here on the pin moves with the animated part of the target and falls along with it. The
    // trail is switched off because it would draw that fall as well.
    place.transform->SetParent(&target.animatedParent->transform);
    bullet.trailRenderer->SetEnabled(false);
    target.animator->Play("Base Layer.DummyDead");
    StartCoroutine(blocker, LeaveWhenFallen(blocker, target.animator));
    // Takes the pin out of this query, so that the hit is handled once. It stands last because the
    // bullet is still used above.
    pin.RemoveComponent<TurretBulletComp>();
  });
}

}  // namespace Game
