#pragma once
#include "engine/ui/Layout.h"

namespace Vesko::UI {

// Rows that become shorter, like the slices of a pizza, and may lie on a bow.
class PizzaGridLayout : public BehaviourOf<PizzaGridLayout, GridLayout> {
 public:
  float pizzaCurveStrength = 0;  // the outer cells of a row sit lower than its middle; below 0 higher
  int decreaseCountPerRow = 1;   // 0: all rows are equally long

 protected:
  LayoutSize Measure(int axis) override;
  void Arrange(int axis) override;

 private:
  std::vector<int> rowSizes() const;
};
VES_FIELDS_FROM(PizzaGridLayout, GridLayout, pizzaCurveStrength, decreaseCountPerRow)

// A grid whose last row stands in the middle when it is not full.
class CenteredGridLayoutGroup : public BehaviourOf<CenteredGridLayoutGroup, LayoutGroup> {
 public:
  Vec2 cellSize{100}, spacing{0};
  int columnCount = 3;
  Alignment anchor = Alignment::UpperLeft;
  bool centerIncompleteRows = true;

 protected:
  LayoutSize Measure(int) override { return {}; }  // it takes the room that it gets
  void Arrange(int axis) override;
};
VES_FIELDS_FROM(CenteredGridLayoutGroup, LayoutGroup, cellSize, spacing, columnCount, anchor, centerIncompleteRows)

// Switches its object off as soon as none of its children is on.
class DisableIfChildrenDisabled : public BehaviourOf<DisableIfChildrenDisabled> {
 public:
  void LateUpdate() override;
};
VES_FIELDS(DisableIfChildrenDisabled)

}  // namespace Vesko::UI
