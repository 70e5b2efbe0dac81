/*
 * Runs the lucky-time cycle in the main menu: a met condition leads to a draw, a won prize runs on
 * its timer, its end starts a cooldown, and after that the conditions are set up anew. Awake
 * fetches the levels played, EarlyUpdate counts them into the conditions, and only then does
 * AskForPrize hand the scheduler a routine that suits the current state. Both systems read the one
 * saved SessionEventData record, so a routine that changes it also changes the button and the
 * popup. The popup system fills in the popup and removes it when the prize's time is up.
 */
#include "Game-Meta/SessionEvent/SessionEventSystem.h"

#include <algorithm>

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/Events/EventButton.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventButtonCompSessionEvent, SessionEventPopupComp)
SYSTEM_PHASES(SessionEventMainMenuSystem, Awake, EarlyUpdate, Update, AskForPrize)
SYSTEM_PHASES(SessionEventPopupSystem, Update)

namespace {

SessionEventData& event() {
  return SessionEventData::Get();
}

std::string timeLeft() {
  return TimeFormatter::FormatTimeLeft(event().prizeTimer.GetTimeLeftOfFirst());
}

// Replaces the first {x} only, and leaves a text without one as it is: with an amount of 3, "x{x}"
// becomes "x3".
void fillIn(Text& text, int amount) {
  if (const auto place = text.text.find("{x}"); place != std::string::npos)
    text.text.replace(place, 3, std::to_string(amount));
}

}  // namespace

void SessionEventMainMenuSystem::Awake() {
  played = QuestLevelSummary::Get().StartedLevels();
  // State Prize without a prize is what a missed draw leaves behind. It gets another try only if
  // something was played, and the last level's result picks the group.
  if (!played->empty() && event().state == SessionEventState::Prize && !event().HasPrize())
    retryPrizeState = played->back().levelWon ? ConditionGroup::Win : ConditionGroup::Lose;
  // A prize for something that is not open to the player would change nothing, so the whole record
  // starts afresh, with its timers and miss count.
  const bool isPrizeGone = event().HasPrize() && !event().IsPrizeValid(event().activePrizeSettings->prizeType);
  if (!event().IsUnlocked() || isPrizeGone) event() = {};
}

void SessionEventMainMenuSystem::EarlyUpdate() {
  if (!event().IsUnlocked()) return;
  // Repeated each frame while the prize runs, so steps that were used up come back. Both indexes
  // get the same value, which keeps the old step from lagging behind the current one.
  if (event().IsActivePrize(PrizeType::AdventurersGiftAutoFill)) {
    AdventurersGiftData& gift = AdventurersGiftData::Get();
    gift.currentAdventurersGiftStepIndex = gift.oldStepIdxToProgressAnimation =
        AdventurersGiftSettings::Get().TotalStepCount();
  }
  // Comes before the played levels are counted, so that levels finished during the cooldown go to
  // the fresh conditions.
  if (event().state == SessionEventState::Cooldown && event().cooldownTimer.IsDone()) {
    event().state = SessionEventState::CheckConditions;
    event().activePrizeSettings.reset();
    event().cooldownTimer = {};
    event().ReInitializeConditions();
    SessionEventData::Save();
  }
  // The levels are counted once. Clearing them also opens the way for AskForPrize, which waits as
  // long as they are set.
  if (!played) return;
  for (Condition& condition : event().activeConditions) condition.Update(&*played);
  played.reset();
}

void SessionEventMainMenuSystem::Update() {
  const bool hasPrize = event().HasPrize();
  Q().Include<EventButtonCompSessionEvent>().For([&](Entity entity, const EventButtonComp& button) {
    button.Show(entity, hasPrize ? EventVisibility::ShowUnlocked : EventVisibility::Hide, 0);
    if (!hasPrize) return;
    button.timerText->text = timeLeft();
    button.Mark(0);
    if (entity.HasComponent<UI::ClickedComp>())
      SessionEventPopupSystem::InstantiatePopup(world(), *prefabs().sessionEventPopupPrefab, false);
  });
}

void SessionEventMainMenuSystem::AskForPrize() {
  auto& schedule = Get<MainMenuScheduleSystem>();
  if (!event().IsUnlocked() || played) return;
  // The order matters: a running prize holds back the new day, and the new day goes before
  // conditions and retries. The prize counts as present after its timer has run out, until
  // endPrize clears it.
  if (event().HasPrize()) {
    if (event().prizeTimer.IsDone()) schedule.Request("PrizeStateFinishedSessionEvent", endPrize());
  } else if (IsEventPeriodOver(event().eventPeriodTimer)) {
    schedule.Request("ResetSessionSessionEvent", startNewDay());
  } else if (event().state == SessionEventState::CheckConditions) {
    if (std::ranges::any_of(event().activeConditions, &Condition::IsMet))
      schedule.Request("CheckConditionMetSessionEvent", checkConditions());
  } else if (event().state == SessionEventState::Prize && retryPrizeState != ConditionGroup::None) {
    schedule.Request("RetryPrizeSetupSessionEvent", retryPrize());
  }
}

