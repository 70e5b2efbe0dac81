/*
 * Turns the JSON text of a level into a LevelFile, and mirrors, recolours or sums up one that has
 * been read. ParseLevel hands the Json to Parser, which reads the board first because it gives the
 * size, then the layers over it, then the snakes, whose cells are checked against the things
 * already there. The values of feature words are checked only after that, and a mistake ends the
 * reading with an error that names its place. Mirror, Recolour and Extract look up each word to
 * find its sides, colours and mechanics, so they rely on words that the parser has let through.
 */
#include "Game/Scripts/Level/LevelFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <set>
#include <sstream>

#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

namespace {

constexpr int kLargest = 40;  // cells a side

// Calls `visit(const LevelWord&, Json& colour)` with every colour in the values of the words.
template <class Words, class Visit>
void forColours(Words& words, WordPlace place, const Visit& visit) {
  // The lookup is dereferenced without a test, so each name must be a known word of this place;
  // KnownWords refuses the others. The values must also have the shape of their kind, so the
  // parser calls this only after CheckAllWords.
  for (auto& [name, value] : words.Members()) {
    const LevelWord& word = *FindLevelWord(place, name);
    if (word.value.kind == WordValue::Kind::Colour) visit(word, value);
    if (word.value.kind == WordValue::Kind::Colours)
      for (auto& colour : value.Items()) visit(word, colour);
    if (word.value.kind == WordValue::Kind::SideColours)
      for (auto& [side, colour] : value.Members()) visit(word, colour);
  }
}

void mirrorSides(Json& words, WordPlace place, bool x, bool y) {
  // The return type is written out because the branches give different types, a literal or the
  // string itself.
  const auto turned = [&](const std::string& side) -> std::string {
    if (x && (side == "left" || side == "right")) return side == "left" ? "right" : "left";
    if (y && (side == "up" || side == "down")) return side == "up" ? "down" : "up";
    return side;
  };
  for (auto& [name, value] : words.Members()) {
    const WordValue::Kind kind = FindLevelWord(place, name)->value.kind;
    if (kind == WordValue::Kind::Side) value = turned(value.AsText());
    // Only the keys change, each on its own, so a colour moves with its side: {"left": "Blue",
    // "up": "Mint"} turned both ways is {"right": "Blue", "down": "Mint"}.
    if (kind == WordValue::Kind::SideColours)
      for (auto& [side, colour] : value.Members()) side = turned(side);
  }
}

// Good for a single Parse, which moves the level out at the end. The readers share `level` and
// `taken` as these grow, so the order of the calls in Parse matters.
class Parser {
 public:
  Parser(const Json& file) : file(file) {}

  LevelFile Parse() {
    level.name = file.At("name").AsText();
    level.time = file.At("time").AsInt();
    if (level.time < 1) file.At("time").Fail("a level needs a time of at least one second");
    ReadJson(file.At("difficulty"), TypeOf<LevelDifficulty>(), &level.difficulty, Dialect::Authored);

    // None can be read as a name of the enum, but it means "no override", so it is refused apart.
    if (level.difficulty == LevelDifficulty::None) file.At("difficulty").Fail("a level has a difficulty");

    // The size counts bytes, so a letter that takes several in UTF-8 is refused. An entry whose
    // sign is not drawn in a layer gets no check but this one, for LookUp starts from the drawn
    // signs.
    if (const Json* legend = file.Find("legend"))
      for (const auto& [sign, words] : legend->Members())
        if (sign.size() != 1 || sign == "." || sign == "#") words.Fail("a sign is one letter, but not . or #");
    // Layer 0 must come first: it sets level.size, which the other layers and all cell checks use.
    ReadLayer(file.At("board"), 0);
    if (const Json* over = file.Find("over"))
      for (std::size_t i = 0; i < over->Items().size(); ++i) ReadLayer(over->Items()[i], static_cast<int>(i) + 1);
    for (const Json& snake : file.At("snakes").Items()) ReadSnake(snake);
    if (level.snakes.empty()) file.At("snakes").Fail("a level needs a snake");
    level.words = KnownWords(file, kLevel, "a level",
                             {"name", "time", "difficulty", "board", "legend", "over", "snakes", "solution", "drags"});
    // Runs once things, snakes and level words are all read, since a value may name a snake that
    // stands further down in the file.
    CheckAllWords();
    // Needs the checked words, because it reads their values as colours.
    CheckHoles();
    if (const Json* solution = file.Find("solution"))
      for (const Json& drag : solution->Items()) {
        std::istringstream places(drag.AsText());
        // Only places with a comma are cells; a name such as "a.head" passes here unchecked.
        for (std::string place; places >> place;)
          if (place.find(',') != place.npos && !level.Contains(ParseCell(Json(place))))
            drag.Fail(fmt::format("the cell {} is not on the board", place));
        level.solution.push_back(drag.AsText());
      }
    // `level` is a member, so without std::move it would be copied.
    return std::move(level);
  }

