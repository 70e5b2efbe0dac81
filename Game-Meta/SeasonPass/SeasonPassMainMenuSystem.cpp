/*
 * Keeps the season's banner in the main menu up to date, and runs two sequences that it requests
 * from the menu's schedule: the lesson that starts the player's first season, and the telling of a
 * season that has ended. Paying and telling are apart: EndSeason pays at once and puts what it
 * paid into `untold`, and endSeason later takes it from there and shows the popups. So a season
 * can also be ended from elsewhere, as on a purchase, and still be told when the menu comes to it.
 */
#include "Game-Meta/SeasonPass/SeasonPassMainMenuSystem.h"

#include <algorithm>

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/SeasonPass/SeasonPassPopup.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/Purchases.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/input/FingerInput.h"
#include "core/tutorial/Lesson.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(SeasonPassEventButtonComp, BonusBankClaimPopupCompSeasonPass, SeasonPassLastChancePopupComp)
SYSTEM_PHASES(SeasonPassMainMenuSystem, Update, AskForLesson, AskForEnd)

namespace {

struct EndedSeason {
  std::vector<GiftGroup> unclaimed;
  int bankCoins = 0;
  bool hadPass = false;
};
ProcessState<std::optional<EndedSeason>> untold;  // was paid without a word

// Paid for, and not collected yet.
bool isLastChanceDue() {
  return std::ranges::count(UnclaimedIAPList::GetUnclaimedIAPList(), ProductIdC::tovrifen_tovri_pass_last_chance,
                            &UnclaimedIAP::productId) > 0;
}

bool isOpen() {
  return SeasonPassData::EventState() == EventVisibility::ShowUnlocked;
}

// Until the player has tapped anywhere. The subject can be pressed: it stays lifted as long as the finger is down.
Routine explain(Lesson& lesson, Ref<GameObject> message, Ref<GameObject> subject) {
  message->SetActive(true);
  lesson.Lift(*subject);
  lesson.Lift(*message);
  // Lets one frame pass before it looks at the finger. The second explain begins right after the
  // first one ended, and would otherwise take the same tap for its own.
  do co_await Frame();
  while (!FingerInput::Default().upThisFrame);
  // The popup can close during the wait and take both objects with it, so the references are
  // tested again.
  if (subject) lesson.Lower(*subject);
  if (!message) co_return;
  lesson.Lower(*message);
  message->SetActive(false);
}

// The ends of the bar lie below the emblems beside it.
void fill(Image& bar, float progress) {
  constexpr float kLeast = 0.1f, kRoom = 0.8f, kSpeed = 2;
  // An empty step gives 0.1, a half one 0.5 and a full one 0.9.
  const float target = kLeast + kRoom * Clamp01(progress), way = std::abs(target - bar.fillAmount);
  // The speed grows with the distance that is left, so the bar slows down as it comes near: with
  // 0.4 to go, a frame of 0.02 s moves it by 0.016. A bar that still stands below 0.1 jumps to its
  // place.
  bar.fillAmount = bar.fillAmount < kLeast ? target : MoveTowards(bar.fillAmount, target, Time::Delta() * way * kSpeed);
}

void show(SeasonPassEventButtonComp& button) {
  const SeasonPassData& season = SeasonPassData::Get();
  const ProgressSeasonPass progress = season.GetProgress();
  const int claimable = season.CountClaimable();
  button.notificationGameObject->SetActive(claimable > 0);
  button.notificationText->text = std::to_string(claimable);

  // Steps count as seen once the popup has been shown with them open. Until then the banner reads
  // OPEN and its bar stays full, whatever the keys for the following step.
  const bool hasNews = season.lastAnimatedGiftStepLevel < progress.lastUnlockedGiftStepLevel;
  const bool isFinished = progress.allBonusBankLevelsAreCompleted;
  const bool isFull = hasNews || isFinished;
  button.keysText->text =
      isFull ? "" : fmt::format("{0}/{1}", progress.currentStepCollectedKeys, progress.currentStepNecessaryKeyCount);
  button.timeLeftText->text = hasNews ? "OPEN" : isFinished ? "FINISHED" : TimeLeftText(season.periodTimer);
  button.timeLeftText->transform().Parent()->gameObject.SetActive(!button.timeLeftText->text.empty());
  fill(*button.stageProgressBar, isFull ? 1 : progress.CurrentStepFillAmount());

  // The -1 of a new banner means that nothing was shown yet, so its first count comes without the
  // animation. From 3 to 5 keys it plays once; in the next frame both numbers are 5.
  const int before = std::exchange(button.shownKeys, progress.currentStepCollectedKeys);
  if (before != -1 && before != button.shownKeys)
    button.activeStateAnimator->Play("Base Layer.EventGettingCurrency", 0, 0);
}

}  // namespace

