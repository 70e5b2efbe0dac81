#pragma once
#include <vector>

#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// The way into the next level. It has one look for each difficulty.
struct PlayButtonComp {
  Ref<GameObject> playButtonNormal, playButtonMedium, playButtonHard, playButtonVeryHard;
  Ref<GameObject> playButtonVeryHardWithRarePack, playButtonVeryHardDefault;  // of the last one
  Ref<GameObject> playWithBoosterPopupPrefab;
  std::vector<Ref<Text>> levelNoTexts;
  Ref<Animator> animator;
  Ref<UI::ButtonMono> buttonMono;
};
VES_FIELDS(PlayButtonComp, playButtonNormal, playButtonMedium, playButtonHard, playButtonVeryHard,
           playButtonVeryHardWithRarePack, playButtonVeryHardDefault, playWithBoosterPopupPrefab, levelNoTexts,
           animator, buttonMono)

// The hole that the next level's number peeps out of.
struct MainMenuHoleComp {
  Ref<Animator> animator;
  Ref<Text> levelNoText;
};
VES_FIELDS(MainMenuHoleComp, animator, levelNoText)

class MainMenuUISystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
