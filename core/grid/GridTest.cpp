#include "core/grid/Grid.h"

#include <gtest/gtest.h>

#include "core/grid/AStar.h"
#include "core/grid/PriorityQueue.h"

using namespace Vesko;

namespace {

using Cells = std::vector<Vec2i>;

TEST(GridDescription, PointsOnAnEdgeBelongToTheEvenCell) {
  const GridDescription two{{2, 2}, {1, 1}}, three{{3, 3}, {1, 1}};
  EXPECT_EQ(two.GridPosToLocalPos({0, 1}), Vec2(-0.5f, 0.5f));
  EXPECT_EQ(two.LocalPosToGridPos({0, 0}), Vec2i(0, 0));
  EXPECT_EQ(two.LocalPosToGridPos({1, -1}), Vec2i(2, 0));
  EXPECT_EQ(three.LocalPosToGridPos({0.5f, 0.5f}), Vec2i(2, 2));
  EXPECT_EQ(three.LocalPosToGridPos({-0.5f, -0.5f}), Vec2i(0, 0));
  EXPECT_EQ(three.IdxToGridPos(7), Vec2i(1, 2));
  EXPECT_EQ(three.GridPosToIdx({1, 2}), 7);
  EXPECT_EQ((GridDescription{{3, 5}}.ClampGridPos({-4, 9})), Vec2i(0, 4));
}

TEST(PriorityQueue, TheLatestOfEqualsComesFirst) {
  PriorityQueue<char> queue;
  queue.Enqueue('a', 5);
  queue.Enqueue('b', 3);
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
  AStar::GetGridPathClosestToTarget({0, 0}, {5, 5}, grid, found);
  EXPECT_EQ(found.back(), Vec2i(2, 2));
  grid.Set({2, 2}, true);
  AStar::GetGridPathClosestToTarget({0, 0}, {2, 2}, grid, found);
  EXPECT_EQ(found, (Cells{{0, 0}, {0, 1}, {0, 2}, {1, 2}}));
  AStar::GetGridPathFarthestFromStart({1, 1}, BlockedGrid({3, 3}), found);
  EXPECT_EQ(found, (Cells{{1, 1}, {0, 1}, {0, 0}}));
  AStar::GetGridPathFarthestFromStart({0, 0}, BlockedGrid({1, 1}), found);
  EXPECT_TRUE(found.empty());
}

}  // namespace
