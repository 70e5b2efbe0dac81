/*
 * Lets a snake carry cones on its back and set them on free cells beside chosen body cells while
 * it rests. The grid changes at once in PlaceTrafficCones and CollectTrafficCones, where `placed`
 * tells whether a cone holds a cell; what is seen follows in Update, where send starts flights and
 * fly moves them. A cone with TrafficConeAnimComp is off the back and belongs to fly, one without
 * it is put on its placer by Render. Both must agree on that component, or a cone would be
 * positioned twice or not at all.
 */
#include <algorithm>
#include <utility>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TiedSnake/TiedSnake.h"
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(WorkerSnakeComp, TrafficConePlacerComp, TrafficConeComp, ConeConnectorLineComp, TrafficConeAnimComp)
SYSTEM_PHASES(WorkerSnakeSystem, Awake, OnPickerUsedEvent, SnakeMovementStartedThisFrameUpdate, OnEnteringHoleEvent,
              Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "worker",
             .value = Value::BodyCells,
             .mechanic = MechanicType::WorkerTovri,
             .add = [](GameObject& head, const Json& cells, LevelBuilder&) {
               // The numbers are indices into the snake's pointsGrid, 0 being the first cell.
               // Awake makes one placer for each, in this order, and later code pairs the two
               // lists by index.
               std::vector<int>& placers = AddKind<WorkerSnakeComp>(head).hasMechanismIndexArray;
               for (const Json& cell : cells.Items()) placers.push_back(cell.AsInt());
             }})

namespace {

// While this holds, Update neither places cones nor sends them anywhere.
bool isPulledBack(Entity snake) {
  return snake.HasComponent<SnakeTiedComp>() &&
         snake.GetComponent<SnakeTiedComp>().state == SnakeTiedComp::State::Pulling;
}

const std::vector<Entity>& conesOf(Entity placer) {
  return placer.GetComponent<TrafficConePlacerComp>().trafficConeEntities;
}

}  // namespace

// Builds the placers and cones once. Their number is fixed here; later they only change place.
void WorkerSnakeSystem::Awake() {
  CarryToSnakes<WorkerSnakeComp>(world());
  Q().For([this](Entity snake, WorkerSnakeComp& worker, const SnakeComp& body, const SnakeModelComp& model) {
    Clone(*worker.workerHelmetModelPrefab, {.parent = &model.headBoneTransform->transform});
    const int lastCell = static_cast<int>(body.pointsGrid.size()) - 1;
    for (const int cell : worker.hasMechanismIndexArray) {
      const Entity entity = Instantiate(world(), *worker.trafficConePlacerEntityPrefab);
      worker.placerEntityList.push_back(entity);
      auto& placer = entity.GetComponent<TrafficConePlacerComp>();
      placer.ownerSnakeEntity = snake;
      // The last cell touches one other body cell, so 4 - 1 = 3 neighbours can be blocked; a cell
      // inside the body touches two, which leaves 2. With a body of 2 cells and placer index 1,
      // lastCell is 1 and three cones are made.
      for (int i = cell == lastCell ? 3 : 2; i > 0; --i) {
        const Entity cone = Instantiate(world(), *placer.trafficConePrefab);
        cone.GetComponent<TrafficConeComp>().placerEntity = entity;
        placer.trafficConeEntities.push_back(cone);
      }
    }
  });
  // Puts placers and cones on the body right away, because send takes the start of a flight from
  // where the cone stands.
  Render();
}

// Only the cells are given up here. The cones stay in sight where they are until Update finds the
// snake moving and sends them back.
void WorkerSnakeSystem::OnPickerUsedEvent() {
  Q().Include<WorkerSnakeComp, PickerUsedOnSnakeEventComp>().For(
      [this](Entity worker) { CollectTrafficCones(worker, GameGrid(world())); });
}

// The cells are free from the frame in which the movement starts, while the cones themselves still
// have to fly back.
void WorkerSnakeSystem::SnakeMovementStartedThisFrameUpdate() {
  Q().Include<WorkerSnakeComp, SnakeMovementStartedThisFrameComp>().For(
      [this](Entity worker) { CollectTrafficCones(worker, GameGrid(world())); });
}

// Does no harm when the cells were already given up at the start of the movement, since a cone
// releases its cell only once.
void WorkerSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<WorkerSnakeComp, SnakeEnteringHoleEventComp>().For(
      [this](Entity worker) { CollectTrafficCones(worker, GameGrid(world())); });
}

