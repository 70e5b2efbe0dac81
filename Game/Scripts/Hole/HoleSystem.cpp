/*
 * Builds holes from the level's words, enters them in the grid and takes them out of play when
 * they are used up. A hole for many snakes keeps its cell and gets a lock and a lid when no snake
 * of its colour is left. One for a single snake frees its cell as soon as DestroyHoleComp is
 * handled, and its entity follows later, after the animation has had time to play.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Look/Yarn.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "core/Destroy.h"
#include "core/tween/EntityTween.h"

namespace Game {

VES_COMPONENTS(HoleComp, HoleInteractionComp, SingleEntryHoleComp, InfiniteHoleDisabledComp, DestroyHoleComp,
               DetectSnakeToEnterHoleComp, SnakeEnteringHoleEventComp, SnakeCouldNotEnterHoleEventComp,
               SnakeMoveToHoleComp, WaitMoveToHoleComp)
SYSTEM_PHASES(HoleSystem, Awake, Update)
SYSTEM_PHASES(SingleEntryHoleSystem, Update)

namespace {

GameObject& makeHole(const BoardThing& thing, const Json& colour, LevelBuilder& builder) {
  const Vec2i cell = thing.cells.front();
  // With left Red and right Blue, `colour` supplies the first side and the second member, Blue,
  // the other. The order in the level therefore matters, and there must be two members.
  if (const Json* sides = thing.words.Find("sides"))
    return builder.Place("TwoSidedHole", cell, {{"color", colour}, {"secondColor", sides->Members()[1].second}});
  return builder.Place(thing.words.Find("once") ? "SingleEntryHole" : "Hole", cell, {{"color", colour}});
}

}  // namespace

LEVEL_WORDS(
    {.place = kBoard, .word = "hole", .value = Value::Colour, .isSolid = true, .takesSnakes = true, .make = makeHole},
    {.place = kBoard, .word = "once", .with = "hole"})  // it takes one snake and is gone

void HoleComp::Bind(HoleComp& hole, GameObjectEntity& link) {
  hole.effectColor = YarnOf(hole.type).body;
  // When no child carries the disc's entity, the default scale of 1 stays.
  for (const GameObjectEntity* part : link.Owner().AllInChildren<GameObjectEntity>())
    if (part->entity == hole.holeDarkGOEntity) hole.holeDarkInitScale = part->transform().LocalScale();
}

void HoleSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().Include<HoleComp>().For([&](Entity hole, const TransformComp& place) {
    // Snakes find holes through the grid, so a hole that isn't entered here could not be noticed.
    grid.SetCell(hole, grid.WorldPosToGridPos(place.transform->Position()));
  });
}

// A hole that takes many snakes closes when the last one of its colour is gone.
void HoleSystem::Update() {
  const SnakeCounts left = SnakeUtils::GetSnakeCounts(world());
  Q().Exclude<SingleEntryHoleComp, InfiniteHoleDisabledComp>().For(
      [&](Entity entity, const HoleComp& hole, HoleInteractionComp& interaction) {
        if (left.at(static_cast<std::size_t>(hole.type)) == 0) close(entity, hole, interaction);
      });
}

void HoleSystem::close(Entity entity, const HoleComp& hole, HoleInteractionComp& interaction) {
  // Keeps Update from closing the hole again and adding another lid in the next frame.
  entity.AddComponent<InfiniteHoleDisabledComp>();
  // A key of its own, apart from the one held while a snake enters, so that releasing that one
  // can't open the hole again.
  interaction.holeLockers.Set(LockConstants::InfiniteHoleDisabled, true);
  if (!hole.grayHoleModelEntityPrefab) return;
  const Entity lid = Instantiate(world(), *hole.grayHoleModelEntityPrefab, {.parent = &GetTransform(entity)});
  Dye(GetGameObject(lid), hole.type);
  // Grows from nothing in 0.6 s and then shakes for 0.3 s.
  Tween(lid).SetScale(Vec3(0)).ScaleTo(0.6f, Vec3(1), Easing::SmoothStart4).ShakeScale(0.3f, Vec3(0.15f), 2);
}

void SingleEntryHoleSystem::Update() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity hole, const SingleEntryHoleComp& single, DestroyHoleComp& destroy, const TransformComp& place) {
    // The exchange returns the old value: false the first time, which lets the removal run, and
    // true from then on.
    if (std::exchange(destroy.init, true)) return;
    Release(grid, hole, grid.WorldPosToGridPos(place.transform->Position()));
    single.holeAnimator->SetEnabled(true);
    single.holeAnimator->Play("Base Layer.HoleDestyroyAnim");
    single.holeAnimator->Advance(0.01f);
    // Without HoleComp the entity no longer counts as a hole for the detection or for HoleSystem.
    // `single` isn't used after its component is removed.
    hole.RemoveComponent<HoleComp>();
    hole.RemoveComponent<SingleEntryHoleComp>();
    hole.AddComponent(DestroyLaterComp{1});
  });
}

}  // namespace Game
