/*
 * Builds and runs the popup of the season pass: the rows of steps with their gifts, the coin bank
 * below them, the offer of the pass and the welcome after it was bought. Open creates the rows
 * once; from then on Update redraws them from SeasonPassData. Which rows look open follows
 * stepAnimation, which runs behind the real progress until it has caught up. ActivateSeasonPass
 * can run without the popup: it changes and saves the season, and leaves an entity that
 * welcomeBuyers picks up later.
 */
#include "Game-Meta/SeasonPass/SeasonPassPopup.h"

#include <algorithm>

#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/SeasonPass/SeasonPassMainMenuSystem.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/Shop/WebStoreSettings.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/ui/Layout.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(SeasonPassPopupComp, GiftStepUICompSeasonPass, GiftPlaceCompSeasonPass, BonusBankCompSeasonPass,
               BuyPopupCompSeasonPass)
SYSTEM_PHASES(SeasonPassPopupSystem, Update)

namespace {

struct OpenWelcomePopupComp {};  // the pass was bought, and the player is to be welcomed
VES_COMPONENTS(OpenWelcomePopupComp)

// Brings a place on a row into the middle of the list, as far as the list allows: 0 is the row's upper end.
void scrollTo(ScrollView& list, const RectTransform& row, float part) {
  const float height = row.Size().y, view = list.Viewport().Size().y, room = list.content->Size().y - view;
  // Content that fits into the view has no room to scroll, and at 0 the division below would fail.
  if (room <= 0) return;
  const float top = row.transform().LocalPosition().y - list.content->LocalRect().max.y + (1 - row.Pivot().y) * height;
  // 1 is the top of the list and 0 its end. With a view of 600, content of 1600 and a row of 200
  // whose top is at -800, the part 0.5 gives (300 - 800 - 100) / 1000 + 1 = 0.4: the view then
  // reaches from 600 to 1200 and has the row's middle, 900, at its centre.
  list.SetNormalizedPosition(1, Clamp01((view / 2 + top - height * part) / room + 1));
}

void scrollToProgress(const SeasonPassPopupComp& popup) {
  const int open = static_cast<int>(popup.stepAnimation.progress);
  const auto next = popup.stepAnimation.Of(open + 1), last = popup.stepAnimation.Of(open);
  // At 3.25 the line is still in the lower half of step 3, and its end lies at (1 + 0.5) / 2 =
  // 0.75 of that row. At 3.75 it has reached step 4, at 0.25 of it. After the last step there is
  // no next row to go to.
  const bool isOnNext = next.topBarFillAmount > 0 && open < std::ssize(popup.steps);
  const auto& shown = isOnNext ? next : last;
  scrollTo(*popup.scrollRect,
           RectOf(GetGameObject(popup.steps.at(static_cast<std::size_t>(isOnNext ? open : open - 1)))),
           (shown.topBarFillAmount + shown.bottomBarFillAmount) / 2);
}

void setUpGift(Entity place, int level, const GiftGroup& gifts) {
  auto& look = place.GetComponent<GiftPlaceCompSeasonPass>();
  look.level = level;
  CreateGift(place.world(), gifts, look.rewardParent->transform, GetTemplate("Gift"));
  look.infoButton = look.rewardParent->GetInChildren<UI::ButtonMono>();
  // If the pass is bought while the popup is open the lock stays on, for updateGift to open it
  // before the player's eyes.
  if (look.lock) look.lock->SetActive(!SeasonPassData::Get().IsSeasonPassActivated());
}

const GiftGroup& giftsOf(const GiftPlaceCompSeasonPass& place) {
  const SeasonPassGiftStep& step = SeasonPassData::Get().Steps().at(static_cast<std::size_t>(place.level) - 1);
  return place.type == StepGiftType::Free ? step.freeGift : step.premiumGift;
}

// Before it wakes: what is hidden then never can be bought.
void setUpBuyPopup(GameObject& popup) {
  const BuyPopupCompSeasonPass& buy = *popup.Get<GameObjectEntity>()->Find<BuyPopupCompSeasonPass>();
  // The text in the popup is itself the pattern, so this must run once on a fresh copy: the
  // placeholder is gone afterwards.
  buy.giftsText->text = fmt::format(fmt::runtime(buy.giftsText->text), SeasonPassData::Get().Steps().size());
  buy.livesText->text = fmt::format(fmt::runtime(buy.livesText->text), SeasonPassSettings::Get().maxHealth);
  const bool isInWebStore = GlobalSettings<WebStoreSettings>::Instance().enabled;
  buy.defaultBuyGroup->SetActive(!isInWebStore);
  buy.webStoreBuyGroup->SetActive(isInWebStore);
  const ShopSettings& shop = GlobalSettings<ShopSettings>::Instance();
  if (const ShopSettingsEntry* sold = shop.GetSettings(ProductIdC::tovrifen_tovri_pass_web))
    ShopSystem::SetupShopItemPrefab(*buy.webStoreBuyGroup, *sold);
}

// The first step is open from the beginning, and is none that a key leads to.
std::string nameOf(int step) {
  return step == 1 ? "" : std::to_string(step - 1);
}

}  // namespace

