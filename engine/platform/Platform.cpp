/*
 * Owns the SDL window with its OpenGL ES context and carries the system's events to the game.
 * PumpEvents turns them into touches, keys and text for Input and tells of a change of focus,
 * Present shows the picture, and WaitForFrame holds the caller back until the next frame is due.
 * The state lies in plain variables without a lock, so the calls belong on the thread that called
 * Open. With Display::None there is no window, and pumping, presenting and waiting return at once.
 */
#include "engine/platform/Platform.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_image.h>

#include <array>
#include <chrono>
#include <memory>
#include <stdexcept>
#include <thread>

#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/platform/Mixer.h"

namespace Vesko::Platform {

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
int openedDevices = 0;
// A finger's place in this list is the number Input knows it by, so it keeps its slot from touch
// to release.
std::array<SDL_FingerID, 10> fingers;  // the system's ids of ours; 0: free
bool takesText = false;
// Kept apart so that PumpEvents tells the game once of a change, and not at all if focus went and
// came back in between.
bool hasFocus = true, toldFocus = true;  // what the system says, and what the game knows
bool closing = false, drawing = true;
bool isUncovered = false;  // not every desktop keeps the picture of a window that lies below others
bool playerIsOut = false;

[[noreturn]] void fail(const char* what) {
  // Read before Close, whose own SDL calls could replace the message.
  const std::string reason = fmt::format("{}: {}", what, SDL_GetError());
  Close();
  throw std::runtime_error(reason);
}

// In the middle of what a desktop's panels leave free, with room for a title; if it must be, smaller in the same shape.
SDL_Rect fitted(SDL_Rect place) {
  constexpr int kTitle = 40;
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) != 0) return place;
  // Twice the title's height, because the window is centred and the strip below it is as high as
  // the one above. In a room of 1280 by 800, a window of 540 by 960 gets the factor 720 / 960 =
  // 0.75: it becomes 405 by 720, with 40 left above.
  const Vec2 size(place.w, place.h), most = Vec2(room.w, room.h - 2 * kTitle) / size;
  const Vec2i fitting = size * std::min({1.0f, most.x, most.y});
  return {room.x + (room.w - fitting.x) / 2, room.y + (room.h - fitting.y) / 2, fitting.x, fitting.y};
}

void readScreen() {
  Vec2i size;
  // In pixels, which on a dense screen can be more than the window's units.
  SDL_GL_GetDrawableSize(window, &size.x, &size.y);
  float dotsPerInch = 0;
  if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dotsPerInch, nullptr, nullptr) != 0) dotsPerInch = 0;
  Screen::Set(size, dotsPerInch);
}

// The system counts window units from the top left, the game pixels from the bottom left.
Vec2 fromMouse(int x, int y) {
  Vec2i units;
  SDL_GetWindowSize(window, &units.x, &units.y);
  const Vec2 size = Screen::Size();
  // With 540 by 960 units and 1080 by 1920 pixels, the point (100, 60) becomes (200, 1800).
  return {static_cast<float>(x) * size.x / static_cast<float>(units.x),
          size.y - static_cast<float>(y) * size.y / static_cast<float>(units.y)};
}

void handleMouse(const SDL_Event& event) {
  const bool button = event.type != SDL_MOUSEMOTION;
  if (event.type == SDL_MOUSEBUTTONDOWN && event.button.button == SDL_BUTTON_RIGHT) Input::PressSecondary();
  // Other buttons end here; a motion goes on, whether or not a button is held.
  if (button && event.button.button != SDL_BUTTON_LEFT) return;
  const Vec2 position = button ? fromMouse(event.button.x, event.button.y) : fromMouse(event.motion.x, event.motion.y);
  Input::MovePointer(position);
  Input::Inject({0, position,
                 !button                             ? TouchPhase::Moved
                 : event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began
                                                     : TouchPhase::Ended});
}

void handleFinger(const SDL_TouchFingerEvent& event) {
  // The system's ids are any numbers; 0 may be one of them.
  const SDL_FingerID systemId = event.fingerId + 1;
  auto finger = std::find(fingers.begin(), fingers.end(), systemId);
  // A new finger takes the first free slot. With ten down, an eleventh finds none, and its moves
  // and release are passed over too.
  if (finger == fingers.end() && event.type == SDL_FINGERDOWN) finger = std::find(fingers.begin(), fingers.end(), 0);
  if (finger == fingers.end()) return;
  *finger = event.type == SDL_FINGERUP ? 0 : systemId;
  const Vec2 size = Screen::Size();
  // SDL gives a finger's position as fractions of the window, counted from the top left.
  Input::Inject({static_cast<int>(finger - fingers.begin()),
                 {event.x * size.x, (1 - event.y) * size.y},
                 event.type == SDL_FINGERDOWN ? TouchPhase::Began
                 : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                              : TouchPhase::Moved});
}

void handleKey(SDL_Keycode key) {
  if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) Input::PressBack();
  // SDL sends no text event for these keys, so they join the text as characters.
  if (key == SDLK_BACKSPACE) Input::InjectText("\b");
  if (key == SDLK_RETURN || key == SDLK_KP_ENTER) Input::InjectText("\n");
}

void handleWindow(Uint8 event) {
  if (event == SDL_WINDOWEVENT_SIZE_CHANGED) readScreen();
  if (event == SDL_WINDOWEVENT_EXPOSED) isUncovered = true;
  if (event == SDL_WINDOWEVENT_FOCUS_GAINED) hasFocus = true;
  if (event == SDL_WINDOWEVENT_FOCUS_LOST) hasFocus = false;
}

