/*
 * Checks the session event at two levels: single draws on the saved record, and whole visits to
 * the main menu with a clock that the tests move. The fixture makes each draw succeed and unlocks
 * the event from level 1, so a test that wants a miss lowers the chance itself. Menu tests offer
 * one prize, add played levels, run frames until the scheduler has acted, and then look at both
 * the popups and the record.
 */
#include <gtest/gtest.h>

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/SessionEvent/SessionEventSystem.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Tool/Tool.h"
#include "app/ProgressData.h"
#include "core/ui/Popups.h"
#include "engine/Json.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

class SessionEvent : public testing::Test {
 protected:
  SessionEvent() {
    settings().enableAfterReachedLevel = 1;
    settings().prizingProbabilityAfterConditionMet = 100;
    // The clock is set before the day is started, so that the day belongs to this time and not to
    // the real one.
    TestTimeProvider::SetDateTime(now);
    data.StartNewDay();
  }
  static SessionEventRemoteSettings& settings() { return GlobalSettings<SessionEventRemoteSettings>::Instance(); }
  // The groups' only prize.
  static void Offer(PrizeSettings prize) {
    // Changes the groups that are already in the map; it adds none.
    for (auto& [group, prizes] : settings().prizeSettingsGroupMap) prizes.prizeSettingsList = {prize};
  }
  bool Draw() {
    // The same preparation as in checkConditions. Without state Prize, HasPrize would stay false
    // even with a prize set.
    data.state = SessionEventState::Prize;
    data.activePrizeSettings.reset();
    return data.TryToGivePrize(ConditionGroup::Win);
  }
  void WinSome() {
    // Four wins at the first try, meant to satisfy one of the configured conditions for good runs.
    for (int i = 0; i < 4; ++i)
      QuestLevelSummary::Get().levelDataList.push_back({.levelWon = true, .tryCount = 1, .levelStarted = true});
  }
  static void Close(MenuRun& menu) {
    UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
    // Enough frames for the popup to disappear and for the routine that waits for it to go on.
    menu.Frames(60);
  }

  DateTime now = DateTime::FromDate(2026, 3, 10, 12);
  SessionEventData& data = SessionEventData::Get();
};

TEST_F(SessionEvent, DrawsByWeightAmongWhatFits) {
  settings().prizeSettingsGroupMap[ConditionGroup::Win].prizeSettingsList = {
      {PrizeType::EffectiveTools, 0, 15, 3},
      {PrizeType::UnlimitedHeart, 0, 20, 1},
      {PrizeType::UnlimitedBoosters, 0, 20, 0},
      {PrizeType::AdventurersGiftAutoFill, 0, 20, 100}};  // not open yet
  // The weights 3 and 1 share the draws: of 400, about 400 * 3 / 4 = 300 bring tools and 100
  // hearts. The standard deviation is below 9, so a tolerance of 50 hardly ever fails by chance.
  // Weight 0 and the locked kind must not turn up, whatever their numbers, which leaves two kinds.
  std::map<PrizeType, int> drawn;
  for (int i = 0; i < 400; ++i) {
    ASSERT_TRUE(Draw());
    ++drawn[data.activePrizeSettings->prizeType];
  }
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn[PrizeType::EffectiveTools], 300, 50);

  // The only prize on offer has weight 0, so nothing can be drawn from the list, and the draw
  // gives doubled coins instead.
  Offer({PrizeType::UnlimitedBoosters, 0, 20, 0});
  EXPECT_TRUE(Draw());
  EXPECT_EQ(data.PrizeAmount(PrizeType::CoinMultiplier, 1), 2) << "when nothing else fits";
  // Another kind is active, so the caller's own value comes back.
  EXPECT_EQ(data.PrizeAmount(PrizeType::EffectiveTools, 7), 7);

  settings().prizingProbabilityAfterConditionMet = 0;
  // The first draw gives false, so the second one runs too, and both are counted as misses.
  EXPECT_FALSE(Draw() || Draw());
  EXPECT_EQ(data.prizeMissCount, 2);
  EXPECT_FALSE(data.IsActivePrize(PrizeType::None));
}

TEST_F(SessionEvent, PrizesChangeTheRules) {
  Offer({PrizeType::EffectiveTools, 0, 15, 1});
  EXPECT_FALSE(AreToolUsesDoubled());
  Draw();
  EXPECT_TRUE(AreToolUsesDoubled());
  Offer({PrizeType::UnlimitedHeart, 0, 15, 1});
  // Compared as a difference, since the player may already have unlimited time from elsewhere.
  const TimeSpan before = HeartData::Get().UnlimitedTimeLeft();
  Draw();
  EXPECT_EQ((HeartData::Get().UnlimitedTimeLeft() - before).Minutes(), 15);
  Offer({PrizeType::UnlimitedBoosters, 0, 15, 1});
  ProgressData::Get().lastUnlockedLevel = 20;  // both boosters are known
  Draw();
  for (const BoosterType booster : {BoosterType::TimeBooster, BoosterType::TailCutterBooster})
    EXPECT_TRUE(BoosterData::Get().IsUnlimitedState(booster));
}

