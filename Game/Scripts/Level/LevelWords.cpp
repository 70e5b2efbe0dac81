#include "Game/Scripts/Level/LevelWords.h"

#include "Game/Scripts/FrozenHole/FrozenHole.h"
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"
#include "Game/Scripts/Level/LevelBuilder.h"

namespace Game {

using namespace Vesko;

namespace {

GameObject& MakeRestrictedCell(const BoardThing& thing, const Json&, LevelBuilder& builder) {
  return builder.Place("RestrictedCell", thing.cell);
}

GameObject& MakeHole(const BoardThing& thing, const Json& colour, LevelBuilder& builder) {
  return builder.Place(thing.words.Find("once") ? "SingleEntryHole" : "Hole", thing.cell, {{"color", colour}});
}

constexpr auto Board = LevelWord::Place::Board, Snake = LevelWord::Place::Snake, Level = LevelWord::Place::Level;

constexpr LevelWord kWords[] = {
    {Board, "restricted", .isSolid = true, .make = MakeRestrictedCell},
    {Board, "hole", WordValue::Colour, .isSolid = true, .takesSnakes = true, .make = MakeHole},
    {Board, "once"},  // that hole takes one snake and is gone
    {Board, "frozen", .mechanic = MechanicType::FrozenHole,
     .add = FreezeHole},  // the snakes that must be home before the hole opens
    {Board, "spawner", WordValue::Colours, .isSolid = true, .takesSnakes = true,
     .make = MakeHoleSpawner},  // one hole after the other
    {Snake, "tutorial"},        // "head" or "tail": the end to pull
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
