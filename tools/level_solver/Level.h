#pragma once
#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

#include "Grid.h"

using std::string;
using std::vector;

constexpr int MAXM = 16, MAXH = 16, MAXB = 4;  // snakes with ropes, holes, boxes
constexpr int BY_CELL = -2;                    // a mover that is known by its cell only

struct Hole {
  int cell, carrier = -1, frozen = 0;  // carrier: the snake whose last cell it is
  vector<int> colours;                 // one after the other
  bool once = false;
  int side = -1;  // colours[0] comes from this side, colours[1] from the opposite one
};
struct Thing {
  enum Kind { Stone, Crate, Gate, Wall, Ribbon, Bucket, FireworkWall, Spool, Baby, Target, Apple } kind;
  int cell, n = 0, colour = -1;
  uint32_t snakes = 0;
};
struct Box {
  vector<int> cells;
  bool x = true, y = true, skate = false;
};
struct Snake {
  string id;
  vector<int> colours;  // its own, then of those under it (stacked) or in it (dolls)
  Body body = GONE;
  int frozen = 0, hidden = 0, medic = 0, rope = 0, turret = 0, carries = -1, key = -1, lock = -1, box = -1;
  bool headOnly = false, dirty = false, straight = false, royal = false, mother = false, sick = false, scissors = false,
       firework = false, tied = false, dolls = false, hurry = false;
  char sliced = 0;                  // f: front, b: back
  uint32_t hollow = 0, worker = 0;  // bits of body cells, counted from the head
  int link[2] = {-1, -1};           // at its head, at its tail: the other snake
  bool linkTail[2] = {};            // and whether it is that one's tail
};
struct Move {
  int16_t mover = -1;  // snake; then ropes; then boxes; then the vacuum cleaner
  int8_t tail = 0, home = 0;
  int16_t from = 0, cell = 0, via = -1;  // via: the finger rests there first
};
struct State {
  Mask smoke = 0;
  uint64_t gone = 0;     // things taken one by one: buckets, babies, targets, apples
  Body b[MAXM] = {};     // snakes, then the ropes that lie on the board
  uint32_t well = 0;     // snakes that were washed, healed or joined
  uint32_t done = 0;     // snakes home
  uint8_t n[MAXM] = {};  // layers gone; medic: kits handed out; hole carrier: 1 without its hole
  // Holes. once, spawner: snakes they took; sides: 1 + the colour that is left, 3 gone; carried: where it was put down.
  uint8_t used[MAXH] = {};
  uint8_t box[MAXB] = {};  // first cell, 255 gone
  bool operator==(const State& o) const {
    return smoke == o.smoke && gone == o.gone && well == o.well && done == o.done && !memcmp(b, o.b, sizeof b) &&
           !memcmp(n, o.n, sizeof n) && !memcmp(used, o.used, sizeof used) && !memcmp(box, o.box, sizeof box);
  }
};
struct StateHash {
  size_t operator()(const State& s) const {
    uint64_t h = s.gone * 31 + s.well + (uint64_t)s.smoke + (uint64_t)(s.smoke >> 64) * 7 + s.done;
    auto mix = [&](uint64_t v) { h = (h ^ v) * 0x9E3779B97F4A7C15ull, h ^= h >> 29; };
    for (Body b : s.b) mix(b);
    uint64_t v[5] = {};
    static_assert(sizeof s.n == 16 && sizeof s.used == 16 && sizeof s.box <= 8);
    memcpy(v, s.n, 16), memcpy(v + 2, s.used, 16), memcpy(v + 4, s.box, sizeof s.box);
    for (uint64_t x : v) mix(x);
    return h;
  }
};
// What one drag by one end pulls: the held snake or rope, then those linked behind it, each with the end that leads.
struct Pull {
  int i = 0;
  bool tail = false, x = true, y = true, tied = false;  // x, y: it can move along
  vector<std::pair<int, bool>> members;
  uint32_t all = 0;
};

// What lies on a board, what holds at a moment, and what happens of itself.
struct Level : Grid {
  int vacuum = -1;
  Mask walls = 0, smoke = 0;
  int floor[128];
  vector<Hole> holes;
  vector<Thing> things;
  vector<Box> boxes;
  vector<Snake> snakes;
  vector<int> ropes;  // their carriers
  bool hasTurret = false, hasRoyal = false, hasWorker = false, hasFloor = false, hasApples = false, hasSliced = false;
  int hurry = -1;  // who carries a clock or a bomb

