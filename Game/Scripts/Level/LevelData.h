#pragma once
#include <cmath>

#include "engine/Fields.h"

// What the level lists, the menu and the level itself say of a level.
namespace Game {

// The yarn colours of snakes, holes and coloured board objects. Their numbers are saved.
enum class TovriType {
  None = -1,
  Red,
  Green,
  Blue,
  Orange,
  Yellow,
  Pink,
  Purple,
  Brown,
  DarkFuschia,
  Mint,
  Bej,
  ChocolateMilk,
  ForestGreen,
  Indigo,
  Navy,
  Black,
  PastelPink,
  Coral
};
VES_ENUM(TovriType, None, Red, Green, Blue, Orange, Yellow, Pink, Purple, Brown, DarkFuschia, Mint, Bej, ChocolateMilk,
         ForestGreen, Indigo, Navy, Black, PastelPink, Coral)
inline constexpr int kTovriTypeCount = static_cast<int>(TovriType::Coral) + 1;

enum class LevelDifficulty { None = -1, Easy, Medium, Hard, VeryHard };  // None: no override
VES_ENUM(LevelDifficulty, None, Easy, Medium, Hard, VeryHard)

struct LevelSettings {
  float levelTime = 0;  // seconds
  LevelDifficulty levelDifficulty = LevelDifficulty::Easy;

  bool operator==(const LevelSettings& other) const {
    return std::abs(levelTime - other.levelTime) < 0.001f && levelDifficulty == other.levelDifficulty;
  }
};
VES_FIELDS(LevelSettings, levelTime, levelDifficulty)

}  // namespace Game
