/*
 * Turns a collected time booster into bonus seconds for the level. Update starts a sound and a
 * flight to the level timer, and the time is added only when the flight ends, in the callback that
 * also destroys the booster. The timer therefore doesn't jump before the clock has arrived.
 */
#include "Game/Scripts/BonusTimeSnake/BonusTimeSnake.h"
#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "app/CrashReport.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"

namespace Game {

VES_COMPONENTS(TimeBoosterComp)
SYSTEM_PHASES(TimeBoosterSystem, Update)

namespace {

void flyToTimer(Entity booster, RectTransform& timer) {
  constexpr float kDistanceToCamera = 5, kBend = 1;
  Tween(booster)
      .ScaleTo(0.1f, Vec3(1.7f))
      .ScaleTo(0.1f, Vec3(1.3f))
      .ScaleTo(0.1f, Vec3(1.5f))
      .And()
      .Wait(0.2f)
      .MoveToUI(0.85f, timer, kDistanceToCamera, kBend)
      .Callback([booster] {
        const int seconds = BoosterSettings::Get().timeBoosterDurationInSeconds;
        LevelTimerSystem::AddBonusTime(booster.world(), static_cast<float>(seconds));
        booster.Destroy();
      });
}

}  // namespace

void TimeBoosterSystem::Update() {
  Q().Include<CollectBoosterComp>().For([this](Entity entity, TimeBoosterComp& booster) {
    // Sets the flag and returns its old value, so the flight starts once although the query finds
    // the booster again until it lands.
    if (std::exchange(booster.init, true)) return;
    SDK::CrashReportUtils::BonusTimeUsed();
    entity.AddComponent<BonusTimeCollectingComp>();
    InstantiateSound(world(), *booster.flySoundEntityPrefab);
    flyToTimer(entity, *Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>().timerRectTransform);
  });
}

}  // namespace Game
