#pragma once
#include <string>
#include <string_view>

#include "engine/ActiveList.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

// Screens are authored for 1080x1920 units.
inline constexpr Vec2 kReferenceSize{1080, 1920};

enum class CanvasMode {
  Overlay,  // on the screen: a world point is a pixel, counted from the bottom left
  Camera,   // on a plane that fills the camera's view at `planeDistance`
  World     // wherever the object stands
};
VES_ENUM(CanvasMode, Overlay, Camera, World)

// The root of a user interface, or a part of one that is lifted over its neighbours (`overrideSorting`). What it shows
// can be touched only with an enabled CanvasRaycaster beside it.
class Canvas : public RectPart<Canvas, &RectTransform::Parts::canvas> {
 public:
  CanvasMode mode = CanvasMode::Overlay;  // of a root; what lies below follows it
  Ref<Camera> camera;                     // without one, Camera mode acts as Overlay
  float planeDistance = 100;
  std::string sortingLayer = "Default";
  int sortingOrder = 0;
  bool overrideSorting = false;  // for a canvas within another: off, it stays between its neighbours

  bool IsRoot() const;
  Canvas& RootCanvas() const;
  Camera* EventCamera() const;  // for screen points; none for an overlay
  float ScaleFactor() const;    // pixels for each canvas unit
  Rect Display() const;         // pixels: the screen, but for what Screen::Cover hides
  Vec2 WorldToScreen(Vec3) const;

  // Gives a root the size and place of its display, or of that part of the camera's view; every layout does it.
  void FitToScreen();

  static ActiveList<Canvas>& Active();

  void Awake() override { FitToScreen(); }
  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(Canvas, mode, camera, planeDistance, sortingLayer, sortingOrder, overrideSorting)

// Its place in the order of layers: Default, UI, Tutorial, SDK. Other names count as the first.
int SortingLayerIndex(std::string_view name);

enum class ScreenMatch {
  WidthOrHeight,  // between the two by `match`: 0 the width, 1 the height
  Expand,         // the canvas is never smaller than the reference
  Shrink          // never larger
};
VES_ENUM(ScreenMatch, WidthOrHeight, Expand, Shrink)

// Beside a root canvas: makes its units those of the authored size, whatever the screen.
class CanvasScaler : public BehaviourOf<CanvasScaler> {
 public:
  Vec2 referenceSize = kReferenceSize;
  ScreenMatch screenMatch = ScreenMatch::Expand;
  float match = 0;

  float ScaleFor(Vec2 displaySize) const;
};
VES_FIELDS(CanvasScaler, referenceSize, screenMatch, match)

class CanvasRaycaster : public BehaviourOf<CanvasRaycaster> {
 public:
  void OnAdded() override { RectOf(Owner()); }
};
VES_FIELDS(CanvasRaycaster)

// Acts on its object and everything below.
class CanvasGroup : public RectPart<CanvasGroup, &RectTransform::Parts::group> {
 public:
  float alpha = 1;
  bool interactable = true;  // false: buttons and the like below take no input, but still stop it
};
VES_FIELDS(CanvasGroup, alpha, interactable)

// Below it nothing is drawn or touched outside its rectangle.
class Clip : public RectPart<Clip, &RectTransform::Parts::clip> {};
VES_FIELDS(Clip)

// Keeps its rectangle within the part of the screen without notches and rounded corners. Its parent fills the canvas.
class SafeArea : public BehaviourOf<SafeArea> {
 public:
  void Awake() override { Fit(); }
  void LateUpdate() override { Fit(); }
  void Fit();
};
VES_FIELDS(SafeArea)

}  // namespace Vesko
