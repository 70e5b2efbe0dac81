#pragma once
#include <string_view>

#include "engine/GameObject.h"

namespace Game {

// Touches the middle of a screen's element for two frames of 1/60 s. Whatever lies above it gets the touch.
void TapOn(const Vesko::GameObject& element);
void TapOn(std::string_view object);

}  // namespace Game
