#pragma once
#include <string>
#include <string_view>

#include "ecs/World.h"
#include "services/Ads.h"
#include "services/sdk/PublisherAds.h"

namespace SDK {

struct AdSettings {
  int interDisplayIntervalInSeconds = 0;  // between two ads; like the next but one it is time spent in levels
  int interDisplayLevelFrequency = 0;     // from 2 on: only at every nth level from the first one
  int firstLevelToDisplayInter = 0;
  int firstInterDisplayTimeAfterStartInSeconds = 0;
  int firstDayToDisplayInter = 0;  // whole days since the first start
  int firstDayToDisplayBanner = 0;
  bool noBanner = false;
  int firstLevelToShowRewardedOffer = 0;  // to go on after a won level
};
VES_FIELDS(AdSettings, interDisplayIntervalInSeconds, interDisplayLevelFrequency, firstLevelToDisplayInter,
           firstInterDisplayTimeAfterStartInSeconds, firstDayToDisplayInter, firstDayToDisplayBanner, noBanner,
           firstLevelToShowRewardedOffer)

// When the game leaves its player in peace.
class AdRuleHandler : public Vesko::BehaviourOf<AdRuleHandler, Vesko::AdRuleHandlerBase> {
 public:
  float interIntervalTimer = 0;      // seconds in levels since an ad last began or ended
  float firstInterDisplayTimer = 0;  // since the start of the game

  bool SkipInter() override { return !SkipInterRules().empty(); }
  bool SkipRewarded() override { return false; }
  bool SkipBanner() override;
  std::string SkipInterRules() const;  // a line for each reason; empty when an ad may come
  void ResetInterTimer() { interIntervalTimer = 0; }

  void Awake() override;
  void Update() override;
  void OnDestroy() override;

 private:
  std::vector<int> listeners;
};
VES_FIELDS_FROM(AdRuleHandler, Vesko::AdRuleHandlerBase)

namespace AdUtils {

// For a reward. Without an ad the player is told so, and the callback is never called.
void ShowRewarded(Vesko::Ecs::World&, int lastUnlockedLevel, RewardedAdCategory, RewardedAdSource,
                  std::string_view item, const Vesko::RewardedCallback&);
// Between two scenes. Called back in any case.
void ShowInter(InterstitialAdSource, const Vesko::InterClosedCallback&);

}  // namespace AdUtils

}  // namespace SDK
