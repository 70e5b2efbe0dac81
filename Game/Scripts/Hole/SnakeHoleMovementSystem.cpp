/*
 * Slides each snake that carries SnakeMoveToHoleComp along its path into a hole and destroys it
 * once its whole body has sunk. Update takes off the entering events, then calls slide for the
 * snakes that no longer wait. Within slide, start runs on the first frame, complete once when the
 * trailing end is under the ground, and soundDepth counts the sunk cells. The progress lives in
 * the move component, where init, done and lastYPos carry it from frame to frame.
 */
#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"
#include "app/CrashReport.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Haptics.h"
#include "engine/ParticleSystem.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(SnakeHoleMovementSystem, Update)

namespace {

void pulseRim(const HoleComp& hole) {
  const Entity rim = EntityOf(hole.holeBoundMeshRenderer->Owner());
  ForceCompleteTween(rim);
  Tween(rim).ScaleTo(0.1f, Vec3(1.12f), Easing::SmoothStop2).ScaleTo(0.15f, Vec3(1), Easing::SmoothStart2Stop2);
}

// Each scale is a factor of holeDarkInitScale, not of the present scale, so repeated pulses don't
// add up. The last factor is the size that stays.
void pulseDisc(const HoleComp& hole, std::initializer_list<float> scales) {
  if (!hole.holeDarkGOEntity.IsAlive()) return;
  ForceCompleteTween(hole.holeDarkGOEntity);
  TweenRunner tween = Tween(hole.holeDarkGOEntity);
  for (float scale : scales) tween.ScaleTo(0.1f, hole.holeDarkInitScale * scale);
}

void spray(World& world, const Ref<GameObject>& prefab, Vec3 position, Quat rotation, Color color) {
  if (prefab)
    SetStartColor(GetGameObject(Instantiate(world, *prefab, {.position = position, .rotation = rotation})), color);
}

}  // namespace

void SnakeHoleMovementSystem::Update() {
  // The event also leaves snakes that still have WaitMoveToHoleComp, so whoever reacts to it has
  // to run before this line does.
  Q().Include<SnakeEnteringHoleEventComp>().RemoveComponentAll<SnakeEnteringHoleEventComp>();
  Q().Exclude<WaitMoveToHoleComp>().For([this](Entity entity, SnakeComp& snake, SnakeInteractionComp& interaction,
                                               SnakeMoveToHoleComp& move) { slide(entity, snake, interaction, move); });
}

void SnakeHoleMovementSystem::slide(Entity entity, SnakeComp& snake, SnakeInteractionComp& interaction,
                                    SnakeMoveToHoleComp& move) {
  // This has to come first: start sets the speed and the lastYPos that the steps below read.
  if (!std::exchange(move.init, true)) start(snake, interaction, move);

  const float cellHeight = GameGrid(world()).description.cellSize.y;
  // These are the points as the last frame left them, already turned round for a snake that goes
  // in tail first. That is why its trailing end is the front.
  const Vec3 trailingEnd = move.enterWithTail ? snake.pointsWorld.front() : snake.pointsWorld.back();
  if (trailingEnd.y < -0.1f && !move.done) complete(move);
  // lastYPos falls by one cell height per sunk cell. With three cells of height 1 and a start at 0
  // the limit is -2.9, so the step from -2 to -3 ends the snake. The 0.1 keeps a small rounding
  // error from holding it back.
  if (move.done && move.lastYPos < 0.1f - cellHeight * static_cast<float>(snake.pointsGrid.size())) {
    entity.Destroy();
    return;
  }

  PathMath::Walk(move.movementPath, move.pathWalker, move.movementSpeed * Time::Delta());
  SnakeUtils::LayAlong(move.movementPath, move.pathWalker, snake.snakeWorldPointsCount,
                       GameSettings::Get().snakePointSampleDistance, SnakeUtils::Direction::Back, snake.pointsWorld);
  // Here the front is still the end that goes in first, whichever end that is. After the reversal
  // below it would be the trailing one.
  soundDepth(move, snake.pointsWorld.front().y, cellHeight);
  if (move.enterWithTail) std::reverse(snake.pointsWorld.begin(), snake.pointsWorld.end());

  // Drawn exactly only after a moment: a body caught in the middle of a drag would leap onto its way.
  constexpr float kSecondsToCatchUp = 0.15f;
  // The part grows by the frame's share of 0.15 seconds and stops at 1, from where on the drawn
  // points are exactly the laid ones.
  move.drawnPart = std::min(move.drawnPart + Time::Delta() / kSecondsToCatchUp, 1.0f);
  for (std::size_t i = 0; i < snake.pointsWorld.size(); ++i) {
    Vec3& drawn = snake.interpolatedPointsWorld[i];
    drawn = Lerp(drawn, snake.pointsWorld[i], move.drawnPart);
  }
}

