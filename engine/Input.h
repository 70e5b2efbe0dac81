#pragma once
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace Vesko {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int id = 0;
  Vec2 position{0};  // pixels from the bottom left
  TouchPhase phase = TouchPhase::Began;
};

// The fingers of this frame. On the desktop the mouse is finger 0 while its left button is down.
namespace Input {

const std::vector<Touch>& Touches();
Vec2 PointerPosition();  // of the mouse also without a button down
void SetMultiTouch(bool allowed);

// The same way in for the real ones, scripts and replays; takes effect in the next frame.
void Inject(Touch);
void ReleaseAll();  // a lost focus lifts every finger

// What was typed since the last frame, in UTF-8; '\b' erases, '\n' ends. Comes only while text input is on, which also
// opens a phone's keyboard.
std::string_view TypedText();
void SetTextInput(bool on);
void InjectText(std::string_view);  // arrives in the next frame

bool BackPressed();  // this frame: Escape, or the phone's back key

}  // namespace Input

// What the device tells of itself.
namespace Screen {

Vec2i Size();        // pixels
float DotsPerInch();
struct Area { Vec2 min{0}, max{0}; };
Area SafeArea();     // without notches and rounded corners

}  // namespace Screen

}  // namespace Vesko
