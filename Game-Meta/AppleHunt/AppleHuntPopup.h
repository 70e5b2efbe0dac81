#pragma once
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/AppleHunt/StreakAreas.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/ScrollView.h"

namespace Game {

// The leaderboard, and the bar that apples fill.
struct AppleHuntPopupComp {
  Vesko::Ref<Vesko::GameObject> activeState, finishState;  // while the hunt is on, and once it is over
  Vesko::Ref<StreakAreas> streakAreas;
  Vesko::Ref<Vesko::Slider> giftProgressSlider;
  Vesko::Ref<Vesko::Text> giftProgressText, timerText, finishStateRankText;
  Vesko::Ref<Vesko::GameObject> giftContainer, finishStateGiftContainer;
  Vesko::Ref<Vesko::UI::ButtonMono> infoButton, giftTreeButton;
  Vesko::Ref<Vesko::ScrollView> playersScrollRect;
  float oldScrollViewValue = 1;
};
VES_FIELDS(AppleHuntPopupComp, activeState, finishState, streakAreas, giftProgressSlider, giftProgressText, timerText,
           finishStateRankText, giftContainer, finishStateGiftContainer, infoButton, giftTreeButton, playersScrollRect)

struct AppleHuntInfoPopupComp {
  Vesko::Ref<Vesko::Text> streakText;  // has an {x} for what a win may count at the most
};
VES_FIELDS(AppleHuntInfoPopupComp, streakText)

struct GiftTreePopupAppleHuntComp {
  Vesko::Ref<Vesko::ScrollView> scrollRect;
};
VES_FIELDS(GiftTreePopupAppleHuntComp, scrollRect)

struct GiftStepUICompAppleHunt {
  Vesko::Ref<Vesko::GameObject> claimedStateGo, lockGo, checkGo, grandPrizeGo, grandBgGo, claimedGiftStepNoGo;
  Vesko::Ref<Vesko::Text> giftStepNoText;
  Vesko::Ref<Vesko::GameObject> giftContainer;
  // The line that joins the steps.
  Vesko::Ref<Vesko::GameObject> bottomBgSliderGo, topBgSliderGo, bottomFillSliderGo, topFillSliderGo;
};
VES_FIELDS(GiftStepUICompAppleHunt, claimedStateGo, lockGo, checkGo, grandPrizeGo, grandBgGo, claimedGiftStepNoGo,
           giftStepNoText, giftContainer, bottomBgSliderGo, topBgSliderGo, bottomFillSliderGo, topFillSliderGo)

class AppleHuntPopupSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();

  // Pays the gifts that were reached since the last time. Over when the popup and the news of these gifts are gone.
  static Vesko::Routine ShowLeaderboard(Vesko::World&);
  static Vesko::Entity ShowInfo(Vesko::World&);
  static Vesko::Entity ShowGiftTree(Vesko::World&);
};

}  // namespace Game
