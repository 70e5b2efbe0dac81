/*
 * Turns the level word "box" into a box on the board. The check refuses a shape that is no full
 * rectangle; then makeBox clones a template of the right size and stores on it the axes and the
 * cells, counted from its lowest left one. Awake reads these back to show the fitting arrows and
 * to take the cells in the grid, so pivot and offsets have to agree. Update just brings back a
 * model that was left tiny.
 */
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MovableBox/MovableBox.h"
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"

namespace Game {

VES_COMPONENTS(MovableBoxComp, MovableBoxMovementComp)
SYSTEM_PHASES(MovableBoxSystem, Awake, Update)

namespace {

// From its lowest left cell to its highest right one.
std::pair<Vec2i, Vec2i> corners(const BoardThing& thing) {
  std::pair corners{thing.cells.front(), thing.cells.front()};
  for (Vec2i cell : thing.cells) corners = {glm::min(corners.first, cell), glm::max(corners.second, cell)};
  return corners;
}

// The area between the corners equals the number of cells only if none is missing. Cells (0,0),
// (1,0) and (0,1) span 2 by 2, which is 4 and not 3, so they fail.
void checkRectangle(const Json& axes, const WordOwner& owner) {
  const auto [low, high] = corners(*owner.thing);
  const Vec2i size = high - low + 1;
  if (static_cast<std::size_t>(size.x * size.y) != owner.thing->cells.size()) axes.Fail("a box is a rectangle");
}

GameObject& makeBox(const BoardThing& thing, const Json& axes, LevelBuilder& builder) {
  const auto [low, high] = corners(thing);
  const Vec2i size = high - low + 1;
  const Vec3 pivot = builder.WorldPosition(low);
  // The box stands halfway between its two corner cells, while its pivot is put on the lowest one.
  GameObject& box = Clone(LevelBuilder::Template("MovableBox", {{"width", size.x}, {"height", size.y}}),
                          {.position = (pivot + builder.WorldPosition(high)) * 0.5f, .rotation = kNoRotation});
  auto& comp = *box.Get<GameObjectEntity>()->Find<MovableBoxComp>();
  comp.pivotTransform->transform.SetPosition(pivot);
  comp.pointOffsets.clear();
  // Awake adds these offsets to the cell of the pivot, so both must start from the same corner.
  for (Vec2i cell : thing.cells) comp.pointOffsets.push_back(cell - low);
  // Each axis is shut only by the other's name, so "xy" opens both.
  comp.xMovement = axes.AsText() != "y";
  comp.yMovement = axes.AsText() != "x";
  return box;
}

}  // namespace

LEVEL_WORDS({.place = kBoard,  // the ways it can go
             .word = "box",
             .value = Value::OneOf("x", "y", "xy"),
             .mechanic = MechanicType::MovableBox,
             .join = LevelWord::Join::Sides,
             .isSolid = true,
             .check = checkRectangle,
             .make = makeBox})

void MovableBoxSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, const MovableBoxComp& box) {
    // In the order of arrowModels: both ways, sideways only, up and down only. At most one of them
    // is true.
    const std::array shown{box.xMovement && box.yMovement, box.xMovement && !box.yMovement,
                           !box.xMovement && box.yMovement};
    for (std::size_t i = 0; i < shown.size(); ++i)
      if (box.arrowModels[i]) box.arrowModels[i]->SetActive(shown[i]);
    const Vec2i pivot = grid.WorldPosToGridPos(box.pivotTransform->transform.Position());
    for (Vec2i offset : box.pointOffsets) grid.SetCell(entity, pivot + offset);
  });
}

// The model has left its box to glide after it: one that was hidden with it comes back by itself.
void MovableBoxSystem::Update() {
  Q().Include<MovableBoxComp>().For([](const TransformComp& box, const SteeringMovementComp& steering) {
    Transform& model = steering.model->transform;
    // These are lengths of the whole scale vector, about 1.73 at full size. A model between the
    // two limits is left alone.
    if (glm::length(box.transform->LocalScale()) > 0.9f && glm::length(model.LocalScale()) < 0.1f)
      model.SetLocalScale(Vec3(1));
  });
}

}  // namespace Game
