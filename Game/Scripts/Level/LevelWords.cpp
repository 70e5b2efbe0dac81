/*
 * Keeps the registry of level words and checks levels against it. Features enter their words
 * through LEVEL_WORDS while static objects are initialised, so the registry is filled before main
 * runs. CheckWords() then takes the words of one owner, checks each value by its kind, lets the
 * word's own check look at it, and at last compares the word with its neighbours. A broken rule is
 * reported through Fail() of the Json value at fault.
 */
#include "Game/Scripts/Level/LevelWords.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>

namespace Game {

using namespace Vesko;

namespace {

// A static inside the function is made at the first call, so it is there whichever .cpp enters its
// words first. The keys only view the text of the words, which therefore has to live as long as
// the program, as literals do.
std::map<std::pair<WordPlace, std::string_view>, LevelWord>& known() {
  static std::map<std::pair<WordPlace, std::string_view>, LevelWord> known;
  return known;
}

void checkNumber(std::string_view word, const Json& value, int from, int to) {
  const int number = value.AsInt();
  if (number < from || number > to) value.Fail(fmt::format("\"{}\" is a number from {} to {}", word, from, to));
}

void checkSide(std::string_view side, const Json& at) {
  if (side != "left" && side != "right" && side != "up" && side != "down") at.Fail("a side is left, right, up or down");
}

// Each one, and none of them twice.
template <class Check>
void checkList(std::string_view word, std::string_view of, const Json& value, const Check& check) {
  if (value.Items().empty()) value.Fail(fmt::format("\"{}\" needs a {}", word, of));
  std::set<std::string> seen;
  for (const Json& one : value.Items()) {
    check(one);
    // Entries are compared as written JSON, after each has passed its own check.
    if (!seen.insert(one.Write()).second) one.Fail(fmt::format("\"{}\" names this {} twice", word, of));
  }
}

void checkValue(const LevelWord& word, const Json& value, const WordOwner& owner) {
  // For a snake of 4 cells this allows 1 to 3. It reads owner.snake, so the kinds Cell and Cells
  // fit only words that stand at a snake.
  const auto checkCell = [&](const Json& cell) {
    checkNumber(word.word, cell, 1, static_cast<int>(owner.snake->cells.size()) - 1);
  };
  // OneOf leaves unused choices empty. Without the first condition an empty text would match one
  // of them and pass.
  const auto isChoice = [&](std::string_view choice) { return !choice.empty() && choice == value.AsText(); };
  switch (word.value.kind) {
    case WordValue::Kind::True:
      if (!value.AsBool()) value.Fail(fmt::format("\"{}\" is true, or left out", word.word));
      break;
    case WordValue::Kind::Number:
      checkNumber(word.word, value, word.value.from, word.value.to);
      break;
    case WordValue::Kind::SnakesHome:
      // With 5 snakes to bring home, 0 to 4 are allowed.
      checkNumber(word.word, value, 0, SnakesToBringHome(owner.level) - 1);
      break;
    case WordValue::Kind::Text:
      if (value.AsText().empty()) value.Fail(fmt::format("\"{}\" needs a text", word.word));
      break;
    case WordValue::Kind::OneOf:
      if (std::ranges::none_of(word.value.choices, isChoice))
        value.Fail(fmt::format("\"{}\" can't be \"{}\"", word.word, value.AsText()));
      break;
    case WordValue::Kind::Side:
      checkSide(value.AsText(), value);
      break;
    case WordValue::Kind::Colour:
      ReadColour(value);
      break;
    case WordValue::Kind::Colours:
      if (value.Items().empty()) value.Fail(fmt::format("\"{}\" needs a colour", word.word));
      std::ranges::for_each(value.Items(), ReadColour);
      break;
    case WordValue::Kind::SideColours:
      if (value.Members().empty()) value.Fail(fmt::format("\"{}\" needs a side and its colour", word.word));
      for (const auto& [side, colour] : value.Members()) {
        checkSide(side, colour);
        ReadColour(colour);
      }
      break;
    case WordValue::Kind::Cell:
      checkCell(value);
      break;
    case WordValue::Kind::Cells:
      checkList(word.word, "cell", value, checkCell);
      break;
    case WordValue::Kind::Snakes:
      checkList(word.word, "snake", value, [&](const Json& id) {
        if (!owner.level.FindSnake(id.AsText())) id.Fail(fmt::format("there is no snake '{}'", id.AsText()));
      });
      break;
    case WordValue::Kind::Own:
      break;
  }
  // Runs after the check by kind, so it can count on the value having the right form. For Own
  // nothing has been checked before it.
  if (word.check) word.check(value, owner);
}

bool isOnSameCells(const WordOwner& owner, std::string_view word) {
  if (!owner.thing) return false;
  return std::ranges::any_of(owner.level.things, [&](const BoardThing& other) {
    return other.words.Find(word) &&
           std::ranges::any_of(other.cells, [&](Vec2i cell) { return owner.thing->Covers(cell); });
  });
}

}  // namespace

// The result is there only so that LEVEL_WORDS can initialise a static with the call.
bool EnterLevelWords(std::initializer_list<LevelWord> words) {
  for (const LevelWord& word : words) {
    if (known().emplace(std::pair(word.place, word.word), word).second) continue;
    // Levels could mean either of them. Nobody could catch an exception yet.
    fmt::print(stderr, "Two features have the level word \"{}\" for the same place: rename one.\n", word.word);
    std::abort();
  }
  return true;
}

const LevelWord* FindLevelWord(WordPlace place, std::string_view word) {
  const auto found = known().find({place, word});
  return found == known().end() ? nullptr : &found->second;
}

// The map is sorted by place and then by word, which gives the order by name. The pointers stay
// valid when more words are entered, since a std::map doesn't move its elements.
std::vector<const LevelWord*> LevelWordsOf(WordPlace place) {
  std::vector<const LevelWord*> words;
  for (const auto& [key, word] : known())
    if (word.place == place) words.push_back(&word);
  return words;
}

// None is a value of the enum, but no colour that a level may use, so it fails like an unknown
// name.
TovriType ReadColour(const Json& json) {
  const auto type = ValueOf<TovriType>(json.AsText());
  if (!type || *type == TovriType::None) json.Fail(fmt::format("there is no yarn of the colour '{}'", json.AsText()));
  return *type;
}

// Three snake lines, one of them the back half of a sliced snake and another with a word that
// holds two snakes, give 2 + 2 = 4. Each word at a snake must have been entered, because the
// result of FindLevelWord() is used without a test for null.
int SnakesToBringHome(const LevelFile& level) {
  std::size_t count = 0;
  for (const SnakeLine& snake : level.snakes) {
    const Json* half = snake.words.Find("sliced");
    if (!half || half->AsText() != "back") ++count;  // it gets home as a part of the other half
    for (const auto& [word, value] : snake.words.Members())
      if (FindLevelWord(kSnake, word)->holdsSnakes) count += value.Items().size();
  }
  return static_cast<int>(count);
}

// Expects words that are known for this place. For a pair that doesn't go together it is enough
// that one word lists the other in notWith: the clash is found when the owner of that word is
// checked.
void CheckWords(const Json& words, WordPlace place, const WordOwner& owner) {
  for (const auto& [name, value] : words.Members()) {
    const LevelWord& word = *FindLevelWord(place, name);
    checkValue(word, value, owner);
    if (!word.with.empty() && !words.Find(word.with))
      value.Fail(fmt::format("\"{}\" needs \"{}\" beside it", name, word.with));
    for (const std::string_view other : word.notWith)
      if (words.Find(other) || isOnSameCells(owner, other))
        value.Fail(fmt::format("\"{}\" and \"{}\" don't go together", name, other));
  }
}

}  // namespace Game
