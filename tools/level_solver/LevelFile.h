/*
 * Reads a level's JSON into the Level, the colour and key numbers and the written Moves that the
 * solver works with, and turns them back into text. The constructor of File does this in a fixed
 * order: board layers first, then ribbon and boxes from the cells these collected, then snakes,
 * which are checked against what lies there, then the links between snakes. Faults found on the
 * way are put in `error`, so callers must look at it before they use the level. A cell is one
 * number, y * width + x, with y counted from the file's bottom row.
 */
#pragma once
#include <cstdio>

#include "Solver.h"
#include "engine/Json.h"

using std::string_view;

// Counted in cells. Bounds a single snake in readSnakes() and the sum of all linked snakes in
// checkMix().
constexpr int LONGEST = 26;  // snake
// Letters and side names keep the same order, because their index is the second index into lv.nb:
// R and "right" are both 2.
static const char DIR[] = "LURD";
static const char* SIDE[] = {"left", "up", "right", "down"};

using Vesko::Json;
// What a member holds, or nothing when it isn't there.
inline string textOf(const Json& object, string_view name) {
  const Json* member = object.Find(name);
  return member ? member->AsText() : "";
}
inline int numberOf(const Json& object, string_view name) {
  const Json* member = object.Find(name);
  return member ? member->AsInt() : 0;
}
inline const vector<Json>& listOf(const Json& object, string_view name) {
  // The list is returned by reference, so the empty one must outlive the call.
  static const vector<Json> none;
  const Json* member = object.Find(name);
  return member ? member->Items() : none;
}

struct File {
  Json j;
  Level lv;
  vector<Move> solution;
  // The solver knows a colour or key by its index here, so names may be added but not moved.
  vector<string> colours, keys;
  string error;

  File(const string& text, const string& path) : j(Json::Parse(text, path, Json::Syntax::Authored)) {
    const auto& rows = listOf(j, "board");
    // A cell must stay below 128, since readLinks() takes the head's cell from a body with & 127:
    // 16 by 8 just fits. The first row sets the width, and readLayer() holds the others to it.
    if (rows.empty() || rows[0].AsText().size() * rows.size() > 128) {
      error = "no board, or one too big";
      return;
    }
    lv.setSize(rows[0].AsText().size(), rows.size());
    readLayer(rows, 0);
    // The board is layer 0 and over[0] becomes layer 1. The number keeps boxes with the same sign
    // on different layers apart.
    for (size_t k = 0; k < listOf(j, "over").size(); k++) readLayer(listOf(j, "over")[k].Items(), k + 1);
    stretchRibbon();
    groupBoxes();
    readSnakes();
    readLinks();
    // The steps above may run on after an error, but finish() must not see a level that is only
    // half read.
    if (!error.empty()) return;
    lv.finish();
    checkMix();
    readSolution();
  }

 private:
  // layer turns to -1 once groupBoxes() has put the cell into a box.
  struct Piece {
    int layer, sign, cell;
  };
  vector<Piece> pieces;  // cells of boxes and skates
  vector<int> ribbon;    // its ends

  // Gives a name its index and adds it when it is new; an empty name is -1. With red and blue
  // known, green becomes 2 and red stays 0.
  static int number(vector<string>& names, const string& name) {
    if (name.empty()) return -1;
    const auto at = std::find(names.begin(), names.end(), name);
    if (at != names.end()) return at - names.begin();
    names.push_back(name);
    return names.size() - 1;
  }
  int colour(const Json& name) { return number(colours, name.AsText()); }
  int colourOf(const Json& object, string_view name) { return number(colours, textOf(object, name)); }
  // Searches the file's list and not lv.snakes, because a spool needs the index before the snakes
  // are read. readSnakes() adds them in the same order, so the index fits both. An unknown id sets
  // error and gives 0.
  int snake(const string& id) {
    const auto& list = listOf(j, "snakes");
    for (size_t i = 0; i < list.size(); i++)
      if (textOf(list[i], "id") == id) return i;
    error = "there is no snake " + id;
    return 0;
  }
  // words needs a space before and after each word, also at both ends. The member is looked up
  // with its spaces, so "id" isn't found inside "hidden".
  void know(const Json& object, const char* words) {
    for (auto& m : object.Members())
      if (!strstr(words, (" " + m.first + " ").c_str())) error = "cannot solve " + m.first;
  }
  // 0 to 3, or 4 for a name that is no side, which the gate code tests for.
  static int side(const string& name) { return std::find(SIDE, SIDE + 4, name) - SIDE; }