TEST_F(SessionEvent, FollowsGoodRunsUntilItsTimeIsOver) {
  Offer({PrizeType::CoinMultiplier, 3, 10, 1});
  WinSome();
  {
    MenuRun menu(now);
    menu.Frames(60);
    ASSERT_TRUE(menu.Has<SessionEventPopupComp>());
    EXPECT_TRUE(menu.The<SessionEventPopupComp>().diveInTextGo->ActiveSelf());
    EXPECT_EQ(FindObject("CoinMultiplier")->FindChild("Ground/Amount")->Get<Text>()->text, "x3");
    Close(menu);
    // A tap on the button opens the popup again, this time with the text for later showings.
    MenuRun::Tap(GetGameObject(menu.GetWorld().Q().Include<EventButtonCompSessionEvent>().Singleton()));
    menu.Frames(2);
    EXPECT_TRUE(menu.The<SessionEventPopupComp>().gotItTextGo->ActiveSelf());
    // Exactly the length of the prize: the timer is done, but the prize stays active until the
    // closing popup has been dismissed.
    TestTimeProvider::AddDateTime(TimeSpan::FromMinutes(10));
    menu.Frames(60);
    EXPECT_TRUE(UI::PopupStack::Topmost(menu.GetWorld()).IsAlive()) << "says that it is over";
    EXPECT_TRUE(data.IsActivePrize(PrizeType::CoinMultiplier));
    Close(menu);
    EXPECT_EQ(data.state, SessionEventState::Cooldown);
    EXPECT_FALSE(data.HasPrize());
    TestTimeProvider::AddDateTime(TimeSpan::FromMinutes(settings().cooldownTimeMin));
    menu.Frames(2);
    EXPECT_EQ(data.state, SessionEventState::CheckConditions);
  }
}

TEST_F(SessionEvent, AMissIsTriedAgainAfterTheNextLevel) {
  // The condition is met and drawn for, but the draw misses and leaves state Prize without a
  // prize.
  settings().prizingProbabilityAfterConditionMet = 0;
  WinSome();
  {
    MenuRun menu(now);
    menu.Frames(10);
  }
  EXPECT_EQ(data.prizeMissCount, 1);
  settings().prizingProbabilityAfterConditionMet = 100;
  {
    // A new visit with a certain chance, but without a new level Awake sets no retry.
    MenuRun menu(now);
    menu.Frames(10);
    EXPECT_FALSE(data.HasPrize()) << "nothing was played";
  }
  // Only the group for lost levels offers tools here, so getting them shows that the retry
  // followed the last level and not the earlier wins.
  settings().prizeSettingsGroupMap[ConditionGroup::Lose].prizeSettingsList = {{PrizeType::EffectiveTools, 0, 15, 1}};
  QuestLevelSummary::Get().levelDataList.push_back({.levelWon = false, .tryCount = 1, .levelStarted = true});
  MenuRun menu(now);
  menu.Frames(10);
  EXPECT_TRUE(data.IsActivePrize(PrizeType::EffectiveTools));

  // Midnight does not cut a prize; its kind's end does.
  TestTimeProvider::SetDateTime(now.Date().AddDays(1) + TimeSpan::FromMinutes(-1));
  // Starts at 23:59 and runs ten minutes; two minutes later the day has changed while eight
  // minutes are left.
  Offer({PrizeType::CoinMultiplier, 2, 10, 1});
  Draw();
  TestTimeProvider::AddDateTime(TimeSpan::FromMinutes(2));
  menu.Frames(10);
  EXPECT_TRUE(data.IsActivePrize(PrizeType::CoinMultiplier));
  // Turns the running prize into one whose feature is still locked, so Awake of the next menu has
  // to drop it.
  data.activePrizeSettings->prizeType = PrizeType::AdventurersGiftAutoFill;
  MenuRun later(now.AddDays(1));
  EXPECT_FALSE(data.HasPrize());
}

TEST_F(SessionEvent, FillsTheSuitcase) {
  // Opens the gift to the player; a locked one would be passed over in the draw.
  GlobalSettings<AdventurersGiftSettings>::Instance().unlockLevel = 1;
  AdventurersGiftData& gift = AdventurersGiftData::Get();
  gift.tutorialShown = true;
  Offer({PrizeType::AdventurersGiftAutoFill, 0, 15, 1});
  Draw();
  MenuRun menu(now);
  EXPECT_EQ(gift.currentAdventurersGiftStepIndex, AdventurersGiftSettings::Get().TotalStepCount());
}

TEST_F(SessionEvent, RefusesSettingsWithoutPrizes) {
  // The unchanged settings have to pass first, or the error below could have another cause. The
  // group is then removed from a copy, which leaves the shared settings whole.
  settings().Check();
  SessionEventRemoteSettings changed = settings();
  changed.prizeSettingsGroupMap.erase(ConditionGroup::Lose);
  EXPECT_THROW(changed.Check(), JsonError);
}

}  // namespace
