#pragma once
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "ecs_bridge/GameObjectEntity.h"

// What the things on a board have in common.
namespace Game::BoardObject {

// Everything that has the component holds the cell below it.
template <Ecs::Component C>
void TakeCells(World& world) {
  const GridComp& grid = GameGrid(world);
  world.Q().Include<C>().For([&](Entity thing, const TransformComp& place) {
    grid.SetCell(thing, grid.WorldPosToGridPos(place.transform->Position()));
  });
}

struct HasLeftComp {};                                 // it is still seen for a moment, but will hold no cell again
void Leave(Entity thing);                              // gives back the cell below it
void Swing(Entity thing);                              // it was hit
void BreakAway(Entity thing, float shrinking = 0.2f);  // it swells, shrinks for so many seconds and is gone

Vec2i StepTo(std::string_view side);  // "left"

// For things that reach over cells without a sign there, or lie in a layer above: fails, with the place of `word`,
// where another thing holds the cell. The second minds snakes, too.
void CheckIsNotTaken(const WordOwner&, Vec2i cell, const Json& word, std::string_view what);
void CheckIsFree(const WordOwner&, Vec2i cell, const Json& word, std::string_view what);

}  // namespace Game::BoardObject
