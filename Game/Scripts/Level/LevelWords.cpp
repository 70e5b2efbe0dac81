#include "Game/Scripts/Level/LevelWords.h"

#include "Game/Scripts/FrozenHole/FrozenHole.h"
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"
#include "Game/Scripts/Level/LevelBuilder.h"
#include "Game/Scripts/TutorialSnake/TutorialSnakeSystem.h"

namespace Game {

using namespace Vesko;

namespace {

GameObject& MakeRestrictedCell(const BoardThing& thing, const Json&, LevelBuilder& builder) {
  return builder.Place("RestrictedCell", thing.cell);
}

GameObject& MakeHole(const BoardThing& thing, const Json& colour, LevelBuilder& builder) {
  return builder.Place(thing.words.Find("once") ? "SingleEntryHole" : "Hole", thing.cell, {{"color", colour}});
}

void AddTutorialTag(GameObject& part, const Json& end, LevelBuilder&) {
  if (end.AsText() != "head" && end.AsText() != "tail") end.Fail("a snake is pulled by its head or its tail");
  part.Get<GameObjectEntity>()->Add(TutorialSnakeTagComp{end.AsText() == "tail"});
}

// With a "path" of cells, which the hand shows, the player can do nothing else than that.
void AddTutorial(GameObject&, const Json& tutorial, LevelBuilder& builder) {
  const Json *path = tutorial.Find("path"), *text2 = tutorial.Find("text2");
  GameObject& screen = Clone(
      LevelBuilder::Template("LevelTutorial", {{"text", tutorial.At("text")}, {"text2", text2 ? *text2 : Json("")}}));
  GameObject &text1GO = *screen.FindChild("Text"), &text2GO = *screen.FindChild("Text2");
  if (!path) return static_cast<void>(screen.Get<GameObjectEntity>()->Add(TextTutorialComp{text1GO}));
  GameObject& marks = GameObject::Create("The hand's way");
  for (const Json& cell : path->Items())
    GameObject::Create("Mark", &marks.transform).transform.SetPosition(builder.WorldPosition(ParseCell(cell)));
  screen.Get<GameObjectEntity>()->Add(
      ForceInputTutorialComp{marks, text1GO, text2 ? Ref<GameObject>(text2GO) : Ref<GameObject>()});
}

constexpr auto Board = LevelWord::Place::Board, Snake = LevelWord::Place::Snake, Level = LevelWord::Place::Level;

constexpr LevelWord kWords[] = {
    {Board, "restricted", .isSolid = true, .make = MakeRestrictedCell},
    {Board, "hole", WordValue::Colour, .isSolid = true, .takesSnakes = true, .make = MakeHole},
    {Board, "once"},  // that hole takes one snake and is gone
    {Board, "frozen", .mechanic = MechanicType::FrozenHole,
     .add = FreezeHole},  // the snakes that must be home before the hole opens
    {Board, "spawner", WordValue::Colours, .isSolid = true, .takesSnakes = true,
     .make = MakeHoleSpawner},                   // one hole after the other
    {Snake, "tutorial", .add = AddTutorialTag},  // "head" or "tail": the end to pull
    {Level, "tutorial", .add = AddTutorial},     // {"text", "text2", "path": ["1,0", "1,4"]}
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
