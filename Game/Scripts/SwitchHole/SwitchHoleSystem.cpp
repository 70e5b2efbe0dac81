/*
 * Switches the lock of a hole whenever an odd number of snakes has entered since the last update.
 * The first update switches in any case, because isSwitched begins as true.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SwitchHole/SwitchHole.h"

namespace Game {

VES_COMPONENTS(SwitchHoleComp)

void SwitchHoleSystem::Update() {
  const int entered = GetInjection<LevelState>()->instantCompletedSnakeCount;
  Q().For([&](SwitchHoleComp& fence, const HoleComp& hole, HoleInteractionComp& interaction) {
    // The count is taken over even if this hole has a snake, so old news isn't counted again
    // later. Two snakes at once would switch twice, which changes nothing.
    const int news = entered - std::exchange(fence.lastCompletedSnakeCount, entered);
    if (news % 2 != 0 && hole.enteredSnakeCount == 0) fence.isSwitched = true;
    if (!std::exchange(fence.isSwitched, false)) return;
    fence.isClosed = !fence.isClosed;
    interaction.holeLockers.Set(LockConstants::HoleSwitch, fence.isClosed);
    fence.fenceAnimator->Play(fence.isClosed ? "Base Layer.FenceOpen" : "Base Layer.FenceClose");
  });
}

}  // namespace Game
