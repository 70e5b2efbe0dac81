#pragma once
#include "app/PlayerData.h"

// Earlier versions of the game kept the player's progress in files of another form.
namespace Game::OldPlayerDataHandler {

// Takes the newest readable one over, the first time that this version runs. True when there was one.
bool TryUpdatePlayerDataByOldPlayerData(PlayerData&);

}  // namespace Game::OldPlayerDataHandler
