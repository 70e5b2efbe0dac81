#pragma once
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ParticleSystem.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"

namespace Game {

using namespace Vesko;

// How far the track is shown to be open, while it catches up with what was opened since the last look.
struct StepAnimationSeasonPass {
  float progress = 1;  // open steps, and the part of the way to the next one

  struct Step {
    bool locked = false;
    float topBarFillAmount = 0, bottomBarFillAmount = 0;  // the way from the step before, and on to the next one
  };
  Step Of(int step) const;  // from 1
};

struct SeasonPassPopupComp {
  Ref<GameObject> infoPopupPrefab, buySeasonPassPopupPrefab, tutorialMessagePrefab;
  Ref<ScrollView> scrollRect;
  Ref<UI::ButtonMono> infoButton, buySeasonPassButton;
  Ref<Text> nextLevelNoText, progressText, timeLeftText;
  Ref<Slider> progressSlider;
  Ref<GameObject> star, bonusChestProgressTarget;  // what the bar leads to: the next step, then the purse
  Ref<GameObject> tutorialProgressBar, tutorialProgressBarMessage;
  float stepAnimationStartDelay = 0.5f;
  StepAnimationSeasonPass stepAnimation;
  std::vector<Entity> steps;
  int month = 0;  // of the season that it shows
};
VES_FIELDS(SeasonPassPopupComp, infoPopupPrefab, buySeasonPassPopupPrefab, tutorialMessagePrefab, scrollRect,
           infoButton, buySeasonPassButton, nextLevelNoText, progressText, timeLeftText, progressSlider, star,
           bonusChestProgressTarget, tutorialProgressBar, tutorialProgressBarMessage, stepAnimationStartDelay)

struct GiftStepUICompSeasonPass {
  Ref<GameObject> levelNoBackground, starGO;  // behind the number once the step is open; in place of the first number
  Ref<Text> levelNoText;
  Ref<Animator> levelTextAnimator;
  Ref<ParticleSystem> stars;  // when it opens
  Ref<Image> topProgressBar, bottomProgressBar;
  Ref<GameObject> topProgressBarGameObject, bottomProgressBarGameObject;
  Ref<GameObject> tutorialMessageSpawn, freeGift, premiumGift;
  int level = 0;
};
VES_FIELDS(GiftStepUICompSeasonPass, levelNoBackground, starGO, levelNoText, levelTextAnimator, stars, topProgressBar,
           bottomProgressBar, topProgressBarGameObject, bottomProgressBarGameObject, tutorialMessageSpawn, freeGift,
           premiumGift)

// One of the two gifts of a step.
struct GiftPlaceCompSeasonPass {
  StepGiftType type{};
  Ref<GameObject> rewardParent, claimedTint, claimedTick, lock;
  Ref<UI::ButtonMono> claimButton;
  int level = 0;
  Ref<UI::ButtonMono> infoButton;  // of a gift that tells what is in it
};
VES_FIELDS(GiftPlaceCompSeasonPass, type, rewardParent, claimedTint, claimedTick, lock, claimButton)

struct BonusBankCompSeasonPass {
  Ref<Text> goldAmountText, description;
  Ref<GameObject> lock, bar;
  // "{coin}" and "{keys}" are what a level of the purse holds and takes.
  std::string description_SeasonPassActive_StagesCompleted, description_SeasonPassInactive_StagesCompleted,
      description_SeasonPassActive_StagesUncompleted, description_SeasonPassInactive_StagesUncompleted;
};
VES_FIELDS(BonusBankCompSeasonPass, goldAmountText, description, lock, bar,
           description_SeasonPassActive_StagesCompleted, description_SeasonPassInactive_StagesCompleted,
           description_SeasonPassActive_StagesUncompleted, description_SeasonPassInactive_StagesUncompleted)

struct BuyPopupCompSeasonPass {
  Ref<Text> timeText, giftsText, livesText;  // "{0} gifts"
  Ref<GameObject> defaultBuyGroup, webStoreBuyGroup;
};
VES_FIELDS(BuyPopupCompSeasonPass, timeText, giftsText, livesText, defaultBuyGroup, webStoreBuyGroup)

class SeasonPassPopupSystem : public Ecs::SystemBase {
 public:
  void Update();

  static Entity Open(World&);

 private:
  void updatePopup(Entity);
  void offerPass(const SeasonPassPopupComp&);
  void updateStep(const GiftStepUICompSeasonPass&, const SeasonPassPopupComp&);
  void updateGift(GiftPlaceCompSeasonPass&, bool isOpen, bool mayUnlock);
  void claim(GiftPlaceCompSeasonPass&);
  void updateBank(const BonusBankCompSeasonPass&);
  void welcomeBuyers();
};

// The pass is the player's for the rest of the season. One that comes after the season's end is for the next.
void ActivateSeasonPass(World&, std::string_view source);

}  // namespace Game
