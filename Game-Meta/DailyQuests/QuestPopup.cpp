/*
 * Runs the quest button of the menu and the popup behind it. A click opens the popup, PreAwake
 * builds the gift bars, and opening a tab replaces the cards. Claiming a card pays tokens into
 * both sets; updateBar follows the displayed token count and grants a gift when the current step
 * is full. Cards refer to their quest by identity and look it up each frame, so a quest may be
 * replaced while its card stands. Claims, gifts and exchanges are saved at once.
 */
#include "Game-Meta/DailyQuests/QuestPopup.h"

#include <algorithm>

#include "Game-Meta/DailyQuests/QuestSystem.h"
#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "app/Ads.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventButtonCompQuest, QuestPopupComp, GiftBarCompQuest, GiftBoxCompQuest, QuestCardUICompQuest)
SYSTEM_PHASES(EventButtonSystemQuest, Update)
SYSTEM_PHASES(QuestPopupSystem, PreAwake, Update)

namespace {

std::string timeLeft(QuestCategory category) {
  return TimeLeftText(QuestData::Get().GetQuestSet(category).periodTimer);
}

int countUnclaimed() {
  int count = 0;
  for (const QuestCategory category : {QuestCategory::Daily, QuestCategory::Weekly})
    for (const ActiveQuest& quest : QuestData::Get().GetQuestSet(category).activeQuests)
      count += quest.runState == QuestRunState::Completed && !quest.claimed;
  return count;
}

void showReward(GameObject& token, int amount) {
  token.SetActive(amount > 0);
  // The token may just have been switched off, so the search has to include inactive objects.
  token.GetInChildren<Text>(Inactive::Include)->text = fmt::format("x{0}", amount);
}

void showCard(Entity card, ActiveQuest& quest, const DailyAndWeeklyQuestConfig& config) {
  card.GetComponent<QuestCardComp>().Show(quest, *config.questConfig, quest.runState == QuestRunState::Locked);
  const auto& tokens = card.GetComponent<QuestCardUICompQuest>();
  showReward(*tokens.dailyTokenUI, config.dailyTokenReward);
  showReward(*tokens.weeklyTokenUI, config.weeklyTokenReward);
}

// The hard quest of the day opens when all others are done.
bool areOthersDone(const DailyAndWeeklySetData& set) {
  // Hard quests are passed over, or the locked one would wait for itself. A quest whose config is
  // gone counts as done and can't block the rest.
  return std::ranges::all_of(set.activeQuests, [](const ActiveQuest& quest) {
    const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
    return quest.runState == QuestRunState::Completed || !config || config->questDifficulty == QuestDifficulty::Hard;
  });
}

}  // namespace

void EventButtonSystemQuest::Update() {
  const EventVisibility state = QuestData::EventState();
  Q().Include<EventButtonCompQuest>().For([&](Entity entity, const EventButtonComp& button) {
    button.Show(entity, state, QuestSettings::Get().unlockReachedLevel);
    if (state != EventVisibility::ShowUnlocked) return;
    button.ShowTimeLeft(QuestData::Get().dailySetData.periodTimer);
    button.Mark(countUnclaimed());
    if (entity.HasComponent<UI::ClickedComp>() && QuestData::Get().dailySetData.periodTimer.IsInitialized())
      QuestPopupSystem::Open(world(), QuestCategory::Daily);
  });
}

void QuestPopupSystem::PreAwake() {
  C().For([this](GiftBarCompQuest& bar) { setUpBar(bar); });
}

