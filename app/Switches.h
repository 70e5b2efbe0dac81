#pragma once
#include <optional>
#include <span>
#include <string>

#include "engine/Files.h"
#include "engine/Math.h"

namespace Game {

// What the game was started with. README.md describes the switches.
struct Switches {
  std::string scene;  // empty: the first one of the game
  std::optional<Vesko::Vec2i> size;
  int frames = 0;  // 0: until the player leaves
  bool headless = false, development = false;
  std::optional<Vesko::Files::Path> picture, data, input, replay, autoplay;
};

int SeedOfChance(const Switches&);  // another one each time, but for runs that shall be the same again

// Throws std::runtime_error with one line that says what is wrong.
Switches ReadSwitches(std::span<const char* const> arguments);

}  // namespace Game
