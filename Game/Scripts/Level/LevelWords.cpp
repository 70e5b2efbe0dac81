#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

namespace {
constexpr auto Board = LevelWord::Place::Board, Snake = LevelWord::Place::Snake, Level = LevelWord::Place::Level;

constexpr LevelWord kWords[] = {
    {Board, "restricted", .isSolid = true},
    {Board, "hole", WordValue::Colour, .isSolid = true, .takesSnakes = true},
    {Board, "once"},                                          // that hole takes one snake and is gone
    {Board, "frozen", .mechanic = MechanicType::FrozenHole},  // the snakes that must be home before the hole opens
    {Board, "spawner", WordValue::Colours, .isSolid = true, .takesSnakes = true},  // one hole after the other
    {Snake, "tutorial"},                                                           // "head" or "tail": the end to pull
    {Level, "tutorial"},
};
}  // namespace

std::span<const LevelWord> LevelWords() {
  return kWords;
}

const LevelWord* FindLevelWord(LevelWord::Place place, std::string_view word) {
  for (const LevelWord& one : kWords)
    if (one.place == place && one.word == word) return &one;
  return nullptr;
}

}  // namespace Game
