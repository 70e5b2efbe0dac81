/*
 * Runs the grand deal's button in the menu and the popup that it opens. Open builds one card for
 * each step of the saved session, and Update then brings texts, locks and cards in line with that
 * session every frame. Buying isn't handled here: Update notices that the pass has become active
 * and plays the unlocking once. A card that reports a claim has its coins claimed, the deal saved
 * and the step reported. Cards, quests, prizes and step settings are matched by index, so their
 * order must stay the same.
 */
#include "Game-Meta/GrandDeal/GrandDealPopup.h"

#include <algorithm>

#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Gifts/GiftKind.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/Timer.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/ui/Layout.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventButtonCompGrandDeal, GrandDealPopupComp, QuestCardUICompGrandDeal, GrandDealCardBuyInfoComp)
SYSTEM_PHASES(EventButtonSystemGrandDeal, Update)
SYSTEM_PHASES(GrandDealPopupSystem, Update)

namespace {

// A reference into the saved record, not a copy. Whoever changes it has to call
// GrandDealData::Save() for the change to last.
GrandDealSessionData& deal() {
  return GrandDealData::Get().currentSessionData;
}

std::string timeLeft() {
  return TimeLeftText(deal().eventPeriodTimer);
}

// Counts each step that isn't claimed yet, whether it is completed or not. With prizes of 100, 200
// and 300 and the first one claimed, it gives 500.
int coinsToClaim() {
  int sum = 0;
  for (std::size_t i = 0; i < deal().activeQuests.size(); ++i)
    if (!deal().activeQuests[i].claimed) sum += deal().coinPrizes.at(i);
  return sum;
}

std::string coins(int count) {
  return GiftKind::Of(GiftType::Coin).text(count);
}

// The entity is taken by value, as the coroutine goes on after its caller has returned.
Routine destroyAfter(Entity entity, float seconds) {
  co_await WaitSeconds(seconds);
  entity.Destroy();
}

// Follows the locks that fall off, down to the last card.
Routine scrollDown(Ref<ScrollView> list) {
  constexpr float kDelay = 1.25f, kSeconds = 2;
  list->SetNormalizedPosition(kVertical, 1);
  co_await WaitSeconds(kDelay);
  for (Timer timer(kSeconds); list && !timer.Done() && !list->IsDragging();) {
    timer.Update(Time::Delta());
    // Squaring makes the list start fast and slow down towards the end: 1 is the top and 0 the
    // bottom, and after half the time it is already at 0.25. A drag by the player ends the
    // movement for good, and so does a list that is gone.
    const float ahead = 1 - timer.NormalizedTime();
    list->SetNormalizedPosition(kVertical, ahead * ahead);
    co_await Frame();
  }
}

}  // namespace

// The button depends on inActiveSession and not on the time, so a deal whose time is over keeps it
// until EndSession has cleared the flag.
void EventButtonSystemGrandDeal::Update() {
  const GrandDealData& data = GrandDealData::Get();
  const bool isOn = GrandDealData::IsUnlocked() && data.inActiveSession;
  Q().Include<EventButtonCompGrandDeal>().For([&](Entity entity, const EventButtonComp& button) {
    button.Show(entity, isOn ? EventVisibility::ShowUnlocked : EventVisibility::Hide, 0);
    if (!isOn) return;
    button.ShowTimeLeft(deal().eventPeriodTimer);
    int claimable = 0;
    for (std::size_t i = 0; i < deal().activeQuests.size(); ++i) claimable += deal().CanClaim(i);
    button.Mark(claimable);
    if (entity.HasComponent<UI::ClickedComp>()) GrandDealPopupSystem::Open(world());
  });
}

Entity GrandDealPopupSystem::Open(World& world) {
  Entity entity;
  world.Q().For(
      [&](const EventButtonCompGrandDeal& button) { entity = Instantiate(world, *button.grandDealPopupPrefab); });
  // Without a button in the world there is no prefab to open, and the caller gets the null entity.
  if (!entity.IsAlive()) return entity;
  auto& popup = entity.GetComponent<GrandDealPopupComp>();
  Instantiate(world, *popup.iAPButtonEntityPrefab, {.parent = &popup.iAPParent->transform}, [](GameObject& button) {
    // The product comes from the session, which took it from its group at the start. A change of
    // the settings doesn't alter what a running deal sells.
    button.Get<GameObjectEntity>()->Find<ProductIdComp>()->productId = deal().activeProductId;
  });
  for (std::size_t i = 0; i < deal().activeQuests.size(); ++i) {
    const Entity card =
        Instantiate(world, *popup.cardPrefab, {.parent = &popup.scrollRect->content->Owner().transform});
    card.GetComponent<QuestCardComp>().Show(deal().activeQuests[i],
                                            *GrandDealRemoteSettings::Get().questConfigArray.at(i).questConfig,
                                            !deal().unlockAnimationShown);
    card.GetComponent<QuestCardUICompGrandDeal>().cardCoinText->text = coins(deal().coinPrizes.at(i));
    // Position i in this list is step i, which updateCard relies on.
    popup.cardEntities.push_back(card);
  }
  popup.discountText->text = deal().discount;
  // The content has just grown by the new cards, so its layout has to be settled before a scroll
  // position can be set on it.
  RebuildLayoutNow(*popup.scrollRect->content);
  popup.scrollRect->SetNormalizedPosition(kVertical, 1);
  return entity;
}

