/*
 * Gives each new pair of scissors a snake and the cell its tail will end in, then flies them there
 * and cuts. The choice lowers the planned length in CutSnakeComp at once, while a coroutine
 * shortens the body later, so further scissors count from the plan and not from the cells. The
 * queue in the same component makes them cut in the order they were chosen. Scissors that find no
 * snake turn into a time booster.
 */
#include <algorithm>

#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/FrozenSnake/FrozenSnake.h"
#include "Game/Scripts/HoleCarrierSnake/HoleCarrierSnake.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/MatryoshkaSnake/MatryoshkaSnake.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "Game/Scripts/TiedSnake/TiedSnake.h"
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"
#include "app/CrashReport.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Random.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"

namespace Game {

VES_COMPONENTS(TailCutterBoosterComp, SnakeCutPartComp, CutSnakeComp)
SYSTEM_PHASES(TailCutterBoosterSystem, Update)

namespace {

// What a cut must leave of it: the cell that carries a crossbow stays.
int shortestLength(Entity snake) {
  constexpr int kShortest = BoosterSettings::SnakeMinLengthForTailCutter;
  if (!snake.HasComponent<TurretHolderComp>()) return kShortest;
  // With the crossbow at index 4, cells 0 to 4 have to stay, so the answer is 5 if kShortest is
  // less.
  return std::max(kShortest, snake.GetComponent<TurretHolderComp>().snakePartIndex + 1);
}

template <class... Kinds>
bool isAnyOf(Entity snake) {
  return (snake.HasComponent<Kinds>() || ...);
}

// `length` is the planned length, which is less than the cells in `body` while other scissors are
// still on their way. At least one cell must be left to cut, and the whole body has to be in the
// open, the end that would go included.
bool isCuttable(Entity snake, const SnakeComp& body, int length) {
  if (isAnyOf<FrozenSnakeComp, LockedSnakeComp, ConnectedSnakeComp, MatryoshkaSnakeComp, SnakeTiedComp, WorkerSnakeComp,
              HollowSnakeComp, HoleCarrierSnakeComp>(snake))
    return false;
  const GridComp& grid = GameGrid(snake.world());
  const GridContainer<CellGround>& ground = GameGround(snake.world());
  const auto isInTheOpen = [&](Vec2i cell) {  // not under a crate, on a skate or in smoke
    return grid.GetCell(cell) == snake && ground.GetCell(cell).smoke.IsNull();
  };
  return length > shortestLength(snake) && std::ranges::all_of(body.pointsGrid, isInTheOpen);
}

void popIn(Entity scissors) {
  ForceCompleteTween(scissors);
  Tween(scissors).ScaleTo(0.1f, Vec3(1.7f)).ScaleTo(0.1f, Vec3(1.3f)).ScaleTo(0.1f, Vec3(1.5f));
}

Routine RiseTo(Entity scissors, Vec3 goal) {
  Transform& place = GetTransform(scissors);
  for (;;) {
    const float distance = glm::distance(place.Position(), goal);
    place.SetPosition(MoveTowards(place.Position(), goal, 10 * distance * distance * Time::Delta()));
    if (glm::distance(place.Position(), goal) < 0.1f) co_return;
    co_await Frame();
  }
}

// To before the camera, over the place of the cut. `towardsTail` is a step of the body there.
Routine Approach(Entity scissors, Vec3 cut, Vec3 towardsTail) {
  TailCutterBoosterComp cutter = scissors.GetComponent<TailCutterBoosterComp>();
  Transform& place = GetTransform(scissors);
  if (towardsTail.z > 0.9f) towardsTail = -kForward;  // never upside down
  for (;;) {
    // An extra frame passes here in each round while the timer runs, yet the step below is for one
    // frame, which halves the speed. The timer, too, then counts one frame in two.
    if (!cutter.waitTimer.Update(Time::Delta())) co_await Frame();
    const Camera& camera = *Camera::Main();
    // Found anew each round, so a moving camera doesn't leave them beside the cut.
    const Vec3 goal = camera.ScreenToWorld(
        Vec3(Vec2(camera.WorldToScreen(cut)), BoosterLevelIntroSystem::BoosterSpawnDistanceToCamera));
    place.SetRotation(Slerp(place.Rotation(), LookRotation(-goal, towardsTail) * AngleAxis(-45, kRight),
                            std::min(Time::Delta() * 5, 1.0f)));
    // The speed grows with the distance from where the rise ended: 2 units away it is 7 a second.
    // It begins near zero, so a least step of 0.001 gets them going.
    const float speed = glm::distance(place.Position(), cutter.targetUpPos) * 3.5f;
    place.SetPosition(MoveTowards(place.Position(), goal, std::max(speed * Time::Delta(), 0.001f)));
    if (glm::distance(place.Position(), goal) < 0.01f) co_return;
    co_await Frame();
  }
}

// The cells behind that one are free, and what lay there falls off.
void cut(Entity snake, int lastCell, const TailCutterBoosterComp& cutter) {
  const GridComp& grid = GameGrid(snake.world());
  SnakeComp& body = snake.GetComponent<SnakeComp>();
  // From the old end to the new one: with 6 cells and lastCell 2 it gets cells 5, 4, 3 and then 2,
  // which the snake keeps, so the fallen end starts where the body stops.
  std::vector<Vec3> line;
  const auto addEnd = [&] { line.push_back(grid.GridPosToWorldPos(body.pointsGrid.back())); };
  while (static_cast<int>(body.pointsGrid.size()) > lastCell + 1) {
    addEnd();
    Release(grid, snake, body.pointsGrid.back());
    body.pointsGrid.pop_back();
    body.snakeWorldPointsCount -= SnakeUtils::EdgeCount(grid.description.cellSize.x);
  }
  addEnd();
  SnakeUtils::SnapSnakeToGrid(snake);
  body.interpolatedPointsWorld = body.pointsWorld;
  SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  model.snakeBodyLineRenderer3D->renderDirty = true;
  model.PlaceLegs(PathMath::GetLength(body.pointsWorld));

  Instantiate(snake.world(), *cutter.cutParticlePrefab, {.position = line.back() + kUp});
  InstantiateSound(snake.world(), *cutter.cutSoundEntityPrefab);
  SnakeCutPart::Drop(snake, *cutter.snakeCutPartPrefab, line);
}

Routine GoAfter(Entity words, float seconds) {
  co_await WaitSeconds(seconds);
  words.Destroy();
}

}  // namespace

void TailCutterBoosterSystem::Update() {
  Q().Include<CollectBoosterComp>().For([this](Entity scissors, TailCutterBoosterComp& cutter) {
    // The flag is set as it is read, so a snake is chosen once, and one coroutine started, for
    // each pair.
    if (!std::exchange(cutter.init, true)) chooseSnake(scissors, cutter);
    Transform& model = cutter.modelTransform->transform;
    model.SetLocalPosition(
        MoveTowards(model.LocalPosition(), cutter.cutPosTransform->transform.LocalPosition(), 0.1f * Time::Delta()));
  });
  Q().For([](Entity entity, SnakeCutPartComp& part) { SnakeCutPart::Update(entity, part); });
}

void TailCutterBoosterSystem::chooseSnake(Entity scissors, TailCutterBoosterComp& cutter) {
  RecordedCut cut;
  if (recordedCuts.empty()) {
    cut = {GetCuttableSnake(), BoosterSettings::Get().tailCutterCutLength};
  } else {
    cut = recordedCuts.front();
    recordedCuts.pop_front();
  }
  // The snake may be Null or have gone since it was listed, so it must be known to be alive before
  // its components are read. The length is compared again because the list may be older than the
  // latest plans.
  if (cut.length < 1 || !cut.snake.IsAlive() ||
      cut.snake.GetComponent<CutSnakeComp>().currentLength <= shortestLength(cut.snake)) {
    SDK::CrashReportUtils::BonusTimeInsteadOfScissorsUsed();
    StartCoroutine(scissors, TailCutterToTimeBoosterAnimationR(scissors));
    return;
  }
  CutSnakeComp& plan = cut.snake.GetComponent<CutSnakeComp>();
  plan.boosterEntities.push_back(scissors);
  // With 6 cells, 2 to cut and 3 that must stay, the plan becomes 4, then 3, and a third pair is
  // turned away above. That check also means the plan loses at least one cell, so there is a cell
  // after the cut index for the animation to read.
  plan.currentLength = std::max(plan.currentLength - cut.length, shortestLength(cut.snake));
  cutter.targetSnakeEntity = cut.snake;
  cutter.targetSnakeCutIndex = plan.currentLength - 1;
  SDK::CrashReportUtils::ScissorsUsed(
      cut.snake.GetComponent<SnakeComp>().pointsGrid[static_cast<std::size_t>(cutter.targetSnakeCutIndex)]);
  StartCoroutine(scissors, TailCutterAnimationR(scissors));
}

// The list is filled again only when it is empty, so a snake taken from it waits until the others
// on it had their turn.
Entity TailCutterBoosterSystem::GetCuttableSnake() {
  if (cuttableSnakes.empty())
    Q().For([this](Entity snake, const SnakeComp& body, const CutSnakeComp& plan) {
      if (isCuttable(snake, body, plan.currentLength)) cuttableSnakes.push_back(snake);
    });
  if (cuttableSnakes.empty()) return Entity::Null;
  const auto taken = cuttableSnakes.begin() + Random::Range(0, static_cast<int>(cuttableSnakes.size()));
  const Entity snake = *taken;
  cuttableSnakes.erase(taken);
  return snake;
}

Routine TailCutterBoosterSystem::TailCutterAnimationR(Entity scissors) {
  const TailCutterBoosterComp cutter = scissors.GetComponent<TailCutterBoosterComp>();
  const Entity snake = cutter.targetSnakeEntity;
  if (cutter.instantiateWithTween) popIn(scissors);
  co_await RiseTo(scissors, cutter.targetUpPos);
  // It may have gone while they rose; then nothing is cut, and they only shrink away.
  if (snake.IsAlive()) {
    const GridComp& grid = GameGrid(world());
    const std::vector<Vec2i>& cells = snake.GetComponent<SnakeComp>().pointsGrid;
    const auto last = static_cast<std::size_t>(cutter.targetSnakeCutIndex);
    const Vec3 end = grid.GridPosToWorldPos(cells[last]), next = grid.GridPosToWorldPos(cells[last + 1]);
    co_await Approach(scissors, end, Normalized(next - end));
    while (snake.GetComponent<CutSnakeComp>().boosterEntities.front() != scissors) co_await Frame();

    Animator& animator = *cutter.animator;
    animator.Play("Base Layer.BoosterScissorsCutAnim");
    animator.Advance(0.01f);
    while (animator.NormalizedTime() < 0.15f) co_await Frame();
    cut(snake, cutter.targetSnakeCutIndex, cutter);
    // Leaving the queue lets the next pair cut, so it comes after the cells are gone.
    std::erase(snake.GetComponent<CutSnakeComp>().boosterEntities, scissors);
    while (animator.NormalizedTime() < 0.99f) co_await Frame();
  }
  // Update no longer moves their model from here on.
  scissors.RemoveComponent<TailCutterBoosterComp>();
  ForceCompleteTween(scissors);
  ShrinkAway(scissors, 0.1f);
}

// There is no snake to cut: they become more time.
Routine TailCutterBoosterSystem::TailCutterToTimeBoosterAnimationR(Entity scissors) {
  constexpr float kSecondsToRead = 3;
  const TailCutterBoosterComp cutter = scissors.GetComponent<TailCutterBoosterComp>();
  if (cutter.instantiateWithTween) {
    popIn(scissors);
    co_await WaitSeconds(0.3f);
  }
  co_await RiseTo(scissors, cutter.targetUpPos);
  if (!FindObject("NoSnakeToCut")) {
    const Entity words = Instantiate(world(), GetTemplate("NoSnakeToCut"));
    StartCoroutine(words, GoAfter(words, kSecondsToRead));
  }
  ForceCompleteTween(scissors);
  Tween(scissors).ScaleTo(0.1f, Vec3(0));
  co_await WaitSeconds(0.1f);
  const GameObject& clock = *GetInjection<PrefabReferences>()->timeBoosterEntityPrefab;
  // The clock appears where the scissors vanished. They stay, at size zero, until it is released,
  // because this coroutine runs on them.
  const Entity animation = BoosterLevelIntroSystem::Spawn(world(), clock, cutter.targetUpPos);
  while (!BoosterLevelIntroSystem::Release(animation)) co_await Frame();
  co_await Frame();
  scissors.Destroy();
}

}  // namespace Game