void handle(const SDL_Event& event) {
  // Changes of focus are dropped as well, so a replay begun in focus does not pause when another
  // window comes forward.
  if (playerIsOut && event.type != SDL_QUIT) return;
  switch (event.type) {
    case SDL_QUIT:
      closing = true;
      return;
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return handleMouse(event);
    case SDL_MOUSEWHEEL:
      return Input::TurnWheel(event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return handleFinger(event.tfinger);
    case SDL_KEYDOWN:
      return handleKey(event.key.keysym.sym);
    case SDL_TEXTINPUT:
      return Input::InjectText(event.text.text);
    case SDL_WINDOWEVENT:
      return handleWindow(event.window.event);
  }
}

}  // namespace

void Open(const Settings& settings) {
  Close();
  // Without a display this size stays, as there is no window to read one from.
  Screen::Set(settings.size);
  if (settings.display == Display::None) return;

  // The driver is chosen when the video starts, so this hint comes before it; likewise the OpenGL
  // attributes below come before the window is made.
  if (settings.display == Display::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is reported once
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("no display");
  if (settings.display == Display::Window && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    Log::Warning("No display: the game runs where nobody sees it");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.size.x, settings.size.y};
  if (settings.mayShrink) place = fitted(place);
  window = SDL_CreateWindow(settings.title.c_str(), place.x, place.y, place.w, place.h,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window) fail("no window");
  context = SDL_GL_CreateContext(window);
  if (!context) fail("no OpenGL ES 3");
  // Close does not reset it, so a reopened context gets a new number.
  ++openedDevices;
  SDL_GL_SetSwapInterval(1);
  readScreen();
  // Both alike, so that PumpEvents has nothing to tell until focus changes.
  hasFocus = toldFocus = true;
  closing = false;
  SDL_StopTextInput();  // on a desktop it starts switched on
  takesText = false;
}

void Close() {
  // The context goes before its window. Each step copes with nothing being there, since Open calls
  // this first and fail may call it half way.
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  context = nullptr;
  window = nullptr;
  fingers.fill(0);
  SDL_QuitSubSystem(SDL_WasInit(SDL_INIT_VIDEO));
}

bool HasGraphics() {
  return context;
}
void SetDrawing(bool on) {
  drawing = on;
}
bool IsDrawing() {
  return context && drawing;
}

int DeviceNumber() {
  return context ? openedDevices : 0;
}

void KeepPlayerOut(bool out) {
  playerIsOut = out;
}

void PumpEvents() {
  if (!window) return;
  if (takesText != Input::WantsText()) {
    takesText = !takesText;
    takesText ? SDL_StartTextInput() : SDL_StopTextInput();
  }
  SDL_Event event;
  while (SDL_PollEvent(&event)) handle(event);

  // This frame still runs to its end, so what behaviours store now is written.
  if (toldFocus != hasFocus) {
    toldFocus = hasFocus;
    // A release may not be reported here once another window has the focus, so whatever is held is
    // let go now.
    if (!hasFocus) Input::ReleaseAll();
    Mixer::PauseDevice(!hasFocus);
    TellFocus(hasFocus);
  }
  if (closing) FrameLoop::Quit();
}

void SetVerticalSync(bool on) {
  if (context) SDL_GL_SetSwapInterval(on);
}

void Present() {
  if (window) SDL_GL_SwapWindow(window);
}

void WaitForFrame() {
  if (!window) return;
  // Reset first, so that one exposure lets one frame through and the next call waits again.
  isUncovered = false;
  SDL_Event event;
  while (!hasFocus && !closing && !isUncovered && SDL_WaitEvent(&event)) handle(event);
  if (!hasFocus) Time::ForceNextDelta(0);  // it is drawn again, and nothing goes on

  // Waiting for the screen has taken most of the time already, unless it is faster than the game, or there is none.
  using Clock = std::chrono::steady_clock;
  // At 60 frames a second the step below is 980000 / 60 = 16333 microseconds instead of 16667. A
  // frame that comes late moves the due time to now, so lost time is not made up by a rush of
  // short frames. The target rate must not be 0, as it divides.
  static Clock::time_point due = Clock::now();
  // A little early: on a screen of 60.1 Hz bits of waiting would add up until a frame misses its turn.
  due = std::max(due + std::chrono::microseconds(980'000 / Time::TargetFrameRate()), Clock::now());
  std::this_thread::sleep_until(due - std::chrono::milliseconds(1));
}

bool SavePicture(const Files::Path& png) {
  const Vec2i size = Screen::Size();
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture(
      SDL_CreateRGBSurfaceWithFormat(0, size.x, size.y, 24, SDL_PIXELFORMAT_RGB24), SDL_FreeSurface);
  std::vector<std::uint8_t> pixels(static_cast<std::size_t>(size.x) * static_cast<std::size_t>(size.y) * 4);
  // The window's own framebuffer, which stays bound afterwards.
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (int y = 0; y < size.y; ++y) {
    // OpenGL hands over the bottom row first, while a picture starts at the top: of 60 rows, row
    // 59 goes to row 0.
    const std::uint8_t* from = &pixels[static_cast<std::size_t>(size.y - 1 - y) * static_cast<std::size_t>(size.x) * 4];
    // Rows of the surface may be padded, so the pitch counts and not three times the width.
    auto* to = static_cast<std::uint8_t*>(picture->pixels) + y * picture->pitch;
    for (int x = 0; x < size.x; ++x, from += 4, to += 3) std::copy_n(from, 3, to);
  }
  if (IMG_SavePNG(picture.get(), png.c_str()) == 0) return true;
  Log::Error("{}: cannot be written: {}", png.string(), IMG_GetError());
  return false;
}

}  // namespace Vesko::Platform
