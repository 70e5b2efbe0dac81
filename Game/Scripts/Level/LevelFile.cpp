#include "Game/Scripts/Level/LevelFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <set>

#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

using Place = LevelWord::Place;

namespace {

constexpr int kLargest = 40;  // cells a side

TovriType ReadType(const Json& json) {
  const auto type = ValueOf<TovriType>(json.AsText());
  if (!type || *type == TovriType::None) json.Fail(fmt::format("there is no yarn of the colour '{}'", json.AsText()));
  return *type;
}

// Calls `change(Json&)` with every colour or direction in the values of the words.
template <class Words, class Change>
void ForValues(Words& words, Place place, WordValue kind, const Change& change) {
  if (!words.IsObject()) return;
  for (auto& [word, value] : words.Members()) {
    const LevelWord* known = FindLevelWord(place, word);
    if (!known) continue;
    if (known->value == kind) change(word, value);
    if (known->value == WordValue::Colours && kind == WordValue::Colour)
      for (auto& one : value.Items()) change(word, one);
  }
}

class Parser {
 public:
  Parser(const Json& file) : file(file) {}

  LevelFile Parse() {
    level.name = file.At("name").AsText();
    level.time = file.At("time").AsInt();
    if (level.time < 1) file.At("time").Fail("a level needs a time of at least one second");
    ReadJson(file.At("difficulty"), TypeOf<LevelDifficulty>(), &level.difficulty, Dialect::Authored);

    ReadLayer(file.At("board"), 0);
    if (const Json* over = file.Find("over"))
      for (std::size_t i = 0; i < over->Items().size(); ++i) ReadLayer(over->Items()[i], static_cast<int>(i) + 1);
    for (const Json& snake : file.At("snakes").Items()) ReadSnake(snake);
    if (level.snakes.empty()) file.At("snakes").Fail("a level needs a snake");
    CheckHoles();

    for (const auto& [word, value] : file.Members()) {
      if (FindLevelWord(Place::Level, word))
        level.words.Set(word, value);
      else if (!IsOneOf(word, {"name", "time", "difficulty", "board", "legend", "over", "snakes", "solution", "drags"}))
        value.Fail(fmt::format("a level has no word \"{}\"", word));
    }
    if (const Json* solution = file.Find("solution"))
      for (const Json& drag : solution->Items()) level.solution.push_back(drag.AsText());
    return std::move(level);
  }

 private:
  static bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::find(words.begin(), words.end(), word) != words.end();
  }

  void ReadLayer(const Json& rows, int layer) {
    const int height = static_cast<int>(rows.Items().size());
    const int width = height ? static_cast<int>(rows.Items()[0].AsText().size()) : 0;
    if (layer == 0) {
      level.size = {width, height};
      if (width < 1 || width > kLargest || height > kLargest)
        rows.Fail(fmt::format("a board has 1 to {} cells a side", kLargest));
    }
    if (height != level.size.y) rows.Fail(fmt::format("this layer has {} rows, the board {}", height, level.size.y));
    for (int row = 0; row < height; ++row) {
      const Json& line = rows.Items()[static_cast<std::size_t>(row)];
      const std::string& signs = line.AsText();
      if (static_cast<int>(signs.size()) != level.size.x)
        line.Fail(fmt::format("this row has {} cells, the first one {}", signs.size(), level.size.x));
      for (int x = 0; x < level.size.x; ++x)
        if (const char sign = signs[static_cast<std::size_t>(x)]; sign != '.')
          level.things.push_back({sign, {x, height - 1 - row}, layer, LookUp(sign, line)});
    }
  }

  Json LookUp(char sign, const Json& line) {
    if (sign == '#') {
      Json restricted = Json::MakeObject();
      restricted.Set("restricted", true);
      return restricted;
    }
    const Json* legend = file.Find("legend");
    const Json* words = legend ? legend->Find({&sign, 1}) : nullptr;
    if (!words) line.Fail(fmt::format("the sign '{}' does not stand in the legend", sign));
    CheckWords(*words, Place::Board);
    const auto makes = [](const auto& word) { return FindLevelWord(Place::Board, word.first)->make != nullptr; };
    if (std::ranges::none_of(words->Members(), makes)) words->Fail(fmt::format("the sign '{}' makes nothing", sign));
    return *words;
  }

  void CheckWords(const Json& words, Place place) {
    for (const auto& [word, value] : words.Members()) {
      const bool isOwn = place == Place::Snake && IsOneOf(word, {"id", "type", "body"});
      const LevelWord* known = FindLevelWord(place, word);
      if (!isOwn && !known)
        value.Fail(fmt::format("{} has no word \"{}\"", place == Place::Snake ? "a snake" : "the board", word));
      if (known && known->value == WordValue::Colours && value.Items().empty())
        value.Fail(fmt::format("\"{}\" needs a colour", word));
    }
    ForValues(words, place, WordValue::Colour, [](const std::string&, const Json& colour) { ReadType(colour); });
    ForValues(words, place, WordValue::Direction, [](const std::string&, const Json& side) {
      if (!IsOneOf(side.AsText(), {"left", "right", "up", "down"})) side.Fail("a side is left, right, up or down");
    });
  }

