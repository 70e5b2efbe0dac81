/*
 * Holds the parts of the race popup, its climber rows and the win and rules popups, and the system
 * that runs them. Open creates the popup and its rows and starts show, which follows the stage to
 * its end, while Update runs beside it for the clock, the buttons and the blinking. The fields
 * listed in VES_FIELDS come with the prefabs; the rest is filled in code.
 */
#pragma once
#include "core/Timer.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Game {

// The race: each participant climbs a tape of his own.
struct StagePopupCompMineDash {
  Vesko::Ref<Vesko::GameObject> stageWinPopupPrefab, stageFailPopupPrefab, stageTimeOutPopupPrefab;
  Vesko::Ref<Vesko::GameObject> infoPopupPrefab;
  Vesko::Ref<Vesko::GameObject> thisPlayerPrefab, otherPlayerPrefab;
  Vesko::Ref<Vesko::GameObject> competingPlayerContainer, confetti;
  Vesko::Ref<Vesko::Text> timeText, stageText, levelText, prizeText;
  Vesko::Ref<Vesko::Image> backgroundImage;
  Vesko::Ref<Vesko::UI::ButtonMono> infoButton;
  // Not in VES_FIELDS, as Open sets both. Rival rows stand in the order of otherPlayerDataList,
  // and removing or sorting them would make the wrong figure climb or fall.
  Vesko::Entity thisPlayerEntity;
  std::vector<Vesko::Entity> otherPlayerEntities;
};
VES_FIELDS(StagePopupCompMineDash, stageWinPopupPrefab, stageFailPopupPrefab, stageTimeOutPopupPrefab, infoPopupPrefab,
           thisPlayerPrefab, otherPlayerPrefab, competingPlayerContainer, confetti, timeText, stageText, levelText,
           prizeText, backgroundImage, infoButton)

struct PlayerStagePopupCompMineDash {
  Vesko::Ref<Vesko::RectTransform> tovriTransform, tovriWalkPathRect;  // who climbs, and his way from below
  Vesko::Ref<Vesko::Text> progressText, userNameText;
  Vesko::Ref<Vesko::Animator> tovriAnimator;
  // Set by Bind to a random start and restarted for each blink.
  Vesko::Timer tovriBlinkTimer;

  // From 0 at the bottom to 1 at the top.
  void Place(float part) const;  // of the way
  static void Bind(PlayerStagePopupCompMineDash&, Vesko::GameObjectEntity&);
};
VES_FIELDS(PlayerStagePopupCompMineDash, tovriTransform, tovriWalkPathRect, progressText, userNameText, tovriAnimator)

struct StageWinPopupCompMineDash {
  Vesko::Ref<Vesko::Text> priceText;
};
VES_FIELDS(StageWinPopupCompMineDash, priceText)

struct InfoPopupCompMineDash {
  Vesko::Ref<Vesko::Image> playerAvatar;
  std::vector<Vesko::Ref<Vesko::Image>> otherPlayerAvatars;
  static void Bind(InfoPopupCompMineDash&, Vesko::GameObjectEntity&);
};
VES_FIELDS(InfoPopupCompMineDash, playerAvatar, otherPlayerAvatars)

class StagePopupSystemMineDash : public Vesko::Ecs::SystemBase {
 public:
  void Update();

  static Vesko::Entity Open(Vesko::World&);  // Null when there is no button that knows its look
  static void ShowRules(Vesko::World&);

 private:
  static Vesko::Routine show(Vesko::Entity popup);
};

}  // namespace Game
