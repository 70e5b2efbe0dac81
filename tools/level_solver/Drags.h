/*
 * Finds the positions that one drag can lead to and hands each with its move to a callback. drags
 * searches breadth first over pairs of a body and a moment, the rest of the board as eating and
 * touching have left it. boxDrags searches whole states, suction works on cell masks, and allDrags
 * runs them all. Once tooBig is set, results are incomplete; nothing here sets it back.
 */
#pragma once
#include "Level.h"

// Every drag that can be made in a position, and what it leads to.
struct Drags {
  const Level& lv;
  bool tooBig = false;
  explicit Drags(const Level& level) : lv(level) {}

  // Every way one drag by one end can finish: out(move, position) returns false to stop.
  template <class F>
  void drags(const State& s, int i, bool tail, F out) {
    struct Moment {  // what stays the same while nothing is eaten, washed, shot...
      State s;       // without those who are pulled
      Mask full, food, target, otherTarget;
    };
    struct Seen {
      Body b;
      int m;
      uint32_t stamp;
    };
    // These buffers outlive the call, so out must not start another drags with the same F on this
    // thread: it would clear the queue in use.
    static thread_local vector<Moment> moments;
    static thread_local vector<std::pair<Body, int>> queue;
    static thread_local vector<Seen> seen(1 << 18);
    static thread_local uint32_t stamp = 0;
    const Pull p = lv.grab(s, i, tail);
    if (p.members.empty()) return;
    const bool busy = lv.isBusy(i), bolt = lv.isStraight(s, i), half = !lv.isRope(i) && lv.snakes[i].sliced;
    const Mask trail = p.tied ? lv.cells(s.b[i]) : 0;
    // A new stamp empties the whole table at once, as older entries no longer match.
    stamp++;
    moments.clear(), queue.clear();
    auto moment = [&](const State& x) {
      Moment m{x, 0, 0, 0, 0};
      for (auto& k : p.members) m.s.b[k.first] = GONE;
      for (size_t k = 0; k < moments.size(); k++)
        if (moments[k].s == m.s) return int(k);
      m.full = lv.blocked(x, p), m.target = lv.entrances(x, i, tail);
      m.food = lv.food(x, i) & ~(lv.taken(x, p.all) | lv.carpets(lv.colour(x, i)));
      m.otherTarget = bolt ? lv.entrances(x, i, !tail) : 0;
      moments.push_back(m);
      return int(moments.size() - 1);
    };
    auto place = [&](int m, Body b) {
      State x = moments[m].s;
      lv.lay(x, p, b);
      return x;
    };
    auto add = [&](Body b, int m) {
      // touch is repeated until it changes nothing, as one effect can allow another; the body then
      // belongs to the resulting moment.
      if (busy) {
        State x = place(m, b);
        if (lv.touch(x, i, tail)) {
          while (lv.touch(x, i, tail)) {
          }
          m = moment(x);
        }
      }
      // The top 18 bits index the 1 << 18 slots. The search gives up soon after 100000 entries, so
      // probing always meets a free slot.
      uint32_t k = ((b ^ (uint64_t)m << 50) * 0x9E3779B97F4A7C15ull) >> 46;
      while (seen[k].stamp == stamp) {
        if (seen[k].b == b && seen[k].m == m) return;
        k = (k + 1) & 0x3ffff;
      }
      seen[k] = {b, m, stamp};
      queue.push_back({b, m});
    };
    add(lv.held(s, p), moment(s));
    for (size_t q = 0; q < queue.size(); q++) {
      if (queue.size() > 100000) {
        tooBig = true;
        return;
      }
      const auto [b, m] = queue[q];
      Move move;
      move.mover = i, move.tail = tail, move.cell = b & 127;
      const bool byThis = moments[m].target & bit(b & 127);
      // A hole ends the drag, so nothing is searched from here. A straight snake can also go in by
      // the end not held.
      if (byThis || (moments[m].otherTarget && moments[m].otherTarget & bit(lv.last(b)))) {
        State x = place(m, b);
        lv.enter(x, i, lv.openHole(x, lv.end(x, i, byThis ? tail : !tail), lv.colour(x, i)));
        move.home = 1;
        if (!out(move, x)) return;
        continue;
      }
      // The untouched start is no move. A tied snake is pulled back, so for it only a changed
      // moment counts.
      if (p.tied ? m : q || m) {
        State x = place(m, b);
        const bool joins = half && lv.join(x);
        if (p.tied) x.b[i] = s.b[i];  // pulled back
        if (!out(move, x)) return;
        if (joins) continue;  // that ends the drag
      }
      // The body's own cells block it, even the last one, and a tied snake also keeps off its
      // starting cells.
      lv.steps(p, b, moments[m].full | lv.cells(b) | trail, moments[m].food, [&](Body n, int eaten, bool) {
        int then = m;
        if (eaten >= 0) {
          State x = place(m, b);
          lv.eat(x, eaten);
          then = moment(x);
        }
        add(n, then);
      });
    }
  }
  template <class F>
  void boxDrags(const State& s, int k, F out) {
    if (s.box[k] == 255) return;
    vector<State> queue{s};
    for (size_t q = 0; q < queue.size(); q++)
      for (int d = 0; d < 4; d++)
        if (d % 2 ? lv.boxes[k].y : lv.boxes[k].x) {
          State x = queue[q];
          if (!pushBox(x, k, d) || std::find(queue.begin(), queue.end(), x) != queue.end()) continue;
          queue.push_back(x);
          Move m;
          m.mover = MAXM + k, m.from = s.box[k], m.cell = x.box[k];
          out(m, x);
        }
  }
  bool pushBox(State& s, int k, int d) const {
    if (s.box[k] == 255) return false;
    const Mask full = lv.taken(s, 0, k) | lv.carpets(-1);
    bool ok = true;
    each(lv.boxCells(s, k), [&](int c) { ok &= lv.nb[c][d] >= 0 && !(full & bit(lv.nb[c][d])); });
    if (!ok) return false;
    s.box[k] = lv.nb[s.box[k]][d];
    // A body is a first cell and then steps, so moving the first cell moves the whole rider.
    for (size_t i = 0; i < lv.snakes.size(); i++)
      if (lv.snakes[i].box == k && s.b[i] != GONE) s.b[i] = (s.b[i] & ~Body(127)) | lv.nb[s.b[i] & 127][d];
    lv.rest(s);
    return true;
  }
  // Smoke that every shortest hose to this cell sucks up; -1: all in reach.
  Mask suction(const State& s, int target) const {
    // Smoke is not taken out of the free cells, so the hose passes through it.
    const Mask free = ~(lv.taken(s, 0) | lv.apples(s, -1)), base = bit(lv.vacuum);
    Mask gone = 0;
    if (target < 0) {
      const Mask reach = lv.spread(base, free);
      each(s.smoke, [&](int c) {
        if (lv.beside[c] & reach) gone |= bit(c);
      });
      return gone;
    }
    auto distance = [&](Mask open) {
      Mask m = base;
      for (int n = 0; n < 99; n++, m = lv.spreadOnce(m, open))
        if (m & bit(target)) return n;
      return 99;
    };
    const int far = distance(free);
    if (far == 99) return 0;
    // The cells beside each smoke are closed in turn. If the way grows from 4 to 6, every shortest
    // hose passed there and the smoke goes; if it stays 4, the smoke stays.
    each(s.smoke, [&](int c) {
      if (lv.beside[c] & base || distance(free & ~lv.beside[c]) > far) gone |= bit(c);
    });
    return gone;
  }
  template <class F>
  void allDrags(const State& s, F out) {
    for (int i = 0; i < int(lv.snakes.size() + lv.ropes.size()); i++)
      for (int tail = 0; tail < 2; tail++)
        drags(s, i, tail, [&](const Move& m, const State& x) {
          out(m, x);
          return true;
        });
    for (size_t k = 0; k < lv.boxes.size(); k++) boxDrags(s, k, out);
    // Cell -1 asks for all smoke in reach; a target that clears none gives no move.
    if (lv.vacuum >= 0)
      for (int c = -1; c < lv.w * lv.h; c++)
        if (Mask gone = suction(s, c)) {
          State x = s;
          x.smoke &= ~gone;
          Move m;
          m.mover = MAXM + MAXB, m.cell = c;
          out(m, x);
        }
  }
};
