#pragma once
#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "engine/Json.h"
#include "engine/Math.h"

// A level as a person writes it: assets/boards/example.json shows and explains the form. What may stand in the legend,
// at a snake and for the whole level is said by the features: see LevelWords.h.
namespace Game {

using namespace Vesko;

struct BoardThing {
  char sign = '#';
  std::vector<Vec2i> cells;  // several when touching equal signs are one thing; the first is that of the top left
  int layer = 0;             // 0: the board itself, then the layers over it
  Json words;                // {"hole": "Red", "once": true}

  bool Covers(Vec2i cell) const { return std::find(cells.begin(), cells.end(), cell) != cells.end(); }
};

struct SnakeLine {
  std::string id;
  TovriType type = TovriType::None;
  std::vector<Vec2i> cells;  // head first
  Json words;                // all that makes its kind: {"bomb": 40}
};

struct LevelFile {
  std::string name;
  int time = 0;  // seconds
  LevelDifficulty difficulty = LevelDifficulty::Easy;
  Vec2i size{0};
  std::vector<BoardThing> things;
  std::vector<SnakeLine> snakes;
  Json words = Json::MakeObject();    // for the whole level
  std::vector<std::string> solution;  // "a.head 1,4": drags that win it, in order; for tests

  const SnakeLine* FindSnake(std::string_view id) const {
    const auto found = std::find_if(snakes.begin(), snakes.end(), [&](const SnakeLine& one) { return one.id == id; });
    return found == snakes.end() ? nullptr : &*found;
  }
  bool Contains(Vec2i cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < size.x && cell.y < size.y; }
};

// Throws JsonError "017.json:7:20: snake a leaves the board".
LevelFile ParseLevel(std::string_view text, std::string_view origin);

void Mirror(LevelFile&, bool x, bool y);
void Recolour(LevelFile&, const std::map<TovriType, TovriType>&);
struct LevelDataExtracted;
LevelDataExtracted Extract(const LevelFile&);

Vec2i ParseCell(const Json& text);  // "3,2"

}  // namespace Game
