/*
 * Gives a prize from a turning wheel as part of the level intro. The prize is drawn and saved
 * before the wheel appears, so the spin is a show that ends at an angle known in advance. After
 * spin and reveal, boosters go to the booster intro, while tools fly to their buttons and are
 * added up in toolCounts. A separate routine waits for the intros to end and then uses those
 * tools, one kind after another. Meanwhile LateUpdate follows the angle that Turn sets and ticks
 * at the sector borders.
 */
#include "Game-Meta/WinFrenzy/FortuneWheel.h"

#include <algorithm>
#include <cmath>

#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"
#include "Game/Scripts/HammerTool/HammerTool.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UIMath.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "engine/ui/Image.h"

namespace Game {

VES_COMPONENTS(PrizeStepCompFortuneWheel, FortuneWheelCompWinFrenzy)
SYSTEM_PHASES(FortuneWheelLevelSystem, AddIntro, LateUpdate)

using Prize = PrizeStepTypeFortuneWheel;

namespace {

// The wheel turns with the clock.
struct Spin {
  float degreesPerSecond;
  FloatRange freeSeconds, stopSeconds;
};
// By hand the wheel runs freely for 0.25 to 0.5 seconds at 720 degrees a second, which is 180 to
// 360 degrees; by itself it makes 108 to 270.
constexpr Spin kByHand{720, {0.25f, 0.5f}, {2, 4}}, kByItself{1080, {0.1f, 0.25f}, {1, 2}};

// Works from the angle at the start and not from that of the last frame, so uneven frames do not
// add up to an error.
Routine Turn(Entity wheel, float seconds, float degrees, EasingFunction easing = Easing::Linear) {
  const float from = wheel.GetComponent<FortuneWheelCompWinFrenzy>().angle;
  co_await Animate(
      seconds, [=](float t) { wheel.GetComponent<FortuneWheelCompWinFrenzy>().TurnTo(from + degrees * easing(t)); });
}

}  // namespace

void PrizeStepCompFortuneWheel::Bind(PrizeStepCompFortuneWheel& step, GameObjectEntity&) {
  if (step.prizeStepType != Prize::MultiTool)  // there each tool has a picture of its own
    step.amountText->text = fmt::format("x{}", FortuneWheelData::SettingsOf(step.prizeStepType).amount);
}

// What lies on it stays upright.
void FortuneWheelCompWinFrenzy::TurnTo(float newAngle) {
  // Keeps the angle from 0 up to but not including 360: -30 becomes 330 and 750 becomes 30. fmod
  // keeps the sign, hence the 360 added in between.
  angle = std::fmod(std::fmod(newAngle, 360.0f) + 360, 360.0f);
  wheelRect->transform().SetLocalRotation(AngleAxis(angle, kForward));
  for (const Ref<GameObject>& step : prizeStepEntities) step->transform.SetLocalRotation(AngleAxis(-angle, kForward));
}

void FortuneWheelLevelSystem::AddIntro() {
  if (WinFrenzyData::Get().IsActiveWith(WinFrenzyType::FortuneWheel))
    Get<LevelIntroSystem>().AddIntro(FortuneWheelIntroR());
}

Routine FortuneWheelLevelSystem::FortuneWheelIntroR() {
  FortuneWheelData& data = FortuneWheelData::Get();
  if (data.storedPriceType == Prize::None) {
    data.storedPriceType = FortuneWheelData::GetRandomPrizeStepType();
    FortuneWheelData::Save();  // who leaves now doesn't get another one
  }
  const Prize prize = data.storedPriceType;
  const Entity wheel = Instantiate(world(), GetTemplate("FortuneWheelUI"));
  const std::vector<Ref<GameObject>> steps = wheel.GetComponent<FortuneWheelCompWinFrenzy>().prizeStepEntities;
  const auto isPrize = [prize](const Ref<GameObject>& step) {
    return EntityOf(*step).GetComponent<PrizeStepCompFortuneWheel>().prizeStepType == prize;
  };
  const auto step = std::ranges::find_if(steps, isPrize);
  if (step == steps.end()) {
    Log::Error("[FortuneWheel] There is no sector for {}", NameOf(prize));
    data.storedPriceType = Prize::None;
    wheel.Destroy();
    co_return;
  }
  // Comes from the settings, as the label in Bind does, so the number shown is the number given.
  // takeTool reads it from the data later.
  const int count = data.storedPriceAmount = FortuneWheelData::SettingsOf(prize).amount;
  const Entity won = EntityOf(**step);
  // With six sectors, a prize at index 2 is wanted at 120 degrees.
  co_await spin(wheel, 360 * static_cast<float>(step - steps.begin()) / static_cast<float>(steps.size()));
  co_await reveal(wheel, won);

  if (prize == Prize::ExtraTimeBooster || prize == Prize::ChopChopBooster) {
    wheel.Destroy();
    const bool isTime = prize == Prize::ExtraTimeBooster;
    co_await Get<BoosterLevelIntroSystem>().BoosterSpawnR(isTime ? count : 0, isTime ? 0 : count);
    co_return;
  }
  GetInjection<LevelState>()->fortuneWheelToolUseActive = true;
  const PrizeStepCompFortuneWheel tools = won.GetComponent<PrizeStepCompFortuneWheel>();
  tools.amountText->Owner().SetActive(false);
  for (const PrizeStepCompFortuneWheel::Item& item : tools.items) takeTool(item);
  wheel.Destroy();
  co_await WaitSeconds(1);
  // Started on its own and not awaited: it waits until no intro runs, and this routine is itself
  // one of them.
  Get<CoroutineSystem>().StartCoroutine(ToolUseRoutine());
}

Routine FortuneWheelLevelSystem::spin(Entity wheel, float wantedAngle) {
  const FortuneWheelCompWinFrenzy comp = wheel.GetComponent<FortuneWheelCompWinFrenzy>();
  const bool byHand = WinFrenzySettings::Get().fortuneWheelType == FortuneWheelType::ClickToSpin;
  const Spin& style = byHand ? kByHand : kByItself;
  if (byHand)
    while (!comp.spinButton->clicked) co_await Frame();
  comp.spinButton->SetGameObjectActive(false);
  if (!byHand) co_await WaitSeconds(0.5f);

  comp.lightAnimator->Play("Base Layer.LuckyWheelSpinLights");
  InstantiateSound(world(), GetTemplate("WheelSpinSound"));
  co_await Turn(wheel, 0.25f, 30, Easing::SmoothStop2);
  const float freeSeconds = style.freeSeconds.Random();
  co_await Turn(wheel, freeSeconds, -style.degreesPerSecond * freeSeconds);
  // Read from the wheel again, because comp is a copy from before the turning and its angle is out
  // of date.
  const float angle = wheel.GetComponent<FortuneWheelCompWinFrenzy>().angle;
  const WheelStop stop = PlanWheelStop(angle, wantedAngle, style.degreesPerSecond, style.stopSeconds);
  co_await Turn(wheel, stop.seconds, -stop.degrees, Easing::SmoothStop2);
  // Turns the other way, to take back the kTooFar by which the wheel ran past its goal.
  co_await Turn(wheel, 0.5f, WheelStop::kTooFar, Easing::SmoothStop2);

  comp.lightAnimator->Play("Base Layer.WheelPrizeLights");
  comp.highlightAnimator->Play("Base Layer.FortuneWheelHighlight");
  InstantiateSound(world(), GetTemplate("WheelStopSound"));
  co_await WaitSeconds(1);
}

// The prize comes to the middle and waits to be claimed.
Routine FortuneWheelLevelSystem::reveal(Entity wheel, Entity prize) {
  const FortuneWheelCompWinFrenzy comp = wheel.GetComponent<FortuneWheelCompWinFrenzy>();
  const Ref<GameObject> won = GetGameObject(prize);
  // The prize has to leave wheelModel first, or it would be destroyed with it. Once wheelModel is
  // gone, LateUpdate stops ticking as well.
  won->transform.SetParent(comp.wheelModel->transform.Parent());
  comp.wheelModel->Destroy();
  const Canvas& canvas = UI::UIMath::RootCanvasOf(RectOf(*won));
  const Vec3 from = won->transform.Position();
  const Vec3 to = UI::UIMath::ScreenToRectWorld(canvas, canvas.rect(), Vec2(Screen::Size()) * 0.5f);
  const float size = won->transform.LocalScale().x;
  co_await Animate(0.25f, [=](float t) {
    won->transform.SetPosition(Lerp(from, to, t));
    won->transform.SetLocalScale(Vec3(Lerp(size, 1.5f, t)));
  });
  comp.claimButton->SetGameObjectActive(true);
  while (!comp.claimButton->clicked) co_await Frame();
}

// FreezeTime needs nothing on the board. Whatever is neither that nor the hammer is judged by the
// picker's targets.
bool FortuneWheelLevelSystem::hasTarget(ToolType tool) {
  if (tool == ToolType::Hammer) return !Get<HammerToolSystem>().FindTargets().empty();
  return tool == ToolType::FreezeTime || !Get<PickerToolSystem>().FindTargets().empty();
}

Entity FortuneWheelLevelSystem::buttonOf(ToolType type) {
  Entity found = Entity::Null;
  Q().For([&](Entity button, const ToolComp& tool) {
    if (tool.toolType == type) found = button;
  });
  return found;
}

// It flies to its button. One that can't be used on this board becomes frozen time.
void FortuneWheelLevelSystem::takeTool(const PrizeStepCompFortuneWheel::Item& item) {
  constexpr float kChange = 0.3f;
  const ToolType tool = hasTarget(item.tool) ? item.tool : ToolType::FreezeTime;
  // Counts for the tool it turns into. If hammer, freeze time and picker are won with an amount of
  // 1 and the board has no targets, FreezeTime gets 3.
  toolCounts[tool] += FortuneWheelData::Get().storedPriceAmount;

  const Entity button = buttonOf(tool), picture = BindToEntity(*item.picture, world());
  Transform& place = item.picture->transform;
  const Canvas& canvas = UI::UIMath::RootCanvasOf(RectOf(GetGameObject(button)));
  // Under the button's canvas the picture outlives the wheel, which is destroyed right after the
  // tools are taken.
  place.SetParent(&canvas.Owner().transform);
  const Vec3 size = place.LocalScale();
  TweenRunner tween = Tween(picture);
  if (tool != item.tool)
    tween.ScaleTo(kChange, Vec3(0), Easing::SmoothStart2Stop2)
        .Callback([image = Ref<Image>(item.picture->Get<Image>())] { image->sprite = "snowflake"; })
        .ScaleTo(kChange, size, Easing::SmoothStop2);
  // The flight starts once the change of picture is over, after 2 * 0.3 seconds if there is one.
  // The branch after And runs beside it and waits just as long, so the picture shrinks while it
  // flies.
  tween.UIMoveCurved3D(0.5f, canvas.rect(), place.Position(), GetTransform(button).Position(), 0.25f)
      .Callback([picture, button] {
        picture.Destroy();
        // Another picture may have landed here a moment ago. Its pulse is finished first, so the
        // new one does not start from a half-grown button.
        ForceCompleteTween(button);
        Tween(button)
            .ScaleToRelative(0.1f, Vec3(1.1f))
            .ScaleToRelative(0.1f, Vec3(0.9f))
            .ScaleToRelative(0.1f, Vec3(1));
      })
      .And()
      .Wait(tool == item.tool ? 0 : 2 * kChange)
      .ScaleTo(0.5f, size * 0.75f, Easing::SmoothStop2);
}

Routine FortuneWheelLevelSystem::ToolUseRoutine() {
  while (Get<LevelIntroSystem>().IsIntroRunning()) co_await Frame();
  for (const ToolType tool : {ToolType::Hammer, ToolType::FreezeTime, ToolType::Picker}) co_await useForFree(tool);
  GetInjection<LevelState>()->fortuneWheelToolUseActive = false;
}

// Takes the count out of toolCounts so that it is used once, hands it to the button, and returns
// when the tool is done and no description is left on screen. With nothing won it leaves the game
// state alone.
Routine FortuneWheelLevelSystem::useForFree(ToolType tool) {
  const int count = std::exchange(toolCounts[tool], 0);
  if (count == 0) co_return;
  const Entity button = buttonOf(tool);
  GetInjection<LevelState>()->state = LevelState::GameState::Tool;
  button.AddComponent(ToolUsedComp{count, ToolUseType::FortuneWheelUse});
  do co_await Frame();  // only then the button has it
  while (button.HasComponent<ToolUsedComp>() || button.HasComponent<ToolOnUseComp>() ||
         !Q().Include<ToolDescriptionComp>().IsEmpty());
}

void FortuneWheelLevelSystem::LateUpdate() {
  Q().For([this](FortuneWheelCompWinFrenzy& wheel) {
    if (!wheel.wheelModel) return;
    // The borders lie halfway between the prizes: 330 to 30 degrees is sector 0, 30 to 90 is
    // sector 1. Falling from 32 to 28 goes from 1 to 0 and ticks.
    const int sector = static_cast<int>(std::fmod(wheel.angle + 30, 360.0f) / 60);
    const int last = std::exchange(wheel.lastTriggeredSector, sector);
    // At -1 there is no earlier sector to compare with, so the first look is silent.
    if (last == sector || last == -1) return;
    wheel.indicatorAnimator->Play("Base Layer.LuckyWheelIndicator", 0, 0);
    InstantiateSound(world(), GetTemplate("WheelTickSound"));
  });
}

}  // namespace Game
