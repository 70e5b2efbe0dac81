/*
 * Shows the expedition on the screen: a menu button with the time left, and a popup with tabs for
 * the chests and cards for the quests of one stage. Open makes the tabs once, while
 * MissionExpeditionPopupOpenTab remakes the cards whenever another stage is shown. In each frame
 * the popup handles its tabs first, then its cards. Claiming the last card of the current stage
 * makes its chest due, and a click on that tab opens it and moves the way on. Progress lives in
 * the saved data, not in the popup.
 */
#include "Game-Meta/MissionExpedition/ExpeditionPopup.h"

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "app/ProgressData.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventButtonCompMissionExpedition, MissionExpeditionPopupComp, StageTabComp,
               QuestCardUICompMissionExpedition)
SYSTEM_PHASES(EventButtonSystemMissionExpedition, Update)
SYSTEM_PHASES(MissionExpeditionPopupSystem, Update)

namespace {

MissionExpeditionSetData& way() {
  return MissionExpeditionData::Get().currentExpeditionSetData;
}

std::string timeLeft() {
  return TimeLeftText(way().periodTimer);
}

// Only the current stage can be due, so chests open strictly in order.
bool isDue(int stageIndex) {
  const StageActiveQuestsInfo* stage = stageIndex == way().currentStageIndex ? way().GetCurrentStage() : nullptr;
  return stage && stage->IsChestDue();
}

const char* aimOf(int stageIndex) {
  // Must come first: on a finished way each tab lies before the index and would say just that its
  // chest is open.
  if (!way().GetCurrentStage()) return "All chests are open!";
  if (isDue(stageIndex)) return "Now open the chest!";
  if (stageIndex < way().currentStageIndex) return "This chest is open.";
  return stageIndex == way().currentStageIndex ? "Finish these, then open the chest." : "Open the other chests first.";
}

}  // namespace

void EventButtonSystemMissionExpedition::Update() {
  const EventVisibility state = MissionExpeditionData::EventState();
  Q().Include<EventButtonCompMissionExpedition>().For([&](Entity entity, const EventButtonComp& button) {
    button.Show(entity, state, MissionExpeditionSettings::Get().unlockReachedLevel);
    if (state != EventVisibility::ShowUnlocked) return;
    button.ShowTimeLeft(way().periodTimer);
    const StageActiveQuestsInfo* stage = way().GetCurrentStage();
    // Finished quests are enough for the mark, so it also calls the player to claim them, before
    // the chest is due.
    button.exclamationMarkGO->SetActive(stage && stage->AllCompleted());
    if (entity.HasComponent<UI::ClickedComp>() && way().periodTimer.IsInitialized())
      MissionExpeditionPopupSystem::Open(world());
  });
}

Entity MissionExpeditionPopupSystem::Open(World& world) {
  Entity entity;
  world.Q().For(
      [&](const EventButtonCompMissionExpedition& button) { entity = Instantiate(world, *button.questPopupPrefab); });
  if (!entity.IsAlive()) return entity;
  auto& popup = entity.GetComponent<MissionExpeditionPopupComp>();
  for (int i = 0; i < std::ssize(way().stageActiveQuestsInfoList); ++i) {
    const GiftGroup* chest = way().GetChest(i);
    // Stopping at the first gap, rather than skipping it, keeps the number of a tab equal to that
    // of its stage.
    if (!chest) break;
    popup.stageTabs.push_back(Instantiate(world, GetTemplate("StageTab", {{"chest", BoxSprite(chest->giftGroupType)}}),
                                          {.parent = &popup.stageTabButtonArray->transform}, [&](GameObject& copy) {
                                            copy.Get<GameObjectEntity>()->Find<GiftPreviewBoxComp>()->gifts =
                                                chest->gifts;
                                          }));
  }
  MissionExpeditionPopupOpenTab(entity, way().GetSafeCurrentStageIndex());
  // The tabs belong to the stages of this period, so the popup must not outlive it.
  CloseWhen(entity, [] { return MissionExpeditionData::Get().IsSessionOver(); });
  return entity;
}

