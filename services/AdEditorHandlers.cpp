/*
 * Answers ad requests without an ad network. One handler opens a page whose buttons decide how the
 * ad ends, the other logs the request and calls back at once. In both, the outcome travels back
 * only through the callback that AdService passes in.
 */
#include "engine/Input.h"
#include "engine/Log.h"
#include "services/Ads.h"
#include "services/sdk/FakeBanner.h"
#include "services/sdk/OutsidePage.h"

namespace Vesko {

// Ads for the development run: pages with a button for each way in which one can end.
class AdEditorHandler : public BehaviourOf<AdEditorHandler, Handler>, public IAdHandler {
 public:
  void ShowInter(const ParameterMap&, InterClosedCallback closed) override {
    // The second entry is an empty callback: that way out tells the service nothing, and its
    // watchdog has to end the ad.
    SDK::OutsidePage::Open("InterstitialAd", {std::move(closed), {}});
  }
  void ShowRewarded(const ParameterMap&, RewardedCallback closed) override {
    // In order: ended without the reward, ended with it, and no answer at all.
    SDK::OutsidePage::Open("RewardedAd", {[closed] { closed(false); }, [closed] { closed(true); }, {}});
  }
  void ShowBanner() override { SDK::FakeBanner::Show(); }
  void HideBanner() override { SDK::FakeBanner::Hide(); }
  bool HasRewarded() const override { return true; }
  bool HasInter() const override { return true; }
  // A tenth of the screen's height: 1920 pixels give a banner of 192.
  float GetBannerHeight() const override { return static_cast<float>(Screen::Size().y) * 0.1f; }
};
VES_FIELDS_FROM(AdEditorHandler, Handler)
VES_BEHAVIOURS(AdEditorHandler)

// In its place for runs without a player: nothing is shown, and all ads are watched at once.
class AdEditorLogHandler : public BehaviourOf<AdEditorLogHandler, Handler>, public IAdHandler {
 public:
  void ShowInter(const ParameterMap& request, InterClosedCallback closed) override {
    Log::Info("[AdEditorLogHandler] ShowInter {0}", request.ToString());
    // Runs inside AdService::ShowInter, so the asker is told before that call returns, although
    // its result is still Show.
    closed();
  }
  void ShowRewarded(const ParameterMap& request, RewardedCallback closed) override {
    Log::Info("[AdEditorLogHandler] ShowRewarded {0}", request.ToString());
    closed(true);
  }
  void ShowBanner() override { Log::Info("[AdEditorLogHandler] ShowBanner"); }
  void HideBanner() override { Log::Info("[AdEditorLogHandler] HideBanner"); }
  bool HasRewarded() const override { return true; }
  bool HasInter() const override { return true; }
  float GetBannerHeight() const override { return static_cast<float>(Screen::Size().y) * 0.1f; }
};
VES_FIELDS_FROM(AdEditorLogHandler, Handler)
VES_BEHAVIOURS(AdEditorLogHandler)

}  // namespace Vesko
