/*
 * Draws the chain between a tied snake and its spool anew each frame. A path is collected from the
 * way the snake has made, positions are taken along it at equal distances, and link models are
 * laid on them. The positions stay in the component, where the effects of a breaking chain are
 * placed by them.
 */
#include <algorithm>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/TiedSnake/TiedSnake.h"
#include "engine/Random.h"

namespace Game {

SYSTEM_PHASES(TiedSnakeChainSystem, Render)

namespace {

constexpr float kBetweenLinks = 0.25f;
constexpr float kHeight = 0.5f, kNearBelt = 0.2f;  // above the ground, and still higher towards the belt

}  // namespace

void TiedSnakeChainSystem::Render() {
  Q().For([this](Entity entity, TiedSnakeChainComp& chain) {
    if (!chain.connectedSnakeEntity.HasComponent<SnakeTiedComp>()) return entity.Destroy();
    collectPath(chain);
    std::vector<Vec3>& positions = chain.chainPositionList;
    positions.clear();
    PathWalker walker = PathMath::GetStartWalker(path);
    do positions.push_back(walker.currentPosition);
    while (!PathMath::Walk(path, walker, kBetweenLinks));

    while (chain.chainPartList.size() < positions.size()) {
      chain.chainPartList.push_back(Clone(*chain.chainPrefab, {.parent = &GetTransform(entity)}));
      // The twist is drawn once a link, so it doesn't flicker from frame to frame.
      chain.chainLocalRotationOffsetList.push_back(Random::Range(-30.0f, 30.0f));
    }
    // A crate over the tail hides what hangs on it there, too.
    const GridComp& grid = GameGrid(world());
    const Vec2i tail = chain.connectedSnakeEntity.GetComponent<SnakeComp>().pointsGrid.back();
    const bool isTailSeen = chain.connectedSnakeEntity.GetComponent<SnakeTiedComp>().chainBeltModel->ActiveSelf();
    for (std::size_t i = 0; i < chain.chainPartList.size(); ++i) {
      GameObject& link = *chain.chainPartList[i];
      // A link needs the position after it, too, so 5 positions carry 4 links. When the chain gets
      // shorter, spare models are hidden and kept for later; the first test also keeps them from
      // reading past the positions.
      link.SetActive(i + 1 < positions.size() && (isTailSeen || grid.WorldPosToGridPos(positions[i]) != tail));
      if (!link.ActiveSelf()) continue;
      const bool stands = i % 2 == 1;  // neighbours reach into each other at right angles
      const Vec3 place = stands && i > 0 ? (positions[i - 1] + positions[i + 1]) * 0.5f : positions[i];
      link.transform.SetPose(place,
                             LookRotation(positions[i + 1] - positions[i > 0 ? i - 1 : 0]) *
                                 AngleAxis((stands ? 90.0f : 0.0f) + chain.chainLocalRotationOffsetList[i], kForward));
    }
  });
}

void TiedSnakeChainSystem::collectPath(const TiedSnakeChainComp& chain) {
  const GridComp& grid = GameGrid(world());
  const SnakeTiedComp& tied = chain.connectedSnakeEntity.GetComponent<SnakeTiedComp>();
  const std::size_t snakeLength = chain.connectedSnakeEntity.GetComponent<SnakeComp>().pointsGrid.size();
  const Vec3 spool = GetTransform(chain.spoolEntity).Position();
  path = {spool - kUp * 2.0f, spool};
  // The snake's own cells come last in the way, and of them only the tail's is used: with a way of
  // 6 and a snake of 2, i runs from 0 to 4.
  for (std::size_t i = 0; i + snakeLength <= tied.snakeMovedPointsGrid.size(); ++i)
    path.push_back(grid.GridPosToWorldPos(tied.snakeMovedPointsGrid[i]) + kUp * kHeight);
  for (std::size_t i = path.size() - std::min<std::size_t>(path.size(), 3); i < path.size(); ++i)
    path[i] += kUp * kNearBelt;
  const Vec3 belt = tied.chainBeltModel->transform.Position() + kUp * kNearBelt;
  // Less than a cell from the point before the tail's cell, the belt hasn't reached the middle of
  // that cell, and the chain would run past the belt and back.
  if (glm::distance(belt, path[path.size() - 2]) < grid.description.cellSize.x) path.pop_back();
  path.push_back(belt);
  std::ranges::reverse(path);
}

}  // namespace Game
