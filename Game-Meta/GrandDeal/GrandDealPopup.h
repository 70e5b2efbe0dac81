#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct EventButtonCompGrandDeal {
  Vesko::Ref<Vesko::GameObject> grandDealPopupPrefab, unclaimedGiftPopupPrefab, sessionEndedPopupPrefab;
};
VES_FIELDS(EventButtonCompGrandDeal, grandDealPopupPrefab, unclaimedGiftPopupPrefab, sessionEndedPopupPrefab)

struct GrandDealPopupComp {
  Vesko::Ref<Vesko::GameObject> cardPrefab, infoPopupPrefab, iAPButtonEntityPrefab, buyInfoEntityPrefab;
  Vesko::Ref<Vesko::GameObject> beforeBought, afterBought;
  Vesko::Ref<Vesko::GameObject> iAPParent, buyInfoParent;
  Vesko::Ref<Vesko::UI::ButtonMono> infoButton;
  Vesko::Ref<Vesko::Text> timerText, coinText, discountText;
  Vesko::Ref<Vesko::ScrollView> scrollRect;
  std::vector<Vesko::Entity> cardEntities;  // one for each step
};
VES_FIELDS(GrandDealPopupComp, cardPrefab, infoPopupPrefab, iAPButtonEntityPrefab, buyInfoEntityPrefab, beforeBought,
           afterBought, iAPParent, buyInfoParent, infoButton, timerText, coinText, discountText, scrollRect)

// On a card, beside a QuestCardComp.
struct QuestCardUICompGrandDeal {
  Vesko::Ref<Vesko::Text> cardCoinText;
  Vesko::Ref<Vesko::UI::ButtonMono> lockInfoButton;  // says why the coins can't be claimed yet
};
VES_FIELDS(QuestCardUICompGrandDeal, cardCoinText, lockInfoButton)

struct GrandDealCardBuyInfoComp {};  // the words that it says
VES_FIELDS(GrandDealCardBuyInfoComp)

class EventButtonSystemGrandDeal : public Vesko::Ecs::SystemBase {
 public:
  void Update();
};

class GrandDealPopupSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();

  // What the button in the menu opens; Null when there is none.
  static Vesko::Entity Open(Vesko::World&);

 private:
  void unlock(Vesko::Entity popup);
  void updateCard(const GrandDealPopupComp&, std::size_t step, bool mayMove);
  void explainLock(const GrandDealPopupComp&, Vesko::Entity card);
};

}  // namespace Game
