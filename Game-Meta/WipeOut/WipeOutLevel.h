#pragma once

namespace Game {

// What a level's end means to the pond hop; nothing while none is played.
void HandleWipeOutLevelWin();
bool TriggerWipeOutLevelLose();  // true when it ended one

}  // namespace Game