// The order matters: placing comes before send, so a cone that gets a cell in this frame also
// starts in it, and send comes before fly, which moves what was just sent.
void WorkerSnakeSystem::Update() {
  Q().For([](Entity entity, const TrafficConePlacerComp& placer) {
    // Placers and cones are entities of their own, so they are removed here once their snake is
    // gone. The cones go first, as their list belongs to the placer.
    if (placer.ownerSnakeEntity.IsAlive()) return;
    for (const Entity cone : placer.trafficConeEntities) cone.Destroy();
    entity.Destroy();
  });
  const GridComp& grid = GameGrid(world());
  Q().Include<SnakeComp>().For([&](Entity snake, const WorkerSnakeComp& worker) {
    // Its cones keep their cells and their state; those already in the air still fly on below.
    if (isPulledBack(snake)) return;
    const bool isMoving = snake.HasComponent<SnakeMoveToHoleComp>() || snake.HasComponent<SnakeWalkerFollowerComp>();
    // Runs in every frame of rest, so a cone that found no free cell tries again and goes out when
    // a neighbour is vacated.
    if (!isMoving) PlaceTrafficCones(snake, grid);
    send(worker, isMoving);
  });
  Q().For([this](Entity entity, TrafficConeComp& cone, TrafficConeAnimComp& flight) { fly(entity, cone, flight); });
  Q().For([](ConeConnectorLineComp& line) {
    line.lineOpeningTimer.Update(Time::Delta());
    Transform& model = line.modelTransform->transform;
    // Only x follows the timer, so the seam grows along its length and keeps the other two scales
    // of its model.
    model.SetLocalScale({line.lineOpeningTimer.NormalizedTime(), model.LocalScale().y, model.LocalScale().z});
  });
}

// Starts a flight for each cone that is not yet where it should be, and leaves the others alone,
// so it can be called every frame.
void WorkerSnakeSystem::send(const WorkerSnakeComp& worker, bool comesBack) {
  float volume = 1;
  for (const Entity placer : worker.placerEntityList) {
    int sent = 0;
    for (const Entity entity : conesOf(placer)) {
      TrafficConeComp& cone = entity.GetComponent<TrafficConeComp>();
      const bool isOff = entity.HasComponent<TrafficConeAnimComp>();
      const bool isOut = isOff && !entity.GetComponent<TrafficConeAnimComp>().comesBack;
      // On the way back only a cone that is out qualifies. On the way out it must hold a cell and
      // be on the back or just returning. A cone may thus turn round in mid-air, starting from its
      // present position and scale.
      if (comesBack ? !isOut : isOut || !cone.placed) continue;
      const Vec3 from = GetTransform(entity).Position();
      const Vec3 to =
          comesBack ? GetTransform(placer).Position() : GameGrid(world()).GridPosToWorldPos(cone.placedPosGrid);
      // The time follows from the distance: 3 units at speed 2 take 1.5 seconds. The delay counts
      // the cones sent from the same placer, so with 0.1 they leave after 0, 0.1 and 0.2 seconds.
      entity.AddComponent(TrafficConeAnimComp{.comesBack = comesBack,
                                              .timer = Timer(glm::distance(from, to) / cone.animationSpeed),
                                              .delayTimer = Timer(cone.aniamtionDelayTime * static_cast<float>(sent++)),
                                              .volumeMultiplier = volume,
                                              .from = from,
                                              .fromScale = GetTransform(entity).LocalScale().x});
      // Cones sent together get quieter across all placers of the snake: 1, 0.7, 0.4, then 0.2 for
      // the rest.
      volume = std::max(volume - 0.3f, 0.2f);
      // The seam goes as soon as the cone leaves; layConnector makes a new one when it lands on a
      // cell.
      cone.connectorLineEntity.Destroy();
    }
  }
}

void WorkerSnakeSystem::fly(Entity entity, TrafficConeComp& cone, TrafficConeAnimComp& flight) {
  // A cone that has landed on its cell keeps the component with a finished timer. That marks it as
  // out for send and stops it here, so the landing below happens once.
  if (flight.timer.Done() || !flight.delayTimer.Update(Time::Delta())) return;
  flight.timer.Update(Time::Delta());
  const float part = flight.timer.NormalizedTime();
  const Vec3 placer = GetTransform(cone.placerEntity).Position();
  // Read anew in each frame, because the placer rides on a moving snake and a returning cone has
  // to meet it.
  const Vec3 to = flight.comesBack ? placer : GameGrid(world()).GridPosToWorldPos(cone.placedPosGrid);
  // The middle point of the curve lies halfway in x, so from 1 to 3 gives 2, while its z depends
  // on the placer alone.
  const Vec3 top{(flight.from.x + to.x) / 2, cone.yHeight, placer.z + cone.zOffset};
  Transform& place = GetTransform(entity);
  place.SetPosition(BezierMath::GetPoint3(flight.from, top, to, part));
  place.SetLocalScale(Vec3(Lerp(flight.fromScale, flight.comesBack ? cone.onSnakeScale : cone.onPlacedScale, part)));
  if (!flight.timer.Done()) return;
  InstantiateSound(world(), flight.comesBack ? *cone.collectSoundPrefab : *cone.placeSoundPrefab, {},
                   flight.volumeMultiplier);
  // Without the component Render takes the cone over again. After a flight out it has to stay, or
  // Render would pull the cone back onto the snake.
  if (flight.comesBack)
    entity.RemoveComponent<TrafficConeAnimComp>();
  else
    layConnector(cone, placer, to);
}

