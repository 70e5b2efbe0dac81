/*
 * Keeps a snake locked under a lock and chains until all keys of the lock's type are used up.
 * Awake locks the snake and builds the lock and its chains. Update keeps them in view, compares
 * the number of keys with the last one, and opens the lock when none is left: DestroyChainComp
 * then bursts the pieces one by one, and the snake is free when the lock itself goes. A press on a
 * locked snake is answered with a bounce, a sound and a red flash.
 */
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(SnakeLockSystem, SnakeCantTakeInputFeedbackUpdate)

namespace {

constexpr float kFromHead = 0.4f;

// The three locks are set and cleared under one key, so what other kinds have locked on this snake
// stays locked.
void setLocked(Entity snake, bool locked) {
  constexpr auto kKey = LockConstants::SnakeLockKey;
  SnakeInteractionComp& interaction = snake.GetComponent<SnakeInteractionComp>();
  interaction.inputLockers.Set(kKey, locked);
  interaction.refusalLockers.Set(kKey, locked);
  snake.GetComponent<SnakeModelComp>().snakeModelActiveness.headAnimatorLockers.Set(kKey, locked);
}

}  // namespace

int SnakeLockSystem::CountKeys(World& world, std::string_view type) {
  int count = 0;
  // Keys on a snake and keys in flight both count, until SnakeKeySystem takes off their
  // SnakeKeyComp.
  world.Q().For([&](const SnakeKeyComp& key) { count += key.type == type; });
  return count;
}

void SnakeLockSystem::Awake() {
  CarryToSnakes<LockedSnakeComp>(world());
  Q().For([this](Entity entity, LockedSnakeComp& locked, const SnakeComp& snake) {
    setLocked(entity, true);
    PathWalker walker = PathMath::GetStartWalker(snake.pointsWorld);
    PathMath::Walk(snake.pointsWorld, walker, kFromHead);
    // Drops the height, so the lock stands on the ground below that point of the line.
    const Vec3 onGround = walker.currentPosition * Vec3(1, 0, 1);
    locked.snakeLockEntity = Instantiate(
        world(), *locked.snakeLockerPrefabEntity,
        {.position = onGround, .rotation = LookRotation(PathMath::GetDirection(snake.pointsWorld, walker))});
    SnakeLockComp& lock = locked.snakeLockEntity.GetComponent<SnakeLockComp>();
    lock.lockedSnakeEntity = entity;
    lock.oldExistKeyCount = CountKeys(world(), lock.type);
    putOnChains(lock, snake.pointsGrid);
  });
}

// Between all cells but the first two, where the lock is.
void SnakeLockSystem::putOnChains(SnakeLockComp& lock, const std::vector<Vec2i>& cells) {
  const GridComp& grid = GameGrid(world());
  // A snake of four cells gets two chains, one of two cells none.
  for (std::size_t i = 2; i < cells.size(); ++i) {
    const Vec3 from = grid.GridPosToWorldPos(cells[i - 1]), to = grid.GridPosToWorldPos(cells[i]);
    lock.chainEntities.push_back(Instantiate(world(), *lock.chainModelEntityPrefab,
                                             {.position = (from + to) * 0.5f, .rotation = LookRotation(to - from)}));
  }
}

void SnakeLockSystem::Update() {
  Q().For([](Entity entity, const SnakeLockComp& lock) {
    if (!lock.lockedSnakeEntity.IsAlive()) return;
    const SnakeModelComp& model = lock.lockedSnakeEntity.GetComponent<SnakeModelComp>();
    ShowWorn(GetGameObject(entity), model, kFromHead);
    float between = 1.5f;  // two cells
    for (const Entity chain : lock.chainEntities) {
      if (chain.IsAlive()) ShowWorn(GetGameObject(chain), model, between);
      // Counts on for a chain that is gone too, so that the others keep their places.
      ++between;
    }
  });
  // A lock that is opening has DestroyChainComp and is left out, or it would be opened anew in
  // each frame until it bursts.
  Q().Exclude<DestroyChainComp>().For([this](Entity entity, SnakeLockComp& lock) {
    const int keys = CountKeys(world(), lock.type);
    // This also opens a lock for which there was never a key, in its first update.
    if (keys == 0) return open(entity, lock);
    // Remembers the new number while comparing with the old. Going from 2 keys to 1 makes
    // everything bounce once; from 1 to 0 opens the lock above.
    if (keys == std::exchange(lock.oldExistKeyCount, keys)) return;
    std::ranges::for_each(lock.chainEntities, Bounce);
    Bounce(entity);
  });
  Q().For([this](Entity entity, DestroyChainComp& burst, const TransformComp& place) {
    if (!burst.delayTimer.Update(Time::Delta())) return;
    Instantiate(world(), *burst.particlePrefab,
                {.position = place.transform->Position() + kUp, .rotation = kNoRotation});
    InstantiateSound(world(), *burst.soundPrefab);
    // Chains burst here as well, but only the lock carries SnakeLockComp, so the snake is freed
    // with it and need not wait for the chains.
    if (entity.HasComponent<SnakeLockComp>()) {
      const Entity snake = entity.GetComponent<SnakeLockComp>().lockedSnakeEntity;
      if (snake.IsAlive()) {
        setLocked(snake, false);
        // From now on a refused press no longer looks for the lock, which is destroyed below.
        snake.RemoveComponent<LockedSnakeComp>();
      }
    }
    entity.Destroy();
  });
}

// First the lock, then its chains one after the other.
void SnakeLockSystem::open(Entity entity, const SnakeLockComp& lock) {
  float delay = 0.3f;
  // Takes `delay` by reference, so it goes on from piece to piece: the lock bursts after 0.3
  // seconds, its chains after 0.4, 0.5 and so on. A bounce that is still running is brought to its
  // end first.
  const auto burst = [&](Entity one) {
    ForceCompleteTween(one);
    one.AddComponent(
        DestroyChainComp{Timer(delay), lock.chainExplosiveParticlePrefab, lock.chainBreakSoundEntityPrefab});
    delay += 0.1f;
  };
  burst(entity);
  std::ranges::for_each(lock.chainEntities, burst);
  lock.lockAnimator->Play("Base Layer.LockOpenAnim");
  InstantiateSound(world(), *lock.lockBreakSoundEntityPrefab);
}

void SnakeLockSystem::SnakeCantTakeInputFeedbackUpdate() {
  Q().Include<SnakeCantTakeInputEventComp>().For([this](const LockedSnakeComp& locked) {
    const Entity lock = locked.snakeLockEntity;
    Bounce(lock);
    InstantiateSound(world(), *GetInjection<PrefabReferences>()->snakeBlockedSoundEntityPrefab);
    std::vector<GameObject*> things{&GetGameObject(lock)};
    for (const Entity chain : lock.GetComponent<SnakeLockComp>().chainEntities)
      if (chain.IsAlive()) things.push_back(&GetGameObject(chain));
    LockWarningAnimComp warning;
    // A flash that is still running is carried on, because it holds the materials to be put back.
    // A fresh one would find the things already red.
    if (lock.HasComponent<LockWarningAnimComp>()) warning = lock.GetComponent<LockWarningAnimComp>();
    warning.flash.Start(things, 0.25f);
    lock.AddComponent(std::move(warning));
  });
  // Runs in each frame, with or without a press, until the flash has given the materials back.
  Q().For([](Entity lock, LockWarningAnimComp& warning) {
    if (warning.flash.Update(Time::Delta())) lock.RemoveComponent<LockWarningAnimComp>();
  });
}

}  // namespace Game