 private:
  static bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::find(words.begin(), words.end(), word) != words.end();
  }

  // Reads one drawing from its top row down and adds its things to level.things. The rows of a
  // layer must match the size of the board exactly.
  void ReadLayer(const Json& rows, int layer) {
    const int height = static_cast<int>(rows.Items().size());
    const int width = height ? static_cast<int>(rows.Items()[0].AsText().size()) : 0;
    if (layer == 0) {
      level.size = {width, height};
      // An empty list of rows gives width 0 and so fails here too.
      if (width < 1 || width > kLargest || height > kLargest)
        rows.Fail(fmt::format("a board has 1 to {} cells a side", kLargest));
    }
    if (height != level.size.y) rows.Fail(fmt::format("this layer has {} rows, the board {}", height, level.size.y));
    // All rows are measured before signAt is used, since it indexes them without a check of its
    // own.
    for (int row = 0; row < height; ++row) {
      const Json& line = rows.Items()[static_cast<std::size_t>(row)];
      const std::string& signs = line.AsText();
      if (static_cast<int>(signs.size()) != level.size.x)
        line.Fail(fmt::format("this row has {} cells, the first one {}", signs.size(), level.size.x));
    }
    // Rows are written from the top but y counts from the bottom: with 3 rows, y 2 is row 0.
    const auto signAt = [&](Vec2i cell) {
      return rows.Items()[static_cast<std::size_t>(height - 1 - cell.y)].AsText()[static_cast<std::size_t>(cell.x)];
    };
    std::set<std::pair<int, int>> seen;
    // Goes from the top row down and from left to right, so the first cell of a joined thing is
    // its leftmost in its highest row.
    for (int y = height - 1; y >= 0; --y)
      for (int x = 0; x < width; ++x) {
        const char sign = signAt({x, y});
        // Cells that an earlier thing has drawn in by joining are already in `seen` and start no
        // new one.
        if (sign == '.' || !seen.insert({x, y}).second) continue;
        BoardThing thing{sign, {{x, y}}, layer, LookUp(sign, rows.Items()[static_cast<std::size_t>(height - 1 - y)])};
        const LevelWord::Join join = JoinOf(thing.words);
        // Flood fill with thing.cells as its own queue: cells added at the end are visited later
        // in the same loop. It goes by index because push_back may move the vector's storage.
        for (std::size_t i = 0; join != LevelWord::Join::No && i < thing.cells.size(); ++i)
          for (const Vec2i step : kNeighbours) {
            const Vec2i next = thing.cells[i] + step;
            if (join == LevelWord::Join::Sides && step.x != 0 && step.y != 0) continue;
            if (level.Contains(next) && signAt(next) == sign && seen.insert({next.x, next.y}).second)
              thing.cells.push_back(next);
          }
        // The thing is not in level.things yet, so it can't clash with itself. Two things may
        // share a cell unless both have a solid word: '#' over a hole fails, with "hole" and
        // "restricted" in the message.
        for (const Vec2i cell : thing.cells)
          if (const auto solid = SolidWordAt(cell); !solid.empty() && !SolidWordOf(thing).empty())
            rows.Fail(
                fmt::format("two things take the cell {},{} ({}, {})", cell.x, cell.y, solid, SolidWordOf(thing)));
        level.things.push_back(std::move(thing));
      }
  }

