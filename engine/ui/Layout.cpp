/*
 * Gives rectangles their sizes and places, one axis after the other over the whole tree. Measuring
 * collects what each group needs from its children; arranging then shares out the size it really
 * got. A group first records places, compares them with those of the last pass, and moves its
 * children only if something differs or a rebuild is forced. Heights can rely on widths, since
 * these are already set when the vertical measuring begins.
 */
#include "engine/ui/Layout.h"

#include "engine/GameObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace Vesko {

VES_BEHAVIOURS(LayoutElement, LayoutGroup, LineLayout, RowLayout, ColumnLayout, GridLayout, SizeFitter)

namespace {

void widen(LayoutSize& size, LayoutSize other) {
  size.min = std::max(size.min, other.min);
  size.preferred = std::max(size.preferred, other.preferred);
  size.flexible = std::max(size.flexible, other.flexible);
}

}  // namespace

// The graphics and the group compete, and the largest wish wins. An enabled LayoutElement then
// overrules them with each value that isn't negative. Preferred never ends below the minimum: a
// wish of 80 with a minimum of 100 gives 100.
LayoutSize LayoutSizeOf(const RectTransform& rect, int axis) {
  LayoutSize size;
  for (const Graphic* one = rect.parts.firstGraphic; one; one = one->Next())
    if (one->Enabled()) widen(size, one->SizeAlong(axis));
  if (rect.parts.layout && rect.parts.layout->Enabled()) widen(size, rect.parts.layout->SizeAlong(axis));
  if (const LayoutElement* element = rect.parts.element; element && element->Enabled()) {
    if (element->minSize[axis] >= 0) size.min = element->minSize[axis];
    if (element->preferredSize[axis] >= 0) size.preferred = element->preferredSize[axis];
    if (element->flexibleSize[axis] >= 0) size.flexible = element->flexibleSize[axis];
  }
  size.preferred = std::max(size.preferred, size.min);
  return size;
}

// Gathered while widths are measured, and used for both axes of the pass.
void LayoutGroup::collectChildren() {
  children.clear();
  for (const Transform* child : transform().Children()) {
    if (!child->rect || !child->gameObject.ActiveSelf()) continue;
    const LayoutElement* element = child->rect->parts.element;
    if (!element || !element->Enabled() || !element->ignoreLayout) children.push_back(child->rect);
  }
}

// The places are worked out every time, which is cheap, and compared with the last ones: so nobody has to report
// changes, and children that are being animated are left alone.
void LayoutGroup::arrange(int axis) {
  places[axis].clear();
  Arrange(axis);
  const bool changed = places[axis] != lastPlaces[axis];
  if (changed) lastPlaces[axis] = places[axis];
  // `dirty` here means that the horizontal places have already been applied in this pass. If only
  // the vertical ones changed they haven't, so both are applied together.
  if (axis == kVertical && changed && !dirty) place(kHorizontal);
  if (axis == kHorizontal) dirty |= changed;
  if (changed || dirty) place(axis);
}

// Children hang from the left and upper edges, and vertical positions count downwards. With
// position 10, length 100 and a pivot of 0.5 the anchored position is 60 across, or -60 down.
void LayoutGroup::place(int axis) {
  for (const Place& place : lastPlaces[axis]) {
    RectTransform& child = *place.child;
    Vec2 min = child.AnchorMin(), max = child.AnchorMax(), position = child.AnchoredPosition();
    min[axis] = max[axis] = axis == kHorizontal ? 0.f : 1.f;
    child.SetAnchors(min, max);
    child.SetSizeAlong(axis, place.length);
    const float pivot = child.Pivot()[axis];
    position[axis] =
        axis == kHorizontal ? place.position + place.length * pivot : -place.position - place.length * (1 - pivot);
    child.SetAnchoredPosition(position);
  }
}

float LayoutGroup::StartOffset(int axis, float length) const {
  const float spare = rect().Size()[axis] - length - padding.Along(axis);
  return padding.Before(axis) + spare * AlignmentAlong(childAlignment, axis);
}

// Just notes the place; the child moves later, in place().
void LayoutGroup::SetChildAlongAxis(RectTransform& child, int axis, float position, float length) {
  places[axis].push_back({child, position, length});
}

void LayoutGroup::SetChildAlongAxis(RectTransform& child, int axis, float position) {
  SetChildAlongAxis(child, axis, position, child.Size()[axis]);
}

