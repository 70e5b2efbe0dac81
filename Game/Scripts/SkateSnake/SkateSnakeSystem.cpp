/*
 * Lets a movable box carry sleeping snakes to their holes. checkSkate wants each snake that
 * touches the skate to lie on it whole, and makeSkate builds the box out of tiles. Awake notes the
 * riders' cells and lines, and from then on their place follows from that of the skate.
 * UpdateSnakePoints moves them and marks one that has come beside its hole, OnEnteringHoleEvent
 * takes it off the list or puts the snake from under it there, and Update lets the skate leave
 * once the list is empty.
 */
#include <fmt/format.h>

#include <algorithm>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"
#include "app/constants/AnimC.h"
#include "core/tween/EntityTween.h"

namespace Game {

VES_COMPONENTS(SkateComp, SnakeOnSkateComp)
SYSTEM_PHASES(SkateSnakeSystem, Awake, UpdateSnakePoints, OnEnteringHoleEvent, Update)

namespace {

// A rider has neither cells of his own nor a drag.
void checkRider(const SnakeLine& snake, const LevelFile& level, const Json& skate) {
  constexpr std::string_view kNeedsThem[] = {"matryoshka", "rope",   "carries", "worker", "frozen", "lock",
                                             "dirty",      "mother", "medic",   "sick",   "turret", "sliced"};
  for (const std::string_view word : kNeedsThem)
    if (const Json* value = snake.words.Find(word))
      value->Fail(fmt::format("snake {} can't have \"{}\" on a skate", snake.id, word));
  // A spool names its snakes in its own words, so the search above, which reads those of the
  // snake, can't find it.
  const bool isTied = std::ranges::any_of(level.things, [&](const BoardThing& thing) {
    const Json* tied = thing.words.Find("spool");
    return tied && std::ranges::any_of(tied->Items(), [&](const Json& id) { return id.AsText() == snake.id; });
  });
  if (isTied || IsLinked(level, snake.id)) skate.Fail(fmt::format("snake {} hangs on something else", snake.id));
}

void checkSkate(const Json& skate, const WordOwner& owner) {
  for (const Vec2i cell : owner.thing->cells) BoardObject::CheckIsNotTaken(owner, cell, skate, "a skate");
  bool hasRider = false;
  for (const SnakeLine& snake : owner.level.snakes) {
    const auto covered = std::ranges::count_if(snake.cells, [&](Vec2i cell) { return owner.thing->Covers(cell); });
    if (covered == 0) continue;
    // With cells (3,0) and (2,0) on a skate that covers x 1 and 2, one of two is covered and the
    // level is refused. A snake with none covered is no rider.
    if (covered < std::ssize(snake.cells)) skate.Fail(fmt::format("snake {} lies half beside this skate", snake.id));
    checkRider(snake, owner.level, skate);
    hasRider = true;
  }
  if (!hasRider) skate.Fail("nobody lies on this skate");
}

// As mesh joinedBox counts the neighbours. Those across a corner count between two others only.
int joinedSides(const BoardThing& skate, Vec2i cell) {
  constexpr std::pair<Vec2i, int> kSides[] = {{{1, 0}, 2},   {{0, 1}, 4},  {{-1, 0}, 8},   {{0, -1}, 16},
                                              {{1, -1}, 32}, {{1, 1}, 64}, {{-1, 1}, 128}, {{-1, -1}, 256}};
  int joined = 0;
  // For a straight side, one of the last two checks asks for the same side again and the other for
  // the cell itself, so only a corner needs two more neighbours. In a skate of two by two, the
  // cell with the least x and y gets 2 + 4 + 64 = 70.
  for (const auto& [side, bit] : kSides)
    if (skate.Covers(cell + side) && skate.Covers(cell + Vec2i(side.x, 0)) && skate.Covers(cell + Vec2i(0, side.y)))
      joined |= bit;
  return joined;
}

GameObject& makeSkate(const BoardThing& thing, const Json&, LevelBuilder& builder) {
  Vec3 middle(0);
  // The mean of the cells can fall between two of them, so the cell of the skate is read from the
  // pivot, which is set on the first one.
  for (const Vec2i cell : thing.cells) middle += builder.WorldPosition(cell) / static_cast<float>(thing.cells.size());
  GameObject& skate = Clone(LevelBuilder::Template("Skate"), {.position = middle, .rotation = kNoRotation});
  GameObjectEntity& link = *skate.Get<GameObjectEntity>();
  auto& box = *link.Find<MovableBoxComp>();
  const Vec2i pivot = thing.cells.front();
  box.pivotTransform->transform.SetPosition(builder.WorldPosition(pivot));
  box.pointOffsets.clear();
  for (const Vec2i cell : thing.cells) {
    GameObject& tile = Clone(LevelBuilder::Template("SkateTile", {{"joined", joinedSides(thing, cell)}}),
                             {.parent = &link.Find<SteeringMovementComp>()->model->transform,
                              .position = builder.WorldPosition(cell),
                              .rotation = kNoRotation});
    box.pointOffsets.push_back(cell - pivot);
    link.Find<SkateComp>()->arrows.emplace_back(cell - pivot, *tile.FindChild("Arrow"));
  }
  return skate;
}

Vec2i pivotCell(const GridComp& grid, const MovableBoxComp& box) {
  return grid.WorldPosToGridPos(box.pivotTransform->transform.Position());
}

}  // namespace

LEVEL_WORDS({.place = kBoard,
             .word = "skate",
             .mechanic = MechanicType::SkateTovri,
             .join = LevelWord::Join::Corners,
             .notWith = {"smoke"},
             .check = checkSkate,
             .make = makeSkate})

void SkateSnakeSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, SkateComp& skate, const MovableBoxComp& box, const SteeringMovementComp& steering) {
    skate.pivotOldGridPos = pivotCell(grid, box);
    skate.startPos = steering.model->transform.Position();
    Q().For([&](Entity snake, const SnakeComp& body) {
      // A box has taken the cells below its load; a doll inside another has none.
      if (body.pointsGrid.empty() || grid.GetCell(body.pointsGrid.front()) != entity) return;
      SkateComp::Rider rider{snake, body.pointsGrid, body.interpolatedPointsWorld,
                             Instantiate(world(), *skate.sleepingParticleEntityPrefab)};
      // With the pivot at (1,0), a head at (2,0) is kept as (1,0). moveRiders adds the pivot's
      // present cell to it again.
      for (Vec2i& cell : rider.posGridList) cell -= skate.pivotOldGridPos;
      skate.riders.push_back(std::move(rider));
      putToSleep(snake, entity);
    });
  });
}