void SeasonPassMainMenuSystem::Update() {
  const EventVisibility state = SeasonPassData::EventState();
  Q().For([&](Entity entity, SeasonPassEventButtonComp& button) {
    GetGameObject(entity).SetActive(state != EventVisibility::Hide);
    button.activeStateGameObject->SetActive(state == EventVisibility::ShowUnlocked);
    button.inactiveStateGameObject->SetActive(state == EventVisibility::ShowLocked);
    button.unlockAtLevelText->text = fmt::format("Lvl {0}", SeasonPassSettings::Get().unlockReachedLevel);
    if (state != EventVisibility::ShowUnlocked) return;
    show(button);
    if (entity.HasComponent<UI::ClickedComp>() && SeasonPassData::Get().periodTimer.IsInitialized())
      SeasonPassPopupSystem::Open(world());
  });
}

void SeasonPassMainMenuSystem::AskForLesson() {
  if (isOpen() && !SeasonPassData::Get().tutorialShown)
    Get<MainMenuScheduleSystem>().Request("SeasonPassTutorialTaskId", showTutorial());
}

void SeasonPassMainMenuSystem::AskForEnd() {
  // `*untold` is the optional itself: a season that was already ended elsewhere is no longer over,
  // but still has to be told.
  if (isOpen() && SeasonPassData::Get().tutorialShown && (SeasonPassData::IsOver() || *untold))
    Get<MainMenuScheduleSystem>().Request("SeasonPassEndTaskId", endSeason());
}

// The player opens the season, and sees his first gift and what the keys are for.
Routine SeasonPassMainMenuSystem::showTutorial() {
  SeasonPassData::Get().StartNewSeason();
  Log::Info("[SeasonPass] First Season for the player started, tutorial started");
  const auto isClosed = [this] { return Q().Include<SeasonPassPopupComp>().IsEmpty(); };
  {
    Lesson lesson(world());
    const Entity button = Q().Include<SeasonPassEventButtonComp>().Singleton();
    co_await lesson.Point(GetGameObject(button), [&] { return !isClosed(); });
    // Saved as soon as the popup is open, so leaving in the middle of the explanations does not
    // bring the lesson back.
    SeasonPassData::Get().tutorialShown = true;
    Log::Info("[SeasonPass] Tutorial shown");
    SeasonPassData::Save();
    if (isClosed()) co_return;
    // A copy, since the component can go with the popup while explain waits.
    const SeasonPassPopupComp popup = Q().Singleton<SeasonPassPopupComp>().Get<SeasonPassPopupComp>();
    const auto& first = popup.steps.at(0).GetComponent<GiftStepUICompSeasonPass>();
    GameObject& message = Clone(*popup.tutorialMessagePrefab, {.parent = &first.tutorialMessageSpawn->transform});
    co_await explain(lesson, message, first.freeGift);
    if (isClosed()) co_return;  // the season may end meanwhile
    co_await explain(lesson, popup.tutorialProgressBarMessage, popup.tutorialProgressBar);
    Instantiate(world(), *popup.infoPopupPrefab);
  }
  // The lesson ends with the block above, but the task goes on until the popup is closed.
  co_await Until(isClosed);
}

