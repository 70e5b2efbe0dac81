#pragma once
#include "app/PlayerData.h"

// Earlier versions of the game kept the player's progress in files of another form.
namespace Game::OldPlayerDataHandler {

// Takes the newest readable one over, unless that was done before. True when there was one: then the attempt is open
// until one of these is called.
bool TryUpdatePlayerDataByOldPlayerData(PlayerData&);
void SetMigrated();    // the new document is stored: the old files are never read again
void ForgetAttempt();  // the disk has refused it, which is not their fault

}  // namespace Game::OldPlayerDataHandler
