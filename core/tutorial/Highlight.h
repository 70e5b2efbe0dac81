#pragma once
#include <span>
#include <string_view>

#include "core/GameObjectPool.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Tint.h"

// The screen goes dark but for one place: tutorials spawn the canvas, cut a highlight into its tint, lift the button
// that is to be pressed above it, and let the hand point there.
namespace Vesko::Tutorial {

struct HighlightPosSize {
  Vec2 posScreen{0};
  Vec2 sizeDelta{0};  // canvas units
};

// One lit place: a hole in the tint, and a border round it.
struct Highlight {
  Ref<RectTransform> maskRect, borderRect;
  Ref<Canvas> canvas;

  void SetPosScreen(Vec2 screenPoint) const;
  void SetSize(Vec2 size) const;
  void SetPosSize(const HighlightPosSize&) const;
  // What frames a box, or points, of the scene: symmetric round the centre, as far as the farthest point. Without a
  // camera it is the main one.
  HighlightPosSize WorldToScreenPosSize(Vec3 center, Vec3 size, bool makeSquare, const Camera* = nullptr) const;
  HighlightPosSize WorldToScreenPosSizeWithCorner(Vec3 center, std::span<const Vec3> points, bool makeSquare,
                                                  const Camera* = nullptr) const;
};

struct HighlightUIComp {
  Ref<Canvas> canvas;
  Ref<Tint> tint;  // hidden at first
  Ref<GameObject> maskContainer, borderContainer;
  Ref<GameObject> mask, border;  // templates of a highlight's two pieces
  GameObjectPool maskPool, borderPool;

  static void Bind(HighlightUIComp&, GameObjectEntity&);
  void ShowTint(bool show) const;
  Highlight NewHighlight();
  void ReleaseHighlight(const Highlight&);
};
VES_FIELDS(HighlightUIComp, canvas, tint, maskContainer, borderContainer, mask, border)

Entity SpawnTutorialCanvas(World&);
void DestroyTutorialCanvas(World&);

// These act on the tutorial canvas of the world, and do nothing without one.
namespace TutorialHighlight {
HighlightUIComp* Host(World&);
void ShowTint(World&, bool show);
void SetTintColor(World&, Color);
void SetBlockInput(World&, bool);  // touches beside lifted elements are swallowed
Highlight New(World&);
void Release(World&, const Highlight&);
void ChangeSortingOrder(World&, std::string_view sortingLayer, int sortingOrder);
}  // namespace TutorialHighlight

// Draws an element, and takes its touches, above its neighbours.
void ChangeUIElementSortingOrder(GameObject&, std::string_view sortingLayer, int sortingOrder);
void ResetUIElementSortingOrder(GameObject&);

}  // namespace Vesko::Tutorial
