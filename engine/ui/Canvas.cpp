/*
 * Works out which pixels a canvas covers, how many of them make a unit, and which camera sees it,
 * and places the root accordingly. Mode, camera, layer and scaler are read from the outermost
 * canvas, so nested ones follow it. FitToScreen combines these answers into pose, scale and size,
 * and SafeArea then sets its anchors as fractions of the same display.
 */
#include "engine/ui/Canvas.h"

#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/graphics/Camera.h"

namespace Vesko {

VES_BEHAVIOURS(Canvas, CanvasScaler, CanvasRaycaster, CanvasGroup, Clip, SafeArea)

namespace {

constexpr std::string_view kSortingLayers[] = {"Default", "UI", "Tutorial", "SDK"};

ActiveList<Canvas> active;

}  // namespace

int SortingLayerIndex(std::string_view name) {
  const auto found = std::find(std::begin(kSortingLayers), std::end(kSortingLayers), name);
  return found == std::end(kSortingLayers) ? 0 : static_cast<int>(found - std::begin(kSortingLayers));
}

ActiveList<Canvas>& Canvas::Active() {
  return active;
}
void Canvas::OnEnable() {
  active.Add(*this);
}
void Canvas::OnDisable() {
  active.Remove(*this);
}

Canvas& Canvas::RootCanvas() const {
  Canvas* root = const_cast<Canvas*>(this);
  // The walk goes on to the top instead of stopping at the first canvas, so the outermost wins,
  // enabled or not.
  for (const Transform* at = transform().Parent(); at; at = at->Parent())
    if (at->rect && at->rect->parts.canvas) root = at->rect->parts.canvas;
  return *root;
}

bool Canvas::IsRoot() const {
  return &RootCanvas() == this;
}

Camera* Canvas::EventCamera() const {
  const Canvas& root = RootCanvas();
  if (root.mode == CanvasMode::Overlay) return nullptr;
  // Only a canvas in the world falls back to the main camera. Camera mode without a camera returns
  // null, which the callers treat as an overlay.
  return root.mode == CanvasMode::World && !root.camera ? Camera::Main() : root.camera.Get();
}

Rect Canvas::Display() const {
  const Vec2 screen = Screen::Size();
  const bool isOfTheGame = RootCanvas().sortingLayer != "SDK";  // there lie the banner itself, ads and stores
  // On a screen 1920 high with 150 covered, the display reaches from 150 to 1920.
  return {{0, isOfTheGame ? std::min(Screen::Covered(), screen.y) : 0}, screen};
}

float Canvas::ScaleFactor() const {
  const Canvas& root = RootCanvas();
  if (root.mode == CanvasMode::World) return 1;
  const auto* scaler = root.Owner().Get<CanvasScaler>();
  return scaler && scaler->Enabled() ? scaler->ScaleFor(Display().Size()) : 1;
}

float CanvasScaler::ScaleFor(Vec2 displaySize) const {
  // The lower bound of 1 keeps a reference size of 0 from dividing by zero.
  const Vec2 ratio = displaySize / glm::max(referenceSize, Vec2(1));
  switch (screenMatch) {
    case ScreenMatch::WidthOrHeight: {
      // Blends the logarithms, so that doubling and halving cancel out: ratios of 4 and 1 at a
      // match of 0.5 give 2, where a plain average would give 2.5.
      const Vec2 power = glm::log2(ratio);
      return std::exp2(Lerp(power.x, power.y, match));
    }
    case ScreenMatch::Expand:
      // A display of 1080x2400 against 1080x1920 has the ratios 1 and 1.25. The smaller one leaves
      // room for 1080x2400 units.
      return std::min(ratio.x, ratio.y);
    case ScreenMatch::Shrink:
      return std::max(ratio.x, ratio.y);
  }
  return 0;
}

Vec2 Canvas::WorldToScreen(Vec3 point) const {
  const Camera* seenBy = EventCamera();
  return seenBy ? Vec2(seenBy->WorldToScreen(point)) : Vec2(point);
}

void Canvas::FitToScreen() {
  if (mode == CanvasMode::World || !IsRoot()) return;
  const Rect display = Display();
  const float scale = ScaleFactor();
  if (scale <= 0) return;  // a window without an area
  RectTransform& box = rect();
  Transform& place = transform();
  box.SetPivot(Vec2(0.5f));
  Vec3 position(display.Center(), 0);
  Quat rotation = kNoRotation;
  float unit = scale;
  if (const Camera* seenBy = EventCamera()) {
    const Transform& eye = seenBy->transform();
    // World units for each pixel at that distance. The camera's view spans the whole screen, so
    // the divisor is the upper edge of the display, not its height.
    const float pixel = seenBy->HeightAt(planeDistance) / display.max.y;
    // Half the covered height lifts the centre: with 150 pixels covered, the display's middle is
    // 75 above the screen's.
    position = eye.Position() + eye.Forward() * planeDistance + eye.Up() * (display.min.y * 0.5f * pixel);
    rotation = eye.Rotation();
    unit *= pixel;
  }
  // A write moves everything below it, even one that changes nothing.
  if (place.Position() != position || place.Rotation() != rotation) place.SetPose(position, rotation);
  if (place.LocalScale() != Vec3(unit)) place.SetLocalScale(Vec3(unit));
  // In canvas units: 2160 pixels at a scale of 2 are 1080.
  box.SetSize(display.Size() / scale);
}

void SafeArea::Fit() {
  const Screen::Area safe = Screen::SafeArea();
  const Rect display = Owner().GetInParents<Canvas>()->Display();
  const Vec2 size = display.Size();
  if (size.x <= 0 || size.y <= 0) return;
  RectTransform& rect = RectOf(Owner());
  // The lower corner is taken from whichever reaches further in, so a covered strip and a notch
  // beneath it are not added up. With a display from 150 to 1920, a safe area starting at 100
  // gives the anchor 0.
  rect.SetAnchors((glm::max(safe.min, display.min) - display.min) / size, (safe.max - display.min) / size);
  rect.SetSizeDelta(Vec2(0));
  rect.SetAnchoredPosition(Vec2(0));
}

}  // namespace Vesko