  void readLayer(const vector<Json>& rows, int layer) {
    if ((int)rows.size() != lv.h) error = "a layer has too few rows";
    for (int y = 0; y < lv.h && error.empty(); y++) {
      // The file's first row is the top one: with ten rows, y = 0 reads rows[9].
      const string& row = rows[lv.h - 1 - y].AsText();
      if ((int)row.size() != lv.w) error = "rows differ in length";
      for (int x = 0; x < lv.w && error.empty(); x++)
        if (row[x] == '#')
          lv.walls |= bit(y * lv.w + x);
        else if (row[x] != '.')
          readSign(row[x], y * lv.w + x, layer);
    }
  }
  // One legend entry may hold several members, so the tests below don't exclude each other: a
  // single sign can give a hole, a thing and a floor at the same cell.
  void readSign(char sign, int c, int layer) {
    const Json* const found = j.At("legend").Find(string(1, sign));
    if (!found) {
      error = string("no legend for ") + sign;
      return;
    }
    const Json& o = *found;
    know(o,
         " hole once sides frozen spawner stone crate gate length wall floor ribbon apple box smoke vacuum bucket "
         "fireworkWall spool baby skate turretTarget ");
    auto thing = [&](Thing::Kind k, int cell, int n = 0, int colour = -1) {
      lv.things.push_back({k, cell, n, colour});
    };
    if (o.Find("hole") || o.Find("spawner")) {
      Hole h;
      h.cell = c, h.once = o.Find("once") || o.Find("spawner"), h.frozen = numberOf(o, "frozen");
      if (o.Find("hole") && !o.Find("sides")) h.colours = {colourOf(o, "hole")};
      for (auto& s : listOf(o, "spawner")) h.colours.push_back(colour(s));
      if (const Json* sides = o.Find("sides")) {
        // Sides win over "once". The first member sets h.side, and the colours follow in the
        // members' order, so colours[0] belongs to that side.
        h.once = false, h.side = side(sides->Members()[0].first);
        for (auto& s : sides->Members()) h.colours.push_back(colour(s.second));
      }
      lv.holes.push_back(h);
    }
    if (o.Find("gate")) {
      const int n = numberOf(o, "length"), d = side(textOf(o, "gate"));
      thing(Thing::Gate, c, n);
      // The gate's own cell has n, and so has the next one; from there it counts down. Length 3
      // makes four things with 3, 3, 2, 1. A step off the board or an unknown side gives -1 and
      // ends the loop through error.
      for (int k = 1, g = c; k <= n && error.empty(); k++) {
        g = d < 4 ? lv.nb[g][d] : -1;
        if (g < 0)
          error = "a gate leaves the board";
        else
          thing(Thing::Gate, g, n - k + 1);
      }
    }
    if (o.Find("stone")) thing(Thing::Stone, c, numberOf(o, "stone"));
    if (o.Find("crate")) thing(Thing::Crate, c, numberOf(o, "crate"));
    if (o.Find("wall")) thing(Thing::Wall, c, 0, colourOf(o, "wall"));
    if (o.Find("apple")) thing(Thing::Apple, c, 0, colourOf(o, "apple"));
    if (o.Find("baby")) thing(Thing::Baby, c, 0, colourOf(o, "baby"));
    if (o.Find("bucket")) thing(Thing::Bucket, c);
    if (o.Find("fireworkWall")) thing(Thing::FireworkWall, c);
    if (o.Find("turretTarget")) thing(Thing::Target, c);
    if (o.Find("spool")) {
      thing(Thing::Spool, c);
      // back() is the spool pushed just before, so nothing may be pushed in between. Bit i stands
      // for the i-th snake of the file, which readSnakes() turns into tied.
      for (auto& s : listOf(o, "spool")) lv.things.back().snakes |= 1u << snake(s.AsText());
    }
    if (o.Find("floor")) lv.floor[c] = colourOf(o, "floor");
    if (o.Find("smoke")) lv.smoke |= bit(c);
    if (o.Find("vacuum")) lv.vacuum = c;
    if (o.Find("ribbon")) ribbon.push_back(c);
    if (o.Find("box") || o.Find("skate")) pieces.push_back({layer, sign, c});
  }
  void stretchRibbon() {
    if (ribbon.size() != 2) return;
    // Ends less than a row apart lie side by side, others above each other. With a width of 8,
    // ends 10 and 13 fill 10 to 13, while 10 and 26 fill 10, 18 and 26. Within a layer cells are
    // read in rising order, so ribbon[0] is the lower.
    const int step = ribbon[1] - ribbon[0] < lv.w ? 1 : lv.w;
    for (int c = ribbon[0]; c <= ribbon[1]; c += step) lv.things.push_back({Thing::Ribbon, c});
  }
  void groupBoxes() {  // touching equal signs, also over a corner
    for (Piece& first : pieces) {
      if (first.layer < 0) continue;
      const Json& o = j.At("legend").At(string(1, (char)first.sign));
      Box b;
      b.skate = o.Find("skate"), b.cells = {first.cell};
      if (o.Find("box"))
        b.x = textOf(o, "box").find('x') != string::npos, b.y = textOf(o, "box").find('y') != string::npos;
      // b.cells grows while it is walked, so the box spreads from cell to cell until no equal
      // piece touches it. The loop goes by index because push_back could leave an iterator
      // dangling.
      for (size_t q = 0; q < b.cells.size(); q++)
        for (auto& p : pieces)
          if (&p != &first && p.layer == first.layer && p.sign == first.sign &&
              abs(p.cell % lv.w - b.cells[q] % lv.w) < 2 && abs(p.cell / lv.w - b.cells[q] / lv.w) < 2)
            b.cells.push_back(p.cell), p.layer = -1;
      // Cleared only now, because the loop above compares the other pieces with this layer.
      first.layer = -1;
      lv.boxes.push_back(b);
    }
  }
  void readSnakes() {
    // Cells where no snake may lie. Crates, skates, smoke and floor are left out, so a snake can
    // start on them.
    Mask taken = lv.walls;
    for (auto& h : lv.holes) taken |= bit(h.cell);
    for (auto& t : lv.things)
      if (t.kind != Thing::Crate) taken |= bit(t.cell);
    if (lv.vacuum >= 0) taken |= bit(lv.vacuum);
    for (auto& b : lv.boxes)
      for (int c : b.cells)
        if (!b.skate) taken |= bit(c);
    for (auto& s : listOf(j, "snakes")) {
      know(
          s,
          " id type body tutorial frozen hidden headOnly dirty stacked matryoshka masked bonus bomb firework straight hollow "
          "royal worker carries mother medic sick rope scissors key lock turret sliced ");
      Snake n;
      n.id = textOf(s, "id"), n.dolls = s.Find("matryoshka"), n.sliced = textOf(s, "sliced").c_str()[0];
      // The snake's own type comes first, as draw() shows colours[0]; the list of dolls or stacked
      // ones follows in file order.
      n.colours = {colourOf(s, "type")};
      for (auto& c : listOf(s, n.dolls ? "matryoshka" : "stacked")) n.colours.push_back(colour(c));
      n.frozen = numberOf(s, "frozen"), n.hidden = numberOf(s, "hidden"), n.medic = numberOf(s, "medic");
      n.rope = numberOf(s, "rope"), n.turret = numberOf(s, "turret"), n.carries = colourOf(s, "carries");
      n.key = number(keys, textOf(s, "key")), n.lock = number(keys, textOf(s, "lock"));
      n.headOnly = s.Find("headOnly"), n.dirty = s.Find("dirty"), n.straight = s.Find("straight");
      n.royal = s.Find("royal"), n.mother = s.Find("mother"), n.sick = s.Find("sick"), n.scissors = s.Find("scissors");
      n.firework = s.Find("firework"), n.hurry = s.Find("bomb") || s.Find("bonus");
      for (auto& k : listOf(s, "hollow")) n.hollow |= 1u << k.AsInt();
      for (auto& k : listOf(s, "worker")) n.worker |= 1u << k.AsInt();
      // lv.snakes.size() is this snake's index, since it is pushed only at the end of the turn.
      for (auto& t : lv.things) n.tied |= t.kind == Thing::Spool && t.snakes >> lv.snakes.size() & 1;
      int x = 0, y = 0, used = 0;
      // %n tells where the steps begin. "3,4 RRU" gives x 3, y 4, used 4 and the steps RRU, a body
      // of four cells with its head at 3,4.
      sscanf(textOf(s, "body").c_str(), "%d,%d %n", &x, &y, &used);
      const string steps = textOf(s, "body").substr(used);
      // At least one step, so two cells, and at most 25 steps, so 26 cells. The test also has to
      // come before steps[0] is read below.
      if (steps.empty() || steps.size() >= LONGEST) {
        error = "snake " + n.id + " is too short or too long";
        return;
      }
      if (n.straight && steps.find_first_not_of(steps[0]) != string::npos) {
        error = "snake " + n.id + " is straight, but lies bent";
        return;
      }
      int c = y * lv.w + x;
      for (size_t k = 0;; k++) {
        // c < 0 must be tested first, before bit(c) is asked for. The loop ends only after this
        // test, so the last cell is checked too.
        if (c < 0 || c >= lv.w * lv.h || taken & bit(c)) {
          error = "snake " + n.id + " lies on something";
          return;
        }
        // Takes in the snake's own cells, so a body that crosses itself is refused just like one
        // that crosses an earlier snake.
        taken |= bit(c);
        n.body = k ? lv.joined(n.body, Level::single(c)) : Level::single(c);
        // Cells of other boxes are in taken, so a box found here is a skate.
        for (size_t b = 0; b < lv.boxes.size(); b++)
          if (std::count(lv.boxes[b].cells.begin(), lv.boxes[b].cells.end(), c)) n.box = b;
        if (k == steps.size()) break;
        const char* d = strchr(DIR, steps[k]);
        // A letter that isn't in DIR gives -1 and fails at the next turn of the loop.
        c = d ? lv.nb[c][d - DIR] : -1;
      }
      // c is still the last cell of the body, so the hole lies at the tail. It is added before the
      // snake, while size() is the snake's index.
      if (n.carries >= 0) {
        Hole h;
        h.cell = c, h.carrier = lv.snakes.size(), h.colours = {n.carries};
        lv.holes.push_back(h);
      }
      lv.snakes.push_back(n);
    }
  }
  void readLinks() {  // "a.tail b.head"
    for (auto& link : listOf(j, "links")) {
      const string& l = link.AsText();
      // "a.tail b.head" gives dot 1, space 6 and second 8, so b's id is the one letter at 7.
      // Without a space the last find starts at npos and finds nothing either.
      const size_t space = l.find(' '), dot = l.find('.'), second = l.find('.', space);
      // An earlier error ends it too: readSnakes() may have stopped with fewer snakes in lv.snakes
      // than snake() counts in the file.
      if (second == string::npos || !error.empty()) {
        error = "bad link";
        return;
      }
      const int a = snake(l.substr(0, dot)), b = snake(l.substr(space + 1, second - space - 1));
      const bool x = l[dot + 1] == 't', y = l[second + 1] == 't';
      Snake &one = lv.snakes[a], &two = lv.snakes[b];
      // Index 0 is the head, 1 the tail. Each snake notes the other and which end of it is tied:
      // in "a.tail b.head", one.link[1] is b and two.link[0] is a.
      one.link[x] = b, one.linkTail[x] = y, two.link[y] = a, two.linkTail[y] = x;
      // The low 7 bits of a body are the cell of its head.
      const int end = x ? lv.last(one.body) : one.body & 127, other = y ? lv.last(two.body) : two.body & 127;
      if (!(lv.beside[end] & bit(other))) error = "linked ends must touch";
    }
  }
  void checkMix() {  // what the model above leaves out
    int train = 0, hurried = 0;
    for (auto& x : lv.snakes) {
      const bool linked = x.link[0] >= 0 || x.link[1] >= 0;
      const bool busy =
          x.dirty || x.mother || x.medic || x.turret || x.carries >= 0 || x.tied || x.sliced || x.straight;
      // Linked snakes count together even when they form separate pairs: two pairs of 7 and 7
      // cells make 28 and are refused.
      train += linked ? Level::len(x.body) : 0, hurried += x.hurry;
      if ((linked && (busy || lv.hasApples)) || (x.colours.size() > 1 && (x.medic || x.carries >= 0)) ||
          (x.sliced && (x.dirty || x.sick)))
        error = "cannot solve this mix in snake " + x.id;
    }
    if (train > LONGEST) error = "linked snakes are too long";
    if (hurried > 1) error = "more than one clock or bomb";
    // things holds one entry for each cell, so a gate of length 3 uses four of the 64. Holes that
    // snakes carry count among the holes.
    if (lv.snakes.size() + lv.ropes.size() > MAXM || lv.holes.size() > MAXH || lv.boxes.size() > MAXB ||
        lv.things.size() > 64)
      error = "too much on the board";
  }
  // "a.head 1,2": take this end there; "a.head 1,2 3,4": over the first cell. What has no id is taken by its cell.
  void readSolution() {
    for (auto& drag : listOf(j, "solution")) {
      const string& s = drag.AsText();
      Move m;
      int x = 0, y = 0, u = 0, v = 0;
      // Four numbers right at the start mean a drag without an id: "1,2 3,4" moves what lies at
      // 1,2. What that is depends on the drags before, so replay() finds it out.
      if (sscanf(s.c_str(), "%d,%d %d,%d", &u, &v, &x, &y) == 4)
        m.from = v * lv.w + u, m.mover = BY_CELL;
      else {
        const size_t dot = s.find('.'), space = s.find(' ');
        if (dot == string::npos || space == string::npos) {
          error = "bad drag: " + s;
          return;
        }
        // With a width of 8, "a.head 1,2 3,4" gives via 17 and cell 35. If there is only one pair,
        // it is the target.
        if (sscanf(s.c_str() + space, "%d,%d %d,%d", &u, &v, &x, &y) == 4)
          m.via = v * lv.w + u;
        else
          x = u, y = v;
        m.mover = snake(s.substr(0, dot));
        m.tail = s.substr(dot + 1, space - dot - 1) == "tail";
      }
      m.cell = y * lv.w + x;
      solution.push_back(m);
    }
  }
};
// Writes a drag in the form that readSolution() takes. Movers numbered past the snakes have no id
// and go by their cell.
inline string text(const Level& lv, const Move& m) {
  auto at = [&](int c) { return std::to_string(c % lv.w) + "," + std::to_string(c / lv.w); };
  if (m.mover >= (int)lv.snakes.size()) return at(m.from) + " " + at(m.cell);
  return lv.snakes[m.mover].id + (m.tail ? ".tail " : ".head ") + (m.via < 0 ? "" : at(m.via) + " ") + at(m.cell);
}

