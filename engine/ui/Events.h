#pragma once
#include <optional>

#include "engine/GameObject.h"
#include "engine/Input.h"

namespace Vesko {

// A finger, or the mouse, on the user interface. All points are pixels from the bottom left.
struct Pointer {
  int finger = 0;
  Vec2 position{0}, pressPosition{0};
  Vec2 delta{0};        // since the last event
  Ref<GameObject> hit;  // the topmost object under it
};

// A behaviour that also derives from one of these gets the events of its object and of what lies on it. A press that
// an element doesn't take goes to its nearest ancestor that does.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPress(const Pointer&) {}
  virtual void OnHover(bool /*over*/) {}     // the pressing finger has left it, or come back
  virtual void OnRelease(const Pointer&) {}  // wherever the finger is by then
  virtual void OnClick(const Pointer&) {}    // pressed and released on it, and not dragged away
};
class DragHandler {
 public:
  virtual ~DragHandler() = default;
  virtual void OnDragReady(const Pointer&) {}  // pressed: a drag may follow
  virtual void OnDragBegin(const Pointer&) {}  // the finger has moved further than the threshold
  virtual void OnDrag(const Pointer&) {}
  virtual void OnDragEnd(const Pointer&) {}
};

// Touches become events before the updates of their frame, so that these see every click.
namespace UiEvents {

bool IsOverUi(int finger);             // this finger, down or just lifted, is on something of the user interface
GameObject* TopHit(Vec2 screenPoint);  // what a touch there would meet; nullptr: nothing
void Handle(const Touch&);             // at once, the way of real touches: for replays
// Something has come, or a button means something else: it must be seen first. Only near `place`, if it is given, or if
// a click of this frame has asked for it.
void IgnoreHastyTaps(std::optional<Vec2> place = {});
void Dispatch();  // of the touches of this frame; the frame loop calls it

}  // namespace UiEvents

}  // namespace Vesko
