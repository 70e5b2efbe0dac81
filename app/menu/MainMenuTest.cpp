/*
 * Plays the main menu through MenuRun, which steps frames and clicks buttons, and checks what the
 * components show and what the data holds. Data that the menu needs at its start is written before
 * the MenuRun is made; later changes come between frames, which give the systems time to react.
 * The tests of the schedule hand it routines with Request and watch which of them begin.
 */
#include <gtest/gtest.h>

#include "Game-Meta/DailyQuests/QuestData.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/AppData.h"
#include "app/CustomSceneManager.h"
#include "app/LevelList.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"
#include "app/constants/AnimC.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "app/menu/MainMenuUISystem.h"
#include "app/profile/ProfileSystem.h"
#include "core/Coroutines.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "services/Settings.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

// Ends unlimited lives as well, since while they run the count alone doesn't decide what the menu
// offers.
void HaveLives(int count) {
  HeartData& hearts = HeartData::Get();
  hearts.unlimitedTimer = {};
  hearts.currentAmount = count;
}

TEST(MainMenu, PlayStartsTheLevelThatItNames) {
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 12;  // without boosters
  MenuRun menu;
  const PlayButtonComp& play = menu.The<PlayButtonComp>();
  EXPECT_EQ(play.levelNoTexts[0]->text, "Level 12");
  EXPECT_EQ(menu.The<MainMenuHoleComp>().levelNoText->text, "12");

  // Without a life the tap opens the heart shop, and no level may start to load.
  HaveLives(0);
  menu.Click(play.buttonMono);
  EXPECT_TRUE(menu.Has<HeartShopPopupComp>());
  EXPECT_FALSE(CustomSceneManager::IsSceneLoading());

  HaveLives(1);
  menu.Click(menu.The<PlayButtonComp>().buttonMono);
  menu.Frames(5);
  // Levels count from 1 and the list from 0, so level 12 is at index 11.
  EXPECT_EQ(Scenes::ActiveName(), LevelListSettings::Instance().GetLevels()[11].sceneName);
  EXPECT_EQ(CustomSceneManager::CurrentLevelNo(), 12);
}

// A task that begins now would hold coins back in the whole level.
TEST(MainMenu, NothingBeginsWhileTheLevelLoads) {
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 4;
  OfferData::Get().lastRateUsShowDay = 100000;
  // Keeps the offer without ads from being due while the menu runs its first frames. It becomes
  // due only after loading has begun, when the schedule may start nothing.
  AdData::Get().interCounter = 0;
  MenuRun menu;
  menu.Frames(120);
  menu.Click(menu.The<PlayButtonComp>().buttonMono);
  ASSERT_TRUE(CustomSceneManager::IsSceneLoading());
  AdData::Get().interCounter = 1;  // the offer without ads is due
  // Ends with the loading or after 600 frames, so a load that never finishes can't hang the test.
  for (int i = 0; i < 600 && CustomSceneManager::IsSceneLoading(); ++i) menu.Frames(1);
  EXPECT_FALSE(GoldCoin::Instance().PauseCurrencySpawners());
  EXPECT_FALSE(OfferData::Get().removeAdsOfferShown);
}

TEST(MainMenu, PlayLooksAsHardAsTheLevelIs) {
  auto& levels = GlobalSettings<LevelListRemoteSettings>::Instance().levelListRemote;
  for (const auto difficulty :
       {LevelDifficulty::Easy, LevelDifficulty::Medium, LevelDifficulty::Hard, LevelDifficulty::VeryHard}) {
    // Init has to follow the change of the settings and come before the menu, which shows what the
    // level list then says.
    levels = {{"001", {.difficulty = difficulty}}};
    LevelListSettings::Init();
    MenuRun menu;
    const PlayButtonComp& play = menu.The<PlayButtonComp>();
    // The index is compared with the number of the difficulty, so this array has to keep the order
    // of the enum. Each round expects one look to be active and the other three not.
    const Ref<GameObject> looks[] = {play.playButtonNormal, play.playButtonMedium, play.playButtonHard,
                                     play.playButtonVeryHard};
    for (int i = 0; i < 4; ++i)
      EXPECT_EQ(looks[i]->ActiveSelf(), i == static_cast<int>(difficulty)) << NameOf(difficulty) << " " << i;
  }
}

