/*
 * Carries the seconds left over from a won level into the next one, shown as a jar.
 * StoreSecondsLeft saves them and queues the outro, in which they fly from the clock into the jar;
 * AddIntro queues the intro, in which they fly from the jar to the clock and lengthen the level.
 * The saved number is the real stock, while secondsInJar is just what the jar shows. Both routines
 * spawn the seconds first, then send them off one after the other and wait until flyingSeconds is
 * back at zero before the lid closes.
 */
#include "Game-Meta/WinFrenzy/TimeBank.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/Economy/CounterFlight.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "app/CustomSceneManager.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UIMath.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(TimeBankComp)
SYSTEM_PHASES(TimeBankLevelSystem, AddIntro)

namespace {

constexpr float kDelay = 0.1f;     // between two seconds
constexpr float kInTheMiddle = 2;  // how large the jar is there
constexpr Vec2 kMiddle(0.5f, 0.5f), kBeforeLeftEdge(-0.5f, 0.5f), kBehindRightEdge(1.5f, 0.5f);

// The part is a fraction of the screen: (0.5, 0.5) is its middle, and values below 0 or above 1
// lie outside it. The result is a world position on the jar's canvas.
Vec3 onScreen(const TimeBankComp& jar, Vec2 part) {
  const Canvas& canvas = UI::UIMath::RootCanvasOf(*jar.jarEnterPoint);
  return UI::UIMath::ScreenToRectWorld(canvas, canvas.rect(), part * Vec2(Screen::Size()));
}

Vec3 clockOf(World& world, const TimeBankComp& jar) {
  return TargetPosition(*world.Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>().timerRectTransform,
                        *jar.jarEnterPoint);
}

// A second crosses the height of the screen in one.
float flightTime(const TimeBankComp& jar, Vec3 from, Vec3 to) {
  // Both distances are in the canvas's world units, so the screen's size drops out: a way of half
  // the height takes 0.5 seconds.
  return glm::distance(from, to) / glm::distance(onScreen(jar, Vec2(0)), onScreen(jar, Vec2(0, 1)));
}

// Starts the state from its beginning and holds the caller until it is nearly over.
Routine MoveLid(Ref<Animator> jar, std::string_view state) {
  jar->Play(state, 0, 0);
  while (jar->NormalizedTime() < 0.99f) co_await Frame();
}

// The easing given shapes the path alone; size and tilt use SmoothStop2. The tilt starts from 0,
// so a jar that already leans would jump upright first, and the old size is read from x, which
// takes the scale to be even.
Routine MoveJar(Ref<GameObject> jar, float seconds, Vec3 to, float size, float degrees, EasingFunction easing) {
  const Vec3 from = jar->transform.Position();
  const float oldSize = jar->transform.LocalScale().x;
  co_await Animate(seconds, [=](float t) {
    jar->transform.SetPosition(Lerp(from, to, easing(t)));
    jar->transform.SetLocalScale(Vec3(Lerp(oldSize, size, Easing::SmoothStop2(t))));
    jar->transform.SetLocalRotation(AngleAxis(Lerp(0, degrees, Easing::SmoothStop2(t)), kForward));
  });
}

}  // namespace

// Changes the display, not the saved seconds: with 7 of at most 30 it reads "7/30".
void TimeBankComp::ShowSeconds(int count) {
  secondsInJar = count;
  bankCapacityText->text = fmt::format("{0}/{1}", count, WinFrenzySettings::Get().maxStoredTime);
}

// A full jar comes in from the side.
void TimeBankComp::Bind(TimeBankComp& jar, GameObjectEntity&) {
  jar.ShowSeconds(TimeBankData::Get().storedSeconds);
  // A jar with seconds stays hidden until the intro has put it beside the screen; otherwise it
  // would be seen at its home place before that.
  jar.timeBankModel->SetActive(jar.secondsInJar == 0);
}

// The intro asks for the single jar of the scene, so it is queued just when there is one and it
// has something to give.
void TimeBankLevelSystem::AddIntro() {
  if (TimeBankData::Get().storedSeconds > 0 && !Q().Include<TimeBankComp>().IsEmpty())
    Get<LevelIntroSystem>().AddIntro(TimeBankIntroR());
}

