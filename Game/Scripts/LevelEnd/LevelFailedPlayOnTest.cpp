/*
 * Loses a level with one snake and checks the ways out of the popup that follows: going on for
 * coins, an offer or a claimed pass, and giving up, which costs a life and the streak. The fixture
 * sets prices, lives, streak and coins, so that the tests can compare with fixed numbers. Clicks
 * are mostly followed by a few frames, because the outcome may need further updates. A later test
 * puts its own loss pages in place to follow the order in which losses are shown and carried out.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/Purchases.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"
#include "Game/Scripts/LevelEnd/LevelFailedPlayOnUISystem.h"
#include "Game/Scripts/LevelEnd/LevelGiveUpPopupSystem.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "Game/Scripts/LevelEnd/PlayOnOffers.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "engine/ui/Canvas.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"
#include "tests/LogCapture.h"

namespace Game {
namespace {

using State = LevelState::GameState;

class LostLevel : public testing::Test {
 protected:
  // Settings, lives, streak and coins are reached through global instances, so each test has to
  // begin by giving them known values. The press and lift start the level clock and leave no
  // finger on the board.
  LostLevel() {
    GlobalSettings<EconomySettings>::Instance() = {.revivePrices = {100, 200}, .reviveExtraTimeInSeconds = 30};
    HeartData::Get().unlimitedTimer = {};
    HeartData::Get().currentAmount = 3;
    ProgressData::Get().winStreakCount = 4;
    CurrencyData::Get().goldCoin = 250;
    run.Press({1, 0});
    run.Lift();
  }
  void Lose() {
    LevelEndDetectionSystem::ForceFail(run.GetWorld());
    // Long enough for the popup to open and for its buttons to accept a tap, which they refuse at
    // first.
    run.Frames(90);
  }
  // Expects one open popup; where it may be gone, ask IsPopupOpen first.
  const LevelFailedPlayOnPopupComp& Popup() {
    return run.GetWorld().Q().Singleton<LevelFailedPlayOnPopupComp>().Get<LevelFailedPlayOnPopupComp>();
  }
  bool IsPopupOpen() { return !run.GetWorld().Q().Include<LevelFailedPlayOnPopupComp>().IsEmpty(); }

  LevelRun run{R"({ "name": "One snake", "time": 20, "difficulty": "Easy",
    "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })"};
};

TEST_F(LostLevel, GoesOnForCoinsAndCostsNothingElse) {
  const Entity bomb = Instantiate(run.GetWorld(), GetTemplate("SnakeBomb"));
  // The clock has 20 seconds and the bomb 25, so the clock loses the level and the bomb has about
  // 5 left. Going on adds 30.1 to both, which gives the 30.1 and 35.1 below.
  bomb.GetComponent<SnakeBombComp>().bombTimer = Timer(25);
  Lose();
  EXPECT_EQ(Popup().revivePriceText->text, "100");
  EXPECT_EQ(Popup().extraTimeText->text, "+30s");
  EXPECT_TRUE(Popup().clockGo->ActiveSelf());
  EXPECT_FALSE(Popup().bombGo->ActiveSelf());

  run.Click("playOnButton");
  run.Frames(2);
  EXPECT_FALSE(IsPopupOpen());
  EXPECT_EQ(CurrencyData::Get().goldCoin, 150);
  EXPECT_EQ(QuestLevelSummary::Get().GetCurrentLevelData().playOnPurchaseCount, 1);
  EXPECT_EQ(run.State().state, State::Game);
  EXPECT_EQ(run.State().failReason, FailReason::NoFail);
  EXPECT_NEAR(run.State().levelTimer.TimeRemaining(), 30.1f, 0.1f);
  EXPECT_NEAR(bomb.GetComponent<SnakeBombComp>().bombTimer.TimeRemaining(), 35.1f, 0.5f);
  EXPECT_EQ(HeartData::Get().currentAmount, 3);
  EXPECT_EQ(ProgressData::Get().winStreakCount, 4);

  Lose();
  // The second loss of the same level takes the second price, 200, because going on does not reset
  // the fail counter.
  EXPECT_EQ(Popup().revivePriceText->text, "200");
  run.Click("playOnButton");
  EXPECT_TRUE(IsPopupOpen()) << "150 coins are not enough";
  // The refused purchase takes no coins and leaves the level lost, with the shop on top of the
  // popup.
  run.Frames(2);
  EXPECT_EQ(GetGameObject(UI::PopupStack::Topmost(run.GetWorld())).name, "ShopPopup");
  EXPECT_EQ(CurrencyData::Get().goldCoin, 150);
  EXPECT_EQ(run.State().state, State::LevelFailed);
}

TEST_F(LostLevel, GoesOnOnceForWhoBuysAnOffer) {
  // This entry is already there when the popup opens, so it belongs to the count the popup starts
  // from and must not let the level go on.
  PurchaseData::Get().AddHistoryEntry("tovrifen_fail_offer");  // for a level before
  Lose();
  EXPECT_TRUE(IsPopupOpen());
  // Raises the count above the one kept at opening, which is what lets the level go on, without
  // any coins spent.
  PurchaseData::Get().AddHistoryEntry("tovrifen_fail_offer_web");
  run.Frames(2);
  EXPECT_FALSE(IsPopupOpen());
  EXPECT_EQ(run.State().state, State::Game);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 250);
}

TEST_F(LostLevel, GoesOnForWhoClaimsThePassThatHeHasPaid) {
  SeasonPassSettings& season = GlobalSettings<SeasonPassSettings>::Instance();
  season.showAfterReachedLevel = season.unlockReachedLevel = 1;
  // The pass is paid for but not yet claimed, so its card offers "Claim".
  UnclaimedIAPList::AddUnclaimedIAP({"tovrifen_tovri_pass", "shop"});
  Lose();
  run.Frames(30);
  const GameObject& card = *FindObject("PlayOnSeasonPass");
  EXPECT_EQ(card.FindChild("Contents/playOnDuration/Label")->Get<Text>()->text, "+30 Sec");
  EXPECT_EQ(card.FindChild("Buy/Label")->Get<Text>()->text, "Claim");
  card.FindChild("Buy")->Get<Button>()->clicked();
  run.Frames(3);
  EXPECT_TRUE(SeasonPassData::Get().IsSeasonPassActivated());
  EXPECT_FALSE(IsPopupOpen());
  EXPECT_NEAR(run.State().levelTimer.TimeRemaining(), 30, 0.2f);
}

TEST_F(LostLevel, CostsNothingForWhoStillReachesForHisSnake) {
  // Goes on frame by frame instead of calling Lose, so that the clicks come in the first frame
  // that has the popup, while taps still count as hasty.
  LevelEndDetectionSystem::ForceFail(run.GetWorld());
  while (!IsPopupOpen()) run.Frames(1);
  for (const std::string_view button : {"playOnButton", "giveUpButton"}) run.Click(button);
  run.Frames(2);
  EXPECT_TRUE(IsPopupOpen());
  EXPECT_EQ(CurrencyData::Get().goldCoin, 250);
  EXPECT_EQ(HeartData::Get().currentAmount, 3);
}

TEST_F(LostLevel, TurnsThePagesOfItsOffers) {
  // A reference into the global shop settings, so the assignment below replaces the offers that
  // the popup will find. It has to come before the level is lost.
  auto& offers = GlobalSettings<ShopSettings>::Instance().productIdToSettingsList[ShopItemType::FailBundle].entries;
  offers = {{.productId = "tovrifen_fail_offer", .type = ShopItemType::FailBundle},
            {.productId = "tovrifen_bundle_1", .type = ShopItemType::FailBundle}};
  Lose();
  const Entity popup = run.GetWorld().Q().Include<PlayOnFailOffersComp>().Singleton();
  const auto shownPart = [&] {
    return popup.GetComponent<PlayOnFailOffersComp>().scrollViewMono->NormalizedPosition().x;
  };
  EXPECT_NEAR(shownPart(), 0, 0.01f);
  // With two offers, position 0 is the first page and 1 the last, so the waits must show 0, 1 and
  // 0 again.
  run.Frames(300);
  EXPECT_NEAR(shownPart(), 1, 0.01f);
  run.Frames(300);
  EXPECT_NEAR(shownPart(), 0, 0.01f) << "and begins again";
}

TEST_F(LostLevel, CanBeWonAfterAll) {
  Lose();
  run.Click("playOnButton");
  run.Frames(30);
  run.Drag("a.head 2,2");
  EXPECT_EQ(run.State().state, State::LevelComplete);
  EXPECT_FALSE(HeartData::Get().loseHeartOnNewSession);
  // The loss that was paid off leaves the streak whole: the 4 from the fixture becomes 5.
  EXPECT_EQ(ProgressData::Get().winStreakCount, 5);
}

TEST_F(LostLevel, CostsALifeAndTheStreakOnceItIsGivenUp) {
  Lose();
  // Nothing is taken while the popup is open; the two flags only note what a new session would
  // have to take.
  EXPECT_EQ(HeartData::Get().currentAmount, 3);
  EXPECT_TRUE(HeartData::Get().loseHeartOnNewSession) << "for who ends the game at this popup";
  EXPECT_TRUE(ProgressData::Get().loseStreakOnNewSession);

  run.Click("giveUpButton");
  run.Frames(60);
  EXPECT_FALSE(IsPopupOpen());
  EXPECT_EQ(HeartData::Get().currentAmount, 2);
  // The life has now been taken, 3 to 2, so the flag must be gone or the next session would take a
  // second one.
  EXPECT_FALSE(HeartData::Get().loseHeartOnNewSession);
  EXPECT_EQ(ProgressData::Get().winStreakCount, 0);

  run.Click("TryAgain");
  EXPECT_TRUE(CustomSceneManager::IsSceneLoading());
  run.Frames(90);
  EXPECT_FALSE(LevelRestartWithEffect::IsRunning());
  EXPECT_FALSE(FindBehaviour<LevelController>()->State().levelStarted);
  // Starting again costs nothing more, since giving up has already taken the life.
  EXPECT_EQ(HeartData::Get().currentAmount, 2);
}

TEST_F(LostLevel, CanBeSeenThroughThePopup) {
  Lose();
  const auto corners = RectOf(*Popup().holdToSeeAreaGo).WorldCorners();
  // Two opposite corners, halved, give the centre of the area, well away from its edges.
  const Vec2 middle((corners[0] + corners[2]) * 0.5f);
  Input::Inject({0, middle, TouchPhase::Began});
  // The popup fades by 10 per second, so from 1 to 0 takes a tenth of a second and ten frames are
  // enough.
  run.Frames(10);
  EXPECT_EQ(Popup().canvasGroup->alpha, 0);
  Input::Inject({0, middle, TouchPhase::Ended});
  run.Frames(10);
  EXPECT_EQ(Popup().canvasGroup->alpha, 1);
}

// Both stand outside the fixture because the loss routines below get nothing but the world.
std::vector<std::string> lost;
Entity shownLoss;

Routine LoseStreak(World&) {
  lost.push_back("streak");
  co_return;
}
Routine ShowLoss(World& world) {
  // Noted before the wait, so that the test can tell a loss that has begun from one that is over.
  lost.push_back("race");
  shownLoss = world.CreateEntity();
  co_await UntilGone(shownLoss);
}
Routine Fail(World&) {
  throw std::runtime_error("not today");
  // Never reached, but it makes the function a coroutine, so that the error travels through the
  // routine instead of straight out of the call.
  co_return;
}

// Four cases in one table: a loss that waits, one that is not at stake and must neither be shown
// nor run, one that throws, and one behind it that must still get its turn.
constexpr LossPage kPages[] = {{"wipeOutContentGO", [] { return true; }, ShowLoss},
                               {"winFrenzyContentGO", [] { return false; }, Fail},
                               {"rarePiecePackContentGO", [] { return true; }, Fail},
                               {"adventurersGiftContentGO", [] { return true; }, LoseStreak}};

// Both popups that end an attempt tell of everything else that is lost, before it is.
TEST_F(LostLevel, ShowsWhatElseItCosts) {
  // Has to be set before a popup is created, because each popup picks its pages when it is set up.
  run.Driver().Systems().Get<LevelGiveUpPopupSystem>().lossPages = kPages;
  for (const bool isLost : {true, false}) {
    // The second round uses the other popup, and what the first round noted and took must not
    // reach it.
    lost.clear();
    HeartData::Get().currentAmount = 3;
    if (isLost)
      Lose();
    else
      LevelEndUISystem::InstantiateLevelExitPopup(run.GetWorld(), LevelExitPopupComp::LevelExitAction::LoadMainMenu);
    run.Frames(30);
    const std::string_view button = isLost ? "giveUpButton" : "GiveUp";
    EXPECT_NE(FindObject("baseContentGO"), nullptr);
    for (const std::string_view page : {"wipeOutContentGO", "rarePiecePackContentGO", "adventurersGiftContentGO"}) {
      EXPECT_EQ(FindObject(page), nullptr);
      // The second tap comes at once and must not turn another page, or the player would miss what
      // it tells.
      for (int hastyTaps = 0; hastyTaps < 2; ++hastyTaps) run.Click(button);
      EXPECT_NE(FindObject(page), nullptr) << page;
      run.Frames(30);
      EXPECT_EQ(FindObject("baseContentGO"), nullptr);
    }
    EXPECT_TRUE(lost.empty());

    const LogCapture log;
    // The first press confirms the last page and starts the losses; the further ones must not
    // start them again.
    for (int presses = 0; presses < 3; ++presses) run.Click(button);
    // Once it is given up, the level can no longer be bought back, even while the popup is still
    // there.
    if (isLost) run.Click("playOnButton");
    EXPECT_EQ(lost, std::vector<std::string>{"race"});
    EXPECT_EQ(HeartData::Get().currentAmount, 3) << "what was lost is still shown";
    // Ends the wait in ShowLoss. Then the failing loss is logged, the streak follows, and only
    // after that the life is taken.
    shownLoss.Destroy();
    run.Frames(2);
    EXPECT_EQ(lost, (std::vector<std::string>{"race", "streak"}));
    EXPECT_TRUE(log.Has("not today")) << "and keeps no other from its turn";
    EXPECT_EQ(HeartData::Get().currentAmount, 2);
  }
  EXPECT_TRUE(CustomSceneManager::IsSceneLoading());
}

// Nothing lets them fly here, and a popup lies over the one that has too few.
TEST_F(LostLevel, CoinsThatAreBoughtForItAreCountedAtOnce) {
  Lose();
  ShopSystem::InstantiateShopPopup(run.GetWorld(), ShopOpenedEventType::NoEvent);
  run.Frames(30);
  GiftGroup::SingleGift(GiftType::Coin, 500).Claim(run.GetWorld(), "shop");
  run.Frames(2);
  // 250 coins from the fixture and 500 from the gift make 750 on each counter.
  run.GetWorld().Q().For([](const CurrencyTextComp& counter) { EXPECT_EQ(counter.counterText->text, "750"); });
  // The loop above would also pass without a single counter, so their number is checked too.
  EXPECT_GE(run.GetWorld().Q().Include<CurrencyTextComp>().NumberOfEntities(), 2);
}

}  // namespace
}  // namespace Game