// Serves the riders found in Awake and a snake that comes out from under one. The legs are given
// back under the same key when the snake enters a hole.
void SkateSnakeSystem::putToSleep(Entity snake, Entity skate) {
  snake.GetComponent<SnakeInteractionComp>().inputLockers.Set(LockConstants::SkateSnakeKey, true);
  SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  model.snakeModelActiveness.SetAnimatorAllLegsInActivators(LockConstants::SkateSnakeKey, true);
  model.headAnimator->Play(AnimC::StateHash::Base_Layer_TovriSleeping);
  model.headAnimator->Advance(1);
  snake.AddComponent(SnakeOnSkateComp{skate});
}

void SkateSnakeSystem::UpdateSnakePoints() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](const SkateComp& skate, const MovableBoxComp& box, const SteeringMovementComp& steering) {
    // The riders get their new cells first, since the search for holes below reads them from
    // pointsGrid.
    moveRiders(skate, pivotCell(grid, box), steering.model->transform.Position() - skate.startPos);
    for (const SkateComp::Rider& rider : skate.riders) {
      const SnakeComp& snake = rider.snake.GetComponent<SnakeComp>();
      const auto isAtHole = [&](Vec2i end) {
        return SnakeEnterHoleDetectionSystem::GetNeighborHoleEntity(world(), end, snake.type).IsAlive();
      };
      // If both ends lie beside a fitting hole, the head goes in.
      const bool withHead = isAtHole(snake.pointsGrid.front());
      if (!withHead && !isAtHole(snake.pointsGrid.back())) continue;
      rider.snake.AddComponent(DetectSnakeToEnterHoleComp{withHead});
      break;  // one after the other
    }
  });
}

