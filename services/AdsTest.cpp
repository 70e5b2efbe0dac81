/*
 * Drives AdService against a local publisher, stepping the frames by hand. What the callbacks and
 * signals report is appended to one string, so a single comparison checks both the events and
 * their order. The fixture loads the services for a device, and a test that needs another mode
 * loads them again. The signals are static and outlast each fixture, which therefore has to take
 * its listeners out again.
 */
#include "services/Ads.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/ui/Widgets.h"
#include "services/AnalyticsKeys.h"
#include "services/sdk/OutsidePage.h"
#include "tests/LogCapture.h"

namespace Vesko {
namespace {

// Forbids everything, so that a test can reach the Skip results at will.
struct Rules : BehaviourOf<Rules, AdRuleHandlerBase> {
  bool SkipInter() override { return true; }
  bool SkipRewarded() override { return true; }
  bool SkipBanner() override { return true; }
};
VES_FIELDS(Rules)
VES_BEHAVIOURS(Rules)

// Writes down what happens, in its order: "shown; closed; told: watched; "
class Ads : public testing::Test {
 protected:
  // The members below are initialized before this body runs, so publisher and listeners are ready
  // when the services load.
  Ads() { load(RunMode::Device); }
  ~Ads() override {
    // The listeners hold a pointer to this fixture; left in the static signals, they would write
    // into a destroyed object during the next test.
    for (const auto& [signal, id] : listeners) signal->Remove(id);
    runMode = RunMode::Device;
  }
  void load(RunMode mode) {
    // Comes before the services load, so that the calls they make while starting are recorded in
    // publisher.calls as well.
    SDK::PublisherAds::Replace(publisher);
    runMode = mode;
    ServiceProvider::LoadServices();
    service().adRuleHandler = {};  // the game's own rules have their tests
    frames(2);
  }
  std::pair<Signal<>*, int> write(Signal<>& signal, const char* text) {
    return {&signal, signal.Add([=, this] { events += text; })};
  }
  ShowAdResult showInter() {
    return service().ShowInter({}, [this] { events += "told; "; });
  }
  ShowAdResult showRewarded() {
    return service().ShowRewarded({}, [this](bool watched) { events += watched ? "told: watched; " : "told; "; });
  }
  static AdService& service() { return *AdService::Instance(); }
  static void frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) FrameLoop::Step(seconds);
  }
  // The button must exist. Its signal is raised directly without a touch, so the watchdog does not
  // take a press for a tap.
  static void press(std::string_view button) { FindObject(button)->Get<Button>()->clicked(); }
  // Both frames last zero seconds: the touch is seen, but the watchdog's clocks stand still.
  static void tap() {
    Input::Inject({0, {5, 5}, TouchPhase::Began});
    frames(1, 0);
    Input::Inject({0, {5, 5}, TouchPhase::Ended});
    frames(1, 0);
  }

  SDK::LocalAds publisher;
  std::string events;
  const std::pair<Signal<>*, int> listeners[4] = {
      write(AdService::OnInterShown, "shown; "), write(AdService::OnInterClosed, "closed; "),
      write(AdService::OnRewardedShown, "shown; "), write(AdService::OnRewardedClosed, "closed; ")};
};

TEST_F(Ads, EndWithTheButtonThatIsPressed) {
  for (const RunMode mode : {RunMode::Device, RunMode::Development}) {
    load(mode);
    for (const auto& [isInter, button, expected] : {std::tuple{true, "Close", "shown; told; closed; "},
                                                    {false, "Skip", "shown; told; closed; "},
                                                    {false, "Watch", "shown; told: watched; closed; "}}) {
      events.clear();
      EXPECT_EQ(isInter ? showInter() : showRewarded(), ShowAdResult::Show);
      EXPECT_TRUE(service().ShowingAd());
      press(button);
      // The second press must not bring a second answer.
      press(button);
      // Four frames make 0.4 seconds, too few for the answer; the eight that follow bring it to
      // 1.2.
      frames(4);
      EXPECT_EQ(events, "shown; ") << "real ads take their time";
      frames(8);
      EXPECT_EQ(events, expected) << button;
      EXPECT_FALSE(service().ShowingAd());
      EXPECT_FALSE(SDK::OutsidePage::IsAnyOpen());
    }
  }
}

TEST_F(Ads, WithoutAnAnswerATapOrTheClockEndsThem) {
  for (const auto& [isInter, longest] : {std::pair{true, 60}, {false, 90}}) {
    const std::string ended = isInter ? "shown; told; closed; " : "shown; told: watched; closed; ";
    events.clear();
    (isInter ? showInter() : showRewarded());
    frames(3, 1);
    // Ends the page without an answer. It has to be gone, since taps do not count for the watchdog
    // while a page is open.
    press("Silence");
    frames(1, 0);
    tap();
    EXPECT_EQ(events, "shown; ") << "a tap after three seconds";
    // Makes six seconds in all, past the five after which a tap may end the ad.
    frames(3, 1);
    {
      LogCapture log;
      tap();
      EXPECT_TRUE(log.Has("[AdService] Callback Error Handler called the callback"));
    }
    EXPECT_EQ(events, ended);

    events.clear();
    (isInter ? showInter() : showRewarded());
    // 58 or 88 seconds, just under the limit. The page is still open, so the tap does not count,
    // and the three seconds after it cross the limit.
    frames(longest - 2, 1);
    tap();  // on the ad itself
    EXPECT_EQ(events, "shown; ");
    LogCapture log;
    frames(3, 1);
    EXPECT_EQ(events, ended);
    // The request number still matches, but the callback has been taken out already, so the closer
    // returns early.
    press(isInter ? "Close" : "Watch");  // too late
    frames(12);
    EXPECT_EQ(events, ended);
  }
}