// Builds a slider and a box for each gift step. updateBar uses the step's index for both lists, so
// they must keep the order of the steps.
void QuestPopupSystem::setUpBar(GiftBarCompQuest& bar) {
  constexpr float kGap = 6, kBoxWidth = 130, kRoomAtEnd = 26;
  QuestData& data = QuestData::Get();
  CurrencyBase& token = QuestData::Token(bar.questCategory);
  // What still flew when the popup was closed has arrived.
  token.ForgetFlights();
  Q().For([&](Entity entity, const CurrencyMovementComp& flying) {
    if (flying.currency == token.type) entity.Destroy();
  });
  // Read after the flights are forgotten, or the jump would look like an arrival and make the
  // token's picture bounce.
  bar.tokenOldDisplayValue = token.DisplayValue();

  const auto& steps = data.GiftSteps(bar.questCategory);
  const QuestGiftBarProgress progress = data.GetGiftBarProgress(bar.questCategory);
  const RectTransform& room = RectOf(*bar.giftBarSliderArray);
  // At least 1, so that a set without steps doesn't divide by zero. A room 600 wide with three
  // steps gives parts of 200, drawn 194 wide because of the gap.
  const float width = room.Size().x / static_cast<float>(std::max<std::size_t>(steps.size(), 1));
  for (int i = 0; i < std::ssize(steps); ++i) {
    const GiftStepQuest& step = steps[static_cast<std::size_t>(i)];
    GameObject& part = Clone(GetTemplate("BarPart"), {.parent = &bar.giftBarSliderArray->transform});
    RectOf(part).SetSizeDelta({width - kGap, room.Size().y});
    bar.sliders.push_back(part.Get<Slider>());
    // updateBar moves only the current part, so the passed ones have to be full from here on. The
    // fill exceeds 1 when tokens ran ahead of the gifts, hence the clamp.
    bar.sliders.back()->value = i < progress.currentStep    ? 1
                                : i == progress.currentStep ? Clamp01(progress.CurrentStepFillAmount())
                                                            : 0;

    const Entity box = Instantiate(
        world(), GetTemplate("GiftStep"), {.parent = &bar.giftBarGiftBoxEntities->transform}, [&](GameObject& copy) {
          copy.Get<GameObjectEntity>()->Find<GiftPreviewBoxComp>()->gifts = step.giftGroup.gifts;
        });
    const auto& look = box.GetComponent<GiftBoxCompQuest>();
    look.icon->sprite = BoxSprite(step.giftGroup.giftGroupType);
    look.tokenCountText->text = std::to_string(step.requiredToken);
    // Compared with the count of granted gifts, not with progress.currentStep, which stays at the
    // last step once all are granted and would leave the last box unchecked.
    look.checkmarkGo->SetActive(i < data.GetQuestSet(bar.questCategory).currentGiftBoxStep);
    // The cap pulls the last box in: in a room 600 wide with three steps the ends are 200, 400 and
    // 561, and the positions 135, 335 and 496.
    const float end = std::min(width * static_cast<float>(i + 1), room.Size().x + kRoomAtEnd - kBoxWidth / 2);
    RectOf(GetGameObject(box)).SetAnchoredPosition({end - kBoxWidth / 2, 0});
    bar.boxes.push_back(box);
  }
}

Entity QuestPopupSystem::Open(World& world, QuestCategory tab) {
  Entity popup;
  world.Q().For([&](const EventButtonCompQuest& button) { popup = Instantiate(world, *button.questPopupPrefab); });
  if (!popup.IsAlive()) return popup;
  QuestPopupOpenTab(popup, tab);
  // Both sets matter whichever tab is open, as both bars exist the whole time and rely on the
  // steps of their set.
  CloseWhen(popup, [] {
    return QuestData::Get().IsSessionOver(QuestCategory::Daily) ||
           QuestData::Get().IsSessionOver(QuestCategory::Weekly);
  });
  return popup;
}

void QuestPopupSystem::QuestPopupOpenTab(Entity popupEntity, QuestCategory tab) {
  World& world = popupEntity.world();
  auto& popup = popupEntity.GetComponent<QuestPopupComp>();
  // updateCard looks for its quest in the set of currentTab, so the tab and the cards have to
  // change together.
  popup.currentTab = tab;
  for (const auto& [button, category] :
       {std::pair{popup.dailyTabButton, QuestCategory::Daily}, {popup.weeklyTabButton, QuestCategory::Weekly}})
    button->Owner().Get<Animator>()->Play(category == tab ? "Base Layer.QuestButton"
                                                          : "Base Layer.QuestButtonInactive");
  world.Q().For([&](Entity entity, const GiftBarCompQuest& bar) {
    const bool isShown = bar.questCategory == tab;
    GetGameObject(entity).SetActive(isShown);
    // Tokens for the other page fly to its button.
    const auto& itsButton = bar.questCategory == QuestCategory::Daily ? popup.dailyTabButton : popup.weeklyTabButton;
    EntityOf(bar.tokenUIEntity->Owner()).GetComponent<CurrencyUIComp>().iconTransform =
        isShown ? bar.tokenUIEntity : Ref(&RectOf(itsButton->Owner()));
  });

  for (const Entity card : popup.cardEntities) card.Destroy();
  popup.cardEntities.clear();
  // A quest without a config gets no card, so the index of a card need not be the index of its
  // quest.
  for (ActiveQuest& quest : QuestData::Get().GetQuestSet(tab).activeQuests)
    if (const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID)) {
      popup.cardEntities.push_back(
          Instantiate(world, *popup.questCardPrefab, {.parent = &popup.questCardParent->transform}));
      showCard(popup.cardEntities.back(), quest, *config);
    }
}