void WorkerSnakeSystem::layConnector(TrafficConeComp& cone, Vec3 placer, Vec3 to) {
  // Height is dropped, so the seam lies flat on the ground, centred between the two: from x 1 to x
  // 2 its middle is at 1.5.
  const Vec3 way{to.x - placer.x, 0, to.z - placer.z};
  cone.connectorLineEntity =
      Instantiate(world(), *cone.coneConnectorModelPrefab,
                  {.position = Vec3(placer.x, 0, placer.z) + way * 0.5f, .rotation = LookRotation(way)});
}

void WorkerSnakeSystem::Render() {
  Q().For([](const WorkerSnakeComp& worker, const SnakeComp& snake, const SnakeModelComp& model) {
    for (std::size_t i = 0; i < worker.placerEntityList.size(); ++i) {
      const Entity placer = worker.placerEntityList[i];
      const int cell = worker.hasMechanismIndexArray[i];
      // The placer is moved first, since the cones on the back copy its position.
      Ride(GetTransform(placer), model, {.fromHead = FromHeadToCell(snake, model, cell)});
      for (const Entity entity : conesOf(placer)) {
        if (entity.HasComponent<TrafficConeAnimComp>()) continue;
        ShowWorn(GetGameObject(entity), model, static_cast<float>(cell));
        GetTransform(entity).SetPosition(GetTransform(placer).Position());
        GetTransform(entity).SetLocalScale(Vec3(entity.GetComponent<TrafficConeComp>().onSnakeScale));
      }
    }
  });
}

void WorkerSnakeSystem::CollectTrafficCones(Entity worker, const GridComp& grid) {
  for (const Entity placer : worker.GetComponent<WorkerSnakeComp>().placerEntityList)
    for (const Entity entity : conesOf(placer)) {
      TrafficConeComp& cone = entity.GetComponent<TrafficConeComp>();
      // Clears the flag and releases the cell in one step, so a second call finds nothing to
      // release and cannot free a cell that someone else has taken since.
      if (std::exchange(cone.placed, false)) Release(grid, entity, cone.placedPosGrid);
    }
}

// Gives each cone without a cell the first free neighbour of its placer's cell, in the order of
// `around`. Cones that already have one keep it.
void WorkerSnakeSystem::PlaceTrafficCones(Entity snake, const GridComp& grid) {
  const GridContainer<CellGround>& ground = GameGround(snake.world());
  const std::vector<Vec2i>& body = snake.GetComponent<SnakeComp>().pointsGrid;
  const WorkerSnakeComp& worker = snake.GetComponent<WorkerSnakeComp>();
  for (std::size_t i = 0; i < worker.placerEntityList.size(); ++i) {
    const Vec2i cell = body[static_cast<std::size_t>(worker.hasMechanismIndexArray[i])];
    if (grid.GetCell(cell) != snake) continue;  // a crate lies over it
    const auto around = IterateNeighborPositions(cell);
    for (const Entity entity : conesOf(worker.placerEntityList[i])) {
      TrafficConeComp& cone = entity.GetComponent<TrafficConeComp>();
      // Searched again for each cone, because SetCell below has just taken the cell found for the
      // one before.
      const auto free = std::ranges::find_if(around, [&](Vec2i near) {
        const bool isOwnGap = std::ranges::find(body, near) != body.end();  // it would lock itself
        return !isOwnGap && CanMoveToCell(grid, ground, near, Mover::Cone());
      });
      // With no free neighbour the cone stays unplaced, and send leaves it on the back.
      if (cone.placed || free == around.end()) continue;
      cone.placed = true;
      cone.placedPosGrid = *free;
      grid.SetCell(entity, *free);
    }
  }
}

// Goes from the cone through its placer to the owner, so a cone of another snake gives false, as
// does anything that is no cone.
bool WorkerSnakeSystem::IsConeOf(Entity thing, Entity snake) {
  if (!thing.HasComponent<TrafficConeComp>()) return false;
  const Entity placer = thing.GetComponent<TrafficConeComp>().placerEntity;
  return placer.GetComponent<TrafficConePlacerComp>().ownerSnakeEntity == snake;
}

}  // namespace Game
