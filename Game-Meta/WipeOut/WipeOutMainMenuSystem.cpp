/*
 * Runs the event in the main menu: its button, its popups and what it asks the menu's schedule to
 * show. Update follows the clock first, so that the button and both popup systems work with the
 * same state in a frame. The three Ask methods look at that state and request a routine, for the
 * lesson, a step's result or the daily reminder. These routines last as long as their popups are
 * open.
 */
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/WipeOut/WipeOutMenu.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "engine/Templates.h"

namespace Game {

VES_COMPONENTS(EventButtonCompWipeOut)
SYSTEM_PHASES(WipeOutMainMenuSystem, PreAwake, Awake, Update, AskForLesson, AskForPopup, AskForReminder)

namespace {

using Quota = WipeOutData::DailyQuotaState;

bool isOpen() {
  return WipeOutData::EventState() == EventVisibility::ShowUnlocked;
}

// An ended session shows its result until it is left. After that the button counts down to the end
// of the pause for a loss, and otherwise to the next day.
std::string textOfButton(const WipeOutData& data) {
  if (data.inActiveSession) {
    const WipeOutSession& session = *data.activeSession;
    if (session.IsSessionWin()) return "WIN";
    if (session.sessionFailed) return "LOST";
    return TimeFormatter::FormatTimeLeft(session.sessionTimer.GetTimeLeftOfFirst());
  }
  if (data.dailyQuotaState == Quota::Available) return "START";
  if (data.dailyQuotaState == Quota::Lose)
    return TimeFormatter::FormatTimeLeft(data.sessionFailedTimer.GetTimeLeftOfFirst());
  return TimeLeftText(data.periodTimer);
}

// A session comes before the quota, so its result can be seen even when the quota says Won or
// Lose. InUse without a session opens nothing: it can remain when a session ended after its day,
// until the clock gives a new one.
void openFromButton(World& world) {
  const WipeOutData& data = WipeOutData::Get();
  if (data.inActiveSession)
    WipeOutPopupSystem::SpawnWipeOutPopup(world);
  else if (data.dailyQuotaState == Quota::Available)
    Instantiate(world, GetTemplate("JoinPopupWipeOut"));
  else if (data.dailyQuotaState != Quota::InUse)
    Instantiate(world, GetTemplate(data.dailyQuotaState == Quota::Won ? "AlreadyWonPopupWipeOut"
                                                                      : "AlreadyFailedPopupWipeOut"));
}

}  // namespace

void WipeOutMainMenuSystem::PreAwake() {
  Get<WipeOutPopupSystem>().PreAwake();
}

// While the event is not open, an old session is dropped. ResetSession first pays a step still
// due, and the save keeps both together.
void WipeOutMainMenuSystem::Awake() {
  if (isOpen()) return;
  WipeOutData::Get().ResetSession();
  WipeOutData::Save();
}

void WipeOutMainMenuSystem::Update() {
  WipeOutData::Get().FollowTheClock();
  updateButton();
  Get<WipeOutJoinSystem>().Update();
  Get<WipeOutPopupSystem>().Update();
}

void WipeOutMainMenuSystem::updateButton() {
  Q().Include<EventButtonCompWipeOut>().For([this](Entity entity, const EventButtonComp& button) {
    button.Show(entity, WipeOutData::EventState(), WipeOutSettings::Get().unlockReachedLevel);
    // Show runs for a locked event too, but its button gets no countdown and opens nothing.
    if (!isOpen()) return;
    button.timerText->text = textOfButton(WipeOutData::Get());
    if (entity.HasComponent<UI::ClickedComp>()) openFromButton(world());
  });
}

void WipeOutMainMenuSystem::AskForLesson() {
  const WipeOutData& data = WipeOutData::Get();
  // Who can't join now learns it later.
  if (isOpen() && !data.tutorialShown && !data.inActiveSession && data.dailyQuotaState == Quota::Available)
    Get<MainMenuScheduleSystem>().Request("WipeOutTutorialTaskId", showLesson());
}

void WipeOutMainMenuSystem::AskForPopup() {
  const WipeOutData& data = WipeOutData::Get();
  using State = WipeOutSession::PopupAnimationState;
  // Initial is not asked for here, since findPlayers opens that popup itself.
  if (isOpen() && data.inActiveSession &&
      (data.activeSession->popupAnimationState == State::StepWin ||
       data.activeSession->popupAnimationState == State::Fail))
    Get<MainMenuScheduleSystem>().Request("WipeOutStepTaskId", showStep());
}

void WipeOutMainMenuSystem::AskForReminder() {
  const WipeOutData& data = WipeOutData::Get();
  // The timer is started for a day when a reminder closes, so the next one can come after
  // midnight.
  if (isOpen() && !data.inActiveSession && data.dailyQuotaState == Quota::Available &&
      IsEventPeriodOver(data.joinPopupReminderTimer))
    Get<MainMenuScheduleSystem>().Request("JoinPopupWipeOutReminderTaskId", remind());
}

// The player joins his first session, and reads the rules.
Routine WipeOutMainMenuSystem::showLesson() {
  {
    // The inner block ends the lesson before the rules open on top of the session's popup.
    Lesson lesson(world());
    const Entity button = Q().Include<EventButtonCompWipeOut>().Singleton();
    co_await lesson.Point(GetGameObject(button), [this] { return !Q().Include<JoinPopupCompWipeOut>().IsEmpty(); });
    lesson.Darken(0);
    const auto& popup = Q().Singleton<JoinPopupCompWipeOut>().Get<JoinPopupCompWipeOut>();
    co_await lesson.Point(popup.joinButton->Owner(), [] { return WipeOutData::Get().inActiveSession; });
    if (!WipeOutData::Get().inActiveSession) co_return;  // he has closed the popup: the lesson comes again
    // Saved as soon as the session has begun. If the game is closed during the search, the lesson
    // does not come again.
    WipeOutData::Get().tutorialShown = true;
    WipeOutData::Save();
    // The search for players lies between joining and this popup, which holds the prefab needed
    // below.
    co_await Until([this] { return !Q().Include<WipeOutPopupComp>().IsEmpty(); });
  }
  Instantiate(world(), *Q().Singleton<WipeOutPopupComp>().Get<WipeOutPopupComp>().infoPopupPrefab);
}

Routine WipeOutMainMenuSystem::showStep() {
  // The player may have opened the session's popup from the button already. It is removed, so the
  // result is shown in a fresh one.
  Q().Include<WipeOutPopupComp>().DestroyAll();
  co_await UntilGone(WipeOutPopupSystem::SpawnWipeOutPopup(world()));
}

Routine WipeOutMainMenuSystem::remind() {
  Instantiate(world(), GetTemplate("JoinPopupWipeOut"));
  co_await Until([this] { return Q().Include<JoinPopupCompWipeOut>().IsEmpty(); });
  // Set after the popup is gone, whether the player joined or closed it. A game closed before that
  // leaves the reminder due.
  WipeOutData::Get().joinPopupReminderTimer.StartDaily(TimeProvider::Now(), 0, 0, 0);
}

}  // namespace Game
