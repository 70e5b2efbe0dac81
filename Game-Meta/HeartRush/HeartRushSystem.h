#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct HeartRushButtonComp {
  Vesko::Ref<Vesko::GameObject> standingGO;
  Vesko::Ref<Vesko::Text> standingText;
};
VES_FIELDS(HeartRushButtonComp, standingGO, standingText)

// The way in: it looks for players, and the race begins.
struct HeartRushStartEventPopupComp {
  Vesko::Ref<Vesko::UI::ButtonMono> startButton;
  Vesko::Ref<Vesko::GameObject> searchStateGO;
  Vesko::Ref<Vesko::Text> searchPlayerCountText, timeText;
  bool isSearching = false;
};
VES_FIELDS(HeartRushStartEventPopupComp, startButton, searchStateGO, searchPlayerCountText, timeText)

// The leaderboard. The first gets the gift when the race is over.
struct HeartRushPopupComp {
  Vesko::Ref<Vesko::GameObject> entryLayout, loseGO;
  Vesko::Ref<Vesko::UI::ButtonMono> claimButton, infoButton;
  Vesko::Ref<Vesko::Text> timeText, finalStandingText;
  int shownPoints = -1;  // of all racers
};
VES_FIELDS(HeartRushPopupComp, entryLayout, loseGO, claimButton, infoButton, timeText, finalStandingText)

class HeartRushSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();
  void AskForLesson();

 private:
  void updateButtons();
  void updatePopup(Vesko::Entity);
  Vesko::Routine showLesson();
  Vesko::Routine startRace(Vesko::Entity startPopup);
};

}  // namespace Game