// They stay in the bank until the level is won: who begins it again gets them again.
Routine TimeBankLevelSystem::TimeBankIntroR() {
  co_await Frame();
  const Entity entity = Q().Include<TimeBankComp>().Singleton();
  // A copy from the start: its secondsInJar stays the full number while the entity's own falls.
  // What changes during the flight must be read through the entity.
  const TimeBankComp jar = entity.GetComponent<TimeBankComp>();
  const Ref<GameObject> model = jar.timeBankModel;
  // Home has to be read before the model is moved, as the jar returns there at the end.
  const Vec3 home = model->transform.Position(), middle = onScreen(jar, kMiddle);
  model->SetActive(true);
  model->transform.SetPosition(onScreen(jar, kBeforeLeftEdge));
  model->transform.SetLocalScale(Vec3(kInTheMiddle));
  std::vector<Entity> seconds;
  for (int i = 0; i < jar.secondsInJar; ++i) {
    // Slots are used again when there are more seconds than slots: with 5 slots, the second with
    // index 7 lies in slot 2. The list of slots must not be empty.
    const std::size_t slot = static_cast<std::size_t>(i) % jar.timerRefPositionsInJar.size();
    seconds.push_back(spawnSecond(entity, jar.timerRefPositionsInJar[slot]->transform().Position()));
  }
  co_await MoveJar(model, 0.5f, middle, kInTheMiddle, 0, Easing::SmoothStop2);

  co_await MoveLid(jar.jarAnimator, "Base Layer.JarTopOpen");
  const Vec3 clock = clockOf(world(), jar);
  // What was laid in last leaves first. They start 0.1 seconds apart, so the third one waits 0.2.
  std::ranges::reverse(seconds);
  for (std::size_t i = 0; i < seconds.size(); ++i)
    sendToClock(entity, seconds[i], kDelay * static_cast<float>(i), clock);
  while (entity.GetComponent<TimeBankComp>().flyingSeconds > 0) co_await Frame();
  co_await MoveLid(jar.jarAnimator, "Base Layer.JarTopOpenReverse");

  co_await MoveJar(model, 0.5f, home, 1, 0, Easing::SmoothStart6);
  // A scaling still under way is brought to its end before the bounce begins. The routine does not
  // wait for the bounce, so the intro is over while it still plays.
  ForceCompleteTween(entity);
  Tween(entity).ScaleTo(0.1f, Vec3(1.2f)).ScaleTo(0.1f, Vec3(0.9f)).ScaleTo(0.1f, Vec3(1));
}

// Counts the second as flying from its birth, even while it waits for its turn. Whoever calls this
// must send it off, because the count falls at the end of the flight and the routines wait for
// that.
Entity TimeBankLevelSystem::spawnSecond(Entity jar, Vec3 place) {
  TimeBankComp& comp = jar.GetComponent<TimeBankComp>();
  ++comp.flyingSeconds;
  return Instantiate(world(), *comp.timerParticleEntityUIPrefab,
                     {.parent = &comp.timerSpawnParent->transform(), .position = place});
}

// Two tracks run side by side: one moves the second through the jar's mouth to the clock, the
// other shrinks it on the way from the mouth. With a delay of 0.2, 0.1 to the mouth and 0.6 to the
// clock, it shrinks from 0.3 to 0.9.
void TimeBankLevelSystem::sendToClock(Entity jar, Entity second, float delay, Vec3 clock) {
  const TimeBankComp& comp = jar.GetComponent<TimeBankComp>();
  const Vec3 mouth = comp.jarEnterPoint->transform().Position();
  const float toMouth = flightTime(comp, GetTransform(second).Position(), mouth),
              toClock = flightTime(comp, mouth, clock);
  Tween(second)
      .Wait(delay)
      .Callback([lid = comp.jarAnimator] { lid->Play("Base Layer.JarFilling"); })
      .MoveTo(toMouth, mouth)
      .Callback([jar] {
        // The jar's number falls as the second passes the mouth, and the level gains its time
        // later, on arrival at the clock.
        TimeBankComp& opened = jar.GetComponent<TimeBankComp>();
        opened.ShowSeconds(opened.secondsInJar - 1);
      })
      .UIMoveCurved3D(toClock, UI::UIMath::RootCanvasOf(*comp.jarEnterPoint).rect(), mouth, clock, 0.5f)
      .Callback([jar, second] {
        --jar.GetComponent<TimeBankComp>().flyingSeconds;
        LevelTimerSystem::AddBonusTime(jar.world(), 1);
        InstantiateSound(jar.world(), GetTemplate("JarClinkSound"));
        second.Destroy();
      })
      .And()
      .Wait(delay + toMouth)
      .ScaleTo(toClock, Vec3(0.8f));
}

