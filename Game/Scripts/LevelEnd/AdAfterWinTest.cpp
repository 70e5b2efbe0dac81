#include <gtest/gtest.h>

#include <functional>
#include <optional>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/Ads.h"
#include "app/ProgressData.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

constexpr auto kOneSnake = R"({ "name": "One snake", "time": 60, "difficulty": "Easy", "board": ["..R", "..."],
  "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

// An ad belongs to the level that was won before it, not to the one that is being played when it ends.
struct AdAfterWin : testing::Test {
  void Win() {
    ServiceProvider::LoadServices();
    ProgressData::Get();
    GlobalSettings<SDK::AdSettings>::Instance() = {.interDisplayIntervalInSeconds = 180};
    run.emplace(kOneSnake);
    run->Drag("a.head 2,1");
    run->Frames(150);
    static_cast<SDK::AdRuleHandler*>(AdService::Instance()->adRuleHandler.Get())->interIntervalTimer = 1000;
  }
  // Either the player has to wait for the end of the ad, or it leaves the next level alone.
  static void ContinueUntil(const std::function<void()>& theAdIsOver) {
    TapOn("Continue");
    MenuRun::Frames(120);
    const Ref<LevelController> level = *FindBehaviour<LevelController>();
    const bool isNext = level->State().state != LevelState::GameState::LevelComplete;
    theAdIsOver();
    MenuRun::Frames(120);
    EXPECT_TRUE(level || !isNext);
  }
  std::optional<LevelRun> run;
};

TEST_F(AdAfterWin, WhoseEndNobodyReportsIsWaitedFor) {
  const LogCapture log;  // it is an error
  for (const char* button : {"Continue", "WithAd"}) {
    Win();
    TapOn(button);
    MenuRun::Frames(20);
    TapOn("Silence");  // the ad goes, and nobody says so
    MenuRun::Frames(30);
    EXPECT_TRUE(FindObject("AdLoading"));
    const int coins = CurrencyData::Get().goldCoin;
    ContinueUntil([] {
      MenuRun::Frames(300);
      for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Input::Inject({0, {5, 5}, phase});
        MenuRun::Frames(2);
      }
    });
    EXPECT_FALSE(FindObject("AdLoading"));
    EXPECT_EQ(CurrencyData::Get().goldCoin > coins, button == std::string_view("WithAd"));
    run.reset();
    App::Reset();
  }
}

TEST_F(AdAfterWin, PaysWhatItsButtonSaid) {
  SessionEventData& event = SessionEventData::Get();
  event.state = SessionEventState::Prize;
  event.activePrizeSettings = PrizeSettings{PrizeType::CoinMultiplier, 2, 10, 1};
  const int coins = CurrencyData::Get().goldCoin;
  Win();
  event.state = SessionEventState::Cooldown;
  TapOn("WithAd");
  MenuRun::Frames(30);
  TapOn(*FindObject("RewardedAd")->FindChild("Buttons/Watch"));  // the window below has one of that name, too
  MenuRun::Frames(120);
  EXPECT_EQ(CurrencyData::Get().goldCoin,
            coins + 2 * GlobalSettings<EconomySettings>::Instance().completeRewardWithBonus);
}

// It takes a moment to appear, and nothing of the game's own lies over the screen.
struct PhoneAds : SDK::PublisherAds {
  PhoneAds() { SDK::PublisherAds::Replace(*this); }
  void Initialize(bool) override { initialized(); }
  void LoadBanner(bool) override {}
  void ShowBanner() override {}
  void HideBanner() override {}
  float BannerHeight() const override { return 0; }
  bool IsInterstitialReady() const override { return true; }
  void ShowInterstitial(SDK::InterstitialAdSource) override {}
  bool IsRewardedAvailable() const override { return true; }
  void ShowRewarded(SDK::RewardedAdCategory, SDK::RewardedAdSource, std::string_view) override {}
};

TEST_F(AdAfterWin, TwoTapsOnContinueLoadTheNextLevelOnce) {
  PhoneAds phone;
  Win();
  TapOn("Continue");
  MenuRun::Frames(10);
  ContinueUntil([&] { phone.interstitialDismissed(); });
}

}  // namespace
}  // namespace Game
