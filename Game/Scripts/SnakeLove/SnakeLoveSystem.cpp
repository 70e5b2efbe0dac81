/*
 * Finds free snakes whose heads face each other on adjoining cells and keeps an effect floating
 * between them. Update first creates the effects for new pairs, then goes through all effects, so
 * that a new one gets its place in the same call. An effect goes when one of its snakes is gone or
 * the heads are no longer neighbours.
 */
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/FrozenSnake/FrozenSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelBuilder.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"
#include "Game/Scripts/SnakeLove/SnakeLove.h"

namespace Game {

VES_COMPONENTS(SnakeLoveComp)

namespace {

bool looksAt(const SnakeComp& snake, const SnakeComp& other) {
  // The cell ahead is the head plus the step from neck to head: head 2,2 and neck 1,2 give 3,2. A
  // single cell has no direction, so it looks at nobody.
  const std::vector<Vec2i>& cells = snake.pointsGrid;
  return cells.size() > 1 && !other.pointsGrid.empty() && 2 * cells[0] - cells[1] == other.pointsGrid.front();
}

}  // namespace

bool SnakeLoveSystem::IsLoveExists(World& world, Entity snake1, Entity snake2) {
  bool exists = false;
  world.Q().For([&](const SnakeLoveComp& love) {
    // Either order counts, since the nested loops in Update meet a pair twice, as one and other
    // and the other way round.
    exists = exists || (love.snake1Entity == snake1 && love.snake2Entity == snake2) ||
             (love.snake1Entity == snake2 && love.snake2Entity == snake1);
  });
  return exists;
}

void SnakeLoveSystem::Update() {
  const GridComp& grid = GameGrid(world());
  const auto free = Q().Exclude<ConnectedSnakeComp, FrozenSnakeComp, KeyHolderSnakeComp, LockedSnakeComp>();
  free.For([&](Entity one, const SnakeComp& snake) {
    free.For([&](Entity other, const SnakeComp& otherSnake) {
      if (!looksAt(snake, otherSnake) || !looksAt(otherSnake, snake) || IsLoveExists(world(), one, other)) return;
      SnakeLoveComp& love = Instantiate(world(), LevelBuilder::Template("LoveEffect")).GetComponent<SnakeLoveComp>();
      love.snake1Entity = one;
      love.snake2Entity = other;
    });
  });
  Q().For([&](Entity effect, const SnakeLoveComp& love, const TransformComp& place) {
    if (!love.snake1Entity.IsAlive() || !love.snake2Entity.IsAlive()) return effect.Destroy();
    const Vec2i head1 = love.snake1Entity.GetComponent<SnakeComp>().pointsGrid.front(),
                head2 = love.snake2Entity.GetComponent<SnakeComp>().pointsGrid.front();
    // Facing is asked for at the start alone; after that the pair lasts as long as the heads
    // adjoin.
    if (!IsNeighbor(head1, head2)) return effect.Destroy();
    place.transform->SetPosition((grid.GridPosToWorldPos(head1) + grid.GridPosToWorldPos(head2)) * 0.5f + kUp * 0.25f);
  });
}

}  // namespace Game
