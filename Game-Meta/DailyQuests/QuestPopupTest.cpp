/*
 * Drives the main menu frame by frame against hand-made quest data and checks what the quest
 * systems do with it. A case first shapes the player's data, then builds a MenuRun, whose start
 * wakes the systems, and then lets frames pass so that routines, popups and flights can move on.
 * Clicks and closed popups stand for the player. The cases share the fixture's clock and its
 * reference to the quest data, so what is written there before the MenuRun is what the menu finds
 * on waking. The frame counts leave room for animations, and checks between them look at states in
 * the middle.
 */
#include "Game-Meta/DailyQuests/QuestPopup.h"

#include <gtest/gtest.h>

#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

constexpr auto kDaily = QuestCategory::Daily, kWeekly = QuestCategory::Weekly;

// A Saturday's quests; a level was won before the player comes to the menu.
class QuestsInTheMenu : public testing::Test {
 protected:
  QuestsInTheMenu() {
    OpenAlone<QuestSettings>();
    TestTimeProvider::SetDateTime(now);
    // Both sets are filled for the fixed date, so that quest(index) has something to refer to
    // before a menu exists.
    for (const QuestCategory category : {kDaily, kWeekly}) data.ResetToNewSession(category);
    // Without this the menu would ask for the lesson, which resets both sets, and neither progress
    // nor popups would be handled before it.
    data.tutorialShown = true;
  }
  // Must be called before the MenuRun is built: QuestSystem takes the history of levels once, when
  // it wakes, and counts it in its first update.
  void win(int levels) {
    for (int i = 0; i < levels; ++i)
      QuestLevelSummary::Get().levelDataList.push_back({.levelWon = true, .tryCount = 2, .levelStarted = true});
  }
  ActiveQuest& quest(std::size_t index) { return data.dailySetData.activeQuests[index]; }
  // Goes through the settings by the quest's order ID, so it needs a quest that the settings still
  // have.
  std::string progress(std::size_t index) {
    const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest(index).questOrderID);
    return KindOf(*config->questConfig).GetProgressText(quest(index).questState);
  }
  // Sets the run state alone and leaves the progress untouched. QuestSystem reacts to a quest that
  // its own update completes, so cases that use this open the popup themselves.
  void complete(std::size_t index) { quest(index).runState = QuestRunState::Completed; }
  const QuestCardComp& card(MenuRun& menu, std::size_t index) {
    return menu.The<QuestPopupComp>().cardEntities[index].GetComponent<QuestCardComp>();
  }
  void open(MenuRun& menu) {
    QuestPopupSystem::Open(menu.GetWorld(), kDaily);
    // Gives the popup time to come in before a card is clicked.
    menu.Frames(40);
  }

  DateTime now = DateTime::FromDate(2026, 3, 7, 12);
  QuestData& data = QuestData::Get();
};

TEST_F(QuestsInTheMenu, TheFirstOnesComeWithALesson) {
  // Empty sets mean that QuestSystem keeps no history on waking, which is why the three levels won
  // below leave the progress at 0.
  data = {};
  win(3);
  MenuRun menu(now);
  menu.Frames(5);
  EXPECT_TRUE(menu.Has<Tutorial::HighlightUIComp>());
  EXPECT_EQ(data.dailySetData.activeQuests.size(), 5u);
  EXPECT_EQ(progress(0), "0") << "levels from before don't count";
  const Entity button = menu.GetWorld().Q().Include<EventButtonCompQuest>().Singleton();
  menu.Click(*GetGameObject(button).GetInChildren<Button>());
  menu.Frames(30);
  EXPECT_FALSE(menu.Has<Tutorial::HighlightUIComp>());
  // The lesson waits for the quest popup and then puts the info popup on top of it, which makes
  // two.
  EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), 2) << "the quests, and how they work";
}

TEST_F(QuestsInTheMenu, WonLevelsCompleteAQuestAndItsPageOpens) {
  win(3);
  MenuRun menu(now);
  menu.Frames(60);
  EXPECT_EQ(quest(0).runState, QuestRunState::Completed);
  ASSERT_TRUE(menu.Has<QuestPopupComp>());
  // The popup came by itself, as the finished quest left its page to be shown; these frames let
  // its cards settle before their claim buttons are compared.
  menu.Frames(60);
  EXPECT_TRUE(card(menu, 0).claimStateGO->ActiveSelf());
  EXPECT_FALSE(card(menu, 1).claimStateGO->ActiveSelf());
}

