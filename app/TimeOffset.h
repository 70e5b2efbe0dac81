#pragma once
#include "services/DateTime.h"

// Developers turn the game's clock by this. It outlives the process, and counts instead of the server's time.
namespace Game::TimeOffset {

bool Enabled();
Vesko::TimeSpan Get();
void Add(Vesko::TimeSpan);  // from now on
void Reset();               // the device's clock counts

}  // namespace Game::TimeOffset
