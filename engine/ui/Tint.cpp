/*
 * Paints a colour over a rectangle and leaves its holes free. Draw gathers the holes in its own
 * space; with none of them, or outside a canvas, it paints the whole rectangle as an image.
 * Otherwise Cover splits the area until a part needs a single hole, and frame paints that part.
 */
#include "engine/ui/Tint.h"

#include "engine/GameObject.h"
#include "engine/graphics/Batch2D.h"
#include "engine/ui/Canvas.h"

namespace Vesko {

VES_BEHAVIOURS(Tint)

namespace {

// One hole is the inside of a frame that is wider than everything around it. Several are cut apart first, along a line
// between them; those that overlap become one.
struct Cutter {
  const Tint& tint;
  const Canvas& canvas;
  Batch2D& batch;

  void Cover(Rect area, std::vector<Rect> holes) const {
    for (int axis : {0, 1})
      for (std::size_t i = 0; i < holes.size(); ++i) {
        // Holes at 100..200 and 300..400 are parted at 200. A cut needs a hole on each side, so
        // every step passes on fewer holes and the recursion ends.
        const float line = holes[i].max[axis];
        const auto isBefore = [&](const Rect& hole) { return hole.max[axis] <= line; };
        const auto behind = std::partition(holes.begin(), holes.end(), isBefore);
        const bool isClean = std::all_of(behind, holes.end(), [&](const Rect& hole) { return hole.min[axis] >= line; });
        if (behind == holes.end() || !isClean) continue;
        Rect before = area, after = area;
        before.max[axis] = after.min[axis] = line;
        Cover(before, {holes.begin(), behind});
        return Cover(after, {behind, holes.end()});
      }
    Rect hole = holes.front();
    for (const Rect& one : holes) hole = {glm::min(hole.min, one.min), glm::max(hole.max, one.max)};
    frame(area, hole);
  }

 private:
  Vec2 toScreen(Vec2 point) const { return canvas.WorldToScreen(tint.transform().TransformPoint(Vec3(point, 0))); }

  void frame(const Rect& area, const Rect& hole) const {
    const float width = area.Size().x + area.Size().y + glm::length(hole.Center() - area.Center()) * 2;
    const Vec2 half = hole.Size() * 0.5f;
    // The hole's radius is at most half its shorter side, and the width is added for the outer
    // edge: a hole of 200 by 60 gets 30 inside, not 48.
    RoundedRect frame{hole.min - width, hole.max + width, std::min({tint.holeRadius, half.x, half.y}) + width,
                      tint.color,       tint.color,       width};
    // The frame is far larger than its part. Without the clip neighbouring frames would overlap,
    // and a translucent colour would show twice.
    batch.PushClip(toScreen(area.min), toScreen(area.max));
    batch.Draw(frame);
    batch.PopClip();
  }
};

}  // namespace

void Tint::Draw(Batch2D& batch, Color ink) {
  std::vector<Rect> open;
  if (holes)
    for (const Transform* child : holes->transform().Children()) {
      if (!child->rect || !child->gameObject.ActiveSelf()) continue;
      const auto corners = child->rect->WorldCorners();
      open.push_back(
          {Vec2(transform().InverseTransformPoint(corners[0])), Vec2(transform().InverseTransformPoint(corners[2]))});
    }
  const Canvas* canvas = Owner().GetInParents<Canvas>();
  if (open.empty() || !canvas) return Image::Draw(batch, ink);
  Cutter{*this, *canvas, batch}.Cover(rect().LocalRect(), open);
}

}  // namespace Vesko