  // Gives the first solid word, or an empty view if there is none. The view points into the
  // thing's words and lasts only as long as they do.
  static std::string_view SolidWordOf(const BoardThing& thing) {
    for (const auto& [word, value] : thing.words.Members())
      if (FindLevelWord(kBoard, word)->isSolid) return word;
    return {};
  }

  std::string_view SolidWordAt(Vec2i cell) const {
    for (const BoardThing& thing : level.things)
      if (thing.Covers(cell) && !SolidWordOf(thing).empty()) return SolidWordOf(thing);
    return {};
  }

  // The greatest join by the order of the enum wins, so one joining word is enough for a sign with
  // several.
  static LevelWord::Join JoinOf(const Json& words) {
    auto join = LevelWord::Join::No;
    for (const auto& [word, value] : words.Members()) join = std::max(join, FindLevelWord(kBoard, word)->join);
    return join;
  }

  // Gives the words of a drawn sign, with exactly one that makes something; others, like "once"
  // beside "hole", only add to it. `line` serves to place the error when the legend lacks the
  // sign.
  Json LookUp(char sign, const Json& line) {
    // '#' is built in and needs no legend, but "restricted" must still be a known board word,
    // since later lookups don't test for null.
    if (sign == '#') {
      Json restricted = Json::MakeObject();
      restricted.Set("restricted", true);
      return restricted;
    }
    const Json* legend = file.Find("legend");
    // A single char has no terminating zero, so the key is given with its length.
    const Json* written = legend ? legend->Find({&sign, 1}) : nullptr;
    if (!written) line.Fail(fmt::format("the sign '{}' does not stand in the legend", sign));
    Json words = KnownWords(*written, kBoard, "the board");
    int makers = 0;
    for (const auto& [word, value] : words.Members()) {
      const LevelWord& known = *FindLevelWord(kBoard, word);
      if (known.make && ++makers > 1) value.Fail(fmt::format("the sign '{}' makes two things", sign));
    }
    if (makers == 0) written->Fail(fmt::format("the sign '{}' makes nothing", sign));
    return words;
  }

  // What features say, without the format's own words. Their values are checked when all is read: they may name others.
  Json KnownWords(const Json& from, WordPlace place, std::string_view owner,
                  std::initializer_list<std::string_view> own = {}) {
    Json words = Json::MakeObject();
    for (const auto& [word, value] : from.Members()) {
      // The format's own words are read elsewhere and must not reach the lookup, which would
      // refuse them as unknown.
      if (IsOneOf(word, own)) continue;
      if (!FindLevelWord(place, word)) value.Fail(fmt::format("{} has no word \"{}\"", owner, word));
      words.Set(word, value);
    }
    return words;
  }

  // Each check gets the level along with the thing or snake that owns the words, so that a value
  // can be compared with its surroundings, such as the length of its snake.
  void CheckAllWords() {
    for (const BoardThing& thing : level.things) CheckWords(thing.words, kBoard, {level, &thing});
    for (const SnakeLine& snake : level.snakes) CheckWords(snake.words, kSnake, {level, nullptr, &snake});
    CheckWords(level.words, kLevel, {level});
  }

