/*
 * Decides when the player is spared an ad, and shows ads on request. AdRuleHandler runs two clocks
 * that advance only in levels; SkipInterRules holds them, the level, the days since install and
 * the purchases against AdSettings. The functions in AdUtils do not ask these rules themselves:
 * they pass the request to AdService with its analytics keys and deal with the case that there is
 * no ad.
 */
#include "app/Ads.h"

#include <algorithm>

#include "Game-Meta/Shop/PurchaseData.h"
#include "app/AppData.h"
#include "app/CustomSceneManager.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/System.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "services/AnalyticsKeys.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace SDK {

VES_BEHAVIOURS(AdRuleHandler)

namespace {

const AdSettings& settings() {
  return GlobalSettings<AdSettings>::Instance();
}

// Every ad gives the player another while without one, from its beginning and from its end.
constexpr std::array kRestartingEvents{&AdService::OnInterShown, &AdService::OnInterClosed,
                                       &AdService::OnRewardedClosed, &AdService::OnRewardedShown};

}  // namespace

void AdRuleHandler::Awake() {
  // The ids are kept in the order of kRestartingEvents, which OnDestroy relies on to give each one
  // back to its own event.
  for (Signal<>* event : kRestartingEvents) listeners.push_back(event->Add([this] { ResetInterTimer(); }));
}

void AdRuleHandler::OnDestroy() {
  // The callbacks hold `this`, so they must be gone before the handler is.
  for (std::size_t i = 0; i < listeners.size(); ++i) kRestartingEvents[i]->Remove(listeners[i]);
}

void AdRuleHandler::Update() {
  if (Game::CustomSceneManager::GetCurrentSceneType() != Game::SceneType::Level) return;
  interIntervalTimer += Time::Delta();
  firstInterDisplayTimer += Time::Delta();
}

// Goes through all rules without stopping at the first, so the text names every reason at once.
// SkipInter needs just one of them.
std::string AdRuleHandler::SkipInterRules() const {
  const AdSettings& rules = settings();
  const int level = Game::CustomSceneManager::CurrentLevelNo();
  const int days = Game::InstallInformation::Get().GetDaysSinceInstall();
  std::string reasons;
  // A timer that has exactly reached its limit passes, here and in the next rule.
  if (firstInterDisplayTimer < static_cast<float>(rules.firstInterDisplayTimeAfterStartInSeconds))
    reasons += "* First inter display timer is not completed\n";
  if (interIntervalTimer < static_cast<float>(rules.interDisplayIntervalInSeconds))
    reasons += "* Inter interval timer is not completed\n";
  if (level < rules.firstLevelToDisplayInter)
    reasons += fmt::format("* Before first level to display inter {0} < {1}\n", level, rules.firstLevelToDisplayInter);
  // Below 2 the rule is off, which also keeps a 0 out of the modulo.
  if (const int frequency = rules.interDisplayLevelFrequency; frequency >= 2) {
    // With first level 3 and frequency 2, level 6 gives 3 % 2 = 1 and is skipped, level 7 gives 0
    // and passes. Levels before the first count as 0, so they are reported by the rule above
    // alone.
    const int levels = std::max(level - rules.firstLevelToDisplayInter, 0);
    if (const int rest = levels % frequency; rest != 0)
      reasons += fmt::format("* Inter display level frequency {0}%{1} => {2} != 0\n", levels, frequency, rest);
  }
  if (days < rules.firstDayToDisplayInter)
    reasons += fmt::format("* Before first day to display inter {0} < {1}\n", days, rules.firstDayToDisplayInter);
  if (Game::PurchaseData::Get().adsRemoved) reasons += "Ads Removed\n";
  return reasons;
}

bool AdRuleHandler::SkipBanner() {
  return settings().noBanner || Game::PurchaseData::Get().adsRemoved ||
         Game::InstallInformation::Get().GetDaysSinceInstall() < settings().firstDayToDisplayBanner;
}

void AdUtils::ShowRewarded(Ecs::World& world, int lastUnlockedLevel, RewardedAdCategory category,
                           RewardedAdSource source, std::string_view item, const RewardedCallback& callback) {
  // Reported before it is known whether there is an ad, so taps that lead to a popup count too.
  AnalyticsUtils::RewardedTapped(lastUnlockedLevel, item);
  AdService* ads = AdService::Instance();
  if (!ads || !ads->HasRewarded()) {
    const GameObject* popup = FindTemplate(System::IsOnline() ? "NoAdsToDisplayPopup" : "NoInternetConnectionPopup");
    if (popup) Instantiate(world, *popup);
    return;
  }
  // The callback runs after this function may have returned. It therefore holds its own copies,
  // and `item`, which is only a view, is turned into a string.
  ads->ShowRewarded(ParameterMap()
                        .Set(KeyCustom::RewardedAdSource, source)
                        .Set(KeyCustom::RewardedAdCategory, category)
                        .Set(KeyCustom::RewardedAdItem, std::string(item)),
                    [=, item = std::string(item)](bool watched) {
                      // The caller gets its answer first, then the outcome is reported under the
                      // same level and item as the tap.
                      callback(watched);
                      (watched ? AnalyticsUtils::RewardedComplete : AnalyticsUtils::RewardedFailed)(lastUnlockedLevel,
                                                                                                    item);
                    });
}

void AdUtils::ShowInter(InterstitialAdSource source, const InterClosedCallback& callback) {
  // Without a service the callback runs at once, so whatever waits for the ad to close still goes
  // on. It may be empty, hence the check.
  if (AdService* ads = AdService::Instance())
    ads->ShowInter(ParameterMap().Set(KeyCustom::InterstitialAdSource, source), callback);
  else if (callback)
    callback();
}

}  // namespace SDK
