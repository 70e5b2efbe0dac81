/*
 * Shows the heart rush in the main menu and takes the player through it. Update first moves the
 * race data along, then sets the button and the open popups from it, so they agree within a frame.
 * The button leads to the start popup or to the race, depending on the state; the start popup runs
 * a search and then starts the race. The lesson only points at these same buttons and watches
 * which popups exist.
 */
#include "Game-Meta/HeartRush/HeartRushSystem.h"

#include <numeric>

#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/Events/Leaderboard.h"
#include "Game-Meta/Events/Rivals.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/HeartRush/HeartRushData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "app/profile/ProfileAvatar.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "engine/Templates.h"

namespace Game {

VES_COMPONENTS(HeartRushButtonComp, HeartRushStartEventPopupComp, HeartRushPopupComp)

using enum HeartRushEventState;

namespace {

HeartRushData& race() {
  return HeartRushData::Get();
}

bool isOver() {
  return race().eventState == Finished || race().eventState == FinishedWaitingForNext;
}

bool mayStart() {
  return race().GetAvailableState() == EventVisibility::ShowUnlocked;
}

// The way into a race, or the race.
void openPopup(World& world) {
  // The start popup goes away when the time for starting runs out. Once a race runs, that
  // condition no longer closes it, and startRace does so itself. The race popup stays until the
  // state is Idle again, on a later day.
  if (race().eventState == Idle)
    CloseWhen(Instantiate(world, GetTemplate("HeartRushStartPopup")),
              [] { return race().eventState == Idle && !mayStart(); });
  else
    CloseWhen(Instantiate(world, GetTemplate("HeartRushPopup")), [] { return race().eventState == Idle; });
}

std::string timeLeft() {
  return HeartRushUtils::TimeSpanText(race().GetEventRemainingTime());
}

void showRacers(World& world, const HeartRushPopupComp& popup) {
  Transform& list = popup.entryLayout->transform;
  // The children are copied into a vector first, so that destroying them cannot disturb the list
  // being walked.
  for (Transform* old : std::vector(list.Children().begin(), list.Children().end())) old->gameObject.Destroy();
  const HeartRushRacer* player = race().GetPlayerRacer();
  if (!player) return;
  // The player is given by his points and place and the rivals as a list, which is already sorted
  // by points. A gift is shown for the first place alone.
  Standings standings{.playerCount = player->winPoint, .playerPlace = race().PlayerStanding(), .giftOf = [](int place) {
                        return place == 1 ? &HeartRushSettings::Get().heartRushReward : nullptr;
                      }};
  for (const HeartRushRacer& racer : race().racers)
    if (!racer.isPlayer)
      standings.rivals.push_back({BotUsernameContainer::Instance().GetUsername(racer.nameIdx),
                                  ProfileAvatar::GetOtherPlayerAvatar(racer.iconIdx).avatar, racer.winPoint});
  ShowLeaderboard(world, list, standings, "heart");
}

}  // namespace

void HeartRushSystem::Update() {
  if (HeartRushSettings::Get().enabled) race().Update();
  updateButtons();
  Q().For([&](Entity entity, HeartRushStartEventPopupComp& popup) {
    popup.timeText->text = timeLeft();
    // The order matters: the mark for searching is set last, when the click counts and a start is
    // allowed. It also keeps a second click from starting a second search.
    if (popup.startButton->clicked && MayBegin(entity) && !std::exchange(popup.isSearching, true))
      StartCoroutine(world(), startRace(entity));
  });
  Q().Include<HeartRushPopupComp>().For([this](Entity entity) { updatePopup(entity); });
}

void HeartRushSystem::updateButtons() {
  const EventVisibility state = race().GetAvailableState();
  Q().For([&](Entity entity, const HeartRushButtonComp& look, const EventButtonComp& button) {
    button.Show(entity, state, HeartRushSettings::Get().unlockedReachLevel);
    if (state != EventVisibility::ShowUnlocked) return;
    // Without racers the place is -1, so nobody is first and no prize is offered.
    const bool isFirst = race().PlayerStanding() == 1, hasPrize = isFirst && !race().giftClaimed;
    look.standingGO->SetActive(race().eventState != Idle);
    look.standingText->text = std::to_string(race().PlayerStanding());
    // Idle shows "Start" and a running race its time. After the end a winner reads "Claim" until
    // he has taken the prize; everyone else reads "Finished".
    button.timerText->text = race().eventState == Idle ? "Start"
                             : !isOver()               ? timeLeft()
                             : hasPrize                ? "Claim"
                                                       : "Finished";
    if (!entity.HasComponent<UI::ClickedComp>()) return;
    openPopup(world());
    // Who is not first has nothing to claim, so for him opening the result settles the race. A
    // winner stays in Finished until he claims.
    if (race().eventState == Finished && !isFirst) race().eventState = FinishedWaitingForNext;
  });
}

void HeartRushSystem::updatePopup(Entity entity) {
  auto& popup = entity.GetComponent<HeartRushPopupComp>();
  const auto& racers = race().racers;
  // The sum of all points serves as a sign of change: a win raises it, and then the list is built
  // anew instead of in every frame.
  const int points = std::accumulate(racers.begin(), racers.end(), 0,
                                     [](int sum, const HeartRushRacer& racer) { return sum + racer.winPoint; });
  if (std::exchange(popup.shownPoints, points) != points) showRacers(world(), popup);
  popup.timeText->text = timeLeft();
  if (popup.infoButton->clicked) Instantiate(world(), GetTemplate("HeartRushInfoPopup"));

  const int place = race().PlayerStanding();
  popup.loseGO->SetActive(isOver() && place != 1);
  popup.claimButton->SetGameObjectActive(isOver() && place == 1 && !race().giftClaimed);
  if (isOver()) popup.finalStandingText->text = fmt::format("Your place: {0}", place);
  // Marked as claimed before anything is paid, so another click finds the mark and returns.
  // Without a click the mark is not touched.
  if (!popup.claimButton->clicked || std::exchange(race().giftClaimed, true)) return;
  const GiftGroup& gifts = HeartRushSettings::Get().heartRushReward;
  gifts.Claim(world(), "heartRush");
  // From here on the event is no longer available, until the next day brings it back to Idle.
  race().eventState = FinishedWaitingForNext;
  GiftSystem::SpawnUnclaimedGiftAnimation(GiftGroup::MergeGifts({gifts}), world());
  entity.GetComponent<UI::PopupComp>().closePopup = true;
}

Routine HeartRushSystem::startRace(Entity startPopup) {
  // A copy, because the routine goes on over many frames in which the popup may disappear.
  const HeartRushStartEventPopupComp popup = startPopup.GetComponent<HeartRushStartEventPopupComp>();
  const int count = HeartRushSettings::Get().participantCount;
  popup.startButton->SetGameObjectActive(false);
  // While the search runs the player cannot close the popup with its buttons.
  for (const auto& button : startPopup.GetComponent<UI::PopupComp>().closeButtonMonoList)
    button->SetGameObjectActive(false);
  popup.searchStateGO->SetActive(true);
  // Begins at 2, since the player and a first rival are there. With five participants it goes from
  // 2/5 to 5/5, with a wait of up to a second after each. It is for show: the rivals are drawn in
  // StartHeartRush.
  for (int found = 2; found <= count; ++found) {
    popup.searchPlayerCountText->text = fmt::format("{0}/{1}", found, count);
    co_await WaitSeconds(Random::Range(0.05f, 1.0f));
  }
  co_await WaitSeconds(0.5f);
  // The race is measured by the clock, so it must not start before the time is known.
  co_await UntilTimeIsKnown();
  if (!startPopup.IsAlive() || !MayBegin(startPopup)) co_return;  // it took too long
  race().StartHeartRush();
  HeartData::Get().EarnUnlimitedHeart(HeartRushSettings::Get().heartRushEventDuration.Span());
  HeartData::Save();
  // Has to come after the start of the race: while the state is Idle this would open the start
  // popup again. It also comes before the start popup is closed, because the lesson gives up when
  // it finds neither of the two.
  openPopup(world());
  startPopup.GetComponent<UI::PopupComp>().closePopup = true;
}

void HeartRushSystem::AskForLesson() {
  if (race().GetAvailableState() == EventVisibility::ShowUnlocked && !race().tutorialShown)
    Get<MainMenuScheduleSystem>().Request("HeartRushTutorialTaskId", showLesson());
}

Routine HeartRushSystem::showLesson() {
  const auto startPopup = [this] { return Q().Include<HeartRushStartEventPopupComp>(); };
  {
    // The block ends the lesson's pointing before the wait for the search below.
    Lesson lesson(world());
    co_await lesson.Point(GetGameObject(Q().Include<HeartRushButtonComp>().Singleton()),
                          [&] { return !startPopup().IsEmpty(); });
    co_await WaitSeconds(0.35f);
    // The popup may have gone during the short wait; then there is nothing to point at and the
    // step is left out.
    const Entity popup = startPopup().IsEmpty() ? Entity::Null : startPopup().Singleton();
    if (popup.IsAlive())
      co_await lesson.Point(popup.GetComponent<HeartRushStartEventPopupComp>().startButton->Owner(), [popup] {
        // Ends also when the popup disappears, or the lesson would wait for a button that is gone.
        return !popup.IsAlive() || popup.GetComponent<HeartRushStartEventPopupComp>().isSearching;
      });
  }
  const auto hasBegun = [this] { return !Q().Include<HeartRushPopupComp>().IsEmpty(); };
  // Either the race has opened its popup, or the start popup went away without one. In the second
  // case the lesson is not marked as shown and can come again.
  co_await Until([&] { return hasBegun() || startPopup().IsEmpty(); });
  if (!hasBegun()) co_return;
  Instantiate(world(), GetTemplate("HeartRushInfoPopup"));
  race().tutorialShown = true;
}

}  // namespace Game
