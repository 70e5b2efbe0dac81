#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Vesko {

// Felt that sinks under the finger, and sounds like it. `interactable` says whether it is meant to; the groups above
// have a say too.
class Button : public BehaviourOf<Button>, public PressHandler {
 public:
  bool interactable = true;
  Ref<Panel> face;  // what sinks: without it the first piece of felt on this object or below
  Signal<> clicked;

  bool IsInteractable() const;

  void OnAdded() override { RectOf(Owner()); }
  void Awake() override;
  void LateUpdate() override;
  void OnDisable() override;
  void OnPress(const Pointer&) override;
  void OnHover(bool over) override { held = over && IsInteractable(); }
  void OnRelease(const Pointer&) override;
  void OnClick(const Pointer&) override;

 protected:
  virtual void Click() { clicked(); }

 private:
  bool held = false;
  float sunk = 0, sinceRelease = 0;
};
VES_FIELDS(Button, interactable, face)

// A switch. Shows `on` or `off`, and slides its knob to that end of the knob's parent.
class Toggle : public BehaviourOf<Toggle, Button> {
 public:
  bool isOn = false;  // may simply be set
  Ref<GameObject> on, off;
  Ref<RectTransform> knob;
  Signal<bool> changed;  // by the player

  void Awake() override;
  void LateUpdate() override;

 protected:
  void Click() override;

 private:
  void show(float seconds);
  float knobAt = 0;
};
VES_FIELDS_FROM(Toggle, Button, isOn, on, off, knob)

// A bar that is filled up to `value`, 0..1; it may simply be set.
class Slider : public BehaviourOf<Slider> {
 public:
  float value = 0;
  Ref<RectTransform> fill;  // covers that part of its parent

  void OnAdded() override { RectOf(Owner()); }
  void Awake() override { Show(); }
  void LateUpdate() override { Show(); }
  void Show();
};
VES_FIELDS(Slider, value, fill)

// One line that the player writes.
class InputField : public BehaviourOf<InputField>, public PressHandler {
 public:
  std::string value;       // UTF-8; may simply be set
  int characterLimit = 0;  // 0: none
  bool interactable = true;
  Ref<Text> text, placeholder;
  Signal<const std::string&> changed, ended;  // by the player; ended: with Enter, or by touching something else

  // Takes the typed text, and opens a phone's keyboard. With `selectAll` the first letter replaces what stands there.
  void Activate(bool selectAll = false);
  void Deactivate();
  bool IsFocused() const;

  void OnAdded() override { RectOf(Owner()); }
  void Awake() override { show(); }
  void Update() override;
  void OnDisable() override { Deactivate(); }
  void OnClick(const Pointer&) override;

 private:
  void type(std::string_view);
  void show();
  bool allSelected = false;
  float focusedFor = 0;
};
VES_FIELDS(InputField, value, characterLimit, interactable, text, placeholder)

}  // namespace Vesko
