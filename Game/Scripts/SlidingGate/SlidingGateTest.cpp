/*
 * Plays a small level in which three of four snakes get home, and checks after each that the gate
 * of length 3 gives back its cells from the far end, and at last the case's own. The board's text
 * shows the cells, the tape's position shows the slide.
 */
#include "Game/Scripts/SlidingGate/SlidingGate.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(SlidingGate, DrawsInFromItsFarEnd) {
  LevelRun run(R"({ "name": "Gate", "time": 60, "difficulty": "Easy", "board": ["R....", "G....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "G": {"gate": "right", "length": 3} },
    "snakes": [ {"id": "a", "type": "Red", "body": "1,3 R"}, {"id": "b", "type": "Red", "body": "3,3 R"},
                {"id": "c", "type": "Red", "body": "4,1 L"}, {"id": "d", "type": "Red", "body": "0,0 R"} ] })");
  const Entity gate = GameGrid(run.GetWorld()).GetCell({0, 2});
  // A row is five cells and a line break, so the second one starts at 6. The case and three cells
  // of tape make four.
  EXPECT_EQ(run.Board().substr(6, 6), "####.\n");
  EXPECT_EQ(GetTransform(gate).TransformPoint(kRight * 3.0f), run.PlaceOf({3, 2}));

  run.Press({1, 3});
  while (run.State().completedSnakeCount == 0) run.Frames(1);
  EXPECT_EQ(run.Board().substr(6, 6), "###..\n") << "free before the tape has moved";
  const Transform& tape = gate.GetComponent<SlidingGateComp>().gatePieceMoveParent->transform;
  EXPECT_GT(tape.LocalPosition().x, 2.5f);
  run.Lift();
  run.Frames(30);
  // Can be compared exactly, since the slide ends on its target and not just near it.
  EXPECT_EQ(tape.LocalPosition().x, 2);

  run.Drag("b.head 1,3");
  EXPECT_EQ(run.Board().substr(6, 6), "##...\n");
  run.Drag("c.head 1,3");
  EXPECT_EQ(run.Board().substr(6, 6), ".....\n") << "the case goes with the last piece";
  run.Frames(60);
  EXPECT_FALSE(gate.IsAlive());
}

}  // namespace
}  // namespace Game
