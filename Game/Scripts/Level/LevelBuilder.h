#pragma once
#include <map>
#include <string>
#include <vector>

#include "Game/Scripts/Level/LevelFile.h"
#include "core/grid/Grid.h"
#include "engine/Templates.h"

namespace Game {

// The objects that a level file describes, while they are being made. The words of the format add to them.
class LevelBuilder {
 public:
  explicit LevelBuilder(const LevelFile&);
  void Build();

  const LevelFile& level;
  std::map<std::string, std::vector<GameObject*>, std::less<>> snakeParts;  // by the snake's id, head first

  static GameObject& Template(std::string_view name, const TemplateArguments& = {});  // throws when there is none
  Vec3 WorldPosition(Vec2i cell) const { return grid.GridPosToWorldPos(cell); }
  // A copy of a template in the middle of a cell.
  GameObject& Place(std::string_view templateName, Vec2i cell, const TemplateArguments& = {});

 private:
  void addThing(const BoardThing&);
  void addSnake(const SnakeLine&);

  GameObject& board;
  GridComp grid;
};

}  // namespace Game
