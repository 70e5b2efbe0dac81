/*
 * Carries a chosen snake to a hole of its own type. FindPickables maps the cells that block a
 * carried snake, gathers the open holes and pairs each snake that may be lifted with its best
 * hole; the targets of the tool and the use of it both rest on that list. UsePickerOnSnake then
 * starts the entry along an arc and leaves an event on the snake, which BeforeOnEnteringHole later
 * swaps for the usual one of a snake going home. The rest places the markers and finds the snake
 * under a finger.
 */
#include <algorithm>
#include <limits>
#include <tuple>

#include "Game/Scripts/GameUI/GameUISystem.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Hole/SnakePathGenerator.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"
#include "app/CrashReport.h"
#include "core/Sound.h"
#include "core/ui/UIMath.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(PickerToolComp, PickerUsedOnSnakeEventComp)
SYSTEM_PHASES(PickerToolSystem, Update, BeforeOnEnteringHole)

namespace {

constexpr float kReach = 2;  // how near to a body a finger must land

// On a skate it lies still, but can be lifted off.
bool snakeCanBePick(const SnakeInteractionComp& snake) {
  const std::vector<std::string>& keys = snake.inputLockers.Keys();
  // True as well for a snake with no locks at all. One end that may enter a hole is enough.
  const bool isFree = std::ranges::all_of(keys, [](const auto& key) { return key == LockConstants::SkateSnakeKey; });
  return isFree && (snake.headEnterHoleLockers.IsOpen() || snake.tailEnterHoleLockers.IsOpen());
}

// Who moves along one line isn't carried up or to the right across it.
bool isAcross(Entity snake, Vec2i way) {
  if (!snake.HasComponent<SingleDirectionSnakeComp>()) return false;
  const auto& line = snake.GetComponent<SingleDirectionSnakeComp>();
  // With a head at (1,1) and a hole at (1,3) the way is (0,2), so a snake that moves along x is
  // refused. A way of (0,1) is still allowed.
  return (line.xDirection && way.y >= 2) || (line.yDirection && way.x >= 2);
}

}  // namespace

void PickerToolSystem::Update() {
  // The timer moves on before UpdateTool, so a marker placed during that call bobs by the time of
  // this frame.
  Q().For([](PickerToolComp& picker) { picker.effectPositionTimer.UpdateLooped(Time::Delta()); });
  UpdateTool(Q().Include<PickerToolComp>().Singleton());
}

std::vector<PickerToolSystem::Pickable> PickerToolSystem::FindPickables() {
  const GridComp& grid = GameGrid(world());
  // findHole reads this map, so it has to be filled anew before any snake is looked at: the board
  // changes between calls.
  walls.Reset(grid.description.size);
  for (int i = 0; i < grid.description.CellCount(); ++i) {
    const Vec2i cell = grid.description.IdxToGridPos(i);
    walls.Set(cell, !CanMoveToCell(grid, GameGround(world()), cell, Mover::PickedSnake()));
  }
  std::vector<Entity> openHoles;
  Q().Include<HoleComp>().Exclude<TwoSidedHoleComp>().For([&](Entity hole, const HoleInteractionComp& interaction) {
    if (interaction.CanEnterSnake()) openHoles.push_back(hole);
  });
  std::vector<Pickable> found;
  Q().Include<SnakeComp>().For([&](Entity snake, const SnakeInteractionComp& interaction) {
    if (!snakeCanBePick(interaction)) return;
    const Entity hole = findHole(snake, openHoles);
    // findHole gives the null entity if no hole can be reached, and such a snake is left out.
    if (hole.IsAlive()) found.push_back({snake, hole});
  });
  return found;
}

// The one with the fewest other holes on the way, and among these the nearest.
Entity PickerToolSystem::findHole(Entity entity, const std::vector<Entity>& openHoles) const {
  const GridComp& grid = GameGrid(world());
  const SnakeComp& snake = entity.GetComponent<SnakeComp>();
  const Vec2i head = snake.pointsGrid.front();
  const auto isHole = [&](Vec2i cell) { return grid.GetCell(cell).HasComponent<HoleComp>(); };
  Entity best = Entity::Null;
  // Compared from left to right: first the holes on the way, then its length. A way of 9 cells
  // with one hole beats a way of 4 cells with two. The largest count as a start lets the first
  // real way win.
  std::tuple bestWay(std::numeric_limits<std::ptrdiff_t>::max(), std::size_t(0));
  std::vector<Vec2i> way;
  for (const Entity hole : openHoles) {
    const Vec2i target = grid.WorldPosToGridPos(GetTransform(hole).Position());
    if (hole.GetComponent<HoleComp>().type != snake.type || isAcross(entity, target - head)) continue;
    AStar::GetGridPath(head, target, walls, way);
    const std::tuple thisWay(std::ranges::count_if(way, isHole), way.size());
    // An empty way must be thrown out, for its (0, 0) would beat every real one. Of two equal ways
    // the earlier hole stays.
    if (way.empty() || thisWay >= bestWay) continue;
    best = hole;
    bestWay = thisWay;
  }
  return best;
}

