/*
 * Lets mothers collect the babies of their colour and keeps them out of the holes until none is
 * left waiting. When a mother has moved, MotherSnakeSystem looks around her body and fetch() takes
 * a baby off the grid, gives it the next place in the nest and adds
 * BabySnakeMoveToMotherSnakeComp. BabySnakeSystem flies it there, destroys it and shows the nest's
 * own model in its place. The lock depends on the babies that wait on the board, not on those that
 * have landed.
 */
#include <algorithm>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/DirtySnake/DirtySnake.h"
#include "Game/Scripts/HiddenSnake/HiddenSnake.h"
#include "Game/Scripts/MotherSnake/MotherSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(MotherSnakeComp, BabySnakeNestComp, BabySnakeComp, BabySnakeMoveToMotherSnakeComp)
SYSTEM_PHASES(BabySnakeSystem, Awake, Update)
SYSTEM_PHASES(MotherSnakeSystem, Awake, Update, Render)

namespace {

// The limit holds for the colour, however many mothers it has, because one of them may fetch every
// baby: a fourth red one fails even with two red mothers. A baby without a mother of its colour
// fails too, as nobody could fetch it.
void checkBaby(const Json& colour, const WordOwner& owner) {
  const auto isHere = [&](const BoardThing& thing) {
    const Json* baby = thing.words.Find("baby");
    return baby && baby->AsText() == colour.AsText();
  };
  if (std::ranges::count_if(owner.level.things, isHere) > MotherSnakeComp::kNestPlaces)
    colour.Fail(fmt::format("a nest has room for {} babies of a colour", MotherSnakeComp::kNestPlaces));
  if (std::ranges::none_of(owner.level.snakes, [&](const SnakeLine& snake) {
        return snake.words.Find("mother") && NameOf(snake.type) == colour.AsText();
      }))
    colour.Fail("this baby has no mother");
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "mother",
             .mechanic = MechanicType::MotherTovri,
             .add =
                 [](GameObject& head, const Json&, LevelBuilder&) {
                   // The nest is built in the mother's colour, which stands on the snake's prefab
                   // and not on the head. Awake() later carries the component from the head to the
                   // snake.
                   const GameObject& snake = *head.Get<GameObjectEntity>()->Find<SnakePartComp>()->snakePrefab;
                   const TovriType type = snake.Get<GameObjectEntity>()->Find<SnakeComp>()->type;
                   head.Get<GameObjectEntity>()->Add(MotherSnakeComp{
                       LevelBuilder::Template("BabySnakeNest", {{"color", std::string(NameOf(type))}})});
                 }},
            {.place = kBoard,
             .word = "baby",
             .value = Value::Colour,
             .isSolid = true,
             .check = checkBaby,
             .make = [](const BoardThing& thing, const Json& colour, LevelBuilder& builder) -> GameObject& {
               return builder.Place("BabySnake", thing.cells.front(), {{"color", colour}});
             }})

void BabySnakeSystem::Awake() {
  BoardObject::TakeCells<BabySnakeComp>(world());
  Q().For([](const BabySnakeComp& baby) {
    // Legs 0 and 3, front right and back left, start together, and the other two half a cycle
    // later, so the diagonal pairs step in turn.
    for (std::size_t leg = 0; leg < baby.snakeLegAnimators.size(); ++leg)
      baby.snakeLegAnimators[leg]->Play("Base Layer.BabyMove", 0, leg == 0 || leg == 3 ? 0.0f : 0.5f);
  });
}

void BabySnakeSystem::Update() {
  Q().For([this](Entity entity, const BabySnakeComp& baby, BabySnakeMoveToMotherSnakeComp& jump,
                 const TransformComp& transform) {
    // Babies in the air no longer hold the mother back, so she can be gone before one lands. Its
    // place in the nest is then not to be used.
    if (!jump.motherSnakeEntity.IsAlive()) return entity.Destroy();
    const Transform& place = jump.place.targetTransform->transform;
    // The end is read in each frame, because the nest moves with the mother, while the start stays
    // fixed.
    const Vec3 from = jump.movementStartPos, to = place.Position();
    jump.movementTimer.Update(Time::Delta());
    const float part = jump.movementTimer.NormalizedTime();
    // The middle point lies a quarter of the way along and 2 units up. From x 0 to x 4 on level
    // ground, the baby is at x 1.5 and 1 unit high at half time.
    transform.transform->SetPose(BezierMath::GetPoint3(from, Lerp(from, to, 0.25f) + kUp * 2.0f, to, part),
                                 Slerp(jump.startRotation, place.Rotation(), part));
    if (!jump.movementTimer.Done()) return;
    entity.Destroy();
    InstantiateSound(world(), *baby.collectSoundPrefab);
    jump.place.babyGo->SetActive(true);
    const Entity nest = jump.motherSnakeEntity.GetComponent<MotherSnakeComp>().babySnakeNestEntity;
    // Another baby may have landed just before; its tween is completed first, so that the scales
    // don't mix. This one ends at 1 again.
    ForceCompleteTween(nest);
    Tween(nest).ScaleTo(0.1f, Vec3(1.2f)).ScaleTo(0.1f, Vec3(0.9f)).ScaleTo(0.1f, Vec3(1));
  });
}

