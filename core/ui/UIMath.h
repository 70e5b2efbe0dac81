#pragma once
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

// Points of the user interface: on the screen in pixels, in a rectangle, or in the world on a canvas's plane.
namespace Vesko::UI::UIMath {

const Canvas& RootCanvasOf(const RectTransform&);                                      // on which an element is seen
Vec3 ScreenToRectWorld(const Canvas&, const RectTransform& parent, Vec2 screenPoint);  // zero when the plane is missed
Vec2 ScreenToRectLocal(const Canvas&, const RectTransform& parent, Vec2 screenPoint);
Vec2 RectWorldToScreen(const Canvas&, Vec3 point);
Vec3 RectWorldToRectWorld(const Canvas& from, Vec3 point, const Canvas& to);
Vec2 FullScreenPageSize(const Canvas&);  // a whole screen in the canvas's units

}  // namespace Vesko::UI::UIMath