void GrandDealPopupSystem::Update() {
  Q().Include<GrandDealPopupComp>().For([this](Entity entity) {
    const auto& popup = entity.GetComponent<GrandDealPopupComp>();
    // Both parts are hidden when the deal ended without being bought: it is no longer on offer,
    // and there is nothing to claim.
    popup.beforeBought->SetActive(GrandDealData::Get().IsOnOffer());
    popup.afterBought->SetActive(deal().grandDealPassActivated);
    popup.timerText->text = GrandDealData::IsSessionOver() ? "Over" : timeLeft();
    popup.coinText->text = coins(coinsToClaim());
    if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
    // Waits until the popup with the result of the purchase is closed, which would otherwise cover
    // the falling locks. unlock sets the flag at once, so this is true for one frame only.
    if (deal().grandDealPassActivated && !deal().unlockAnimationShown && Q().Include<IAPResultPopupComp>().IsEmpty())
      unlock(entity);

    const bool isTouched =
        std::ranges::any_of(Input::Touches(), [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
    // Goes before the cards are updated, so that words which a click brings up in this frame are
    // not removed with the old ones.
    if (isTouched || deal().grandDealPassActivated) Q().Include<GrandDealCardBuyInfoComp>().DestroyAll();
    const bool mayMove = QuestCardComp::MayMove(entity);
    // The session can end while the popup is open, and then its quests are empty. The smaller size
    // keeps the loop from reaching past them.
    for (std::size_t i = 0; i < std::min(popup.cardEntities.size(), deal().activeQuests.size()); ++i)
      updateCard(popup, i, mayMove);
  });
}

// One lock after the other falls off, from the first card to the last.
void GrandDealPopupSystem::unlock(Entity entity) {
  constexpr float kFirst = 1, kNext = 0.1f;
  const auto& popup = entity.GetComponent<GrandDealPopupComp>();
  // Saved before the first lock falls, so closing the game halfway doesn't bring the animation
  // back.
  deal().unlockAnimationShown = true;
  GrandDealData::Save();
  float delay = kFirst;
  for (const Entity card : popup.cardEntities) {
    QuestCardComp::Unlock(card, delay);
    delay += kNext;
  }
  // After the loop the delay is one step past the last card: with 10 cards the locks fall from 1
  // to 1.9 seconds, and input is blocked for 2.
  const Entity blocker = InputBlockerUIUtils::CreateInputBlocker(world());
  StartCoroutine(blocker, destroyAfter(blocker, delay));
  StartCoroutine(entity, scrollDown(popup.scrollRect));
}

void GrandDealPopupSystem::updateCard(const GrandDealPopupComp& popup, std::size_t step, bool mayMove) {
  const Entity entity = popup.cardEntities[step];
  const auto& card = entity.GetComponent<QuestCardComp>();
  const auto& lockInfo = entity.GetComponent<QuestCardUICompGrandDeal>().lockInfoButton;
  lockInfo->Owner().SetActive(!deal().grandDealPassActivated);
  if (lockInfo->clicked) explainLock(popup, entity);
  const auto& [config] = GrandDealRemoteSettings::Get().questConfigArray.at(step);
  // True means that the step is being claimed now, and all that follows happens just then. The
  // prize is the one stored in the session, and the save comes after the claim so that it includes
  // the step's new state.
  if (!card.Update(deal().activeQuests[step], *config, mayMove)) return;
  GiftGroup::SingleGift(GiftType::Coin, deal().coinPrizes.at(step)).Claim(world(), "grand_deal_reward_claim");
  GrandDealData::Save();
  PlaySound(world(), "quest_claim");
  // Steps count from 0 here and from 1 in the reports.
  SDK::AnalyticsUtils::GrandDealStepClaimed(LastUnlockedLevel(), static_cast<int>(step) + 1);
}

// The words appear at the card's lock but belong to a parent of their own. They go after 3
// seconds, or sooner when Update sees a new touch or the purchase.
void GrandDealPopupSystem::explainLock(const GrandDealPopupComp& popup, Entity card) {
  constexpr float kSeconds = 3;
  const Vec3 place = card.GetComponent<QuestCardComp>().lockedStateGO->transform.Position();
  const Entity words =
      Instantiate(world(), *popup.buyInfoEntityPrefab, {.parent = &popup.buyInfoParent->transform, .position = place});
  StartCoroutine(words, destroyAfter(words, kSeconds));
}

}  // namespace Game
