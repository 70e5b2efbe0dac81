#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "Game/Scripts/Level/LevelData.h"

namespace Game {

// What a word's value is made of, so that mirroring and recolouring a level find what to change.
enum class WordValue { Plain, Colour, Colours, Direction };

// A word that level files may use. A new kind of snake or board object adds its lines to the table.
struct LevelWord {
  enum class Place { Board, Snake, Level };
  Place place;
  std::string_view word;
  WordValue value = WordValue::Plain;
  std::optional<MechanicType> mechanic = std::nullopt;
  bool isSolid = false;      // board: no snake may lie there at the start
  bool takesSnakes = false;  // its colours are those of holes that let snakes in
};

std::span<const LevelWord> LevelWords();
const LevelWord* FindLevelWord(LevelWord::Place, std::string_view word);

}  // namespace Game
