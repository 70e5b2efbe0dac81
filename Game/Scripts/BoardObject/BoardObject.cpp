/*
 * Small helpers for things that stand on the board: they give back a cell, play the tweens for a
 * hit or a break, and check a level file for cells that are taken twice. The checks read the
 * file's own things and snakes, not the grid of a running level.
 */
#include "Game/Scripts/BoardObject/BoardObject.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/tween/EntityTween.h"

namespace Game::BoardObject {

VES_COMPONENTS(HasLeftComp)

void Leave(Entity thing) {
  const GridComp& grid = GameGrid(thing.world());
  // The cell is found from where the thing is now, so this must come before it moves.
  Release(grid, thing, grid.WorldPosToGridPos(GetTransform(thing).Position()));
  thing.AddComponent<HasLeftComp>();
}

void Swing(Entity thing) {
  // A second hit would otherwise start in the middle of the swing, and the tilt would remain.
  ForceCompleteTween(thing);
  Tween(thing).Swing(0.2f, AngleAxis(20, kForward), 5);
}

void BreakAway(Entity thing, float shrinking) {
  ForceCompleteTween(thing);
  Tween(thing).ScaleToRelative(0.1f, Vec3(1.1f)).ScaleTo(shrinking, Vec3(0)).Callback([thing] { thing.Destroy(); });
}

Vec2i StepTo(std::string_view side) {
  // Whatever is not left, right or up counts as down.
  return side == "left" ? Vec2i(-1, 0) : side == "right" ? Vec2i(1, 0) : side == "up" ? Vec2i(0, 1) : Vec2i(0, -1);
}

void CheckIsNotTaken(const WordOwner& owner, Vec2i cell, const Json& word, std::string_view what) {
  const LevelFile& level = owner.level;
  if (!level.Contains(cell)) word.Fail(fmt::format("{} leaves the board", what));
  for (const BoardThing& thing : level.things)
    if (&thing != owner.thing && thing.Covers(cell) && std::ranges::any_of(thing.words.Members(), [](const auto& one) {
          const LevelWord& known = *FindLevelWord(kBoard, one.first);
          // A crate is named on its own, so it takes its cell whether or not its word is solid.
          return known.isSolid || known.word == "crate";
        }))
      word.Fail(fmt::format("{} lies on a cell that is taken, {},{}", what, cell.x, cell.y));
}

void CheckIsFree(const WordOwner& owner, Vec2i cell, const Json& word, std::string_view what) {
  CheckIsNotTaken(owner, cell, word, what);
  for (const SnakeLine& snake : owner.level.snakes)
    if (std::ranges::find(snake.cells, cell) != snake.cells.end())
      word.Fail(fmt::format("{} lies on snake {}", what, snake.id));
}

}  // namespace Game::BoardObject
