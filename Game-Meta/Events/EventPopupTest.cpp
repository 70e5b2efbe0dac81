/*
 * Opens the popup of one event after another and moves the clock past the end of what it shows, to
 * see it close by itself. Each Case runs in the same order: begin fills the event's data, then the
 * menu starts, then open shows the popup. A separate test follows the text of a timer before,
 * during and after its period.
 */
#include "Game-Meta/Events/EventPopup.h"

#include <gtest/gtest.h>

#include "Game-Meta/AppleHunt/AppleHuntPopup.h"
#include "Game-Meta/DailyQuests/QuestPopup.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/MineDash/MineDashMenu.h"
#include "Game-Meta/MissionExpedition/ExpeditionPopup.h"
#include "Game-Meta/SeasonPass/SeasonPassPopup.h"
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "core/Coroutines.h"
#include "core/ui/Popups.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

const DateTime kNoon = DateTime::FromDate(2026, 3, 10, 12);

void beginRace(int wonStages) {
  MineDashData& race = MineDashData::Get();
  OpenAlone<MineDashSettings>();
  race.tutorialShown = true;
  race.sessionTimer.StartDaily(kNoon, 12, 0, 0);
  // With one stage won the race stands at stage 2. With all of them won there is no next stage, so
  // the minimum keeps it at the last.
  race.currentStage = std::min(wonStages + 1, MineDashSettings::StageCount);
  race.progressState = wonStages == MineDashSettings::StageCount ? ProgressStateMineDash::AllStagesCompleted
                                                                 : ProgressStateMineDash::WaitingStartNewStage;
}

struct Case {
  const char* name;
  int days;  // until it is over
  void (*begin)();
  void (*open)(World&);
};
// GoogleTest finds this by its name and prints a failed case with it; otherwise it would print the
// bytes of the struct.
void PrintTo(const Case& one, std::ostream* out) {
  *out << one.name;
}

// WonRace passes 3, which means a won race only as long as StageCount is 3; with more stages the
// race would wait for its next one. The quests open on their weekly page and are still expected to
// close after one day.
const Case kCases[] = {
    {"NextStageOfTheRace", 1, [] { beginRace(1); }, [](World& world) { JoinPopupSystemMineDash::Open(world, false); }},
    {"WonRace", 1, [] { beginRace(3); }, EventCompletedPopupSystemMineDash::Open},
    {"Hunt", 1,
     [] {
       OpenAlone<AppleHuntSettings>();
       AppleHuntData::Get().tutorialShown = true;
       AppleHuntData::Get().StartNewSession();
       AppleHuntData::Get().OnAfterPlayerLoaded();
     },
     [](World& world) { StartCoroutine(world, AppleHuntPopupSystem::ShowLeaderboard(world)); }},
    {"Quests", 1,
     [] {
       OpenAlone<QuestSettings>();
       QuestData::Get().tutorialShown = true;
       for (const QuestCategory category : {QuestCategory::Daily, QuestCategory::Weekly})
         QuestData::Get().ResetToNewSession(category);
     },
     [](World& world) { QuestPopupSystem::Open(world, QuestCategory::Weekly); }},
    {"Expedition", 3,
     [] {
       OpenAlone<MissionExpeditionSettings>();
       MissionExpeditionData::Get().tutorialShown = true;
       MissionExpeditionData::Get().ResetToNewSession();
     },
     [](World& world) { MissionExpeditionPopupSystem::Open(world); }},
    {"Season", 22,
     [] {
       OpenAlone<SeasonPassSettings>();
       SeasonPassData::Get().tutorialShown = true;
       SeasonPassData::Get().StartNewSeason();
     },
     [](World& world) { SeasonPassPopupSystem::Open(world); }},
};

class EventPopup : public testing::TestWithParam<Case> {};

TEST_P(EventPopup, ClosesWhenWhatItShowsIsOver) {
  OfferData::Get().lastRateUsShowDay = 100000;
  // The clock comes before begin, so that a session that starts now starts at noon, and the menu
  // comes after it, so that it finds the session running.
  TestTimeProvider::SetDateTime(kNoon);
  GetParam().begin();
  MenuRun menu(kNoon);
  GetParam().open(menu.GetWorld());
  menu.Frames(60);
  const Entity popup = UI::PopupStack::Topmost(menu.GetWorld());
  ASSERT_TRUE(popup.IsAlive());
  // Shows that the popup is not over from the start; otherwise the check at the end could pass
  // without the clock having done anything.
  EXPECT_TRUE(MayBegin(popup));
  TestTimeProvider::SetDateTime(kNoon.AddDays(GetParam().days));
  menu.Frames(3);
  // Closed may mean that the entity is gone or that it has merely lost its PopupComp.
  EXPECT_FALSE(popup.IsAlive() && popup.HasComponent<UI::PopupComp>());
}

// With the empty prefix a case is called EventPopup.ClosesWhenWhatItShowsIsOver/Hunt. GoogleTest
// wants these names unique, and of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, EventPopup, testing::ValuesIn(kCases), [](const auto& test) { return test.param.name; });

TEST(EventTimes, ThereIsNoClockBetweenTwoPeriods) {
  PeriodTimer day;
  EXPECT_EQ(TimeLeftText(day), "START");
  day.StartDaily(kNoon, 0, 0, 0);
  // The period runs from noon to midnight. After 11 hours one is left; after 12 nothing is left,
  // which gives an empty text and not "0m"; 18 hours past the end it is still empty and does not
  // go back to "START".
  for (const auto& [hours, text] : {std::pair{11, "1h 0m"}, {12, ""}, {30, ""}}) {
    TestTimeProvider::SetDateTime(kNoon + TimeSpan::FromHours(hours));
    EXPECT_EQ(TimeLeftText(day), text) << hours;
  }
}

}  // namespace
}  // namespace Game
