/*
 * Runs the sickness of snakes and the medics that end it. Awake puts the components on the snakes,
 * fills the baskets and makes the patients look sick, with locks on both. When a medic moves
 * beside a patient, serve() sends a box and adds SickSnakeHealingComp; Update then flies the box,
 * lets arrive() unlock the patient, and brings its own colours back before it removes both
 * components. A medic that has given its last box loses its basket, its lock and its component.
 */
#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/DirtySnake/DirtySnake.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/HiddenSnake/HiddenSnake.h"
#include "Game/Scripts/MedicSickSnake/MedicSickSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(MedicSnakeComp, MedkitBasketComp, SickSnakeComp, SickSnakeHealingComp)
SYSTEM_PHASES(MedicSickSnakeSystem, Awake, Update, SnakeCantTakeInputFeedbackUpdate, HeadTargetUpdate, Render)

namespace {

// With too few, a snake stays sick; with too many, a medic can't go home.
void checkMedkits(const Json& word, const WordOwner& owner) {
  // Counts over the whole level, and both words use this check, so medics without patients fail as
  // well as patients without medics: one medic with 2 boxes needs exactly 2 sick snakes.
  int boxes = 0, patients = 0;
  for (const SnakeLine& snake : owner.level.snakes) {
    if (const Json* medic = snake.words.Find("medic")) boxes += medic->AsInt();
    if (snake.words.Find("sick")) ++patients;
  }
  if (boxes != patients) word.Fail(fmt::format("the medics have {} boxes for {} sick snakes", boxes, patients));
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "medic",
             .value = Value::Number(1, MedicSnakeComp::MaxMedkitAmount),
             .mechanic = MechanicType::MedicAndSickTovri,
             .check = checkMedkits,
             .add = [](GameObject& head, const Json& boxes,
                       LevelBuilder&) { AddKind<MedicSnakeComp>(head).medkitAmount = boxes.AsInt(); }},
            {.place = kSnake,
             .word = "sick",
             .mechanic = MechanicType::MedicAndSickTovri,
             .check = checkMedkits,
             .add = AddKind<SickSnakeComp>})

namespace {

// A copy, because other snakes may share the material; showHealing() later changes the alpha of
// the body's copy.
std::shared_ptr<Material> tinted(const Material& own, Color tint) {
  auto tinted = std::make_shared<Material>(own);
  tinted->tint = tint;
  return tinted;
}

// Has its own key in the lockers, so taking it off leaves the locks of other mechanics in place.
// makeSick() sets it and arrive() clears it.
void lockSick(Entity snake, bool lock) {
  SnakeInteractionComp& interaction = snake.GetComponent<SnakeInteractionComp>();
  interaction.SetBothEnterHoleLockers(LockConstants::SickSnakeKey, lock);
  interaction.inputLockers.Set(LockConstants::SickSnakeKey, lock);
}

// From 0 to 1. It begins at the head.
void showHealing(Entity snake, const SickSnakeComp& sick, float part) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  SnakeLook look{.head = sick.ownLook.head, .lids = sick.ownLook.lids, .cheeks = sick.ownLook.cheeks};
  // makeSick() fills in no tail, so `sickness` must already have one here.
  look.tail = MixedMaterial(*sick.sickness.tail, *sick.ownLook.tail, part);
  look.PutOn(snake);
  // The tinted body isn't mixed but fades out: with a tint alpha of 0.8 it has 0.4 at half time
  // and 0 at the end.
  sick.sickness.body->tint.a = sick.tint.a * (1 - part);
  // Legs come in pairs that share a position: 0 and 1 use the first, 2 and 3 the second. A pair
  // gets its own feet back once `part` has passed its position.
  for (std::size_t leg = 0; leg < model.snakeLegModels.size(); ++leg)
    if (part > model.snakeLegPositionsT[leg / 2])
      model.snakeLegModels[leg]->GetInChildren<MeshRenderer>(Inactive::Include)->material = sick.ownLook.feet;
}

}  // namespace

// The components come from the level on the heads. They have to be carried over first, since the
// queries below look for them beside SnakeComp.
void MedicSickSnakeSystem::Awake() {
  CarryToSnakes<MedicSnakeComp>(world());
  CarryToSnakes<SickSnakeComp>(world());
  Q().Include<SnakeComp>().For([this](Entity snake, MedicSnakeComp& medic) { fillBasket(snake, medic); });
  Q().Include<SnakeComp>().For([this](Entity snake, SickSnakeComp& sick) { makeSick(snake, sick); });
}

