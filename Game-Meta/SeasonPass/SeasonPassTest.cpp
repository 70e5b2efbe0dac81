/*
 * Runs the season pass against a clock that the tests set: the counting of keys and the track as
 * plain calculations, the popups and the change of seasons in whole menu or level runs. The
 * fixture cuts March down to four steps with gifts of known worth, so that the coins paid tell
 * which gifts were given. The player's data is global and outlives a run, so a second MenuRun with
 * another time is the same player coming back. Input is a tap or a flag, followed by frames in
 * which the systems can act on it.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/SeasonPass/SeasonPassMainMenuSystem.h"
#include "Game-Meta/SeasonPass/SeasonPassPopup.h"
#include "Game-Meta/Shop/Purchases.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/Shop/WebStoreSettings.h"
#include "app/PlayerData.h"
#include "app/TimeManager.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "engine/Json.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

constexpr auto kFree = StepGiftType::Free, kPremium = StepGiftType::Premium;

// March has four steps here, for 3, 4 and 5 keys. Step n gives n coins, or 10 n to who has the pass.
class SeasonPass : public testing::Test {
 protected:
  // The members with initialisers are set before this body runs, so now already holds 10 March
  // when the clock is given it. Clock, steps and tutorialShown are all in place before the season
  // is started, which puts the tests past the lesson.
  SeasonPass() {
    OpenAlone<SeasonPassSettings>();
    TestTimeProvider::SetDateTime(now);
    std::vector<SeasonPassGiftStep> steps;
    // The steps ask for 2, 3, 4 and 5 keys, but the first is open from the start and its 2 do not
    // count. They open at 0, 3, 7 and 12 keys in all.
    for (int step = 1; step <= 4; ++step)
      steps.push_back({step, step + 1, GiftGroup::SingleGift(GiftType::Coin, step),
                       GiftGroup::SingleGift(GiftType::Coin, 10 * step)});
    // The months are a plain vector from January on, so index 2 is March, the month of now.
    GlobalSettings<SeasonPassGiftSettings>::Instance().months.at(2).steps = steps;
    season.tutorialShown = true;
    season.StartNewSeason();
  }
  static SeasonPassSettings& settings() { return GlobalSettings<SeasonPassSettings>::Instance(); }
  void activate() { season.seasonPassActivationType = SeasonPassActivationType::TovriPass; }
  static int gold() { return CurrencyData::Get().goldCoin; }
  // The flag only asks for the closing. Sixty frames let the popup go and the next one come up, so
  // calls in a row walk through a queue of popups.
  static void closeTop() {
    UI::PopupStack::Topmost(MenuRun::GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
    MenuRun::Frames(60);
  }
  static std::string top() { return GetGameObject(UI::PopupStack::Topmost(MenuRun::GetWorld())).name; }

  DateTime now = DateTime::FromDate(2026, 3, 10, 12);
  SeasonPassData& season = SeasonPassData::Get();
};

TEST_F(SeasonPass, KeysOpenStepsAndThenFillThePurse) {
  struct Case {
    int keys, steps, collected, necessary, coins;
    bool isFull;
  };
  // With 11 keys, 3 and 4 are spent on steps 2 and 3, and 4 of the 5 for step 4 are left. From 12
  // on the purse fills: 499 more keys make 49 levels of 100 coins with 9 keys over, and 500 make
  // the 50 levels that reach its limit of 5000.
  for (const auto& [keys, steps, collected, necessary, coins, isFull] : {Case{0, 1, 0, 3, 0, false},
                                                                         {2, 1, 2, 3, 0, false},
                                                                         {3, 2, 0, 4, 0, false},
                                                                         {11, 3, 4, 5, 0, false},
                                                                         {12, 4, 0, 10, 0, false},
                                                                         {12 + 499, 4, 9, 10, 4900, false},
                                                                         {12 + 500, 4, 0, 10, 5000, true}}) {
    season.collectedKeyCount = keys;
    const ProgressSeasonPass progress = season.GetProgress();
    EXPECT_EQ(progress.lastUnlockedGiftStepLevel, steps) << keys;
    EXPECT_EQ(progress.currentStepCollectedKeys, collected) << keys;
    EXPECT_EQ(progress.currentStepNecessaryKeyCount, necessary) << keys;
    EXPECT_EQ(progress.bonusBankCollectedCoinCount, coins) << keys;
    EXPECT_EQ(progress.allBonusBankLevelsAreCompleted, isFull) << keys;
  }
  // A win at 512 keys must add nothing, or the count would go on growing behind a full purse.
  season.HandleSeasonPassLevelWin(LevelDifficulty::Easy);
  EXPECT_EQ(season.collectedKeyCount, 512) << "the purse is full";
}

TEST_F(SeasonPass, HardLevelsGiveMoreKeys) {
  for (const auto& [difficulty, keys] : {std::pair{LevelDifficulty::None, 1},
                                         {LevelDifficulty::Medium, 1},
                                         {LevelDifficulty::Hard, 2},
                                         {LevelDifficulty::VeryHard, 3}}) {
    season.collectedKeyCount = 0;
    season.HandleSeasonPassLevelWin(difficulty);
    EXPECT_EQ(season.collectedKeyCount, keys) << NameOf(difficulty);
  }
  // The last round left 3 keys, so a count that is still 3 after one more hard level means that
  // nothing was added.
  season.tutorialShown = false;
  season.HandleSeasonPassLevelWin(LevelDifficulty::Hard);
  EXPECT_EQ(season.collectedKeyCount, 3) << "none before the first season";
}

TEST_F(SeasonPass, ThePassLastsForOneSeason) {
  activate();
  EXPECT_EQ(HeartData::GetMaxAmount(), 8);
  // A claim is kept by step and kind together, so taking the free gift leaves the premium one of
  // the same step open.
  season.ClaimGift(3, kFree);
  EXPECT_TRUE(season.IsClaimed(3, kFree));
  EXPECT_FALSE(season.IsClaimed(3, kPremium));
  // Switching the event off hides it only from those without the pass: it stays visible until the
  // season ends, and StartNewSeason then takes away the pass, the extra lives and the claims.
  settings().enabled = false;
  EXPECT_EQ(SeasonPassData::EventState(), EventVisibility::ShowUnlocked) << "it was paid for";
  season.StartNewSeason();
  EXPECT_TRUE(season.lastSeasonSeasonPassBought);
  EXPECT_EQ(HeartData::GetMaxAmount(), 5);
  EXPECT_FALSE(season.IsClaimed(3, kFree));
  EXPECT_EQ(SeasonPassData::EventState(), EventVisibility::Hide);

  // The first season starts with the lesson. A pass bought before that has served no season yet,
  // so this start must not use it up.
  season.tutorialShown = false;
  activate();
  season.StartNewSeason();
  EXPECT_TRUE(season.IsSeasonPassActivated()) << "bought before the first season";
}

TEST(SeasonPassTrack, FillsTheWayBetweenTwoStepsInHalves) {
  // Step 2 is open and three quarters of the way to step 3 are done. The first half of that way is
  // the bottom bar of step 2, which is full; the second half is the top bar of step 3, filled by
  // (0.75 - 0.5) / 0.5 = 0.5.
  const StepAnimationSeasonPass track{2.75f};
  const auto expect = [&](int step, bool locked, float top, float bottom) {
    const auto state = track.Of(step);
    EXPECT_EQ(state.locked, locked) << step;
    EXPECT_FLOAT_EQ(state.topBarFillAmount, top) << step;
    EXPECT_FLOAT_EQ(state.bottomBarFillAmount, bottom) << step;
  };
  expect(1, false, 1, 1);
  expect(2, false, 1, 1);
  expect(3, true, 0.5f, 0);
  expect(4, true, 0, 0);
}

TEST_F(SeasonPass, BeginsWithALesson) {
  // Throws away what the fixture prepared, tutorialShown included, so that the menu meets a player
  // who has not had the lesson.
  season = {};
  season.OnAfterPlayerLoad();
  MenuRun menu(now);
  menu.Frames(5);
  MenuRun::Tap(GetGameObject(menu.GetWorld().Q().Include<SeasonPassEventButtonComp>().Singleton()));
  menu.Frames(40);
  ASSERT_TRUE(menu.Has<SeasonPassPopupComp>());
  const auto& first = menu.The<SeasonPassPopupComp>().steps.front().GetComponent<GiftStepUICompSeasonPass>();
  const auto& gift = EntityOf(*first.freeGift).GetComponent<GiftPlaceCompSeasonPass>();
  // Both objects are looked up before the first tap, so the second is the popup that was topmost
  // at that moment. The highlight must be there ahead of each tap and gone after the last.
  for (const GameObject* touched :
       {&gift.claimButton->Owner(), &GetGameObject(UI::PopupStack::Topmost(menu.GetWorld()))}) {
    EXPECT_TRUE(menu.Has<Tutorial::HighlightUIComp>());
    MenuRun::Tap(*touched);
    menu.Frames(20);
  }
  EXPECT_TRUE(season.IsClaimed(1, kFree)) << "what it speaks of can be done at once";
  EXPECT_FALSE(menu.Has<Tutorial::HighlightUIComp>());
  EXPECT_TRUE(season.tutorialShown);
  EXPECT_EQ(top(), "SeasonPassInfoPopup");
}

TEST_F(SeasonPass, TheBarLeadsToTheStepOfItsNumber) {
  // Three keys open step 2 exactly, so the bar starts anew at 0 of the 4 keys for step 3, whose
  // row is steps[2]. The number beside the bar and the one on that row must agree from the first
  // frame.
  season.collectedKeyCount = 3;
  MenuRun menu(now);
  SeasonPassPopupSystem::Open(menu.GetWorld());
  menu.Frames(1);
  const auto& popup = menu.The<SeasonPassPopupComp>();
  EXPECT_EQ(popup.progressText->text, "0/4");
  EXPECT_EQ(popup.nextLevelNoText->text, popup.steps[2].GetComponent<GiftStepUICompSeasonPass>().levelNoText->text);
}

TEST_F(SeasonPass, AGiftIsClaimedOnce) {
  season.collectedKeyCount = 3;
  MenuRun menu(now);
  SeasonPassPopupSystem::Open(menu.GetWorld());
  menu.Frames(120);
  const auto place = [&](std::size_t step, StepGiftType type) -> const GiftPlaceCompSeasonPass& {
    const auto& row = menu.The<SeasonPassPopupComp>().steps[step - 1].GetComponent<GiftStepUICompSeasonPass>();
    return EntityOf(*(type == kFree ? row.freeGift : row.premiumGift)).GetComponent<GiftPlaceCompSeasonPass>();
  };
  // Sets the button's flag directly instead of tapping, so the system itself has to turn down a
  // gift that is locked or already taken.
  const auto press = [&](std::size_t step, StepGiftType type) {  // also what is not to be seen
    place(step, type).claimButton->clicked = true;
    menu.Frames(1);
  };
  const int before = gold();
  // Of these four presses only the first pays, 2 coins: the second finds the gift claimed, the
  // premium one needs the pass, and step 3 is not open. The free gift of step 1 is then the one
  // left to claim.
  for (int i = 0; i < 2; ++i) press(2, kFree);
  press(2, kPremium);
  press(3, kFree);
  EXPECT_EQ(gold() - before, 2);
  EXPECT_EQ(season.CountClaimable(), 1);

  EXPECT_TRUE(place(1, kPremium).lock->ActiveSelf());
  ActivateSeasonPass(menu.GetWorld(), "test");
  menu.Frames(40);
  EXPECT_EQ(top(), "WelcomePopupSeasonPass");
  // The lock is looked at only after the welcome is closed and more frames have run, which leaves
  // time for the unlocking to be shown.
  closeTop();
  menu.Frames(90);
  EXPECT_FALSE(place(1, kPremium).lock->ActiveSelf());
  press(2, kPremium);
  // The 2 coins from before and the 20 of the premium gift of step 2.
  EXPECT_EQ(gold() - before, 22);
}

TEST_F(SeasonPass, ABubbleClosesWhenItsGiftIsScrolledAway) {
  auto& steps = GlobalSettings<SeasonPassGiftSettings>::Instance().months.at(2).steps;
  // Twenty steps make the track long enough for the first one to be scrolled out of view. The
  // added ones copy the last step, whose gifts are single, so the box set below is the only one
  // with a preview.
  steps.resize(20, steps.back());
  steps[0].premiumGift = {GiftGroupType::RedGiftBox, {{GiftType::Coin, 5}}};
  MenuRun menu(now);
  SeasonPassPopupSystem::Open(menu.GetWorld());
  menu.Frames(40);
  MenuRun::Tap(menu.The<GiftPreviewBoxComp>().showPreviewButtonMono->Owner());
  menu.Frames(2);
  EXPECT_TRUE(menu.The<GiftPreviewBoxComp>().giftPreviewGameObject->ActiveSelf());
  menu.The<SeasonPassPopupComp>().scrollRect->SetNormalizedPosition(1, 0);
  menu.Frames(2);
  EXPECT_FALSE(menu.The<GiftPreviewBoxComp>().giftPreviewGameObject->ActiveSelf());
}

TEST_F(SeasonPass, ABubbleClosesWhenItsGiftIsClaimed) {
  GlobalSettings<SeasonPassGiftSettings>::Instance().months.at(2).steps[0].premiumGift = {GiftGroupType::RedGiftBox,
                                                                                          {{GiftType::Coin, 5}}};
  MenuRun menu(now);
  SeasonPassPopupSystem::Open(menu.GetWorld());
  menu.Frames(40);
  MenuRun::Tap(menu.The<GiftPreviewBoxComp>().showPreviewButtonMono->Owner());
  // The bubble is opened first and has to outlast the purchase and the closing of the welcome, so
  // that the claim further down is what closes it.
  ActivateSeasonPass(menu.GetWorld(), "test");
  menu.Frames(40);
  UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().SetCloseButtonClicked(true);
  menu.Frames(90);
  const auto& bubble = menu.The<GiftPreviewBoxComp>().giftPreviewGameObject;
  EXPECT_TRUE(bubble->ActiveSelf());
  menu.GetWorld().Q().For([](const GiftPlaceCompSeasonPass& place) {
    if (place.level == 1 && place.type == StepGiftType::Premium) MenuRun::Tap(place.claimButton->Owner());
  });
  menu.Frames(2);
  EXPECT_FALSE(bubble->ActiveSelf());
}

TEST_F(SeasonPass, IsSoldInTheStoreThatIsOpen) {
  // The web store is switched on before the offer opens, and the price and the extra coins are
  // then looked for in the web store's group.
  GlobalSettings<WebStoreSettings>::Instance().enabled = true;
  MenuRun menu(now);
  SeasonPassPopupSystem::Open(menu.GetWorld());
  menu.Frames(40);
  MenuRun::Tap(menu.The<SeasonPassPopupComp>().buySeasonPassButton->Owner());
  menu.Frames(40);
  const Entity offer = EntityOf(*menu.The<BuyPopupCompSeasonPass>().webStoreBuyGroup);
  ASSERT_TRUE(offer.HasComponent<ProductPriceComp>());
  EXPECT_EQ(offer.GetComponent<ProductContentComp>().extraCoinText->text, "+500");
}

TEST_F(SeasonPass, WhoHasJustClosedTheOfferIsWelcomedToo) {
  MenuRun menu(now);
  SeasonPassPopupSystem::Open(menu.GetWorld());
  menu.Frames(40);
  MenuRun::Tap(menu.The<SeasonPassPopupComp>().buySeasonPassButton->Owner());
  menu.Frames(40);
  // Only one frame passes between the closing and the arrival of the pass, where closeTop would
  // give sixty. An offer on its way out must not keep the welcome from appearing.
  UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
  menu.Frames(1);
  ActivateSeasonPass(menu.GetWorld(), "test");
  menu.Frames(2);
  EXPECT_EQ(top(), "WelcomePopupSeasonPass");
}

TEST_F(SeasonPass, IsNotOfferedAgainUnderTheStoresThanks) {
  MenuRun menu(now);
  Instantiate(menu.GetWorld(), GetTemplate("BuyPopupSeasonPass"));
  menu.Frames(40);
  // The pass arrives while the offer is open, and the store's own popup is laid on top at once.
  // The offer below has to go, and the thanks must stay topmost with no welcome above them.
  ActivateSeasonPass(menu.GetWorld(), "test");
  Instantiate(menu.GetWorld(), GetTemplate("SeasonPassBoughtPopup"));
  menu.Frames(40);
  EXPECT_FALSE(menu.Has<BuyPopupCompSeasonPass>());
  EXPECT_EQ(top(), "SeasonPassBoughtPopup");
}

TEST_F(SeasonPass, AVisitWithAClockThatIsBehindEndsNoSeason) {
  activate();
  season.collectedKeyCount = 4;
  // A month back, the same month a year back, and the right time again. Neither a different month
  // nor a different year counts as a new season when it lies before the one that is running.
  for (const DateTime then : {DateTime::FromDate(2026, 2, 20, 12), DateTime::FromDate(2025, 3, 5, 12), now}) {
    MenuRun menu(then);
    menu.Frames(30);
    EXPECT_TRUE(season.IsSeasonPassActivated());
    EXPECT_EQ(season.collectedKeyCount, 4);
    // The season ends with 1 April 2026, more than a year after the second of these visits. The
    // timer must be brought back to at most a month, or the player would see that long wait.
    EXPECT_LE(season.periodTimer.TimeLeft(then).Days(), 31) << "if the clock was ahead when it began";
  }
  MenuRun menu(DateTime::FromDate(2026, 4, 1, 0, 5));
  menu.Frames(30);
  EXPECT_FALSE(season.IsSeasonPassActivated());
}

TEST_F(SeasonPass, NoMonthsEndIsBelievedToAClockThatIsBehind) {
  activate();
  season.collectedKeyCount = 4;
  // The visits cross the ends of December, January and February, all before the season's own
  // month, and then go up to the last hour of March. None may end the season; five minutes into
  // April does.
  for (const DateTime then : {DateTime::FromDate(2025, 12, 30, 12), DateTime::FromDate(2026, 1, 2, 12),
                              DateTime::FromDate(2026, 2, 1, 12), now, DateTime::FromDate(2026, 3, 31, 23)}) {
    MenuRun menu(then);
    menu.Frames(30);
    EXPECT_TRUE(season.IsSeasonPassActivated()) << DateText(then);
    EXPECT_EQ(season.collectedKeyCount, 4);
  }
  MenuRun menu(DateTime::FromDate(2026, 4, 1, 0, 5));
  menu.Frames(30);
  EXPECT_FALSE(season.IsSeasonPassActivated());
}

TEST_F(SeasonPass, OneThatComesAfterTheMonthsEndOutlivesTheGame) {
  // With the time frozen, the game cannot tell during the level that March is over. The pass
  // therefore has to be saved in a form that a later start, which knows the time, can give to
  // April.
  TimeManager::Freeze();
  {
    LevelRun run("001");
    ActivateSeasonPass(run.GetWorld(), "shop");
  }
  ASSERT_TRUE(PlayerData::SaveImmediately());
  App::Reset();
  OpenAlone<SeasonPassSettings>();
  // From here on the data is read through Get() again, not through the fixture's reference, which
  // was bound before the reset.
  MenuRun menu(DateTime::FromDate(2026, 4, 1, 0, 5));
  menu.Frames(30);
  EXPECT_EQ(SeasonPassData::Get().lastSeasonMonth, 4);
  EXPECT_TRUE(SeasonPassData::Get().IsSeasonPassActivated());
}

// In a level, beside a shop that was left open, or while the game does not know yet how late it is.
TEST_F(SeasonPass, OneThatComesAfterTheMonthsEndIsForTheNewMonth) {
  const DateTime april = DateTime::FromDate(2026, 4, 1, 0, 5);
  for (const bool isTimeKnown : {true, false}) {
    TestTimeProvider::SetDateTime(now);
    // The second round starts with the pass that the first one left. Starting a season clears it,
    // and the coins are counted only after that.
    season.StartNewSeason();
    const int before = gold();
    TestTimeProvider::SetDateTime(april);
    if (!isTimeKnown) TimeManager::Freeze();
    {
      LevelRun run("001");
      ActivateSeasonPass(run.GetWorld(), "shop");
      run.Frames(2);
    }
    MenuRun menu(april);
    menu.Frames(30);
    EXPECT_TRUE(season.IsSeasonPassActivated()) << isTimeKnown;
    EXPECT_EQ(season.lastSeasonMonth, 4);
    // March had only its first step open. Its free gift is worth 1 coin; had the pass counted for
    // March too, the premium gift would have added 10.
    EXPECT_EQ(gold() - before, 1) << "the free gift of the first step";
  }
}

TEST_F(SeasonPass, OneThatComesBeforeTheLessonSaysHowLongItLasts) {
  // Everything but the month goes back to its default, so the lesson is still to come. The timer
  // must be set by the purchase itself: from 10 March at noon to the end of the month are 21 days
  // and 12 hours.
  season = {.lastSeasonMonth = 3};
  Ecs::World world;
  ActivateSeasonPass(world, "shop");
  EXPECT_EQ(TimeLeftText(season.periodTimer), "21d 12h");
  season.StartNewSeason();
  EXPECT_TRUE(season.IsSeasonPassActivated());
}

TEST_F(SeasonPass, NewStepsOfANewSeasonAreAnnounced) {
  // 20 is more than March has steps. If it were carried into the new season, step 2, opened by 3
  // keys, would pass for one already shown and the button would not say "OPEN".
  season.lastAnimatedGiftStepLevel = 20;  // last month
  season.StartNewSeason();
  season.collectedKeyCount = 3;
  MenuRun menu(now);
  menu.Frames(30);
  EXPECT_EQ(menu.The<SeasonPassEventButtonComp>().timeLeftText->text, "OPEN");
}

// Three steps are open, the first free gift was taken, and keys are still on their way to the counter.
class SeasonEnd : public SeasonPass {
 protected:
  SeasonEnd() {
    season.ClaimGift(1, kFree);
    // Seven keys are the 3 and 4 that open steps 2 and 3. The base class has already started
    // March's season when the clock is moved on to April.
    SeasonPassData::Key().Increase(7, true);
    now = DateTime::FromDate(2026, 4, 1, 8);
  }
};

TEST_F(SeasonEnd, PaysWhatWasNotClaimed) {
  activate();
  const int before = gold();
  MenuRun menu(now);
  menu.Frames(30);
  // Free gifts of steps 2 and 3, as that of step 1 was taken, and the premium gifts of all three
  // steps: 65 coins.
  EXPECT_EQ(gold() - before, 2 + 3 + 10 + 20 + 30);
  EXPECT_EQ(season.lastSeasonMonth, 4);
  EXPECT_EQ(SeasonPassData::Key().DisplayValue(), 0);
  for (const char* popup :
       {"SeasonEndedPopupSeasonPass", "UnclaimedGiftPopupSeasonPass", "SeasonStartedPopupSeasonPass"}) {
    EXPECT_EQ(top(), popup);
    closeTop();
  }
  // The coins were paid when the season ended. Closing the popups that tell of them must not pay a
  // second time.
  EXPECT_EQ(gold() - before, 65);
}

TEST_F(SeasonEnd, OffersThePassOnceMore) {
  settings().lastChanceOfferEnabled = true;
  const int before = gold();
  MenuRun menu(now);
  menu.Frames(30);
  // Without the pass only the free gifts are paid. The three premium gifts are put aside in
  // lastSeasonsPremiumGifts, for the offer that comes between the popups on the old season and the
  // one on the new.
  EXPECT_EQ(gold() - before, 2 + 3);
  ASSERT_EQ(season.lastSeasonsPremiumGifts.size(), 3u);
  closeTop();
  closeTop();
  EXPECT_EQ(top(), "SeasonPassLastChancePopup");
  closeTop();
  EXPECT_EQ(top(), "SeasonStartedPopupSeasonPass");
}

// The game was killed before he got it, and he collects it a season later.
TEST_F(SeasonEnd, ALastChanceThatWasPaidForKeepsItsGifts) {
  settings().lastChanceOfferEnabled = true;
  MenuRun first(now);
  first.Frames(30);
  // The purchase is on record but not yet collected when April ends too. No keys were collected in
  // April, so a list made anew would not hold March's three gifts; it has to be kept until they
  // are handed over.
  UnclaimedIAPList::AddUnclaimedIAP({"tovrifen_tovri_pass_last_chance"});
  MenuRun menu(DateTime::FromDate(2026, 5, 1, 8));
  menu.Frames(30);
  EXPECT_EQ(season.lastSeasonMonth, 5);
  EXPECT_EQ(season.lastSeasonsPremiumGifts.size(), 3u);
  closeTop();
  closeTop();
  EXPECT_EQ(top(), "SeasonStartedPopupSeasonPass") << "it is not for sale again";
}

TEST(SeasonPassGifts, AreReadFromATable) {
  using namespace SheetSettings;
  // Four header rows, then two rows of data. The merged ranges, given as first and last cell by
  // row and column, spread "Free" over all five columns and each place's number over its Type and
  // Amount. Rows are counted from the top of the sheet, so the data starts at 4.
  const Sheet sheet =
      Sheet::Create({{"Free", "", "", "", ""},
                     {"PackageType", "Gifts", "", "", ""},
                     {"", "1", "", "2", ""},
                     {"", "Type", "Amount", "Type", "Amount"},
                     {"RedGiftBox", "Coin", "50", "Hammer", "2"},
                     {"Single", "", "7", "Picker", "1"}},
                    {{{0, 0}, {0, 4}}, {{1, 0}, {3, 0}}, {{1, 1}, {1, 4}}, {{2, 1}, {2, 2}}, {{2, 3}, {2, 4}}});
  const SheetReader reader(sheet, SheetHeader::SimpleHeader(sheet, 4));
  const GiftGroup box = SeasonPassGiftSettings::ReadGiftGroup(reader, "Free", 4);
  EXPECT_EQ(box.giftGroupType, GiftGroupType::RedGiftBox);
  ASSERT_EQ(box.gifts.size(), 2u);
  EXPECT_EQ(box.gifts[1].amount, 2);
  const GiftGroup single = SeasonPassGiftSettings::ReadGiftGroup(reader, "Free", 5);
  ASSERT_EQ(single.gifts.size(), 1u) << "a place without a kind is empty";
  EXPECT_EQ(single.gifts[0].giftType, GiftType::Picker);
}

TEST_F(SeasonPass, RefusesTablesThatItCouldNotLiveWith) {
  const auto& gifts = GlobalSettings<SeasonPassGiftSettings>::Instance();
  gifts.Check();
  settings().Check();
  // Each change is made to a copy, so the cases do not add up and the global table stays as it
  // was. The function pointer gives the lambdas' auto& its type and allows no captures.
  const auto isRefused = [&](void (*change)(SeasonPassGiftSettings&)) {
    SeasonPassGiftSettings changed = gifts;
    change(changed);
    EXPECT_THROW(changed.Check(), JsonError);
  };
  // Index 5 is June, which the fixture leaves alone; it needs at least four steps for these cases.
  // ChestGold is refused because it is neither Single nor one of the types that IsBox accepts.
  isRefused([](auto& all) { all.months.pop_back(); });
  isRefused([](auto& all) { all.months[5].steps.clear(); });
  isRefused([](auto& all) { all.months[5].steps[3].necessaryKeyCount = 0; });
  isRefused([](auto& all) { all.months[5].steps[3].freeGift.giftGroupType = GiftGroupType::ChestGold; });
  SeasonPassSettings changed = settings();
  changed.bonusBankSettings.keysNecessaryToCompleteEachLevel = 0;
  EXPECT_THROW(changed.Check(), JsonError);
}

TEST_F(SeasonPass, TheMenusBarIsRightFromTheFirstFrame) {
  MenuRun menu(now);
  // Taken before any further frame is run: the bar must start at its value and not grow to it
  // while the player looks on.
  const float atFirst = menu.The<SeasonPassEventButtonComp>().stageProgressBar->fillAmount;
  MenuRun::Frames(120);
  EXPECT_NEAR(menu.The<SeasonPassEventButtonComp>().stageProgressBar->fillAmount, atFirst, 0.01f);
}

}  // namespace
