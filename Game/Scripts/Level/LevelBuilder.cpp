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

LevelBuilder::LevelBuilder(const LevelFile& level) : level(level), board(Clone(Template("Board"))) {
  GridComp& authored = *board.Get<GameObjectEntity>()->Find<GridComp>();
  authored.description.size = level.size;
  grid.description = authored.description;
  grid.gridTransform = &board.transform;
}

void LevelBuilder::Build() {
  for (const BoardThing& thing : level.things) addThing(thing);
  for (const SnakeLine& snake : level.snakes) addSnake(snake);
  if (!level.words.IsObject()) return;
  for (const auto& [word, value] : level.words.Members())
    if (const LevelWord* known = FindLevelWord(LevelWord::Place::Level, word); known->add)
      known->add(board, value, *this);
}

GameObject& LevelBuilder::Place(std::string_view templateName, Vec2i cell, const TemplateArguments& arguments) {
  return Clone(Template(templateName, arguments), {.position = grid.GridPosToWorldPos(cell), .rotation = kNoRotation});
}

void LevelBuilder::addThing(const BoardThing& thing) {
  GameObject* made = nullptr;
  for (const auto& [word, value] : thing.words.Members())
    if (const LevelWord* known = FindLevelWord(LevelWord::Place::Board, word); known->make)
      made = &known->make(thing, value, *this);
  for (const auto& [word, value] : thing.words.Members())
    if (const LevelWord* known = FindLevelWord(LevelWord::Place::Board, word); made && known->add)
      known->add(*made, value, *this);
}

void LevelBuilder::addSnake(const SnakeLine& snake) {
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
  parts.front()->Get<GameObjectEntity>()->Add(std::move(head));
  for (const auto& [word, value] : snake.words.Members())
    if (const LevelWord* known = FindLevelWord(LevelWord::Place::Snake, word); known->add)
      known->add(*parts.front(), value, *this);
}

}  // namespace Game
