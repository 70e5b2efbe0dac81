/*
 * Runs the hunt while the player is in the main menu. Each update settles a lost streak, brings
 * the rivals up to the present and then refreshes the button from the result. Whatever needs the
 * player's attention, such as the lesson, the end of a session or a new multiplier, is handed to
 * MainMenuScheduleSystem as a routine. These routines also change the shared AppleHuntData: the
 * lesson begins the first session, and the end of one pays its gift and begins the next.
 */
#include "Game-Meta/AppleHunt/AppleHuntMainMenuSystem.h"

#include "Game-Meta/AppleHunt/AppleHuntPopup.h"
#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(EventButtonCompAppleHunt, CongratsGiftPopupCompAppleHunt)
SYSTEM_PHASES(AppleHuntMainMenuSystem, Awake, Update, AskForLesson, AskForNews)

namespace {

bool isOpen() {
  return AppleHuntData::EventState() == EventVisibility::ShowUnlocked;
}

void letRivalsHunt() {
  if (TimeProvider::IsFrozen()) return;  // they would go back to when the player left, and live the hours since twice
  // One moment for all rivals, so that their apples can be compared. A rival whose kind is no
  // longer in the settings stands still but keeps his place.
  const DateTime now = AppleHuntData::Get().eventTimer.Now();
  for (OtherPlayerAppleHunt& rival : AppleHuntData::Get().sessionData.otherPlayers)
    if (const BotSettingsAppleHunt* kind = AppleHuntSettings::Get().GetBotSettingsById(rival.botId))
      rival.Simulate(now, *kind);
}

}  // namespace

void AppleHuntMainMenuSystem::Awake() {
  AppleHuntData::Get().CheckSession();
  AppleHuntData::Save();
}

void AppleHuntMainMenuSystem::Update() {
  if (isOpen()) AppleHuntData::Get().FollowSettings();
  AppleHuntSessionData& session = AppleHuntData::Get().sessionData;
  if (session.resetStreakOnNewSession) session.LoseStreak();  // the level was left in some other way than by a win
  // Before updateButton, which works out the player's place from the rivals' apples.
  letRivalsHunt();
  updateButton();
}

void AppleHuntMainMenuSystem::updateButton() {
  const EventVisibility state = AppleHuntData::EventState();
  const AppleHuntSettings& settings = AppleHuntSettings::Get();
  const AppleHuntData& hunt = AppleHuntData::Get();
  Q().For([&](Entity entity, const EventButtonCompAppleHunt& look, const EventButtonComp& button) {
    button.Show(entity, state, settings.unlockReachedLevel);
    if (state != EventVisibility::ShowUnlocked) return;
    look.rankTextGo->SetActive(hunt.tutorialShown);
    look.rankText->text = fmt::format("{0}", hunt.sessionData.GetPlayerOrder());
    // The multiplier last shown, not the present one: the text may change only when
    // showStreakChange has hidden it.
    look.multiplierText->text = fmt::format("x{0}", settings.Multiplier(hunt.lastShownStreakIdxOnMainMenu));
    button.timerText->text = !hunt.tutorialShown    ? "START"
                             : hunt.IsSessionOver() ? "FINISHED"
                                                    : TimeLeftText(hunt.eventTimer);
    const int reached = hunt.sessionData.GetGiftStepProgressFromCollectedApples().stepIndex;
    // Counts the gifts reached since the leaderboard was last opened: with two steps reached and
    // none shown the mark is 2. Opening the leaderboard makes both equal.
    button.Mark(hunt.tutorialShown ? reached - hunt.sessionData.playerShownProgress.stepIndex : 0);
    // endSession opens the leaderboard itself, so a tap meanwhile would open a second one. During
    // the lesson tutorialShown is still false, so the tap it waits for works even if the hunt has
    // run out by then.
    const bool isEndBeingTold =
        hunt.tutorialShown && hunt.IsSessionOver() && Get<MainMenuScheduleSystem>().HasRunningTask();
    if (entity.HasComponent<UI::ClickedComp>() && hunt.eventTimer.IsInitialized() && !isEndBeingTold)
      StartCoroutine(world(), AppleHuntPopupSystem::ShowLeaderboard(world()));
  });
}

void AppleHuntMainMenuSystem::AskForLesson() {
  if (isOpen() && !AppleHuntData::Get().tutorialShown)
    Get<MainMenuScheduleSystem>().Request("TutorialAppleHunt", showLesson());
}

void AppleHuntMainMenuSystem::AskForNews() {
  if (!isOpen()) return;
  const AppleHuntData& hunt = AppleHuntData::Get();
  if (hunt.IsSessionOver()) Get<MainMenuScheduleSystem>().Request("StartNewSessionAppleHunt", endSession());
  // Due as long as the two indices differ; showStreakChange makes them equal and so ends the
  // asking.
  if (hunt.sessionData.streakIdx != hunt.lastShownStreakIdxOnMainMenu)
    Get<MainMenuScheduleSystem>().Request("StartStreakChangeAnimTaskAppleHunt", showStreakChange());
}

