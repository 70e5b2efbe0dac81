/*
 * Lights places on a darkened tutorial canvas. Bind makes two pools from the mask and border
 * templates; NewHighlight takes a piece from each and ReleaseHighlight gives them back. In
 * between, a box of the scene goes through WorldToScreenPosSize, and the result goes to
 * SetPosSize, which moves and sizes both pieces alike. The functions in TutorialHighlight look the
 * component up anew at each call, so they keep no pointer to a canvas that may be gone. Single
 * elements are lifted by giving them a sorted canvas of their own.
 */
#include "core/tutorial/Highlight.h"

#include <algorithm>
#include <array>

#include "core/ui/UIMath.h"
#include "engine/Log.h"
#include "engine/Templates.h"

namespace Vesko::Tutorial {

VES_COMPONENTS(HighlightUIComp)

void Highlight::SetPosScreen(Vec2 screenPoint) const {
  if (!canvas) return;
  for (const Ref<RectTransform>& one : {maskRect, borderRect})
    if (one) one->transform().SetPosition(UI::UIMath::ScreenToRectWorld(*canvas, canvas->rect(), screenPoint));
}

void Highlight::SetSize(Vec2 size) const {
  for (const Ref<RectTransform>& one : {maskRect, borderRect})
    if (one) one->SetSizeDelta(size);
}

void Highlight::SetPosSize(const HighlightPosSize& place) const {
  SetPosScreen(place.posScreen);
  SetSize(place.sizeDelta);
}

HighlightPosSize Highlight::WorldToScreenPosSize(Vec3 center, Vec3 size, bool makeSquare, const Camera* camera) const {
  std::array<Vec3, 8> corners;
  // The three lowest bits of i choose the side on each axis: 5 is binary 101, which gives (1, 0,
  // 1) - 0.5 = (0.5, -0.5, 0.5) times the size.
  for (std::size_t i = 0; i < 8; ++i) corners[i] = center + size * (Vec3(i & 1, i >> 1 & 1, i >> 2 & 1) - 0.5f);
  return WorldToScreenPosSizeWithCorner(center, corners, makeSquare, camera);
}

HighlightPosSize Highlight::WorldToScreenPosSizeWithCorner(Vec3 center, std::span<const Vec3> points, bool makeSquare,
                                                           const Camera* camera) const {
  if (!camera) camera = Camera::Main();
  // Without a camera or canvas the result is a zero position with zero size.
  if (!camera || !canvas) return {};
  const Vec2 middle(camera->WorldToScreen(center));
  Vec2 reach(0);
  // The farthest distance is kept for each axis apart. With the middle at (100, 100), points at
  // (130, 90) and (80, 150) give a reach of (30, 50).
  for (const Vec3 point : points) reach = glm::max(reach, glm::abs(Vec2(camera->WorldToScreen(point)) - middle));
  // Twice the reach spans both sides, and the scale factor turns pixels into canvas units: (30,
  // 50) at a factor of 2 gives (30, 50) again. The position stays in screen pixels, as
  // SetPosScreen wants it.
  const Vec2 size = reach * 2.0f / canvas->ScaleFactor();
  return {middle, makeSquare ? Vec2(std::max(size.x, size.y)) : size};
}

void HighlightUIComp::Bind(HighlightUIComp& comp, GameObjectEntity&) {
  if (comp.mask) comp.maskPool = GameObjectPool(*comp.mask, 2);
  if (comp.border) comp.borderPool = GameObjectPool(*comp.border, 2);
  comp.ShowTint(false);
}

void HighlightUIComp::ShowTint(bool show) const {
  if (tint) tint->Owner().SetActive(show);
}

Highlight HighlightUIComp::NewHighlight() {
  // A piece without a container is left null, and the setters and ReleaseHighlight pass over it,
  // so a canvas may have masks without borders.
  const auto take = [](GameObjectPool& pool, const Ref<GameObject>& container) -> RectTransform* {
    if (!container) return nullptr;
    Transform& piece = pool.GetTransform(Vec3(0), kNoRotation);
    piece.SetParent(&container->transform, false);
    return &RectOf(piece.gameObject);
  };
  return {take(maskPool, maskContainer), take(borderPool, borderContainer), canvas};
}

void HighlightUIComp::ReleaseHighlight(const Highlight& highlight) {
  // Each piece must go back to the pool it came from, so a highlight has to be released on the
  // component that made it.
  if (highlight.maskRect) maskPool.ReleaseGameObject(highlight.maskRect->Owner());
  if (highlight.borderRect) borderPool.ReleaseGameObject(highlight.borderRect->Owner());
}

Entity SpawnTutorialCanvas(World& world) {
  if (const GameObject* prefab = FindTemplate("TutorialCanvas")) return Instantiate(world, *prefab);
  Log::Error("[TutorialUtils] there is no template TutorialCanvas");
  return Entity::Null;
}

void DestroyTutorialCanvas(World& world) {
  // Takes every entity with a HighlightUIComp in this world, however many were spawned.
  world.Q().Include<HighlightUIComp>().DestroyAll();
}

namespace TutorialHighlight {

HighlightUIComp* Host(World& world) {
  HighlightUIComp* host = nullptr;
  world.Q().For([&](HighlightUIComp& one) {
    // With several canvases the first one visited is used and the rest are left alone.
    if (!host) host = &one;
  });
  return host;
}

void ShowTint(World& world, bool show) {
  if (const auto* host = Host(world)) host->ShowTint(show);
}
void SetTintColor(World& world, Color color) {
  if (const auto* host = Host(world); host && host->tint) host->tint->color = color;
}
void SetBlockInput(World& world, bool block) {
  if (const auto* host = Host(world); host && host->tint) host->tint->touchTarget = block;
}
Highlight New(World& world) {
  auto* host = Host(world);
  return host ? host->NewHighlight() : Highlight();
}
void Release(World& world, const Highlight& highlight) {
  if (auto* host = Host(world)) host->ReleaseHighlight(highlight);
}
void ChangeSortingOrder(World& world, std::string_view sortingLayer, int sortingOrder) {
  const auto* host = Host(world);
  if (!host || !host->canvas) return;
  host->canvas->overrideSorting = true;
  host->canvas->sortingLayer = sortingLayer;
  host->canvas->sortingOrder = sortingOrder;
}

}  // namespace TutorialHighlight

void ChangeUIElementSortingOrder(GameObject& element, std::string_view sortingLayer, int sortingOrder) {
  Canvas* canvas = element.Get<Canvas>();
  // A canvas that is already there is used again, so a second call only changes the order.
  if (!canvas) canvas = &element.Add<Canvas>();
  canvas->overrideSorting = true;
  canvas->sortingLayer = sortingLayer;
  canvas->sortingOrder = sortingOrder;
  // The raycaster sits beside the new canvas so that the element is not just drawn higher but also
  // gets its touches there.
  if (!element.Get<CanvasRaycaster>()) element.Add<CanvasRaycaster>();
}

void ResetUIElementSortingOrder(GameObject& element) {
  // Undone in reverse: the raycaster goes before the canvas it works with.
  if (auto* raycaster = element.Get<CanvasRaycaster>()) element.Remove(*raycaster);
  if (auto* canvas = element.Get<Canvas>()) element.Remove(*canvas);
}

}  // namespace Vesko::Tutorial
