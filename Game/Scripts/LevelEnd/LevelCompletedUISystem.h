#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

int CoinsForWin(bool isAdWatched);  // all in all, with what a prize multiplies

// The screen of a won level.
struct LevelCompletedUIComp {
  Ref<Text> rewardText, bonusRewardText;
  Ref<Text> oldRewardText, oldBonusRewardText;  // crossed out while a prize multiplies them
  Ref<UI::ButtonMono> continueButton, continueWithAdButton;
};
VES_FIELDS(LevelCompletedUIComp, rewardText, bonusRewardText, oldRewardText, oldBonusRewardText, continueButton,
           continueWithAdButton)

class LevelCompletedUISystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();
  static void LoadNextScene();

  int promisedWithAd = 0;  // since the win: a prize that multiplies coins may end before the ad

 private:
  static void leave(Entity screen);
  void watchAdForBonus(Entity screen);
};

}  // namespace Game