// Locks only the holes, not the input: a medic must be dragged to its patients. `places.at` throws
// if the basket has fewer placements than the medic has boxes.
void MedicSickSnakeSystem::fillBasket(Entity snake, MedicSnakeComp& medic) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  Clone(*medic.medicSnakeHatPrefab, {.parent = &model.headBoneTransform->transform});
  model.eyebrowModel->SetActive(true);
  medic.medkitBasketEntity = Instantiate(world(), *medic.medkitBasketEntityPrefab, {.parent = &GetTransform(snake)});
  const auto& places = medic.medkitBasketEntity.GetComponent<MedkitBasketComp>().medkitPlacements;
  for (int i = 0; i < medic.medkitAmount; ++i)
    medic.medkits.push_back(Clone(*medic.medkitPrefab, {.parent = &places.at(static_cast<std::size_t>(i))->transform}));
  snake.GetComponent<SnakeInteractionComp>().SetBothEnterHoleLockers(LockConstants::MedicSnakeKey, true);
}

void MedicSickSnakeSystem::makeSick(Entity snake, SickSnakeComp& sick) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  lockSick(snake, true);
  const auto wear = [&](const Ref<GameObject>& prefab) {
    return Ref<GameObject>(Clone(*prefab, {.parent = &model.headBoneTransform->transform}));
  };
  sick.thermometerGo = wear(sick.thermometerPrefab);
  sick.illnesParticleGo = wear(sick.illnesParticlePrefab);
  sick.toxicParticleGo = wear(sick.toxicParticlePrefab);
  model.headAnimator->Play("Base Layer.TovriSick", 0, 0);
  model.headAnimator->Advance(0.01f);
  // Taken before the sick look is put on, because the tinted copies are made from it and healing
  // ends by putting it back.
  sick.ownLook = SnakeLook::Of(snake);
  sick.sickness.body = tinted(*sick.ownLook.body, sick.tint);
  sick.sickness.feet = tinted(*sick.ownLook.feet, sick.tint);
  sick.sickness.cheeks = sick.ownLook.cheeks;
  sick.sickness.PutOn(snake);
}

// First sends new boxes, then moves on those under way. A patient's healing has two stages, told
// apart by whether its box still exists.
void MedicSickSnakeSystem::Update() {
  const GridComp& grid = GameGrid(world());
  // A served patient remains sick until its healing ends, so having the component isn't enough to
  // tell who still needs a box.
  const auto isPatient = [](Entity one, Vec2i) {
    return one.HasComponent<SickSnakeComp>() && !one.GetComponent<SickSnakeComp>().isServed;
  };
  // Looks only around the cells in `newGridPoints`, and not at all for a dirty or hidden medic.
  // The return ends the search for this medic alone; another can still serve in the same frame.
  Q().Exclude<DirtySnakeComp, HiddenSnakeComp>().For(
      [&](Entity entity, MedicSnakeComp& medic, const SnakeMovedOnGridThisFrameComp& moved) {
        for (const Vec2i cell : moved.newGridPoints)
          if (const Entity patient = FirstNeighbor(grid, cell, isPatient); patient.IsAlive())
            return serve(entity, medic, patient);  // one a frame
      });

  Q().For([this](Entity patient, const SickSnakeComp& sick, SickSnakeHealingComp& healing) {
    if (healing.medkit) {
      // Read anew in each frame, so the arc ends at the head even if the patient moves meanwhile.
      const Vec3 head = patient.GetComponent<SnakeModelComp>().snakeHeadModel->transform.Position();
      healing.medkitTimer.Update(Time::Delta());
      healing.medkit->transform.SetPosition(
          OnArc(healing.medkitStartPosition, head, 2, healing.medkitTimer.NormalizedTime()));
      // arrive() destroys the box, so from the next frame on the test above fails and the 0.75
      // seconds of healing begin.
      if (healing.medkitTimer.Done()) arrive(patient, sick, healing);
      return;
    }
    healing.healingTimer.Update(Time::Delta());
    showHealing(patient, sick, healing.healingTimer.NormalizedTime());
    if (!healing.healingTimer.Done()) return;
    // Before the removal, because `sick` refers to the component that goes. It replaces the mixed
    // tail and the faded body with the snake's own materials.
    sick.ownLook.PutOn(patient);
    patient.RemoveComponent<SickSnakeComp>();
    patient.RemoveComponent<SickSnakeHealingComp>();
  });
}

