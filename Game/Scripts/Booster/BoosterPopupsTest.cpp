/*
 * Plays through the booster popups with simulated taps and frames, both in the menu before a level
 * and in a level after giving up. The player's data lives in singletons: the tests set them up,
 * act on the popup, and read them again to see what was taken, bought or given. Popups need time
 * to come and go, so the tests let frames pass between the steps.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Booster/BoosterPopups.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "app/CustomSceneManager.h"
#include "app/PlayerData.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuUISystem.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

constexpr int kPopupComes = 60;  // frames until all its buttons are there
constexpr BoosterType kTime = BoosterType::TimeBooster, kCutter = BoosterType::TailCutterBooster;

// The result refers to the button's component itself, not to a copy, so later changes show through
// it. A missing button throws, as there is nothing a reference could point to.
const BoosterButtonComp& ButtonOf(World& world, BoosterType type) {
  const BoosterButtonComp* found = nullptr;
  world.Q().For([&](const BoosterButtonComp& one) {
    if (one.boosterType == type) found = &one;
  });
  if (!found) throw std::runtime_error("This booster has no button.");
  return *found;
}

// Before that level.
struct PlayPopup : MenuRun {
  explicit PlayPopup(int levelNo, bool isTaught = true) : MenuRun(AtLevel(levelNo, isTaught)) {
    Click(The<PlayButtonComp>().buttonMono);
    Frames(kPopupComes);
  }
  static MenuRun AtLevel(int levelNo, bool isTaught) {
    ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = levelNo;
    for (const BoosterType type : {kTime, kCutter}) BoosterData::Get().SetTutorialShown(type, isTaught);
    OfferData::Get().lastRateUsShowDay = 0;  // nothing else opens by itself
    return MenuRun();
  }
  bool IsChosen(BoosterType type) const { return ButtonOf(GetWorld(), type).IsChosen(); }
};

TEST(BoosterPopups, PlayTakesWhatIsChosenOnce) {
  BoosterData& owned = BoosterData::Get();
  owned.timeBoosterCount = 2;
  PlayPopup popup(20);
  EXPECT_EQ(popup.The<PlayWithBoosterPopupComp>().levelText->text, "Level 20");
  // Three taps switch the choice on, off and on again, so the booster is chosen when Play is
  // clicked.
  for (const bool chosen : {true, false, true}) {
    TapOn("TimeBooster");
    EXPECT_EQ(popup.IsChosen(kTime), chosen);
  }
  popup.Click(popup.The<PlayWithBoosterPopupComp>().playButton);
  EXPECT_EQ(ActivatedBoosters::Instance().timeBoosterCount, 1);
  EXPECT_EQ(ActivatedBoosters::Instance().tailCutterBoosterCount, 0);
  EXPECT_TRUE(CustomSceneManager::IsSceneLoading());
  // This click comes while the level is loading and must take nothing: the count stays at 2 - 1 =
  // 1.
  popup.Click(popup.The<PlayWithBoosterPopupComp>().playButton);
  EXPECT_EQ(owned.timeBoosterCount, 1);
}

TEST(BoosterPopups, WhatWasTakenForALevelAndNeverUsedIsThereAgain) {
  // Pairs the frames played before the save with the count expected after a new start. Until the
  // intro is over the booster taken comes back, 2 - 1 + 1 = 2; after 400 frames it is used up and
  // 1 is left.
  struct {
    int framesPlayed, left;
  } constexpr kCases[] = {{20, 2}, {60, 2}, {400, 1}};  // behind the loading screen, in the level's intro, after it
  for (const auto& [framesPlayed, left] : kCases) {
    // Assigning a whole new BoosterData also resets the other fields, so nothing is carried over
    // from the case before.
    BoosterData::Get() = {.timeBoosterCount = 2};
    {
      PlayPopup popup(20);
      TapOn("TimeBooster");
      popup.Click(popup.The<PlayWithBoosterPopupComp>().playButton);
      popup.Frames(framesPlayed);
      ASSERT_TRUE(PlayerData::SaveImmediately());
    }
    // The inner block has already ended the run, so what is read next comes from the save.
    App::Reset();  // the battery is empty
    EXPECT_EQ(BoosterData::Get().timeBoosterCount, left);
    // The second start shows that the return itself is remembered: giving the booster back again
    // would turn 2 into 3.
    App::Reset();
    EXPECT_EQ(BoosterData::Get().timeBoosterCount, left) << "once";
  }
}

TEST(BoosterPopups, WhoHasNoneCanBuySome) {
  BoosterData& owned = BoosterData::Get();
  int& gold = CurrencyData::Get().goldCoin;
  const int price = BoosterSettings::Get().GetBoosterSettingsData(kCutter).price;
  PlayPopup popup(20);
  // One coin short: the failed purchase must change neither the gold nor the number of boosters.
  gold = price - 1;
  TapOn("TailCutterBooster");
  popup.Frames(kPopupComes);
  EXPECT_FALSE(popup.IsChosen(kCutter));
  EXPECT_EQ(popup.The<BoosterShopPopupComp>().descriptionText->text,
            "Start a level with a snake up to 2 squares shorter");
  TapOn("PurchaseButtonMono");
  EXPECT_EQ(owned.tailCutterBoosterCount, 0);
  EXPECT_EQ(gold, price - 1);
  popup.Frames(kPopupComes);
  // The gold shop came up over the booster shop and has to be closed before the purchase button
  // can be tapped again.
  MenuRun::Tap(*FindObject("ShopPopup")->FindChild("Panel/Header/CloseButton"));
  popup.Frames(kPopupComes);

  // Exactly the price is enough. It leaves 0 gold, and the booster shop then closes by itself.
  gold = price;
  TapOn("PurchaseButtonMono");
  EXPECT_EQ(gold, 0);
  EXPECT_EQ(owned.tailCutterBoosterCount, BoosterSettings::Get().boosterCountPerPurchase);
  popup.Frames(kPopupComes);
  EXPECT_FALSE(popup.Has<BoosterShopPopupComp>());
}

TEST(BoosterPopups, UnlimitedOnesAreChosenAsLongAsThatLasts) {
  BoosterData& owned = BoosterData::Get();
  // PlayPopup sets the same level, but only after the two calls of EarnUnlimitedBooster below, so
  // it is set here first.
  ProgressData::Get().lastUnlockedLevel = 20;  // both boosters are known
  owned.timeBoosterCount = owned.tailCutterBoosterCount = 1;
  owned.EarnUnlimitedBooster(kTime, TimeSpan::FromMinutes(5));
  owned.EarnUnlimitedBooster(kCutter, TimeSpan::FromMinutes(5));
  PlayPopup popup(20);
  // With a counted booster this tap would switch the choice off if it was on; an unlimited one
  // stays chosen.
  TapOn("TimeBooster");
  EXPECT_TRUE(popup.IsChosen(kTime));
  EXPECT_TRUE(ButtonOf(popup.GetWorld(), kTime).infinityIcon->ActiveSelf());

  // An empty timer ends the unlimited time. The button must then drop a choice that came from that
  // time alone, even though the player owns one of these boosters.
  owned.unlimitedTimerTailCutterBooster = {};  // over
  popup.Frames(1);
  EXPECT_FALSE(popup.IsChosen(kCutter)) << "nobody has chosen it";
  popup.Click(popup.The<PlayWithBoosterPopupComp>().playButton);
  EXPECT_EQ(ActivatedBoosters::Instance().timeBoosterCount, 1);
  EXPECT_EQ(ActivatedBoosters::Instance().tailCutterBoosterCount, 0);
  // The unlimited booster was activated for the level without lowering the count.
  EXPECT_EQ(owned.timeBoosterCount, 1);
  EXPECT_EQ(owned.tailCutterBoosterCount, 1);
}

TEST(BoosterPopups, EachNewOneIsTaughtOnceAndComesWithSomeForFree) {
  BoosterData& owned = BoosterData::Get();
  PlayPopup popup(20, false);
  const GameObject& play = popup.The<PlayWithBoosterPopupComp>().playButton->Owner();
  for (const std::string_view type : {"TimeBooster", "TailCutterBooster"}) {
    MenuRun::Tap(play);
    EXPECT_FALSE(CustomSceneManager::IsSceneLoading()) << "it lies in the dark during the lesson of " << type;
    TapOn(type);
    // Two frames are enough for the coroutine to end this lesson and begin the next one.
    popup.Frames(2);
  }
  EXPECT_FALSE(FindObject("TutorialCanvas") || FindObject("TailCutterBoosterTutorial"));
  // Choosing a booster takes nothing yet, so the counts are still the whole free amounts.
  for (const BoosterType type : {kTime, kCutter}) {
    EXPECT_EQ(owned.GetBoosterCount(type), BoosterSettings::Get().GetBoosterSettingsData(type).freeAmount);
    EXPECT_TRUE(popup.IsChosen(type) && owned.IsTutorialShown(type));
  }
}

TEST(BoosterPopups, ALessonWaitsForThePopupThatCameOverIt) {
  PlayPopup popup(20, false);
  // Opens a second popup while the first lesson is running. The lesson must hide rather than end,
  // and go on once that popup is closed.
  HeartSystem::InstantiateHeartShopPopup(popup.GetWorld());
  popup.Frames(kPopupComes);
  EXPECT_FALSE(FindObject("TutorialCanvas") || FindObject("TimeBoosterTutorial"));
  MenuRun::Tap(popup.The<HeartShopPopupComp>().gotItButton->Owner());
  popup.Frames(kPopupComes);
  EXPECT_TRUE(FindObject("TutorialCanvas") && FindObject("TimeBoosterTutorial"));
  TapOn("TimeBooster");
  EXPECT_TRUE(popup.IsChosen(kTime));
}

TEST(BoosterPopups, ALockedOneSaysWhenItComes) {
  // The player owns one, so it is the lock and not an empty stock that prevents the choice.
  BoosterData::Get().tailCutterBoosterCount = 1;
  const int unlockLevel = BoosterSettings::Get().GetBoosterSettingsData(kCutter).unlockLevel;
  // One below the unlock level is the last level at which the booster is still locked.
  PlayPopup popup(unlockLevel - 1);
  TapOn("TailCutterBooster");
  EXPECT_FALSE(popup.IsChosen(kCutter));
  const BoosterButtonComp& button = ButtonOf(popup.GetWorld(), kCutter);
  EXPECT_TRUE(button.lockGo->ActiveSelf());
  EXPECT_EQ(button.unlockText->text, fmt::format("Lv. {}", unlockLevel));
}

TEST(BoosterPopups, ALevelBeginsAnewWithThemIfThereIsALife) {
  BoosterData& owned = BoosterData::Get();
  HeartData& hearts = HeartData::Get();
  ProgressData::Get().lastUnlockedLevel = 20;
  owned.timeBoosterCount = 1;
  hearts.unlimitedTimer = {};
  hearts.currentAmount = 2;
  LevelRun run(R"({ "name": "One snake", "time": 20, "difficulty": "Easy", "board": ["..R", "...", "..."],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })");
  World& world = run.GetWorld();
  run.Press({1, 0});
  run.Lift();
  run.Click("Restart");
  run.Frames(kPopupComes);
  run.Click("GiveUp");
  while (world.Q().Include<RestartWithBoosterPopupComp>().IsEmpty()) run.Frames(1);
  EXPECT_EQ(world.Q().Singleton<RestartWithBoosterPopupComp>().Get<RestartWithBoosterPopupComp>().levelText->text,
            "Level 1")
      << "from its first frame on";
  EXPECT_EQ(ButtonOf(world, kTime).toolCountText->text, "1");
  run.Frames(kPopupComes);
  // Without hearts the restart button opens the heart shop, and the chosen booster stays with the
  // player.
  hearts.currentAmount = 0;
  run.Click("TimeBooster");
  run.Click("RestartButton");
  EXPECT_FALSE(world.Q().Include<HeartShopPopupComp>().IsEmpty());
  EXPECT_EQ(owned.timeBoosterCount, 1);

  world.Q().Include<HeartShopPopupComp>().DestroyAll();
  hearts.currentAmount = 1;
  run.Frames(kPopupComes);
  // The booster is still chosen from the tap before the heart shop came, so it isn't tapped again.
  // The first click takes it and the second must change nothing: 0 are left and 1 is activated.
  run.Click("RestartButton");
  run.Click("RestartButton");
  EXPECT_TRUE(LevelRestartWithEffect::IsRunning());
  EXPECT_EQ(owned.timeBoosterCount, 0);
  EXPECT_EQ(ActivatedBoosters::Instance().timeBoosterCount, 1);
}

}  // namespace
}  // namespace Game