TEST_F(QuestsInTheMenu, AClaimPaysOnceAndFillsTheBar) {
  for (const std::size_t index : {0u, 1u}) complete(index);
  MenuRun menu(now);
  open(menu);
  // The second click hits a quest that is already claimed. The totals below stay at 5 and 1, not
  // 10 and 2.
  for (int i = 0; i < 2; ++i) menu.Click(card(menu, 0).claimButtonMono);
  EXPECT_TRUE(quest(0).claimed);
  EXPECT_EQ(data.dailySetData.totalCollectedToken, 5);
  EXPECT_EQ(data.weeklySetData.totalCollectedToken, 1);
  EXPECT_EQ(QuestData::Token(kDaily).DisplayValue(), 0) << "they are on their way";
  menu.Click(card(menu, 1).claimButtonMono);
  // Taken after both claims but before the box opens, so that the rise measured below comes from
  // the box.
  const int gold = CurrencyData::Get().goldCoin;
  menu.Frames(240);
  EXPECT_EQ(data.dailySetData.currentGiftBoxStep, 1);
  EXPECT_TRUE(menu.Has<GiftBoxOpenPopupComp>());
  EXPECT_GT(CurrencyData::Get().goldCoin, gold);
}

TEST_F(QuestsInTheMenu, ABoxWaitsWhileSomethingLiesOverTheQuests) {
  MenuRun menu(now);
  open(menu);
  // The info popup serves as any popup that covers the quests.
  const Entity above = Instantiate(menu.GetWorld(), *menu.The<QuestPopupComp>().infoPopupPrefab);
  // Enough for the first box, written directly so that no claim or flight is involved. The step
  // staying at 0 for 120 frames is then due to the popup above alone.
  data.dailySetData.totalCollectedToken = 10;
  menu.Frames(120);
  EXPECT_EQ(data.dailySetData.currentGiftBoxStep, 0);
  above.Destroy();
  menu.Frames(120);
  EXPECT_EQ(data.dailySetData.currentGiftBoxStep, 1);
}

// One claim may fill both bars, and there are packs in the boxes.
TEST_F(QuestsInTheMenu, OneBoxOpensAfterTheOther) {
  BeginTestSeason();
  data.dailySetData.totalCollectedToken = 5;
  // The bars must agree with the totals: 5 of 10 tokens is 0.5 and 19 of 20 is 0.95. The claim
  // adds 5 and 1, so both bars become full at once.
  data.dailySetData.displayedGiftBarFillAmount = 0.5f;
  data.weeklySetData.totalCollectedToken = 19;
  data.weeklySetData.displayedGiftBarFillAmount = 0.95f;
  complete(0);
  MenuRun menu(now);
  menu.Frames(60);
  open(menu);
  menu.Frames(50);
  menu.Click(card(menu, 0).claimButtonMono);
  int most = 0;
  // Single frames are needed here, as an overlap of two popups might last for just one of them.
  for (int frame = 1; frame < 1500; ++frame) {
    menu.Frames(1);
    World& world = menu.GetWorld();
    const int boxes = world.Q().Include<GiftBoxOpenPopupComp>().NumberOfEntities();
    const int packs = world.Q().Include<PiecePackOpenPopupComp>().NumberOfEntities();
    most = std::max(most, boxes + packs);
    // Taps come every 75 frames, at 75, 150 and so on up to 1425, so there are at most 19 of them,
    // and none while neither a box nor a pack is open.
    if (frame % 75 != 0 || boxes + packs == 0) continue;
    // A pack is left through its claim button once that is visible; until then, and for boxes, a
    // tap on the topmost popup moves things on.
    const GameObject* claim = packs > 0 ? &menu.The<PiecePackOpenPopupComp>().claimButtonMono->Owner() : nullptr;
    menu.Tap(claim && claim->ActiveInHierarchy() ? *claim : GetGameObject(UI::PopupStack::Topmost(world)));
  }
  // Exactly 1 says two things: something did open, and never two at the same time.
  EXPECT_EQ(most, 1);
  EXPECT_EQ(data.dailySetData.currentGiftBoxStep + data.weeklySetData.currentGiftBoxStep, 2);
}

