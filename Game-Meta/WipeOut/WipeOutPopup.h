#pragma once
#include <vector>

#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

struct WipeOutSession;

// An island of the pond.
struct StepModelCompWipeOut {
  Ref<GameObject> withPrizeModel, withoutPrizeModel, signModel, extraCoinModel;
  Ref<GameObject> sampleProfilePositionParent;  // holds the places to stand on, the player's as the last one
  Ref<GameObject> dropToWaterPositions;         // holds the places to fall to
  Ref<Text> stepPrizeText;
  Ref<Animator> animator, prizeSignAnimator;

  const std::vector<Transform*>& Places() const { return sampleProfilePositionParent->transform.Children(); }
};
VES_FIELDS(StepModelCompWipeOut, withPrizeModel, withoutPrizeModel, signModel, extraCoinModel,
           sampleProfilePositionParent, dropToWaterPositions, stepPrizeText, animator, prizeSignAnimator)

// What paying for the way in makes of each prize.
struct CoinMultiplierCompWipeOut {
  Ref<Text> text;
  static void Bind(CoinMultiplierCompWipeOut&, GameObjectEntity&);
};
VES_FIELDS(CoinMultiplierCompWipeOut, text)

struct ProfileCompWipeOut {
  Ref<Image> profileImage;
  Ref<GameObject> waterSplashEffect;
};
VES_FIELDS(ProfileCompWipeOut, profileImage, waterSplashEffect)

// Others first, the player last, as many as there are places.
std::vector<Entity> SpawnWipeOutProfiles(World&, const WipeOutSession&, Transform& parent,
                                         const std::vector<Transform*>& places, int count);

// Where the players of a session are now, and how they got there.
struct WipeOutPopupComp {
  Ref<GameObject> lastCheckpointReachedPopupPrefab, checkpointReachedPopup, infoPopupPrefab;
  Ref<GameObject> timeLeft, losePanel, timesUpPanel, defaultPanel, extraCoinPanel, tapToContinueText, profileParent;
  std::vector<Ref<Text>> competingPlayersTexts, currentStepTexts;
  Ref<Text> timeLeftText;
  Ref<UI::ButtonMono> infoButton;
  std::vector<Ref<GameObject>> wipeOutStepModelEntities;  // the shore, then the islands

  std::vector<Entity> profileEntities;  // others first, the player last

  const StepModelCompWipeOut& Island(int step) const;
  void ShowCounters(int players, int step) const;
};
VES_FIELDS(WipeOutPopupComp, lastCheckpointReachedPopupPrefab, checkpointReachedPopup, infoPopupPrefab, timeLeft,
           losePanel, timesUpPanel, defaultPanel, extraCoinPanel, tapToContinueText, profileParent,
           competingPlayersTexts, currentStepTexts, timeLeftText, infoButton, wipeOutStepModelEntities)

struct CheckpointReachedPopupCompWipeOut {
  Ref<Text> earningPrizeText, sharingText;
};
VES_FIELDS(CheckpointReachedPopupCompWipeOut, earningPrizeText, sharingText)

// The rules.
struct InfoPopupCompWipePopup {
  Ref<Image> playerIcon;
  std::vector<Ref<Image>> otherIconArray;
  Ref<Text> descriptionText;
};
VES_FIELDS(InfoPopupCompWipePopup, playerIcon, otherIconArray, descriptionText)

class WipeOutPopupSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  // Shows what the session has to tell, and pays what was won.
  static Entity SpawnWipeOutPopup(World&);
};

namespace WipeOutAnimations {
struct Hop {
  int from = 0, to = 0;           // steps
  int before = 0, remaining = 0;  // players, the player too
};
Routine NewSession(Entity popup);
Routine Win(Entity popup, Hop hop, int share);
Routine Fail(Entity popup, Hop hop);
}  // namespace WipeOutAnimations

}  // namespace Game
