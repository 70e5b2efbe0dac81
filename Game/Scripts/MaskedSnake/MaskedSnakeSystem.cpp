/*
 * Runs a masked snake from disguise to reveal. At the start it puts the disguise on and hangs a
 * mask on the head; when the snake enters its hole the mask flies off and the snake waits while
 * its own colour comes through. Two short-lived components carry on from there, one on the snake
 * until the change is done, one on the mask until it shrinks away.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MaskedSnake/MaskedSnake.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(MaskedSnakeComp, MaskedSnakeEffectComp, MaskRevealEffectComp)
SYSTEM_PHASES(MaskedSnakeSystem, Awake, OnEnteringHoleEvent, Update)

LEVEL_WORDS({.place = kSnake, .word = "masked", .mechanic = MechanicType::MaskedTovri, .add = AddKind<MaskedSnakeComp>})

namespace {

constexpr float kThrowSpeed = 10;
constexpr Vec3 kFall{0, -29.81f, 0};  // heavier than felt, or it would hang in the air

}  // namespace

void MaskedSnakeSystem::Awake() {
  CarryToSnakes<MaskedSnakeComp>(world());
  Q().For([](Entity snake, MaskedSnakeComp& masked, const SnakeModelComp& model) {
    // Read before the disguise goes on, or the snake's own look would be lost.
    masked.ownLook = SnakeLook::Of(snake);
    masked.disguise.PutOn(snake);
    masked.maskGo = Clone(*masked.maskModelPrefab, {.parent = &model.headBoneTransform->transform});  // turns with it
  });
}

void MaskedSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([this](Entity snake, const MaskedSnakeComp& masked) {
    throwOff(masked);
    InstantiateSound(world(), *masked.hiddenSnakeRevealSoundEntityPrefab);
    snake.AddComponent(MaskedSnakeEffectComp{{masked.disguise, masked.ownLook}});
    // Holds the snake back from the hole until Update takes it away with the finished reveal.
    snake.AddComponent<WaitMoveToHoleComp>();
    snake.RemoveComponent<MaskedSnakeComp>();
  });
}

void MaskedSnakeSystem::throwOff(const MaskedSnakeComp& masked) {
  GameObject& mask = *masked.maskGo;
  mask.transform.SetParent(nullptr);
  Instantiate(world(), *masked.maskOffEffectPrefab, {.position = mask.transform.Position(), .rotation = kNoRotation});
  const Vec2 side = Random::InsideUnitCircle();
  // The side part is at most 1 against 10 upwards, so the mask flies within about 6 degrees of
  // straight up, at speed 10 whatever was drawn.
  BindToEntity(mask, world()).AddComponent(MaskRevealEffectComp{Normalized(Vec3(side.x, 10, side.y)) * kThrowSpeed});
}

void MaskedSnakeSystem::Update() {
  Q().For([](Entity snake, MaskedSnakeEffectComp& effect) {
    if (!effect.reveal.Update(snake, Time::Delta())) return;
    snake.RemoveComponent<MaskedSnakeEffectComp>();
    snake.RemoveComponent<WaitMoveToHoleComp>();
  });
  Q().For([](Entity mask, MaskRevealEffectComp& effect, const TransformComp& place) {
    effect.velocity += kFall * Time::Delta();
    place.transform->SetPosition(place.transform->Position() + effect.velocity * Time::Delta());
    if (!effect.timer.Update(Time::Delta())) return;
    mask.RemoveComponent<MaskRevealEffectComp>();
    ShrinkAway(mask, 0.1f);
  });
}

}  // namespace Game