void QuestPopupSystem::Exchange(Entity card, QuestCategory category, int oldQuest, const std::string& newOrderID) {
  QuestData& data = QuestData::Get();
  // Looked up by identity, since the set may have been renewed or the quest replaced after the
  // button was clicked.
  ActiveQuest* const quest = data.FindQuest(category, oldQuest);
  const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(newOrderID);
  if (!quest || quest->runState != QuestRunState::Progressing || !config) return;  // much may happen during an ad
  // Has to come before the assignment, which overwrites the old order ID.
  SDK::AnalyticsUtils::QuestReroll(LastUnlockedLevel(), quest->questOrderID, newOrderID,
                                   NameOf(config->questDifficulty), data.GetQuestSet(category).dayOrWeekIdx,
                                   NameOf(category));
  *quest = ActiveQuest(*config->questConfig, QuestRunState::Progressing);
  // Saved before looking at the card, so the exchange counts even if the popup has been closed.
  QuestData::Save();
  if (!card.IsAlive()) return;
  showCard(card, *quest, *config);
  card.GetComponent<QuestCardComp>().PlayChange();
}

void QuestPopupSystem::Update() {
  Q().For([this](Entity entity, QuestPopupComp& popup) {
    const QuestCategory clicked = popup.dailyTabButton->clicked    ? QuestCategory::Daily
                                  : popup.weeklyTabButton->clicked ? QuestCategory::Weekly
                                                                   : popup.currentTab;
    if (clicked != popup.currentTab) {
      PlaySound(world(), "card_flip");
      QuestPopupOpenTab(entity, clicked);
    }
    if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
    popup.timerText->text = timeLeft(popup.currentTab);
    const bool mayMove = QuestCardComp::MayMove(entity);
    for (const Entity card : popup.cardEntities) updateCard(card, popup, mayMove);
  });
  // While another popup lies on top the bars stand still, so no gift opens beneath it.
  const Entity top = UI::PopupStack::Topmost(world());
  if (!top.IsAlive() || !top.HasComponent<QuestPopupComp>()) return;
  Q().For([&](Entity entity, GiftBarCompQuest& bar) {
    // Another popup may still be leaving.
    if (GetTransform(entity).IsChildOf(GetTransform(top))) updateBar(top.GetComponent<QuestPopupComp>(), bar);
  });
}