TEST_F(QuestsInTheMenu, NewsThatWasSeenOpensNothingAgain) {
  MenuRun menu(now);
  open(menu);
  // As coins do that come out of a gift box.
  KindOf(*QuestSettings::Get().GetQuestConfigByOrderID(quest(0).questOrderID)->questConfig)
      .ForceComplete(quest(0).questState);
  // The quest is completed by the update while its page is open. The same update then drops the
  // wish to show that page, so closing the popup must not bring it back.
  menu.Frames(90);
  menu.The<UI::PopupComp>().closePopup = true;
  menu.Frames(200);
  EXPECT_EQ(quest(0).runState, QuestRunState::Completed);
  EXPECT_FALSE(menu.Has<QuestPopupComp>());
}

TEST_F(QuestsInTheMenu, SpoolsThatStillFlyAreCountedOnce) {
  complete(0);
  MenuRun menu(now);
  open(menu);
  menu.Click(card(menu, 0).claimButtonMono);
  // Long enough for the tokens to set out, and short enough that closing the popup catches them on
  // their way.
  menu.Frames(50);
  menu.The<UI::PopupComp>().closePopup = true;
  menu.Frames(5);
  open(menu);
  menu.Frames(80);
  // The two values agree only when no amount is left waiting or flying, and a late arrival must
  // not be subtracted twice.
  EXPECT_EQ(QuestData::Token(kDaily).DisplayValue(), QuestData::Token(kDaily).RealValue());
}

// The first week asks for pieces of the album.
TEST_F(QuestsInTheMenu, PiecesAreAskedForOnlyWhileThereAreAny) {
  BeginTestSeason();
  auto& weeks = GlobalSettings<QuestSettings>::Instance().weeklyQuestConfigBundleList;
  // The weeks take turns, so the fixed date may fall on the second bundle. Swapping puts the one
  // with the album's quest in the active place.
  if (QuestSettings::Get().GetActiveIndex(kWeekly) != 0) std::swap(weeks[0], weeks[1]);
  const auto asks = [&] {
    return std::ranges::count(data.weeklySetData.activeQuests, "week1-4", &ActiveQuest::questOrderID) == 1;
  };
  data.ResetToNewSession(kWeekly);
  EXPECT_TRUE(asks());

  auto& seasons = GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList;
  const auto all = std::exchange(seasons, {});
  {
    // Waking is enough, as QuestSystem replaces impossible quests there; no frame has to pass.
    MenuRun menu(now);
  }
  EXPECT_FALSE(asks()) << "its season ended in the middle of the week";
  // The quest was replaced by another one, not just removed.
  EXPECT_EQ(data.weeklySetData.activeQuests.size(), 5u);
  data.ResetToNewSession(kWeekly);
  EXPECT_FALSE(asks());
  seasons = all;
  data.ResetToNewSession(kWeekly);
  EXPECT_TRUE(asks());
}

TEST_F(QuestsInTheMenu, OldPiecesAreNoNewOnesWhenTheAlbumIsBack) {
  BeginTestSeason();
  CollectionData::Get().totalCollectedPieceCount = 200;
  ActiveQuest& pieces = data.weeklySetData.activeQuests[0];
  // The quest is made while 200 pieces are already owned, so these must not count for it.
  pieces = ActiveQuest(*QuestSettings::Get().GetQuestConfigByOrderID("week1-4")->questConfig, pieces.runState);
  // With the album off and on again, a quest that took the return from nothing to 200 as progress
  // would be completed by the last round.
  for (const bool isOn : {true, false, true}) {
    GlobalSettings<CollectionRemoteSettings>::Instance().enabled = isOn;
    pieces.Update(*QuestSettings::Get().GetQuestConfigByOrderID("week1-4")->questConfig, nullptr);
  }
  EXPECT_EQ(pieces.runState, QuestRunState::Progressing);
}

TEST_F(QuestsInTheMenu, TheHardQuestOpensWhenAllOthersAreDone) {
  for (const std::size_t index : {0u, 1u, 2u}) complete(index);
  MenuRun menu(now);
  open(menu);
  // Quest 3 is still open, and one unfinished quest is enough to keep the hard one locked.
  EXPECT_TRUE(card(menu, 4).IsLocked());
  complete(3);
  menu.Frames(2);
  EXPECT_FALSE(card(menu, 4).IsLocked());
  EXPECT_EQ(quest(4).runState, QuestRunState::Progressing);
}

