/*
 * Ties snakes to spools by chains and pulls each one back along its way when it is let go. Awake
 * makes chain and belt; Update leads the snake from Idle to Moving once it is dragged, to Pulling
 * when it is let go away from its start, and back to Idle. The cells jump home when the pull
 * starts, while PullMovementUpdate brings the drawn body after them and sets pullDone for Update.
 * The way, kept tail first, gives the chain its shape, the cells to free and the path home.
 */
#include <algorithm>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TiedSnake/TiedSnake.h"
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(TiedSnakeSpoolComp, TiedSnakeChainComp, SnakeTiedComp)
SYSTEM_PHASES(TiedSnakeSystem, Awake, PullMovementUpdate, OnEnteringHoleEvent, Update, SpoolUpdate, Render)

namespace {

// What changes a body's end doesn't know of the chain there.
void checkSnakes(const Json& snakes, const WordOwner& owner) {
  for (const Json& id : snakes.Items()) {
    if (IsLinked(owner.level, id.AsText())) id.Fail("a linked snake can't hang on a chain");
    for (const char* word : {"carries", "sliced"})
      if (owner.level.FindSnake(id.AsText())->words.Find(word))
        id.Fail(fmt::format("a snake with \"{}\" can't hang on a chain", word));
  }
}

}  // namespace

LEVEL_WORDS({.place = kBoard,
             .word = "spool",
             .value = Value::Snakes,
             .mechanic = MechanicType::TiedTovri,
             .isSolid = true,
             .check = checkSnakes,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("TiedSnakeSpool", thing.cells.front());
             },
             .add =
                 [](GameObject& spool, const Json& snakes, LevelBuilder& builder) {
                   // One part stands for its snake; Awake goes from it to the snake's entity.
                   auto& tied = spool.Get<GameObjectEntity>()->Find<TiedSnakeSpoolComp>()->connectedSnakePartsGOE;
                   for (const Json& id : snakes.Items())
                     tied.emplace_back(builder.snakeParts.find(id.AsText())->second.front());
                 }})

namespace {

constexpr float kBeltFromEnd = 0.2f;

void lockInput(Entity snake, bool lock) {
  SnakeInteractionComp& interaction = snake.GetComponent<SnakeInteractionComp>();
  interaction.ignoreInputLogicLockers.Set(LockConstants::TiedSnakeKey, lock);
  interaction.inputLockers.Set(LockConstants::TiedSnakeKey, lock);
}

void reverse(const std::vector<Vec2i>& cells, std::vector<Vec2i>& reversed) {
  reversed.assign(cells.rbegin(), cells.rend());
}

// The way lies under the snake and its chain, and under who has come into a gap.
void freeWay(Entity snake, const SnakeTiedComp& tied, const GridComp& grid) {
  // The way doesn't tell which of the two holds a cell, so each is tried.
  for (const Vec2i cell : tied.snakeMovedPointsGrid) {
    Release(grid, snake, cell);
    Release(grid, tied.chainEntity, cell);
  }
}

}  // namespace

void TiedSnakeSystem::Awake() {
  BoardObject::TakeCells<TiedSnakeSpoolComp>(world());
  Q().For([this](Entity entity, TiedSnakeSpoolComp& spool) {
    for (const Ref<GameObject>& part : spool.connectedSnakePartsGOE) {
      spool.connectedSnakeEntities.push_back(EntityOf(*part).GetComponent<SnakePartComp>().ownerSnakeEntity);
      tie(spool.connectedSnakeEntities.back(), entity, spool);
    }
  });
  GetInjection<LevelEvents>()->onPause.Add([&world = world()](bool paused) {
    world.Q().For([&](const SnakeTiedComp& tied) {
      if (tied.chainPullSoundEntity.IsAlive())
        tied.chainPullSoundEntity.GetComponent<AudioSourceComp>().SetPause(LockConstants::OnGamePauseKey, paused);
    });
  });
}

