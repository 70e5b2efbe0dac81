#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"

// What the main menu shows of the album: the season's box, the way in, and the wins on the way to the next free pack.
namespace Game {

using namespace Vesko;

struct CollectionPopupButtonComp {
  Ref<GameObject> notificationGo;
  Ref<UI::ButtonMono> buttonMono;
  Ref<Animator> buttonAnimator;
  Ref<GameObject> bottomBarEmptySlot;  // in its place until the player knows of the album
};
VES_FIELDS(CollectionPopupButtonComp, notificationGo, buttonMono, buttonAnimator, bottomBarEmptySlot)

struct CommonPackSliderCompCollection {
  Ref<Slider> commonPackSlider;
  Ref<Text> commonPackSliderText;
  Ref<GameObject> commonPackIconGo;
  Ref<UI::ButtonMono> infoButton;
  Ref<Animator> sliderAnimator;
};
VES_FIELDS(CommonPackSliderCompCollection, commonPackSlider, commonPackSliderText, commonPackIconGo, infoButton,
           sliderAnimator)

// The value of a bar on its way to where it belongs: the farther, the faster.
float FollowBar(float shown, float target);

class MainMenuSystemCollection : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForSeason();

 private:
  void updateAlbumButton();
  void updateFreePack();
  Routine startSeason();
  Routine showAlbum();
  Routine endSeason();
  Routine giveFreePack();
  int lastCollectedPieceKeyCount = -1;
};

}  // namespace Game
