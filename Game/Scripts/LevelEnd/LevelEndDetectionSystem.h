#pragma once
#include <vector>

#include "Game/Scripts/Level/LevelContext.h"
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

// Decides, once, whether the level is won or lost.
class LevelEndDetectionSystem : public Ecs::SystemBase {
 public:
  static constexpr std::string_view LevelCompleteCurrencyAnimPauseKey = "level_complete";  // until its screen is there

  void Update();
  static void ForceFail(World&);  // at the next check
  // Nothing that the player does now can change the end, so that nothing may cost him anything either.
  static bool IsDecided(World&);
  void WinIfNothingIsLeftToDo();  // at once, though the last snakes still slide home

  bool triggerLevelComplete = false;        // wins at the next check
  std::vector<Routine> outroCoroutineList;  // played one after the other before the last screen comes

 private:
  bool hasFailed(int snakesLeft);
  void end(bool won);
  void finishMovements();
  void win();
  void fail();
  Routine showScreen(Ref<GameObject> screen, Ref<GameObject> sound, float delay);
  Routine playOutros();
  Entity inputBlockerUIEntity = Entity::Null;  // from the end until its screen is there
};

}  // namespace Game
