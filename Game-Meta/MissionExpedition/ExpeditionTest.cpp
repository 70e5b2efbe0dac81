/*
 * Drives the expedition event from outside: the tests move a fake clock, edit the live session and
 * settings in place, then let a MenuRun step frames and look at what changed. The fixture begins
 * with a fresh weekday session whose lesson counts as shown, and its helpers hand out references
 * into that session or into the open popup. Data, settings and clock are prepared before the
 * MenuRun they are meant for, since its first frames already act on them. Taps and clicks are
 * mostly followed by more frames, because popups need time to open and leave.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/MissionExpedition/ExpeditionPopup.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "engine/Json.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

// The default member initialisers at the bottom run before the constructor body, so now and data
// are ready when the body uses them.
class Expedition : public testing::Test {
 protected:
  Expedition() {
    // Settings and clock come before ResetToNewSession, which picks the quest set and its period
    // from both.
    OpenAlone<MissionExpeditionSettings>();
    TestTimeProvider::SetDateTime(now);
    data.ResetToNewSession();
    data.tutorialShown = true;
  }
  // Static so that lambdas without a capture, such as isRefused below, can call it.
  static MissionExpeditionSettings& settings() { return GlobalSettings<MissionExpeditionSettings>::Instance(); }
  MissionExpeditionSetData& way() { return data.currentExpeditionSetData; }
  ActiveQuest& quest(std::size_t stage, std::size_t index) {
    return way().stageActiveQuestsInfoList[stage].activeQuestList[index];
  }
  // Changes the quests alone: stageRewardClaimed and currentStageIndex stay as they are, so a test
  // that needs them moved does it itself.
  void complete(std::size_t stage, bool claimed) {
    for (ActiveQuest& one : way().stageActiveQuestsInfoList[stage].activeQuestList) {
      one.runState = QuestRunState::Completed;
      one.claimed = claimed;
    }
  }
  // Only queues level summaries. The quests take them in when a MenuRun steps its frames.
  void win(int levels) {
    for (int i = 0; i < levels; ++i)
      QuestLevelSummary::Get().levelDataList.push_back({.levelWon = true, .tryCount = 1, .levelStarted = true});
  }
  // Needs the popup to be open. The same index means another quest once another tab is chosen,
  // because the cards show the stage of the current tab.
  const QuestCardComp& card(MenuRun& menu, std::size_t index) {
    return menu.The<MissionExpeditionPopupComp>().cardEntities[index].GetComponent<QuestCardComp>();
  }
  const StageTabComp& tab(MenuRun& menu, std::size_t index) {
    return menu.The<MissionExpeditionPopupComp>().stageTabs[index].GetComponent<StageTabComp>();
  }

  DateTime now = DateTime::FromDate(2026, 3, 10, 12);  // a Tuesday
  MissionExpeditionData& data = MissionExpeditionData::Get();
};

// While its popup leaves.
TEST_F(Expedition, AShorterWayMayFollow) {
  // Thursday, one minute before the weekday period ends. The two minutes added further down lead
  // to Friday 00:01, while the popup is still open.
  TestTimeProvider::SetDateTime(now = DateTime::FromDate(2026, 3, 12, 23, 59));
  data.ResetToNewSession();
  auto& ways = settings().questConfigBundleList;
  // The running set keeps its length and the others shrink to two stages, so the popup was built
  // for more stages than the next way has.
  for (int i = 0; i < std::ssize(ways); ++i)
    if (i != way().currentSetIndex) ways[static_cast<std::size_t>(i)].stageQuestsAndGiftsArray.resize(2);
  MenuRun menu(now);
  menu.Frames(30);
  MissionExpeditionPopupSystem::Open(menu.GetWorld());
  menu.Frames(60);
  TestTimeProvider::SetDateTime(now + TimeSpan::FromMinutes(2));
  menu.Frames(5);
  menu.The<UI::PopupComp>().closePopup = true;
  menu.Frames(90);
  EXPECT_EQ(way().stageActiveQuestsInfoList.size(), 2u);
}

TEST_F(Expedition, HasAWayForWeekdaysAndOneForWeekends) {
  // Four sets make two pairs of weekday and weekend: 0 with 1, and 2 with 3.
  settings().questConfigBundleList.resize(4);
  const auto startOn = [&](int day, int hour) {
    TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, day, hour));
    data.ResetToNewSession();
    return way().currentSetIndex;
  };
  // The test leaves open which pair this week has. With monday at 0 the other pair begins at 2,
  // with monday at 2 it begins at 0.
  const int monday = startOn(2, 0), otherWeek = 2 - monday;
  EXPECT_TRUE(monday == 0 || monday == 2);
  EXPECT_EQ(way().periodTimer.GetEndTime(), DateTime::FromDate(2026, 3, 6));
  // The end of a period is exclusive: Thursday 23:00 still belongs to the weekdays, Friday 0:00
  // already to the weekend.
  EXPECT_EQ(startOn(5, 23), monday);
  EXPECT_EQ(way().periodType, MissionExpeditionPeriodType::Weekday);
  EXPECT_EQ(startOn(6, 0), monday + 1);
  EXPECT_EQ(way().periodTimer.GetEndTime(), DateTime::FromDate(2026, 3, 9));
  // With monday at 0, a session begun on Friday gets set 1, but one begun on Sunday gets set 3,
  // although both lie in the same period.
  EXPECT_EQ(startOn(8, 12), otherWeek + 1) << "a Sunday takes the next week's";
  EXPECT_EQ(way().periodTimer.GetStartTime(), DateTime::FromDate(2026, 3, 6));
  EXPECT_EQ(startOn(9, 0), otherWeek);
}

TEST_F(Expedition, IsOverWhenItsTimeOrItsSettingsAreGone) {
  EXPECT_FALSE(data.IsSessionOver());
  const MissionExpeditionData before = data;
  // Puts the data back before each change and the clock back after it, so the cases do not build
  // on each other.
  const auto isOverAfter = [&](auto change) {
    data = before;
    change();
    const bool isOver = data.IsSessionOver();
    TestTimeProvider::SetDateTime(now);
    return isOver;
  };
  EXPECT_TRUE(isOverAfter([&] { TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 13)); }));
  EXPECT_TRUE(isOverAfter([&] { TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 2, 20)); })) << "clock ahead";
  // A quest of a later stage is enough: one unknown order ID ends the whole session.
  EXPECT_TRUE(isOverAfter([&] { quest(3, 1).questOrderID = "gone"; }));
  EXPECT_TRUE(isOverAfter([&] { way().currentSetIndex = 40; }));
  EXPECT_TRUE(isOverAfter([&] { way().currentStageIndex = -3; }));
  EXPECT_TRUE(isOverAfter([&] { data = {}; }));
  // An index past the last stage means that the way is finished, which is valid until its time
  // runs out. A negative one is not.
  EXPECT_FALSE(isOverAfter([&] { way().currentStageIndex = 900; })) << "waits for the next one";
}

// Nobody reads the settings of the events that this test leaves out: they count as switched off.
TEST_F(Expedition, OtherQuestsStandInForThoseOfEventsThatAreOff) {
  // The test relies on the collection entry being the last in the list, and the assertion stops it
  // if that changes.
  auto& pieces = settings().questFallBackList.back();
  ASSERT_EQ(pieces.fallbackRequiredEvent, FallbackRequiredEvent::Collection);
  MissionExpeditionQuestConfig wanted;
  ReadJson(R"({"questConfig": {"type": "CollectCollectionPieceQuestConfig", "orderID": "pieces", "targetPiece": 3}})",
           wanted, Dialect::Authored);
  const QuestConfig& needsCollection = *wanted.questConfig;
  BeginTestSeason();
  // Compares addresses: while the collection runs, the very same config comes back and not a copy.
  EXPECT_EQ(&settings().InForce(needsCollection), &needsCollection);
  GlobalSettings<CollectionRemoteSettings>::Instance().enabled = false;
  EXPECT_EQ(settings().InForce(needsCollection).orderID, "exp-no-pieces");

  // Between two visits: what is done stays.
  pieces.idFallbackRequired = "win_level_quest";
  quest(0, 0).runState = QuestRunState::Completed;
  MenuRun menu(now);
  menu.Frames(2);
  EXPECT_EQ(quest(0, 0).questOrderID, "exp1-1a");
  EXPECT_EQ(quest(1, 0).questOrderID, "exp-no-pieces");
  EXPECT_EQ(quest(1, 0).runState, QuestRunState::Locked);
}

TEST_F(Expedition, TheFirstOneComesWithALesson) {
  // Clears tutorialShown along with the session, and empty data count as over, so the menu has to
  // begin a new session by itself.
  data = {};
  MenuRun menu(now);
  menu.Frames(5);
  EXPECT_TRUE(menu.Has<Tutorial::HighlightUIComp>());
  MenuRun::Tap(GetGameObject(menu.GetWorld().Q().Include<EventButtonCompMissionExpedition>().Singleton()));
  menu.Frames(150);
  ASSERT_TRUE(menu.Has<MissionExpeditionPopupComp>());
  MenuRun::Tap(menu.The<MissionExpeditionPopupComp>().infoButton->Owner());
  menu.Frames(40);
  EXPECT_FALSE(menu.Has<Tutorial::HighlightUIComp>());
  EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), 2);
  EXPECT_FALSE(data.tutorialShown);
  // The info popup lies on top of the expedition popup. The lesson counts as shown after both have
  // been closed.
  for (int i = 0; i < 2; ++i) {
    UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
    menu.Frames(60);
  }
  EXPECT_TRUE(data.tutorialShown);
}

TEST_F(Expedition, ClaimedQuestsOpenTheChestAndTheNextStage) {
  win(9);  // enough for "win 4 levels", and "win 9" of the next stage
  complete(0, true);
  // A fresh, unclaimed quest replaces the first one and is now all that keeps the stage from being
  // finished. The nine wins will complete it.
  quest(0, 0) = ActiveQuest(*settings().GetQuestConfigByOrderID("exp1-1a"), QuestRunState::Locked);
  MenuRun menu(now);
  menu.Frames(180);
  ASSERT_TRUE(menu.Has<MissionExpeditionPopupComp>()) << "a quest of this stage is done";
  EXPECT_EQ(quest(1, 0).runState, QuestRunState::Completed) << "locked ones count, too";
  EXPECT_EQ(quest(1, 1).runState, QuestRunState::Locked);

  menu.Click(tab(menu, 1).stageTabButton);
  menu.Frames(60);
  EXPECT_TRUE(card(menu, 0).claimStateGO->ActiveSelf());
  // The card offers its claim button because the quest is done, but the click has no effect while
  // the current stage is still 0.
  menu.Click(card(menu, 0).claimButtonMono);
  EXPECT_FALSE(quest(1, 0).claimed) << "its stage is not reached";

  menu.Click(tab(menu, 0).stageTabButton);
  menu.Frames(60);
  EXPECT_FALSE(tab(menu, 0).claimStageGO->ActiveSelf());
  menu.Click(card(menu, 0).claimButtonMono);
  menu.Frames(90);
  EXPECT_TRUE(quest(0, 0).claimed);
  EXPECT_TRUE(tab(menu, 0).claimStageGO->ActiveSelf());

  // Read after the quest was claimed, so the 20 coins below are the chest's alone.
  const int gold = CurrencyData::Get().goldCoin;
  for (int i = 0; i < 2; ++i) menu.Click(tab(menu, 0).stageTabButton);
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + 20) << "once, and before anything is shown";
  EXPECT_EQ(way().currentStageIndex, 1);
  EXPECT_TRUE(menu.Has<ChestGiftPopupComp>());
  for (int tap = 0; tap < 2; ++tap) {
    menu.Frames(90);
    MenuRun::Tap(GetGameObject(menu.GetWorld().Q().Include<ChestGiftPopupComp>().Singleton()));
  }
  menu.Frames(200);
  EXPECT_FALSE(menu.Has<ChestGiftPopupComp>());
  EXPECT_EQ(menu.The<MissionExpeditionPopupComp>().currentTabIndex, 1);
  EXPECT_FALSE(card(menu, 0).IsLocked());
}

TEST_F(Expedition, ChestsOfFinishedStagesAreNotLost) {
  // The first stage is settled, the second is done with its chest still closed, and the fourth is
  // done behind an unfinished third.
  complete(0, true);
  way().stageActiveQuestsInfoList[0].stageRewardClaimed = true;
  way().currentStageIndex = 1;
  complete(1, false);
  complete(3, false);  // cannot be reached
  // Friday morning, when the weekday session has run out. It must be set before the MenuRun is
  // made, which takes its time from now.
  now = DateTime::FromDate(2026, 3, 13, 9);
  const int gold = CurrencyData::Get().goldCoin;
  MenuRun menu(now);
  menu.Frames(60);
  EXPECT_TRUE(menu.Has<UnclaimedGiftPopupComp>());
  const int paid = CurrencyData::Get().goldCoin - gold;
  EXPECT_GE(paid, 30);
  EXPECT_LT(paid, 90) << "only that of the second stage";
  EXPECT_EQ(way().periodType, MissionExpeditionPeriodType::Weekend);
  EXPECT_EQ(way().currentStageIndex, 0);
  menu.The<UI::PopupComp>().closePopup = true;
  menu.Frames(120);
  EXPECT_TRUE(menu.Has<MissionExpeditionPopupComp>());
  // Closing the popup must not pay the same chest again.
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + paid);
}

TEST_F(Expedition, RefusesSettingsThatWouldBreakAWay) {
  // The untouched settings have to pass first, or the refusals below would prove nothing.
  settings().Check();
  const auto isRefused = [](void (*change)(MissionExpeditionSettings&)) {
    // Works on a copy, so each case spoils one thing in otherwise valid settings.
    MissionExpeditionSettings changed = settings();
    change(changed);
    EXPECT_THROW(changed.Check(), JsonError);
  };
  isRefused([](auto& all) { all.questConfigBundleList.resize(1); });
  isRefused([](auto& all) { all.questConfigBundleList[1].stageQuestsAndGiftsArray.clear(); });
  isRefused([](auto& all) { all.questConfigBundleList[0].stageQuestsAndGiftsArray.resize(6); });
  isRefused([](auto& all) {
    all.questConfigBundleList[0].stageQuestsAndGiftsArray[0].stageGiftGroup.giftGroupType = GiftGroupType::Single;
  });
  isRefused([](auto& all) { all.questFallBackList[0].missionExpeditionFallbackQuestConfig = {}; });
}

}  // namespace