LayoutSize LineLayout::sizeOf(const RectTransform& child, int axis) const {
  const SizeFitter* fitter = child.parts.fitter;
  if (fitter && fitter->Fits(axis)) {  // it takes that size only after this pass has come to it
    const float fitted = LayoutSizeOf(child, axis).preferred;
    return {fitted, fitted, 0};
  }
  // A size that the group doesn't control is the child's present one, with nothing to squeeze or
  // stretch.
  if (controlSize || (stretchAcross && axis != Along())) return LayoutSizeOf(child, axis);
  return {child.Size()[axis], child.Size()[axis], 0};
}

// Adds up along the line and takes the largest across it. Three children of 100 with spacing 10
// and padding 5 on each side prefer 300 + 20 + 10 = 330.
LayoutSize LineLayout::Measure(int axis) {
  LayoutSize total;
  for (const RectTransform* child : LayoutChildren()) {
    const LayoutSize size = sizeOf(*child, axis);
    if (axis == Along()) {
      total.min += size.min;
      total.preferred += size.preferred;
      total.flexible += size.flexible;
    } else {
      widen(total, size);
    }
  }
  // The count is unsigned: without the lower bound of 1, an empty group would wrap round to a huge
  // number of gaps.
  const auto gaps = static_cast<float>(std::max<std::size_t>(LayoutChildren().size(), 1) - 1);
  const float extra = padding.Along(axis) + (axis == Along() ? spacing * gaps : 0);
  total.min += extra;
  total.preferred += extra;
  return total;
}

void LineLayout::Arrange(int axis) {
  const float room = rect().Size()[axis] - padding.Along(axis);
  if (axis != Along()) {
    for (RectTransform* child : LayoutChildren()) {
      // In a room of 200 a child with minimum 50 and preference 120 gets 200 if it fills, else
      // 120. In a room of 80 a controlled one shrinks to 80, an uncontrolled one sticks out.
      const LayoutSize size = sizeOf(*child, axis);
      const bool fills = stretchAcross || size.flexible > 0;
      const float length = fills         ? std::max(room, size.min)
                           : controlSize ? std::clamp(room, size.min, size.preferred)
                                         : size.preferred;
      SetChildAlongAxis(*child, axis, StartOffset(axis, length), length);
    }
    return;
  }
  const LayoutSize total = SizeAlong(axis);
  // With 300 for children that prefer 400 and need 200, the squeeze is 100 / 200 = 0.5: each gives
  // up half of what it has above its minimum, so one of 100 to 200 gets 150.
  const float spare = rect().Size()[axis] - total.preferred;
  // Too little room is taken from what is above the minimum, spare room goes to the flexible ones.
  const float squeeze =
      spare < 0 && total.preferred > total.min ? std::min(-spare / (total.preferred - total.min), 1.f) : 0;
  // 60 to spare over a total flexibility of 3 is 20 for each unit, so a child with 2 grows by 40.
  const float share = spare > 0 && total.flexible > 0 ? spare / total.flexible : 0;
  // The length that the children and gaps really take. Once flexible ones have eaten the spare
  // room, alignment has nothing left to shift.
  const float used =
      total.preferred - padding.Along(axis) - squeeze * (total.preferred - total.min) + share * total.flexible;
  float at = StartOffset(axis, used);
  const auto put = [&](RectTransform& child) {
    const LayoutSize size = sizeOf(child, axis);
    const float length = size.preferred - squeeze * (size.preferred - size.min) + share * size.flexible;
    SetChildAlongAxis(child, axis, at, length);
    at += length + spacing;
  };
  const auto& children = LayoutChildren();
  if (reversed)
    for (auto child = children.rbegin(); child != children.rend(); ++child) put(**child);
  else
    for (RectTransform* child : children) put(*child);
}

// The last column needs no spacing after it, so one is added to the room: 320 wide with cells of
// 100 and spacing 10 gives 330 / 110 = 3. The small extra keeps a rounding error from losing a
// column, and there is at least one.
int GridLayout::columnCount() const {
  if (columns > 0) return columns;
  const float room = rect().Size().x - padding.Along(kHorizontal) + spacing.x;
  return std::max(1, static_cast<int>((room + 0.001f) / std::max(cellSize.x + spacing.x, 1.f)));
}

