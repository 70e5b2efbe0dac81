#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "devtools/Panel/DevPanel.h"
#include "engine/ImmediateGui.h"

// Cheats are pages within the panel's page "Cheat"; a row in CheatTabs.cpp shows one. They change the player's records
// by the same operations as the game.
namespace Game {

inline constexpr Gui::ButtonStyle GreenButtonStyle{.textColor = {0, 1, 0, 1}},
    RedButtonStyle{.textColor = {1, 0, 0, 1}};

// "10 Coin" for each amount, and a field for any other. None while nothing was pressed.
std::optional<int> ButtonCheatFieldInt(std::string_view name, std::string& textField,
                                       std::initializer_list<int> amounts);

// A number to be typed; what is none counts as 0.
void CheatNumber(std::string_view label, int& number);

// Says what else keeps a feature's cheats away. False: there is nothing more to draw.
inline bool CheatsAreOpen(bool enabled, std::string_view otherwise) {
  if (!enabled) Gui::Label(otherwise);
  return enabled;
}

}  // namespace Game