// The new seconds take the place of the old ones.
void TimeBankLevelSystem::StoreSecondsLeft() {
  const float left = GetInjection<LevelState>()->levelTimer.TimeRemaining();
  // Parts of a second are dropped and the rest is capped: 12.9 left with room for 10 stores 10.
  // Nothing left stores 0 and so empties the bank.
  const int seconds = std::min(static_cast<int>(left), WinFrenzySettings::Get().maxStoredTime);
  // Must be saved before the outro runs, which takes its number of seconds from here.
  TimeBankData::Get().storedSeconds = seconds;
  if (seconds > 0) Get<LevelEndDetectionSystem>().outroCoroutineList.push_back(TimeBankOutroR());
  SDK::AnalyticsUtils::TimeBankFilled(CustomSceneManager::CurrentLevelNo(), seconds);
}

Routine TimeBankLevelSystem::TimeBankOutroR() {
  // Without a jar in the scene there is nothing to show, and the seconds are already saved.
  if (Q().Include<TimeBankComp>().IsEmpty()) co_return;
  const Entity entity = Q().Include<TimeBankComp>().Singleton();
  const TimeBankComp jar = entity.GetComponent<TimeBankComp>();
  co_await MoveJar(jar.timeBankModel, 0.5f, onScreen(jar, kMiddle), kInTheMiddle, 0, Easing::SmoothStop2);
  co_await MoveLid(jar.jarAnimator, "Base Layer.JarTopOpen");

  // The number shown starts at 0 and grows with the seconds that land; the saved number already
  // holds the total.
  entity.GetComponent<TimeBankComp>().ShowSeconds(0);
  const Vec3 clock = clockOf(world(), jar);
  for (int i = 0; i < TimeBankData::Get().storedSeconds; ++i) {
    const std::size_t slot = static_cast<std::size_t>(i) % jar.timerRefPositionsInJar.size();
    // All of them are created at the clock in the same frame, and their delays put 0.1 seconds
    // between the departures.
    sendToJar(entity, spawnSecond(entity, clock), kDelay * static_cast<float>(i),
              jar.timerRefPositionsInJar[slot]->transform().Position());
  }
  while (entity.GetComponent<TimeBankComp>().flyingSeconds > 0) co_await Frame();
  co_await MoveLid(jar.jarAnimator, "Base Layer.JarTopOpenReverse");
  co_await MoveJar(jar.timeBankModel, 0.75f, onScreen(jar, kBehindRightEdge), kInTheMiddle, 30, Easing::SmoothStart6);
}

void TimeBankLevelSystem::sendToJar(Entity jar, Entity second, float delay, Vec3 slot) {
  const TimeBankComp& comp = jar.GetComponent<TimeBankComp>();
  const Vec3 clock = GetTransform(second).Position(), mouth = comp.jarEnterPoint->transform().Position();
  const float toMouth = flightTime(comp, clock, mouth);
  // At size 0 the waiting seconds are not seen on the clock. The second track gives them 0.8 when
  // their delay is over and lets them grow to 1 on the way to the mouth.
  GetTransform(second).SetLocalScale(Vec3(0));
  Tween(second)
      .Wait(delay)
      .Callback([this] {
        // The clock loses a second; how long the level took stays as it is.
        Timer& timer = GetInjection<LevelState>()->levelTimer;
        // With 47.4 passed and 12.6 left the duration becomes 47.4 + 12 - 1 = 58.4, so 11 are
        // left; the first second also takes the fraction away. The 0.001 keeps a remainder such as
        // 10.9999 from being floored to 10, which would cost two seconds at once.
        timer.ChangeDuration(timer.TimePassed() + std::floor(timer.TimeRemaining() + 0.001f) - 1);
      })
      .UIMoveCurved3D(toMouth, UI::UIMath::RootCanvasOf(*comp.jarEnterPoint).rect(), clock, mouth, 0.5f)
      .Callback([lid = comp.jarAnimator] { lid->Play("Base Layer.JarFilling"); })
      .MoveTo(flightTime(comp, mouth, slot), slot)
      .Callback([jar] {
        // The second stays in its slot as part of the picture, so it is counted off here but not
        // destroyed.
        TimeBankComp& filled = jar.GetComponent<TimeBankComp>();
        --filled.flyingSeconds;
        filled.ShowSeconds(filled.secondsInJar + 1);
        InstantiateSound(jar.world(), GetTemplate("JarClinkSound"));
      })
      .And()
      .Wait(delay)
      .SetScale(Vec3(0.8f))
      .ScaleTo(toMouth, Vec3(1));
}

}  // namespace Game
