#pragma once
#include <array>
#include <initializer_list>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

#include "Game/Scripts/Level/LevelBuilder.h"
#include "Game/Scripts/Level/Mechanics.h"
#include "ecs_bridge/GameObjectEntity.h"

// What may stand in the legend, at a snake and for the whole level. Each feature enters its own words in its .cpp, with
// LEVEL_WORDS: take StoneWallSystem.cpp for a thing of the board, FrozenSnakeSystem.cpp for a snake as examples. The
// solver of levels needs a row for each: tools/level_solver/Words.h.
namespace Game {

enum class WordPlace { Board, Snake, Level };
inline constexpr WordPlace kBoard = WordPlace::Board, kSnake = WordPlace::Snake, kLevel = WordPlace::Level;

// What a word's value is. So it is checked, and mirroring and recolouring a level find what to change.
struct WordValue {
  enum class Kind {
    True,
    Number,
    SnakesHome,
    Text,
    OneOf,
    Side,
    Colour,
    Colours,
    SideColours,
    Cell,
    Cells,
    Snakes,
    Own
  };
  Kind kind = Kind::True;
  int from = 0, to = 0;                          // Number
  std::array<std::string_view, 4> choices = {};  // OneOf
};

namespace Value {
using Kind = WordValue::Kind;
inline constexpr WordValue True{};                        // or the word is left out
inline constexpr WordValue SnakesHome{Kind::SnakesHome};  // 2: how many others must be home before
inline constexpr WordValue Seconds{Kind::Number, 1, 3600};
inline constexpr WordValue Text{Kind::Text};
inline constexpr WordValue Side{Kind::Side};                // "left", "right", "up", "down"
inline constexpr WordValue Colour{Kind::Colour};            // "Red"
inline constexpr WordValue Colours{Kind::Colours};          // ["Red", "Blue"]
inline constexpr WordValue SideColours{Kind::SideColours};  // {"left": "Red", "right": "Blue"}
inline constexpr WordValue BodyCell{Kind::Cell};            // 2: counted from the head, which is 0 and not allowed
inline constexpr WordValue BodyCells{Kind::Cells};          // [1, 3]
inline constexpr WordValue Snakes{Kind::Snakes};            // ["a", "b"]: by their ids
inline constexpr WordValue Own{Kind::Own};                  // only the word's `check` knows
constexpr WordValue Number(int from, int to) {
  return {Kind::Number, from, to};
}
constexpr WordValue OneOf(std::string_view a, std::string_view b, std::string_view c = {}, std::string_view d = {}) {
  return {Kind::OneOf, 0, 0, {a, b, c, d}};
}
}  // namespace Value

// Who has the word: a thing on the board, a snake, or the whole level.
struct WordOwner {
  const LevelFile& level;
  const BoardThing* thing = nullptr;
  const SnakeLine* snake = nullptr;
};

struct LevelWord {
  enum class Join { No, Sides, Corners };  // cells of one sign that touch there are one thing

  WordPlace place;
  std::string_view word;
  WordValue value = Value::True;
  std::optional<MechanicType> mechanic = std::nullopt;
  std::optional<MechanicType> mechanicOfSeveral = std::nullopt;  // in its place when the value lists two or more
  Join join = Join::No;                                          // board
  bool isSolid = false;                                          // board: no snake may lie there at the start
  bool takesSnakes = false;                                      // its colours are those of holes that let snakes in
  bool holdsSnakes = false;    // its colours are those of snakes that come out later, and want a hole, too
  std::string_view with = {};  // a word that must stand beside it
  std::vector<std::string_view> notWith = {};  // words that may not: at the same snake, or on a same cell of any layer
  void (*check)(const Json& value, const WordOwner&) = nullptr;  // what else can't work: `value.Fail("why")`

  // Things of the board are made by one of their words, on all cells of the thing. When all things and snakes are
  // there, each word adds to what has it: to the thing, to the head's part of the snake, whose SnakeHeadPartComp names
  // the other parts, or to the board. `LevelBuilder` finds the other snakes.
  GameObject& (*make)(const BoardThing&, const Json& value, LevelBuilder&) = nullptr;
  void (*add)(GameObject&, const Json& value, LevelBuilder&) = nullptr;
};

// For a word that says no more than that there is such a component.
template <class Component>
void AddComponent(GameObject& object, const Json&, LevelBuilder&) {
  object.Get<GameObjectEntity>()->Add(Component());
}

const LevelWord* FindLevelWord(WordPlace, std::string_view word);
std::vector<const LevelWord*> LevelWordsOf(WordPlace);            // by their names
void CheckWords(const Json& words, WordPlace, const WordOwner&);  // throws JsonError
TovriType ReadColour(const Json&);
int SnakesToBringHome(const LevelFile&);  // with those that lie under or inside others

bool EnterLevelWords(std::initializer_list<LevelWord>);
#define LEVEL_WORDS(...) \
  [[maybe_unused]] static const bool kLevelWordsAreEntered = ::Game::EnterLevelWords({__VA_ARGS__});

}  // namespace Game
