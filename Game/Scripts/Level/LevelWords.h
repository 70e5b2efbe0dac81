#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "Game/Scripts/Level/LevelData.h"
#include "engine/Json.h"

namespace Vesko {
class GameObject;
}

namespace Game {

class LevelBuilder;
struct BoardThing;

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

  // One word of a board object makes it; the others, and those of snakes, add to what is there. For a snake that is the
  // part with its head.
  Vesko::GameObject& (*make)(const BoardThing&, const Vesko::Json& value, LevelBuilder&) = nullptr;
  void (*add)(Vesko::GameObject&, const Vesko::Json& value, LevelBuilder&) = nullptr;
};

std::span<const LevelWord> LevelWords();
const LevelWord* FindLevelWord(LevelWord::Place, std::string_view word);

}  // namespace Game
