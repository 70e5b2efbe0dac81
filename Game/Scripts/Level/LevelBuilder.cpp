/*
 * Turns a parsed level file into game objects. The constructor clones the board and fits its grid
 * to the level, and Build then makes things and snakes before any word adds to them. The words do
 * the work through the table behind FindLevelWord: one with a make creates the object, one with an
 * add changes an object that exists.
 */
#include "Game/Scripts/Level/LevelBuilder.h"

#include <fmt/format.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/Snake.h"

namespace Game {

GameObject& LevelBuilder::Template(std::string_view name, const TemplateArguments& arguments) {
  if (GameObject* found = FindTemplate(name, arguments)) return *found;
  throw std::runtime_error(fmt::format("A level needs the template '{}'.", name));
}

// The level is kept by reference, so it must outlive the builder.
LevelBuilder::LevelBuilder(const LevelFile& level) : level(level), board(Clone(Template("Board"))) {
  GridComp& authored = *board.Get<GameObjectEntity>()->Find<GridComp>();
  authored.description.size = level.size;
  // Copied after the size is set, so that cells are placed by the level's size and not by that of
  // the template.
  grid.description = authored.description;
  grid.gridTransform = &board.transform;
}

void LevelBuilder::Build() {
  for (const BoardThing& thing : level.things) things.push_back(&makeThing(thing));
  for (const SnakeLine& snake : level.snakes) makeSnake(snake);
  // The index joins both lists, which works because makeThing gives exactly one object for each
  // line.
  for (std::size_t i = 0; i < things.size(); ++i) addWords(level.things[i].words, kBoard, *things[i]);
  // A snake's words go to its head, the first part. So a snake needs at least one cell, and an id
  // of its own.
  for (const SnakeLine& snake : level.snakes) addWords(snake.words, kSnake, *snakeParts[snake.id].front());
  addWords(level.words, kLevel, board);
}

void LevelBuilder::addWords(const Json& words, WordPlace place, GameObject& object) {
  // The word must be known for this place, as the found row is used at once. Words without an add
  // are passed over.
  for (const auto& [word, value] : words.Members())
    if (const LevelWord& known = *FindLevelWord(place, word); known.add) known.add(object, value, *this);
}

GameObject& LevelBuilder::Place(std::string_view templateName, Vec2i cell, const TemplateArguments& arguments) {
  return Clone(Template(templateName, arguments), {.position = grid.GridPosToWorldPos(cell), .rotation = kNoRotation});
}

GameObject& LevelBuilder::makeThing(const BoardThing& thing) {
  // The first word that can make something decides what the thing is. Its other words get their
  // turn in addWords.
  for (const auto& [word, value] : thing.words.Members())
    if (const LevelWord& known = *FindLevelWord(kBoard, word); known.make) return known.make(thing, value, *this);
  throw std::runtime_error(fmt::format("The sign '{}' of a level makes nothing.", thing.sign));
}

// Makes one object for each cell, all pointing to the prefab of the snake's colour.
void LevelBuilder::makeSnake(const SnakeLine& snake) {
  GameObject& prefab = Template("Snake", {{"color", std::string(NameOf(snake.type))}});
  std::vector<GameObject*>& parts = snakeParts[snake.id];
  SnakeHeadPartComp head;
  for (Vec2i cell : snake.cells) {
    GameObject& part = GameObject::Create(fmt::format("Snake {}", snake.id));
    part.transform.SetPosition(grid.GridPosToWorldPos(cell));
    part.Add<GameObjectEntity>().Add(SnakePartComp{prefab});
    parts.push_back(&part);
    head.snakeParts.push_back(part);
  }
  // The head component goes on last, when its list holds every part, the head itself included.
  parts.front()->Get<GameObjectEntity>()->Add(std::move(head));
}

}  // namespace Game
