#pragma once
#include "Game-Meta/MissionExpedition/ExpeditionData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"

namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct EventButtonCompMissionExpedition {
  Vesko::Ref<Vesko::GameObject> questPopupPrefab;
};
VES_FIELDS(EventButtonCompMissionExpedition, questPopupPrefab)

struct MissionExpeditionPopupComp {
  Vesko::Ref<Vesko::GameObject> questCardPrefab, infoPopupPrefab, compassEntityPrefab;
  Vesko::Ref<Vesko::GameObject> stageTabButtonArray, questCardParent;
  Vesko::Ref<Vesko::GameObject> particleTargetRectTransform;  // where a compass flies before it turns to its chest
  Vesko::Ref<Vesko::UI::ButtonMono> infoButton;
  Vesko::Ref<Vesko::Text> timerText, aimText;
  int currentTabIndex = 0;
  std::vector<Vesko::Entity> stageTabs, cardEntities;
  Vesko::Entity openingChest = Vesko::Entity::Null;  // until all that came out of it was shown
};
VES_FIELDS(MissionExpeditionPopupComp, questCardPrefab, infoPopupPrefab, compassEntityPrefab, stageTabButtonArray,
           questCardParent, particleTargetRectTransform, infoButton, timerText, aimText)

// A stage's chest. Its ground says whether the stage is shown, or the chest can be opened.
struct StageTabComp {
  Vesko::Ref<Vesko::UI::ButtonMono> stageTabButton;
  Vesko::Ref<Vesko::GameObject> defaultStageGO, activeStageGO, claimStageGO;
  Vesko::Ref<Vesko::GameObject> checkmarkGo;  // it was opened
};
VES_FIELDS(StageTabComp, stageTabButton, defaultStageGO, activeStageGO, claimStageGO, checkmarkGo)

// On a card, beside a QuestCardComp.
struct QuestCardUICompMissionExpedition {
  Vesko::Ref<Vesko::GameObject> compassImageRectTransform;  // leaves for the chest when the quest is claimed
};
VES_FIELDS(QuestCardUICompMissionExpedition, compassImageRectTransform)

class EventButtonSystemMissionExpedition : public Vesko::Ecs::SystemBase {
 public:
  void Update();
};

class MissionExpeditionPopupSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();

  // What the button in the menu opens; Null when there is none.
  static Vesko::Entity Open(Vesko::World&);
  static void MissionExpeditionPopupOpenTab(Vesko::Entity popup, int stageIndex);

 private:
  void updateTabs(Vesko::Entity popup);
  void updateCard(Vesko::Entity card, const MissionExpeditionPopupComp&, bool mayMove);
  void openChest(MissionExpeditionPopupComp&, int stageIndex);
  void flyCompass(Vesko::Entity card, const MissionExpeditionPopupComp&);
};

}  // namespace Game
