/*
 * Checks the board's coordinates, the queue's order among equals, the path rules, the grid as a
 * component in a world, and the placing of joined tiles. The first tests need plain values only;
 * those on Board build an entity with a bound GridComp, and the last one reads a scene from JSON
 * and clones it. Expected paths are compared cell by cell, so a way of the same length through
 * other cells fails too.
 */
#include "core/grid/Grid.h"

#include <gtest/gtest.h>

#include "core/grid/AStar.h"
#include "core/grid/PriorityQueue.h"
#include "core/grid/TileCreation.h"
#include "engine/Templates.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

using Cells = std::vector<Vec2i>;

TEST(GridDescription, PointsOnAnEdgeBelongToTheEvenCell) {
  const GridDescription two{{2, 2}, {1, 1}}, three{{3, 3}, {1, 1}};
  EXPECT_EQ(two.GridPosToLocalPos({0, 1}), Vec2(-0.5f, 0.5f));
  EXPECT_EQ(two.LocalPosToGridPos({0, 0}), Vec2i(0, 0));
  // In cells this point lies at (1.5, -0.5), which rounds to 2 and 0. Column 2 is already off a
  // board of two columns, which shows that nothing is clamped.
  EXPECT_EQ(two.LocalPosToGridPos({1, -1}), Vec2i(2, 0));
  EXPECT_EQ(three.LocalPosToGridPos({0.5f, 0.5f}), Vec2i(2, 2));
  EXPECT_EQ(three.LocalPosToGridPos({-0.5f, -0.5f}), Vec2i(0, 0));
  // 7 % 3 is the column 1 and 7 / 3 the row 2.
  EXPECT_EQ(three.IdxToGridPos(7), Vec2i(1, 2));
  EXPECT_EQ(three.GridPosToIdx({1, 2}), 7);
  EXPECT_EQ((GridDescription{{3, 5}}.ClampGridPos({-4, 9})), Vec2i(0, 4));
}

TEST(PriorityQueue, TheLatestOfEqualsComesFirst) {
  PriorityQueue<char> queue;
  queue.Enqueue('a', 5);
  queue.Enqueue('b', 3);
  // Enqueue climbs past equal priorities too, so 'c' passes 'b' and ends up at the root.
  queue.Enqueue('c', 3);
  EXPECT_EQ(queue.Dequeue(), 'c');
  EXPECT_EQ(queue.Dequeue(), 'b');
  EXPECT_EQ(queue.Dequeue(), 'a');
}

TEST(AStar, TakesTheWayThatTheRulesName) {
  struct Case {
    Vec2i size, start, target;
    Cells blocked, path;
  };
  // Besides the plain way there are ties (on 2 by 2 it goes up before right), a detour that picks
  // the left side, and a blocked start, which is allowed. The last four have no path: target
  // blocked, target walled off, target equal to start, target outside.
  for (const auto& [size, start, target, blocked, path] : {
           Case{{3, 1}, {0, 0}, {2, 0}, {}, {{0, 0}, {1, 0}, {2, 0}}},
           Case{{2, 2}, {0, 0}, {1, 1}, {}, {{0, 0}, {0, 1}, {1, 1}}},
           Case{{4, 4}, {3, 0}, {0, 3}, {}, {{3, 0}, {2, 0}, {1, 0}, {0, 0}, {0, 1}, {0, 2}, {0, 3}}},
           Case{{3, 3}, {1, 0}, {1, 2}, {{1, 1}}, {{1, 0}, {0, 0}, {0, 1}, {0, 2}, {1, 2}}},
           Case{{3, 1}, {0, 0}, {1, 0}, {{0, 0}}, {{0, 0}, {1, 0}}},
           Case{{3, 1}, {0, 0}, {2, 0}, {{2, 0}}, {}},
           Case{{3, 1}, {0, 0}, {2, 0}, {{1, 0}}, {}},
           Case{{3, 1}, {0, 0}, {0, 0}, {}, {}},
           Case{{3, 1}, {0, 0}, {3, 0}, {}, {}},
       }) {
    BlockedGrid grid(size);
    for (Vec2i cell : blocked) grid.Set(cell, true);
    Cells found;
    AStar::GetGridPath(start, target, grid, found);
    EXPECT_EQ(found, path) << size.x << "x" << size.y << " to " << target.x << "," << target.y;
  }
}

TEST(AStar, GoesNearWhereItCannotArrive) {
  BlockedGrid grid({3, 3});
  Cells found;
  // (5, 5) is moved inside to (2, 2), which is free and so reached itself.
  AStar::GetGridPathClosestToTarget({0, 0}, {5, 5}, grid, found);
  EXPECT_EQ(found.back(), Vec2i(2, 2));
  grid.Set({2, 2}, true);
  AStar::GetGridPathClosestToTarget({0, 0}, {2, 2}, grid, found);
  // (1, 2) and (2, 1) are both one step from the blocked corner; the rules settle on (1, 2).
  EXPECT_EQ(found, (Cells{{0, 0}, {0, 1}, {0, 2}, {1, 2}}));
  AStar::GetGridPathFarthestFromStart({1, 1}, BlockedGrid({3, 3}), found);
  // All four corners are two steps from the middle, so this also pins down which of them wins.
  EXPECT_EQ(found, (Cells{{1, 1}, {0, 1}, {0, 0}}));
  AStar::GetGridPathFarthestFromStart({0, 0}, BlockedGrid({1, 1}), found);
  EXPECT_TRUE(found.empty());
}

