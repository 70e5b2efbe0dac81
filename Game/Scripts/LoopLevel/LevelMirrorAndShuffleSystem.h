#pragma once
#include "Game/Scripts/Level/LevelFile.h"
#include "ecs/System.h"

namespace Game {

// Levels that are played again after the last one look new: mirrored, and in other colours.
class LevelMirrorAndShuffleSystem : public Vesko::Ecs::SystemBase {
 public:
  void MirrorLogic();  // changes the level, and builds its board

  // How often the player has been through the levels that repeat.
  static int LoopCycleCount(int loopLevelCount, int loopLevel);
  // The same change for each pass, however often the level is tried.
  static void ChangeForPass(LevelFile&, int pass);

 private:
  static void mirrorForPass(LevelFile&, int pass);
  static void shuffleTypes(LevelFile&, int seed);
};

}  // namespace Game
