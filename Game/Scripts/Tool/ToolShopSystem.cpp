/*
 * Keeps the labels of an open tool shop popup up to date and sells when its button is clicked. A
 * sale takes the gold, then raises and saves the count, reports it, sends pictures of the tool to
 * its button and closes the popup. The count is right at once, while flyingCount on the button
 * says how many pictures are still on their way.
 */
#include "Game-Meta/Economy/CounterFlight.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "Game/Scripts/Tool/Tool.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "core/ui/UIMath.h"
#include "engine/Random.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(ToolShopComp, ToolShopPopupComp, ToolUsedComp)
SYSTEM_PHASES(ToolShopSystem, Update)

namespace {

// A copy of the tool's picture goes from `start` in a bow to the button. The tool is the player's already; the button
// counts it when it has arrived.
void fly(Entity button, Vec3 start, Vec3 bow, float delay) {
  World& world = button.world();
  ToolComp& tool = button.GetComponent<ToolComp>();
  ++tool.flyingCount;
  GameObject& image = *tool.toolImageGameObject;
  const Transform& parent = *image.transform.Parent();
  const Entity copy = BindToEntity(Clone(image, {.parent = image.transform.Parent(), .position = start}), world);
  // Read before the scale is set to 0. The copy stays unseen until its delay is over, then grows
  // to three quarters of the picture's size.
  const Vec3 size = GetTransform(copy).LocalScale() * 0.75f;
  GetTransform(copy).SetLocalScale(Vec3(0));

  const Vec3 from = parent.InverseTransformPoint(start), control = parent.InverseTransformPoint(bow);
  const Vec3 to = parent.InverseTransformPoint(GetTransform(button).Position());
  const auto takeOff = [&world, start, &canvas = UI::UIMath::RootCanvasOf(RectOf(image)),
                        effect = tool.toolSpawnEffectEntityPrefab] {
    // The effect stands in the world and not on the canvas, so the start goes through a screen
    // point to one at height 2.
    Instantiate(world, *effect, {.position = Finger::HitY(canvas.WorldToScreen(start), 2)});
  };
  const auto arrive = [copy, button] {
    copy.Destroy();
    --button.GetComponent<ToolComp>().flyingCount;
    // Copies may land 0.15 s apart while a shake lasts 0.5 s, so the one before is finished first;
    // otherwise the new one would start from a scale in mid-shake.
    ForceCompleteTween(button);
    Tween(button).ShakeScale(0.5f, Vec3(0.3f), 2);
  };
  // Two tracks: the size, and the way. The move runs from delay + 0.4 to delay + 0.9, and arrive
  // follows at delay + 0.95, when the copy has shrunk to nothing. The two Lerps by 2/3 turn a
  // curve with one control point into the same curve with two.
  Tween(copy, Space::Local)
      .Wait(delay)
      .Callback(takeOff)
      .Wait(0.2f)
      .ScaleTo(0.4f, size)
      .Wait(0.15f)
      .ScaleTo(0.2f, Vec3(0))
      .Callback(arrive)
      .And(Space::Local)
      .Wait(delay + 0.4f)
      .BezierMoveTo(0.5f, Lerp(from, control, 2 / 3.0f), Lerp(to, control, 2 / 3.0f), to);
}

}  // namespace

void ToolShopSystem::Update() {
  Q().Include<UI::PopupComp>().For([this](Entity popup, const ToolShopPopupComp& shop) {
    const ToolSettings& settings = ToolSettings::Get();
    shop.toolAmountText->text = fmt::format("x{}", settings.toolCountPerPurchase);
    shop.priceText->text = std::to_string(settings.GetToolSettingsData(shop.toolType).price);
    if (shop.purchaseButtonMono->clicked) buy(popup, shop);
  });
}

void ToolShopSystem::buy(Entity popup, const ToolShopPopupComp& shop) {
  const ToolSettings& settings = ToolSettings::Get();
  const int levelNo = CustomSceneManager::CurrentLevelNo(), count = settings.toolCountPerPurchase;
  const std::string_view name = NameOf(shop.toolType);
  // Nothing has been changed yet if the gold is short, so returning here leaves the popup open for
  // another try.
  if (!SpendGold(levelNo, settings.GetToolSettingsData(shop.toolType).price, "tool_purchased")) {
    SDK::AnalyticsUtils::BoosterCantAfford(levelNo, name);
    ShopSystem::InstantiateShopPopup(world(), ShopOpenedEventType::AutoLanding);  // the tool waits below it
    return;
  }
  ToolData& tools = ToolData::Get();
  tools.IncreaseToolCount(shop.toolType, count);
  ToolData::Save();
  SDK::AnalyticsUtils::BoosterPurchased(levelNo, name);
  // After the increase, since the new total is reported too.
  SDK::AnalyticsUtils::BoosterTransaction(LastUnlockedLevel(), name, count, tools.GetToolCount(shop.toolType),
                                          "booster_shop");
  if (WinFrenzySettings::IsPowerBallActive())
    SDK::AnalyticsUtils::PowerBallBoostedToolPurchased(LastUnlockedLevel(), name);
  sendToButton(shop, count);
  popup.GetComponent<UI::PopupComp>().closePopup = true;
}

void ToolShopSystem::sendToButton(const ToolShopPopupComp& shop, int count) {
  const Vec3 from = TargetPosition(RectOf(shop.purchaseButtonMono->Owner()), RectOf(GetGameObject(shop.toolEntity)));
  const Vec3 to = GetTransform(shop.toolEntity).Position();
  const float width = 0.2f * glm::distance(from, to);
  for (int i = 0; i < count; ++i) {
    // With a distance of 10 the width is 2, so three copies start 2, 0 and -2 aside and 1 to 2
    // above or below; their bows are shifted by 4, 0 and -4.
    const float aside = width * static_cast<float>(1 - i), up = Random::Range(0, 2) == 0 ? -1 : 1;
    fly(shop.toolEntity, from + Vec3(aside, width * Random::Range(0.5f, 1.0f) * up, 0),
        (from + to) * 0.5f + kRight * (2 * aside), 0.15f * static_cast<float>(i));
  }
}

}  // namespace Game
