#pragma once
#include <array>
#include <span>
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "core/KeyLocks.h"
#include "core/PathMath.h"
#include "core/grid/Grid.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// The body of a snake. While it rests or is dragged, its cells hold it on the board, and no others do.
struct SnakeComp {
  TovriType type = TovriType::None;
  std::vector<Vec2i> pointsGrid;              // its cells, head first, each beside the next
  std::vector<Vec3> pointsWorld;              // from the middle of the head's cell to that of the tail's, evenly spaced
  std::vector<Vec3> interpolatedPointsWorld;  // follow them softly: what is drawn
  int snakeWorldPointsCount = 0;              // of pointsWorld, whatever the snake does
  Vec3 headMovement{0}, tailMovement{0};      // of the drawn ends in the last frame
};
VES_FIELDS(SnakeComp, type)

enum class SnakePartType { Start, End };  // the head, the tail
VES_ENUM(SnakePartType, Start, End)

// What the snake may do. Every feature that forbids something adds a key of its own.
struct SnakeInteractionComp {
  KeyLocks headEnterHoleLockers, tailEnterHoleLockers;
  KeyLocks inputLockers;                      // a press on it is refused
  KeyLocks ignoreInputLogicLockers;           // a press doesn't find it, and takes the next one
  KeyLocks headGrabLockers, tailGrabLockers;  // a press on this end is refused
  KeyLocks refusalLockers;                    // a kind answers refused presses in a way of its own

  bool CanBeHeldBy(SnakePartType end) const {
    return inputLockers.IsOpen() && (end == SnakePartType::Start ? headGrabLockers : tailGrabLockers).IsOpen();
  }
  const KeyLocks& EnterHoleLockers(SnakePartType end) const {
    return end == SnakePartType::Start ? headEnterHoleLockers : tailEnterHoleLockers;
  }
  void SetBothEnterHoleLockers(std::string_view key, bool lock) {
    headEnterHoleLockers.Set(key, lock);
    tailEnterHoleLockers.Set(key, lock);
  }
};
VES_FIELDS(SnakeInteractionComp)

// A snake in a level file: one part a cell. The kinds' components lie on the parts, and their systems carry them over
// to the snake that was made of them.
struct SnakePartComp {
  Ref<GameObject> snakePrefab;
  Entity ownerSnakeEntity;  // the snake, once it is made
};
VES_FIELDS(SnakePartComp, snakePrefab)

struct SnakeHeadPartComp {
  std::vector<Ref<GameObject>> snakeParts;  // head first, itself included
};
VES_FIELDS(SnakeHeadPartComp, snakeParts)

// How many snakes of each colour are there.
using SnakeCounts = std::array<int, kTovriTypeCount>;

namespace SnakeUtils {

enum class Direction { Forward, Back };

// Lays `count` points along a path: the first where the walker stands, each next one `spacing` further. Past the path's
// end they lie on top of each other.
void LayAlong(Path path, PathWalker walker, int count, float spacing, Direction direction, std::vector<Vec3>& points);

int EdgeCount(float length);  // how many spaces between points such a length has

void InitializeSnakePoints(Entity snake, std::span<const Vec2i> cells);  // makes these its body
void HoldCells(Entity snake);                                            // those of its body, but none of its gaps
void SnapSnakeToGrid(Entity snake);                                      // puts its points back on its cells
void SnapWorldPointsByGridPoints(const GridComp&, int count, std::span<const Vec2i> cells, std::vector<Vec3>& points);

// The line in bows round the corners of its cells, which begin that far before them. Its ends stay where they are.
void RoundCorners(const std::vector<Vec3>& line, float reach, std::vector<Vec3>& rounded);

// Draws the line closer to where it belongs, and tells how far its ends moved. False once it is there.
bool FollowSoftly(const std::vector<Vec3>& goal, std::vector<Vec3>& drawn, Vec3& headMovement, Vec3& tailMovement);

SnakeCounts GetSnakeCounts(World&);
int GetSnakeCount(World&);

}  // namespace SnakeUtils
}  // namespace Game
