/*
 * Turns a snake's cells into evenly spaced points and back into held cells, and smooths, moves and
 * counts bodies. The number of points is fixed when the body is made, and laying them again reuses
 * it, so point i stays the same place on the snake. The spacing is the sample distance from the
 * game settings throughout, which is why lengths can be turned into point numbers and back.
 */
#include <algorithm>

#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/SlicedSnake/SlicedSnake.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"
#include "engine/Time.h"

namespace Game::SnakeUtils {

// The walker is a copy, so the caller's stays where it was. There are always count points, however
// short the path is.
void LayAlong(Path path, PathWalker walker, int count, float spacing, Direction direction, std::vector<Vec3>& points) {
  points.clear();
  for (int i = 0; i < count; ++i) {
    points.push_back(walker.currentPosition);
    if (direction == Direction::Forward)
      PathMath::Walk(path, walker, spacing);
    else
      PathMath::WalkBack(path, walker, spacing);
  }
}

int EdgeCount(float length) {
  return RoundToInt(length / GameSettings::Get().snakePointSampleDistance);
}

namespace {

bool isGap(Entity snake, int cell) {
  if (!snake.HasComponent<HollowSnakeComp>()) return false;
  const std::vector<int>& gaps = snake.GetComponent<HollowSnakeComp>().spaceIndexList;
  return std::ranges::find(gaps, cell) != gaps.end();
}

}  // namespace

void InitializeSnakePoints(Entity snake, std::span<const Vec2i> cells) {
  const GridComp& grid = GameGrid(snake.world());
  SnakeComp& body = snake.GetComponent<SnakeComp>();
  body.pointsGrid.assign(cells.begin(), cells.end());
  // Takes only cells that are still empty, unlike HoldCells, which takes them from whoever is
  // there. Gaps of a hollow snake stay free for others.
  for (std::size_t i = 0; i < cells.size(); ++i)
    if (!isGap(snake, static_cast<int>(i)) && grid.IsEmpty(cells[i])) grid.SetCell(snake, cells[i]);
  // One point more than edges, as both ends have one. With a sample distance of 0.1, three cells
  // of size 1 are 2 long and get 21 points. The body must have at least one cell.
  body.snakeWorldPointsCount = EdgeCount(static_cast<float>(cells.size() - 1) * grid.description.cellSize.x) + 1;
  SnapSnakeToGrid(snake);
  body.interpolatedPointsWorld = body.pointsWorld;
}

void HoldCells(Entity snake) {
  const GridComp& grid = GameGrid(snake.world());
  const std::vector<Vec2i>& cells = snake.GetComponent<SnakeComp>().pointsGrid;
  for (std::size_t i = 0; i < cells.size(); ++i)
    if (!isGap(snake, static_cast<int>(i))) grid.SetCell(snake, cells[i]);
}

void SnapSnakeToGrid(Entity snake) {
  SnakeComp& body = snake.GetComponent<SnakeComp>();
  SnapWorldPointsByGridPoints(GameGrid(snake.world()), body.snakeWorldPointsCount, body.pointsGrid, body.pointsWorld);
}

void SnapWorldPointsByGridPoints(const GridComp& grid, int count, std::span<const Vec2i> cells,
                                 std::vector<Vec3>& points) {
  // Kept between calls to save memory requests, so two calls must not run at the same time.
  static std::vector<Vec3> line;
  line.clear();
  for (Vec2i cell : cells) line.push_back(grid.GridPosToWorldPos(cell));
  LayAlong(line, PathMath::GetStartWalker(line), count, GameSettings::Get().snakePointSampleDistance,
           Direction::Forward, points);
}

// Each point goes to the middle of the line round it. Beyond its ends that goes on as its own mirror image.
void RoundCorners(const std::vector<Vec3>& points, float length, std::vector<Vec3>& rounded) {
  const Vec3* line = points.data();
  // No more than the line has, so that the mirrored index stays inside it. A single point has
  // reach 0 and is copied; an empty line gives an empty one.
  const int last = static_cast<int>(points.size()) - 1, reach = std::min(EdgeCount(length), last);
  const auto at = [&](int i) {
    // At an end each mirrored point cancels out its partner, and the mean is the end itself. With
    // reach 1 the corner 0,0 - 1,0 - 1,1 keeps both ends, and its middle point goes to 2/3,1/3.
    return i < 0 ? line[0] * 2.0f - line[-i] : i > last ? line[last] * 2.0f - line[2 * last - i] : line[i];
  };
  rounded.clear();
  for (int i = 0; i <= last; ++i) {
    Vec3 sum(0);
    for (int near = i - reach; near <= i + reach; ++near) sum += at(near);
    rounded.push_back(sum / static_cast<float>(2 * reach + 1));
  }
}

bool FollowSoftly(const std::vector<Vec3>& goal, std::vector<Vec3>& drawn, Vec3& headMovement, Vec3& tailMovement) {
  // At most the whole way: a long frame lands on the goal instead of beyond it. With speed 10 and
  // a frame of 0.05 seconds it goes half the way.
  const float part = std::min(GameSettings::Get().snakePointsSmoothSpeed * Time::Delta(), 1.0f);
  bool moves = drawn.size() != goal.size();
  // The old ends are read after this, so a jump to a body of another size isn't told as movement.
  if (moves) drawn = goal;
  const Vec3 oldHead = drawn.front(), oldTail = drawn.back();
  for (std::size_t i = 0; i < drawn.size(); ++i) {
    // Measured before the step, so the frame that arrives still counts as moving and gets drawn.
    moves |= glm::distance(drawn[i], goal[i]) > 0.001f;
    drawn[i] = Lerp(drawn[i], goal[i], part);
  }
  headMovement = drawn.front() - oldHead;
  tailMovement = drawn.back() - oldTail;
  return moves;
}

// Those below one that lies on top count as well; of two halves only the front one does.
SnakeCounts GetSnakeCounts(World& world) {
  SnakeCounts counts{};
  world.Q().For([&](Entity entity, const SnakeComp& snake) {
    if (entity.HasComponent<SlicedSnakeComp>() &&
        entity.GetComponent<SlicedSnakeComp>().sliceSnakeType == SliceSnakeType::Back)
      return;
    // A red snake with two blue ones stacked inside adds one to red and two to blue.
    ++counts.at(static_cast<std::size_t>(snake.type));
    if (!entity.HasComponent<StackedSnakeComp>()) return;
    for (const Ref<GameObject>& below : entity.GetComponent<StackedSnakeComp>().insideSnakePrefabs)
      ++counts.at(static_cast<std::size_t>(below->Get<GameObjectEntity>()->Find<SnakeComp>()->type));
  });
  return counts;
}

int GetSnakeCount(World& world) {
  int sum = 0;
  for (int count : GetSnakeCounts(world)) sum += count;
  return sum;
}

}  // namespace Game::SnakeUtils