void MissionExpeditionPopupSystem::MissionExpeditionPopupOpenTab(Entity popupEntity, int stageIndex) {
  constexpr float kFirstUnlock = 0.75f, kNextUnlock = 0.2f;
  World& world = popupEntity.world();
  auto& popup = popupEntity.GetComponent<MissionExpeditionPopupComp>();
  popup.currentTabIndex = stageIndex;
  for (const Entity card : popup.cardEntities) card.Destroy();
  popup.cardEntities.clear();
  // Also catches the index 0 that an empty stage list gets from GetSafeCurrentStageIndex.
  if (stageIndex >= std::ssize(way().stageActiveQuestsInfoList)) return;

  StageActiveQuestsInfo& stage = way().stageActiveQuestsInfoList[static_cast<std::size_t>(stageIndex)];
  const bool unlocks = stageIndex == way().currentStageIndex && !stage.unlockAnimationShowed;
  for (ActiveQuest& quest : stage.activeQuestList)
    if (const auto* config = MissionExpeditionSettings::Get().GetQuestConfigByOrderID(quest.questOrderID)) {
      const Entity card = Instantiate(world, *popup.questCardPrefab, {.parent = &popup.questCardParent->transform});
      card.GetComponent<QuestCardComp>().Show(quest, *config, unlocks || stageIndex > way().currentStageIndex);
      // The size is read before this card is added, so three cards open at 0.75, 0.95 and 1.15.
      if (unlocks)
        QuestCardComp::Unlock(card, kFirstUnlock + kNextUnlock * static_cast<float>(popup.cardEntities.size()));
      popup.cardEntities.push_back(card);
    }
  if (!unlocks) return;
  // Saved at once, so that the animation isn't played again when the stage is shown the next time.
  stage.unlockAnimationShowed = true;
  MissionExpeditionData::Save();
}

void MissionExpeditionPopupSystem::Update() {
  // One that is leaving shows a way that may be gone.
  Q().Include<MissionExpeditionPopupComp, UI::PopupComp>().For([this](Entity entity) {
    // Goes first because it may destroy the cards and fill the list anew; the loop below then sees
    // the new ones.
    updateTabs(entity);
    const auto& popup = entity.GetComponent<MissionExpeditionPopupComp>();
    if (popup.infoButton->clicked) Instantiate(world(), *popup.infoPopupPrefab);
    popup.timerText->text = timeLeft();
    const bool mayMove = QuestCardComp::MayMove(entity);
    for (const Entity card : popup.cardEntities) updateCard(card, popup, mayMove);
  });
}

void MissionExpeditionPopupSystem::updateTabs(Entity entity) {
  constexpr float kSize = 150, kShownSize = 190;
  auto& popup = entity.GetComponent<MissionExpeditionPopupComp>();
  // Not Null but no longer alive means that the chest's animation has just ended. Setting it to
  // Null makes the step to the next stage happen once; after the last chest the tab stays.
  if (popup.openingChest != Entity::Null && !popup.openingChest.IsAlive()) {
    popup.openingChest = Entity::Null;
    if (way().GetCurrentStage()) MissionExpeditionPopupOpenTab(entity, way().currentStageIndex);
  }
  for (int i = 0; i < std::ssize(popup.stageTabs); ++i) {
    const Entity tabEntity = popup.stageTabs[static_cast<std::size_t>(i)];
    const auto& tab = tabEntity.GetComponent<StageTabComp>();
    if (tab.stageTabButton->clicked && !popup.openingChest.IsAlive()) {
      if (isDue(i)) {
        openChest(popup, i);
        tabEntity.GetComponent<GiftPreviewBoxComp>().showingPreview = false;
      } else if (i != popup.currentTabIndex) {
        PlaySound(world(), "card_flip");
        MissionExpeditionPopupOpenTab(entity, i);
      }
    }
  }
  // A second pass, because a click above can change the shown tab and the current stage for tabs
  // that were already passed.
  for (int i = 0; i < std::ssize(popup.stageTabs); ++i) {
    const Entity tabEntity = popup.stageTabs[static_cast<std::size_t>(i)];
    const auto& tab = tabEntity.GetComponent<StageTabComp>();
    const bool isShown = i == popup.currentTabIndex, canOpen = isDue(i);
    // Exactly one of the three grounds is on: a chest that can be opened wins over being shown.
    tab.claimStageGO->SetActive(canOpen);
    tab.activeStageGO->SetActive(isShown && !canOpen);
    tab.defaultStageGO->SetActive(!isShown && !canOpen);
    tab.checkmarkGo->SetActive(way().stageActiveQuestsInfoList.at(static_cast<std::size_t>(i)).stageRewardClaimed);
    RectOf(GetGameObject(tabEntity)).SetSizeDelta(Vec2(isShown ? kShownSize : kSize));
  }
  popup.aimText->text = aimOf(popup.currentTabIndex);
}

