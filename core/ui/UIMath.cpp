/*
 * Converts points between screen pixels, rectangles and canvas planes; the way from one canvas to
 * another leads over the screen, the space both share.
 */
#include "core/ui/UIMath.h"

#include "engine/GameObject.h"

namespace Vesko::UI::UIMath {

// The element has to lie under a canvas.
const Canvas& RootCanvasOf(const RectTransform& element) {
  return element.Owner().GetInParents<Canvas>()->RootCanvas();
}

Vec3 ScreenToRectWorld(const Canvas& canvas, const RectTransform& parent, Vec2 screenPoint) {
  return parent.ScreenToWorld(screenPoint, canvas.EventCamera()).value_or(Vec3(0));
}

Vec2 ScreenToRectLocal(const Canvas& canvas, const RectTransform& parent, Vec2 screenPoint) {
  return parent.ScreenToLocal(screenPoint, canvas.EventCamera()).value_or(Vec2(0));
}

Vec2 RectWorldToScreen(const Canvas& canvas, Vec3 point) {
  return canvas.WorldToScreen(point);
}

Vec3 RectWorldToRectWorld(const Canvas& from, Vec3 point, const Canvas& to) {
  return ScreenToRectWorld(to, to.rect(), RectWorldToScreen(from, point));
}

Vec2 FullScreenPageSize(const Canvas& canvas) {
  // A display 1920 pixels wide with a scale factor of 2 gives a page 960 units wide.
  return canvas.Display().Size() / canvas.ScaleFactor();
}

}  // namespace Vesko::UI::UIMath
