#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

// The tape race in the popup that starts a level: one can join there, or sees who is how far.
namespace Game {

struct JoinBannerCompMineDash {
  Vesko::Ref<Vesko::GameObject> searchPopupPrefab;
  Vesko::Ref<Vesko::GameObject> unlimitedHeartModel;  // who begins a race gets lives without end
  Vesko::Ref<Vesko::Text> stageText;
  Vesko::Ref<Vesko::UI::ButtonMono> startButton;
};
VES_FIELDS(JoinBannerCompMineDash, searchPopupPrefab, unlimitedHeartModel, stageText, startButton)

struct StageBannerCompMineDash {
  Vesko::Ref<Vesko::GameObject> thisPlayerPrefab, otherPlayerPrefab;
  Vesko::Ref<Vesko::GameObject> competingPlayerContainer;
  bool isFilled = false;
};
VES_FIELDS(StageBannerCompMineDash, thisPlayerPrefab, otherPlayerPrefab, competingPlayerContainer)

struct SearchPopupCompMineDash {};  // lies over all while players are looked for
VES_FIELDS(SearchPopupCompMineDash)

class JoinBannerSystemMineDash : public Vesko::Ecs::SystemBase {
 public:
  void Update();
};

class StageBannerSystemMineDash : public Vesko::Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
