/*
 * Lets a snake carry a clock whose seconds are added to the level's time when it gets home. Awake
 * creates the clock and Render keeps it on the snake. On entering a hole the clock is cut loose
 * and flies to the timer on the screen, while Update turns it to the camera. The time is added
 * only at the end of that flight, and until then the level state counts the clock as being
 * collected.
 */
#include <fmt/format.h>

#include "Game/Scripts/BonusTimeSnake/BonusTimeSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/graphics/Camera.h"

namespace Game {

VES_COMPONENTS(BonusTimeSnakeComp, BonusTimerModelComp, BonusTimeCollectingComp)
SYSTEM_PHASES(BonusTimeSnakeSystem, Awake, OnEnteringHoleEvent, Update, Render)

LEVEL_WORDS({.place = kSnake,
             .word = "bonus",
             .value = Value::Seconds,
             .mechanic = MechanicType::TimeBonus,
             .add = [](GameObject& head, const Json& seconds, LevelBuilder&) {
               AddKind<BonusTimeSnakeComp>(head).extraTime = static_cast<float>(seconds.AsInt());
             }})

void BonusTimeSnakeSystem::Awake() {
  CarryToSnakes<BonusTimeSnakeComp>(world());
  Q().Include<SnakeComp>().For([this](BonusTimeSnakeComp& bonus) {
    bonus.bonusTimerModelEntity = Instantiate(world(), *bonus.timerModelPrefab);
    bonus.bonusTimerModelEntity.GetComponent<BonusTimerModelComp>().counterText->text =
        fmt::format("+{}", bonus.extraTime);
  });
}

void BonusTimeSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([this](Entity snake, const BonusTimeSnakeComp& bonus) {
    sendToTimer(bonus.bonusTimerModelEntity, bonus.extraTime);
    // Ends Render's hold on the clock, which would otherwise pull it back to the snake during its
    // flight.
    snake.RemoveComponent<BonusTimeSnakeComp>();
  });
}

void BonusTimeSnakeSystem::sendToTimer(Entity clock, float extraTime) {
  const BonusTimerModelComp& model = clock.GetComponent<BonusTimerModelComp>();
  model.ropeModelGo->SetActive(false);
  // Paired with the decrease in the callback below: each clock sent off raises the count once and
  // lowers it once.
  GetInjection<LevelState>()->IncreaseCollectingTime();  // the level waits for it
  clock.AddComponent<BonusTimeCollectingComp>();

  RectTransform& timer = *Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>().timerRectTransform;
  const float distanceToCamera = Camera::Main()->transform().Position().y;
  TweenRunner tween = Tween(clock);
  // Swells to 1.7, falls back to 1.3 and settles at 1.5, in steps of 0.1 s.
  for (const float scale : {1.7f, 1.3f, 1.5f}) tween.ScaleTo(0.1f, Vec3(scale));
  // The callback runs when the snake's component is long gone, so it holds its own copies of the
  // seconds and of the sound's reference.
  tween.And()
      .MoveToUI(0.85f, timer, distanceToCamera, 5)
      .Callback([clock, extraTime, sound = model.bonusTimerSoundEntityPrefab] {
        World& world = clock.world();
        InstantiateSound(world, *sound);
        world.GetInjection<LevelState>()->DecreaseCollectingTime();
        LevelTimerSystem::AddBonusTime(world, extraTime);
        clock.Destroy();
      });
}

// In the air it looks at the player.
void BonusTimeSnakeSystem::Update() {
  Q().Include<BonusTimeCollectingComp>().For([](const TransformComp& clock) {
    const Vec3 towardsCamera = Camera::Main()->transform().Position() - clock.transform->Position();
    // The clock's upper side is to face the camera. Its forward direction is therefore the world's
    // up, less the part that lies along the line of sight, which keeps it upright on the screen.
    const Vec3 right = Normalized(glm::cross(kUp, towardsCamera));
    clock.transform->SetRotation(LookRotation(Normalized(glm::cross(towardsCamera, right)), towardsCamera));
  });
}

void BonusTimeSnakeSystem::Render() {
  Q().For([](const BonusTimeSnakeComp& bonus, const SnakeModelComp& model) {
    Ride(GetTransform(bonus.bonusTimerModelEntity), model, {.fromHead = 0.5f, .lift = -1, .facesTail = 1});
  });
}

}  // namespace Game
