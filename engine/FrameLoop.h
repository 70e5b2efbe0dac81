#pragma once
#include <functional>

namespace Vesko {

// The order of a frame is a contract:
//   1 events of the system, and results from outside (Post)   6 animators, particles
//   2 physics steps, none to several                          7 late updates by order
//   3 UI: hover, press, click, drag                           8 objects asked to go are destroyed
//   4 updates by order                                        9 layout, drawing, immediate GUI
//   5 routines hosted by behaviours                             changed preferences are written
class FrameLoop {
 public:
  static void Step();                  // one whole frame
  static void Step(float seconds);     // one that takes this long, whatever the clock says
  static void Quit(int exitCode = 0);  // after this frame
  static bool IsQuitting();
  static int ExitCode();
  static void Reset();  // after Quit another game may begin in this process, as tests do
};

// Callable from any thread: runs in step 1 of the next frame. Everything from outside takes this way in.
void Post(std::function<void()>);

// Parts of the engine hang themselves into the frame here, so that the loop need not know them.
enum class Phase { Events, Physics, Ui, Updates, Routines, Animation, LateUpdates, Destruction, Layout, Drawing, End };
// In the order in which they were added. Those of Physics are called for each fixed step.
void AtPhase(Phase, void (*call)());

// The game gains or loses the player's attention; without it no frame follows. Told in step 1 of a whole frame.
void AtFocusChange(void (*call)(bool gained));
void TellFocus(bool gained);  // only the platform calls this

}  // namespace Vesko