Routine SessionEventMainMenuSystem::startNewDay() {
  event().StartNewDay();
  co_return;
}

// One draw for the first condition that was met, whatever it brings.
Routine SessionEventMainMenuSystem::checkConditions() {
  // Saved before the draw: if the game is closed here, the next visit finds a miss that can be
  // retried, not the same condition still waiting for its draw.
  event().state = SessionEventState::Prize;
  event().activePrizeSettings.reset();
  SessionEventData::Save();
  for (std::size_t i = 0; i < event().activeConditions.size(); ++i) {
    Condition& condition = event().activeConditions[i];
    if (!condition.IsMet()) continue;
    // Groups belong to conditions by index, which holds only while both lists are equally long;
    // otherwise the settings are searched.
    const ConditionGroup group = event().conditionGroups.size() == event().activeConditions.size()
                                     ? event().conditionGroups[i]
                                     : SessionEventRemoteSettings::Get().GetConditionGroup(condition);
    // A condition without a group uses up no draw; the next one that is met gets it.
    if (group == ConditionGroup::None) continue;
    co_await tryToGivePrize(group);
    co_return;
  }
}

Routine SessionEventMainMenuSystem::retryPrize() {
  // Cleared before the draw, so a second miss is not retried until Awake finds another level
  // played.
  co_await tryToGivePrize(std::exchange(retryPrizeState, ConditionGroup::None));
}

Routine SessionEventMainMenuSystem::tryToGivePrize(ConditionGroup group) {
  // A miss shows nothing. After a win the routine lasts as long as the popup.
  if (event().TryToGivePrize(group))
    co_await UntilGone(SessionEventPopupSystem::InstantiatePopup(world(), *prefabs().sessionEventPopupPrefab, true));
}

Routine SessionEventMainMenuSystem::endPrize() {
  SDK::AnalyticsUtils::SessionEventFinished(LastUnlockedLevel(), NameOf(event().activePrizeSettings->prizeType));
  // The prize is cleared only once this popup is gone, so its rule still holds while the player
  // reads. The report above needs the prize's kind and so has to come before the reset too.
  co_await UntilGone(Instantiate(world(), *prefabs().sessionEventEndPopupPrefab));
  event().activePrizeSettings.reset();
  event().state = SessionEventState::Cooldown;
  event().cooldownTimer.Start(TimeSpan::FromMinutes(SessionEventRemoteSettings::Get().cooldownTimeMin));
  SessionEventData::Save();
}

const EventButtonCompSessionEvent& SessionEventMainMenuSystem::prefabs() {
  return Q().Include<EventButtonCompSessionEvent>().Singleton().GetComponent<EventButtonCompSessionEvent>();
}

Entity SessionEventPopupSystem::InstantiatePopup(World& world, const GameObject& look, bool showingFirstTime) {
  // Without a prize this falls back to the kind None.
  const PrizeSettings prize = event().activePrizeSettings.value_or(PrizeSettings());
  const Entity entity = Instantiate(world, look);
  const auto& popup = entity.GetComponent<SessionEventPopupComp>();
  popup.diveInTextGo->SetActive(showingFirstTime);
  popup.gotItTextGo->SetActive(!showingFirstTime);
  for (Transform* child : popup.prizeReferences->transform.Children()) {
    GameObject& model = child->gameObject;
    // The match is by exact name: a new kind of prize needs a child with the same name, or the
    // popup shows no model for it.
    model.SetActive(model.name == NameOf(prize.prizeType));
    if (model.ActiveSelf())
      for (Text* text : model.AllInChildren<Text>()) fillIn(*text, prize.amount);
  }
  const AdventurersGiftSettings& suitcase = AdventurersGiftSettings::Get();
  const AdventurersGiftStep full = suitcase.Step(suitcase.TotalStepCount());
  popup.timeBoosterAmountText->text = fmt::format("x{0}", full.timeBoosterCount);
  popup.tailCutterBoosterAmountText->text = fmt::format("x{0}", full.tailCutterBoosterCount);
  return entity;
}

void SessionEventPopupSystem::Update() {
  Q().For([](Entity entity, const SessionEventPopupComp& popup) {
    popup.durationText->text = timeLeft();
    // Destroying it also releases a routine that waits for the popup to go, so that the end of the
    // prize can follow.
    if (event().prizeTimer.IsDone()) entity.Destroy();
  });
}

}  // namespace Game
