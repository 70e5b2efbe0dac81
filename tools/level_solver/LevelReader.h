/*
 * Translates a level that the game's own loader has read into a Level and a list of Moves for the
 * solver. The constructor does it all: things, then snakes, then links, then the checks and the
 * written drags. Most words go through the tables of Words.h, which say what field or thing a word
 * fills, and a word without a row is refused. Faults are thrown, so a reader that exists holds a
 * level that passed. text() and draw() print drags and the board for people.
 */
#pragma once
#include <cstdio>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/Level/LevelFile.h"
#include "Solver.h"
#include "Words.h"

using Game::BoardThing, Game::SnakeLine, Vesko::Json, Vesko::Vec2i, Vesko::NameOf;

constexpr int LONGEST = 26;  // snake

// Turns a level as the game reads it into the one that the search plays. Throws JsonError for what it can't solve.
class LevelReader {
 public:
  LevelReader(const Game::LevelFile& file, const string& path) : file(file), path(path) {
    if (file.size.x * file.size.y > 128) refuse("the board has more than 128 cells");
    lv.setSize(file.size.x, file.size.y);
    // The order matters: a snake looks up spools and boxes that are already in lv, and a link
    // needs both of its snakes there.
    for (const BoardThing& thing : file.things) readThing(thing);
    for (const SnakeLine& snake : file.snakes) readSnake(snake);
    // A word without a row stops the reading, so that a rule the solver doesn't know can't go
    // unnoticed.
    for (const auto& [word, value] : file.words.Members())
      if (std::ranges::find(levelWords, word) == std::end(levelWords)) refuseWord(value, word, "levelWords");
    if (const Json* links = file.words.Find("links"))
      for (const Json& link : links->Items()) readLink(link.AsText());
    lv.finish();
    checkMix();
    for (const string& drag : file.solution) solution.push_back(readDrag(drag));
  }

  Level lv;
  vector<Move> solution;

 private:
  // Only references, used while the constructor runs; lv and solution don't need them afterwards.
  const Game::LevelFile& file;
  const string& path;
  // One list for both, so a key called like a colour gets the same number. Compare keys only with
  // keys.
  vector<string> names;  // of colours and keys, by their numbers
  // Cell of the ribbon end read last, or -1 before the first one.
  int ribbonEnd = -1;

  [[noreturn]] void refuse(const string& why) const { throw Vesko::JsonError(path + ": " + why); }
  [[noreturn]] static void refuseWord(const Json& value, const string& word, const string& table) {
    value.Fail("the solver needs a row for \"" + word + "\" in " + table + " of tools/level_solver/Words.h");
  }

  int cell(Vec2i at) const { return at.y * lv.w + at.x; }
  // Index of the name, which is added when new: the first name gets 0, and asking again gives 0
  // again.
  int number(const string& name) {
    const auto at = std::ranges::find(names, name);
    if (at == names.end()) return names.push_back(name), names.size() - 1;
    return at - names.begin();
  }
  // Lets one table column serve both kinds of value: a text such as a key becomes its index in
  // names, a count stays as it is.
  int number(const Json& value) { return value.IsText() ? number(value.AsText()) : value.AsInt(); }
  // The place in file.snakes is also the index in lv.snakes, as the constructor reads them in that
  // order. So a spool can name snakes that aren't read yet.
  int snake(std::string_view id) const {
    const SnakeLine* found = file.FindSnake(id);
    if (!found) refuse("there is no snake " + string(id));
    return found - file.snakes.data();
  }

