/*
 * Fills a ring as snakes reach their holes and pays extra level time when it is full. The ring's
 * value rises at once in OnEnteringHoleEvent, while its picture waits in Update until the wool
 * sent from the holes has arrived. Once the picture has caught up with a full ring, pay sends the
 * seconds to the level clock, and LateUpdate keeps a trail beneath them. Between filling and
 * arrival the level is held in its collecting state, so the increase and the decrease of that
 * state must stay paired.
 */
#include "Game-Meta/WinFrenzy/MagicTimer.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/Economy/CounterFlight.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "app/ProgressData.h"
#include "core/Destroy.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UIMath.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(MagicTimerComp, MagicTimerEffectFollowerComp)
SYSTEM_PHASES(MagicTimerLevelSystem, Awake, OnEnteringHoleEvent, Update, LateUpdate)

namespace {

// Where effects of the scene lie that belong to something on the screen.
float distanceToCamera() {
  // The camera's distance from the world's origin less 10: a camera at (0, 30, 40) gives 40.
  return glm::length(Camera::Main()->transform().Position()) - 10;
}

}  // namespace

// Gives true once per filling. Until Update has emptied the ring, further snakes change nothing,
// so one full ring cannot be paid twice.
bool ComboRing::Add(float amount) {
  stopDecrease = true;
  currentTime = std::min(currentTime + amount, targetTime);
  if (comboDone || currentTime < targetTime * 0.99999f) return false;  // sums of fractions may just miss it
  currentTime = targetTime;
  return comboDone = true;
}

// The picture runs after the value by six times the gap per second, but by at least 0.1 a call, so
// it does arrive. With a gap of 1 and a delta of 0.02 it moves by 0.12. The last step sets it
// exactly to the value, which is why the plain comparison below works.
bool ComboRing::Update(float deltaTime) {
  const float gap = currentTime - visualCurrentTime, step = std::max(std::abs(gap) * 6 * deltaTime, 0.1f);
  visualCurrentTime = std::abs(gap) <= step ? currentTime : visualCurrentTime + std::copysign(step, gap);
  const bool isSeen = visualCurrentTime == currentTime;
  if (comboDone) {
    // Everything but the target goes back to its start, so true comes back for a single call and
    // the next filling begins at zero.
    if (isSeen) *this = {.targetTime = targetTime};
    return isSeen;
  }
  // The value holds still until the picture has reached it, and from the next call on it drains by
  // one for each second.
  if (stopDecrease)
    stopDecrease = !isSeen;
  else
    currentTime = std::max(currentTime - deltaTime, 0.0f);
  return false;
}

// Must run before the first snake gets home: with a target of 0 any Add would count as full, and
// Update divides by the target.
void MagicTimerLevelSystem::Awake() {
  const WinFrenzySettings& settings = WinFrenzySettings::Get();
  Q().For([&](MagicTimerComp& timer) {
    timer.ring.targetTime = settings.targetFillAmount;
    timer.extraTimeText->text = fmt::format("+{}", settings.extraTimePerCombo);
  });
}

void MagicTimerLevelSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([this](const SnakeMoveToHoleComp& entry) {
    const Vec3 hole = GetTransform(entry.holeEntity).Position();
    Q().For([&](Entity entity, MagicTimerComp& timer) {
      // From now on the level waits for the seconds.
      if (timer.ring.Add(WinFrenzySettings::Get().fillAmountPerSnake))
        GetInjection<LevelState>()->IncreaseCollectingTime();
      send(hole, entity);
    });
  });
}

// The wool is counted before it flies and counted off on landing. Both must happen, since Update
// leaves the ring alone while the count is above zero.
void MagicTimerLevelSystem::send(Vec3 hole, Entity ring) {
  MagicTimerComp& timer = ring.GetComponent<MagicTimerComp>();
  ++timer.aliveComboTimerParticles;
  const Entity wool = Instantiate(world(), *timer.toComboTimerParticleEntityPrefab, {.position = hole});
  Tween(wool).MoveToUI(0.5f, *timer.timerParticleContainer, distanceToCamera(), 5).Callback([wool, ring] {
    MagicTimerComp& arrivedAt = ring.GetComponent<MagicTimerComp>();
    --arrivedAt.aliveComboTimerParticles;
    arrivedAt.magicTimerAnimator->Play("Base Layer.MagicTimerCharge", 0, 0);
    InstantiateSound(ring.world(), GetTemplate("ComboUpSound"));
    wool.AddComponent(DestroyLaterComp{10});
  });
}

