#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Events.h"
#include "engine/ui/Text.h"

namespace Vesko {

// What can be pressed. `interactable` also asks the groups above.
class Selectable : public BehaviourOf<Selectable>, public PressHandler {
 public:
  bool interactable = true;
  bool IsInteractable() const;

  void OnAdded() override;
  void OnPress(const Pointer&) override;
  void OnRelease(const Pointer&) override;
  void LateUpdate() override;  // the felt sinks and comes up again
  void OnDisable() override;

 private:
  float pressProgress = 0;
  bool held = false;
};
VES_BEHAVIOUR(Selectable, interactable)

class Button : public BehaviourOf<Button, Selectable> {
 public:
  Signal<> clicked;

  void OnClick(const Pointer&) override;
};
VES_BEHAVIOUR_FROM(Button, Selectable)

// A switch. Shows `on` or `off` among its objects and slides its knob to that side.
class Toggle : public BehaviourOf<Toggle, Selectable> {
 public:
  bool isOn = false;
  Ref<GameObject> on, off;
  Ref<RectTransform> knob;
  Signal<bool> changed;

  void SetOn(bool, bool tell = true);
  void Awake() override;
  void LateUpdate() override;
  void OnClick(const Pointer&) override;

 private:
  float knobAt = 0;
};
VES_BEHAVIOUR_FROM(Toggle, Selectable, isOn, on, off, knob)

// A bar or a regulator: `fill` covers that part of its parent, `handle` stands at its end and makes it draggable.
class Slider : public BehaviourOf<Slider, Selectable>, public DragHandler {
 public:
  float value = 0;  // 0..1; may simply be set, the next layout shows it
  Ref<RectTransform> fill, handle;
  Signal<float> changed;  // by the player

  void Show();
  void OnPress(const Pointer&) override;
  void OnDrag(const Pointer&) override;

 private:
  void follow(const Pointer&);
};
VES_BEHAVIOUR_FROM(Slider, Selectable, value, fill, handle)

// One line that the player writes.
class InputField : public BehaviourOf<InputField, Selectable> {
 public:
  std::string value;       // UTF-8
  int characterLimit = 0;  // 0: none
  Ref<Text> text, placeholder;
  Signal<const std::string&> changed, ended;  // ended: with Enter, or by losing the focus

  void SetValue(std::string, bool tell = true);
  void Activate();  // selects it and opens the keyboard
  void Deactivate();
  bool IsFocused() const { return focused; }

  void Awake() override;
  void Update() override;
  void OnClick(const Pointer&) override;
  void OnDisable() override;

 private:
  bool focused = false;
  float caretTime = 0;
};
VES_BEHAVIOUR_FROM(InputField, Selectable, value, characterLimit, text, placeholder)

}  // namespace Vesko