// The line between two steps is filled in two halves; the next step opens when it is full.
StepAnimationSeasonPass::Step StepAnimationSeasonPass::Of(int step) const {
  // At 2.25 step 2 has its lower half filled to 0.5 and step 3 is empty. At 2.75 step 2 is full
  // and step 3 has 0.5 on top, yet it stays locked until 3.
  const int open = static_cast<int>(progress);
  const float way = progress - static_cast<float>(open);
  if (step < open) return {false, 1, 1};
  if (step == open) return {false, 1, std::min(2 * way, 1.0f)};
  return {true, step == open + 1 ? std::max(2 * way - 1, 0.0f) : 0, 0};
}

Entity SeasonPassPopupSystem::Open(World& world) {
  const Entity entity = Instantiate(world, GetTemplate("SeasonPassPopup"));
  auto& popup = entity.GetComponent<SeasonPassPopupComp>();
  const SeasonPassData& season = SeasonPassData::Get();
  popup.month = season.lastSeasonMonth;
  const int open = season.GetProgress().lastUnlockedGiftStepLevel;
  // Starts at the steps the player has seen, not at those that are open: with 2 seen and 5 open,
  // the line later runs from 2 to 5. The first step is open from the beginning, so 0 becomes 1.
  popup.stepAnimation.progress = static_cast<float>(std::clamp(season.lastAnimatedGiftStepLevel, 1, open));
  Transform& list = popup.scrollRect->content->transform();
  for (const SeasonPassGiftStep& gifts : season.Steps()) {
    const int level = static_cast<int>(popup.steps.size()) + 1;
    const bool isFirst = level == 1, isLast = level == std::ssize(season.Steps());
    popup.steps.push_back(Instantiate(world, GetTemplate("GiftStepSeasonPass"), {.parent = &list}));
    auto& step = popup.steps.back().GetComponent<GiftStepUICompSeasonPass>();
    step.level = level;
    step.starGO->SetActive(isFirst);
    step.levelNoText->text = nameOf(level);
    step.topProgressBarGameObject->SetActive(!isFirst);
    step.bottomProgressBarGameObject->SetActive(!isLast);
    // updateStep takes a hidden background for a step not yet celebrated, so those already seen
    // must start with it shown.
    step.levelNoBackground->SetActive(!popup.stepAnimation.Of(level).locked);
    setUpGift(EntityOf(*step.freeGift), level, gifts.freeGift);
    setUpGift(EntityOf(*step.premiumGift), level, gifts.premiumGift);
  }
  Instantiate(world, GetTemplate("BonusBankSeasonPass"), {.parent = &list});
  // scrollToProgress needs the sizes and places of the rows, which the layout has to work out
  // first.
  RebuildLayoutNow(*popup.scrollRect->content);
  scrollToProgress(popup);
  // The month catches a season that was ended and followed by the next between two looks: the new
  // one is not over, but its month is another.
  CloseWhen(entity, [month = popup.month] {
    return SeasonPassData::IsOver() || SeasonPassData::Get().lastSeasonMonth != month;
  });
  return entity;
}

