/*
 * Turns the beginning and the end of a level into steps of the session. WipeOutIsAtStake marks the
 * session as a level begins; a win clears the mark, and if it is still there when the clock is
 * next followed, the session is lost. Wins and losses go to WipeOutData first and are reported
 * afterwards, so the reports carry the new state.
 */
#include "Game-Meta/WipeOut/WipeOutLevel.h"
#include "Game-Meta/Events/EventsInReports.h"
#include "Game-Meta/Quests/QuestCount.h"
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "app/ProgressData.h"
#include "core/ui/Popups.h"
#include "services/AnalyticsUtils.h"

// What a level means to the pond hop.
namespace Game {

QUEST_COUNT(IslandSteps, WipeOutData::Get().inActiveSession ? WipeOutData::Get().activeSession->currentStep : 0)

void WipeOutIsAtStake(Ecs::SystemManager&) {
  WipeOutData& data = WipeOutData::Get();
  // A concluded session may be marked as well, without effect: FollowTheClock looks at the mark
  // only while one is being played.
  if (data.inActiveSession) data.activeSession->failOnNewGameSession = true;
}

void HandleWipeOutLevelWin() {
  WipeOutData& data = WipeOutData::Get();
  // Without this check, a win after the end would touch a concluded session, or one that does not
  // exist.
  if (!data.IsWipeOutCurrentlyBeingPlayed()) return;
  data.StepWin();
  const int levelNo = LastUnlockedLevel();
  SDK::AnalyticsUtils::WipeOutStepReached(levelNo, data.activeSession->currentStep,
                                          EventsInReports::Now().adventurersGiftStep);
  if (data.activeSession->IsSessionWin())
    SDK::AnalyticsUtils::WipeOutCompleted(levelNo, NameOf(data.activeSession->wipeOutVersion));
}

bool TriggerWipeOutLevelLose() {
  WipeOutData& data = WipeOutData::Get();
  if (!data.IsWipeOutCurrentlyBeingPlayed()) return false;
  data.StepFail();
  SDK::AnalyticsUtils::WipeOutFailed(LastUnlockedLevel(), NameOf(data.activeSession->wipeOutVersion));
  return true;
}

void WinWipeOutStep(Ecs::SystemManager&) {
  HandleWipeOutLevelWin();
}

bool IsWipeOutPlayed() {
  return WipeOutData::Get().IsWipeOutCurrentlyBeingPlayed();
}

Routine LoseWipeOut(World& world) {
  // Asked first, because the loss itself ends the session: afterwards IsWipeOutPlayed would say
  // no.
  if (!TriggerWipeOutLevelLose()) co_return;
  const Entity popup = WipeOutPopupSystem::SpawnWipeOutPopup(world);
  while (popup.HasComponent<UI::PopupComp>()) co_await Frame();  // while it leaves, the lost level's would come again
}

}  // namespace Game
