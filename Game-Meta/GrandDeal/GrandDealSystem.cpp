/*
 * Carries a saved grand deal session through a visit to the main menu. Awake settles what has
 * changed since the last visit, Update counts the played levels into the steps and activates a
 * bought pass, and the two asking phases hand routines to the menu's schedule. Those routines
 * begin, end or show the session. Phases and routines share the members: coins paid but not yet
 * shown, whether the levels are counted, and whether the popup has news.
 */
#include "Game-Meta/GrandDeal/GrandDealSystem.h"

#include <algorithm>

#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/GrandDeal/GrandDealPopup.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/Popups.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

SYSTEM_PHASES(GrandDealSystem, Awake, Update, AskForLesson, AskForPopups)

namespace {

// Indexes from 0, so the popup comes up by itself after the first, fifth and tenth step.
constexpr std::size_t kStepsThatOpenThePopup[] = {0, 4, 9};

GrandDealSessionData& deal() {
  return GrandDealData::Get().currentSessionData;
}

}  // namespace

void GrandDealSystem::Awake() {
  GrandDealData& data = GrandDealData::Get();
  if (!GrandDealData::IsUnlocked()) {
    // Paying reads the steps of the session, so it goes before EndSession.
    unshown = payFinishedSteps();
    data.EndSession();
    data.tutorialShown = false;
  } else if (data.inActiveSession) {
    if (data.HasOtherSteps()) {
      unshown = payFinishedSteps();
      const PeriodTimer& period = deal().eventPeriodTimer;
      // The new steps keep the days of the old session; both times are read from its timer before
      // the call.
      data.StartNewSession({period.GetStartTime(), period.GetEndTime()});
    }
    data.RenewChangedSteps();
    played = QuestLevelSummary::Get().StartedLevels();
  }
  GrandDealData::Save();
}

void GrandDealSystem::Update() {
  const GrandDealData& data = GrandDealData::Get();
  if (GrandDealData::IsUnlocked() && data.inActiveSession) {
    // A pass bought while no deal is on offer stays in the count until one is.
    if (data.unactivatedBoughtPassCount > 0 && data.IsOnOffer() && !TimeProvider::IsFrozen()) activate();
    const auto& configs = GrandDealRemoteSettings::Get().questConfigArray;
    for (std::size_t i = 0; data.tutorialShown && i < deal().activeQuests.size(); ++i) {
      // The levels are handed over in the first Update after Awake and null later, so no level
      // counts twice.
      if (!deal().activeQuests[i].Update(*configs.at(i).questConfig, played ? &*played : nullptr, WhileLocked::Counts))
        continue;
      SDK::AnalyticsUtils::GrandDealStepCompleted(LastUnlockedLevel(), static_cast<int>(i) + 1);
      // The flag is only added to, so a step outside the list does not take back an earlier wish
      // for the popup.
      openPopup |= std::ranges::count(kStepsThatOpenThePopup, i) > 0;
    }
  }
  played.reset();
  hasCounted = true;
}

void GrandDealSystem::activate() {
  deal().grandDealPassActivated = true;
  --GrandDealData::Get().unactivatedBoughtPassCount;
  GrandDealData::Save();
  SDK::AnalyticsUtils::GrandDealOfferActivated(LastUnlockedLevel(), deal().activeProductId, deal().DaysLeft());
}

void GrandDealSystem::AskForLesson() {
  if (GrandDealData::IsUnlocked() && !GrandDealData::Get().tutorialShown && GrandDealData::GetStartAndEndDate())
    Get<MainMenuScheduleSystem>().Request("TutorialGrandDealTaskId", showTutorial());
}

void GrandDealSystem::AskForPopups() {
  auto& schedule = Get<MainMenuScheduleSystem>();
  const GrandDealData& data = GrandDealData::Get();
  // Stands before the check for unlocking, because Awake also pays when the deal has been locked.
  if (!unshown.empty()) return schedule.Request("TimeEndGrandDealTaskId", showPaid());
  if (!GrandDealData::IsUnlocked() || !data.tutorialShown || !hasCounted) return;
  if (!data.inActiveSession) {
    if (GrandDealData::GetStartAndEndDate()) schedule.Request("SessionStartGrandDealTaskId", startSession());
  } else if (GrandDealData::IsSessionOver()) {
    schedule.Request("TimeEndGrandDealTaskId", endSession());
  } else if (openPopup) {
    schedule.Request("ShowGrandDealPopUpTaskId", showPopup());
  }
}

