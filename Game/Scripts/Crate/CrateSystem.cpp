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

VES_COMPONENTS(CrateComp)
SYSTEM_PHASES(CrateSystem, Awake, Update)

namespace {

// One object for all cells. It stands in their middle, where its number is.
GameObject& MakeCrate(const BoardThing& thing, const Json& count, LevelBuilder& builder) {
  Vec3 middle(0);
  for (Vec2i cell : thing.cells) middle += builder.WorldPosition(cell) / static_cast<float>(thing.cells.size());
  GameObject& crate = Clone(LevelBuilder::Template("Crate", {{"text", std::to_string(count.AsInt())}}),
                            {.position = middle, .rotation = kNoRotation});
  auto& comp = *crate.Get<GameObjectEntity>()->Find<CrateComp>();
  comp.requiredSnakes.left = count.AsInt();
  for (Vec2i cell : thing.cells) {
    const Tile8 tile = GetTile(PatternAround(cell, [&](Vec2i near) { return thing.Covers(near); }));
    Clone(LevelBuilder::Template("CrateTile", {{"kind", tile.kind}}),
          {.parent = &crate.transform,
           .position = builder.WorldPosition(cell),
           .rotation = AngleAxis(static_cast<float>(-tile.zRotation), kUp)});
    comp.parts.push_back({cell, {}});
  }
  return crate;
}

void LockSnake(Entity snake, bool lock) {
  snake.GetComponent<SnakeInteractionComp>().inputLockers.Set(LockConstants::CrateSnakeKey, lock);
  SnakeModelActiveness& shown = snake.GetComponent<SnakeModelComp>().snakeModelActiveness;
  shown.headAnimatorLockers.Set(LockConstants::CrateSnakeKey, lock);
  shown.SetAllLegInActivators(LockConstants::CrateSnakeKey, lock);
}

// Heads are higher than crates.
void HideHead(Entity snake, bool hide) {
  snake.GetComponent<SnakeModelComp>().snakeModelActiveness.headInActivators.Set(LockConstants::CrateSnakeKey, hide);
}

void LockHole(Entity hole, bool lock) {
  hole.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::HoleBlockedByCrate, lock);
}

// Whatever might stick out: a hole's rim and its ice, too.
void Show(Entity thing, bool shown) {
  if (!thing.IsAlive() || thing.HasComponent<SnakeComp>()) return;
  GetTransform(thing).SetLocalScale(Vec3(shown ? 1.0f : 0.0f));
  if (thing.HasComponent<FrozenHoleComp>()) Show(thing.GetComponent<FrozenHoleComp>().iceEntity, shown);
}

}  // namespace

// What a gate, a ribbon, a box or a hose holds may change, also below a crate.
LEVEL_WORDS({.place = kBoard,
             .word = "crate",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::Crate,
             .join = LevelWord::Join::Corners,
             .notWith = {"gate", "ribbon", "box", "vacuum"},
             .make = MakeCrate})

void CrateSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, CrateComp& crate) {
    const auto addOnce = [](std::vector<Entity>& all, Entity one) {
      if (std::ranges::find(all, one) == all.end()) all.push_back(one);
    };
    for (CrateComp::Part& part : crate.parts) {
      part.inside = grid.GetCell(part.cell);
      if (part.inside.HasComponent<SnakeComp>())
        addOnce(crate.insideSnakeEntities, part.inside);
      else if (part.inside.HasComponent<HoleComp>())
        addOnce(crate.insideHoleEntities, part.inside);
      if (part.inside.HasComponent<SnakeComp>() &&
          part.inside.GetComponent<SnakeComp>().pointsGrid.front() == part.cell)
        HideHead(part.inside, true);
      Show(part.inside, false);
      Show(GameGround(world()).At(part.cell).apple, false);
      grid.SetCell(entity, part.cell);
    }
    for (Entity snake : crate.insideSnakeEntities) LockSnake(snake, true);
    for (Entity hole : crate.insideHoleEntities) LockHole(hole, true);
  });
}

void CrateSystem::Update() {
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity entity, CrateComp& crate) {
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
  ForceCompleteTween(counter);
  Tween(counter).ShakeScale(0.6f, Vec3(1.2f), 2);
  InstantiateSound(world(), *crate.hitSoundPrefab);
}

void CrateSystem::breakOpen(Entity entity, const CrateComp& crate) {
  const GridComp& grid = GameGrid(world());
  for (const CrateComp::Part& part : crate.parts) {
    Release(grid, entity, part.cell);
    if (part.inside.IsAlive() && !part.inside.HasComponent<BoardObject::HasLeftComp>()) {  // it may go before the crate
      grid.SetCell(part.inside, part.cell);
      Show(part.inside, true);
    }
    Show(GameGround(world()).At(part.cell).apple, true);
    Instantiate(world(), *crate.destroyEffectPrefab, {.position = grid.GridPosToWorldPos(part.cell) + kUp});
  }
  for (Entity snake : crate.insideSnakeEntities)
    if (snake.IsAlive()) {
      LockSnake(snake, false);
      HideHead(snake, false);
    }
  for (Entity hole : crate.insideHoleEntities)
    if (hole.IsAlive()) LockHole(hole, false);
  InstantiateSound(world(), *crate.breakSoundPrefab);
  entity.Destroy();
}

}  // namespace Game
