#pragma once
#include <string_view>

namespace Game {

// Touches the middle of a screen's element for two frames of 1/60 s. Whatever lies above it gets the touch.
void TapOn(std::string_view object);

}  // namespace Game
