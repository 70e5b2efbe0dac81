/*
 * Builds small object trees from template text and checks where grids, a leaderboard move and an
 * endless list put their rows. The grid test compares rounded coordinates as text, while the other
 * two step a routine or call an update by hand and look at the order and position of rows
 * afterwards. No frame loop runs here, so layouts are rebuilt explicitly and the time step of the
 * leaderboard test is fixed.
 */
#include <gtest/gtest.h>

#include <map>

#include "core/ui/GridLayouts.h"
#include "core/ui/InfiniteScrollView.h"
#include "core/ui/LeaderboardUtils.h"
#include "engine/GameObject.h"
#include "engine/Templates.h"
#include "engine/Time.h"

namespace Vesko::UI {
namespace {

GameObject& Build(const std::string& text) {
  GameObject& made = Clone(ReadTemplate(text, "test"));
  RebuildLayoutNow(RectOf(made));
  return made;
}

std::string Cells(int count) {
  std::string cells;
  // Each cell ends with a comma, also the last one, so this relies on a template reader that
  // accepts it.
  for (int i = 0; i < count; ++i) cells += R"({"name": "Cell", "rect": {}},)";
  return R"("children": [)" + cells + "]";
}

// The left edges and heights of all cells, from the top left of the grid.
std::string Places(GameObject& grid) {
  std::string places;
  const Rect whole = RectOf(grid).LocalRect();
  for (const Transform* child : grid.transform.Children()) {
    const Vec2 corner = Vec2(child->LocalPosition()) + child->rect->LocalRect().min;
    // The corner is the lower left one and y grows upwards; taking off the height as well gives
    // the distance from the grid's top to the cell's top.
    places += fmt::format("{:.0f},{:.0f} ", corner.x - whole.min.x, whole.max.y - corner.y - child->rect->Size().y);
  }
  return places;
}

TEST(GridLayouts, RowsBecomeShorterAndStandInTheMiddle) {
  const std::string start = R"({"name": "Grid", "rect": {"size": [400, 400]}, "parts": )";
  GameObject& pizza =
      Build(start + R"({"PizzaGridLayout": {"cellSize": [100, 100], "columns": 3, "childAlignment": "UpperCenter"}},)" +
            Cells(7) + "}");
  // Rows of 3, 2, 1 and 1 cells in a width of 400 start at 50, 100, 150 and 150.
  EXPECT_EQ(Places(pizza), "50,0 150,0 250,0 100,100 200,100 150,200 150,300 ");
  GameObject& centered = Build(start + R"({"CenteredGridLayoutGroup": {"anchor": "MiddleCenter"}},)" + Cells(4) + "}");
  // Two rows of 100 leave 200 of the height, so the first starts at 100. The single cell of the
  // last row has 300 to spare and starts at 150.
  EXPECT_EQ(Places(centered), "50,100 150,100 250,100 150,200 ");
  pizza.Get<PizzaGridLayout>()->pizzaCurveStrength = 2;
  pizza.Get<PizzaGridLayout>()->SetDirty();
  RebuildLayoutNow(RectOf(pizza));
  // Strength 2 means a radius of 500. The outer cells of three turn by 0.2 and sink by 10, those
  // of two turn by 0.1 and sink by 2, and a lone cell stays where it was.
  EXPECT_EQ(Places(pizza), "51,10 150,0 249,10 100,102 200,102 150,200 150,300 ");
}

TEST(Leaderboard, ARowGlidesToItsNewPlaceAndStaysInView) {
  GameObject& view = Build(
      R"({"name": "View", "rect": {"size": [100, 250]}, "parts": {"ScrollView": {"content": "@Content"}}, "children": [
    {"name": "Content", "rect": {"at": "top wide", "size": [0, 0]}, "parts": {"ColumnLayout": {}, "SizeFitter": {}}, "children": [
      {"name": "a", "rect": {"size": [100, 100]}}, {"name": "b", "rect": {"size": [100, 100]}}, {"name": "c", "rect": {"size": [100, 100]}},
      {"name": "d", "rect": {"size": [100, 100]}}, {"name": "e", "rect": {"size": [100, 100]}}]}]})");
  Transform& list = view.FindChild("Content")->transform;
  GameObject& row = *view.FindChild("Content/e");
  const auto order = [&] {
    std::string names;
    for (const Transform* child : list.Children()) names += child->gameObject.name;
    return names;
  };
  // With a fixed step of 0.05 seconds the number of frames below can be foretold.
  Time::ForceNextDelta(0.05f);
  Time::BeginFrame(0);
  Routine moving = LeaderboardUtils::AnimateMoveEntry(view.Get<ScrollView>(), &RectOf(row), 4, 1);
  moving.Step();
  EXPECT_EQ(order(), "abcde") << "above the others while it moves";
  int frames = 1;
  while (!moving.Step()) ++frames;
  // A third of a second is passed at times 0, 0.05 and so on up to 0.3, which makes 7 waits; the
  // first was the Step above.
  EXPECT_EQ(frames, 7) << "300 units at 900 a second";
  EXPECT_EQ(order(), "aebcd");
  const Rect seen = RectOf(view).LocalRect();
  const float top = view.transform.InverseTransformPoint(RectOf(row).WorldCorners()[1]).y;
  EXPECT_LE(top, seen.max.y + 0.01f);
  // The row is 100 high, so this is its lower edge.
  EXPECT_GE(top - 100, seen.min.y);

