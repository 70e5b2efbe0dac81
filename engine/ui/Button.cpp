/*
 * Turns pointer events into the pressed look, sounds and clicks of buttons, and builds the toggle
 * and the bar of the slider on the same widgets. The press and release handlers only set a flag;
 * LateUpdate reads it and moves the face, in unscaled time, so that a paused game still animates.
 */
#include <algorithm>
#include <utility>

#include "engine/Audio.h"
#include "engine/Curve.h"
#include "engine/GameObject.h"
#include "engine/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Widgets.h"

namespace Vesko {

VES_BEHAVIOURS(Button, Toggle, Slider)

namespace {

constexpr float kSinkSeconds = 0.06f, kRiseSeconds = 0.16f;

// A single enabled group that is not interactable blocks the input, however far up it is; groups
// nearer to the button cannot lift that.
bool groupsAllowInput(const Transform& from) {
  for (const Transform* at = &from; at; at = at->Parent())
    if (const CanvasGroup* group = at->rect ? at->rect->parts.group : nullptr)
      if (group->Enabled() && !group->interactable) return false;
  return true;
}

}  // namespace

bool Button::IsInteractable() const {
  return interactable && Enabled() && groupsAllowInput(transform());
}

void Button::Awake() {
  if (!face) face = Owner().GetInChildren<Panel>(Inactive::Include);
}

void Button::OnPress(const Pointer&) {
  held = IsInteractable();
  if (held) Audio::PlayOnce("button_press");
}

void Button::OnRelease(const Pointer&) {
  // Only a press that was accepted is heard again on release.
  if (std::exchange(held, false)) Audio::PlayOnce("button_release");
}

void Button::OnClick(const Pointer&) {
  if (IsInteractable()) Click();
}

void Button::LateUpdate() {
  const float seconds = Time::UnscaledDelta();
  if (held) {
    sunk = std::min(1.f, sunk + seconds / kSinkSeconds);
    sinceRelease = 0;
  } else if (sunk > 0) {
    // While rising, sunk keeps the depth reached at the release, so a short tap rises from where
    // it got to. At 0.16 seconds it becomes 0, the face is written one last time, and later frames
    // return early.
    sinceRelease += seconds;
    if (sinceRelease >= kRiseSeconds) sunk = 0;
  } else {
    return;
  }
  if (face) face->pressed = held ? sunk : sunk * (1 - Easing::BackOut(sinceRelease / kRiseSeconds));
}

void Button::OnDisable() {
  held = false;
  sunk = 0;
  if (face) face->pressed = 0;
}

void Toggle::Awake() {
  Button::Awake();
  // Set before the first show, so that the knob starts at its side instead of sliding there.
  knobAt = isOn ? 1.f : 0.f;
  show(0);
}

void Toggle::Click() {
  // Flipped first, so that whatever the click sets off finds the new state.
  isOn = !isOn;
  Button::Click();
  changed(isOn);
}

void Toggle::LateUpdate() {
  Button::LateUpdate();
  show(Time::UnscaledDelta());
}

void Toggle::show(float seconds) {
  if (on) on->SetActive(isOn);
  if (off) off->SetActive(!isOn);
  // The full way takes 0.12 seconds: a frame of 0.03 moves the knob by a quarter.
  knobAt = MoveTowards(knobAt, isOn ? 1.f : 0.f, seconds / 0.12f);
  if (!knob) return;
  // Its pivot slides along with its anchors, so that it ends flush with either side.
  knob->SetPivot({knobAt, knob->Pivot().y});
  knob->SetAnchors({knobAt, knob->AnchorMin().y}, {knobAt, knob->AnchorMax().y});
}

void Slider::Show() {
  if (!fill) return;
  constexpr float kNothing = 0.001f;  // who follows a value slowly never quite reaches 0
  // Clamping to 1 also keeps the bounds of std::clamp below in order. With a fill 20 high in a
  // room 200 wide, a value of 0.04 is shown as 0.1, while 0.5 stays 0.5.
  float shown = value < kNothing ? 0 : Clamp01(value);
  const Transform* const room = fill->transform().Parent();
  if (shown > 0 && room && room->rect && room->rect->Size().x > 0)  // a little is a dot: two round ends need their room
    shown = std::clamp(fill->Size().y / room->rect->Size().x, shown, 1.0f);
  fill->SetAnchors({0, fill->AnchorMin().y}, {shown, fill->AnchorMax().y});
}

}  // namespace Vesko
