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

// A finger is in the list from the frame in which it began to the one in which it ended or was canceled.
const std::vector<Touch>& Touches();
Vec2 PointerPosition();  // of the mouse also without a button down
void SetMultiTouch(bool allowed);

// The same way in for the real ones, scripts and replays; takes effect in the next frame.
void Inject(Touch);
void ReleaseAll();  // a lost focus lifts every finger: canceled, so that it presses nothing

// What was typed since the last frame, in UTF-8; '\b' erases, '\n' ends. Comes only while text input is on, which also
// opens a phone's keyboard.
std::string_view TypedText();
void SetTextInput(bool on);
void InjectText(std::string_view);  // arrives in the next frame

float WheelTurn();        // of the mouse in this frame: steps away from the user
bool SecondaryPressed();  // its right button, in this frame

bool BackPressed();  // this frame: Escape, or the phone's back key

// Only the platform calls these.
void MovePointer(Vec2);
void PressBack();
void TurnWheel(float);
void PressSecondary();
bool WantsText();
void BeginFrame();  // turns what came in since the last frame into this frame's touches

}  // namespace Input

// What the device tells of itself.
namespace Screen {

struct Area {
  Vec2 min{0}, max{0};
  bool operator==(const Area&) const = default;
};

Vec2i Size();         // pixels
float DotsPerInch();  // 0 when the device does not know
Area SafeArea();      // without notches and rounded corners

// Only the platform calls this, and tests that need another screen. Without a safe area all of it is safe.
void Set(Vec2i size, float dotsPerInch = 0, Area safeArea = {});

// Pixels along the bottom that something from outside hides, such as a banner. The game's canvases end above it.
float Covered();
void Cover(float pixels);

}  // namespace Screen

}  // namespace Vesko