// The player opens the deal, sees its steps, and then how it works.
Routine GrandDealSystem::showTutorial() {
  const auto popups = [this] { return UI::PopupStack::Count(world()); };
  co_await startSession();
  // startSession has set it, but here the player opens the popup himself.
  openPopup = false;
  co_await Frame();  // the button appears with the deal
  Lesson lesson(world());
  co_await lesson.Point(GetGameObject(Q().Include<EventButtonCompGrandDeal>().Singleton()),
                        [&] { return popups() > 0; });
  lesson.Darken(0);
  co_await WaitSeconds(1);
  lesson.Darken(Lesson::kDark);
  // The popup may have been closed during the second of waiting; then this part is left out and
  // the lesson still counts as shown.
  if (const auto popup = Q().Include<GrandDealPopupComp>(); !popup.IsEmpty())
    co_await lesson.Point(popup.Singleton().GetComponent<GrandDealPopupComp>().infoButton->Owner(),
                          [&] { return popups() > 1; });
  GrandDealData::Get().tutorialShown = true;
  GrandDealData::Save();
}

Routine GrandDealSystem::startSession() {
  GrandDealData& data = GrandDealData::Get();
  if (const auto window = data.GetStartAndEndDate()) data.StartNewSession(*window);
  GrandDealData::Save();
  openPopup = true;
  co_return;
}

Routine GrandDealSystem::endSession() {
  // Read while the session still stands, since it is needed after EndSession.
  const bool wasActivated = deal().grandDealPassActivated;
  unshown = payFinishedSteps();
  SDK::AnalyticsUtils::GrandDealFinished(LastUnlockedLevel(), deal().activeProductId, wasActivated);
  GrandDealData::Get().EndSession();
  GrandDealData::Save();
  if (wasActivated) co_await UntilGone(Instantiate(world(), *prefabs().sessionEndedPopupPrefab));
  if (!unshown.empty()) co_await showPaid();
}

Routine GrandDealSystem::showPaid() {
  // Emptied before the animation, so that AskForPopups does not ask for the same coins again.
  const std::vector<GiftGroup> shown = std::exchange(unshown, {});
  co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(shown, world(), &*prefabs().unclaimedGiftPopupPrefab));
}

Routine GrandDealSystem::showPopup() {
  openPopup = false;
  co_await UntilGone(GrandDealPopupSystem::Open(world()));
}

const EventButtonCompGrandDeal& GrandDealSystem::prefabs() {
  return Q().Include<EventButtonCompGrandDeal>().Singleton().GetComponent<EventButtonCompGrandDeal>();
}

// What was finished and not claimed is the player's, if he has bought the deal. Empty when there is nothing.
std::vector<GiftGroup> GrandDealSystem::payFinishedSteps() {
  // A step without a prize is marked as claimed and adds nothing. With steps 0 and 3 claimable and
  // step 2 claimed before, the sum is the prizes of 0 and 3.
  int sum = 0;
  for (std::size_t i = 0; i < deal().activeQuests.size(); ++i) {
    if (!deal().CanClaim(i)) continue;
    deal().activeQuests[i].claimed = true;
    if (i < deal().coinPrizes.size()) sum += deal().coinPrizes[i];
    SDK::AnalyticsUtils::GrandDealStepClaimed(LastUnlockedLevel(), static_cast<int>(i) + 1);
  }
  if (sum == 0) return {};
  const GiftGroup coins = GiftGroup::SingleGift(GiftType::Coin, sum);
  // The coins are credited here as one gift; the callers use the returned group for showing it.
  coins.Claim(world(), "grand_deal_reward_unclaimed");
  ProcessClaimedGifts(world());  // in the same write of the document as the end of the steps
  return {coins};
}

}  // namespace Game
