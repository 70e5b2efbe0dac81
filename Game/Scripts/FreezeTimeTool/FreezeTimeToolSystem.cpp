/*
 * Stops the level clock when the freeze tool is used, and shows it. Update takes a ToolUsedComp
 * off the tool, marks the tool with TimeFrozenComp and calls freeze once for each use in the
 * request. Each call lengthens the shared freezeTimer in LevelState and sends a flake from the
 * button to the clock. While the mark is there, showFrozen reads that timer every Update, and when
 * it is done takes the mark off and reports the end through onFreeze.
 */
#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"

#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/Tool/Tool.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/CrashReport.h"
#include "core/Sound.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UIMath.h"
#include "engine/Random.h"

namespace Game {

VES_COMPONENTS(FreezeTimeToolComp, TimeFrozenComp)
SYSTEM_PHASES(FreezeTimeToolSystem, Update)

namespace {

Vec3 inFrontOfBoard(const RectTransform& element) {
  // Goes by way of the screen, since the element lies on a canvas while the flake flies in the
  // world, at height 2.
  return Finger::HitY(UI::UIMath::RootCanvasOf(element).WorldToScreen(element.transform().Position()), 2);
}

}  // namespace

void FreezeTimeToolSystem::Update() {
  Q().Include<FreezeTimeToolComp, ToolComp>().For([this](Entity tool, const ToolUsedComp& request) {
    // Taken off at once, so that one request is served one time.
    tool.RemoveComponent<ToolUsedComp>();
    tool.AddComponent<TimeFrozenComp>();
    GetInjection<LevelEvents>()->onFreeze(true);
    float side = Random::Range(0, 2) == 0 ? -1 : 1;
    // Several uses leave one after another on alternating sides. With a useCount of 3 the delays
    // are 0, 0.25 and 0.5 seconds, and the third flake takes the same side as the first.
    for (int i = 0; i < request.useCount; ++i, side = -side) freeze(tool, 0.25f * static_cast<float>(i), side);
    GetInjection<LevelState>()->state = LevelState::GameState::Game;  // it needs no target
    PayToolUse(ToolType::FreezeTime, request.useType);
  });
  Q().Include<TimeFrozenComp>().For(
      [this](Entity tool, const FreezeTimeToolComp& freezer) { showFrozen(tool, freezer); });
}

void FreezeTimeToolSystem::freeze(Entity tool, float delay, float side) {
  Timer& timer = GetInjection<LevelState>()->freezeTimer;
  // What is left is added to the new duration, so uses add up: 3 seconds left and a duration of 10
  // give 13. This happens at once and does not wait for the flake to arrive.
  timer.Restart(timer.TimeRemaining() + static_cast<float>(ToolSettings::Get().freezeTimeDurationInSeconds));
  SDK::CrashReportUtils::FreezeTimeUsed();

  const auto& freezer = tool.GetComponent<FreezeTimeToolComp>();
  const Vec3 from = inFrontOfBoard(RectOf(tool.GetComponent<ToolComp>().useButtonMono->Owner()));
  const Vec3 to = inFrontOfBoard(*Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>().timerRectTransform);
  // The middle of the way, pushed 2 to 5 to one side. With ends at x = 0 and x = 4, side -1 and a
  // draw of 3, it lies at x = -1. It serves as both inner points of the curve.
  const Vec3 bow = (from + to) * 0.5f + kRight * (Random::Range(2.0f, 5.0f) * side);
  const Entity flake = Instantiate(world(), *freezer.freezeTimeParticleEntityPrefab, {.position = from});
  // After its delay a flake flies for half a second, sets off the effects at the clock and is
  // destroyed 3 seconds later. The sound is captured by value, because the callback runs long
  // after the reference `freezer` was taken.
  Tween(flake)
      .Wait(delay)
      .BezierMoveTo(0.5f, bow, bow, to, Easing::SmoothStart2Stop2)
      .Callback([this, sound = freezer.freezeTimeStartSoundEntityPrefab] {
        const ToolCanvasComp& canvas = Q().Singleton<ToolCanvasComp>().Get<ToolCanvasComp>();
        canvas.freezeToolEffectAnimator->Play("Base Layer.TimeFreezeEffect");
        canvas.freezeToolEffectParticleSystem->Play();
        // A query instead of Singleton, so nothing is assumed about a clock being there when the
        // flake arrives.
        Q().For(
            [](const LevelTimerComp& clock) { clock.freezeEffectAnimator->Play("Base Layer.TimerFreezingEffect"); });
        InstantiateSound(world(), *sound);
      })
      .Wait(3)
      .Callback([flake] { flake.Destroy(); });
}

void FreezeTimeToolSystem::showFrozen(Entity tool, const FreezeTimeToolComp& freezer) {
  // Only read here. The length of the freeze is decided in freeze alone, and a further use simply
  // delays the ending below.
  const Timer& timer = GetInjection<LevelState>()->freezeTimer;
  const LevelTimerComp& clock = Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>();
  const ToolCanvasComp& canvas = Q().Singleton<ToolCanvasComp>().Get<ToolCanvasComp>();
  clock.freezeTimerSlider->value = 1 - timer.NormalizedTime();
  if (!timer.Done()) {
    // Announces the end during the last 3 seconds, while the clock still stands.
    if (timer.TimeRemaining() <= 3) canvas.freezeToolEffectAnimator->Play("Base Layer.TimeFreezeFinishEffect");
    return;
  }
  // Without the mark, the query in Update no longer finds this tool, so the ending plays once for
  // each freeze.
  tool.RemoveComponent<TimeFrozenComp>();
  InstantiateSound(world(), *freezer.freezeTimerEndSoundEntityPrefab);
  canvas.freezeToolEffectAnimator->Play("Base Layer.TimeFreezeReverseEffect");
  canvas.freezeToolEffectParticleSystem->Stop();
  clock.freezeEffectAnimator->Play("Base Layer.TimerFreezingReverseEffect");
  // The counterpart of onFreeze(true) in Update.
  GetInjection<LevelEvents>()->onFreeze(false);
}

}  // namespace Game
