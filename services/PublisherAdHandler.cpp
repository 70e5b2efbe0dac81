/*
 * Passes the game's requests for ads to the publisher's SDK and brings the results back. Awake
 * starts the SDK, whose announcement sets `initialized`, hooks up the other events and loads the
 * banner. A show call for an interstitial or rewarded ad stores its callback, which the matching
 * end event takes out and calls. Until the announcement, neither kind counts as available.
 */
#include "engine/Log.h"
#include "services/Ads.h"
#include "services/AnalyticsKeys.h"
#include "services/sdk/PublisherAds.h"

namespace SDK {

using namespace Vesko;

// Ads of the publisher.
class TambirAdHandler : public BehaviourOf<TambirAdHandler, Handler>, public IAdHandler {
 public:
  void Awake() override {
    Log::Info("[Vesko-TambirAdHandler] Init");
    // Listens before Initialize, so that an announcement made during that call is not missed.
    ads().initialized.Add(WhileAlive(*this, &TambirAdHandler::onInitialized));
    ads().Initialize(false);
  }

  void ShowInter(const ParameterMap& request, InterClosedCallback closed) override {
    Log::Info("[Vesko-TambirAdHandler] Show Inter");
    onInterClosed = std::move(closed);
    // A request without a source still shows its ad, with Other as the source.
    ads().ShowInterstitial(request.TryGet(KeyCustom::InterstitialAdSource).value_or(InterstitialAdSource::Other));
  }
  void ShowRewarded(const ParameterMap& request, RewardedCallback closed) override {
    Log::Info("[Vesko-TambirAdHandler] Show Rewarded");
    onRewardedClosed = std::move(closed);
    ads().ShowRewarded(request.TryGet(KeyCustom::RewardedAdCategory).value_or(RewardedAdCategory::Other),
                       request.TryGet(KeyCustom::RewardedAdSource).value_or(RewardedAdSource::Other),
                       request.TryGet(KeyCustom::RewardedAdItem).value_or(""));
  }
  void ShowBanner() override {
    Log::Info("[TambirAd] Show Banner");
    ads().ShowBanner();
  }
  void HideBanner() override {
    Log::Info("[TambirAd] Hide Banner");
    ads().HideBanner();
  }
  bool HasRewarded() const override { return initialized && ads().IsRewardedAvailable(); }
  bool HasInter() const override { return initialized && ads().IsInterstitialReady(); }
  float GetBannerHeight() const override { return ads().BannerHeight(); }
  bool IsInitialized() const override { return initialized; }

 private:
  static PublisherAds& ads() { return PublisherAds::Instance(); }

  void onInitialized() {
    // A second announcement stops here; otherwise each event would be listened to twice.
    if (std::exchange(initialized, true)) return;
    Log::Info("[Vesko-TambirAdHandler] On SDK Initialized");
    ads().rewardedEnded.Add(WhileAlive(*this, &TambirAdHandler::onRewardedEnded));
    ads().interstitialDismissed.Add(WhileAlive(*this, &TambirAdHandler::onInterstitialDismissed));
    ads().bannerLoaded.Add(WhileAlive(*this, &TambirAdHandler::onBannerLoaded));
    // Last, so that onBannerLoaded is already listening.
    ads().LoadBanner(false);
  }
  void onRewardedEnded(RewardedResult result) {
    // Emptied before the call: the callback may show the next ad and store a new callback, and a
    // repeated end finds nothing to call.
    if (const auto closed = std::exchange(onRewardedClosed, {})) closed(result == RewardedResult::Finished);
  }
  void onInterstitialDismissed() {
    if (const auto closed = std::exchange(onInterClosed, {})) closed();
  }
  void onBannerLoaded() { StartRoutine(bringBannerInLine()); }

  // A freshly loaded banner may show or hide itself.
  Routine bringBannerInLine() {
    // Waits first and asks AdService afterwards, so that a wish changed in the meantime is the one
    // that counts.
    co_await Frame();
    if (AdService::Instance()->ShowingBanner())
      ads().ShowBanner();
    else
      ads().HideBanner();
  }

  bool initialized = false;
  InterClosedCallback onInterClosed;
  RewardedCallback onRewardedClosed;
};
VES_FIELDS_FROM(TambirAdHandler, Handler)
VES_BEHAVIOURS(TambirAdHandler)

}  // namespace SDK
