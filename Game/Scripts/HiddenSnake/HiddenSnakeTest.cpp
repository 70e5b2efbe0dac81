/*
 * Plays a level in which a disguised blue snake has to wait for a red one. It is refused at its
 * own hole, shows its colour and loses its badge once the red one is home, and then wins from the
 * same cell.
 */
#include "Game/Scripts/HiddenSnake/HiddenSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(HiddenSnakeEffectComp)

TEST(HiddenSnake, ShowsItsColourAndMayGoHomeWhenAnotherIsThere) {
  LevelRun run(R"({ "name": "Who", "time": 60, "difficulty": "Easy", "board": ["R.B", "...", "...", "..."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,1 D"}, {"id": "b", "type": "Blue", "hidden": 1, "body": "2,1 D"} ] })");
  const Entity hidden = run.Snake("b");
  // Copied now, because the reveal removes the component and the own look is still needed for
  // comparison afterwards.
  const HiddenSnakeComp state = hidden.GetComponent<HiddenSnakeComp>();
  const auto look = [&] { return SnakeLook::Of(hidden); };
  EXPECT_EQ(state.requirementSnakeText->text, "1");
  // Each of the six worn parts is compared with each of the six own ones, 36 checks in all, so a
  // colour that merely turns up on another part fails too.
  for (const auto& part : {look().body, look().head, look().lids, look().cheeks, look().feet, look().tail})
    for (const auto& own : {state.ownLook.body, state.ownLook.head, state.ownLook.lids, state.ownLook.cheeks,
                            state.ownLook.feet, state.ownLook.tail})
      EXPECT_NE(part, own);

  run.Drag("b.head 2,2");
  EXPECT_EQ(run.Board(), "O.O\n..b\na.b\na..\n");  // its hole is beside it
  run.Drag("a.head 0,2");
  EXPECT_EQ(look().body, state.ownLook.body);
  EXPECT_EQ(look().cheeks, state.ownLook.cheeks);
  EXPECT_FALSE(state.hiddenSnakeIndicator.IsAlive());
  // The same drag as before the reveal, so the lock alone makes the difference.
  run.Drag("b.head 2,2");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

}  // namespace
}  // namespace Game