void MagicTimerLevelSystem::Update() {
  Q().For([this](MagicTimerComp& timer) {
    if (timer.aliveComboTimerParticles > 0) return;
    ComboRing& ring = timer.ring;
    // Read before the ring is updated, because that call may clear the flag.
    const bool wasGrowing = ring.stopDecrease;
    const bool isFull = ring.Update(Time::Delta());
    const float part = ring.visualCurrentTime / ring.targetTime;
    timer.fillImage->fillAmount = part;
    // A quarter of the ring gives -90 degrees.
    timer.fillerEffectRect->transform().SetLocalRotation(AngleAxis(-360 * part, kForward));
    timer.fillerEffectAnimator->Play(wasGrowing && !isFull ? "Base Layer.FillerEffect"
                                                           : "Base Layer.FillerEffectReverse");
    if (isFull) pay(timer);
  });
}

// Runs once for a full ring. The bonus is added when the flying seconds land, not here, and the
// same callback ends the waiting that began when the ring was filled.
void MagicTimerLevelSystem::pay(const MagicTimerComp& timer) {
  const int count = ++GetInjection<LevelState>()->magicTimerUsedCount;
  SDK::AnalyticsUtils::MagicTimerUsed(LastUnlockedLevel(), count);

  Transform& container = timer.timerParticleContainer->transform();
  const Entity seconds = Instantiate(world(), *timer.toLevelTimerParticleUIEntityPrefab, {.parent = &container});
  GetTransform(seconds).SetLocalPosition(Vec3(0));
  GetGameObject(seconds).GetInChildren<Text>()->text = timer.extraTimeText->text;
  const RectTransform& clock = *Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>().timerRectTransform;
  const Canvas& canvas = UI::UIMath::RootCanvasOf(*timer.timerParticleContainer);
  Tween(seconds)
      .UIMoveCurved3D(0.85f, canvas.rect(), container.Position(), TargetPosition(clock, *timer.timerParticleContainer),
                      0.5f)
      .Callback([seconds] {
        World& world = seconds.world();
        world.GetInjection<LevelState>()->DecreaseCollectingTime();
        LevelTimerSystem::AddBonusTime(world, static_cast<float>(WinFrenzySettings::Get().extraTimePerCombo));
        InstantiateSound(world, GetTemplate("CoinArriveSound"));
        // Comes last, because the world used above is reached through this entity.
        seconds.Destroy();
      });
  // The trail is an effect of its own that follows the seconds' rect. When they are destroyed on
  // landing, LateUpdate finds the rect gone and lets the trail go.
  const Entity trail = Instantiate(world(), *timer.toComboTimerParticleEntityPrefab);
  trail.AddComponent(MagicTimerEffectFollowerComp{RectOf(GetGameObject(seconds))});
}

void MagicTimerLevelSystem::LateUpdate() {
  Q().For([](Entity effect, const MagicTimerEffectFollowerComp& follower, const TransformComp& place) {
    if (follower.followerRect) {
      const RectTransform& rect = *follower.followerRect;
      const Vec2 seen = UI::UIMath::RootCanvasOf(rect).WorldToScreen(rect.transform().Position());
      place.transform->SetPosition(Camera::Main()->ScreenToWorld(Vec3(seen, distanceToCamera())));
    } else {  // let it fade
      // Without this the next frame would find the effect here again and add the component a
      // second time.
      effect.RemoveComponent<MagicTimerEffectFollowerComp>();
      effect.AddComponent(DestroyLaterComp{10});
    }
  });
}

}  // namespace Game
