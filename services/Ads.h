#pragma once
#include <functional>

#include "engine/Input.h"
#include "engine/Signal.h"
#include "services/Analytics.h"

namespace Vesko {

enum class ShowAdResult { NoFill, Skip, Show };  // there was no ad, the rules forbade it, it is coming

using InterClosedCallback = std::function<void()>;
using RewardedCallback = std::function<void(bool watched)>;  // true: the reward is earned

class IAdHandler {
 public:
  virtual ~IAdHandler() = default;
  virtual void ShowInter(const ParameterMap&, InterClosedCallback) = 0;
  virtual void ShowRewarded(const ParameterMap&, RewardedCallback) = 0;
  virtual void ShowBanner() = 0;
  virtual void HideBanner() = 0;
  virtual bool HasRewarded() const = 0;
  virtual bool HasInter() const = 0;
  virtual float GetBannerHeight() const = 0;  // pixels
  virtual bool IsInitialized() const { return true; }
};

// When not to show an ad.
class AdRuleHandlerBase : public BehaviourOf<AdRuleHandlerBase> {
 public:
  virtual bool SkipInter() = 0;
  virtual bool SkipRewarded() = 0;  // the reward is granted all the same
  virtual bool SkipBanner() = 0;
};
VES_FIELDS(AdRuleHandlerBase)

// All ads go through here. Who asks for one is called back exactly once: before the call returns, unless the result is
// Show. An ad whose end nobody reports is ended by the player's next tap, or at last by the clock.
class AdService : public Service<AdService> {
 public:
  static inline Signal<> OnRewardedShown, OnRewardedClosed, OnInterShown, OnInterClosed, OnBannerShown, OnBannerHidden;
  static void ResetEvents();  // nobody listens any more

  bool IsInitialized() const { return handler && handler->IsInitialized(); }
  ShowAdResult ShowInter(const ParameterMap&, const InterClosedCallback&);
  ShowAdResult ShowRewarded(const ParameterMap&, const RewardedCallback&);
  void ShowBanner();
  void HideBanner();
  bool HasInter() const { return handler && handler->HasInter(); }
  bool HasRewarded() const { return handler && handler->HasRewarded(); }
  float GetBannerHeight() const { return handler ? handler->GetBannerHeight() : 0; }

  bool ShowingInter() const { return bool(inter.whenClosed); }
  bool ShowingRewarded() const { return bool(rewarded.whenClosed); }
  bool ShowingBanner() const { return showingBanner; }
  bool ShowingAd() const { return ShowingInter() || ShowingRewarded(); }

  Ref<AdRuleHandlerBase> adRuleHandler;

  void Awake() override { handler = GetHandler<IAdHandler>(); }
  void Update() override { coverScreen(); }  // a banner's height may change, as with the window
  void OnDestroy() override { Screen::Cover(0); }

 private:
  struct Showing {
    int request = 0;              // counts up, so that a late answer to an earlier one is known
    RewardedCallback whenClosed;  // none: no ad is showing
    RoutineId watchdog;
  };
  RewardedCallback begin(Showing AdService::*, Signal<>& shown, Signal<>& closed, float longestSeconds,
                         RewardedCallback whenClosed);
  void coverScreen() const;
  Routine handleCallbackError(float callWithInputDuration, float callAfterWaitDuration, RewardedCallback close);

  IAdHandler* handler = nullptr;
  Showing inter, rewarded;
  bool showingBanner = false;
};
VES_FIELDS(AdService, adRuleHandler)

}  // namespace Vesko