// A turned and moved board of 3 by 2 cells, and a thing to stand on it.
struct Board : testing::Test {
  // Members are initialised in the order of declaration: the world must exist before objects are
  // bound to it, and the entity before its grid can be fetched.
  World world;
  Entity entity = [&] {
    GameObject& object = GameObject::Create("Board");
    // The quarter turn about x lays the board flat, so that its local y runs along the world's z.
    object.transform.SetPose({10, 0, 0}, FromEuler({90, 0, 0}));
    object.Add<GameObjectEntity>().Add<GridComp>({.description = {{3, 2}, {2, 2}}});
    BindNewGameObjectsToEntities(world);
    return EntityOf(object);
  }();
  const GridComp& grid = entity.GetComponent<GridComp>();
  Entity thing = world.CreateEntity();
};

TEST_F(Board, CellsOutsideAreNamedAndNothingIsWritten) {
  LogCapture log;
  for (Vec2i outside : {Vec2i(-1, 1), Vec2i(3, 0), Vec2i(0, 2)}) {
    grid.SetCell(thing, outside);
    EXPECT_TRUE(grid.GetCell(outside).IsNull());
  }
  EXPECT_TRUE(log.Has("Trying to access out of bounds cell: (-1, 1)"));
  // Without the bounds check (-1, 1) would get the index -1 + 1 * 3 = 2 and land on the cell (2,
  // 0), so the whole board is looked through.
  for (int i = 0; i < 6; ++i) EXPECT_TRUE(grid.IsEmpty(grid.description.IdxToGridPos(i))) << i;
}

TEST_F(Board, StandsInTheWorldAndKnowsWhoStandsWhere) {
  // The bottom left centre is (-2, -1) and cells are 2 wide, so cell (2, 1) is at (2, 1) locally,
  // and at x = 10 + 2, z = 1 in the world.
  EXPECT_LT(glm::distance(grid.GridPosToWorldPos({2, 1}), Vec3(12, 0, 1)), 1e-5f);
  // The height 5 becomes the local z and is dropped; 2.4 along x gives (2.4 + 2) / 2 = 2.2, thus
  // column 2.
  EXPECT_EQ(grid.WorldPosToGridPos({12.4f, 5, 1}), Vec2i(2, 1));
  EXPECT_EQ(grid.RaycastToGridPos({{8, 9, -1}, {0, -1, 0}}), Vec2i(0, 0));

  std::vector<Vec2i> changed;
  const GridComp copy = grid;
  // Listening on the copy and writing through the original proves that both share one signal. The
  // cell still has to be empty here, because the event comes before the write.
  copy.onCellChangedEvent->Add([&](const CellChangedEvent& event) {
    EXPECT_TRUE(event.oldEntity.IsNull() && grid.IsEmpty(event.gridPos));
    EXPECT_EQ(event.gridEntity, entity);
    changed.push_back(event.gridPos);
  });
  grid.SetCell(thing, {2, 0});
  EXPECT_EQ(changed, Cells({{2, 0}}));
  GridComp::HitInfo hit;
  EXPECT_TRUE(copy.RayCast({0, 0}, {1, 0}, hit, true));
  EXPECT_EQ(hit.entityGridPos, Vec2i(2, 0));
  thing.Destroy();
  // The cell keeps the handle of the destroyed entity, and that is not Null, so somebody has to
  // free it explicitly.
  EXPECT_FALSE(grid.IsEmpty({2, 0}));
  grid.SetEmpty({2, 0});
  EXPECT_FALSE(grid.RayCast({0, 0}, {1, 0}, hit, false));
}

TEST(GridScenes, PlaceholdersBecomeTiles) {
  GameObject& tiles = ReadTemplate(R"({"name": "Tiles", "children": [
      {"name": "Grid", "comps": {"GridComp": {"description": {"size": [3, 1]}},
                                 "TileGeneratorComp": {"tiles": ["@", "@", "@End", "@"]}},
       "children": [{"name": "End"}]},
      {"name": "Left", "position": [-1, 0, 0], "comps": {"Tile8PlaceHolderComp": {}}},
      {"name": "Middle", "comps": {"Tile8PlaceHolderComp": {}}},
      {"name": "Driver", "parts": {"Tile8GeneratorLevelController": {}}}]})",
                                   "tiles.json");
  Clone(tiles);
  const Transform& made = FindObject("Tile8 Model Parent")->transform;
  // Three cells but two placeholders: the empty third cell gets no piece.
  ASSERT_EQ(made.ChildCount(), 2);
  // Pieces are made in index order, so child 1 belongs to the middle cell, whose centre is the
  // origin. Both pieces are ends, kind 2, which is why only that place in `tiles` names a model.
  EXPECT_EQ(made.Child(1).Position(), Vec3(0));
  EXPECT_NEAR(made.Child(1).Right().x, -1, 1e-5f);  // turned by 180 degrees: joined on its left
  tiles.Destroy();
}

}  // namespace
