/*
 * Ties a single level to the frenzy: it puts up the bonus UI, marks the frenzy as at stake, and
 * settles it after a win or a loss. WinFrenzyIsAtStake sets loseEvent, which only
 * CountWinFrenzyWin or a reset clears here. The functions share the saved WinFrenzyData, and for
 * the time bank also TimeBankData.
 */
#include "Game-Meta/WinFrenzy/WinFrenzyLevel.h"

#include "Game-Meta/WinFrenzy/TimeBank.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelSteps.h"
#include "Game/Scripts/Tool/Tool.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

namespace Game {

SYSTEM_PHASES(WinFrenzyLevelSystem, Awake)

void WinFrenzyLevelSystem::Awake() {
  const WinFrenzyType type = WinFrenzySettings::Get().winFrenzyType;
  if (!WinFrenzyData::Get().IsActive() || type == WinFrenzyType::FortuneWheel) return;
  if (Q().Include<ToolCanvasComp>().IsEmpty()) return Log::Error("[WinFrenzy] ToolCanvasComp not found in the scene.");
  Transform& tools = Q().Singleton<ToolCanvasComp>().Get<ToolCanvasComp>().toolParent->transform;
  // The template is named after the kind, so PowerBall needs one called PowerBallUI.
  const Entity bonus = Instantiate(world(), GetTemplate(fmt::format("{}UI", NameOf(type))), {.parent = &tools});
  GetTransform(bonus).SetSiblingIndex(0);
}

void WinFrenzyIsAtStake(Ecs::SystemManager&) {
  WinFrenzyData& data = WinFrenzyData::Get();
  if (!data.IsActive()) return;
  data.loseEvent = true;
  const int seconds = TimeBankData::Get().storedSeconds;
  // The seconds are only reported here and stay in the bank.
  if (seconds > 0) SDK::AnalyticsUtils::TimeBankUsed(CustomSceneManager::CurrentLevelNo(), seconds);
}

void CountWinFrenzyWin(Ecs::SystemManager& systems) {
  WinFrenzyData& data = WinFrenzyData::Get();
  // Wins before the tutorial has been shown pay nothing.
  if (!data.tutorialShown || WinFrenzyData::EventState() != EventVisibility::ShowUnlocked) return;
  // The win that fills the bar only pays its token; the state stays inactive until the menu
  // changes it.
  if (!data.IsActive()) return data.IncreaseToken(1);
  // This must happen before the next menu opens, which would otherwise take the level for one that
  // was left.
  data.loseEvent = false;
  ++data.winCountAfterActive;
  const WinFrenzyType type = WinFrenzySettings::Get().winFrenzyType;
  const LevelState& level = *systems.world.GetInjection<LevelState>();
  SDK::AnalyticsUtils::WinFrenzyProtected(CustomSceneManager::CurrentLevelNo(), NameOf(type), data.winCountAfterActive,
                                          level.magicTimerUsedCount, level.failCounter);
  if (type == WinFrenzyType::TimeBank) systems.Get<TimeBankLevelSystem>().StoreSecondsLeft();
}

bool IsWinFrenzyAtStake() {
  return WinFrenzyData::Get().IsActive();
}

Routine LoseWinFrenzy(World& world) {
  WinFrenzyData& data = WinFrenzyData::Get();
  // Reported before the reset, which sets winCountAfterActive back to zero.
  SDK::AnalyticsUtils::WinFrenzyLost(LastUnlockedLevel(), NameOf(WinFrenzySettings::Get().winFrenzyType),
                                     data.winCountAfterActive, world.GetInjection<LevelState>()->magicTimerUsedCount);
  data.ResetSession();
  co_return;
}

}  // namespace Game
