/*
 * Builds one crate for all its cells, lets it take their place on the grid and gives them back
 * when it breaks. Awake remembers what each cell held, then hides and locks it; breakOpen undoes
 * this cell by cell. Between them Update counts down with the snakes that have got home. Snakes
 * are found by their cells rather than by what the grid holds, and may lie below several crates at
 * once.
 */
#include "Game/Scripts/Crate/Crate.h"

#include <algorithm>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/FrozenHole/FrozenHole.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "core/Sound.h"
#include "core/grid/TileGenerator8.h"
#include "core/tween/EntityTween.h"

namespace Game {

// The entities in the parts are filled in on Awake, so they mean nothing before that.
VES_COMPONENTS(CrateComp)
SYSTEM_PHASES(CrateSystem, Awake, Update)

namespace {

// One object for all cells. It stands in their middle, where its number is.
GameObject& makeCrate(const BoardThing& thing, const Json& count, LevelBuilder& builder) {
  Vec3 middle(0);
  // Each cell adds its share, so the sum is the mean: two cells at 0 and 1 give 0.5. For a crate
  // with a bend this point may lie beside its cells.
  for (Vec2i cell : thing.cells) middle += builder.WorldPosition(cell) / static_cast<float>(thing.cells.size());
  GameObject& crate = Clone(LevelBuilder::Template("Crate", {{"text", std::to_string(count.AsInt())}}),
                            {.position = middle, .rotation = kNoRotation});
  auto& comp = *crate.Get<GameObjectEntity>()->Find<CrateComp>();
  comp.requiredSnakes.left = count.AsInt();
  for (Vec2i cell : thing.cells) {
    // The picture of a tile follows from which cells around it belong to the same crate, so edges
    // and corners close up.
    const Tile8 tile = GetTile(PatternAround(cell, [&](Vec2i near) { return thing.Covers(near); }));
    Clone(LevelBuilder::Template("CrateTile", {{"kind", tile.kind}}),
          {.parent = &crate.transform,
           .position = builder.WorldPosition(cell),
           .rotation = AngleAxis(static_cast<float>(-tile.zRotation), kUp)});
    comp.parts.push_back({cell, {}});
  }
  return crate;
}

// Snakes are locked until the last crate over them is gone, also one over a gap or over a hole that they carry. Heads,
// and what snakes wear, are higher than crates.
void coverSnakes(World& world, Vec2i at, bool cover) {
  // All locks are set anew from the list of covered cells, not switched one by one. A snake of
  // five cells with 0, 1 and 4 covered gets its head back when 0 and 1 come free, but stays locked
  // because of 4.
  constexpr auto kKey = LockConstants::CrateSnakeKey;
  world.Q().For([&](const SnakeComp& snake, SnakeModelComp& model, SnakeInteractionComp& interaction) {
    const auto found = std::ranges::find(snake.pointsGrid, at);
    if (found == snake.pointsGrid.end()) return;
    // Cells are kept by their index in the snake, 0 being the head. Uncovering finds the same
    // entry only if the snake still lies as it did when it was covered.
    const auto cell = static_cast<int>(found - snake.pointsGrid.begin());
    SnakeModelActiveness& shown = model.snakeModelActiveness;
    // Erased first in both cases, so that no cell is in the list twice and one removal is enough.
    std::erase(shown.coveredCells, cell);
    if (cover) shown.coveredCells.push_back(cell);
    const bool isCovered = !shown.coveredCells.empty();
    interaction.inputLockers.Set(kKey, isCovered);
    shown.headAnimatorLockers.Set(kKey, isCovered);
    shown.SetAllLegInActivators(kKey, isCovered);
    shown.headInActivators.Set(kKey, shown.IsCovered(0));
  });
}

// The crate has its own key, so a hole that something else has locked stays locked when the crate
// breaks.
void lockHole(Entity thing, bool lock) {
  if (!thing.HasComponent<HoleInteractionComp>()) return;
  thing.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::HoleBlockedByCrate, lock);
}

// Whatever might stick out: a hole's rim and its ice, too.
void show(Entity thing, bool shown) {
  // A free cell, or a thing that has gone meanwhile, is passed over here. Snakes are left out
  // because they may be covered in part, which coverSnakes deals with.
  if (!thing.IsAlive() || thing.HasComponent<SnakeComp>()) return;
  // Showing sets the scale to 1 and not to what it was before, so whatever lies below must have
  // that scale.
  GetTransform(thing).SetLocalScale(Vec3(shown ? 1.0f : 0.0f));
  if (thing.HasComponent<FrozenHoleComp>()) show(thing.GetComponent<FrozenHoleComp>().iceEntity, shown);
}

}  // namespace

// What a gate, a ribbon, a box or a hose holds may change, also below a crate.
LEVEL_WORDS({.place = kBoard,
             .word = "crate",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::Crate,
             .join = LevelWord::Join::Corners,
             .notWith = {"gate", "ribbon", "box", "vacuum"},
             .make = makeCrate})

void CrateSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, CrateComp& crate) {
    for (CrateComp::Part& part : crate.parts) {
      // Must be read before the crate takes the cell below, or the crate would remember itself.
      part.inside = grid.GetCell(part.cell);
      coverSnakes(world(), part.cell, true);
      lockHole(part.inside, true);
      show(part.inside, false);
      show(GameGround(world()).At(part.cell).apple, false);
      grid.SetCell(entity, part.cell);
    }
  });
}

void CrateSystem::Update() {
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity entity, CrateComp& crate) {
    // Without news the text, the effects and the sounds are left alone, so a hit is shown once and
    // not in every frame.
    if (crate.requiredSnakes.Step(completed) == 0) return;
    crate.requiredSnakeCountText->text = std::to_string(crate.requiredSnakes.left);
    if (crate.requiredSnakes.left > 0)
      showHit(crate);
    else
      breakOpen(entity, crate);
  });
}

void CrateSystem::showHit(const CrateComp& crate) {
  const Entity counter = EntityOf(crate.requiredSnakeCountText->Owner());
  Instantiate(world(), *crate.damageEffectPrefab,
              {.position = crate.requiredSnakeCountText->transform().Position() + kUp * 0.1f});
  // A shake that still runs is brought to its end, so that the next one doesn't start from a scale
  // in between.
  ForceCompleteTween(counter);
  Tween(counter).ShakeScale(0.6f, Vec3(1.2f), 2);
  InstantiateSound(world(), *crate.hitSoundPrefab);
}

void CrateSystem::breakOpen(Entity entity, const CrateComp& crate) {
  const GridComp& grid = GameGrid(world());
  for (const CrateComp::Part& part : crate.parts) {
    // The crate gives up the cell first. It is handed back only to what is still there, otherwise
    // it stays free.
    Release(grid, entity, part.cell);
    if (part.inside.IsAlive() && !part.inside.HasComponent<BoardObject::HasLeftComp>()) {  // it may go before the crate
      grid.SetCell(part.inside, part.cell);
      show(part.inside, true);
    }
    coverSnakes(world(), part.cell, false);
    lockHole(part.inside, false);
    show(GameGround(world()).At(part.cell).apple, true);
    Instantiate(world(), *crate.destroyEffectPrefab, {.position = grid.GridPosToWorldPos(part.cell) + kUp});
  }
  InstantiateSound(world(), *crate.breakSoundPrefab);
  // Comes last, as the parts and prefabs are read from the crate's own component until here.
  entity.Destroy();
}

}  // namespace Game