void QuestPopupSystem::updateBar(QuestPopupComp& popup, GiftBarCompQuest& bar) {
  constexpr float kBarsPerSecond = 2, kFull = 0.99f;
  // One gift at a time: while a box is being shown, the next one waits. Without steps currentStep
  // is -1 and must not get as far as the index below.
  if (popup.openingBox.IsAlive() || bar.sliders.empty()) return;
  QuestData& data = QuestData::Get();
  DailyAndWeeklySetData& set = data.GetQuestSet(bar.questCategory);
  const QuestGiftBarProgress progress = data.GetGiftBarProgress(bar.questCategory);
  const auto step = static_cast<std::size_t>(progress.currentStep);
  float& shown = set.displayedGiftBarFillAmount;
  // The target isn't clamped and may be 2.5. The gift is granted once the bar passes 0.99, and
  // IncreaseGiftStep then starts the next step from 0. At 2 bars per second an empty bar fills in
  // half a second.
  shown = MoveTowards(shown, progress.CurrentStepFillAmount(), kBarsPerSecond * Time::Delta());
  bar.sliders.at(step)->value = Clamp01(shown);

  const int tokens = QuestData::Token(bar.questCategory).DisplayValue();
  if (std::exchange(bar.tokenOldDisplayValue, tokens) != tokens) {
    const Entity icon = EntityOf(bar.tokenUIEntity->Owner());
    // Ends a bounce that still runs, so that the new one doesn't start from a half-scaled picture.
    ForceCompleteTween(icon);
    Tween(icon).ScaleToRelative(0.1f, Vec3(1.2f)).ScaleToRelative(0.1f, Vec3(0.9f)).ScaleToRelative(0.1f, Vec3(1));
  }

  // After the last gift the fill stays at 1, so it is the first test that keeps this gift from
  // being granted again each frame.
  if (data.AllGiftsClaimed(bar.questCategory) || shown <= kFull) return;
  const GiftGroup& gifts = data.GiftSteps(bar.questCategory).at(step).giftGroup;
  gifts.Claim(world(), "daily_quest_reward");
  ReportGiftStep(bar.questCategory, progress.currentStep, gifts);
  // Moves on in the same frame as the claim, or the next frame could grant the gift again. step
  // keeps the old position, so the checkmark goes to the box just opened.
  data.IncreaseGiftStep(bar.questCategory);
  QuestData::Save();
  popup.openingBox = GiftSystem::SpawnOpenPackAnimation(gifts, world());
  bar.boxes.at(step).GetComponent<GiftBoxCompQuest>().checkmarkGo->SetActive(true);
}

void QuestPopupSystem::updateCard(Entity entity, const QuestPopupComp& popup, bool mayMove) {
  const auto& card = entity.GetComponent<QuestCardComp>();
  QuestData& data = QuestData::Get();
  DailyAndWeeklySetData& set = data.GetQuestSet(popup.currentTab);
  ActiveQuest* const quest = data.FindQuest(popup.currentTab, card.quest);
  const auto* config = quest ? QuestSettings::Get().GetQuestConfigByOrderID(quest->questOrderID) : nullptr;
  if (!config) return;

  // Checked each frame for the cards of the open tab, so the hard quest opens there as soon as the
  // last other one is completed.
  if (quest->runState == QuestRunState::Locked && areOthersDone(set)) {
    quest->runState = QuestRunState::Progressing;
    SDK::AnalyticsUtils::QuestHardQuestUnlocked(LastUnlockedLevel(), quest->questOrderID, set.dayOrWeekIdx,
                                                NameOf(popup.currentTab));
    card.SetLocked(false);
    card.PlayChange();
    PlaySound(world(), "lock_open");
  }

  const auto& look = entity.GetComponent<QuestCardUICompQuest>();
  // A claim pays both currencies, whichever tab the quest belongs to, so the bar that isn't shown
  // may fill too.
  if (card.Update(*quest, *config->questConfig, mayMove)) {
    QuestData::Token(QuestCategory::Daily).Increase(config->dailyTokenReward, true);
    QuestData::Token(QuestCategory::Weekly).Increase(config->weeklyTokenReward, true);
    QuestData::Save();
    PlaySound(world(), "quest_claim");
    popup.dailyTokenSpawner->transform.SetPosition(look.dailyTokenUI->transform.Position());
    popup.weeklyTokenSpawner->transform.SetPosition(look.weeklyTokenUI->transform.Position());
  }

  // Asked anew each frame, as an exchange on another card changes what is free. For the week it is
  // always nullptr, so the button stays hidden there.
  const auto* other =
      quest->runState == QuestRunState::Progressing ? data.FindRerollQuestConfig(popup.currentTab, *quest) : nullptr;
  look.changeQuestButtonMono->SetGameObjectActive(other);
  if (!other || !look.changeQuestButtonMono->clicked) return;
  // Keeps the identity and the order ID instead of pointers to quest and config, because popup and
  // set may be gone when the ad ends; Exchange looks both up again.
  const auto change = [entity, category = popup.currentTab, old = card.quest,
                       fresh = other->questConfig->orderID](bool watched) {
    if (watched) Exchange(entity, category, old, fresh);
  };
  SDK::AdUtils::ShowRewarded(world(), LastUnlockedLevel(), SDK::RewardedAdCategory::Other, SDK::RewardedAdSource::Meta,
                             "daily_quest_reroll_quest", change);
}

}  // namespace Game
