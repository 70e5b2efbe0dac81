/*
 * Stretches a ribbon between two holders on the board. The check demands two ends in one line with
 * free cells between them, which lets Awake walk from one end to the other in single steps. Awake
 * creates the ribbon, fills its points for drawing and its cells for blocking, and enters it in
 * the grid. Render passes the points on to the line renderer when they differ.
 */
#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Ribbon/Ribbon.h"

namespace Game {

VES_COMPONENTS(RibbonHolderComp, RibbonComp)
SYSTEM_PHASES(RibbonHolderSystem, Awake)
SYSTEM_PHASES(RibbonSystem, Render)

namespace {

void checkRibbon(const Json& word, const WordOwner& owner) {
  std::vector<Vec2i> ends;
  for (const BoardThing& thing : owner.level.things)
    if (thing.words.Find("ribbon")) ends.push_back(thing.cells.front());
  // The words of the whole level are counted, so a lone end is refused just like a third one.
  if (ends.size() != 2) word.Fail("a level has two ends of a ribbon, or none");
  const Vec2i way = ends[1] - ends[0];
  if (way.x != 0 && way.y != 0) word.Fail("the two ends of a ribbon lie in one row or column");
  // One part of the way is zero here, so its sign is a step of one cell: from (0,1) to (3,1) it
  // checks (1,1) and (2,1). Ends out of line, such as (0,0) and (2,1), would give the step (1,1)
  // and never meet.
  for (Vec2i cell = ends[0] + glm::sign(way); cell != ends[1]; cell += glm::sign(way))
    BoardObject::CheckIsFree(owner, cell, word, "this ribbon");
}

}  // namespace

LEVEL_WORDS({.place = kBoard,
             .word = "ribbon",
             .mechanic = MechanicType::ScissorRope,
             .isSolid = true,
             .check = checkRibbon,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("RibbonHolder", thing.cells.front());
             }})

void RibbonHolderSystem::Awake() {
  std::array<Entity, 2> ends;
  // A level without a ribbon ends here.
  if (Q().Include<RibbonHolderComp>().GetEntities(ends) != 2) return;
  const GridComp& grid = GameGrid(world());
  const auto& holder = ends[0].GetComponent<RibbonHolderComp>();
  const Entity entity = Instantiate(world(), *holder.ropeEntityPrefab);
  auto& ribbon = entity.GetComponent<RibbonComp>();
  const auto placeOf = [](Entity end) {
    return end.GetComponent<RibbonHolderComp>().ribbonConnectPointTransform->transform.Position();
  };
  const Vec3 line[] = {placeOf(ends[0]), placeOf(ends[1])};
  PathWalker walker = PathMath::GetStartWalker(line);
  // The start is added before the first step; the points then follow at steps of 0.1.
  do {  // its pattern bends with it
    ribbon.points.push_back(walker.currentPosition);
  } while (!PathMath::Walk(line, walker, 0.1f));

  const Vec2i last = grid.WorldPosToGridPos(line[0]);
  Vec2i cell = grid.WorldPosToGridPos(line[1]);
  const Vec2i step = glm::sign(last - cell);
  // Runs from the second end back to the first and includes both, so the cells of the holders now
  // belong to the ribbon in the grid as well.
  for (ribbon.gridPoints.push_back(cell); cell != last;) ribbon.gridPoints.push_back(cell += step);
  for (Vec2i covered : ribbon.gridPoints) grid.SetCell(entity, covered);
}

// It lies still: drawn once, and again when somebody changes its points.
void RibbonSystem::Render() {
  Q().For([](const RibbonComp& ribbon) {
    // A reference to the renderer's own list, so what was drawn last serves as the mark of whether
    // the mesh is out of date.
    std::vector<Vec3>& drawn = ribbon.lineRenderer3D->pathData.positions;
    if (drawn == ribbon.points) return;
    drawn = ribbon.points;
    ribbon.lineRenderer3D->UpdateMesh();
  });
}

}  // namespace Game