std::vector<Entity> PickerToolSystem::FindTargets() {
  std::vector<Entity> snakes;
  for (const Pickable& one : FindPickables()) snakes.push_back(one.snake);
  return snakes;
}

// Any movement under way is completed before the entry begins. The path found by findHole served
// only for the choice; the snake itself follows a curve from the cell of its head to the hole,
// with its start going in first. The event added at the end is what BeforeOnEnteringHole looks
// for.
void PickerToolSystem::UsePickerOnSnake(const Pickable& picked) {
  const Vec2i head = picked.snake.GetComponent<SnakeComp>().pointsGrid.front();
  SnakeWalkerMovementSystem::ForceCompleteMovement(picked.snake, true);
  std::vector<Vec3> arc;
  SnakePathGenerator::CreateBezierPath(GameGrid(world()).GridPosToWorldPos(head), GetTransform(picked.hole).Position(),
                                       arc);
  SnakeEnterHoleDetectionSystem::BeginEntry(picked.snake, picked.hole, SnakePartType::Start, arc);
  picked.snake.AddComponent<PickerUsedOnSnakeEventComp>();
  SDK::CrashReportUtils::PickerUsed(head);
}

// Now all kinds hear that it goes home, as if it had got there by itself.
void PickerToolSystem::BeforeOnEnteringHole() {
  Q().Include<PickerUsedOnSnakeEventComp>().For([](Entity snake) {
    // The first event is taken off in the same step, so each pick is announced once.
    snake.RemoveComponent<PickerUsedOnSnakeEventComp>();
    snake.AddComponent<SnakeEnteringHoleEventComp>();
  });
}

// Its tip points at the head, and bobs.
void PickerToolSystem::PlaceMarker(Transform& marker, Entity snake) {
  GameObject& ui = GetGameObject(Q().Include<GameUIComp>().Singleton());
  const Canvas& canvas = *ui.Get<Canvas>();
  if (marker.Parent() != &ui.transform) marker.SetParent(&ui.transform, false);
  const PickerToolComp& picker = Q().Singleton<PickerToolComp>().Get<PickerToolComp>();
  Vec3 place = snake.GetComponent<SnakeModelComp>().snakeHeadModel->transform.Position();
  // The height of the head model is dropped, so the bobbing starts from the level of the board.
  place.y = 0;
  // The ping-pong time runs from 0 to 1 and back, so the marker swings between the head and the
  // full offset.
  place += picker.effectEndOffset * picker.effectPositionTimer.NormalizedTimePingPong();
  const Vec2 onScreen(Camera::Main()->WorldToScreen(place));
  marker.SetPosition(UI::UIMath::ScreenToRectWorld(canvas, RectOf(ui), onScreen));
}

Entity PickerToolSystem::FindTapped(const AimedToolComp& tool, Vec3 point) {
  Entity nearest = Entity::Null;
  // Starting from the reach makes it the limit: a body 2 or more away is passed over, and with
  // none nearer the result is null.
  float distance = kReach;
  for (const auto& [snake, marker] : tool.markers) {
    const std::vector<Vec3>& body = snake.GetComponent<SnakeModelComp>().renderPointsWorld;
    // Measured to the nearest point of the whole drawn body, so a tap on the tail counts as much
    // as one on the head.
    const float toBody = glm::distance(point, PathMath::GetClosestPointOnPath(body, point).currentPosition);
    if (toBody >= distance) continue;
    nearest = snake;
    distance = toBody;
  }
  return nearest;
}

void PickerToolSystem::UseOn(Entity snake, Entity marker) {
  marker.Destroy();
  // Only the snake is handed in, so the list is made again to get the hole that belongs to it.
  const std::vector<Pickable> all = FindPickables();
  UsePickerOnSnake(*std::ranges::find(all, snake, &Pickable::snake));
  Q().For([this](const PickerToolComp& picker) { InstantiateSound(world(), *picker.pickSoundEntityPrefab); });
}

}  // namespace Game
