/*
 * Drags a snake over a small board and follows the scale and material of the tiles under it:
 * pressed and lit on entering, still pressed but dark while it rests, and back to full size once
 * it has left.
 */
#include "Game/Scripts/GridCellModel/GridCellModel.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

struct Tile {
  Vec3 scale{0};
  std::shared_ptr<Material> material;
  bool isLit = false;
};

// The tile that lies there; a scale of 0 when there is none.
Tile tileAt(const LevelRun& run, Vec2i cell) {
  const GridComp& grid = run.GetWorld().Q().Singleton<GridComp>().Get<GridComp>();
  Tile found;
  run.GetWorld().Q().For([&](const GridCellModelComp& tile, const TransformComp& place) {
    if (grid.WorldPosToGridPos(place.transform->Position()) != cell) return;
    found = {place.transform->LocalScale(), tile.meshRenderer->material,
             tile.meshRenderer->material != tile.defaultMaterial};
  });
  return found;
}

TEST(GridCellModel, GivesWayAndLightsUpWhileASnakeStepsOnIt) {
  // The rows are written from the far side, so the wall in the last one is cell 0,0. The snake
  // starts on 1,0 and 2,0.
  LevelRun run(
      R"({ "name": "Tiles", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "#..."], "legend": { "R": { "hole": "Red" } },
                    "snakes": [ { "id": "a", "type": "Red", "body": "1,0 R" } ] })");
  EXPECT_EQ(tileAt(run, {0, 0}).scale, Vec3(0)) << "a wall has no tile";
  EXPECT_EQ(tileAt(run, {1, 0}).scale, Vec3(1)) << "resting from the start: not pressed yet";

  run.Press({1, 0});
  run.Hold({1, 1}, 10);
  const Tile first = tileAt(run, {1, 1}), second = tileAt(run, {1, 0});
  EXPECT_LT(first.scale.x, 1);
  EXPECT_TRUE(first.isLit && second.isLit);
  EXPECT_FALSE(tileAt(run, {3, 2}).isLit);

  // Long enough for the light to run out, though the snake has not moved off.
  run.Hold({1, 1}, 120);
  EXPECT_NEAR(tileAt(run, {1, 1}).scale.x, 0.93f, 0.01f) << "as long as it lies there";
  EXPECT_FALSE(tileAt(run, {1, 1}).isLit);
  EXPECT_NEAR(tileAt(run, {2, 0}).scale.x, 1, 0.01f) << "left long ago";

  // Stops at the first frame in which the tile is lit, before the light can fade. Both 3,1 and 1,1
  // have an even sum, so they share a default material and with it the lit one.
  for (int frames = 0; frames < 60 && !tileAt(run, {3, 1}).isLit; ++frames) run.Hold({3, 1});
  EXPECT_EQ(tileAt(run, {3, 1}).material, first.material) << "one lit material for all tiles of a kind";
}

}  // namespace
}  // namespace Game