TEST_F(Ads, ALateAnswerDoesNotEndTheNextOne) {
  showInter();
  publisher.interstitialDismissed();
  // The repeated dismissal finds no callback any more and adds nothing to the events.
  publisher.interstitialDismissed();
  EXPECT_EQ(events, "shown; told; closed; ");
  events.clear();
  service().ShowInter({}, [&] { events += "first; "; });
  {
    LogCapture log;
    // One second more than the longest interstitial, so the watchdog ends it.
    frames(61, 1);
  }
  EXPECT_EQ(events, "shown; first; closed; ");
  showInter();
  // Stays under the 60 seconds that this ad's own watchdog allows.
  frames(58, 1);
  EXPECT_TRUE(service().ShowingInter()) << "the watchdog of the first one would have ended it";
  publisher.interstitialDismissed();
  EXPECT_EQ(events, "shown; first; closed; shown; told; closed; ");
}

TEST_F(Ads, OneAtATime) {
  showRewarded();
  // The refused request is told at once, which is the "told; " below; the first ad goes on and
  // gets its own answer later.
  EXPECT_EQ(showRewarded(), ShowAdResult::NoFill);
  EXPECT_EQ(events, "shown; told; ");
  publisher.rewardedEnded(SDK::RewardedResult::Finished);
  EXPECT_EQ(events, "shown; told; told: watched; closed; ");
}

TEST_F(Ads, TheNextOneMayBeAskedForInTheCallback) {
  service().ShowInter({}, [this] { showInter(); });
  publisher.interstitialDismissed();
  EXPECT_TRUE(service().ShowingInter());
  LogCapture log;
  frames(61, 1);
  // The second "shown" precedes the first "closed", because the callback runs before the closed
  // signal. The watchdog then ends the second ad.
  EXPECT_EQ(events, "shown; shown; closed; told; closed; ");
}

TEST_F(Ads, OutliveTheirScene) {
  showRewarded();
  // The scene changes while the ad is open; its page and the stored callback must both survive
  // that.
  ASSERT_TRUE(Scenes::Load("ui"));
  Scenes::EnterLoaded();
  frames(2);
  press("Watch");
  frames(12);
  EXPECT_EQ(events, "shown; told: watched; closed; ");
}

TEST_F(Ads, WithoutAnAdOrAgainstTheRulesTheAnswerComesAtOnce) {
  publisher.hasAds = false;
  EXPECT_EQ(showInter(), ShowAdResult::NoFill);
  EXPECT_EQ(showRewarded(), ShowAdResult::NoFill);
  EXPECT_EQ(events, "told; told; ");
  service().adRuleHandler = service().Owner().Add<Rules>();
  // There are still no ads, yet the result is Skip and not NoFill, as the rules are asked first.
  EXPECT_EQ(showInter(), ShowAdResult::Skip);
  EXPECT_EQ(showRewarded(), ShowAdResult::Skip);
  EXPECT_EQ(events, "told; told; told; told: watched; ");
  service().ShowBanner();
  EXPECT_FALSE(service().ShowingBanner());
}

TEST_F(Ads, TheBannerFollowsTheService) {
  EXPECT_EQ(publisher.calls.lines, (std::vector<std::string>{"initialize false", "load banner false"}));
  frames(2);
  EXPECT_EQ(publisher.calls.Last(), "hide banner");
  for (int i = 0; i < 2; ++i) service().ShowBanner();
  // The service returns early on the second request, because its banner is showing already, so the
  // count stays at four.
  EXPECT_EQ(publisher.calls.lines.size(), 4u);
  // Hidden behind the service's back. The service still wants its banner, so it has to come back
  // within the next frames.
  publisher.HideBanner();  // as a newly loaded one may
  publisher.bannerLoaded();
  frames(2);
  EXPECT_EQ(publisher.calls.Last(), "show banner");
  EXPECT_NE(FindObject("BannerAd"), nullptr);
  service().HideBanner();
  frames(1);
  EXPECT_EQ(FindObject("BannerAd"), nullptr);
}

TEST_F(Ads, ThePublisherLearnsWhatTheyAreFor) {
  service().ShowInter(ParameterMap().Set(SDK::KeyCustom::InterstitialAdSource, SDK::InterstitialAdSource::LevelFail),
                      {});
  // Enum parameters arrive as the names of their values, not as numbers.
  EXPECT_EQ(publisher.calls.Last(), "show interstitial LevelFail");
  service().ShowRewarded(ParameterMap()
                             .Set(SDK::KeyCustom::RewardedAdCategory, SDK::RewardedAdCategory::Income)
                             .Set(SDK::KeyCustom::RewardedAdSource, SDK::RewardedAdSource::Shop)
                             .Set(SDK::KeyCustom::RewardedAdItem, std::string("coins")),
                         {});
  EXPECT_EQ(publisher.calls.Last(), "show rewarded Income Shop coins");
}

}  // namespace
}  // namespace Vesko