// Counts from the noted cells and points and not from the last frame, so no error adds up over a
// long drag. The snake's lists are written in place and must hold at least as many entries as the
// rider's.
void SkateSnakeSystem::moveRiders(const SkateComp& skate, Vec2i pivot, Vec3 movement) {
  for (const SkateComp::Rider& rider : skate.riders) {
    SnakeComp& snake = rider.snake.GetComponent<SnakeComp>();
    std::ranges::transform(rider.posGridList, snake.pointsGrid.begin(), [&](Vec2i cell) { return cell + pivot; });
    const bool isEmerging =
        rider.snake.HasComponent<StackedInsideSnakeSpawnEffectComp>();  // drawn as far as it is free
    // While a snake is still coming out, the full line goes to the effect and
    // interpolatedPointsWorld is left as it is.
    std::vector<Vec3>& line = isEmerging
                                  ? rider.snake.GetComponent<StackedInsideSnakeSpawnEffectComp>().snakePointsWorldReal
                                  : snake.pointsWorld;
    std::ranges::transform(rider.renderPoints, line.begin(), [&](Vec3 point) { return point + movement; });
    if (!isEmerging) snake.interpolatedPointsWorld = line;
    GetTransform(rider.sleepingParticleEntity).SetPosition(line.front());
  }
}

// Who lay under it sleeps on in its place.
void SkateSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For(
      [this](Entity snake, const SnakeOnSkateComp& seat, SnakeModelComp& model) {
        std::vector<SkateComp::Rider>& riders = seat.skateEntity.GetComponent<SkateComp>().riders;
        // A snake with SnakeOnSkateComp stands in the list of that skate, because Awake and this
        // handler change both together.
        const auto rider = std::ranges::find(riders, snake, &SkateComp::Rider::snake);
        if (snake.HasComponent<StackedSnakeComp>()) {
          // Only the snake in the entry changes. Its cells, line and particle stay, so the list
          // doesn't become empty and Update keeps the skate.
          rider->snake = StackedSnakeSystem::HandleStackSnakeEnteringHole(snake);
          putToSleep(rider->snake, seat.skateEntity);
        } else {
          rider->sleepingParticleEntity.Destroy();
          riders.erase(rider);
        }
        // Riders are drawn smaller while the skate is held. This one leaves the skate before it is
        // let go, so it gets its full size back here.
        GetTransform(snake).SetLocalScale(Vec3(1));
        model.snakeModelActiveness.SetAnimatorAllLegsInActivators(LockConstants::SkateSnakeKey, false);
        snake.RemoveComponent<SnakeOnSkateComp>();
      });
}

void SkateSnakeSystem::Update() {
  const GridComp& grid = GameGrid(world());
  GridCellModelSystem& tiles = Get<GridCellModelSystem>();
  Q().For([&](Entity entity, SkateComp& skate, const MovableBoxComp& box) {
    const Vec2i pivot = pivotCell(grid, box);
    // Stores the new cell and compares it with the old one, so the tiles react only in the frame
    // in which the pivot comes to another cell.
    if (std::exchange(skate.pivotOldGridPos, pivot) != pivot)
      for (const Vec2i offset : box.pointOffsets) {
        tiles.SetTargetScale(pivot + offset, Vec3(0.93f));
        tiles.GridColorEffect(pivot + offset, true);
      }
    for (const auto& [cell, arrow] : skate.arrows)
      arrow->SetActive(std::ranges::any_of(skate.riders, [&](const SkateComp::Rider& rider) {
        const auto& interaction = rider.snake.GetComponent<SnakeInteractionComp>();
        return (cell == rider.posGridList.front() && interaction.headEnterHoleLockers.IsOpen()) ||
               (cell == rider.posGridList.back() && interaction.tailEnterHoleLockers.IsOpen());
      }));
    if (skate.riders.empty()) leave(entity);
  });
}

// Snaps first, so that the pivot names the cells to release, and releases them while box still
// refers to a living component. Without MovableBoxComp the query in Update no longer finds the
// skate, so this runs once although SkateComp stays until the end.
void SkateSnakeSystem::leave(Entity skate) {
  const GridComp& grid = GameGrid(world());
  const MovableBoxComp& box = skate.GetComponent<MovableBoxComp>();
  GameInputSystem::SnapMovableBoxToGrid(skate);
  for (const Vec2i offset : box.pointOffsets) Release(grid, skate, pivotCell(grid, box) + offset);
  skate.RemoveComponent<MovableBoxComp>();  // nobody can take it any more
  skate.RemoveComponent<MovableBoxMovementComp>();
  const Entity model = BindToEntity(*skate.GetComponent<SteeringMovementComp>().model, world());
  // Model and skate are destroyed in the callback, after 0.1 + 0.15 + 0.2 = 0.45, so that the
  // shrinking can be seen.
  Tween(model).ScaleTo(0.1f, Vec3(1)).Wait(0.15f).ScaleTo(0.2f, Vec3(0)).Callback([skate, model] {
    model.Destroy();
    skate.Destroy();
  });
}

}  // namespace Game
