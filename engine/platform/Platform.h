#pragma once
#include <string>

#include "engine/Files.h"
#include "engine/Math.h"

// The machine below the engine: a window, a surface off screen, or no graphics at all. One at a time.
namespace Vesko::Platform {

enum class Display { Window, Offscreen, None };

struct Settings {
  Display display = Display::Window;  // without a desktop a window becomes a surface off screen
  Vec2i size{540, 960};
  std::string title;
  bool mayShrink = false;  // where the screen is too small for the window
};

// Unless the display is None, an OpenGL ES 3 context is current on this thread until Close. Throws std::runtime_error.
void Open(const Settings&);
void Close();
bool HasGraphics();

// Frames that nobody will see need not be drawn: on a machine without a graphics card that is most of their time.
void SetDrawing(bool);
bool IsDrawing();    // never without graphics
int DeviceNumber();  // another one each time graphics are opened; what was made for an older one is gone. 0: none

void PumpEvents();         // hands what happened since the last call to Input, Screen and the frame loop
void KeepPlayerOut(bool);  // then only closing the window counts: for replays
bool SavePicture(const Files::Path& png);  // of what was drawn since the last Present
void SetVerticalSync(bool);                // on when the window opens
void Present();

// Until the next frame is due. A window without focus has none until it gets it back, as on a phone.
void WaitForFrame();

}  // namespace Vesko::Platform