  Level() { std::fill(std::begin(floor), std::end(floor), -1); }
  void finish() {  // call it after every change of the parts
    ropes.clear();
    hasTurret = hasRoyal = hasWorker = hasFloor = hasApples = hasSliced = false, hurry = -1;
    for (size_t i = 0; i < snakes.size(); i++) {
      if (snakes[i].rope) ropes.push_back(i);
      hasTurret |= snakes[i].turret > 0, hasRoyal |= snakes[i].royal, hasWorker |= snakes[i].worker != 0;
      hasSliced |= snakes[i].sliced != 0;
      if (snakes[i].hurry) hurry = i;
    }
    for (int c = 0; c < w * h; c++) hasFloor |= floor[c] >= 0;
    for (auto& t : things) hasApples |= t.kind == Thing::Apple;
  }
  State start() const {
    State s;
    for (size_t i = 0; i < snakes.size(); i++) s.b[i] = snakes[i].body;
    for (size_t k = 0; k < boxes.size(); k++) s.box[k] = boxes[k].cells[0];
    s.smoke = smoke;
    return s;
  }

  Mask boxCells(const State& s, int k) const {
    if (s.box[k] == 255) return 0;
    Mask m = 0;
    for (int c : boxes[k].cells) m |= bit(c - boxes[k].cells[0] + s.box[k]);
    return m;
  }

