#pragma once
#include "core/KeyLocks.h"

namespace Game {

// While somebody holds a key, packs don't open by themselves, and coins wait for them. There is one in each scene.
struct AutoPiecePackGiveLock : Vesko::KeyLocks {};

}  // namespace Game
