#pragma once
#include <vector>

#include "core/ui/UIState.h"
#include "engine/ui/Widgets.h"

namespace Vesko::UI {

// Its entity gets a ClickedComp for every click on one of the buttons. Taking the component off mutes them.
struct ButtonComp {
  std::vector<Ref<Button>> buttons;              // none: the one on its own object
  std::vector<Entity> additionalEventReceivers;  // who is told as well
  static void Bind(ButtonComp&, GameObjectEntity&);
};
VES_FIELDS(ButtonComp, buttons, additionalEventReceivers)

struct ToggleButtonComp {
  bool isOn = false;
  std::vector<Ref<Button>> buttons;
  static void Bind(ToggleButtonComp&, GameObjectEntity&);
};
VES_FIELDS(ToggleButtonComp, isOn, buttons)

struct PageButtonComp {
  int pageIdx = 0;
};
VES_FIELDS(PageButtonComp, pageIdx)

struct SpawnerButtonComp {
  Ref<GameObject> entityPrefab;  // each click makes one
};
VES_FIELDS(SpawnerButtonComp, entityPrefab)

// A button for code that has no entity at hand: `clicked` is true during the frame of the click.
class ButtonMono : public BehaviourOf<ButtonMono> {
 public:
  static constexpr int kLateUpdateOrder = 1000;  // after everybody has seen it

  std::vector<Ref<Button>> buttons;  // none: the one on its own object
  bool clicked = false;

  void AddButton(Button&);
  void SetInputActive(bool);
  void SetGameObjectActive(bool);

  void Awake() override;
  void OnDisable() override { clicked = false; }  // nobody would reset it, and each frame would be one of a click
  void LateUpdate() override { clicked = false; }
};
VES_FIELDS(ButtonMono, buttons)

// On a popup that only tells something: a tap beside its buttons counts for one of them, if that can be tapped.
class TapAnywhere : public BehaviourOf<TapAnywhere>, public PressHandler {
 public:
  Ref<Button> button;

  void OnClick(const Pointer&) override;
};
VES_FIELDS(TapAnywhere, button)

}  // namespace Vesko::UI
