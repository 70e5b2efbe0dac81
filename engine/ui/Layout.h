#pragma once
#include <vector>

#include "engine/ui/RectTransform.h"

namespace Vesko {

enum Axis { kHorizontal, kVertical };

// What an element wants of a layout on one axis. Flexible shares take what is left over.
struct LayoutSize {
  float min = 0, preferred = 0, flexible = 0;
};

// A behaviour that knows how large its object would like to be: texts, groups.
class LayoutSource {
 public:
  virtual ~LayoutSource() = default;
  virtual LayoutSize SizeAlong(int /*axis*/) const { return {}; }
};

// Says it for its object, over what the other behaviours there say. Negative: says nothing.
class LayoutElement : public BehaviourOf<LayoutElement> {
 public:
  bool ignoreLayout = false;  // the parent's layout passes over it
  Vec2 minSize{-1}, preferredSize{-1}, flexibleSize{-1};
};
VES_BEHAVIOUR(LayoutElement, ignoreLayout, minSize, preferredSize, flexibleSize)

LayoutSize LayoutSizeOf(const RectTransform&, int axis);

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  float Along(int axis) const { return axis == kHorizontal ? left + right : top + bottom; }
  float Before(int axis) const { return axis == kHorizontal ? left : top; }
};
VES_FIELDS(Padding, left, right, top, bottom)

enum class Alignment {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};
VES_ENUM(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
         LowerRight)
// 0 left or top, 0.5 middle, 1 right or bottom.
float AlignmentAlong(Alignment, int axis);

// Places its children. A group does so when anything it depends on has changed; until then its children may be moved
// by hand. A layout of your own measures in `Measure` and calls `SetChildAlongAxis` in `Arrange`, for each axis.
class LayoutGroup : public BehaviourOf<LayoutGroup>, public LayoutSource {
 public:
  Padding padding;
  Alignment childAlignment = Alignment::UpperLeft;

  LayoutSize SizeAlong(int axis) const override { return measured[axis]; }

  void SetDirty() { dirty = true; }  // place everything again, also what was moved by hand

  void OnAdded() override;
  void OnEnable() override { SetDirty(); }

 protected:
  virtual LayoutSize Measure(int axis) = 0;  // of the whole group, with its padding
  virtual void Arrange(int axis) = 0;        // horizontally first; widths are final when heights are measured

  // The children that take part, in order.
  const std::vector<RectTransform*>& LayoutChildren() const { return children; }
  RectTransform& Rect() const;
  // Where a block of that length begins, under padding and child alignment; counted from the left or from the top.
  float StartOffset(int axis, float lengthWithoutPadding) const;
  void SetChildAlongAxis(RectTransform& child, int axis, float position, float length);
  void SetChildAlongAxis(RectTransform& child, int axis, float position);  // keeps its size

 private:
  friend class LayoutPass;
  struct Placed {
    RectTransform* child;
    float position, length;
    bool operator==(const Placed&) const = default;
  };
  std::vector<RectTransform*> children;
  std::vector<Placed> placed[2], placedLast[2];
  LayoutSize measured[2];
  bool dirty = true;
};
VES_BEHAVIOUR(LayoutGroup, padding, childAlignment)

// One line of children.
class LineLayout : public BehaviourOf<LineLayout, LayoutGroup> {
 public:
  float spacing = 0;
  bool controlSize = true;     // gives the children their preferred size; else they keep theirs
  bool stretchAcross = false;  // and all the room across the line
  bool reversed = false;

 protected:
  LayoutSize Measure(int axis) override;
  void Arrange(int axis) override;
  virtual int Along() const = 0;
};
VES_BEHAVIOUR_FROM(LineLayout, LayoutGroup, spacing, controlSize, stretchAcross, reversed)

class RowLayout : public BehaviourOf<RowLayout, LineLayout> {
 protected:
  int Along() const override { return kHorizontal; }
};
VES_BEHAVIOUR_FROM(RowLayout, LineLayout)

class ColumnLayout : public BehaviourOf<ColumnLayout, LineLayout> {
 protected:
  int Along() const override { return kVertical; }
};
VES_BEHAVIOUR_FROM(ColumnLayout, LineLayout)

// Cells of one size, row by row from the upper left.
class GridLayout : public BehaviourOf<GridLayout, LayoutGroup> {
 public:
  Vec2 cellSize{100}, spacing{0};
  int columns = 0;  // 0: as many as fit

 protected:
  LayoutSize Measure(int axis) override;
  void Arrange(int axis) override;
  int ColumnCount() const;
};
VES_BEHAVIOUR_FROM(GridLayout, LayoutGroup, cellSize, spacing, columns)

// Gives its own rectangle the size that its object prefers: a list grows with its rows.
class SizeFitter : public BehaviourOf<SizeFitter> {
 public:
  bool horizontal = false, vertical = true;
};
VES_BEHAVIOUR(SizeFitter, horizontal, vertical)

// Layout runs once a frame before drawing. Who needs the new places earlier asks for them; this also puts back what
// was moved by hand.
void RebuildLayoutNow(RectTransform&);
void RebuildLayoutNow();  // of all canvases

}  // namespace Vesko