void SeasonPassPopupSystem::Update() {
  Q().Include<SeasonPassPopupComp>().For([this](Entity popup) { updatePopup(popup); });
  Q().For([this](const BonusBankCompSeasonPass& bank) { updateBank(bank); });
  Q().For([](const BuyPopupCompSeasonPass& popup) {
    popup.timeText->text = TimeLeftText(SeasonPassData::Get().periodTimer);
  });
  welcomeBuyers();
}

void SeasonPassPopupSystem::updatePopup(Entity entity) {
  constexpr float kStepsPerSecond = 2;
  auto& popup = entity.GetComponent<SeasonPassPopupComp>();
  SeasonPassData& season = SeasonPassData::Get();
  if (popup.month != season.lastSeasonMonth) return;  // the next one has begun, with other gifts: it closes
  const ProgressSeasonPass progress = season.GetProgress();
  const auto open = static_cast<float>(progress.lastUnlockedGiftStepLevel);
  const bool isOnTop = UI::PopupStack::IsTopmost(entity);
  if (isOnTop && (popup.stepAnimationStartDelay -= Time::Delta()) < 0 && popup.stepAnimation.progress < open) {
    // At two steps a second the way from 2 to 5 takes 1.5 seconds. The limit lets it land on the
    // whole number, at which Of unlocks the step.
    popup.stepAnimation.progress = std::min(popup.stepAnimation.progress + kStepsPerSecond * Time::Delta(), open);
    scrollToProgress(popup);
  }
  // Counts as seen at once, not at the end of the run: if the popup is closed halfway, the rest is
  // not played again, and the banner no longer reads OPEN.
  season.lastAnimatedGiftStepLevel = progress.lastUnlockedGiftStepLevel;

  offerPass(popup);
  popup.timeLeftText->text = TimeLeftText(season.periodTimer);
  popup.star->SetActive(!progress.allGiftStepsAreCompleted);
  popup.bonusChestProgressTarget->SetActive(progress.allGiftStepsAreCompleted);
  popup.nextLevelNoText->text = nameOf(progress.lastUnlockedGiftStepLevel + 1);
  const bool isFinished = progress.allBonusBankLevelsAreCompleted;
  popup.progressText->text =
      isFinished ? "Finished!"
                 : fmt::format("{0}/{1}", progress.currentStepCollectedKeys, progress.currentStepNecessaryKeyCount);
  popup.progressSlider->value = isFinished ? 1 : progress.CurrentStepFillAmount();

  if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
  for (const Entity step : popup.steps) {
    const auto& look = step.GetComponent<GiftStepUICompSeasonPass>();
    updateStep(look, popup);
    // Gifts open with the animation and not with the real progress, so a claim button appears when
    // the line has reached its step.
    for (const auto& place : {look.freeGift, look.premiumGift})
      updateGift(EntityOf(*place).GetComponent<GiftPlaceCompSeasonPass>(), !popup.stepAnimation.Of(look.level).locked,
                 isOnTop);
  }
}

// Without its button the list has more room.
void SeasonPassPopupSystem::offerPass(const SeasonPassPopupComp& popup) {
  const SeasonPassData& season = SeasonPassData::Get();
  GameObject& button = popup.buySeasonPassButton->Owner();
  // Acts on a change alone, because the size and place below are altered by a difference and would
  // drift if this ran in each frame.
  if (button.ActiveSelf() != season.IsPassOnOffer()) {
    button.SetActive(season.IsPassOnOffer());
    RectTransform& list = RectOf(popup.scrollRect->Owner());
    // A button of 120 that goes away makes the list 120 taller and moves it down by 60; with a
    // pivot in the middle, the upper edge stays where it was.
    const float room = RectOf(button).Size().y * (button.ActiveSelf() ? -1.0f : 1.0f);
    list.SetSizeDelta(list.SizeDelta() + Vec2(0, room));
    list.SetAnchoredPosition(list.AnchoredPosition() - Vec2(0, room / 2));
  }
  if (popup.buySeasonPassButton->clicked)
    CloseWhen(Instantiate(world(), *popup.buySeasonPassPopupPrefab, {}, setUpBuyPopup), SeasonPassData::IsOver);
}