  void ReadSnake(const Json& json) {
    SnakeLine snake{json.At("id").AsText(),
                    ReadColour(json.At("type")),
                    {},
                    KnownWords(json, kSnake, "a snake", {"id", "type", "body"})};
    // Asked before the snake is added, or it would find itself.
    if (level.FindSnake(snake.id)) json.At("id").Fail(fmt::format("there are two snakes '{}'", snake.id));

    const Json& body = json.At("body");
    const std::string& text = body.AsText();
    const std::size_t space = text.find(' ');
    // ParseCell stops at the space, so the same text gives the head and then the steps: "1,0 RU"
    // takes 1,0, then 2,0, then 2,1.
    Vec2i cell = ParseCell(body);
    TakeCell(snake, cell, body);
    // Without a space `space` is npos, and the min makes the loop end at once; the snake then has
    // one cell and fails below.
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
          // Goes on with the for loop and so skips TakeCell, which would otherwise find the same
          // cell taken by this very snake.
          continue;
        default:
          body.Fail(fmt::format("snake {}: a step is L, R, U or D, not '{}'", snake.id, text[i]));
      }
      TakeCell(snake, cell, body);
    }
    if (snake.cells.size() < 2) body.Fail(fmt::format("snake {} needs at least two cells", snake.id));
    level.snakes.push_back(std::move(snake));
  }

  // Adds a cell to the body if it is on the board, free of solid things in every layer and free of
  // snakes.
  void TakeCell(SnakeLine& snake, Vec2i cell, const Json& body) {
    if (!level.Contains(cell)) body.Fail(fmt::format("snake {} leaves the board at {},{}", snake.id, cell.x, cell.y));
    if (const auto word = SolidWordAt(cell); !word.empty())
      body.Fail(fmt::format("snake {} lies on a cell that is taken, {},{} ({})", snake.id, cell.x, cell.y, word));
    // `taken` is shared by all snakes and filled step by step, so a body that crosses itself fails
    // here as well.
    if (!taken.insert({cell.x, cell.y}).second)
      body.Fail(fmt::format("snake {} lies on a snake at {},{}", snake.id, cell.x, cell.y));
    snake.cells.push_back(cell);
  }

  // Every snake, and every colour that a snake holds, needs a taker of its colour. Colours are
  // gathered, not counted: one red hole is enough for two red snakes.
  void CheckHoles() {
    std::set<TovriType> open;
    const auto collect = [&](const LevelWord& word, const Json& colour) {
      if (word.takesSnakes) open.insert(ReadColour(colour));
    };
    // Takers are gathered from all things and snakes before the first snake is judged, so their
    // order in the file doesn't matter.
    for (const BoardThing& thing : level.things) forColours(thing.words, kBoard, collect);
    for (const SnakeLine& snake : level.snakes) forColours(snake.words, kSnake, collect);
    for (const SnakeLine& snake : level.snakes) {
      if (!open.contains(snake.type))
        file.At("snakes").Fail(fmt::format("snake {} has no {} hole", snake.id, NameOf(snake.type)));
      forColours(snake.words, kSnake, [&](const LevelWord& word, const Json& colour) {
        if (word.holdsSnakes && !open.contains(ReadColour(colour)))
          colour.Fail(fmt::format("this snake has no {} hole", colour.AsText()));
      });
    }
  }

  // The four sides come first, then the corners. This order also sets the order of the cells that
  // follow the first in a joined thing.
  static constexpr Vec2i kNeighbours[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}, {-1, 1}, {1, 1}, {1, -1}, {-1, -1}};

  // Only a reference: the Json must outlive the Parser.
  const Json& file;
  LevelFile level;
  // Cells of the snakes read so far; solid things are looked up in level.things instead.
  std::set<std::pair<int, int>> taken;
};

}  // namespace

LevelFile ParseLevel(std::string_view text, std::string_view origin) {
  // The temporary Json lives until the end of this statement, which is long enough for the
  // Parser's reference, as the level is returned by value.
  return Parser(Json::Parse(text, origin, Json::Syntax::Authored)).Parse();
}

