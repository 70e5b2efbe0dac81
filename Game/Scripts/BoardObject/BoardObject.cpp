#include "Game/Scripts/BoardObject/BoardObject.h"

#include "core/tween/EntityTween.h"

namespace Game::BoardObject {

void Leave(Entity thing) {
  const GridComp& grid = GameGrid(thing.world());
  Release(grid, thing, grid.WorldPosToGridPos(GetTransform(thing).Position()));
}

void Swing(Entity thing) {
  ForceCompleteTween(thing);
  Tween(thing).Swing(0.2f, AngleAxis(20, kForward), 5);
}

void BreakAway(Entity thing) {
  ForceCompleteTween(thing);
  Tween(thing).ScaleToRelative(0.1f, Vec3(1.1f)).ScaleTo(0.2f, Vec3(0)).Callback([thing] { thing.Destroy(); });
}

}  // namespace Game::BoardObject
