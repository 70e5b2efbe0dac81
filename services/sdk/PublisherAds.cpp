/*
 * Stands in for the ad network: each request leaves a line in calls, and its outcome comes back as
 * a signal. Loading and initializing answer by a posted call, full-screen ads by the buttons of an
 * OutsidePage. The signals are raised on Instance(), looked up when the answer comes, not on the
 * object that took the request.
 */
#include "services/sdk/PublisherAds.h"

#include "engine/FrameLoop.h"
#include "services/sdk/FakeBanner.h"
#include "services/sdk/OutsidePage.h"

namespace SDK {

using Vesko::NameOf;

PublisherAds& PublisherAds::Local() {
  static LocalAds local;
  return local;
}

void LocalAds::Initialize(bool debugLogging) {
  calls.Add(fmt::format("initialize {}", debugLogging));
  Vesko::Post([] { Instance().initialized(); });
  Vesko::Post([] { Instance().crashReporterInitialized(); });
}

void LocalAds::LoadBanner(bool showIt) {
  // showIt is only written down: this method shows no banner.
  calls.Add(fmt::format("load banner {}", showIt));
  Vesko::Post([] { Instance().bannerLoaded(); });
}

void LocalAds::ShowBanner() {
  calls.Add("show banner");
  FakeBanner::Show();
}

void LocalAds::HideBanner() {
  calls.Add("hide banner");
  FakeBanner::Hide();
}

float LocalAds::BannerHeight() const {
  return FakeBanner::Height();
}

void LocalAds::ShowInterstitial(InterstitialAdSource source) {
  calls.Add(fmt::format("show interstitial {}", NameOf(source)));
  // The first button reports the dismissal; the second closes the page without any signal.
  OutsidePage::Open("InterstitialAd", {[] { Instance().interstitialDismissed(); }, {}});
}

void LocalAds::ShowRewarded(RewardedAdCategory category, RewardedAdSource source, std::string_view item) {
  calls.Add(fmt::format("show rewarded {} {} {}", NameOf(category), NameOf(source), item));
  // The buttons in order: skipped, finished, and closed without a signal. RewardedResult::Failed
  // is not reported here.
  OutsidePage::Open("RewardedAd", {[] { Instance().rewardedEnded(RewardedResult::Skipped); },
                                   [] { Instance().rewardedEnded(RewardedResult::Finished); },
                                   {}});
}

}  // namespace SDK
