/*
 * Declares what the game asks of an ad network and the signals by which it hears back. A show
 * method returns nothing: its outcome arrives later through interstitialDismissed or
 * rewardedEnded, so listeners should be connected before the request. LocalAds answers with pages
 * and banners of its own.
 */
#pragma once
#include <string_view>

#include "engine/Fields.h"
#include "engine/Signal.h"
#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

// Where in the game an ad comes, in the words of the publisher.
enum class InterstitialAdSource { InLevel, LevelComplete, LevelFail, Restart, InMeta, InSideLoop, Other };
// Repeats the enumerators for NameOf, which LocalAds uses in its lines; a new one has to be added
// in both places.
VES_ENUM(InterstitialAdSource, InLevel, LevelComplete, LevelFail, Restart, InMeta, InSideLoop, Other)

enum class RewardedAdCategory { Upgrade, Cosmetic, Booster, Income, Gatcha, Level, Other };
VES_ENUM(RewardedAdCategory, Upgrade, Cosmetic, Booster, Income, Gatcha, Level, Other)

enum class RewardedAdSource { NormalLevel, Shop, SpecialLevel, Meta, IapStore, LiveEvent, Other };
VES_ENUM(RewardedAdSource, NormalLevel, Shop, SpecialLevel, Meta, IapStore, LiveEvent, Other)

enum class RewardedResult { Failed, Skipped, Finished };
VES_ENUM(RewardedResult, Failed, Skipped, Finished)

class PublisherAds : public Adapter<PublisherAds> {
 public:
  static PublisherAds& Local();

  // Reported on the main thread.
  Vesko::Signal<> initialized, interstitialDismissed, bannerLoaded, crashReporterInitialized;
  // LocalAds raises it with Skipped or Finished, and not at all when the third button closes the
  // page.
  Vesko::Signal<RewardedResult> rewardedEnded;

  virtual void Initialize(bool debugLogging) = 0;
  virtual void LoadBanner(bool showIt) = 0;
  virtual void ShowBanner() = 0;
  virtual void HideBanner() = 0;
  virtual float BannerHeight() const = 0;  // pixels
  virtual bool IsInterstitialReady() const = 0;
  virtual void ShowInterstitial(InterstitialAdSource) = 0;
  virtual bool IsRewardedAvailable() const = 0;
  virtual void ShowRewarded(RewardedAdCategory, RewardedAdSource, std::string_view item) = 0;
};

// Its ads are pages with buttons for everything that may happen to one.
class LocalAds final : public PublisherAds {
 public:
  void Initialize(bool debugLogging) override;
  void LoadBanner(bool showIt) override;
  void ShowBanner() override;
  void HideBanner() override;
  float BannerHeight() const override;
  bool IsInterstitialReady() const override { return hasAds; }
  void ShowInterstitial(InterstitialAdSource) override;
  bool IsRewardedAvailable() const override { return hasAds; }
  void ShowRewarded(RewardedAdCategory, RewardedAdSource, std::string_view item) override;

  // One switch for both kinds of ad. Only the two queries look at it: ShowInterstitial and
  // ShowRewarded open their page even when it is false.
  bool hasAds = true;
  // Given no file name here, unlike the CallList of LocalCrashReporter.
  CallList calls;
};

}  // namespace SDK