void TiedSnakeSystem::tie(Entity snake, Entity spoolEntity, const TiedSnakeSpoolComp& spool) {
  snake.GetComponent<SnakeModelComp>().snakeModelActiveness.tailInActivators.Set(LockConstants::TiedSnakeKey, true);
  // The chain hangs there, so the tail can't be grabbed.
  snake.GetComponent<SnakeInteractionComp>().tailGrabLockers.Set(LockConstants::TiedSnakeKey, true);
  const Entity chain = Instantiate(world(), *spool.chainEntityPrefab);
  chain.GetComponent<TiedSnakeChainComp>().connectedSnakeEntity = snake;
  chain.GetComponent<TiedSnakeChainComp>().spoolEntity = spoolEntity;
  SnakeTiedComp tied{.chainBeltModel = Clone(*spool.beltModelPrefab, {.parent = &GetTransform(snake)}),
                     .chainEntity = chain};
  // At rest the way is just the body, tail first, so its front is where the tail lay.
  reverse(snake.GetComponent<SnakeComp>().pointsGrid, tied.snakeMovedPointsGrid);
  snake.AddComponent(std::move(tied));
}

void TiedSnakeSystem::Update() {
  Q().For([this](Entity snake, SnakeTiedComp& tied, const SnakeComp& body) {
    const bool isDragged = snake.HasComponent<SnakeWalkerFollowerComp>();
    switch (tied.state) {
      case SnakeTiedComp::State::Idle:
        if (isDragged) tied.state = SnakeTiedComp::State::Moving;
        break;
      case SnakeTiedComp::State::Moving:
        if (isDragged) {
          const Entity walker = snake.GetComponent<SnakeWalkerFollowerComp>().snakeWalkerEntity;
          // While input still leads it, there is nothing to do. After that its movement is
          // completed at once, so that the sizes below are compared on settled cells.
          if (!walker.GetComponent<SnakeWalkerComp>().body.inputDone) break;
          SnakeWalkerMovementSystem::ForceCompleteMovement(snake, true);
        }
        // The way ends with the snake's own cells, so equal sizes mean that no chain lies behind
        // it. With a way of 6 and a snake of 2, 4 cells lie behind, and it is pulled.
        if (tied.snakeMovedPointsGrid.size() == body.pointsGrid.size())
          tied.state = SnakeTiedComp::State::Idle;  // it is where it began
        else
          startPull(snake, tied);
        break;
      case SnakeTiedComp::State::Pulling:
        if (tied.pullDone) endPull(snake, tied);
        break;
    }
  });
}

// It holds the cells where it began at once; only what is drawn has to come back.
void TiedSnakeSystem::startPull(Entity snake, SnakeTiedComp& tied) {
  const GridComp& grid = GameGrid(world());
  std::vector<Vec2i>& cells = snake.GetComponent<SnakeComp>().pointsGrid;
  const std::vector<Vec2i>& way = tied.snakeMovedPointsGrid;
  tied.snakeCreationPath.clear();
  for (auto cell = way.rbegin(); cell != way.rend(); ++cell)
    tied.snakeCreationPath.push_back(grid.GridPosToWorldPos(*cell));
  // The head walks only to where it will rest: with 6 points and 2 cells it gets the first 5,
  // since the last is for the tail. They are the beginning of the creation path, so a walker on
  // one fits the other.
  tied.pullMovementPath.assign(tied.snakeCreationPath.begin(),
                               tied.snakeCreationPath.end() - static_cast<std::ptrdiff_t>(cells.size()) + 1);
  tied.pullingWalker = PathMath::GetStartWalker(tied.pullMovementPath);
  tied.pullDone = false;
  tied.state = SnakeTiedComp::State::Pulling;

  // This comes before the cells are held again, or it would free those the snake comes home to.
  freeWay(snake, tied, grid);
  // The tail gets the first cell of the way and, with 2 cells, the head gets the second. A snake
  // that has grown reaches further along the way than it did at first.
  std::copy_n(way.begin(), cells.size(), cells.rbegin());
  SnakeUtils::HoldCells(snake);
  if (snake.HasComponent<WorkerSnakeComp>()) {
    WorkerSnakeSystem::CollectTrafficCones(snake, grid);
    WorkerSnakeSystem::PlaceTrafficCones(snake, grid);
  }
  // It stays locked until endPull, which also destroys the sound.
  lockInput(snake, true);
  tied.chainPullSoundEntity =
      InstantiateSound(world(), *tied.chainEntity.GetComponent<TiedSnakeChainComp>().tiedSnakePullingSoundPrefab);
}