  // Works in two steps: the loop makes things by the table, then the words that need code of their
  // own are looked up one by one. Of these, only boxes and skates use the other cells of the
  // thing; the rest go by the first.
  void readThing(const BoardThing& thing) {
    const Json& words = thing.words;
    const int first = cell(thing.cells.front());
    for (const auto& [word, value] : words.Members()) {
      const auto row = std::ranges::find(boardWords, word, &BoardWord::word);
      if (row == std::end(boardWords)) refuseWord(value, word, "boardWords");
      // The row makes the word known, but no thing comes of it here.
      if (!row->thing) continue;
      Thing one{*row->thing, first};
      // The kind of value decides where it goes: a number into n, a text into colour, a list of
      // ids into the bits of snakes.
      if (value.IsNumber()) one.n = value.AsInt();
      if (value.IsText()) one.colour = number(value);
      if (value.IsList())
        for (const Json& id : value.Items()) one.snakes |= 1u << snake(id.AsText());
      // Each cell gets its own thing with the same values, so something of two by two cells adds
      // four.
      for (const Vec2i at : thing.cells) one.cell = cell(at), lv.things.push_back(one);
    }
    if (words.Find("restricted")) lv.walls |= bit(first);
    if (words.Find("smoke")) lv.smoke |= bit(first);
    if (words.Find("vacuum")) lv.vacuum = first;
    if (const Json* colour = words.Find("floor")) lv.floor[first] = number(*colour);
    if (words.Find("hole") || words.Find("spawner")) readHole(words, first);
    if (const Json* side = words.Find("gate")) {  // its far end comes back first
      const int length = words.At("length").AsInt();
      const Vec2i step = Game::BoardObject::StepTo(side->AsText());
      // k = 0 is the gate's own cell. Length 3 gives 3, 3, 2, 1 from there to the far end.
      for (int k = 0; k <= length; k++)
        lv.things.push_back({Thing::Gate, cell(thing.cells.front() + step * k), k ? length - k + 1 : length});
    }
    if (words.Find("ribbon")) {
      // The first end is only remembered; the second one lays the ribbon between them, both ends
      // included. Either may come first, hence min and max. With a width of 8, 26 and 10 fill 10,
      // 18 and 26.
      if (ribbonEnd >= 0) {
        const int from = std::min(first, ribbonEnd), to = std::max(first, ribbonEnd);
        for (int c = from; c <= to; c += to - from < lv.w ? 1 : lv.w) lv.things.push_back({Thing::Ribbon, c});
      }
      ribbonEnd = first;
    }
    const Json* ways = words.Find("box");
    if (ways || words.Find("skate")) {
      Box box;
      // A thing with the word "box" is a box even if it has "skate" as well.
      box.skate = !ways;
      if (ways) box.x = ways->AsText().find('x') != string::npos, box.y = ways->AsText().find('y') != string::npos;
      for (const Vec2i at : thing.cells) box.cells.push_back(cell(at));
      lv.boxes.push_back(box);
    }
  }
  // The first of spawner, sides and hole that is found decides; the others are passed over. Only a
  // spawner or a plain hole sets once.
  void readHole(const Json& words, int at) {
    Hole hole;
    hole.cell = at;
    if (const Json* count = words.Find("frozen")) hole.frozen = count->AsInt();
    if (const Json* spawner = words.Find("spawner")) {
      hole.once = true;
      for (const Json& colour : spawner->Items()) hole.colours.push_back(number(colour));
    } else if (const Json* sides = words.Find("sides")) {
      constexpr std::string_view SIDES[] = {"left", "up", "right", "down"};
      // The hole faces the first side that is named. The colours follow in the same order, so
      // colours[0] is the one for hole.side.
      hole.side = std::ranges::find(SIDES, sides->Members()[0].first) - SIDES;
      for (const auto& [side, colour] : sides->Members()) hole.colours.push_back(number(colour));
    } else {
      hole.once = words.Find("once");
      hole.colours = {number(words.At("hole"))};
    }
    lv.holes.push_back(hole);
  }
  // Reads holes, spools and boxes from lv, so the things must be done. The snake itself is pushed
  // last, which makes lv.snakes.size() its index all through the method.
  void readSnake(const SnakeLine& line) {
    Snake n;
    n.id = line.id;
    n.colours = {number(string(NameOf(line.type)))};
    for (const auto& [word, value] : line.words.Members()) {
      const auto row = std::ranges::find(snakeWords, word, &SnakeWord::word);
      if (row == std::end(snakeWords)) refuseWord(value, word, "snakeWords");
      // The columns is, number and cells point to members of Snake, so a new word of these kinds
      // needs a row and no code. A row may fill more than one column.
      if (row->is) n.*row->is = true;
      if (row->number) n.*row->number = number(value);
      // A list of places along the body becomes bits: 0 and 2 give 5.
      if (row->cells)
        for (const Json& k : value.Items()) n.*row->cells |= 1u << k.AsInt();
      if (row->holdsSnakes)
        for (const Json& colour : value.Items()) n.colours.push_back(number(colour));
    }
    if (const Json* half = line.words.Find("sliced")) n.sliced = half->AsText()[0];
    for (const Thing& t : lv.things) n.tied |= t.kind == Thing::Spool && t.snakes >> lv.snakes.size() & 1;
    if (line.cells.size() > LONGEST) refuse("snake " + n.id + " is too long");
    for (const Vec2i at : line.cells) {
      const Body one = Level::single(cell(at));
      // GONE stands for a body without cells, so the first cell starts it and the others are
      // joined on, head first.
      n.body = n.body == GONE ? one : lv.joined(n.body, one);
      for (size_t b = 0; b < lv.boxes.size(); b++)
        if (std::ranges::count(lv.boxes[b].cells, cell(at))) n.box = b;
    }
    if (n.carries >= 0) {
      Hole h;
      // The carried hole lies at the last cell, the tail. carrier has to be taken before the snake
      // is pushed.
      h.cell = cell(line.cells.back()), h.carrier = lv.snakes.size(), h.colours = {n.carries};
      lv.holes.push_back(h);
    }
    lv.snakes.push_back(n);
  }
  void readLink(const string& link) {  // "a.tail b.head"
    const size_t space = link.find(' '), dot = link.find('.'), second = link.find('.', space);
    const int a = snake(link.substr(0, dot)), b = snake(link.substr(space + 1, second - space - 1));
    // False is the head and true the tail, and both serve as index. "a.tail b.head" sets
    // one.link[1] to b with linkTail false, and two.link[0] to a with linkTail true.
    const bool x = link[dot + 1] == 't', y = link[second + 1] == 't';
    Snake &one = lv.snakes[a], &two = lv.snakes[b];
    one.link[x] = b, one.linkTail[x] = y, two.link[y] = a, two.linkTail[y] = x;
  }
  void checkMix() const {  // what the search leaves out
    int train = 0, hurried = 0;
    for (auto& x : lv.snakes) {
      const bool linked = x.link[0] >= 0 || x.link[1] >= 0;
      const bool busy =
          x.dirty || x.mother || x.medic || x.turret || x.carries >= 0 || x.tied || x.sliced || x.straight;
      // Adds up linked snakes over the whole board, not chain by chain, so two pairs of 14 cells
      // each are 28 and too long.
      train += linked ? Level::len(x.body) : 0, hurried += x.hurry;
      if ((linked && (busy || lv.hasApples)) || (x.colours.size() > 1 && (x.medic || x.carries >= 0)) ||
          (x.sliced && (x.dirty || x.sick)))
        refuse("cannot solve this mix in snake " + x.id);
    }
    if (train > LONGEST) refuse("linked snakes are too long");
    if (hurried > 1) refuse("more than one clock or bomb");
    if (lv.snakes.size() + lv.ropes.size() > MAXM || lv.holes.size() > MAXH || lv.boxes.size() > MAXB ||
        lv.things.size() > 64)
      refuse("too much on the board");
  }
  // "a.head 1,2": take this end there; "a.head 1,2 3,4": over the first cell. What has no id is taken by its cell.
  Move readDrag(const string& drag) const {
    Move m;
    int x = 0, y = 0, u = 0, v = 0;
    const size_t dot = drag.find('.'), space = drag.find(' ');
    if (sscanf(drag.c_str(), "%d,%d %d,%d", &u, &v, &x, &y) == 4) {
      m.from = cell({u, v}), m.mover = BY_CELL;
    } else {
      // Without a space, find gives npos, and adding that to the pointer would leave the text;
      // read is 0 then and the drag is refused.
      const int read = space < drag.size() ? sscanf(drag.c_str() + space, "%d,%d %d,%d", &u, &v, &x, &y) : 0;
      // A missing dot is npos and so lies behind the space, which also catches a dot that belongs
      // to the numbers.
      if (dot > space || read < 2) refuse("bad drag: " + drag);
      m.mover = snake(drag.substr(0, dot)), m.tail = drag.substr(dot + 1, space - dot - 1) == "tail";
      if (read == 4)
        m.via = cell({u, v});
      else
        x = u, y = v;
    }
    // With one pair, both points are the same by now, so this tests the target twice; with two
    // pairs, it tests the start or the way as well.
    if (!file.Contains({x, y}) || !file.Contains({u, v})) refuse("this drag leaves the board: " + drag);
    m.cell = cell({x, y});
    return m;
  }
};
// Gives back the form that readDrag() takes, with the cell in place of an id for movers numbered
// past the snakes.
inline string text(const Level& lv, const Move& m) {
  auto at = [&](int c) { return std::to_string(c % lv.w) + "," + std::to_string(c / lv.w); };
  if (m.mover >= (int)lv.snakes.size()) return at(m.from) + " " + at(m.cell);
  return lv.snakes[m.mover].id + (m.tail ? ".tail " : ".head ") + (m.via < 0 ? "" : at(m.via) + " ") + at(m.cell);
}

