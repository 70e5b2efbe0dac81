/*
 * Gives a snake a stick in place of its tail, bars that end from holes and shows when a hole
 * refuses it. Awake sets the lock and clones the stick, and Render lays it along the end of the
 * drawn body. The feedback phase swings and reddens it on a refusal by this lock alone, and Update
 * breaks it once the snake slides down a hole. Update and Render both test the stick's reference
 * first, because the snake goes on without it after the break.
 */
#include "Game/Scripts/HeadOnlySnake/HeadOnlySnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(HeadOnlySnakeComp, StickWarningComp)
SYSTEM_PHASES(HeadOnlySnakeSystem, Awake, Update, SnakeCouldNotEnterHoleFeedbackUpdate, Render)

LEVEL_WORDS(
    {.place = kSnake, .word = "headOnly", .mechanic = MechanicType::TailStick, .add = AddKind<HeadOnlySnakeComp>})

namespace {

constexpr float kWarningSeconds = 0.25f;

// Its snake slides down, and the stick has come to the hole's rim.
bool canStickBreak(Entity snake, const HeadOnlySnakeComp& headOnly, Vec3& holePosition) {
  // The hole's position is filled in when the snake is sliding and left unset otherwise, so
  // callers may read it after a true result alone.
  if (!headOnly.stickTailModelGo || !snake.HasComponent<SnakeMoveToHoleComp>()) return false;
  holePosition = GetTransform(snake.GetComponent<SnakeMoveToHoleComp>().holeEntity).Position();
  // With the hole at height 0, a stick at -0.05 stays whole and one at -0.15 breaks. Render hangs
  // the stick 0.25 below the drawn line, and that offset counts here.
  return holePosition.y - headOnly.stickTailModelGo->transform.Position().y > 0.1f;
}

}  // namespace

void HeadOnlySnakeSystem::Awake() {
  // Has to come before the query, which looks for the component on the snakes themselves.
  CarryToSnakes<HeadOnlySnakeComp>(world());
  Q().For([this](Entity snake, HeadOnlySnakeComp& headOnly, SnakeInteractionComp& interaction, SnakeModelComp& model) {
    // Nothing in this system takes this lock off again. The head's lockers are left alone, so the
    // snake can still go home head first.
    interaction.tailEnterHoleLockers.Set(LockConstants::HeadOnlySnakeKey, true);
    model.snakeModelActiveness.tailInActivators.Set(LockConstants::HeadOnlySnakeKey, true);
    headOnly.stickTailModelGo = Clone(*headOnly.tailStickModelPrefab, {.parent = &GetTransform(snake)});
    // The swinging part is bound apart from the whole stick: Render sets the pose of the whole in
    // each frame, while the tween turns this child in local space, so neither overwrites the
    // other.
    headOnly.stickTailModelEntity = BindToEntity(*headOnly.stickTailModelGo->FindChild("Swing"), world());
  });
}

void HeadOnlySnakeSystem::Update() {
  Q().For([this](Entity snake, const HeadOnlySnakeComp& headOnly) {
    Vec3 holePosition;
    if (!canStickBreak(snake, headOnly, holePosition)) return;
    Instantiate(world(), *headOnly.stickParticlePrefab,
                {.position = holePosition + kUp * 0.1f, .rotation = kNoRotation});
    InstantiateSound(world(), *headOnly.stickBreakSoundEntityPrefab);
    // With the stick gone canStickBreak returns false, so the particles and the sound come once.
    headOnly.stickTailModelGo->Destroy();
  });
}

void HeadOnlySnakeSystem::SnakeCouldNotEnterHoleFeedbackUpdate() {
  Q().Include<SnakeCouldNotEnterHoleEventComp>().For(
      [](Entity snake, const HeadOnlySnakeComp& headOnly, const SnakeInteractionComp& interaction) {
        // Something else may be the reason.
        if (interaction.tailEnterHoleLockers.Keys().size() > 1 || !interaction.headEnterHoleLockers.IsOpen()) return;
        // A refusal that repeats while the snake is held at the hole doesn't start a second swing
        // on top of the first.
        if (!HasTween(headOnly.stickTailModelEntity))
          Tween(headOnly.stickTailModelEntity, Space::Local).Swing(kWarningSeconds, AngleAxis(20, kUp), 3);
        // A flash under way is restarted with the state it has, not replaced by a blank one.
        StickWarningComp warning;
        if (snake.HasComponent<StickWarningComp>()) warning = snake.GetComponent<StickWarningComp>();
        warning.flash.Start({headOnly.stickTailModelGo.Get()}, kWarningSeconds);
        snake.AddComponent(std::move(warning));
      });
  Q().For([](Entity snake, StickWarningComp& warning) {
    if (warning.flash.Update(Time::Delta())) snake.RemoveComponent<StickWarningComp>();
  });
}

void HeadOnlySnakeSystem::Render() {
  constexpr float kFromTail = 0.1f;
  Q().For([](const HeadOnlySnakeComp& headOnly, const SnakeModelComp& model) {
    if (!headOnly.stickTailModelGo) return;
    const std::vector<Vec3>& line = model.renderPointsWorld;
    // On a straight body that ends at x = 3 the stick sits at x = 2.9 and looks towards x = 3. The
    // position and the cell index are taken before the second walk, which moves the same walker on
    // to find the direction.
    PathWalker walker = PathMath::GetEndWalker(line);
    PathMath::WalkBack(line, walker, kFromTail);
    const Vec3 position = walker.currentPosition;
    ShowWorn(*headOnly.stickTailModelGo, model, CellsTo(walker.currentIdx));
    PathMath::Walk(line, walker, 0.1f);
    headOnly.stickTailModelGo->transform.SetPose(position - kUp * 0.25f,
                                                 LookRotation(walker.currentPosition - position));
  });
}

}  // namespace Game