// All of it is the player's before the chest opens on the screen.
void MissionExpeditionPopupSystem::openChest(MissionExpeditionPopupComp& popup, int stageIndex) {
  const GiftGroup* gifts = way().GetChest(stageIndex);
  if (!gifts) return;
  // Read before Claim, so the reports give the coins from before this chest.
  const int level = LastUnlockedLevel(), coins = CurrencyData::Get().goldCoin;
  popup.openingChest = GiftSystem::SpawnChestAnimation(*gifts, world());
  gifts->Claim(world(), "mission_expedition_reward");
  // Has to come before IncreaseStageIndex, after which GetCurrentStage gives the next stage or
  // nullptr. It isn't nullptr here, since updateTabs opens a chest only when isDue holds.
  way().GetCurrentStage()->stageRewardClaimed = true;
  SDK::AnalyticsUtils::MissionExpeditionStageCompleted(level, stageIndex, coins, NameOf(way().periodType));
  if (MissionExpeditionData::Get().IncreaseStageIndex()) SDK::AnalyticsUtils::MissionExpeditionCompleted(level, coins);
  MissionExpeditionData::Save();
}

void MissionExpeditionPopupSystem::updateCard(Entity entity, const MissionExpeditionPopupComp& popup, bool mayMove) {
  const auto& card = entity.GetComponent<QuestCardComp>();
  // Cards keep the quest's identity and not a pointer, so one whose quest was replaced finds
  // nothing and is left as it is.
  ActiveQuest* const quest = way().FindQuest(card.quest);
  const auto* config = quest ? MissionExpeditionSettings::Get().GetQuestConfigByOrderID(quest->questOrderID) : nullptr;
  if (!config || !card.Update(*quest, *config, mayMove)) return;
  MissionExpeditionData::Save();
  PlaySound(world(), "quest_claim");
  flyCompass(entity, popup);
}

void MissionExpeditionPopupSystem::flyCompass(Entity card, const MissionExpeditionPopupComp& popup) {
  const Entity chest = popup.stageTabs.at(static_cast<std::size_t>(popup.currentTabIndex));
  const auto& start = card.GetComponent<QuestCardUICompMissionExpedition>().compassImageRectTransform->transform;
  const Vec3 turn = popup.particleTargetRectTransform->transform.Position(), end = GetTransform(chest).Position();
  // Both control points of the curve lie halfway, which makes the second leg a straight line.
  const Vec3 between = (turn + end) * 0.5f;
  const Entity compass =
      Instantiate(world(), *popup.compassEntityPrefab,
                  {.parent = popup.questCardParent->transform.Parent(), .position = start.Position()});
  // The two tracks end together: the flight takes 0.6 + 0.3 = 0.9, the shrinking waits 0.75 and
  // takes 0.15.
  Tween(compass)
      .MoveTo(0.6f, turn, Easing::SmoothStop2)
      .BezierMoveTo(0.3f, between, between, end, Easing::SmoothStop2)
      .And()
      .Wait(0.75f)
      .ScaleTo(0.15f, Vec3(0))
      .Callback([compass, chest] {
        compass.Destroy();
        // Ends a shake that is still going, so that after two quick claims the second one doesn't
        // start from a chest in mid-scale.
        ForceCompleteTween(chest);
        Tween(chest).ShakeScale(0.5f, Vec3(0.2f), 1);
      });
}

}  // namespace Game