  // ---- what holds at a moment
  bool isRope(int i) const { return i >= (int)snakes.size(); }
  bool isHome(const State& s, int i) const { return s.b[i] == GONE; }
  bool isInner(const State& s, int i) const { return snakes[i].colours.size() > 1 && s.n[i]; }  // those are plain
  bool isStraight(const State& s, int i) const { return !isRope(i) && snakes[i].straight && !isInner(s, i); }
  int colour(const State& s, int i) const { return snakes[i].colours[snakes[i].colours.size() > 1 ? s.n[i] : 0]; }
  int end(const State& s, int i, bool tail) const { return tail ? last(s.b[i]) : int(s.b[i] & 127); }
  int linkedTo(const State& s, int i, bool tail) const {  // the snake that is tied to this end, or -1
    const int o = snakes[i].link[tail];
    return o < 0 || isHome(s, o) || isInner(s, o) || isInner(s, i) ? -1 : o;
  }
  template <class F>
  bool anyLeft(const State& s, F f) const {
    for (size_t i = 0; i < snakes.size(); i++)
      if (!isHome(s, i) && f(i)) return true;
    return false;
  }
  bool isThere(const State& s, size_t t) const {
    const Thing& x = things[t];
    switch (x.kind) {
      case Thing::Stone:
      case Thing::Crate:
      case Thing::Gate:
        return (int)s.done < x.n;
      case Thing::Wall:
        return anyLeft(s, [&](int i) {
          for (size_t k = isInner(s, i) ? s.n[i] : 0; k < snakes[i].colours.size(); k++)
            if (snakes[i].colours[k] == x.colour) return true;
          return false;
        });
      case Thing::Ribbon:
        for (size_t i = 0; i < snakes.size(); i++)
          if (snakes[i].scissors && isHome(s, i)) return false;
        return true;
      case Thing::FireworkWall:
        for (size_t i = 0; i < snakes.size(); i++)
          if (snakes[i].firework && isHome(s, i)) return false;
        return true;
      case Thing::Spool:
        return anyLeft(s, [&](int i) { return x.snakes >> i & 1; });
      default:
        return !(s.gone >> t & 1);
    }
  }
  int countLeft(const State& s, Thing::Kind kind, int colour) const {
    int n = 0;
    for (size_t t = 0; t < things.size(); t++)
      n += things[t].kind == kind && things[t].colour == colour && !(s.gone >> t & 1);
    return n;
  }
  Mask apples(const State& s, int colour) const {  // -1: all
    Mask m = 0;
    if (hasApples)
      for (size_t t = 0; t < things.size(); t++)
        if (things[t].kind == Thing::Apple && (colour < 0 || things[t].colour == colour) && !(s.gone >> t & 1))
          m |= bit(things[t].cell);
    return m;
  }
  Mask food(const State& s, int i) const {  // a rope and the half without a head have no mouth
    return isRope(i) || snakes[i].sliced == 'b' ? 0 : apples(s, colour(s, i));
  }
  bool underCrate(const State& s, Mask m) const {
    for (const Thing& t : things)
      if (t.kind == Thing::Crate && (int)s.done < t.n && m & bit(t.cell)) return true;
    return false;
  }
  int holeCell(const State& s, int k) const {
    const int i = holes[k].carrier;
    return i < 0 ? holes[k].cell : s.n[i] ? s.used[k] : last(s.b[i]);
  }
  bool holeIsThere(const State& s, int k) const {
    const Hole& o = holes[k];
    if (o.carrier >= 0 && isHome(s, o.carrier) && !s.n[o.carrier]) return false;
    return o.side >= 0 ? s.used[k] < 3 : !o.once || s.used[k] < o.colours.size();
  }
  Mask gaps(const State& s, int i) const {
    Mask m = 0;
    if (!isRope(i) && snakes[i].hollow)
      for (int k = 0; k < len(s.b[i]); k++)
        if (snakes[i].hollow >> k & 1) m |= bit(cellAt(s.b[i], k));
    return m;
  }
  // All cells that are taken, but not by these snakes and ropes, nor by this box. Apples lie on free cells.
  Mask taken(const State& s, uint32_t except, int exceptBox = -1) const {
    Mask m = walls;
    for (size_t k = 0; k < holes.size(); k++)
      if (holes[k].carrier < 0 ? holeIsThere(s, k) : s.n[holes[k].carrier]) m |= bit(holeCell(s, k));
    for (size_t t = 0; t < things.size(); t++)
      if (things[t].kind != Thing::Apple && isThere(s, t)) m |= bit(things[t].cell);
    for (size_t i = 0; i < snakes.size() + ropes.size(); i++)
      if (!(except >> i & 1) && s.b[i] != GONE && (isRope(i) || snakes[i].box < 0)) m |= cells(s.b[i]) & ~gaps(s, i);
    for (size_t k = 0; k < boxes.size(); k++)
      if ((int)k != exceptBox) m |= boxCells(s, k);
    if (vacuum >= 0) m |= bit(vacuum);
    if (hasWorker)  // cones stand on every free cell beside their placer
      for (size_t i = 0; i < snakes.size(); i++)
        if (!(except >> i & 1) && s.b[i] != GONE)
          for (int k = 0; k < len(s.b[i]); k++)
            if (snakes[i].worker >> k & 1) m |= beside[cellAt(s.b[i], k)] & ~apples(s, -1);
    return m;
  }
  Mask carpets(int except) const {
    Mask m = 0;
    for (int c = 0; hasFloor && c < w * h; c++)
      if (floor[c] >= 0 && floor[c] != except) m |= bit(c);
    return m;
  }
  // For a dragged snake (with those it pulls) or a rope; its own apples count as taken, `steps` knows better.
  Mask blocked(const State& s, const Pull& p) const {
    return taken(s, p.all) | s.smoke | apples(s, -1) | carpets(isRope(p.i) ? -1 : colour(s, p.i));
  }
  bool canMove(const State& s, int i) const {
    const Snake& x = snakes[i];
    if (isHome(s, i) || x.box >= 0) return false;
    if (!isInner(s, i)) {
      if (x.frozen > (int)s.done || (x.sick && !(s.well >> i & 1))) return false;
      if (x.lock >= 0 && anyLeft(s, [&](int k) { return snakes[k].key == x.lock; })) return false;
    }
    const Mask m = cells(s.b[i]);
    if (m & s.smoke || underCrate(s, m)) return false;
    return !x.hollow || !(gaps(s, i) & taken(s, 1u << i));
  }
  Pull grab(const State& s, int i, bool tail) const {  // no members: this end cannot be dragged
    Pull p;
    p.i = i, p.tail = tail;
    if (isRope(i)) {
      if (s.b[i] != GONE) p.members = {{i, tail}}, p.all = 1u << i;
      return p;
    }
    p.tied = snakes[i].tied;
    if (isStraight(s, i)) p.x = (snakes[i].body >> 12 & 1) == 0, p.y = !p.x;
    if ((p.tied && tail) || linkedTo(s, i, tail) >= 0) return p;
    for (int lead = tail;;) {
      if (!canMove(s, i)) return p.members.clear(), p;
      p.members.push_back({i, lead}), p.all |= 1u << i;
      const int next = linkedTo(s, i, !lead);
      if (next < 0) return p;
      lead = snakes[i].linkTail[!lead], i = next;
    }
  }
  Body held(const State& s, const Pull& p) const {  // all that is pulled as one body, the held end first
    Body all = GONE;
    for (size_t k = p.members.size(); k--;) {
      const Body b = s.b[p.members[k].first], led = p.members[k].second ? reversed(b) : b;
      all = all == GONE ? led : joined(led, all);
    }
    return all;
  }
  void lay(State& s, const Pull& p, Body all) const {  // and back
    int from = 0;
    for (auto [k, lead] : p.members) {
      const int n = p.members.size() == 1 ? len(all) : len(snakes[k].body);
      const Body b = part(all, from, n);
      s.b[k] = lead ? reversed(b) : b;
      from += n;
    }
  }
  bool mayEnter(const State& s, int i, bool tail) const {
    if (isInner(s, i)) return true;
    const Snake& x = snakes[i];
    const bool ill = (x.dirty || x.sliced) && !(s.well >> i & 1);
    return !(x.hidden > (int)s.done || (x.headOnly && tail) || ill || s.n[i] < x.medic || linkedTo(s, i, tail) >= 0 ||
             (x.carries >= 0 && !s.n[i]) || (x.mother && countLeft(s, Thing::Baby, colour(s, i))) ||
             (x.turret && countLeft(s, Thing::Target, -1)));
  }
  int openHole(const State& s, int cell, int colour) const {  // the open hole of this colour beside a cell, or -1
    if (apples(s, colour)) return -1;
    for (int d = 0; d < 4; d++)
      for (size_t k = 0; k < holes.size(); k++) {
        const Hole& o = holes[k];
        if (!holeIsThere(s, k) || holeCell(s, k) != nb[cell][d] || o.frozen > (int)s.done) continue;
        const int c = o.side < 0          ? o.colours[o.once ? s.used[k] : 0]
                      : s.used[k]         ? o.colours[s.used[k] - 1]
                      : (d ^ 2) == o.side ? o.colours[0]
                      : d == o.side       ? o.colours[1]
                                          : -1;
        if (c != colour || s.smoke & bit(nb[cell][d]) || underCrate(s, bit(nb[cell][d]))) continue;
        if (hasRoyal && anyLeft(s, [&](int i) { return snakes[i].royal; })) {
          bool free = false;
          for (auto& x : snakes) free |= x.royal && x.colours[0] == c;
          if (!free) continue;
        }
        return k;
      }
    return -1;
  }
  Mask entrances(const State& s, int i, bool tail) const {  // cells from which this end goes home
    Mask m = 0;
    if (!isRope(i) && mayEnter(s, i, tail))
      for (size_t k = 0; k < holes.size(); k++)
        if (!(holes[k].carrier == i && !s.n[i]) && holeIsThere(s, k))
          for (int c : nb[holeCell(s, k)])
            if (c >= 0 && openHole(s, c, colour(s, i)) >= 0) m |= bit(c);
    return m;
  }

