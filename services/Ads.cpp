/*
 * Carries ads from the request to the callback. A request passes the rules, then the check for a
 * loaded ad; only then does begin() store the callback, start a watchdog and return a closer,
 * which handler and watchdog share. The stored callback is also the sign that an ad is showing, so
 * emptying it ends the ad. Interstitials and rewarded ads each have their own Showing, while the
 * banner needs just a flag and a covered strip of screen.
 */
#include "services/Ads.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Time.h"
#include "services/sdk/OutsidePage.h"

namespace Vesko {

VES_BEHAVIOURS(AdRuleHandlerBase, AdService)

namespace {

constexpr float kCallWithInputSeconds = 5, kLongestInterSeconds = 60, kLongestRewardedSeconds = 90;

// Only a touch in its Began phase counts, so a finger that has been resting on the screen does not
// end an ad.
bool isGameTapped() {
  const auto& touches = Input::Touches();
  return !SDK::OutsidePage::IsAnyOpen() &&  // which gets that tap itself
         std::ranges::any_of(touches, [](const Touch& one) { return one.phase == TouchPhase::Began; });
}

}  // namespace

void AdService::ResetEvents() {
  for (Signal<>* one :
       {&OnRewardedShown, &OnRewardedClosed, &OnInterShown, &OnInterClosed, &OnBannerShown, &OnBannerHidden})
    one->Clear();
}

ShowAdResult AdService::ShowInter(const ParameterMap& request, const InterClosedCallback& callback) {
  Log::Info("[AdService] Show Inter {0}", request.ToString());
  // Wrapped even if the callback is empty, because begin() needs a function that is not empty to
  // mark the ad as showing.
  const auto whenClosed = [callback](bool) {
    if (callback) callback();
  };
  if (adRuleHandler && adRuleHandler->SkipInter()) {
    Log::Info("[AdService] Skip Inter");
    whenClosed(false);
    return ShowAdResult::Skip;
  }
  if (ShowingInter() || !HasInter()) {
    Log::Info("[AdService] No Inter");
    whenClosed(false);
    return ShowAdResult::NoFill;
  }
  // Must come before the handler is called: a handler may answer at once, and its answer has to
  // find the ad registered.
  const auto close = begin(&AdService::inter, OnInterShown, OnInterClosed, kLongestInterSeconds, whenClosed);
  handler->ShowInter(request, [close] { close(true); });
  return ShowAdResult::Show;
}

ShowAdResult AdService::ShowRewarded(const ParameterMap& request, const RewardedCallback& callback) {
  Log::Info("[AdService] Show Rewarded {0}", request.ToString());
  const auto whenClosed = [callback](bool watched) {
    if (callback) callback(watched);
  };
  if (adRuleHandler && adRuleHandler->SkipRewarded()) {
    Log::Info("[AdService] Skip Rewarded");
    whenClosed(true);
    return ShowAdResult::Skip;
  }
  if (ShowingRewarded() || !HasRewarded()) {
    Log::Info("[AdService] No Rewarded");
    whenClosed(false);
    return ShowAdResult::NoFill;
  }
  handler->ShowRewarded(
      request, begin(&AdService::rewarded, OnRewardedShown, OnRewardedClosed, kLongestRewardedSeconds, whenClosed));
  return ShowAdResult::Show;
}

// Returns the call that ends this ad. Whoever comes first has his way: the handler or the watchdog.
RewardedCallback AdService::begin(Showing AdService::* which, Signal<>& shown, Signal<>& closed, float longestSeconds,
                                  RewardedCallback whenClosed) {
  Showing& ad = this->*which;
  ad.whenClosed = std::move(whenClosed);
  // Each closer keeps the number of its own ad. If ad 1 answers while ad 2 is showing, 1 differs
  // from 2 and the call does nothing.
  const auto close = [self = Ref(this), which, &closed, request = ++ad.request](bool watched) {
    if (!self) return;
    Showing& showing = (*self).*which;
    if (showing.request != request || !showing.whenClosed) return;
    // Done with before the callback, which may ask for the next ad.
    const RewardedCallback tell = std::exchange(showing.whenClosed, {});
    // Stopped before the callback runs: a new ad begun in there stores its own watchdog in the
    // same field, and that one would be stopped instead.
    self->StopRoutine(showing.watchdog);
    tell(watched);
    closed();
  };
  ad.watchdog = StartRoutine(handleCallbackError(kCallWithInputSeconds, longestSeconds, close));
  shown();
  return close;
}

Routine AdService::handleCallbackError(float callWithInputDuration, float callAfterWaitDuration,
                                       RewardedCallback close) {
  for (;; co_await Frame()) {
    callWithInputDuration -= Time::Delta();
    callAfterWaitDuration -= Time::Delta();
    // With 5 and 60, a tap after 3 seconds is ignored, one after 6 ends the ad, and after 60 it
    // ends untouched.
    if (callAfterWaitDuration <= 0 || (callWithInputDuration <= 0 && isGameTapped())) break;
  }
  Log::Error("[AdService] Callback Error Handler called the callback");
  close(true);
}

void AdService::ShowBanner() {
  if (showingBanner || !handler || (adRuleHandler && adRuleHandler->SkipBanner())) return;
  showingBanner = true;
  handler->ShowBanner();
  coverScreen();
  OnBannerShown();
}

void AdService::HideBanner() {
  if (!showingBanner) return;
  showingBanner = false;
  handler->HideBanner();
  coverScreen();
  OnBannerHidden();
}

void AdService::coverScreen() const {
  // With min.y at 34 and a banner of 192, 226 pixels are covered. Without a banner it is 0, not
  // 34.
  Screen::Cover(showingBanner ? Screen::SafeArea().min.y + GetBannerHeight() : 0);
}

}  // namespace Vesko
