#pragma once
#include "app/PlayerData.h"

// Where the player's document lies between two runs: in a file of its own, beside the one before it; in the development
// run as the preference "player_data".
namespace Game::PlayerStorage {

// Fills the document from what was stored last, or leaves it alone when nothing was. What can't be read is kept aside.
void Load(PlayerData&);

// Waits for the disk. False when it refused: then the old text is still there.
bool Save(const PlayerData&);

// Without waiting: call it every frame. It clears the mark when it takes the document over, and sets it again should
// the text not get to the disk.
void SaveInBackground(const PlayerData&, bool& isDirty);
// Nothing is stored any more, and what was is gone.
void DeleteAll();

// As it lies there now; empty when nothing does.
std::string StoredText();

bool Finish();  // waits for the last of these; false when it failed

}  // namespace Game::PlayerStorage
