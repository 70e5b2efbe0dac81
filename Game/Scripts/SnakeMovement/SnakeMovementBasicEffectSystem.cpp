#include "Game/Scripts/SnakeMovement/SnakeMovementBasicEffectSystem.h"

#include <algorithm>
#include <utility>

#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/HiddenSnake/HiddenSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Look/SnakeFace.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"
#include "engine/Haptics.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(SnakeInHandComp)
SYSTEM_PHASES(SnakeMovementBasicEffectSystem, Update)

namespace {

// The finger that holds it, until that is lifted.
const DragBody* heldBody(Entity snake) {
  if (!snake.HasComponent<SnakeWalkerFollowerComp>()) return nullptr;
  const Entity walker = snake.GetComponent<SnakeWalkerFollowerComp>().snakeWalkerEntity;
  if (!walker.IsAlive() || walker.GetComponent<SnakeWalkerComp>().body.inputDone) return nullptr;
  return &walker.GetComponent<SnakeWalkerComp>().body;
}

}  // namespace

void SnakeMovementBasicEffectSystem::Update() {
  const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
  const auto feelStep = [&](const SnakeMovedOnGridThisFrameComp& moved) {
    if (!moved.HasEnteredCell()) return;
    Haptics::Play(Pulse::Light);
    play(prefabs.snakeMovementSoundEntityPrefab);
  };
  Q().For([&](const SnakeMovedOnGridThisFrameComp& snake) { feelStep(snake); });
  Q().For([&](const RopeMovedOnGridThisFrameComp& rope) { feelStep(rope); });
  Q().Include<SnakeMovementStartedThisFrameComp, SnakeModelComp>().For([&](Entity snake) {
    snake.AddComponent<SnakeInHandComp>();
    play(prefabs.snakeGrabSoundEntityPrefab);
  });
  const auto shakeHead = [&](const SnakeModelComp& model) {
    model.snakeHeadModel->Get<SnakeFace>()->ShakeHead();
    play(prefabs.snakeBlockedSoundEntityPrefab);
  };
  Q().Include<SnakeCantTakeInputEventComp>().For(
      [&](const SnakeInteractionComp& interaction, const SnakeModelComp& model) {
        if (interaction.refusalLockers.IsOpen()) shakeHead(model);
      });
  // Holes refuse it as long as it is held there: one answer is enough. A hidden one's would tell its colour.
  Q().Include<SnakeCouldNotEnterHoleEventComp>().Exclude<HiddenSnakeComp>().For(
      [&](Entity snake, const SnakeMovedOnGridThisFrameComp& moved, const SnakeModelComp& model) {
        if (moved.HasEnteredCell() || snake.HasComponent<SnakeMovementStartedThisFrameComp>()) shakeHead(model);
      });
  Q().For([&](Entity snake, SnakeInHandComp& hand, const SnakeModelComp& model) { settle(snake, hand, model); });
}

void SnakeMovementBasicEffectSystem::play(const Ref<GameObject>& sound) {
  if (sound) InstantiateSound(world(), *sound);
}

// The head swells a little and its eyes follow the finger. Let go, it is squashed and swings back.
void SnakeMovementBasicEffectSystem::settle(Entity snake, SnakeInHandComp& hand, const SnakeModelComp& model) {
  constexpr float kHeldScale = 1.08f, kNear = 0.7f, kLongestStep = 1 / 60.0f;
  const DragBody* held = heldBody(snake);
  Transform& head = model.snakeHeadModel->transform;
  SnakeFace& face = *model.snakeHeadModel->Get<SnakeFace>();
  if (held) {
    if (!gazeTarget) gazeTarget = GameObject::Create("Finger");
    gazeTarget->transform.SetPosition(held->target);
    const bool isAway = glm::distance(held->target, head.Position()) > kNear;  // not at what lies on its nose
    face.gazeTarget = isAway ? gazeTarget : Ref<GameObject>();
  } else if (std::exchange(hand.isHeld, false)) {
    face.gazeTarget = {};
    hand.headScale.velocity += Vec3(1.2f, -4, 1.2f);
    if (!snake.HasComponent<SnakeMoveToHoleComp>())
      play(GetInjection<PrefabReferences>()->snakeReleaseSoundEntityPrefab);
  }
  // In short steps: in a single one of a long frame the squash would turn the head inside out.
  for (float left = Time::Delta(); left > 0; left -= kLongestStep)
    hand.headScale.Update(Vec3(held ? kHeldScale : 1), Vec3(0), 5, held ? 1 : 0.5f, std::min(left, kLongestStep));
  const bool isAtRest =
      !held && glm::distance(hand.headScale.position, Vec3(1)) < 0.002f && glm::length(hand.headScale.velocity) < 0.02f;
  head.SetLocalScale(isAtRest ? Vec3(1) : hand.headScale.position);
  if (isAtRest) snake.RemoveComponent<SnakeInHandComp>();
}

}  // namespace Game
