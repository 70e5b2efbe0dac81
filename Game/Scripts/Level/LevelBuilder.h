#pragma once
#include <map>
#include <string>
#include <vector>

#include "Game/Scripts/Level/LevelFile.h"
#include "core/grid/Grid.h"
#include "engine/Templates.h"

namespace Game {

enum class WordPlace;

// The objects that a level file describes, while they are being made. First all of them, then what their words add: so
// a word can name a snake or thing that comes later in the file.
class LevelBuilder {
 public:
  explicit LevelBuilder(const LevelFile&);
  void Build();

  const LevelFile& level;
  std::vector<GameObject*> things;                                          // in the order of level.things
  std::map<std::string, std::vector<GameObject*>, std::less<>> snakeParts;  // by the snake's id, head first

  static GameObject& Template(std::string_view name, const TemplateArguments& = {});  // throws when there is none
  Vec3 WorldPosition(Vec2i cell) const { return grid.GridPosToWorldPos(cell); }
  // A copy of a template in the middle of a cell.
  GameObject& Place(std::string_view templateName, Vec2i cell, const TemplateArguments& = {});

 private:
  GameObject& makeThing(const BoardThing&);
  void makeSnake(const SnakeLine&);
  void addWords(const Json& words, WordPlace, GameObject&);

  GameObject& board;
  GridComp grid;
};

}  // namespace Game