void MotherSnakeSystem::Awake() {
  CarryToSnakes<MotherSnakeComp>(world());
  Q().Include<SnakeComp>().For(
      [this](Entity entity, MotherSnakeComp& mother, const SnakeModelComp& model, SnakeInteractionComp& interaction) {
        model.eyebrowModel->SetActive(true);
        // Only the holes are locked; she has to be dragged about to find her babies.
        interaction.SetBothEnterHoleLockers(LockConstants::MotherSnakeKey, true);
        mother.babySnakeNestEntity =
            Instantiate(world(), *mother.babySnakeNestEntityPrefab, {.parent = &GetTransform(entity)});
      });
}

// Fetches first and then counts who still waits, so the locks are judged after this frame's jumps
// have been started.
void MotherSnakeSystem::Update() {
  const GridComp& grid = GameGrid(world());
  const GridContainer<CellGround>& ground = GameGround(world());
  Q().Include<SnakeMovedOnGridThisFrameComp>().Exclude<DirtySnakeComp, HiddenSnakeComp>().For(
      [&](Entity entity, MotherSnakeComp& mother, const SnakeComp& snake) {
        // A baby under smoke isn't found, but still counts as waiting below, so it keeps the
        // mother's lock shut.
        const auto isHers = [&](Entity one, Vec2i cell) {
          return one.HasComponent<BabySnakeComp>() && one.GetComponent<BabySnakeComp>().type == snake.type &&
                 ground.GetCell(cell).smoke.IsNull();
        };
        // Goes over the whole body, not just new cells, and takes several babies at one cell. The
        // inner loop ends because fetch() removes the baby it found from the grid.
        for (const Vec2i cell : snake.pointsGrid)
          for (Entity baby; (baby = FirstNeighbor(grid, cell, isHers)).IsAlive();) fetch(baby, entity, mother);
      });

  SnakeCounts waiting{};
  Q().Exclude<BabySnakeMoveToMotherSnakeComp>().For(
      [&](const BabySnakeComp& baby) { ++waiting.at(static_cast<std::size_t>(baby.type)); });
  // Runs for mothers that haven't moved too: those of one colour are unlocked together, whoever
  // fetched the last baby. The flag makes it happen once.
  Q().For([&](MotherSnakeComp& mother, const SnakeComp& snake, SnakeInteractionComp& interaction) {
    if (mother.allChildrenCollected || waiting.at(static_cast<std::size_t>(snake.type)) > 0) return;
    mother.allChildrenCollected = true;
    interaction.SetBothEnterHoleLockers(LockConstants::MotherSnakeKey, false);
  });
}

void MotherSnakeSystem::fetch(Entity baby, Entity entity, MotherSnakeComp& mother) {
  BoardObject::Leave(baby);  // so nobody else finds it
  const auto& nest = mother.babySnakeNestEntity.GetComponent<BabySnakeNestComp>().insideBabyDataArray;
  // The count before the increase is the index, so the first baby gets place 0. `at` would throw
  // beyond the last place; checkBaby() limits the babies of a colour to three.
  const auto& place = nest.at(static_cast<std::size_t>(mother.haveBabySnakeCount++));
  const Transform& from = GetTransform(baby);
  // Turned into a flight time below: 3 units at a speed of 1.5 take 2 seconds.
  const float way = glm::distance(from.Position(), place.targetTransform->transform.Position());
  baby.AddComponent(BabySnakeMoveToMotherSnakeComp{entity, place, from.Position(), from.Rotation(),
                                                   Timer(way / baby.GetComponent<BabySnakeComp>().movementSpeed)});
}

void MotherSnakeSystem::Render() {
  Q().For([](const MotherSnakeComp& mother, const SnakeModelComp& model) {
    Ride(GetTransform(mother.babySnakeNestEntity), model, {.fromHead = 1.15f, .facesTail = 1});
  });
}

}  // namespace Game