// Snakes as id and colour, heads with *; (x): the sign in the file, with what lies over it behind.
inline void draw(const File& f) {
  const Level& lv = f.lv;
  // Four characters a cell: three for the sign or snake, the fourth for what lies over it. Snakes
  // come last and write only the first three, so the fourth stays.
  vector<string> rows(lv.h, string(lv.w * 4, ' '));
  auto at = [&](int c) { return &rows[lv.h - 1 - c / lv.w][c % lv.w * 4]; };
  auto sign = [&](const vector<Json>& layer, int c) { return layer[lv.h - 1 - c / lv.w].AsText()[c % lv.w]; };
  for (int c = 0; c < lv.w * lv.h; c++) {
    const char s = sign(listOf(f.j, "board"), c);
    if (s == '#' || s == '.')
      memset(at(c), s, s == '#' ? 3 : 1);
    else
      at(c)[0] = '(', at(c)[1] = s, at(c)[2] = ')';
    for (auto& over : listOf(f.j, "over"))
      if (const char o = sign(over.Items(), c); o != '.') at(c)[3] = o;
  }
  for (auto& s : lv.snakes)
    for (int k = 0; k < Level::len(s.body); k++) {
      char* cell = at(lv.cellAt(s.body, k));
      cell[0] = s.id[0], cell[1] = tolower(f.colours[s.colours[0]][0]), cell[2] = k ? ' ' : '*';
    }
  for (auto& r : rows) printf("   %s\n", r.c_str());
}
