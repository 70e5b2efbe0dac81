#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct EventButtonCompAppleHunt {
  Vesko::Ref<Vesko::GameObject> rankTextGo;
  Vesko::Ref<Vesko::Text> rankText, multiplierText;
  Vesko::Ref<Vesko::Animator> multiplier;  // by how much the next win counts
};
VES_FIELDS(EventButtonCompAppleHunt, rankTextGo, rankText, multiplierText, multiplier)

// On the popups that tell the player his place.
struct CongratsGiftPopupCompAppleHunt {
  Vesko::Ref<Vesko::Text> rankText;  // has an {x} for it
};
VES_FIELDS(CongratsGiftPopupCompAppleHunt, rankText)

// Lets the rivals of the hunt live on, ends its sessions and begins new ones.
class AppleHuntMainMenuSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForLesson();
  void AskForNews();

 private:
  void updateButton();
  Vesko::Routine showLesson();
  Vesko::Routine endSession();
  Vesko::Routine showRankGift(int rank, std::vector<struct GiftGroup> gifts);
  Vesko::Routine showStreakChange();
};

}  // namespace Game
