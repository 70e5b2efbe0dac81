/*
 * Shows the tool buttons of a level and turns a tap on one into either a tool use or the shop
 * popup. Awake creates the canvas and sets the locks once; Update refreshes counts and overlays
 * and then looks for clicks. A tap merely starts a use: press marks the button with ToolUsedComp
 * and moves the level to the Tool state, while the count goes down later, in PayToolUse. Display
 * and press both ask AreToolUsesDoubled, so what the button promises is what a tap gives.
 */
#include <fmt/format.h>

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "Game/Scripts/HammerTool/HammerTool.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/Tool/AimedTool.h"
#include "Game/Scripts/Tool/Tool.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "engine/ui/Events.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(ToolComp, ToolCanvasComp)
SYSTEM_PHASES(ToolUISystem, Awake, Update)

using State = LevelState::GameState;

void ToolUISystem::Awake() {
  const ToolSettings& settings = ToolSettings::Get();
  const int levelNo = CustomSceneManager::CurrentLevelNo();  // 0, a level opened by hand, has them all
  // With showToolLevel 5, levels 1 to 4 leave here without a canvas. Whatever needs these buttons
  // must cope with there being none.
  if (levelNo != 0 && levelNo < settings.showToolLevel) return;
  Instantiate(world(), GetTemplate("ToolCanvas"));
  Q().For([&](const ToolComp& tool) {
    const int unlockLevel = settings.GetToolSettingsData(tool.toolType).unlockLevel;
    // With unlockLevel 8, level 7 shows the button locked and level 8 shows it open.
    const bool isLocked = levelNo != 0 && levelNo < unlockLevel;
    tool.active->SetActive(!isLocked);
    tool.inactive->SetActive(isLocked);
    tool.toolUnlockLevelText->text = fmt::format("lvl {0}", unlockLevel);
  });
}

void ToolUISystem::Update() {
  const bool isDoubled = AreToolUsesDoubled();
  Q().For([&](const ToolComp& tool) {
    const int count = ToolData::Get().GetToolCount(tool.toolType);
    // Tools still flying to the button are owned already but not yet shown: 3 owned with 2 flying
    // reads "1". The two lines below go by the owned count, so 2 owned and 2 flying reads "0" and
    // doesn't bring up the buy image.
    tool.toolCountText->text = std::to_string(std::max(count - tool.flyingCount, 0));
    tool.toolCountText->Owner().SetActive(count > 0);
    tool.buyImageGameObject->SetActive(count < 1);
    tool.doubleToolBg->SetActive(isDoubled);
    tool.doubleToolText->SetActive(isDoubled);
  });
  // A hammer without breakable walls is tinted, and its input is off as long as the player owns
  // one, so that none can be wasted.
  Q().For([](const ToolComp& tool, const HammerToolComp& hammer) {
    if (!hammer.breakableWalls.empty()) return;
    tool.tintGameObject->SetActive(true);
    tool.useButtonMono->SetInputActive(ToolData::Get().GetToolCount(ToolType::Hammer) == 0);  // then it opens the shop
  });
  Q().For([this](Entity button, const ToolComp& tool, const ToolShopComp& shop) {
    if (tool.useButtonMono->clicked) press(button, tool, shop);
  });
}

