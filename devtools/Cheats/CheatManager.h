#pragma once

namespace Game::CheatManager {

// An editor may offer what it finds in drivers and systems. There is none here.
template <class T>
void Add(const T&, bool /*scanAll*/) {}

}  // namespace Game::CheatManager