// Without a fixed number of columns the grid prefers one long row, but can shrink to a single
// column. Its height then follows from the width it was given: 7 cells in 3 columns need 3 rows.
LayoutSize GridLayout::Measure(int axis) {
  const int count = static_cast<int>(LayoutChildren().size());
  const int across = columns > 0 ? std::min(columns, count) : axis == kHorizontal ? count : columnCount();
  const int cells = axis == kHorizontal ? across : (count + columnCount() - 1) / columnCount();
  const auto length = [&](int n) {
    return padding.Along(axis) + static_cast<float>(n) * (cellSize[axis] + spacing[axis]) - (n > 0 ? spacing[axis] : 0);
  };
  const bool canBreak = axis == kHorizontal && columns == 0;
  return {length(canBreak ? std::min(count, 1) : cells), length(cells), 0};
}

void GridLayout::Arrange(int axis) {
  const auto& children = LayoutChildren();
  // No more columns than children, so that a short row is aligned by what it holds. The inner 1
  // avoids dividing by zero in an empty grid.
  const int count = static_cast<int>(children.size()), across = std::min(columnCount(), std::max(count, 1));
  const int cells = axis == kHorizontal ? across : (count + across - 1) / across;
  const float step = cellSize[axis] + spacing[axis];
  const float start = StartOffset(axis, static_cast<float>(cells) * step - spacing[axis]);
  for (int i = 0; i < count; ++i) {
    // Filled row by row: of 3 columns, child 4 goes to column 1 of row 1, counted from 0.
    const int cell = axis == kHorizontal ? i % across : i / across;
    SetChildAlongAxis(*children[static_cast<std::size_t>(i)], axis, start + static_cast<float>(cell) * step,
                      cellSize[axis]);
  }
}

// Widths of the whole tree are settled before heights are measured: a text's height depends on its width. Each axis is
// measured from the leaves up and arranged from the root down.
struct LayoutPass {
  // Applies the places even if they equal the last ones, which also brings back children that
  // something else has moved.
  bool force;

  void Run(RectTransform& root) const {
    for (int axis : {kHorizontal, kVertical}) {
      measure(root, axis);
      arrange(root, axis);
    }
  }

 private:
  static LayoutGroup* groupOf(const RectTransform& rect) {
    LayoutGroup* group = rect.parts.layout;
    return group && group->Enabled() ? group : nullptr;
  }

  template <class Visit>
  static void forEachChild(const RectTransform& rect, const Visit& visit) {
    for (const Transform* child : rect.transform().Children())
      if (child->rect && child->gameObject.ActiveSelf()) visit(*child->rect);
  }

  void measure(RectTransform& rect, int axis) const {
    if (axis == kHorizontal) rect.Refresh();
    // Children come first, since the group's own measure is made of theirs.
    forEachChild(rect, [&](RectTransform& child) { measure(child, axis); });
    if (LayoutGroup* group = groupOf(rect)) {
      if (axis == kHorizontal) group->collectChildren();
      if (force) group->dirty = true;
      group->measured[axis] = group->Measure(axis);
    }
  }

  void arrange(RectTransform& rect, int axis) const {
    // The fitted size must be set before the group shares it out, and both before the children
    // arrange theirs.
    if (const SizeFitter* fitter = rect.parts.fitter; fitter && fitter->Fits(axis))
      rect.SetSizeAlong(axis, LayoutSizeOf(rect, axis).preferred);
    if (LayoutGroup* group = groupOf(rect)) {
      group->arrange(axis);
      // Kept until the vertical half is done, which has to know what the horizontal half did.
      if (axis == kVertical) group->dirty = false;
    }
    forEachChild(rect, [&](RectTransform& child) { arrange(child, axis); });
  }
};

void RebuildLayoutNow(RectTransform& rect) {
  LayoutPass{true}.Run(rect);
}
void UpdateLayout(RectTransform& rect) {
  LayoutPass{false}.Run(rect);
}

void UpdateAllLayouts() {
  Canvas::Active().ForEach([](Canvas& canvas) {
    // Nested canvases are passed over here, as the walk from their root reaches them. The root
    // takes its size from the screen first, because everything below shares out that size.
    if (!canvas.IsRoot()) return;
    canvas.FitToScreen();
    UpdateLayout(canvas.rect());
  });
}

}  // namespace Vesko
