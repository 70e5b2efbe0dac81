/*
 * Keeps holes shut while apples of their colour are left, and makes a snake longer when it eats
 * one. Update counts the apples in every frame and from that locks holes, renews their signs or
 * opens them; it also keeps a snake out of holes while it is eating. PickApple lengthens the snake
 * at once and adds a bite to its AppleEatingComp. BeforeSnakeRender then moves the bites along the
 * body and cuts the drawn line, so the new length is seen only as a bite arrives. With the last
 * bite the component goes, and the next Update lets the snake into holes again.
 */
#include "Game/Scripts/Apple/Apple.h"

#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Destroy.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(AppleComp, HoleLockTextComp, HoleLockedByAppleComp, AppleEatingComp)
SYSTEM_PHASES(AppleSystem, Awake, Update, BeforeSnakeRender, LateUpdate)

LEVEL_WORDS({.place = kBoard,
             .word = "apple",
             .value = Value::Colour,
             .mechanic = MechanicType::Apple,
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json& colour, LevelBuilder& builder) -> GameObject& {
               return builder.Place("Apple", thing.cells.front(), {{"color", colour}});
             }})

namespace {

// A bite goes on along the body; it is done where the new tail is.
void swallow(AppleEatingEffect& bite, Path body) {
  constexpr float kSpeed = 15;
  // At 60 frames a second a step is 0.25. The limit of 1 keeps a bite from leaping along the body
  // after a long frame.
  const float step = std::min(Time::Delta() * kSpeed, 1.0f);
  // The tail as it was after this very bite. Later apples may have made the body longer, but this
  // bite doesn't go on into their part.
  const int tail = bite.targetPointCount - 1;
  bite.distance += step;
  if (!PathMath::Walk(body, bite.walker, step) && bite.walker.currentIdx < tail) return;
  // The step may have led past the tail, so the walker is put exactly there. It is still needed:
  // showGrowing reads it in this frame, before the bite is erased.
  bite.walker = PathMath::GetClosestPointOnPath(body, body[static_cast<std::size_t>(tail)]);
  bite.done = true;
}

// The body keeps its old length until the bite has passed it.
void showGrowing(const AppleEatingEffect& bite, std::vector<Vec3>& line) {
  // A snake that grows from 21 to 31 points shows max(21, 6) = 21 of them while the bite is at
  // index 5, and 26 when it is at index 25.
  const int shown = std::max(bite.initialPointCount, bite.walker.currentIdx + 1);
  if (shown >= static_cast<int>(line.size())) return;
  // Taken before the line is cut, as it may depend on a point that is cut off.
  const Vec3 end = PathMath::GetPosition(line, bite.walker.currentIdx, bite.walker.currentDistanceToIdx);
  line.resize(static_cast<std::size_t>(shown));
  // From the old tail on, the line ends exactly where the bite is. Without this point it would
  // grow by whole points, in jerks.
  if (bite.walker.currentIdx >= bite.initialPointCount - 1) line.push_back(end);
}

}  // namespace

void AppleSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, const AppleComp& apple, const TransformComp& place) {
    // Kept with the cell, so the apple and its colour can be found from a position alone.
    CellGround& below = GameGround(world()).At(grid.WorldPosToGridPos(place.transform->Position()));
    below.apple = entity;
    below.appleType = apple.type;
  });
}

void AppleSystem::Update() {
  lockHoles();
  Q().Include<SnakeComp>().For([](Entity snake, SnakeInteractionComp& interaction) {
    // Set anew in every frame, so the lock goes by itself once the component is gone. It has a key
    // of its own and leaves other reasons to stay out of a hole untouched.
    const bool isEating = snake.HasComponent<AppleEatingComp>();
    interaction.headEnterHoleLockers.Set(LockConstants::AppleSnakeKey, isEating);
    interaction.tailEnterHoleLockers.Set(LockConstants::AppleSnakeKey, isEating);
  });
}

// Also those that come later, such as spawned ones.
void AppleSystem::lockHoles() {
  SnakeCounts left{};
  // Any apple's prefab will do. It stays null only when there are no apples, and then all counts
  // are 0 and no hole gets as far as using it.
  const GameObject* prefab = nullptr;
  Q().For([&](const AppleComp& apple) {
    ++left.at(static_cast<std::size_t>(apple.type));
    prefab = apple.holeLockTextEntityPrefab.Get();
  });
  const auto leftFor = [&](const HoleComp& hole) { return left.at(static_cast<std::size_t>(hole.type)); };
  Q().Exclude<HoleLockedByAppleComp>().For(
      [&](Entity entity, const HoleComp& hole, HoleInteractionComp& interaction, const TransformComp& place) {
        if (leftFor(hole) == 0) return;
        const Entity text =
            Instantiate(world(), *prefab, {.position = place.transform->Position(), .rotation = kNoRotation});
        // It pops up from nothing, a little too large, then a little too small, in 0.3 seconds.
        Tween(text).SetScale(Vec3(0)).ScaleTo(0.1f, Vec3(1.1f)).ScaleTo(0.1f, Vec3(0.9f)).ScaleTo(0.1f, Vec3(1));
        entity.AddComponent(HoleLockedByAppleComp{text});
        interaction.holeLockers.Set(LockConstants::HoleLockedByApple, true);
      });
  // Goes over the holes that are locked already. The number is written in each frame, and at 0 the
  // hole is opened.
  Q().For([&](Entity entity, const HoleComp& hole, const HoleLockedByAppleComp& lock) {
    lock.lockTextEntity.GetComponent<HoleLockTextComp>().text->text = std::to_string(leftFor(hole));
    if (leftFor(hole) == 0) unlockHole(entity, lock);
  });
}

