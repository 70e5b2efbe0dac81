/*
 * Keeps the holes of other colours chained while a royal snake is on the board, and dresses each
 * king in a crown and cloak. Awake collects the colours of all kings and makes the crowns. Update
 * then compares the holes with these colours in every frame, so holes that appear later are
 * chained too, and once no RoyalSnakeComp is left it opens all locks. A RoyalSnakeBlockingHoleComp
 * marks a chained hole and leads to its lock; the locker key in HoleInteractionComp is set and
 * cleared together with it.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RoyalSnake/RoyalSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"
#include "core/Coroutines.h"
#include "core/Sound.h"

namespace Game {

VES_COMPONENTS(RoyalSnakeComp, RoyalSnakeCrownComp, RoyalSnakeLockModelComp, RoyalSnakeBlockingHoleComp)
SYSTEM_PHASES(RoyalSnakeSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake, .word = "royal", .mechanic = MechanicType::RoyalTovri, .add = AddKind<RoyalSnakeComp>})

namespace {

constexpr float kBehindCrown = 1.1f, kCloakThickness = 0.12f;  // for what else he wears

// Holes without a SingleEntryHoleComp have no animator here and are left as they are.
void setHoleAnimated(Entity hole, bool animated) {
  if (hole.HasComponent<SingleEntryHoleComp>())
    hole.GetComponent<SingleEntryHoleComp>().holeAnimator->SetEnabled(animated);
}

// Runs on the lock after its hole has been freed. Both parameters are taken by value, since the
// coroutine outlives the call that starts it. The lock begins to shrink half a second after the
// animation ends and takes another quarter of a second.
Routine LeaveWhenOpen(Entity lock, Ref<Animator> animator) {
  co_await Until([=] { return !animator || animator->NormalizedTime() >= 1; });
  co_await WaitSeconds(0.5f);
  ShrinkAway(lock, 0.25f, Easing::SmoothStop2);
}

}  // namespace

void RoyalSnakeSystem::Awake() {
  // This has to come first, as the query below finds only kings that also have a SnakeComp and a
  // SnakeModelComp.
  CarryToSnakes<RoyalSnakeComp>(world());
  Q().For([this](Entity entity, RoyalSnakeComp& royal, const SnakeComp& snake, SnakeModelComp& model) {
    // Whatever else lies on his back starts behind the crown and on top of the cloak: a backFrom
    // of 0 becomes 1.1, while a larger one stays.
    model.backFrom = std::max(model.backFrom, kBehindCrown);
    model.backHeight += kCloakThickness;
    royal.crownEntity = Instantiate(world(), *royal.kingCrownEntityPrefab, {.parent = &GetTransform(entity)});
    royalLockFreeHoleTypes.insert(snake.type);
  });
}

void RoyalSnakeSystem::Update() {
  const auto isFree = [&](TovriType type) { return royalLockFreeHoleTypes.contains(type); };
  if (!Q().Include<RoyalSnakeComp>().IsEmpty()) {
    Q().Exclude<RoyalSnakeBlockingHoleComp>().For([&](Entity entity, const HoleComp& hole,
                                                      const HoleInteractionComp& interaction) {
      // The hole gets no mark, so it is looked at again in each frame and chained once the crate
      // is gone.
      if (interaction.holeLockers.Holds(LockConstants::HoleBlockedByCrate)) return;  // the lock would stick out
      const auto* sides = entity.HasComponent<TwoSidedHoleComp>() ? &entity.GetComponent<TwoSidedHoleComp>() : nullptr;
      if (sides ? isFree(sides->firstHoleType) || isFree(sides->secondHoleType) : isFree(hole.type)) return;
      chain(entity);
    });
    // Repeated in every frame, because a hole can be chained while it still grows. Its animator
    // runs on until NewSpawningHoleComp is gone and is stopped after that.
    Q().Include<HoleComp, RoyalSnakeBlockingHoleComp>().Exclude<NewSpawningHoleComp>().For(
        [](Entity hole) { setHoleAnimated(hole, false); });
  } else {
    // Also reached in levels without a king, where no hole has the mark and nothing happens.
    Q().Include<HoleComp>().For([this](Entity hole, const RoyalSnakeBlockingHoleComp& blocking) {
      unchain(hole, blocking.royalSnakeLockModelEntity);
    });
  }
}

// The lock hangs on the hole: some holes are carried about.
void RoyalSnakeSystem::chain(Entity hole) {
  Transform& place = GetTransform(hole);
  // The new component takes the hole out of the query in Update, so it gets one lock only.
  hole.AddComponent(RoyalSnakeBlockingHoleComp{
      Instantiate(world(), LevelBuilder::Template("RoyalSnakeLockModelEntity"),
                  {.parent = &place, .position = place.Position(), .rotation = kNoRotation})});
  hole.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::RoyalSnakeBlockerKey, true);
}

// The lock is passed in as a copy, because the component that named it is removed first. The hole
// is free at once, while the lock stays for its opening animation.
void RoyalSnakeSystem::unchain(Entity hole, Entity lock) {
  hole.RemoveComponent<RoyalSnakeBlockingHoleComp>();
  hole.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::RoyalSnakeBlockerKey, false);
  setHoleAnimated(hole, true);
  const RoyalSnakeLockModelComp& model = lock.GetComponent<RoyalSnakeLockModelComp>();
  Instantiate(world(), *model.goldChainExplosiveEntityPrefab,
              {.position = GetTransform(hole).Position() + kUp * 0.5f, .rotation = kNoRotation});
  InstantiateSound(world(), *model.openSoundEntityPrefab);
  for (const Ref<GameObject>& chain : model.chainPartArray) chain->SetActive(false);
  model.animator->Play("Base Layer.KingLockOpenAnim");
  StartCoroutine(lock, LeaveWhenOpen(lock, model.animator));
}

// The crown sits on the head, and the cloak lies along the back behind it.
void RoyalSnakeSystem::Render() {
  // backHeight already contains the cloak's thickness, which is therefore taken off here: with
  // nothing else worn, 0.38 + 0.12 puts the crown 0.5 above the head.
  constexpr float kCrownHeight = 0.5f - kCloakThickness, kCloakHeight = 0.6f, kCloakLength = 1;
  Q().For([](Entity snake, const RoyalSnakeComp& royal, const SnakeModelComp& model) {
    Vec3 head = model.headBoneTransform->transform.Position();
    // On the way into a hole the head bone can leave the drawn body, so the crown keeps to the
    // nearest point of the drawn path.
    if (snake.HasComponent<SnakeMoveToHoleComp>())
      head = PathMath::GetClosestPointOnPath(model.renderPointsWorld, head).currentPosition;
    const BodyPlace neck = BodyAt(model, 0.5f);
    Transform& crown = GetTransform(royal.crownEntity);
    // A zero direction cannot be looked along; the crown's present rotation serves instead.
    const auto facing = [&](Vec3 direction) {
      return direction == Vec3(0) ? crown.Rotation() : LookRotation(direction, crown.Up());
    };
    crown.SetPose(head + kUp * (kCrownHeight + model.backHeight), facing(-neck.direction));

    const std::vector<Ref<GameObject>>& bones = royal.crownEntity.GetComponent<RoyalSnakeCrownComp>().boneArray;
    // The cloak needs at least two bones, since last is a divisor below and last - 1 an index.
    const std::size_t last = bones.size() - 1;
    const Vec3 onBack = crown.Up() * (kCloakHeight - neck.radius);
    const auto place = [&](std::size_t bone) { return bones[bone]->transform.Position(); };
    for (std::size_t i = 0; i <= last; ++i) {
      // The bones are spread evenly over the cloak's length: five of them lie 0.5, 0.75, 1, 1.25
      // and 1.5 behind the head.
      const float behind = kCloakLength * static_cast<float>(i) / static_cast<float>(last);
      const BodyPlace below = BodyAt(model, 0.5f + behind);
      bones[i]->transform.SetPosition(below.position + onBack);
      ShowWorn(*bones[i], model, below.cells);
    }
    ShowWorn(*royal.crownEntity.GetComponent<RoyalSnakeCrownComp>().crownModel, model, 0);
    // Rotations wait until all bones have their positions, because each is taken from the
    // neighbours. A bone in the middle looks halfway between the directions before and behind it,
    // which bends the cloak smoothly round a corner.
    bones[0]->transform.SetRotation(facing(-neck.direction));
    for (std::size_t i = 1; i < last; ++i)
      bones[i]->transform.SetRotation(Slerp(facing(place(i - 1) - place(i)), facing(place(i) - place(i + 1)), 0.5f));
    bones[last]->transform.SetRotation(facing(place(last - 1) - place(last)));
  });
}

}  // namespace Game