// Besides ruling out a bad moment, the state check keeps two buttons clicked in one frame from
// both being used: the first press sets the state to Tool below, and the second then returns here.
void ToolUISystem::press(Entity button, const ToolComp& tool, const ToolShopComp& shop) {
  LevelState& level = *GetInjection<LevelState>();
  if (level.state != State::Game || !Q().Include<ToolDescriptionComp>().IsEmpty()) return;
  if (LevelEndDetectionSystem::IsDecided(world())) return;
  const int count = ToolData::Get().GetToolCount(tool.toolType);
  const std::string_view name = NameOf(tool.toolType);
  Log::Info("[ToolUISystem] Tool use button clicked toolType: {0}, toolCount: {1}", name, count);
  // Finishing the old tween first keeps quick taps from shrinking the button from a size that is
  // already reduced.
  ForceCompleteTween(button);
  Tween(button).ScaleToRelative(0.1f, Vec3(0.9f)).ScaleToRelative(0.075f, Vec3(1));

  if (count < 1) {
    Log::Info("[ToolUISystem] No tool available, open shop for toolType: {0}", name);
    auto& popup = Instantiate(world(), *shop.toolShopPopupEntityPrefab).GetComponent<ToolShopPopupComp>();
    popup.toolEntity = button;
    // In this file the tint is switched on just for a hammer without walls, so here it means that
    // a bought tool would find no use in this level. Popups without a noUseHere object keep their
    // usual description.
    if (popup.noUseHere && tool.tintGameObject->ActiveSelf()) {  // he may want some for another level
      popup.descriptionText->SetActive(false);
      popup.noUseHere->SetActive(true);
    }
    return;
  }
  Log::Info("[ToolUISystem] Tool available, use tool for toolType: {0}", name);
  level.state = State::Tool;
  UiEvents::IgnoreHastyTaps();  // the next tap costs another one, or opens the shop
  if (AreToolUsesDoubled()) {
    // The component carries the number of uses and how they are paid. Here it is two uses that
    // together cost one tool; the other branch keeps the defaults.
    button.AddComponent(ToolUsedComp{2, ToolUseType::DoubleUseOneDecrease});
    InstantiateSound(world(), GetTemplate("PowerBallSound"));
  } else {
    button.AddComponent(ToolUsedComp());
  }
  LevelTimerSystem::StartLevel(world());
}

// Hiding the tools also clears the markers of aimed tools, which would otherwise stay on the
// board. Showing them starts the reverse freeze animation at normalized time 1, its end, so the
// timer appears unfrozen at once instead of playing the effect.
void ToolUISystem::SetToolsActive(bool active) {
  Q().Include<ToolCanvasComp>().For(
      [&](const TransformComp& canvas) { canvas.transform->gameObject.SetActive(active); });
  if (active) {
    Q().For([](const LevelTimerComp& timer) {
      timer.freezeEffectAnimator->Play("Base Layer.TimerFreezingReverseEffect", 0, 1);
    });
  } else {
    Q().For([](AimedToolComp& tool) { tool.ClearMarkers(); });
  }
}

// One of the three conditions is enough. The last prize counts only together with a running
// streak.
bool AreToolUsesDoubled() {
  return WinFrenzySettings::IsPowerBallActive() || SessionEventData::IsActivePrize(PrizeType::EffectiveTools) ||
         (SessionEventData::IsActivePrize(PrizeType::EffectiveToolsWhileAdventurersGiftActive) &&
          AdventurersGiftData::Get().HasStreak());
}

// One call takes one tool, or none for FortuneWheelUse, so the two uses of a doubled tool must
// share a single call. The quest summary records the use in either case.
void PayToolUse(ToolType type, ToolUseType useType) {
  QuestLevelSummary::Get().GetCurrentLevelData().AddToolUsed(type);
  ToolData& tools = ToolData::Get();
  if (useType != ToolUseType::FortuneWheelUse) tools.DecreaseToolCount(type, 1);
  ToolData::Save();
  SDK::AnalyticsUtils::BoosterUsed(CustomSceneManager::CurrentLevelNo(), NameOf(type));
  // Read after the decrease, so the balance reported is what the player has left.
  SDK::AnalyticsUtils::BoosterTransaction(LastUnlockedLevel(), NameOf(type), -1, tools.GetToolCount(type), "used");
  if (!WinFrenzySettings::IsPowerBallActive()) return;
  if (type != ToolType::FreezeTime) Log::Info("[{0}ToolSystem] PowerBall Tool Used", NameOf(type));
  SDK::AnalyticsUtils::PowerBallToolBoosted(LastUnlockedLevel(), NameOf(type));
}

}  // namespace Game
