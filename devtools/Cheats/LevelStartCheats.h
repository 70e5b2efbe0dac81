#pragma once
#include "engine/ProcessState.h"

namespace Game {

// What developers change of all levels that begin from now on.
struct LevelStartCheats {
  bool forceMirrorLevelX = false, forceMirrorLevelY = false, forceTypeSwap = false;
  int usingTimeBoosterCount = 0, usingTailCutterBoosterCount = 0;  // besides those that the player has chosen
};
inline Vesko::ProcessState<LevelStartCheats> levelStartCheats;

}  // namespace Game