// Needs at least one box in the basket. That holds because the medic loses its component along
// with the last one.
void MedicSickSnakeSystem::serve(Entity entity, MedicSnakeComp& medic, Entity patient) {
  constexpr float kSpeed = 5;
  const SnakeModelComp& model = patient.GetComponent<SnakeModelComp>();
  model.headAnimator->CrossFadeOnce(StateHash("Base Layer.SnakeMouthOpen"), 0.2f);
  model.headAnimator->Advance(0.01f);
  const Ref<GameObject> medkit = medic.medkits.back();
  medic.medkits.pop_back();
  // Off the basket, which may break away below and mustn't take the box along.
  medkit->transform.SetParent(nullptr);
  const Vec3 from = medkit->transform.Position();
  // Set at once, so that the next medic in the same pass of Update() finds this patient taken.
  patient.GetComponent<SickSnakeComp>().isServed = true;
  // The flight time follows from the distance at a fixed speed: 2.5 units at 5 a second take half
  // a second.
  patient.AddComponent(SickSnakeHealingComp{
      medkit, from, Timer(glm::distance(from, model.snakeHeadModel->transform.Position()) / kSpeed)});
  if (!medic.medkits.empty()) return;
  BoardObject::BreakAway(medic.medkitBasketEntity, 0.1f);
  entity.GetComponent<SnakeInteractionComp>().SetBothEnterHoleLockers(LockConstants::MedicSnakeKey, false);
  // Comes last, since `medic` refers to this component. Without it Render() also stops moving the
  // basket.
  entity.RemoveComponent<MedicSnakeComp>();
}

void MedicSickSnakeSystem::arrive(Entity patient, const SickSnakeComp& sick, const SickSnakeHealingComp& healing) {
  // Must come before `isFree` is read, or the sickness itself would count as a lock. The snake can
  // be taken from here on, while its colours are still coming back.
  lockSick(patient, false);
  Animator& head = *patient.GetComponent<SnakeModelComp>().headAnimator;
  const bool isFree = patient.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen();
  const int mouth = ConnectedSnakesUtils::MouthThatHolds(patient);
  // A mouth that holds another snake's tail goes on holding it. Otherwise the eyes open only if no
  // other lock is left, such as one that waits for a key.
  head.CrossFadeOnce(mouth    ? mouth
                     : isFree ? StateHash("Base Layer.SnakeIdle1")
                              : StateHash("Base Layer.TovriClosedEyes"),
                     0.2f);
  head.Advance(0.01f);
  sick.illnesParticleGo->Destroy();
  sick.toxicParticleGo->Destroy();
  ShrinkAway(BindToEntity(*sick.thermometerGo, world()), 0.1f);
  healing.medkit->Destroy();
  InstantiateSound(world(), *sick.healingSoundPrefab);
}

// Besides the shaken head of everyone who can't be taken.
void MedicSickSnakeSystem::SnakeCantTakeInputFeedbackUpdate() {
  Q().Include<SickSnakeComp, SnakeCantTakeInputEventComp>().For([](Entity snake) {
    // Ends a running tween first, so that repeated touches don't start a swing from a half-turned
    // pose.
    ForceCompleteTween(snake);
    Tween(snake).Swing(0.25f, AngleAxis(2, kUp), 3);
  });
}

void MedicSickSnakeSystem::HeadTargetUpdate() {
  Q().For([](const SickSnakeHealingComp& healing, SnakeModelComp& model) {
    // Only while the box is in the air; after that the target is left to others.
    if (healing.medkit) model.headLookTarget = healing.medkit->transform.Position();
  });
}

void MedicSickSnakeSystem::Render() {
  Q().For([](const MedicSnakeComp& medic, const SnakeModelComp& model) {
    Ride(GetTransform(medic.medkitBasketEntity), model, {.fromHead = 1.15f, .facesTail = 1});
  });
}

}  // namespace Game
