/*
 * Edits a line of UTF-8 text for the one field that has the keyboard. A click focuses it, Update
 * feeds it the text typed in the frame, and a touch elsewhere or a newline ends it. Each change is
 * written through show() into the text object, with the caret as a plain character.
 */
#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/ui/Widgets.h"

namespace Vesko {

VES_BEHAVIOURS(InputField)

namespace {

Ref<InputField> focused;  // there is one keyboard

// Bytes after the first of a character look like 10xxxxxx: "é" has two bytes and counts once.
bool beginsCharacter(char c) {
  return (static_cast<unsigned char>(c) & 0xC0) != 0x80;
}

int characterCount(std::string_view utf8) {
  return static_cast<int>(std::count_if(utf8.begin(), utf8.end(), beginsCharacter));
}

}  // namespace

bool InputField::IsFocused() const {
  return focused.Get() == this;
}

void InputField::Activate(bool selectAll) {
  if (!interactable) return;
  // The former field ends first, so its listeners hear about it before this one takes the
  // keyboard.
  if (focused && !IsFocused()) focused->Deactivate();
  focused = this;
  allSelected = selectAll;
  focusedFor = 0;
  Input::SetTextInput(true);
}

// Focus is gone before `ended` is called, so a listener finds the field already unfocused and may
// activate one again.
void InputField::Deactivate() {
  if (!IsFocused()) return;
  focused = {};
  Input::SetTextInput(false);
  show();
  ended(value);
}

void InputField::OnClick(const Pointer&) {
  Activate();
}

void InputField::Update() {
  if (IsFocused()) {
    for (const Touch& touch : Input::Touches()) {
      if (touch.phase != TouchPhase::Began) continue;
      const GameObject* hit = UiEvents::TopHit(touch.position);
      // What was typed in this same frame is then dropped.
      if (!hit || !hit->transform.IsChildOf(transform())) return Deactivate();
    }
    focusedFor += Time::UnscaledDelta();
    type(Input::TypedText());
  }
  show();
}

// Goes through whole characters, so a backspace or the limit never splits one. `changed` is called
// at most once, after the loop, and before `ended`.
void InputField::type(std::string_view typed) {
  const std::string before = value;
  bool done = false;
  for (std::size_t i = 0; i < typed.size() && !done;) {
    std::size_t end = i + 1;
    while (end < typed.size() && !beginsCharacter(typed[end])) ++end;
    const std::string_view character = typed.substr(i, end - i);
    i = end;
    if (character == "\n") {
      done = true;
      continue;
    }
    // While all is selected the first key replaces everything; a backspace then just clears it.
    if (std::exchange(allSelected, false))
      value.clear();
    else if (character == "\b") {
      while (!value.empty() && !beginsCharacter(value.back())) value.pop_back();
      if (!value.empty()) value.pop_back();
    }
    const bool isControl = character.size() == 1 && static_cast<unsigned char>(character[0]) < 0x20;
    if (!isControl && (characterLimit <= 0 || characterCount(value) < characterLimit)) value += character;
  }
  if (value != before) changed(value);
  if (done) Deactivate();
}

void InputField::show() {
  // Shown in the first half of each second since activation, so it is visible at once.
  const bool caret = IsFocused() && std::fmod(focusedFor, 1.f) < 0.5f;
  if (text) {
    text->text = value;
    if (caret) text->text += '|';
  }
  if (placeholder) placeholder->Owner().SetActive(value.empty() && !IsFocused());
}

}  // namespace Vesko
