#pragma once
#include <vector>

#include "engine/ui/RectTransform.h"

namespace Vesko {

enum Axis { kHorizontal, kVertical };

// What an element wants of a layout on one axis. Flexible shares take what is left over.
struct LayoutSize {
  float min = 0, preferred = 0, flexible = 0;
};

// Says it for its object, over what a text, a picture or a group there says. Negative: says nothing.
class LayoutElement : public RectPart<LayoutElement, &RectTransform::Parts::element> {
 public:
  bool ignoreLayout = false;  // the parent's layout passes over it
  Vec2 minSize{-1}, preferredSize{-1}, flexibleSize{-1};
};
VES_FIELDS(LayoutElement, ignoreLayout, minSize, preferredSize, flexibleSize)

LayoutSize LayoutSizeOf(const RectTransform&, int axis);

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  float Along(int axis) const { return axis == kHorizontal ? left + right : top + bottom; }
  float Before(int axis) const { return axis == kHorizontal ? left : top; }
};
VES_FIELDS(Padding, left, right, top, bottom)

// clang-format off
enum class Alignment {
  UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight
};
// clang-format on
VES_ENUM(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
         LowerRight)
// 0 left or top, 0.5 in the middle, 1 right or bottom.
inline float AlignmentAlong(Alignment alignment, int axis) {
  const int index = static_cast<int>(alignment);
  return 0.5f * static_cast<float>(axis == kHorizontal ? index % 3 : index / 3);
}

// Places its children, whenever anything they depend on has changed; until then they may be moved by hand. A layout of
// your own says its size in `Measure` and calls `SetChildAlongAxis` in `Arrange`.
class LayoutGroup : public RectPart<LayoutGroup, &RectTransform::Parts::layout> {
 public:
  Padding padding;
  Alignment childAlignment = Alignment::UpperLeft;

  LayoutSize SizeAlong(int axis) const { return measured[axis]; }
  void SetDirty() { dirty = true; }  // the next layout places everything, also what was moved by hand

  void OnEnable() override { SetDirty(); }

 protected:
  virtual LayoutSize Measure(int axis) = 0;  // of the whole group, with its padding
  virtual void Arrange(int axis) = 0;        // widths first: they are final when heights are measured

  const std::vector<RectTransform*>& LayoutChildren() const { return children; }  // those that take part, in order
  // Where a block of that length begins, under padding and child alignment; counted from the left or from the top.
  float StartOffset(int axis, float lengthWithoutPadding) const;
  void SetChildAlongAxis(RectTransform& child, int axis, float position, float length);
  void SetChildAlongAxis(RectTransform& child, int axis, float position);  // keeps its size

 private:
  friend struct LayoutPass;
  struct Place {
    Ref<RectTransform> child;  // an address would also name whoever gets the memory next
    float position, length;
    bool operator==(const Place&) const = default;
  };
  void collectChildren();
  void arrange(int axis);
  void place(int axis);

  std::vector<RectTransform*> children;
  std::vector<Place> places[2], lastPlaces[2];
  LayoutSize measured[2];
  bool dirty = true;
};
VES_FIELDS(LayoutGroup, padding, childAlignment)

// One line of children: RowLayout or ColumnLayout.
class LineLayout : public BehaviourOf<LineLayout, LayoutGroup> {
 public:
  float spacing = 0;
  bool controlSize = false;    // the children get the size that they prefer; else they keep their own
  bool stretchAcross = false;  // and all the room that there is across the line
  bool reversed = false;

 protected:
  virtual int Along() const = 0;
  LayoutSize Measure(int axis) override;
  void Arrange(int axis) override;

 private:
  LayoutSize sizeOf(const RectTransform& child, int axis) const;
};
VES_FIELDS_FROM(LineLayout, LayoutGroup, spacing, controlSize, stretchAcross, reversed)

class RowLayout : public BehaviourOf<RowLayout, LineLayout> {
 protected:
  int Along() const override { return kHorizontal; }
};
VES_FIELDS_FROM(RowLayout, LineLayout)

class ColumnLayout : public BehaviourOf<ColumnLayout, LineLayout> {
 protected:
  int Along() const override { return kVertical; }
};
VES_FIELDS_FROM(ColumnLayout, LineLayout)

// Cells of one size, row by row from the top left.
class GridLayout : public BehaviourOf<GridLayout, LayoutGroup> {
 public:
  Vec2 cellSize{100}, spacing{0};
  int columns = 0;  // 0: as many as the width holds

 protected:
  LayoutSize Measure(int axis) override;
  void Arrange(int axis) override;

 private:
  int columnCount() const;
};
VES_FIELDS_FROM(GridLayout, LayoutGroup, cellSize, spacing, columns)

// Gives its own rectangle the size that its object prefers: a list grows with its rows.
class SizeFitter : public RectPart<SizeFitter, &RectTransform::Parts::fitter> {
 public:
  bool horizontal = false, vertical = true;
  bool Fits(int axis) const { return Enabled() && (axis == kHorizontal ? horizontal : vertical); }
};
VES_FIELDS(SizeFitter, horizontal, vertical)

// Layout runs once a frame, before drawing. Who needs the new places earlier calls this; it also puts back what was
// moved by hand.
void RebuildLayoutNow(RectTransform&);

// The same, but only where something has changed.
void UpdateLayout(RectTransform&);
void UpdateAllLayouts();  // of all canvases; the frame loop calls it

}  // namespace Vesko
