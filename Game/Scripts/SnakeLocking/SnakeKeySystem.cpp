/*
 * Lets a key ride on its snake and, when that snake enters a hole, sends it flying to the lock of
 * its type, where it turns and vanishes. The snake holds the key through KeyHolderSnakeComp until
 * comeLoose puts KeyMoveToLockComp on the key, and Update then takes it through flight and turn.
 * Locks count SnakeKeyComp, so removing it at the end is what tells them that the key was used.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(SnakeKeySystem, OnEnteringHoleEvent, Render)

namespace {

constexpr float kFlightHeight = 5, kFlightSpeed = 20, kTurnSeconds = 0.15f;

// The last one of its type.
Entity lockOf(World& world, std::string_view type) {
  Entity found = Entity::Null;
  world.Q().For([&](Entity entity, const SnakeLockComp& lock) {
    if (lock.type == type) found = entity;
  });
  return found;
}

}  // namespace

void SnakeKeySystem::Awake() {
  CarryToSnakes<KeyHolderSnakeComp>(world());
  // The parts of the level file keep the kind as well; SnakeComp picks out the snakes, so each
  // gets one key.
  Q().Include<SnakeComp>().For(
      [this](KeyHolderSnakeComp& holder) { holder.keyEntity = Instantiate(world(), *holder.lockKeyPrefabEntity); });
}

void SnakeKeySystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([this](Entity snake, const KeyHolderSnakeComp& holder) {
    comeLoose(holder.keyEntity);
    // Without this, Render would go on placing the key on the snake while it flies.
    snake.RemoveComponent<KeyHolderSnakeComp>();
  });
}

void SnakeKeySystem::comeLoose(Entity entity) {
  const SnakeKeyComp& key = entity.GetComponent<SnakeKeyComp>();
  Transform& place = GetTransform(entity);
  key.ropeModelGo->SetActive(false);
  // The entity moves to where the key is drawn before the offsets below are cleared; the other way
  // round the key's place would be lost.
  place.SetPosition(key.keyModelGo->transform.Position());
  key.keyModelGo->transform.SetLocalPosition(Vec3(0));
  key.keyModelParentGo->transform.SetLocalPosition(Vec3(0));
  key.trailRenderer->SetEnabled(true);

  // Needs a lock of this type. It is still there, since a lock opens only when no key of its type
  // is left.
  const Transform& target = lockOf(world(), key.type).GetComponent<SnakeLockComp>().keyTargetPosRot->transform;
  KeyMoveToLockComp flight{.initialPos = place.Position(),
                           .targetPos = target.Position(),
                           .initialRot = place.Rotation(),
                           .targetRot = target.Rotation()};
  // The speed is the same for near and far locks: an arc of length 10 takes half a second.
  flight.timer.Restart(ArcLength(flight.initialPos, flight.targetPos, kFlightHeight) / kFlightSpeed);
  entity.AddComponent(flight);
}

void SnakeKeySystem::Update() {
  Q().For([this](Entity entity, const SnakeKeyComp& key, KeyMoveToLockComp& move, const TransformComp& place) {
    const bool isDone = move.timer.Update(Time::Delta());
    const float part = move.timer.NormalizedTime();
    place.transform->SetRotation(Slerp(move.initialRot, move.targetRot, part));
    if (move.state == KeyMoveToLockComp::State::MoveToLock) {
      place.transform->SetPosition(OnArc(move.initialPos, move.targetPos, kFlightHeight, part));
      if (!isDone) return;
      move.state = KeyMoveToLockComp::State::RotateKey;
      // The turn uses the same timer and the same pair of rotations, starting from where the
      // flight ended.
      move.initialRot = place.transform->Rotation();
      move.targetRot = move.initialRot * AngleAxis(180, kForward);
      move.timer.Restart(kTurnSeconds);
      key.trailRenderer->SetEnabled(false);
      InstantiateSound(world(), *key.keyInteractionSoundEntityPrefab);
    } else if (isDone) {
      entity.RemoveComponent<KeyMoveToLockComp>();
      // Only now does the lock see one key less, after the turn and not on arrival.
      entity.RemoveComponent<SnakeKeyComp>();
      ShrinkAway(entity, 0.1f);
    }
  });
}

void SnakeKeySystem::Render() {
  Q().For([](const KeyHolderSnakeComp& holder, const SnakeModelComp& model) {
    // The underside of the body is at -1, so the key hangs half a radius below it.
    Ride(GetTransform(holder.keyEntity), model, {.fromHead = 0.5f, .lift = -1.5f, .facesTail = -1});
  });
}

}  // namespace Game
