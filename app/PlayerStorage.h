#pragma once
#include <string>

#include "app/PlayerData.h"

// Where the player's document lies between two runs: in a file of its own, in the development run as the preference
// "player_data".
namespace Game::PlayerStorage {

// Fills the document from what was stored last; leaves it alone when there is nothing. What can't be read is kept
// aside.
void Load(PlayerData&);
bool Save(const PlayerData&);  // false when it could not be written: the old text is still there

}  // namespace Game::PlayerStorage
