#pragma once

namespace Game {

// False while another process has the player's folder: each would write over what the other has stored. It is held
// until this process ends, however that comes.
bool TakeDataFolder();

}  // namespace Game