  moving = LeaderboardUtils::AnimateMoveEntry(view.Get<ScrollView>(), &RectOf(row), 1, 3);
  moving.Step();
  EXPECT_FALSE(list.gameObject.Get<ColumnLayout>()->Enabled());
  // Dropping the routine destroys its frame, and the guard in there switches the layout on again.
  moving = {};  // given up
  EXPECT_TRUE(list.gameObject.Get<ColumnLayout>()->Enabled());
}

TEST(InfiniteList, AFewRowsShowAllItemsWithoutAJump) {
  GameObject& view = Build(
      R"({"name": "View", "rect": {"size": [100, 250]}, "parts": {"ScrollView": {"content": "@Content"}, "InfiniteScrollViewMono": {}}, "children": [
    {"name": "Content", "rect": {"at": "top wide", "size": [0, 0]}, "parts": {"ColumnLayout": {"spacing": 10}, "SizeFitter": {}}}]})");
  auto& scroll = *view.Get<ScrollView>();
  auto& list = *view.Get<InfiniteScrollViewMono>();
  // Sorted by item number, so the first and last entries are the ends of the live window.
  std::map<int, GameObject*> rows;
  list.Setup({.numberOfItems = 30,
              .numberOfLiveItems = 8,
              .createNewItem = [&](int idx) -> GameObject& {
                return *(rows[idx] = &Clone(ReadTemplate(R"({"name": "Row", "rect": {"size": [100, 100]}})", "test")));
              },
              .destroyItem =
                  [&](GameObject& row, int idx) {
                    rows.erase(idx);
                    row.Destroy();
                  }});
  const auto placeOf = [&](int idx) {
    return view.transform.InverseTransformPoint(rows.at(idx)->transform.Position()).y;
  };
  const auto scrollTo = [&](float position) {
    scroll.SetNormalizedPosition(kVertical, position);
    // The row to watch must survive the update: near the bottom the rows with low numbers are
    // taken away, near the top those with high ones.
    const int seen = position < 0.5f ? rows.rbegin()->first : rows.begin()->first;
    const float place = placeOf(seen);
    list.Update();
    EXPECT_NEAR(placeOf(seen), place, 0.1f);
    EXPECT_EQ(rows.size(), 8u);
  };
  list.Update();
  // At the top the position is beyond the threshold, but there is no item 0, so nothing was
  // exchanged.
  EXPECT_EQ(rows.begin()->first, 1);
  scrollTo(0);
  EXPECT_GT(rows.begin()->first, 1);
  // Eight rows are 870 high and 620 of that is out of view. An exchange moves the position by 110
  // / 620, about 0.18, so two of them pass the threshold of 0.3. The 22 items left need 11 rounds,
  // and 20 are enough.
  for (int i = 0; i < 20; ++i) scrollTo(0);
  EXPECT_EQ(rows.rbegin()->first, 30);
  // The middle of a row 100 high whose lower edge touches that of the viewport.
  EXPECT_NEAR(placeOf(30), RectOf(view).LocalRect().min.y + 50, 0.1f);
  for (int i = 0; i < 20; ++i) scrollTo(1);
  EXPECT_EQ(rows.begin()->first, 1);
  view.Destroy();
}

}  // namespace
}  // namespace Vesko::UI