void SeasonPassPopupSystem::updateStep(const GiftStepUICompSeasonPass& step, const SeasonPassPopupComp& popup) {
  const StepAnimationSeasonPass::Step state = popup.stepAnimation.Of(step.level);
  step.topProgressBar->fillAmount = state.topBarFillAmount;
  step.bottomProgressBar->fillAmount = state.bottomBarFillAmount;
  // The background also serves as the memory of the step: once it is on, the stars and the sound
  // do not come again.
  if (state.locked || step.levelNoBackground->ActiveSelf()) return;
  step.levelNoBackground->SetActive(true);
  step.levelTextAnimator->Play("Base Layer.Check", 0, 0);
  step.stars->Play();
  PlaySound(world(), "season_step");
}

void SeasonPassPopupSystem::updateGift(GiftPlaceCompSeasonPass& place, bool isOpen, bool mayUnlock) {
  const SeasonPassData& season = SeasonPassData::Get();
  const bool isTheirs = place.type == StepGiftType::Free || season.IsSeasonPassActivated();
  const bool isClaimed = season.IsClaimed(place.level, place.type);
  place.claimButton->Owner().SetActive(isOpen && isTheirs && !isClaimed);
  place.claimedTint->SetActive(isClaimed);
  place.claimedTick->SetActive(isClaimed);
  if (place.infoButton && place.infoButton->clicked) place.rewardParent->Get<Animator>()->Play("Base Layer.Hop", 0, 0);
  if (place.claimButton->clicked && isOpen && isTheirs && !isClaimed) claim(place);

  // What follows is for the lock. It waits for the popup to be on top, as its opening would be
  // lost under another one.
  if (!place.lock || !place.lock->ActiveSelf() || !isTheirs || !mayUnlock) return;
  Animator& lock = *place.lock->Get<Animator>();
  constexpr int kUnlock = StateHash("Base Layer.UnlockLock");
  // The first pass starts the animation, later ones find it running. At a normalized time of 1 it
  // has played through and the lock is hidden, so the test above ends the method from then on.
  if (!lock.IsState(kUnlock)) return lock.Play(kUnlock);
  if (lock.NormalizedTime() >= 1) place.lock->SetActive(false);
}

void SeasonPassPopupSystem::claim(GiftPlaceCompSeasonPass& place) {
  constexpr float kRise = 75;
  const bool isFree = place.type == StepGiftType::Free;
  const GiftGroup& gifts = giftsOf(place);
  SDK::AnalyticsUtils::BattlePassRewardClaimed(LastUnlockedLevel(), isFree ? "free" : "paid", place.level, 1);
  gifts.Claim(world(), isFree ? "season_pass_claimed_free" : "season_pass_claimed_premium");
  SeasonPassData::Get().ClaimGift(place.level, place.type);
  SeasonPassData::Save();

  // updateGift has already drawn this frame with the gift unclaimed, so the new look is set here
  // and not a frame later.
  place.claimButton->Owner().SetActive(false);
  place.claimedTick->SetActive(true);
  place.claimedTick->Get<Animator>()->Play("Base Layer.Check", 0, 0);
  if (gifts.giftGroupType != GiftGroupType::Single) {
    Q().For([](GiftPreviewBoxComp& box) { box.showingPreview = false; });  // its bubble has nothing more to tell
    GiftSystem::SpawnOpenPackAnimation(gifts, world());
    return;
  }
  PlaySound(world(), "gift_open");
  const Entity taken = CreateGift(world(), gifts, place.rewardParent->transform, GetTemplate("Gift"));
  const Ref<CanvasGroup> group = GetGameObject(taken).Add<CanvasGroup>();
  Tween(taken, Space::Local)
      .Move(0.35f, {0, kRise, 0}, Easing::SmoothStop2)
      .And()
      .Wait(0.15f)
      .Generic(0.25f, Easing::SmoothStart2,
               [group](float part) {
                 // The popup can be closed during the animation, and the group goes with it.
                 if (group) group->alpha = 1 - part;
               })
      .Callback([taken] { taken.Destroy(); });
}