void TiedSnakeSystem::endPull(Entity snake, SnakeTiedComp& tied) {
  tied.state = SnakeTiedComp::State::Idle;
  lockInput(snake, false);
  SnakeUtils::SnapSnakeToGrid(snake);
  // PullMovementUpdate has cut the way down; the next drag starts again from the body.
  reverse(snake.GetComponent<SnakeComp>().pointsGrid, tied.snakeMovedPointsGrid);
  tied.chainPullSoundEntity.Destroy();
}

void TiedSnakeSystem::PullMovementUpdate() {
  const GridComp& grid = GameGrid(world());
  const GameSettings& settings = GameSettings::Get();
  // Less than a cell in a frame, however long the frame takes.
  const float step = std::min(settings.snakeMovementSpeed * Time::Delta(), grid.description.cellSize.x - 0.1f);
  Q().For([&](SnakeTiedComp& tied, SnakeComp& snake) {
    if (tied.state != SnakeTiedComp::State::Pulling) return;
    tied.pullDone = PathMath::Walk(tied.pullMovementPath, tied.pullingWalker, step);
    SnakeUtils::LayAlong(tied.snakeCreationPath, tied.pullingWalker, snake.snakeWorldPointsCount,
                         settings.snakePointSampleDistance, SnakeUtils::Direction::Forward, snake.pointsWorld);
    std::vector<Vec2i>& way = tied.snakeMovedPointsGrid;
    // The way is cut off after the cell in which the head is, so the drawn chain shortens with it.
    // If the head's cell isn't on the way, nothing is cut.
    const auto head = std::ranges::find(way, grid.WorldPosToGridPos(tied.pullingWalker.currentPosition));
    if (head != way.end()) way.erase(head + 1, way.end());
  });
}

void TiedSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([this](Entity snake, const SnakeTiedComp& tied) {
    constexpr float kBetweenEffects = 1.5f;
    const TiedSnakeChainComp& chain = tied.chainEntity.GetComponent<TiedSnakeChainComp>();
    // The positions are those of the last Render. At least one effect appears, however short the
    // chain is.
    PathWalker walker = PathMath::GetStartWalker(chain.chainPositionList);
    do Instantiate(world(), *chain.chainExplosionEffectPrefab, {.position = walker.currentPosition});
    while (!PathMath::Walk(chain.chainPositionList, walker, kBetweenEffects));
    InstantiateSound(world(), *chain.tiedSnakeChainBreakSoundPrefab);
    // It needs the chain entity and the tied component, so both go only afterwards.
    freeWay(snake, tied, GameGrid(world()));
    tied.chainBeltModel->Destroy();
    tied.chainEntity.Destroy();
    snake.RemoveComponent<SnakeTiedComp>();
  });
}

void TiedSnakeSystem::SpoolUpdate() {
  Q().For([this](Entity entity, const TiedSnakeSpoolComp& spool) {
    // With no snakes in the list this is false, too, and the spool breaks at once.
    if (std::ranges::any_of(spool.connectedSnakeEntities, &Entity::IsAlive)) return;
    BoardObject::Leave(entity);
    BoardObject::BreakAway(entity, 0.1f);
    InstantiateSound(world(), *spool.tiedSnakeSpoolDestroyingSoundPrefab);
    // Without it the query no longer finds the spool, so it breaks once.
    entity.RemoveComponent<TiedSnakeSpoolComp>();
  });
}

void TiedSnakeSystem::Render() {
  Q().For([](const SnakeTiedComp& tied, const SnakeModelComp& model) {
    // The belt sits 0.2 before the end of the tail: on a body 1.5 long, 1.3 from the head.
    Ride(tied.chainBeltModel->transform, model,
         {.fromHead = model.bodyLength - kBeltFromEnd, .lift = 0, .facesTail = -1});
  });
}

}  // namespace Game