TEST(MainMenu, GoldRefillsTheLives) {
  GlobalSettings<HeartSettings>::Instance().heartWithMoneyPriceInGold = 900;
  MenuRun menu;
  HaveLives(1);
  // One coin less than the price of 900: the tap buys nothing, takes nothing and opens the shop
  // for coins.
  CurrencyData::Get().goldCoin = 899;
  HeartSystem::InstantiateHeartShopPopup(menu.GetWorld());
  menu.Frames(1);
  menu.Click(menu.The<HeartShopPopupComp>().heartWithMoneyButton);
  EXPECT_EQ(HeartData::Get().currentAmount, 1);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 899);
  ASSERT_TRUE(menu.Has<ShopPopupComp>()) << "there are more coins";
  // Takes the shop away without a tap, which leaves the heart popup for the second try.
  menu.GetWorld().Q().Include<ShopPopupComp>().DestroyAll();

  // One life of five is there, so four are for sale. With 1000 coins the price of 900 leaves 100.
  EXPECT_EQ(menu.The<HeartShopPopupComp>().heartWithMoneyAmountText->text, "x4");
  CurrencyData::Get().goldCoin = 1000;
  menu.Click(menu.The<HeartShopPopupComp>().heartWithMoneyButton);
  EXPECT_EQ(HeartData::Get().currentAmount, 5);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 100);
  EXPECT_FALSE(menu.Has<HeartShopPopupComp>());
  // The data has five lives at once, while the counter goes up as they arrive; the 180 frames give
  // them time to land.
  EXPECT_EQ(menu.The<HeartUIComp>().heartAmountText->text, "1") << "the others are on their way";
  menu.Frames(180);
  EXPECT_EQ(menu.The<HeartUIComp>().heartAmountText->text, "5");
}

TEST(MainMenu, RefillsAreOfferedOnlyToWhoLacksLives) {
  MenuRun menu;
  HeartSystem::InstantiateHeartShopPopup(menu.GetWorld());
  // A copy, so the handles in it don't depend on what later frames do with the component.
  const HeartShopPopupComp shop = menu.The<HeartShopPopupComp>();
  // Joins the names of the visible parts in the order listed. One comparison then finds a part
  // that is missing as well as one that should be hidden.
  const auto shown = [&] {
    std::string names;
    for (const auto& [name, object] : {std::pair<const char*, Ref<GameObject>>("refill ", shop.getMoreLivesPopup),
                                       {"gold ", shop.heartWithMoneyButton->Owner()},
                                       {"full ", shop.max5StateModel},
                                       {"full with pass ", shop.seasonPassMaxStateModel},
                                       {"unlimited ", shop.unlimitedModel},
                                       {"got it ", shop.gotItButton->Owner()}})
      if (object->ActiveInHierarchy()) names += name;
    return names;
  };
  HaveLives(3);
  menu.Frames(1);
  EXPECT_EQ(shown(), "refill gold ");
  HaveLives(5);
  menu.Frames(1);
  EXPECT_EQ(shown(), "full got it ");
  // Set before the maximum is asked for, so that HaveLives fills up to the number that counts with
  // the pass.
  SeasonPassData::Get().seasonPassActivationType = SeasonPassActivationType::TovriPass;
  HaveLives(HeartData::GetMaxAmount());
  menu.Frames(1);
  EXPECT_EQ(shown(), "full with pass got it ");
  // The lives are still full here, yet the unlimited state has to show in place of the full one.
  HeartData::Get().EarnUnlimitedHeart(TimeSpan::FromMinutes(5));
  menu.Frames(1);
  EXPECT_EQ(shown(), "unlimited got it ");
}

TEST(MainMenu, UnlimitedLivesFlyInOnce) {
  MenuRun menu;
  // The second call must add nothing while the first is pending. That none is left after 120
  // frames shows that it wasn't merely put off.
  for (int i = 0; i < 2; ++i) UnlimitedHeartParticleSpawnerSystem::SpawnUnlimitedHeartParticle(menu.GetWorld());
  const auto flying = [&] {
    return menu.GetWorld().Q().Include<UnlimitedHeartParticleMovementComp>().NumberOfEntities();
  };
  menu.Frames(2);
  EXPECT_EQ(flying(), 1);
  menu.Frames(120);
  EXPECT_EQ(flying(), 0);
}

