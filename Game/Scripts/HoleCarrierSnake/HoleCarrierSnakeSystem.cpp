/*
 * Lets a snake carry a hole in the last cell of its body. The level word creates the hole and
 * Awake keeps the snake itself out of holes. A drag hands the last cell from the hole to the snake
 * and locks the hole; the end of the drag reverses both. When somebody enters, letGo shortens the
 * snake and removes its component, so none of these phases touch it again. The render phases cut
 * the drawn body by a cell, then place the hole and its tie beyond the new end.
 */
#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HoleCarrierSnake/HoleCarrierSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"

namespace Game {

VES_COMPONENTS(HoleCarrierSnakeComp, HoleCarrierModelComp)
SYSTEM_PHASES(HoleCarrierSnakeSystem, Awake, SnakeMovementStartedThisFrameUpdate, AfterSnakeMovementDone,
              OnEnteringHoleEvent, BeforeSnakeRender, AfterRender)

namespace {

void checkCarrier(const Json& colour, const WordOwner& owner) {
  const SnakeLine& carrier = *owner.snake;
  // Indices start at the head with 0, so the hole has the last one. A body "1,2 RR" has three
  // cells and its hole index is 2, the smallest that passes.
  const int hole = static_cast<int>(carrier.cells.size()) - 1;
  if (hole < 2) colour.Fail("beside the hole, such a snake needs two cells");
  if (const Json* turret = carrier.words.Find("turret"); turret && turret->AsInt() == hole)
    turret->Fail("the last cell is the hole that this snake carries");
  if (const Json* worker = carrier.words.Find("worker"))
    for (const Json& cell : worker->Items())
      if (cell.AsInt() == hole) cell.Fail("the last cell is the hole that this snake carries");
  if (const Json* hollow = carrier.words.Find("hollow"))
    for (const Json& cell : hollow->Items())
      if (cell.AsInt() + 1 >= hole) cell.Fail("a bridge needs a cell between it and the hole that this snake carries");
  const auto isKingOfThisColour = [&](const SnakeLine& snake) {
    return snake.words.Find("royal") && NameOf(snake.type) == colour.AsText();
  };
  // A royal carrier passes only if the level has a royal snake of the hole's colour.
  if (carrier.words.Find("royal") && std::ranges::none_of(owner.level.snakes, isKingOfThisColour))
    colour.Fail("this hole is chained until the king is home, and he waits for who belongs in there");
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "carries",
             .value = Value::Colour,
             .mechanic = MechanicType::HoleCarrierTovri,
             .takesSnakes = true,
             .notWith = {"sliced"},  // both want its end
             .check = checkCarrier,
             .add = [](GameObject& head, const Json& colour, LevelBuilder&) {
               const auto& cells = head.Get<GameObjectEntity>()->Find<SnakeHeadPartComp>()->snakeParts;
               GameObject& hole = Clone(LevelBuilder::Template("Hole", {{"color", colour}}),
                                        {.position = cells.back()->transform.Position(), .rotation = kNoRotation});
               AddKind<HoleCarrierSnakeComp>(head).holeGoe = hole;
             }})

namespace {

// The lock has a key of its own, so opening it here leaves locks under other keys in place.
void lockHole(const HoleCarrierSnakeComp& carrier, bool lock) {
  EntityOf(*carrier.holeGoe)
      .GetComponent<HoleInteractionComp>()
      .holeLockers.Set(LockConstants::HoleCarrierSnakeKey, lock);
}

constexpr float kNearest = 0.5f;  // the hole's middle to the body's end

Vec3 onGround(Vec3 point) {
  return {point.x, 0, point.z};
}

}  // namespace

// The hole takes its cell a little later, as all holes do.
void HoleCarrierSnakeSystem::Awake() {
  // This comes first, because the query below looks for the component beside SnakeComp, while the
  // level word puts it on the head.
  CarryToSnakes<HoleCarrierSnakeComp>(world());
  Q().Include<SnakeComp>().For([this](HoleCarrierSnakeComp& carrier, SnakeInteractionComp& interaction) {
    // Neither end may enter a hole until letGo lifts this lock, or the snake would go in with a
    // hole still on its body.
    interaction.SetBothEnterHoleLockers(LockConstants::HoleCarrierSnakeKey, true);
    carrier.holeCarrierModelEntity = Instantiate(world(), *carrier.holeCarrierModelEntityPrefab);
  });
}

void HoleCarrierSnakeSystem::SnakeMovementStartedThisFrameUpdate() {
  Q().Include<SnakeMovementStartedThisFrameComp>().For(
      [this](Entity entity, const SnakeComp& snake, HoleCarrierSnakeComp& carrier) {
        // During the drag the last cell counts as the snake's own, like the rest of its body.
        GameGrid(world()).SetCell(entity, snake.pointsGrid.back());
        carrier.snakeOnMovementState = true;
        lockHole(carrier, true);
      });
}

void HoleCarrierSnakeSystem::AfterSnakeMovementDone() {
  // A snake that still follows a walker is left out, so its flag stays set and the hole stays
  // locked until it has come to rest.
  Q().Exclude<SnakeWalkerFollowerComp>().For([this](const SnakeComp& snake, HoleCarrierSnakeComp& carrier) {
    // The flag lets this run once for each drag. Without it, the cell would be written and the
    // hole unlocked in every frame, even after letGo's conditions have not changed.
    if (!std::exchange(carrier.snakeOnMovementState, false)) return;
    GameGrid(world()).SetCell(EntityOf(*carrier.holeGoe), snake.pointsGrid.back());
    lockHole(carrier, false);
  });
}

void HoleCarrierSnakeSystem::OnEnteringHoleEvent() {
  // SnakeHoleMovementSystem::Update takes this event off again, so this phase has to see it before
  // then.
  Q().Include<SnakeEnteringHoleEventComp>().For([this](const SnakeMoveToHoleComp& move) {
    Q().Include<SnakeComp>().For([&](Entity snake, const HoleCarrierSnakeComp& carrier) {
      if (EntityOf(*carrier.holeGoe) == move.holeEntity) letGo(snake, carrier);
    });
  });
}

// From now on it is an ordinary snake, a cell shorter, and the hole stays where it is.
void HoleCarrierSnakeSystem::letGo(Entity entity, const HoleCarrierSnakeComp& carrier) {
  SnakeComp& snake = entity.GetComponent<SnakeComp>();
  // The cells, the point count and both point lists have to shrink together, since the slide into
  // a hole indexes the drawn points by the laid ones. The grid needs no change: the dropped cell
  // already belongs to the hole.
  snake.pointsGrid.pop_back();
  snake.snakeWorldPointsCount -= SnakeUtils::EdgeCount(1);
  snake.pointsWorld.resize(static_cast<std::size_t>(snake.snakeWorldPointsCount));
  snake.interpolatedPointsWorld.resize(snake.pointsWorld.size());
  entity.GetComponent<SnakeInteractionComp>().SetBothEnterHoleLockers(LockConstants::HoleCarrierSnakeKey, false);
  carrier.holeCarrierModelEntity.Destroy();
  PlaySound(world(), "unlock");
  // This stays last, because carrier refers to the very component that is removed here.
  entity.RemoveComponent<HoleCarrierSnakeComp>();
}

// What is drawn ends before the hole.
void HoleCarrierSnakeSystem::BeforeSnakeRender() {
  Q().Include<HoleCarrierSnakeComp>().For([](SnakeModelComp& model) {
    // The subtraction is unsigned, so the list has to hold more points than one cell takes. The
    // legs are then placed for the shorter length.
    model.renderPointsWorld.resize(model.renderPointsWorld.size() - static_cast<std::size_t>(SnakeUtils::EdgeCount(1)));
    model.PlaceLegs(PathMath::GetLength(model.renderPointsWorld));
  });
}

void HoleCarrierSnakeSystem::AfterRender() {
  Q().For([](const HoleCarrierSnakeComp& carrier, const SnakeComp& snake, const SnakeModelComp& model) {
    const std::vector<Vec3>& line = model.renderPointsWorld;
    // The line was already cut in BeforeSnakeRender, so its back is where the drawn body stops,
    // while the interpolated points still reach to the hole's cell.
    const Vec3 end = onGround(line.back()), way = onGround(snake.interpolatedPointsWorld.back()) - end;
    // The hole keeps its distance in tight bends: if the two ends are only 0.3 apart, it is still
    // put 0.5 away in the same direction.
    const Vec3 hole = end + Normalized(way) * std::max(glm::length(way), kNearest);
    carrier.holeGoe->transform.SetPosition(hole);

    const HoleCarrierModelComp& tie = carrier.holeCarrierModelEntity.GetComponent<HoleCarrierModelComp>();
    // This is the hole's index as a place along the body. With three cells it is 2, and the cords
    // count as lying at 1.5.
    const float toHole = static_cast<float>(snake.pointsGrid.size()) - 1;
    ShowWorn(*tie.holeSideBone, model, toHole);
    for (const Ref<GameObject>& cord : {tie.midBone, tie.snakeSideBone}) ShowWorn(*cord, model, toHole - 0.5f);
    const Vec3 towardsSnake = Normalized(end - hole);
    // With the drawn end at x 0 and the hole at x 1, the snake's side is at 0, the hole's side at
    // 0.5 on its near edge, and the middle at 0.25.
    const Vec3 snakeSide = end + kUp * 0.1f, holeSide = hole + towardsSnake * 0.5f,
               middle = (snakeSide + holeSide) * 0.5f;
    // The bone looks back along the body, from the last drawn point to the one before, so at least
    // two points are needed.
    tie.snakeSideBone->transform.SetPose(snakeSide, LookRotation(onGround(line[line.size() - 2]) - end));
    tie.holeSideBone->transform.SetPose(holeSide, LookRotation(towardsSnake));
    tie.midBone->transform.SetPose(middle, LookRotation(kUp, Normalized(holeSide - middle)));
  });
}

}  // namespace Game