void SeasonPassPopupSystem::updateBank(const BonusBankCompSeasonPass& bank) {
  const SeasonPassData& season = SeasonPassData::Get();
  const ProgressSeasonPass progress = season.GetProgress();
  const BonusBankSettingsSeasonPass& settings = SeasonPassSettings::Get().bonusBankSettings;
  const bool hasPass = season.IsSeasonPassActivated(), isOpen = progress.allGiftStepsAreCompleted;
  bank.lock->SetActive(!hasPass);
  bank.bar->SetActive(isOpen);
  // A bank that can hold 0 coins shows as full instead of dividing by 0; otherwise 150 of 600
  // gives 0.25.
  bank.bar->Get<Slider>()->value =
      settings.maxCoinAmount == 0
          ? 1
          : static_cast<float>(progress.bonusBankCollectedCoinCount) / static_cast<float>(settings.maxCoinAmount);
  bank.goldAmountText->text = fmt::format("{0}/{1}", progress.bonusBankCollectedCoinCount, settings.maxCoinAmount);
  const std::string& words = isOpen    ? hasPass ? bank.description_SeasonPassActive_StagesCompleted
                                                 : bank.description_SeasonPassInactive_StagesCompleted
                             : hasPass ? bank.description_SeasonPassActive_StagesUncompleted
                                       : bank.description_SeasonPassInactive_StagesUncompleted;
  // The texts name their placeholders, coin and keys, so these can stand in either order or be
  // left out.
  bank.description->text = fmt::format(fmt::runtime(words), fmt::arg("coin", settings.coinPerLevel),
                                       fmt::arg("keys", settings.keysNecessaryToCompleteEachLevel));
}

// Once the store has said that all went well.
void SeasonPassPopupSystem::welcomeBuyers() {
  if (Q().Include<OpenWelcomePopupComp>().IsEmpty()) return;
  // At once, or it would be seen again when the store's words have gone. One that was just closed is no popup any more.
  Q().Include<BuyPopupCompSeasonPass>().For([](UI::PopupComp& popup) { popup.closePopup = true; });
  // The request outlives this return, and is looked at again on the next update.
  if (!Q().Include<IAPResultPopupComp>().IsEmpty()) return;
  Q().Include<OpenWelcomePopupComp>().For([](Entity request) { request.Destroy(); });
  Instantiate(world(),
              GetTemplate("WelcomePopupSeasonPass", {{"time", TimeLeftText(SeasonPassData::Get().periodTimer)}}));
  PlaySound(world(), "prize_big");
}

void ActivateSeasonPass(World& world, std::string_view source) {
  SeasonPassData& season = SeasonPassData::Get();
  // An ended season is settled while this pass is not yet set, so that it does not open the old
  // gifts.
  if (season.tutorialShown && SeasonPassData::IsOver()) EndSeason(world);
  // The first season begins with its lesson, but who has paid is told now how long it lasts.
  if (!season.periodTimer.IsInitialized()) season.periodTimer.StartMonthly(TimeProvider::Now(), 1, 0, 0, 0);
  // With the clock frozen it is not known whether the season is already over. If it is, EndSeason
  // treats the pass as none for the season it ends.
  season.passMayBeForNextSeason = TimeProvider::IsFrozen();
  SDK::AnalyticsUtils::GoldenTicketActivated(
      LastUnlockedLevel(), DateText(season.periodTimer.GetStartTime()), DateText(season.periodTimer.GetEndTime()),
      season.lastSeasonSeasonPassBought ? "True" : "False", source, season.GetProgress().lastUnlockedGiftStepLevel + 1,
      1, static_cast<int>(season.Steps().size()), 1);
  season.seasonPassActivationType = SeasonPassActivationType::TovriPass;
  SeasonPassData::Save();
  // Fills the hearts up: with 3 of 5 it adds 2. The maximum is read after the pass is active.
  Heart::Instance().Earn(Heart::Instance().MaxAmount() - Heart::Instance().RealValue());
  world.CreateEntity(OpenWelcomePopupComp());
}

}  // namespace Game
