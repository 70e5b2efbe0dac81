/*
 * Declares what the menu needs to lead a player into a session: the components that tie popups and
 * the button to their texts and objects, and two systems. WipeOutMainMenuSystem is the one that
 * drives: in its Update it follows the clock, then calls the Update of WipeOutJoinSystem, which
 * therefore finds quota and session up to date.
 */
#pragma once
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// Holds no data. It marks which of the event buttons belongs to this event, so that queries can
// pick it out.
struct EventButtonCompWipeOut {};
VES_FIELDS(EventButtonCompWipeOut)

// The way into a session: free, or for coins and larger prizes.
struct JoinPopupCompWipeOut {
  Ref<UI::ButtonMono> joinButton, joinExtraCoinButton;
  // The popup's two faces: join hides the first and shows the second once a session has begun.
  Ref<GameObject> requestStateGameObject, searchingStateGameObject;
  Ref<GameObject> requestStateTextDefault, requestStateTextExtraCoin, prizes;
  Ref<Text> eventResetTimeLeftText, entranceFeeTextExtraCoin, multiplierTextExtraCoin;
  Ref<Text> bigPrizeTextDefault, bigPrizeTextExtraCoin;

  static void Bind(JoinPopupCompWipeOut&, GameObjectEntity&);
};
VES_FIELDS(JoinPopupCompWipeOut, joinButton, joinExtraCoinButton, requestStateGameObject, searchingStateGameObject,
           requestStateTextDefault, requestStateTextExtraCoin, prizes, eventResetTimeLeftText, entranceFeeTextExtraCoin,
           multiplierTextExtraCoin, bigPrizeTextDefault, bigPrizeTextExtraCoin)

// The others come to the shore.
struct SearchPlayerPopupCompWipeOut {
  Ref<GameObject> tapToContinueTextGo, profileParent, sampleProfilePositionParent;
  Ref<Text> playerCountText, prizeText;
};
VES_FIELDS(SearchPlayerPopupCompWipeOut, tapToContinueTextGo, profileParent, sampleProfilePositionParent,
           playerCountText, prizeText)

// Nobody can join while the quota is so; afterwards the popup becomes the way in.
struct AlreadyPlayedPopupCompWipeOut {
  // Compared with the quota in each Update; as soon as they differ, the popup is replaced.
  WipeOutData::DailyQuotaState quota = WipeOutData::DailyQuotaState::Won;
  Ref<Text> timeLeftText;
};
VES_FIELDS(AlreadyPlayedPopupCompWipeOut, quota, timeLeftText)

class WipeOutJoinSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  // For a paid version the price must have been taken before this is called.
  void join(const JoinPopupCompWipeOut&, WipeOutVersion);
  Routine findPlayers();
};

class WipeOutMainMenuSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Awake();
  void Update();
  void AskForLesson();
  void AskForPopup();
  void AskForReminder();

 private:
  void updateButton();
  Routine showLesson();
  Routine showStep();
  Routine remind();
};

}  // namespace Game
