/*
 * Fills the popup that offers to go on with a lost level, and brings the level back once that is
 * paid for. When the popup is set up it gets its price, its reason and the number of offers bought
 * so far. Each update then fades it while the board is to be seen, and looks for a newly bought
 * offer or a click on the button. Both ways lead to PlayOn, which restores the state from before
 * the loss, adds time and removes the popup.
 */
#include "Game/Scripts/LevelEnd/LevelFailedPlayOnUISystem.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/Events/EventsInReports.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/LevelEnd/LevelGiveUpPopupSystem.h"
#include "Game/Scripts/LevelEnd/PlayOnOffers.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/Tool/Tool.h"
#include "app/CrashReport.h"
#include "app/CustomSceneManager.h"
#include "core/input/FingerInput.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/ui/Events.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(LevelFailedPlayOnPopupComp)

namespace {

const EconomySettings& economy() {
  return GlobalSettings<EconomySettings>::Instance();
}

using KeepPlayingEvent = void (*)(int levelNo, int goldCoin, int heart, int failCount);
// Reads coins and lives at the moment of the call, so a click is reported with the coins from
// before the purchase.
void report(KeepPlayingEvent event, const LevelState& level) {
  event(CustomSceneManager::CurrentLevelNo(), GoldCoin::Instance().RealValue(), HeartData::Get().currentAmount,
        level.failCounter);
}

bool isHeld(const GameObject& area) {
  const Finger finger = FingerInput::Default();
  // Only the topmost hit counts, so a popup lying over the area keeps this one from fading.
  return finger.down && UiEvents::TopHit(finger.pos) == &area;
}

}  // namespace

void LevelFailedPlayOnUISystem::PreAwake() {
  C().For([this](LevelFailedPlayOnPopupComp& popup) {
    const LevelState& level = *GetInjection<LevelState>();
    const bool isOutOfTime = level.failReason == FailReason::OutOfTime;
    const int seconds = economy().reviveExtraTimeInSeconds;
    // buy() asks for the price with the same fail counter, so the price shown is the price taken.
    popup.revivePriceText->text = std::to_string(economy().GetRevivePrice(level.failCounter));
    popup.extraTimeText->text = fmt::format("+{0}s", seconds);
    popup.descriptionText->text = fmt::format("Add +{0}s to keep playing", seconds);
    popup.failReasonText->text = isOutOfTime ? "Time is Up!" : "Bomb Exploded!";
    popup.clockGo->SetActive(isOutOfTime);
    popup.bombGo->SetActive(level.failReason == FailReason::BombExplode);
    // Offers bought for earlier losses are in this number already; only a rise above it lets this
    // level go on.
    popup.purchasedOfferCount = PlayOnFailOffersComp::PurchasedCount();
  });
}

void LevelFailedPlayOnUISystem::Update() {
  Q().For([this](Entity entity, const LevelFailedPlayOnPopupComp& popup, const LevelGiveUpPopupComp& giveUp) {
    const float alpha = isHeld(*popup.holdToSeeAreaGo) ? 0 : 1;
    // At 10 per second a full fade takes a tenth of a second, whatever the frame rate.
    popup.canvasGroup->alpha = MoveTowards(popup.canvasGroup->alpha, alpha, 10 * Time::Delta());
    // The popup stays while the losses run, and until it is gone neither an offer nor the button
    // may revive the level. Only the fading goes on.
    if (giveUp.IsGivenUp()) return;
    // Looked at before the button, so that a bought offer and a click in the same frame do not
    // cost coins as well.
    if (PlayOnFailOffersComp::PurchasedCount() > popup.purchasedOfferCount) {
      report(SDK::AnalyticsUtils::KeepPlayingClicked, *GetInjection<LevelState>());
      Heart::Instance().ForgetFlights();  // a season pass brings some, and here is no counter to fly to
      PlayOn(entity);
    } else if (popup.playOnButton->clicked) {
      buy(entity);
    }
  });
}

void LevelFailedPlayOnUISystem::buy(Entity popup) {
  const LevelState& level = *GetInjection<LevelState>();
  report(SDK::AnalyticsUtils::KeepPlayingClicked, level);
  // If the coins do not suffice, the popup and the lost state stay as they are, and the player can
  // try again after the shop.
  if (SpendGold(CustomSceneManager::CurrentLevelNo(), economy().GetRevivePrice(level.failCounter), "play_on")) {
    PlayOn(popup);
    return;
  }
  ShopSystem::InstantiateShopPopup(world(), ShopOpenedEventType::AutoLanding);  // the lost level waits below it
  report(SDK::AnalyticsUtils::KeepPlayingCantAfford, level);
}

void LevelFailedPlayOnUISystem::PlayOn(Entity popup) {
  // The fail counter is left alone here, because the price of the next loss depends on it.
  LevelState& level = *GetInjection<LevelState>();
  level.state = level.lastStateBeforeLevelEnd;
  level.failReason = FailReason::NoFail;
  Log::Info("Play on purchased, returning state is {0}", NameOf(level.state));

  const float seconds =
      static_cast<float>(economy().reviveExtraTimeInSeconds) + 0.1f;  // the clock begins with them all
  // Bombs get the same extra time as the clock, whichever of them lost the level, or the other
  // could end it soon after.
  SnakeBombSystem::IncreaseBombTime(world(), seconds);
  LevelTimerSystem::IncreaseLevelTime(world(), seconds);
  ++QuestLevelSummary::Get().GetCurrentLevelData().playOnPurchaseCount;
  QuestLevelSummary::Save();
  FingerInput::ClearFakeData();
  Get<ToolUISystem>().SetToolsActive(true);
  SDK::CrashReportUtils::PlayOn();
  popup.Destroy();
  const EventsInReports events = EventsInReports::Now();
  SDK::AnalyticsUtils::KeepPlayingPurchased(CustomSceneManager::CurrentLevelNo(), GoldCoin::Instance().RealValue(),
                                            HeartData::Get().currentAmount, level.failCounter,
                                            events.adventurersGiftStep, events.wipeOutStep, level.initialSnakeCount,
                                            SnakeUtils::GetSnakeCount(world()));
}

}  // namespace Game
