#pragma once
#include <string_view>

// The life of the process, for the program and for tests, which start many games in one.
namespace Game::App {

void Start();  // once, before all else

// Begins a game with this scene. False with a logged error when that scene is faulty.
bool Enter(std::string_view scene);

// Ends the game and forgets all that the process knew of it. What lies on the disk stays: the next `Enter` is that of a
// new process.
void Reset();

}  // namespace Game::App