// The first apple flies in, and where it goes the leaderboard is.
Routine AppleHuntMainMenuSystem::showLesson() {
  AppleHuntData& hunt = AppleHuntData::Get();
  SDK::AnalyticsUtils::AppleHuntUnlocked(LastUnlockedLevel());
  // The button opens nothing until the timer is initialized, so the session must begin before the
  // lesson points at it.
  hunt.StartNewSession();
  Get<CurrencySystem>().ForceSpawn(CurrencyType::AppleHuntCurrency);
  const Entity button = Q().Include<EventButtonCompAppleHunt>().Singleton();
  {
    Lesson lesson(world());
    lesson.Darken(0);
    co_await WaitSeconds(1);
    lesson.Darken(Lesson::kDark);
    co_await lesson.Point(GetGameObject(button), [this] { return !Q().Include<AppleHuntPopupComp>().IsEmpty(); });
    // Set and saved as soon as the leaderboard is open. A lesson broken off earlier is asked for
    // again, one broken off later is not.
    hunt.tutorialShown = true;
    AppleHuntData::Save();
    lesson.Darken(0);
    co_await WaitSeconds(1.5f);
  }
  co_await UntilGone(AppleHuntPopupSystem::ShowInfo(world()));
}

Routine AppleHuntMainMenuSystem::endSession() {
  AppleHuntData& hunt = AppleHuntData::Get();
  SDK::AnalyticsUtils::AppleHuntFinished(LastUnlockedLevel(), hunt.sessionData.GetPlayerOrder(),
                                         hunt.sessionData.collectedApple);
  GetCurrency(CurrencyType::AppleHuntCurrency).ForgetFlights();
  co_await UntilGone(Instantiate(world(), GetTemplate("EventEndPopupAppleHunt")));
  const int rank = hunt.sessionData.GetPlayerOrder();  // as he is shown it: the others go on collecting meanwhile
  co_await AppleHuntPopupSystem::ShowLeaderboard(world());
  // The next session starts a timer, so the time must be known first. From here to the save
  // nothing is awaited: gift, rank and new session change together, and no frame sees the gift
  // paid while the old session still stands.
  co_await UntilTimeIsKnown();

  std::vector<GiftGroup> gifts;
  for (const Gift& gift : AppleHuntSettings::Get().GetRankGift(rank).gifts)
    gifts.push_back(GiftGroup::SingleGift(gift.giftType, gift.amount));
  gifts = GiftGroup::MergeGifts(gifts);
  for (const GiftGroup& group : gifts) {
    group.Claim(world(), "rank_gift_apple_hunt");
    SDK::AnalyticsUtils::AppleHuntRankRewardClaimed(LastUnlockedLevel(), NameOf(group.gifts[0].giftType),
                                                    group.gifts[0].amount, rank);
  }
  // Before StartNewSession, which chooses the difficulty by the ranks of earlier sessions.
  hunt.completedSessionRanks.push_back(rank);
  hunt.StartNewSession();
  AppleHuntData::Save();
  co_await showRankGift(rank, std::move(gifts));
  co_await UntilGone(Instantiate(world(), GetTemplate("EventStartPopupAppleHunt")));
}

// The first three open a chest.
Routine AppleHuntMainMenuSystem::showRankGift(int rank, std::vector<GiftGroup> gifts) {
  constexpr const char* kMedals[] = {"#FFC93A", "#D5DCF4", "#F0A468"};
  const GiftGroup& prize = AppleHuntSettings::Get().GetRankGift(rank);
  Entity shown;
  // Ranks count from 1, so rank 2 takes kMedals[1]. The chest needs both a place among the three
  // and a prize in a box; a single gift takes the plain popup even at rank 1. The gifts are
  // claimed already, so this only shows them.
  if (rank <= std::ssize(kMedals) && prize.giftGroupType != GiftGroupType::Single)
    shown = GiftSystem::SpawnChestAnimation(
        prize, world(),
        &GetTemplate("ChestGiftPopupAppleHunt", {{"chest", BoxSprite(prize.giftGroupType)},
                                                 {"place", std::to_string(rank)},
                                                 {"medal", kMedals[rank - 1]}}));
  else
    shown = GiftSystem::SpawnUnclaimedGiftAnimation(gifts, world(), &GetTemplate("CongratsGiftPopupAppleHunt"));
  Q().For([&](const CongratsGiftPopupCompAppleHunt& popup) {
    ReplaceAll(popup.rankText->text, "{x}", std::to_string(rank));
  });
  co_await UntilGone(shown);
}

Routine AppleHuntMainMenuSystem::showStreakChange() {
  constexpr float kHidden = 0.15f;  // then the old text cannot be seen
  const auto look = Q().Include<EventButtonCompAppleHunt>().Singleton().GetComponent<EventButtonCompAppleHunt>();
  look.multiplier->Play("Base Layer.ShowStreak", 0, 0);
  co_await WaitSeconds(kHidden);
  AppleHuntData& hunt = AppleHuntData::Get();
  hunt.lastShownStreakIdxOnMainMenu = hunt.sessionData.streakIdx;
  // The button may go away during the animation; without the first test the routine would then ask
  // a missing animator.
  co_await Until([&] { return !look.multiplier || look.multiplier->NormalizedTime() >= 0.99f; });
}

}  // namespace Game
