/*
 * Places children in grids whose rows differ in length or stand centred, and switches off an
 * object without active children. The layout calls come once per axis: the positions are worked
 * out from the child count, the cell size and the spacing, and just the coordinate of the asked
 * axis is written. Nothing is kept between calls, so both axes must see the same children and
 * settings to agree.
 */
#include "core/ui/GridLayouts.h"

#include <algorithm>

#include "engine/GameObject.h"

namespace Vesko::UI {

VES_BEHAVIOURS(PizzaGridLayout, CenteredGridLayoutGroup, DisableIfChildrenDisabled)

namespace {

constexpr float kBowRadius = 1000;  // at a strength of 1

// Spacing lies between cells and not after the last: 3 cells of 100 with spacing 10 give 3 * 110 -
// 10 = 320, and no cells give 0.
float lengthOf(int cells, float cell, float spacing) {
  return static_cast<float>(cells) * (cell + spacing) - (cells > 0 ? spacing : 0);
}

}  // namespace

// Seven children with 3 columns and a decrease of 1 give rows of 3, 2, 1 and 1. The size never
// falls below 1, so the loop always comes to an end.
std::vector<int> PizzaGridLayout::rowSizes() const {
  std::vector<int> rows;
  int left = static_cast<int>(LayoutChildren().size()), size = columns > 0 ? columns : left;
  while (left > 0) {
    rows.push_back(std::min(size, left));
    left -= rows.back();
    size = std::max(size - decreaseCountPerRow, 1);
  }
  return rows;
}

LayoutSize PizzaGridLayout::Measure(int axis) {
  const std::vector<int> rows = rowSizes();
  const int cells = axis == kVertical ? static_cast<int>(rows.size()) : rows.empty() ? 0 : rows.front();
  const float length = padding.Along(axis) + lengthOf(cells, cellSize[axis], spacing[axis]);
  return {length, length, 0};
}

void PizzaGridLayout::Arrange(int axis) {
  const std::vector<int> rows = rowSizes();
  const Vec2 step = cellSize + spacing;
  const float top = StartOffset(kVertical, lengthOf(static_cast<int>(rows.size()), cellSize.y, spacing.y));
  const bool isBent = std::abs(pizzaCurveStrength) >= 0.001f;
  // A positive strength gives a negative radius, which makes the outer cells sink: at strength 2
  // it is -500, and the first of three cells with a step of 100 has the angle 0.2 and goes down by
  // about 10.
  const float radius = isBent ? -kBowRadius / pizzaCurveStrength : 0;

  std::size_t child = 0;
  for (std::size_t row = 0; row < rows.size(); ++row) {
    const float width = lengthOf(rows[row], cellSize.x, spacing.x), left = StartOffset(kHorizontal, width);
    for (int cell = 0; cell < rows[row]; ++cell) {
      Vec2 place(left + step.x * static_cast<float>(cell), top + step.y * static_cast<float>(row));
      if (isBent) {
        const float angle = (static_cast<float>(cell) - static_cast<float>(rows[row] - 1) / 2) * step.x / radius;
        place.x = left + width / 2 + radius * std::sin(angle) - cellSize.x / 2;
        place.y += radius * std::cos(angle) - radius;
      }
      SetChildAlongAxis(*LayoutChildren()[child++], axis, place[axis], cellSize[axis]);
    }
  }
}

void CenteredGridLayoutGroup::Arrange(int axis) {
  const int count = static_cast<int>(LayoutChildren().size()), across = std::max(columnCount, 1);
  // Division rounded up: 4 children in 3 columns need 2 rows.
  const int rows = (count + across - 1) / across;
  const auto start = [&](int cells) {
    // When the cells need more than there is, the free room counts as 0 and they start at the
    // padding, whatever the anchor.
    const float free = rect().Size()[axis] - padding.Along(axis) - lengthOf(cells, cellSize[axis], spacing[axis]);
    return padding.Before(axis) + std::max(free, 0.0f) * AlignmentAlong(anchor, axis);
  };
  for (int i = 0; i < count; ++i) {
    const int row = i / across, inRow = centerIncompleteRows ? std::min(across, count - row * across) : across;
    const int cell = axis == kHorizontal ? i % across : row;
    const float place =
        start(axis == kHorizontal ? inRow : rows) + (cellSize + spacing)[axis] * static_cast<float>(cell);
    SetChildAlongAxis(*LayoutChildren()[static_cast<std::size_t>(i)], axis, place, cellSize[axis]);
  }
}

void DisableIfChildrenDisabled::LateUpdate() {
  const auto& children = transform().Children();
  if (std::ranges::none_of(children, [](const Transform* child) { return child->gameObject.ActiveSelf(); }))
    Owner().SetActive(false);
}

}  // namespace Vesko::UI
