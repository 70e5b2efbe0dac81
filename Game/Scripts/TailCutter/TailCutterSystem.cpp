/*
 * Registers two components and a system phase whose Update has an empty body.
 */
#include "Game/Scripts/TailCutter/TailCutter.h"

namespace Game {

VES_COMPONENTS(TailCutterBoosterComp, SnakeCutPartComp)
SYSTEM_PHASES(TailCutterBoosterSystem, Update)

void TailCutterBoosterSystem::Update() {}

}  // namespace Game