  // ---- what happens
  void enter(State& s, int i, int hole) const {  // snake i leaves into a hole; s.b[i] is where it lay
    const Hole& o = holes[hole];
    const int old = colour(s, i);
    if (o.once) s.used[hole]++;
    if (o.side >= 0) s.used[hole] = s.used[hole] ? 3 : old == o.colours[0] ? 2 : 1;
    if (o.carrier >= 0 && !s.n[o.carrier]) {
      Body& b = s.b[o.carrier];
      s.used[hole] = last(b), s.n[o.carrier] = 1;
      b = part(b, 0, len(b) - 1);
    }
    s.done++;
    if (snakes[i].colours.size() > 1 && s.n[i] + 1u < snakes[i].colours.size()) {
      s.n[i]++;
      if (snakes[i].dolls) s.b[i] = part(s.b[i], 1, len(s.b[i]) - 1);
    } else {
      for (size_t r = 0; r < ropes.size(); r++)
        if (ropes[r] == i) s.b[snakes.size() + r] = s.b[i];
      s.b[i] = GONE;
    }
    for (size_t r = 0; r < ropes.size(); r++)
      if (snakes[ropes[r]].rope <= (int)s.done) s.b[snakes.size() + r] = GONE;
  }
  bool join(State& s) const {  // a back piece whose head touches the tail of a front piece
    for (size_t f = 0; f < snakes.size(); f++)
      for (size_t b = 0; b < snakes.size(); b++)
        if (snakes[f].sliced == 'f' && snakes[b].sliced == 'b' && !(s.well >> f & 1) && !isHome(s, f) &&
            !isHome(s, b) && snakes[f].colours == snakes[b].colours && beside[last(s.b[f])] & bit(s.b[b] & 127)) {
          s.b[f] = joined(s.b[f], s.b[b]), s.b[b] = GONE, s.well |= 1u << f;
          return true;
        }
    return false;
  }
  bool shoot(State& s) const {
    bool any = false;
    for (size_t i = 0; i < snakes.size(); i++) {
      if (!snakes[i].turret || s.b[i] == GONE) continue;
      const int t = cellAt(s.b[i], snakes[i].turret), f = cellAt(s.b[i], snakes[i].turret - 1);
      int d = 0;
      while (nb[t][d] != f) d++;
      const Mask m = taken(s, 1u << i);
      for (int c = nb[f][d]; c >= 0; c = nb[c][d])
        if (m & bit(c)) {
          for (size_t k = 0; k < things.size(); k++)
            if (things[k].kind == Thing::Target && things[k].cell == c && !(s.gone >> k & 1))
              s.gone |= 1ull << k, any = true;
          break;
        }
    }
    return any;
  }
  bool ride(State& s) const {  // riders of a skate beside an open hole leave
    for (size_t i = 0; i < snakes.size(); i++) {
      if (snakes[i].box < 0 || s.b[i] == GONE) continue;
      for (int tail = 0; tail < 2; tail++) {
        const int k = mayEnter(s, i, tail) ? openHole(s, end(s, i, tail), colour(s, i)) : -1;
        if (k < 0) continue;
        enter(s, i, k);
        if (!anyLeft(s, [&](int j) { return snakes[j].box == snakes[i].box; })) s.box[snakes[i].box] = 255;
        return true;
      }
    }
    return false;
  }
  void rest(State& s) const {  // what comes of itself
    while ((hasTurret && shoot(s)) || (hasSliced && join(s)) || (!boxes.empty() && ride(s))) {
    }
  }
  // What a dragged snake does to its neighbours where it is now.
  bool touch(State& s, int i, bool tail) const {
    bool any = hasTurret && shoot(s);
    if (isRope(i) || isInner(s, i)) return any;
    const Snake& x = snakes[i];
    if (x.dirty && !(s.well >> i & 1)) {
      const int c = end(s, i, tail);
      for (int d = 0; d < 4 && !(s.well >> i & 1); d++)
        for (size_t t = 0; t < things.size(); t++)
          if (things[t].kind == Thing::Bucket && things[t].cell == nb[c][d] && !(s.gone >> t & 1) &&
              !(s.smoke & bit(nb[c][d]))) {
            s.gone |= 1ull << t, s.well |= 1u << i, any = true;
            break;
          }
      if (!(s.well >> i & 1)) return any;  // a dirty mother or medic does nothing
    }
    if (x.hidden > (int)s.done) return any;
    if (x.mother)
      for (size_t t = 0; t < things.size(); t++)
        if (things[t].kind == Thing::Baby && things[t].colour == colour(s, i) && !(s.gone >> t & 1) &&
            beside[things[t].cell] & cells(s.b[i]) && !(s.smoke & bit(things[t].cell)))
          s.gone |= 1ull << t, any = true;
    for (int k = 0; k < len(s.b[i]); k++)  // its patients, along its body
      for (int c : nb[cellAt(s.b[i], k)])
        for (size_t j = 0; j < snakes.size(); j++)
          if (s.n[i] < x.medic && c >= 0 && snakes[j].sick && !(s.well >> j & 1) && cells(s.b[j]) & bit(c))
            s.well |= 1u << j, s.n[i]++, any = true;
    return any;
  }
  bool isBusy(int i) const {  // may `touch` do anything while this one is dragged?
    return hasTurret || (!isRope(i) && (snakes[i].dirty || snakes[i].mother || snakes[i].medic));
  }
  // One cell of a drag: every place the body can go to next, add(body, cell of an eaten apple or -1, led by the
  // finger). `b` begins with the held end. Only a head eats, also one that is pushed, and the tail stays where it was.
  template <class F>
  void steps(const Pull& p, Body b, Mask full, Mask food, F add) const {
    const Mask ahead = p.tail ? full : full & ~food, behind = p.tail ? full & ~food : full;
    for (int d = 0; d < 4; d++)
      if (int n = nb[b & 127][d]; n >= 0 && !(ahead & bit(n)) && (d % 2 ? p.y : p.x)) {
        const bool eats = food & bit(n);
        add(eats ? joined(forward(b, d), single(last(b))) : forward(b, d), eats ? n : -1, true);
      }
    if (p.tied) return;
    const int end = last(b), straight = b >> (12 + 2 * (len(b) - 2)) & 3;
    for (int turn : {0, 1, 3}) {
      const int d = (straight + turn) & 3, n = nb[end][d];
      if (n >= 0 && !(behind & bit(n)) && (d % 2 ? p.y : p.x)) {
        const bool eats = food & bit(n);
        return add(eats ? joined(single(b & 127), backward(b, d)) : backward(b, d), eats ? n : -1, false);
      }
      if (!(p.x && p.y)) return;
    }
  }
  void eat(State& s, int cell) const {
    for (size_t t = 0; t < things.size(); t++)
      if (things[t].kind == Thing::Apple && things[t].cell == cell) s.gone |= 1ull << t;
  }
};