void SnakeHoleMovementSystem::start(const SnakeComp& snake, SnakeInteractionComp& interaction,
                                    SnakeMoveToHoleComp& move) {
  HoleComp& hole = move.holeEntity.GetComponent<HoleComp>();
  ++hole.enteredSnakeCount;
  if (move.holeEntity.HasComponent<SingleEntryHoleComp>())
    move.holeEntity.GetComponent<SingleEntryHoleComp>().holeAnimator->SetEnabled(false);
  // The disc swells to 1.65 times its size, falls to 1.35 and stays at 1.5 while the snake goes
  // in. The pulse in complete brings it back to 1.
  pulseDisc(hole, {1.5f * 1.1f, 1.5f * 0.9f, 1.5f});
  pulseRim(hole);
  move.movementSpeed = GameSettings::Get().snakeMoveHoleSpeed;
  move.lastYPos = snake.pointsWorld.front().y;
  // Prefab, colour and place are kept in the move, because soundDepth goes on spraying after
  // complete has marked a single-entry hole with DestroyHoleComp.
  move.particlePrefab = hole.holeEffectLoopPrefabEntity;
  move.particleColor = hole.effectColor;
  move.particlePos = GetTransform(move.holeEntity).Position() + kUp * 0.1f;
  interaction.inputLockers.Set(LockConstants::SnakeMoveToHoleKey, true);
  SDK::CrashReportUtils::SnakeEntersHole(GameGrid(world()).WorldPosToGridPos(move.particlePos));
}

void SnakeHoleMovementSystem::complete(SnakeMoveToHoleComp& move) {
  move.done = true;
  ++GetInjection<LevelState>()->completedSnakeCount;
  KeyLocks& lockers = move.holeEntity.GetComponent<HoleInteractionComp>().holeLockers;
  // This test has to stand before the next one: a two-sided hole has a SingleEntryHoleComp as well
  // and would be destroyed after its first snake.
  if (move.holeEntity.HasComponent<TwoSidedHoleComp>()) {
    lockers.Set(LockConstants::SnakeEnterHoleKey, false);  // the other side still waits for its snake
    move.holeEntity.GetComponent<SingleEntryHoleComp>().holeAnimator->SetEnabled(true);
    move.holeEntity.AddComponent(TwoSidedHoleEnteringFinishedComp{move.enterDirection});
  } else if (move.holeEntity.HasComponent<SingleEntryHoleComp>()) {
    lockers.Set(LockConstants::HoleDestroying, true);
    move.holeEntity.AddComponent<DestroyHoleComp>();
  } else {
    lockers.Set(LockConstants::SnakeEnterHoleKey, false);  // the next one may come
  }
  const HoleComp& hole = move.holeEntity.GetComponent<HoleComp>();
  spray(world(), hole.holeEffectPrefabEntity, move.particlePos, AngleAxis(-90, kRight), hole.effectColor);
  pulseDisc(hole, {0.8f, 1.1f, 1});
}

// Another sound for every cell that the snake sinks, each a little higher.
void SnakeHoleMovementSystem::soundDepth(SnakeMoveToHoleComp& move, float height, float cellHeight) {
  const float drop = move.lastYPos - height;
  // The first sound needs a drop of only 0.1, the later ones a full cell. From 0 with cells of
  // height 1 they come just below -0.1, -1, -2 and so on, at most one a frame.
  if (drop <= (move.firstSoundPlayed ? cellHeight : 0.1f)) return;
  if (const GameObject* sound = GetInjection<PrefabReferences>()->snakeEnterHoleSoundEntityPrefab.Get())
    InstantiateSound(world(), *sound, move.lastSoundPitch);
  move.lastSoundPitch = std::min(move.lastSoundPitch + 0.1f, 2.0f);
  Haptics::Play(Pulse::Light);
  // The first sound leaves lastYPos alone. Later ones lower it by exactly one cell instead of
  // setting it to the height, so no overshoot is lost and slide can count cells by it.
  if (std::exchange(move.firstSoundPlayed, true)) move.lastYPos -= cellHeight;
  spray(world(), move.particlePrefab, move.particlePos, kNoRotation, move.particleColor);
}

}  // namespace Game