// Snakes as id and colour, heads with *; (x): the sign in the file, with what lies over it behind.
inline void draw(const Game::LevelFile& file) {
  // Each cell is four characters wide, and the rows are turned so that y = 0 is printed last.
  vector<string> rows(file.size.y, string(file.size.x * 4, ' '));
  auto at = [&](Vec2i cell) { return &rows[file.size.y - 1 - cell.y][cell.x * 4]; };
  for (int y = 0; y < file.size.y; y++)
    for (int x = 0; x < file.size.x; x++) *at({x, y}) = '.';
  for (const BoardThing& thing : file.things)
    for (const Vec2i cell : thing.cells) {
      // Layers over the board use only the fourth character, which the snakes below leave alone.
      if (thing.layer)
        at(cell)[3] = thing.sign;
      else
        memcpy(at(cell), thing.sign == '#' ? "###" : string{'(', thing.sign, ')'}.c_str(), 3);
    }
  for (const SnakeLine& snake : file.snakes)
    for (const Vec2i cell : snake.cells) {
      const char mark = cell == snake.cells[0] ? '*' : ' ';
      memcpy(at(cell), string{snake.id[0], (char)tolower(NameOf(snake.type)[0]), mark}.c_str(), 3);
    }
  for (auto& r : rows) printf("   %s\n", r.c_str());
}