TEST_F(QuestsInTheMenu, OnlyAnUnfinishedQuestCanBeExchanged) {
  complete(0);
  MenuRun menu(now);
  open(menu);
  const auto isOffered = [&](std::size_t index) {
    const Entity entity = menu.The<QuestPopupComp>().cardEntities[index];
    return entity.GetComponent<QuestCardUICompQuest>().changeQuestButtonMono->Owner().ActiveSelf();
  };
  EXPECT_FALSE(isOffered(0));
  EXPECT_TRUE(isOffered(1));
  EXPECT_FALSE(isOffered(4)) << "locked";
  menu.Click(card(menu, 0).claimButtonMono);
  menu.Frames(2);
  EXPECT_FALSE(isOffered(0));

  // Kept from before the exchange, to ask later for a quest that is no longer there.
  const int old = quest(1).Identity();
  QuestPopupSystem::Exchange(menu.The<QuestPopupComp>().cardEntities[1], kDaily, old, "sun-1");
  EXPECT_EQ(quest(1).questOrderID, "sun-1");
  EXPECT_EQ(card(menu, 1).quest, quest(1).Identity());
  // The null entity stands for a card that has gone. The first call names the quest that was just
  // replaced, the second one that is completed and claimed; both must change nothing.
  QuestPopupSystem::Exchange(Entity::Null, kDaily, old, "mon-1");
  QuestPopupSystem::Exchange(Entity::Null, kDaily, quest(0).Identity(), "mon-1");
  EXPECT_EQ(quest(1).questOrderID, "sun-1") << "the one that the ad was for is gone";
  EXPECT_EQ(quest(0).questOrderID, "sat-1");
}

// The last levels of a day count for that day, and what was earned then is paid when the player comes back.
TEST_F(QuestsInTheMenu, AnOldDayIsSettledOnceAfterItsLastLevelsWereCounted) {
  data.dailySetData.totalCollectedToken = 8;
  // One short of the 20 for the box of the week. Quest 0 of the day adds 1 when it is settled, so
  // the box is reached only if the day's tokens are added before the week's steps are looked at.
  data.weeklySetData.totalCollectedToken = 19;
  win(3);                                   // completes two quests: 15 and 3
  // From Saturday to Sunday both periods end, as weeks begin on Sunday.
  now = DateTime::FromDate(2026, 3, 8, 9);  // a week is over, too
  const int gold = CurrencyData::Get().goldCoin;
  MenuRun menu(now);
  menu.Frames(5);
  EXPECT_TRUE(menu.Has<UnclaimedGiftPopupComp>());
  const int paid = CurrencyData::Get().goldCoin - gold;
  EXPECT_EQ(paid, 20 + 30 + 50 + 80) << "two boxes of the day, one of the week, and their packs as coins";
  EXPECT_EQ(quest(0).questOrderID, "sun-1");
  EXPECT_EQ(data.dailySetData.totalCollectedToken + data.weeklySetData.totalCollectedToken, 0);
  // The levels were used up by the old day and do not count again for the new quests.
  EXPECT_EQ(progress(1), "0");

  menu.The<UI::PopupComp>().closePopup = true;
  menu.Frames(90);
  EXPECT_FALSE(menu.Has<UnclaimedGiftPopupComp>());
  // Both periods were renewed, and the week, which comes last, decides the page.
  EXPECT_EQ(menu.The<QuestPopupComp>().currentTab, kWeekly);
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + paid);
}

TEST_F(QuestsInTheMenu, WhatTheSettingsNoLongerHaveIsRenewed) {
  quest(1).questOrderID = "gone";
  data.weeklySetData.dayOrWeekIdx = 12;
  complete(0);
  quest(2).questHash = "as it was yesterday";
  MenuRun menu(now);
  menu.Frames(90);
  EXPECT_EQ(quest(1).questOrderID, "sat-2");
  EXPECT_EQ(quest(0).runState, QuestRunState::Progressing);
  EXPECT_FALSE(data.IsSessionOver(kWeekly));
  // A renewed period asks for its page even when there was nothing left to pay out.
  EXPECT_TRUE(menu.Has<QuestPopupComp>());
}

}  // namespace