void AppleSystem::unlockHole(Entity hole, const HoleLockedByAppleComp& lock) {
  // Copied first: `lock` lies in the component that the next line removes, and the tween needs the
  // entity even later.
  const Entity text = lock.lockTextEntity;
  hole.RemoveComponent<HoleLockedByAppleComp>();
  hole.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::HoleLockedByApple, false);
  // The hole is open from now on; only its sign takes another 0.2 seconds to vanish.
  Tween(text).ScaleToRelative(0.1f, Vec3(1.1f)).ScaleTo(0.1f, Vec3(0)).Callback([text] { text.Destroy(); });
}

void AppleSystem::BeforeSnakeRender() {
  Q().For([](Entity entity, const SnakeComp& snake, SnakeModelComp& model, AppleEatingComp& eating) {
    std::vector<AppleEatingEffect>& bites = eating.eatingEffects;
    TovriLineRenderer3D& body = *model.snakeBodyLineRenderer3D;
    std::vector<float>& bulges = body.tovriPipeMeshSettings.widthCurve.swellCenterPoints;
    bulges.clear();
    // The body must be drawn anew even when the snake stands still, since the bulges move.
    body.renderDirty = true;
    for (AppleEatingEffect& bite : bites) {
      swallow(bite, snake.interpolatedPointsWorld);
      // A bite makes a bulge only as far as the old tail. After that it is seen as the growing end
      // of the line.
      if (bite.walker.currentIdx < bite.initialPointCount - 1) bulges.push_back(bite.distance - 1);
    }
    // The first bite is the oldest, and the line was shortest before it, so the line is cut to
    // suit that one. The list is never empty here, because the component is removed as soon as its
    // last bite is done.
    showGrowing(bites.front(), model.renderPointsWorld);
    std::erase_if(bites, [](const AppleEatingEffect& bite) { return bite.done; });
    if (!bites.empty()) return;
    // Nobody comes by to clear them later, once the component is gone.
    bulges.clear();
    entity.RemoveComponent<AppleEatingComp>();
  });
}

// Some holes are carried about, others lie under a crate.
void AppleSystem::LateUpdate() {
  Q().For([](const HoleLockedByAppleComp& lock, const HoleInteractionComp& interaction, const TransformComp& hole) {
    const bool isFrozen = interaction.holeLockers.Holds(LockConstants::FrozenHoleKey);
    Transform& sign = lock.lockTextEntity.GetComponent<HoleLockTextComp>().sign->transform;
    sign.SetLocalPosition(isFrozen ? Vec3(0.32f, 0.25f, 0.3f) : Vec3(0));
    sign.SetLocalScale(Vec3(isFrozen ? 0.55f : 1));
    Transform& text = GetTransform(lock.lockTextEntity);
    text.SetPosition(hole.transform->Position());
    // Hiding it is no trap: the query goes over holes, not signs, so the sign is found again when
    // the crate is gone.
    text.gameObject.SetActive(!interaction.holeLockers.Holds(LockConstants::HoleBlockedByCrate));
  });
}

void AppleSystem::PickApple(Entity entity, Entity snake, Vec2i oldTail) {
  const AppleComp& apple = entity.GetComponent<AppleComp>();
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  // From the head towards the apple. The height is left out below, so that the effect stays level.
  const Vec3 way = GetTransform(entity).Position() - model.snakeHeadModel->transform.Position();
  GameObject& effect = *apple.eatingEffectGo;
  effect.SetActive(true);
  effect.transform.SetRotation(LookRotation(way * Vec3(1, 0, 1)));
  // It is taken off the apple, with which it would otherwise vanish a few lines below, and gets an
  // entity that removes it later.
  effect.transform.SetParent(nullptr);
  BindToEntity(effect, world()).AddComponent(DestroyLaterComp{10});
  InstantiateSound(world(), *apple.appleEatSoundEntityPrefab);
  // `apple` refers into this entity and must not be used from here on.
  entity.Destroy();

  const SnakeComp& body = snake.GetComponent<SnakeComp>();
  // The count before the growth. `body` is a reference, so the same field read after GrowAtTail
  // gives the new one, such as 21 and then 31.
  AppleEatingEffect bite{.initialPointCount = body.snakeWorldPointsCount};
  SnakeWalkerMovementSystem::GrowAtTail(snake, oldTail);
  bite.walker = PathMath::GetStartWalker(body.interpolatedPointsWorld);
  bite.targetPointCount = body.snakeWorldPointsCount;
  // A snake can eat again while a bite is still on its way. The bites it has are taken over and
  // the new one goes to the end, which keeps the order that BeforeSnakeRender relies on.
  AppleEatingComp eating =
      snake.HasComponent<AppleEatingComp>() ? snake.GetComponent<AppleEatingComp>() : AppleEatingComp();
  eating.eatingEffects.push_back(bite);
  snake.AddComponent(std::move(eating));
  // A swelling that still runs is ended first, or the new one would start from a snake that is
  // already too large.
  SnakeScaleTweenSystem::ForceCompleteSnakeScalePingPongTween(snake);
  SnakeScaleTweenSystem::AddSnakeScalePingPongTween(snake, 1.3f, 0.25f, 1);
  model.headAnimator->Play("Base Layer.TovriEatFood", 0, 0);
}

}  // namespace Game
