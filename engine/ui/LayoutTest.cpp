/*
 * Checks rows, columns, grids and size fitters on small trees whose results can be worked out by
 * hand. Each test adds behaviours and child boxes to a fresh group, asks for layout, and reads
 * sizes and places back from the rectangles. Layout runs here only when a test calls it, so every
 * change needs such a call before its effect can be checked.
 */
#include "engine/ui/Layout.h"

#include <gtest/gtest.h>

#include "engine/GameObject.h"

namespace Vesko {
namespace {

struct LayoutTest : testing::Test {
  RectTransform& box(RectTransform& parent, Vec2 size) {
    RectTransform& made = RectOf(GameObject::Create("box", &parent.transform()));
    made.SetSize(size);
    return made;
  }
  // The lower left corner, counted from the group's.
  static Vec2 corner(const RectTransform& child) {
    const RectTransform& group = *child.transform().Parent()->rect;
    // A local position runs from the group's pivot to the child's, so both lower left corners are
    // taken from their own pivots: (200, 145) + (-50, -25) - (-250, -200) is (400, 320).
    return Vec2(child.transform().LocalPosition()) + child.LocalRect().min - group.LocalRect().min;
  }
  RectTransform& group = RectOf(GameObject::Create("group"));
};

TEST_F(LayoutTest, ColumnStacksFromTheTopUnderPaddingAndAlignment) {
  group.SetSize({500, 400});
  auto& column = group.Owner().Add<ColumnLayout>();
  column.spacing = 10;
  column.padding = {.left = 20, .top = 30};
  column.childAlignment = Alignment::UpperRight;
  RectTransform& first = box(group, {100, 50});
  RectTransform& second = box(group, {200, 80});
  UpdateLayout(group);
  // There is no padding on the right, so x is 500 - 100; y is 400 - 30 - 50. The second lies lower
  // by spacing and height: 320 - 10 - 80.
  EXPECT_EQ(corner(first), Vec2(400, 320));
  EXPECT_EQ(corner(second), Vec2(300, 230));
}

TEST_F(LayoutTest, SpareRoomGoesToTheFlexibleAndMissingRoomIsTakenAboveTheMinimum) {
  auto& row = group.Owner().Add<RowLayout>();
  row.controlSize = true;
  row.stretchAcross = true;
  RectTransform& fixed = box(group, {1, 1});
  auto& first = fixed.Owner().Add<LayoutElement>();
  first.minSize = {60, 0};
  first.preferredSize = {100, 0};
  RectTransform& flexible = box(group, {1, 1});
  auto& second = flexible.Owner().Add<LayoutElement>();
  second.preferredSize = {100, 0};
  second.flexibleSize = {1, 0};
  struct Case {
    float room, fixedWidth, flexibleWidth;
  };
  // At 500 the spare 300 goes to the one flexible child. At 130, 70 is left above the minimums,
  // half of the 140 between minimum and preferred: 60 + 20 and 0 + 50.
  for (const auto& [room, fixedWidth, flexibleWidth] : {Case{500, 100, 400}, {200, 100, 100}, {130, 80, 50}}) {
    group.SetSize({room, 70});
    UpdateLayout(group);
    EXPECT_NEAR(fixed.Size().x, fixedWidth, 0.01f) << room;
    EXPECT_NEAR(flexible.Size().x, flexibleWidth, 0.01f) << room;
    EXPECT_EQ(fixed.Size().y, 70) << room;
  }
}

TEST_F(LayoutTest, ListGrowsWithItsRowsWhateverLiesInThem) {
  group.SetPivot({0.5f, 1});
  group.Owner().Add<ColumnLayout>().spacing = 10;
  group.Owner().Add<SizeFitter>();
  // Three cells of 100 and two gaps of 10 fill 320 exactly, so the fourth begins a second row.
  RectTransform& cells = box(group, {320, 1});
  auto& grid = cells.Owner().Add<GridLayout>();
  grid.spacing = Vec2(10);
  cells.Owner().Add<SizeFitter>();
  for (int i = 0; i < 4; ++i) box(cells, Vec2(1));
  box(group, {100, 40});
  UpdateLayout(group);
  EXPECT_EQ(cells.Size().y, 210) << "four cells in three columns";
  EXPECT_EQ(group.Size().y, 260);
  EXPECT_EQ(corner(*cells.transform().Child(3).rect), Vec2(0, 0));
  // The remaining three cells need one row: 100 + 10 + 40.
  cells.transform().Child(3).gameObject.SetActive(false);
  UpdateLayout(group);
  EXPECT_EQ(group.Size().y, 150);
}

TEST_F(LayoutTest, LeavesMovedChildrenAloneUntilSomethingChangesOrARebuildIsAskedFor) {
  group.SetSize({100, 400});
  auto& column = group.Owner().Add<ColumnLayout>();
  RectTransform& child = box(group, {100, 50});
  UpdateLayout(group);
  const Vec2 place = child.AnchoredPosition();
  // Counted from the first place, so repeated calls do not add up.
  const auto moveAway = [&] { child.SetAnchoredPosition(place + Vec2(7)); };

  moveAway();
  UpdateLayout(group);
  EXPECT_EQ(child.AnchoredPosition(), place + Vec2(7));
  RebuildLayoutNow(group);
  EXPECT_EQ(child.AnchoredPosition(), place);

  moveAway();
  column.padding.top = 20;
  UpdateLayout(group);
  EXPECT_EQ(child.AnchoredPosition(), place - Vec2(0, 20));

  // A disabled layout places nothing, even in a rebuild.
  column.SetEnabled(false);
  moveAway();
  RebuildLayoutNow(group);
  EXPECT_EQ(child.AnchoredPosition(), place + Vec2(7));
}

}  // namespace
}  // namespace Vesko