Vec2i ParseCell(const Json& json) {
  const std::string& text = json.AsText();
  Vec2i cell{0};
  const char* end = text.data() + text.size();
  const auto x = std::from_chars(text.data(), end, cell.x);
  // Without a comma right after x, the y is marked invalid, so "1;0" fails.
  const auto y = x.ptr != end && *x.ptr == ',' ? std::from_chars(x.ptr + 1, end, cell.y)
                                               : std::from_chars_result{end, std::errc::invalid_argument};
  // A number too large for int fails too, but negative ones pass: whether the cell is on the board
  // is for the caller to ask. Only the end or a space may follow y.
  if (x.ec != std::errc() || y.ec != std::errc() || (y.ptr != end && *y.ptr != ' '))
    json.Fail("a cell is written \"3,2\": from the left, from the bottom");
  return cell;
}

// Mirrors left to right with `x` and top to bottom with `y`. The size and the order of cells stay,
// so a snake keeps its head first; doing it twice gives the same places again.
void Mirror(LevelFile& level, bool x, bool y) {
  const auto flip = [&](Vec2i& cell) {
    // With a width of 4, column 1 becomes 2 and column 0 becomes 3.
    if (x) cell.x = level.size.x - 1 - cell.x;
    if (y) cell.y = level.size.y - 1 - cell.y;
  };
  for (BoardThing& thing : level.things) {
    std::ranges::for_each(thing.cells, flip);
    mirrorSides(thing.words, kBoard, x, y);
  }
  for (SnakeLine& snake : level.snakes) {
    std::ranges::for_each(snake.cells, flip);
    mirrorSides(snake.words, kSnake, x, y);
  }
  for (std::string& drag : level.solution) {  // "a.head 1,4" or "1,0 0,1"
    std::string mirrored, place;
    // The place is appended in the loop's own step, so `continue` still keeps names like "a.head"
    // as they are.
    for (std::istringstream places(drag); places >> place; mirrored += (mirrored.empty() ? "" : " ") + place) {
      if (place.find(',') == place.npos) continue;
      Vec2i cell = ParseCell(Json(place));
      flip(cell);
      place = fmt::format("{},{}", cell.x, cell.y);
    }
    drag = mirrored;
  }
}

// Colours that are not in the table stay. Each is looked up just once, so with Red to Mint and
// Blue to Red, a blue one ends as Red and not as Mint.
void Recolour(LevelFile& level, const std::map<TovriType, TovriType>& table) {
  const auto mapped = [&](TovriType type) {
    const auto found = table.find(type);
    return found == table.end() ? type : found->second;
  };
  const auto change = [&](const LevelWord&, Json& colour) {
    // Written back as the enum's name, the form in which ReadColour takes it.
    colour = Json(std::string(NameOf(mapped(ReadColour(colour)))));
  };
  for (BoardThing& thing : level.things) forColours(thing.words, kBoard, change);
  for (SnakeLine& snake : level.snakes) {
    snake.type = mapped(snake.type);
    forColours(snake.words, kSnake, change);
  }
}

LevelDataExtracted Extract(const LevelFile& level) {
  LevelDataExtracted data{{static_cast<float>(level.time), level.difficulty}, level.words.Find("tutorial") != nullptr};
  const auto collect = [&](const Json& words, WordPlace place) {
    for (const auto& [name, value] : words.Members()) {
      const LevelWord& word = *FindLevelWord(place, name);
      // The items are counted only for words that have a mechanicOfSeveral, so a plain number or
      // flag is not asked for a list. Two colours in "spawner" give MultiHole.
      const bool isOfSeveral = word.mechanicOfSeveral && value.Items().size() > 1;
      const auto mechanic = isOfSeveral ? word.mechanicOfSeveral : word.mechanic;
      // Keeps each mechanic once, in the order met: things, then snakes, then the level.
      if (mechanic && std::ranges::find(data.mechanics, *mechanic) == data.mechanics.end())
        data.mechanics.push_back(*mechanic);
    }
  };
  for (const BoardThing& thing : level.things) collect(thing.words, kBoard);
  for (const SnakeLine& snake : level.snakes) {
    collect(snake.words, kSnake);
    data.hasTutorial = data.hasTutorial || snake.words.Find("tutorial");
  }
  collect(level.words, kLevel);
  return data;
}

}  // namespace Game
