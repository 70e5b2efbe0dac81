/*
 * Checks two promises of SceneDriver: a row that throws stops no other row and is logged once, and
 * the driver's end releases what running routines hold before the systems that own it are
 * destroyed.
 */
#include "app/SceneDriver.h"

#include <gtest/gtest.h>

#include "core/Coroutines.h"
#include "core/KeyLocks.h"
#include "ecs_bridge/Component.h"
#include "tests/LogCapture.h"

namespace Game {
namespace {

int tries = 0, turns = 0;

class BrokenSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update() {
    // Fails at the first two calls and succeeds from the third on, so four runs contain a repeated
    // fault that must stay out of the log.
    if (++tries < 3) throw std::runtime_error("no snake");
  }
};
SYSTEM_PHASES(BrokenSystem, Update)

void TakeTurn(Vesko::Ecs::SystemManager&) {
  ++turns;
}

TEST(SceneDriver, ARowThatFailsKeepsNoOtherFromItsTurn) {
  tries = turns = 0;
  const std::vector<Call> frame = {STEP(TakeTurn), CALL(BrokenSystem, Update), STEP(TakeTurn)};
  SceneDriver driver;
  LogCapture log;
  for (int i = 0; i < 4; ++i) driver.Run(frame);
  EXPECT_EQ(tries, 4);
  EXPECT_EQ(turns, 8);
  EXPECT_EQ(log.Count("no snake"), 1);
}

struct LockSystem : Vesko::Ecs::SystemBase {
  // Runs before the member locks is destroyed; the static flag outlives the system, so the test
  // can read it once the driver is gone.
  ~LockSystem() override { wasOpenAtLast = locks.IsOpen(); }
  Vesko::KeyLocks locks;
  static inline bool wasOpenAtLast = false;
};

Vesko::Routine Hold(Vesko::KeyLocks& locks) {
  // The key lives in the coroutine's frame and the loop has no end, so it is given back when the
  // routine is destroyed.
  const Vesko::HeldKey held(locks, "routine");
  while (true) co_await Vesko::Frame();
}

TEST(SceneDriver, ItsRoutinesLetGoOfWhatSystemsOwn) {
  {
    SceneDriver driver;
    Vesko::KeyLocks& locks = driver.Systems().Get<LockSystem>().locks;
    auto& routines = driver.Systems().Get<Vesko::CoroutineSystem>();
    routines.StartCoroutine(Hold(locks));
    routines.Update();
    EXPECT_FALSE(locks.IsOpen());
  }
  EXPECT_TRUE(LockSystem::wasOpenAtLast);
}

}  // namespace
}  // namespace Game
