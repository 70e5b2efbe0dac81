/*
 * Flattens the trees below all root canvases into one list, sorted from the lowest to the topmost,
 * which serves both drawing and hit tests. The walk hands a DrawnGraphic down by value: each
 * object changes its copy of layer, clip, alpha and touchability, and its children start from
 * that. Entries are copies of this state at the moment they are added, so the order of steps
 * within an object decides what applies to itself and what only to those below.
 */
#include "engine/ui/DrawOrder.h"

#include <tuple>

#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/ParticleSystem.h"

namespace Vesko {

bool DrawnGraphic::Catches(Vec2 screenPoint) const {
  if (!touchable || !graphic || !graphic->touchTarget || !clip.Contains(screenPoint)) return false;
  const Vec3 scale = graphic->transform().WorldScale();
  if (scale.x == 0 || scale.y == 0) return false;  // every point of the screen would lie on its pivot
  const auto local = graphic->rect().ScreenToLocal(screenPoint, root->EventCamera());
  return local && graphic->CatchesPoint(*local);
}

namespace {

// Pixels that the rectangle covers; of a turned one the box around it.
Rect onScreen(const RectTransform& rect, const Canvas& root) {
  // Starts inside out, so that the first corner sets both ends.
  Rect box{Vec2(1e9f), Vec2(-1e9f)};
  for (const Vec3& corner : rect.WorldCorners()) {
    const Vec2 point = root.WorldToScreen(corner);
    box.min = glm::min(box.min, point);
    box.max = glm::max(box.max, point);
  }
  return box;
}

}  // namespace

bool DrawnGraphic::MayBeSeen() const {
  // An effect has no rectangle to test, so it counts as visible.
  if (!graphic) return true;
  const Rect box = onScreen(graphic->rect(), *root);
  // The margin grows with the element: one of 100x40 pixels gets 300 at the sides and 240 above
  // and below.
  const Vec2 margin = box.Size() + 200.f;  // for shadows, and texts that are longer than their rectangle
  return glm::all(glm::lessThan(box.min - margin, clip.max)) && glm::all(glm::greaterThan(box.max + margin, clip.min));
}

namespace DrawOrder {

namespace {

void addParticles(const ParticleSystem& particles, DrawnGraphic above, std::vector<DrawnGraphic>& list) {
  if (!particles.drawn || particles.Live().empty()) return;
  above.graphic = nullptr;
  above.particles = &particles;
  above.index = static_cast<int>(list.size());
  // An effect stays with its canvas unless it names a layer or an order of its own; an order of 0
  // means none.
  if (!particles.sortingLayer.empty()) above.layer = SortingLayerIndex(particles.sortingLayer);
  if (particles.sortingOrder != 0) above.order = particles.sortingOrder;
  list.push_back(above);
}

void collect(const Transform& at, DrawnGraphic above, std::vector<DrawnGraphic>& list) {
  if (const RectTransform* rect = at.rect) {
    const RectTransform::Parts& parts = rect->parts;
    if (const Canvas* canvas = parts.canvas; canvas && canvas->Enabled()) {
      // A nested canvas without overrideSorting keeps the layer, order and clip it was handed.
      if (canvas->overrideSorting || canvas == above.root) {
        above.layer = SortingLayerIndex(canvas->sortingLayer);
        above.order = canvas->sortingOrder;
        above.clip = {Vec2(0), Vec2(Screen::Size())};  // it has left the list that it belongs to
      }
      const auto* raycaster = at.gameObject.Get<CanvasRaycaster>();
      // Decided anew at every enabled canvas: a nested one without a raycaster cannot be touched,
      // even within one that can.
      above.touchable = raycaster && raycaster->Enabled();
    }
    if (parts.group && parts.group->Enabled()) above.alpha *= parts.group->alpha;

    for (Graphic* one = parts.firstGraphic; one; one = one->Next()) {
      if (!one->Enabled()) continue;
      above.graphic = one;
      above.index = static_cast<int>(list.size());
      list.push_back(above);
      // Comes after the entry is added, so what it changes in the state reaches later graphics and
      // the objects below, but not this one.
      one->Carry(above);
    }

    if (parts.clip && parts.clip->Enabled()) {
      const Rect window = onScreen(*rect, *above.root);
      // Clips only ever shrink on the way down: 0 to 1080 met by a window from 200 to 1200 leaves
      // 200 to 1080. Set after the object's own graphics, it cuts its particles and children but
      // not them.
      above.clip = {glm::max(above.clip.min, window.min), glm::min(above.clip.max, window.max)};
    }
  }
  if (const auto* particles = at.gameObject.Get<ParticleSystem>()) addParticles(*particles, above, list);
  for (const Transform* child : at.Children())
    if (child->gameObject.ActiveSelf()) collect(*child, above, list);
}

}  // namespace

const std::vector<DrawnGraphic>& Collect() {
  static std::vector<DrawnGraphic> list;
  list.clear();
  Canvas::Active().ForEach([&](Canvas& canvas) {
    // Nested canvases are active too, but the walk from their root already reaches them; starting
    // here as well would list them twice.
    if (!canvas.IsRoot()) return;
    DrawnGraphic start;
    start.root = &canvas;
    start.isOnScreen = canvas.mode != CanvasMode::World;
    start.clip = {Vec2(0), Vec2(Screen::Size())};
    collect(canvas.transform(), start, list);
  });
  const auto below = [](const DrawnGraphic& a, const DrawnGraphic& b) {
    // The index is the place in the walk and differs for every entry, so there are no ties and an
    // unstable sort is enough. Layer 1 with order 0 lies above layer 0 with order 50.
    return std::tie(a.layer, a.order, a.isOnScreen, a.index) < std::tie(b.layer, b.order, b.isOnScreen, b.index);
  };
  if (!std::is_sorted(list.begin(), list.end(), below)) std::sort(list.begin(), list.end(), below);
  return list;
}

}  // namespace DrawOrder

}  // namespace Vesko
