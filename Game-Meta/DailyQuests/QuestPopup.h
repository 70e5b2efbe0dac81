#pragma once
#include "Game-Meta/DailyQuests/QuestData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"

namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct EventButtonCompQuest {
  Vesko::Ref<Vesko::GameObject> questPopupPrefab;
};
VES_FIELDS(EventButtonCompQuest, questPopupPrefab)

struct QuestPopupComp {
  Vesko::Ref<Vesko::GameObject> questCardPrefab, infoPopupPrefab;
  Vesko::Ref<Vesko::GameObject> questCardParent;
  Vesko::Ref<Vesko::UI::ButtonMono> infoButton, dailyTabButton, weeklyTabButton;
  Vesko::Ref<Vesko::GameObject> dailyTokenSpawner, weeklyTokenSpawner;  // where claimed tokens come from
  Vesko::Ref<Vesko::Text> timerText;
  QuestCategory currentTab = QuestCategory::Daily;
  std::vector<Vesko::Entity> cardEntities;
  Vesko::Entity openingBox;  // lives until all that was in it has been shown
};
VES_FIELDS(QuestPopupComp, questCardPrefab, infoPopupPrefab, questCardParent, infoButton, dailyTabButton,
           weeklyTabButton, dailyTokenSpawner, weeklyTokenSpawner, timerText)

// The tokens of a set and the gifts they lead to. Both bars are always there, as both may fill; one is seen.
struct GiftBarCompQuest {
  QuestCategory questCategory = QuestCategory::Daily;
  Vesko::Ref<Vesko::RectTransform> tokenUIEntity;  // the token's picture
  Vesko::Ref<Vesko::GameObject> giftBarSliderArray, giftBarGiftBoxEntities;
  std::vector<Vesko::Ref<Vesko::Slider>> sliders;  // one for each gift
  std::vector<Vesko::Entity> boxes;
  int tokenOldDisplayValue = 0;
};
VES_FIELDS(GiftBarCompQuest, questCategory, tokenUIEntity, giftBarSliderArray, giftBarGiftBoxEntities)

struct GiftBoxCompQuest {
  Vesko::Ref<Vesko::Image> icon;
  Vesko::Ref<Vesko::Text> tokenCountText;
  Vesko::Ref<Vesko::GameObject> checkmarkGo;
};
VES_FIELDS(GiftBoxCompQuest, icon, tokenCountText, checkmarkGo)

// On a card, beside a QuestCardComp.
struct QuestCardUICompQuest {
  Vesko::Ref<Vesko::GameObject> dailyTokenUI, weeklyTokenUI;  // what it pays
  Vesko::Ref<Vesko::UI::ButtonMono> changeQuestButtonMono;    // another quest in place of this one, for an ad
};
VES_FIELDS(QuestCardUICompQuest, dailyTokenUI, weeklyTokenUI, changeQuestButtonMono)

class EventButtonSystemQuest : public Vesko::Ecs::SystemBase {
 public:
  void Update();
};

class QuestPopupSystem : public Vesko::Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  // What the button in the menu opens; Null when there is none.
  static Vesko::Entity Open(Vesko::World&, QuestCategory tab);
  static void QuestPopupOpenTab(Vesko::Entity popup, QuestCategory tab);
  // Puts another quest in the place of this one, if it is still there and not done. Its card may be gone by then.
  static void Exchange(Vesko::Entity card, QuestCategory, int oldQuest, const std::string& newOrderID);

 private:
  void setUpBar(GiftBarCompQuest&);
  void updateBar(QuestPopupComp&, GiftBarCompQuest&);
  void updateCard(Vesko::Entity card, const QuestPopupComp&, bool mayMove);
};

}  // namespace Game
