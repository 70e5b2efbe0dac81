/*
 * Finds ways over a grid in four directions. One search loop serves three questions, which differ
 * in their estimate and in what they do with a visited cell: stop at the target, remember the cell
 * nearest to it, or go through everything for the farthest. Each cell reached keeps its parent,
 * and the path is read back along these before the next search reuses the tables. A path holds
 * both its ends, and stays empty when none is found.
 */
#include "core/grid/AStar.h"

#include <algorithm>

#include "core/grid/PriorityQueue.h"

namespace Vesko::AStar {

namespace {

constexpr Vec2i kNeighborOffsets[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};

struct Node {
  int search = 0;  // in which search it was reached
  bool visited = false;
  int gCost = 0;  // steps from the start
  Vec2i parent{-1};
};

// The working tables outlive a search: a drag asks several times a frame.
class Search {
 public:
  // Goes from cell to cell, cheapest first, until `visit(cell, steps)` returns true. `estimate` guesses the way left
  // from a cell and `seen(cell, steps)` hears of every cell when it is first reached.
  template <class Estimate, class Seen, class Visit>
  void Run(Vec2i start, const BlockedGrid& grid, const Estimate& estimate, const Seen& seen, const Visit& visit) {
    size = grid.Size();
    if (nodes.size() < static_cast<std::size_t>(size.x * size.y))
      nodes.resize(static_cast<std::size_t>(size.x * size.y));
    // A new number makes the older entries stale without clearing the table.
    ++search;
    open.Clear();
    // The rest falls back to its defaults; the parent of -1 later ends the way back.
    nodes[grid.Index(start)] = {search};
    open.Enqueue(start, estimate(start));
    while (open.Count() > 0) {
      const Vec2i cell = open.Dequeue();
      Node& node = nodes[grid.Index(cell)];
      // A cell is queued again when a cheaper way to it is found, and only its first turn counts.
      if (node.visited) continue;
      node.visited = true;
      if (visit(cell, node.gCost)) return;
      for (Vec2i offset : kNeighborOffsets) {
        const Vec2i next = cell + offset;
        // This also has to hold for cells outside the grid, as nothing else here keeps the index
        // in range.
        if (grid.IsBlocked(next)) continue;
        Node& neighbor = nodes[grid.Index(next)];
        const int gCost = node.gCost + 1;
        const bool isNew = neighbor.search != search;
        if (!isNew && gCost >= neighbor.gCost) continue;
        neighbor = {search, !isNew && neighbor.visited, gCost, cell};
        if (isNew) seen(next, gCost);
        open.Enqueue(next, static_cast<float>(gCost) + estimate(next));
      }
    }
  }

  void AppendPath(Vec2i cell, std::vector<Vec2i>& path) const {
    for (; cell.x >= 0; cell = nodes[static_cast<std::size_t>(cell.x + cell.y * size.x)].parent) path.push_back(cell);
    // Turns the whole vector round, so callers clear it first.
    std::reverse(path.begin(), path.end());
  }

 private:
  Vec2i size{0};
  int search = 0;
  std::vector<Node> nodes;
  PriorityQueue<Vec2i> open;
};

// One table for all searches: a callback must not start another one.
Search& sharedSearch() {
  static Search search;
  return search;
}

int stepsBetween(Vec2i a, Vec2i b) {
  return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}

constexpr auto kIgnore = [](Vec2i, int) {};

}  // namespace

void GetGridPath(Vec2i start, Vec2i target, const BlockedGrid& grid, std::vector<Vec2i>& foundedPath) {
  foundedPath.clear();
  if (!grid.IsInside(start) || !grid.IsInside(target) || start == target) return;
  Search& search = sharedSearch();
  // The estimate counts steps as if nothing were blocked and so never exceeds the real way: the
  // target is first visited by a shortest path.
  search.Run(
      start, grid, [&](Vec2i cell) { return static_cast<float>(stepsBetween(cell, target)); }, kIgnore,
      [&](Vec2i cell, int) {
        if (cell == target) search.AppendPath(cell, foundedPath);
        return cell == target;
      });
}

void GetGridPathClosestToTarget(Vec2i start, Vec2i target, const BlockedGrid& grid, std::vector<Vec2i>& foundedPath) {
  foundedPath.clear();
  if (!grid.IsInside(start)) return;
  target = glm::clamp(target, Vec2i(0), grid.Size() - 1);
  if (start == target) return;
  Vec2i best = start;
  std::pair bestCost(stepsBetween(start, target), 0);
  const auto compare = [&](Vec2i cell, int steps) {
    // Nearness counts first, and steps only break ties.
    const std::pair cost(stepsBetween(cell, target), steps);
    if (cost < bestCost) best = cell, bestCost = cost;
  };
  Search& search = sharedSearch();
  // The small addition prefers, among equal sums, the cell nearer to the target.
  const auto estimate = [&](Vec2i cell) { return static_cast<float>(stepsBetween(cell, target)) * 1.00001f; };
  search.Run(start, grid, estimate, compare, [&](Vec2i cell, int steps) {
    // Asked again, since a cheaper way may have been found after the cell was first seen.
    compare(cell, steps);
    return cell == target;
  });
  if (best != start) search.AppendPath(best, foundedPath);
}

void GetGridPathFarthestFromStart(Vec2i start, const BlockedGrid& grid, std::vector<Vec2i>& foundedPath) {
  foundedPath.clear();
  if (!grid.IsInside(start)) return;
  Vec2i farthest = start;
  int distance = 0;
  Search& search = sharedSearch();
  search.Run(
      start, grid, [](Vec2i) { return 0.0f; }, kIgnore,
      [&](Vec2i cell, int steps) {
        // Ties go to the smaller x, then the smaller y, so the queue's order among equals does not
        // matter.
        const bool isBefore = cell.x < farthest.x || (cell.x == farthest.x && cell.y < farthest.y);
        if (steps > distance || (steps == distance && isBefore)) farthest = cell, distance = steps;
        return false;
      });
  if (farthest != start) search.AppendPath(farthest, foundedPath);
}

}  // namespace Vesko::AStar
