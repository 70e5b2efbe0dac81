#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/CustomSceneManager.h"
#include "app/LevelList.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"
#include "app/constants/AnimC.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "app/menu/MainMenuUISystem.h"
#include "app/profile/ProfileSystem.h"
#include "engine/Scenes.h"
#include "services/Settings.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

void HaveLives(int count) {
  HeartData& hearts = HeartData::Get();
  hearts.unlimitedTimer = {};
  hearts.currentAmount = count;
}

TEST(MainMenu, PlayStartsTheLevelThatItNames) {
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 17;
  MenuRun menu;
  const PlayButtonComp& play = menu.The<PlayButtonComp>();
  EXPECT_EQ(play.levelNoTexts[0]->text, "Level 17");
  EXPECT_EQ(menu.The<MainMenuHoleComp>().levelNoText->text, "17");

  HaveLives(0);
  menu.Click(play.buttonMono);
  EXPECT_TRUE(menu.Has<HeartShopPopupComp>());
  EXPECT_FALSE(CustomSceneManager::IsSceneLoading());

  HaveLives(1);
  menu.Click(menu.The<PlayButtonComp>().buttonMono);
  menu.Frames(5);
  EXPECT_EQ(Scenes::ActiveName(), LevelListSettings::Instance().GetLevels()[16].sceneName);
  EXPECT_EQ(CustomSceneManager::CurrentLevelNo(), 17);
}

TEST(MainMenu, PlayLooksAsHardAsTheLevelIs) {
  auto& levels = GlobalSettings<LevelListRemoteSettings>::Instance().levelListRemote;
  for (const auto difficulty :
       {LevelDifficulty::Easy, LevelDifficulty::Medium, LevelDifficulty::Hard, LevelDifficulty::VeryHard}) {
    levels = {{"001", {.difficulty = difficulty}}};
    LevelListSettings::Init();
    MenuRun menu;
    const PlayButtonComp& play = menu.The<PlayButtonComp>();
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
  CurrencyData::Get().goldCoin = 899;
  HeartSystem::InstantiateHeartShopPopup(menu.GetWorld());
  menu.Frames(1);
  menu.Click(menu.The<HeartShopPopupComp>().heartWithMoneyButton);
  EXPECT_EQ(HeartData::Get().currentAmount, 1);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 899);
  ASSERT_TRUE(menu.Has<ShopPopupComp>()) << "there are more coins";
  menu.GetWorld().Q().Include<ShopPopupComp>().DestroyAll();

  CurrencyData::Get().goldCoin = 1000;
  menu.Click(menu.The<HeartShopPopupComp>().heartWithMoneyButton);
  EXPECT_EQ(HeartData::Get().currentAmount, 5);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 100);
  EXPECT_FALSE(menu.Has<HeartShopPopupComp>());
  EXPECT_EQ(menu.The<HeartUIComp>().heartAmountText->text, "1") << "the others are on their way";
  menu.Frames(180);
  EXPECT_EQ(menu.The<HeartUIComp>().heartAmountText->text, "5");
}

TEST(MainMenu, UnlimitedLivesFlyInOnce) {
  MenuRun menu;
  for (int i = 0; i < 2; ++i) UnlimitedHeartParticleSpawnerSystem::SpawnUnlimitedHeartParticle(menu.GetWorld());
  const auto flying = [&] {
    return menu.GetWorld().Q().Include<UnlimitedHeartParticleMovementComp>().NumberOfEntities();
  };
  menu.Frames(2);
  EXPECT_EQ(flying(), 1);
  menu.Frames(120);
  EXPECT_EQ(flying(), 0);
}

TEST(Scheduler, TheMostUrgentTaskRunsAlone) {
  const TaskId late = TaskId::New("Late", 1), first = TaskId::New("First"), second = TaskId::New("Second");
  Scheduler scheduler;
  for (const TaskId task : {late, first, second}) scheduler.Schedule(task);
  EXPECT_TRUE(scheduler.StartNewTask());
  EXPECT_TRUE(scheduler.IsScheduled(first));
  EXPECT_EQ(scheduler.RequestCount(), 0) << "the others ask again";

  scheduler.Schedule(second);
  EXPECT_FALSE(scheduler.StartNewTask());
  EXPECT_EQ(scheduler.RequestCount(), 0);
  LogCapture log;
  scheduler.EndTask(second);
  EXPECT_TRUE(log.Has("Only current task can be completed"));
  EXPECT_TRUE(scheduler.IsScheduled(first));
  scheduler.EndTask(first);
  EXPECT_FALSE(scheduler.HasRunningTask());
  EXPECT_FALSE(scheduler.StartNewTask());
}

TEST(MainMenu, ANewPlayerSeesWhichFaceIsHis) {
  ProfileData::Get().iconIndex = 0;  // none was chosen yet
  MenuRun menu;
  Instantiate(menu.GetWorld(), *menu.The<ProfileButtonComp>().profilePopupPrefab);
  menu.Frames(2);
  Instantiate(menu.GetWorld(), *menu.The<ProfilePopupComp>().editProfilePopupPrefab);
  menu.Frames(30);
  std::vector<int> marked;
  menu.GetWorld().Q().For([&](const ProfileAvatarCardComp& card) {
    if (card.animator->IsState(AnimC::StateHash::Base_Layer_ProfileSelected)) marked.push_back(card.id);
  });
  EXPECT_EQ(marked, std::vector{0});
}

}  // namespace
}  // namespace Game