// Takes the name by value, because the routine outlives the call. The name is noted at the first
// step, so a routine that is dropped before it leaves no trace.
Routine Note(std::string name, std::vector<std::string>* begun) {
  begun->push_back(name);
  co_await WaitSeconds(0.1f);
  // Thrown after the wait, so the task has been running for a while when it fails.
  if (name == "first") throw std::runtime_error("first fails");
}

TEST(MainMenu, ShowsOneThingAtATime) {
  MenuRun menu;
  auto& schedule = menu.Systems().Get<MainMenuScheduleSystem>();
  std::vector<std::string> begun;
  // Traced through Request: "late" is kept at first, "first" replaces it because 0 is less than 1,
  // and "second" is dropped because 0 is not less than 0.
  const auto request = [&] {
    schedule.Request("late", Note("late", &begun), 1);
    schedule.Request("first", Note("first", &begun));
    schedule.Request("second", Note("second", &begun));
  };
  request();
  LogCapture log;
  menu.Frames(2);
  EXPECT_EQ(begun, std::vector<std::string>{"first"});
  EXPECT_TRUE(schedule.HasRunningTask());
  menu.Frames(10);
  EXPECT_FALSE(schedule.HasRunningTask()) << "also one that fails comes to an end";
  EXPECT_TRUE(log.Has("first fails"));
  EXPECT_EQ(begun.size(), 1U) << "the others have to ask again";
}

// Lasts as long as the popup is there, so the task is still running when the coins are claimed.
Routine Sell(World& world) {
  co_await UntilGone(ShopSystem::InstantiateShopPopup(world, ShopOpenedEventType::NoEvent));
}

// Other coins wait for the end of the task.
TEST(MainMenu, CoinsThatATaskSellsAreCountedAtOnce) {
  OfferData::Get().lastRateUsShowDay = 100000;
  MenuRun menu;
  menu.Frames(60);
  menu.Systems().Get<MainMenuScheduleSystem>().Request("Sell", Sell(menu.GetWorld()));
  menu.Frames(60);
  ASSERT_TRUE(menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask());
  const int before = GoldCoin::Instance().DisplayValue();
  // A running task pauses the currencies of the menu, except one that an open popup counts. The
  // shop counts coins, so all 500 have to arrive before the task ends.
  GiftGroup::SingleGift(GiftType::Coin, 500).Claim(menu.GetWorld(), "shop");
  menu.Frames(180);
  EXPECT_EQ(GoldCoin::Instance().DisplayValue(), before + 500);
}

// From the start on the clock shows when the player left, until the server has answered.
TEST(MainMenu, WhatBeginsWithAVisitBeginsToday) {
  // Written before the menu is made, so that a frozen clock would stand three days back. Daily
  // quests begun at that time would be over once the real time counts, which the last check would
  // show.
  Preferences::SetText("TimeSyncManager.LastSavedFrozenDateNow",
                       std::to_string(DateTime::SystemLocal().AddDays(-3).ticks));
  OpenAlone<QuestSettings>();
  MenuRun menu;
  menu.Frames(60);
  EXPECT_FALSE(QuestData::Get().dailySetData.activeQuests.empty());
  EXPECT_FALSE(QuestData::Get().IsSessionOver(QuestCategory::Daily));
}

TEST(MainMenu, ANewPlayerSeesWhichFaceIsHis) {
  ProfileData::Get().iconIndex = 0;  // none was chosen yet
  MenuRun menu;
  // The popups are made straight from the prefabs that their openers hold, without taps. The
  // second prefab hangs on the first popup, so that one has to be there before.
  Instantiate(menu.GetWorld(), *menu.The<ProfileButtonComp>().profilePopupPrefab);
  menu.Frames(2);
  Instantiate(menu.GetWorld(), *menu.The<ProfilePopupComp>().editProfilePopupPrefab);
  menu.Frames(30);
  // Collects each card that is marked, so two marks fail the test as well as none.
  std::vector<int> marked;
  menu.GetWorld().Q().For([&](const ProfileAvatarCardComp& card) {
    if (card.animator->IsState(AnimC::StateHash::Base_Layer_ProfileSelected)) marked.push_back(card.id);
  });
  EXPECT_EQ(marked, std::vector{0});
}

}  // namespace
}  // namespace Game