  void ReadSnake(const Json& json) {
    CheckWords(json, Place::Snake);
    SnakeLine snake{json.At("id").AsText(), ReadType(json.At("type")), {}, Json::MakeObject()};
    for (const SnakeLine& other : level.snakes)
      if (other.id == snake.id) json.At("id").Fail(fmt::format("there are two snakes '{}'", snake.id));
    for (const auto& [word, value] : json.Members())
      if (FindLevelWord(Place::Snake, word)) snake.words.Set(word, value);

    const Json& body = json.At("body");
    const std::string& text = body.AsText();
    const std::size_t space = text.find(' ');
    Vec2i cell = ParseCell(body);
    TakeCell(snake, cell, body);
    for (std::size_t i = std::min(space, text.size()); i < text.size(); ++i) {
      switch (text[i]) {
        case 'L':
          --cell.x;
          break;
        case 'R':
          ++cell.x;
          break;
        case 'U':
          ++cell.y;
          break;
        case 'D':
          --cell.y;
          break;
        case ' ':
          continue;
        default:
          body.Fail(fmt::format("snake {}: a step is L, R, U or D, not '{}'", snake.id, text[i]));
      }
      TakeCell(snake, cell, body);
    }
    if (snake.cells.size() < 2) body.Fail(fmt::format("snake {} needs at least two cells", snake.id));
    level.snakes.push_back(std::move(snake));
  }

  void TakeCell(SnakeLine& snake, Vec2i cell, const Json& body) {
    if (cell.x < 0 || cell.y < 0 || cell.x >= level.size.x || cell.y >= level.size.y)
      body.Fail(fmt::format("snake {} leaves the board at {},{}", snake.id, cell.x, cell.y));
    for (const BoardThing& thing : level.things)
      if (thing.cell == cell && thing.layer == 0)
        for (const auto& [word, value] : thing.words.Members())
          if (FindLevelWord(Place::Board, word)->isSolid)
            body.Fail(fmt::format("snake {} lies on a cell that is taken, {},{} ({})", snake.id, cell.x, cell.y, word));
    if (!taken.insert({cell.x, cell.y}).second)
      body.Fail(fmt::format("snake {} lies on a snake at {},{}", snake.id, cell.x, cell.y));
    snake.cells.push_back(cell);
  }

  void CheckHoles() {
    std::set<TovriType> open;
    const auto collect = [&](const Json& words, Place place) {
      ForValues(words, place, WordValue::Colour, [&](const std::string& word, const Json& colour) {
        if (FindLevelWord(place, word)->takesSnakes) open.insert(ReadType(colour));
      });
    };
    for (const BoardThing& thing : level.things) collect(thing.words, Place::Board);
    for (const SnakeLine& snake : level.snakes) collect(snake.words, Place::Snake);
    for (const SnakeLine& snake : level.snakes)
      if (!open.contains(snake.type))
        file.At("snakes").Fail(fmt::format("snake {} has no {} hole", snake.id, NameOf(snake.type)));
  }

  const Json& file;
  LevelFile level;
  std::set<std::pair<int, int>> taken;
};

}  // namespace

LevelFile ParseLevel(std::string_view text, std::string_view origin) {
  return Parser(Json::Parse(text, origin, Json::Syntax::Authored)).Parse();
}

Vec2i ParseCell(const Json& json) {
  const std::string& text = json.AsText();
  Vec2i cell{0};
  const char* end = text.data() + text.size();
  const auto x = std::from_chars(text.data(), end, cell.x);
  const auto y = x.ptr != end && *x.ptr == ',' ? std::from_chars(x.ptr + 1, end, cell.y)
                                               : std::from_chars_result{end, std::errc::invalid_argument};
  if (x.ec != std::errc() || y.ec != std::errc() || (y.ptr != end && *y.ptr != ' '))
    json.Fail("a cell is written \"3,2\": from the left, from the bottom");
  return cell;
}

void Mirror(LevelFile& level, bool x, bool y) {
  const auto flip = [&](Vec2i& cell) {
    if (x) cell.x = level.size.x - 1 - cell.x;
    if (y) cell.y = level.size.y - 1 - cell.y;
  };
  const auto turn = [&](const std::string&, Json& side) {
    const std::string& old = side.AsText();
    if (x && (old == "left" || old == "right"))
      side = old == "left" ? "right" : "left";
    else if (y && (old == "up" || old == "down"))
      side = old == "up" ? "down" : "up";
  };
  for (BoardThing& thing : level.things) {
    flip(thing.cell);
    ForValues(thing.words, Place::Board, WordValue::Direction, turn);
  }
  for (SnakeLine& snake : level.snakes) {
    std::for_each(snake.cells.begin(), snake.cells.end(), flip);
    ForValues(snake.words, Place::Snake, WordValue::Direction, turn);
  }
}

void Recolour(LevelFile& level, const std::map<TovriType, TovriType>& table) {
  const auto mapped = [&](TovriType type) {
    const auto found = table.find(type);
    return found == table.end() ? type : found->second;
  };
  const auto change = [&](const std::string&, Json& colour) {
    colour = Json(std::string(NameOf(mapped(ReadType(colour)))));
  };
  for (BoardThing& thing : level.things) ForValues(thing.words, Place::Board, WordValue::Colour, change);
  for (SnakeLine& snake : level.snakes) {
    snake.type = mapped(snake.type);
    ForValues(snake.words, Place::Snake, WordValue::Colour, change);
  }
}

LevelDataExtracted Extract(const LevelFile& level) {
  LevelDataExtracted data{{static_cast<float>(level.time), level.difficulty}, level.words.Find("tutorial") != nullptr};
  const auto collect = [&](const Json& words, Place place) {
    for (const auto& [word, value] : words.Members()) {
      const auto mechanic = FindLevelWord(place, word)->mechanic;
      if (mechanic && std::find(data.mechanics.begin(), data.mechanics.end(), *mechanic) == data.mechanics.end())
        data.mechanics.push_back(*mechanic);
    }
  };
  for (const BoardThing& thing : level.things) collect(thing.words, Place::Board);
  for (const SnakeLine& snake : level.snakes) {
    collect(snake.words, Place::Snake);
    data.hasTutorial = data.hasTutorial || snake.words.Find("tutorial");
  }
  return data;
}

}  // namespace Game
