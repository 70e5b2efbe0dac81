#pragma once
#include <string>
#include <string_view>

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

// The root of a user interface, or a part of one that is lifted over its neighbours (`overrideSorting`).
class Canvas : public BehaviourOf<Canvas> {
 public:
  CanvasMode mode = CanvasMode::Overlay;  // of the root; the ones below follow it
  Ref<Camera> camera;                     // without one a Camera canvas acts as an overlay
  float planeDistance = 100;
  std::string sortingLayer = "Default";
  int sortingOrder = 0;
  bool overrideSorting = false;  // for a canvas within another: off, it stays between its neighbours

  bool IsRoot() const { return &RootCanvas() == this; }
  Canvas& RootCanvas() const;
  Camera* EventCamera() const;  // for screen points; none for an overlay
  float ScaleFactor() const;    // pixels for each canvas unit
  Vec2 DisplaySize() const;     // pixels

  void OnAdded() override;
  void OnEnable() override;
  void OnDisable() override;
  // Fits a root's rectangle and transform to the screen or camera; done every frame, and when it awakes.
  void FitToScreen();
};
VES_BEHAVIOUR(Canvas, mode, camera, planeDistance, sortingLayer, sortingOrder, overrideSorting)

// Position in the order of layers; unknown names count as "Default".
int SortingLayerIndex(std::string_view name);

enum class ScreenMatch {
  WidthOrHeight,  // between the two by `match`: 0 width, 1 height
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
VES_BEHAVIOUR(CanvasScaler, referenceSize, screenMatch, match)

// Beside a canvas: what it shows can be touched while this is enabled. A lifted canvas needs its own.
class CanvasRaycaster : public BehaviourOf<CanvasRaycaster> {};
VES_BEHAVIOUR(CanvasRaycaster)

// Acts on its object and everything below.
class CanvasGroup : public BehaviourOf<CanvasGroup> {
 public:
  float alpha = 1;
  bool interactable = true;  // false: buttons and the like below take no input, but still stop it
};
VES_BEHAVIOUR(CanvasGroup, alpha, interactable)

// Fits its rectangle into the part of the screen without notches and rounded corners.
class SafeArea : public BehaviourOf<SafeArea> {
 public:
  void OnAdded() override;
  void Awake() override { Fit(); }
  void Fit();  // done in every layout
};
VES_BEHAVIOUR(SafeArea)

}  // namespace Vesko
