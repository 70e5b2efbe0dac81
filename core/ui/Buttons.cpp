/*
 * Turns clicks on widgets into something game code can poll: components put on an entity, or a
 * flag on a behaviour that lasts until its late update. Binding or waking first fills an empty
 * list with the object's own button, then adds one listener to the buttons in it. A tap catcher
 * passes its click on to another button.
 */
#include "core/ui/Buttons.h"

namespace Vesko::UI {

VES_COMPONENTS(ButtonComp, ToggleButtonComp, PageButtonComp, SpawnerButtonComp)
VES_BEHAVIOURS(ButtonMono, TapAnywhere)

namespace {

// Without a list it is the button beside it.
void takeOwnButton(std::vector<Ref<Button>>& buttons, const GameObject& object) {
  if (buttons.empty())
    if (auto* own = object.Get<Button>()) buttons.push_back(own);
}

}  // namespace

void ButtonComp::Bind(ButtonComp& comp, GameObjectEntity& link) {
  takeOwnButton(comp.buttons, link.Owner());
  const auto tellAll = [self = link.entity, others = comp.additionalEventReceivers] {
    if (!self.HasComponent<ButtonComp>()) return;
    self.AddComponent(ClickedComp{self});
    for (const Entity other : others) other.AddComponent(ClickedComp{self});
  };
  for (const Ref<Button>& button : comp.buttons)
    if (button) button->clicked.Add(tellAll);
}

void ToggleButtonComp::Bind(ToggleButtonComp& comp, GameObjectEntity& link) {
  takeOwnButton(comp.buttons, link.Owner());
  const auto flip = [self = link.entity] {
    // The closure holds the entity and looks isOn up at the click, because the component can have
    // been taken off since Bind; GetComponent must not run then.
    if (!self.HasComponent<ToggleButtonComp>()) return;
    bool& isOn = self.GetComponent<ToggleButtonComp>().isOn;
    isOn = !isOn;
    self.AddComponent(ToggleChangedComp());
  };
  for (const Ref<Button>& button : comp.buttons)
    if (button) button->clicked.Add(flip);
}

void ButtonMono::Awake() {
  takeOwnButton(buttons, Owner());
  for (const Ref<Button>& button : buttons)
    if (button) button->clicked.Add([this] { clicked = true; });
}

void ButtonMono::AddButton(Button& button) {
  buttons.push_back(button);
  button.clicked.Add([this] { clicked = true; });
}

void ButtonMono::SetInputActive(bool active) {
  // A click from earlier in this frame is dropped too, so nobody acts on it after the input was
  // switched off.
  if (!active) clicked = false;
  for (const Ref<Button>& button : buttons)
    if (button) button->interactable = active;
}

void ButtonMono::SetGameObjectActive(bool active) {
  Owner().SetActive(active);
  SetInputActive(active);
}

void TapAnywhere::OnClick(const Pointer& pointer) {
  if (button && button->IsActive()) button->OnClick(pointer);
}

}  // namespace Vesko::UI