void EndSeason(World& world) {
  SeasonPassData& season = SeasonPassData::Get();
  // Comes before GetProgress, which counts keys when they have arrived; the order decides which
  // keys this season still gets.
  SeasonPassData::Key().ForgetFlights();
  const ProgressSeasonPass progress = season.GetProgress();
  // A pass that may be meant for the next season counts as none here, so the premium gifts go to
  // the missed ones.
  const bool hadPass = season.HasPassOfThisSeason();
  const int level = LastUnlockedLevel(), nextTier = progress.lastUnlockedGiftStepLevel + 1;
  EndedSeason ended{.hadPass = hadPass};
  std::vector<GiftGroup> missed;  // for want of the pass
  const auto take = [&](int step, StepGiftType type, const GiftGroup& gifts) {
    if (season.IsClaimed(step, type)) return;
    ended.unclaimed.push_back(gifts);
    SDK::AnalyticsUtils::BattlePassRewardClaimed(level, type == StepGiftType::Free ? "free" : "paid", step, 1);
  };
  // With three steps open nextTier is 4, and the loop runs over 1 to 3. If he has no pass and has
  // claimed just the free gift of step 1, the free gifts of 2 and 3 are paid, and the premium ones
  // of 1 to 3 are missed.
  for (int step = 1; step < nextTier; ++step) {
    const SeasonPassGiftStep& gifts = season.Steps().at(static_cast<std::size_t>(step) - 1);
    take(step, StepGiftType::Free, gifts.freeGift);
    if (hadPass)
      take(step, StepGiftType::Premium, gifts.premiumGift);
    else
      missed.push_back(gifts.premiumGift);
  }
  for (const GiftGroup& group : ended.unclaimed) group.Claim(world, "season_pass_unclaimed_reward");

  const GiftGroup bank = GiftGroup::SingleGift(GiftType::Coin, progress.bonusBankCollectedCoinCount);
  if (hadPass) {
    SDK::AnalyticsUtils::BattlePassRewardClaimed(level, "bank", nextTier, 1);
    SDK::AnalyticsUtils::BattlePassBankClaimed(level, nextTier, 1, 1, progress.bonusBankCollectedCoinCount);
    ended.bankCoins = progress.bonusBankCollectedCoinCount;
    if (ended.bankCoins > 0) bank.Claim(world, "season_pass_unclaimed_bank");
  } else if (progress.bonusBankCollectedCoinCount > 0) {
    missed.push_back(bank);
  }
  if (!isLastChanceDue()) {  // or he would collect the wrong ones
    if (!hadPass) season.lastSeasonsPremiumGifts = std::move(missed);
    if (!SeasonPassSettings::Get().lastChanceOfferEnabled) season.lastSeasonsPremiumGifts.clear();
  }
  SDK::AnalyticsUtils::BattlePassDeactivated(level, nextTier, 1);
  season.StartNewSeason();
  Log::Info("[SeasonPass] Season ended, new season started");
  *untold = std::move(ended);
}

Routine SeasonPassMainMenuSystem::endSeason() {
  // ActivateSeasonPass may have ended it already; then just the telling is left.
  if (SeasonPassData::IsOver()) EndSeason(world());
  // Taken out before the first wait, so that AskForEnd does not ask for the same season again.
  const EndedSeason ended = *std::exchange(*untold, std::nullopt);
  const HeldKey held(*world().GetInjection<AutoPiecePackGiveLock>(), "season_pass_end_sequence");
  co_await UntilGone(Instantiate(world(), GetTemplate("SeasonEndedPopupSeasonPass")));
  if (ended.bankCoins > 0) {
    const Entity popup = Instantiate(world(), GetTemplate("BonusBankClaimPopupSeasonPass"));
    popup.GetComponent<BonusBankClaimPopupCompSeasonPass>().coinAmountText->text = std::to_string(ended.bankCoins);
    co_await UntilGone(popup);
  }
  if (!ended.unclaimed.empty())
    co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(GiftGroup::MergeGifts(ended.unclaimed), world(),
                                                               &GetTemplate("UnclaimedGiftPopupSeasonPass")));
  if (!ended.hadPass && !isLastChanceDue() && !SeasonPassData::Get().lastSeasonsPremiumGifts.empty())
    co_await offerLastChance();
  Instantiate(world(), GetTemplate("SeasonStartedPopupSeasonPass"));
}

Routine SeasonPassMainMenuSystem::offerLastChance() {
  const auto countBought = [] {
    return PurchaseData::Get().PurchaseCount(ProductIdC::tovrifen_tovri_pass_last_chance);
  };
  // A purchase shows as a count that differs from the one at the start, say 3 after 2, so last
  // chances bought earlier do not matter.
  const int before = countBought();
  const Entity popup = Instantiate(world(), GetTemplate("SeasonPassLastChancePopup"));
  const auto show = [popup](bool isBought) {
    const auto& look = popup.GetComponent<SeasonPassLastChancePopupComp>();
    for (const auto& object : look.beforeBuying) object->SetActive(!isBought);
    for (const auto& object : look.afterBuying) object->SetActive(isBought);
  };
  show(false);
  Transform& content = popup.GetComponent<SeasonPassLastChancePopupComp>().contentParent->transform;
  const auto& shop = GlobalSettings<ShopSettings>::Instance();
  const auto goods = shop.GetGiftGroupList(ProductIdC::tovrifen_tovri_pass_last_chance);
  for (const GiftGroup& group : GiftGroup::MergeGifts(goods.value_or(std::vector<GiftGroup>())))
    CreateGift(world(), group, content, GetTemplate("Gift"));
  while (popup.IsAlive()) {
    // The look changes when the store's own popup is gone. From then on show(true) sets the same
    // state again in each frame, until this popup is gone too.
    if (countBought() != before && Q().Include<IAPResultPopupComp>().IsEmpty()) show(true);
    co_await Frame();
  }
}

}  // namespace Game
