/*
 * Plays wards with medics and sick snakes, and checks who gets a box, when the locks open and
 * which face a healed snake shows. Most steps are drags past a patient; the test with two medics
 * adds the movement component by hand instead, so that both act in the same frame.
 */
#include "Game/Scripts/MedicSickSnake/MedicSickSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(SickSnakeHealingComp)

TEST(MedicSickSnake, HealsWhoeverItComesBesideAndMayThenGoHome) {
  LevelRun run(R"({ "name": "Ward", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "medic": 2, "body": "1,2 R"},
                {"id": "b", "type": "Blue", "sick": true, "body": "4,1 L"},
                {"id": "c", "type": "Blue", "sick": true, "body": "0,0 R"} ] })");
  // Kept from before the healing, to compare its materials with those that the snake wears
  // afterwards.
  const SnakeLook sick = SnakeLook::Of(run.Snake("b"));
  EXPECT_FALSE(run.CanTake("b", SnakePartType::Start));
  run.Drag("a.head 0,2");
  ASSERT_TRUE(run.Snake("a").IsAlive());  // its basket is full
  // The tail stops at 3,2, right above b's cell 3,1, while c is still out of reach. Later the head
  // at 1,1 stands above c's cell 1,0 and gives away the second box, which opens the way home.
  run.Drag("a.tail 3,2");
  EXPECT_TRUE(run.CanTake("b", SnakePartType::Start));
  EXPECT_FALSE(run.CanTake("c", SnakePartType::Start));
  EXPECT_NE(SnakeLook::Of(run.Snake("b")).body, sick.body);
  EXPECT_NE(SnakeLook::Of(run.Snake("b")).feet, sick.feet);
  run.Drag("a.head 1,1");
  EXPECT_TRUE(run.CanTake("c", SnakePartType::Start));
  run.Drag("a.head 0,2");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

// a at 1,1 and b at 3,1 both touch c at 2,1. Once a has served c, b has no other patient beside it
// and must keep its box. d only makes the number of patients match the two boxes.
TEST(MedicSickSnake, TwoMedicsDontServeTheSamePatient) {
  LevelRun run(R"({ "name": "Ward", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "medic": 1, "body": "1,1 L"}, {"id": "b", "type": "Red", "medic": 1, "body": "3,1 R"},
                {"id": "c", "type": "Blue", "sick": true, "body": "2,1 D"}, {"id": "d", "type": "Blue", "sick": true, "body": "0,0 R"} ] })");
  for (const char* medic : {"a", "b"}) {
    const std::vector<Vec2i> cells = run.Snake(medic).GetComponent<SnakeComp>().pointsGrid;
    run.Snake(medic).AddComponent(SnakeMovedOnGridThisFrameComp{cells, cells});
  }
  run.Frames(1);
  EXPECT_FALSE(run.Snake("a").HasComponent<MedicSnakeComp>());
  EXPECT_TRUE(run.Snake("c").HasComponent<SickSnakeHealingComp>());
  EXPECT_EQ(run.Snake("b").GetComponent<MedicSnakeComp>().medkits.size(), 1u);
}

// b has two locks, sickness and key. Healing takes off the first, so it still can't be taken and
// arrive() closes its eyes; they have to open when a goes home with the key.
TEST(MedicSickSnake, OpensItsEyesWhenItIsHealedAndItsLockIsOff) {
  LevelRun run(R"({ "name": "Ward", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "medic": 1, "key": "k", "body": "1,2 R"},
                {"id": "b", "type": "Blue", "sick": true, "lock": "k", "body": "4,1 L"} ] })");
  const Animator& head = *run.Snake("b").GetComponent<SnakeModelComp>().headAnimator;
  run.Drag("a.tail 3,2");
  EXPECT_FALSE(run.CanTake("b", SnakePartType::Start));
  run.Drag("a.head 0,2");
  run.Frames(120);
  EXPECT_TRUE(run.CanTake("b", SnakePartType::Start));
  EXPECT_FALSE(head.IsState(StateHash("Base Layer.TovriClosedEyes")));
}

// The head of b holds the tail of c, so after healing the mouth must be open, not in the idle
// state that a free snake gets otherwise.
TEST(MedicSickSnake, GoesOnHoldingATailWhenItIsHealed) {
  LevelRun run(R"({ "name": "Ward", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} }, "links": ["c.tail b.head"],
    "snakes": [ {"id": "a", "type": "Red", "medic": 1, "body": "0,2 R"},
                {"id": "b", "type": "Blue", "sick": true, "body": "3,0 R"}, {"id": "c", "type": "Blue", "body": "1,0 R"} ] })");
  run.Drag("a.tail 3,1");
  run.Frames(120);
  EXPECT_FALSE(run.Snake("b").HasComponent<SickSnakeComp>());
  EXPECT_TRUE(
      run.Snake("b").GetComponent<SnakeModelComp>().headAnimator->IsState(StateHash("Base Layer.SnakeMouthOpen")));
}

}  // namespace
}  // namespace Game
