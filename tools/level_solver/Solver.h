/*
 * Turns the positions of the search into finger drags and tests each by playing it. write() goes
 * down the distances recursively, trying drags on the current position; play() answers with the
 * different outcomes a drag can have. An empty answer means the drag fails and more than one means
 * it is ambiguous, so write() takes only drags with exactly one. The distances must belong to the
 * same index that the search filled, as positions are looked up there.
 */
#pragma once
#include "Search.h"

// Drags as a level file writes them: press an end, hold the finger on a cell, let go. Every equally short way must do
// the same, whether it is planned once or again at every cell.
struct Solver : Search {
  using Search::Search;

  vector<State> play(const State& s, const Move& m) const {
    vector<State> a = play(s, m, false);
    if (m.mover >= MAXM || a.size() != 1) return a;
    // Played again with the starting cells of the body kept blocked. A different outcome is
    // appended, which makes the drag ambiguous, and an empty one replaces the first, so a drag has
    // to work under both rules.
    const vector<State> b = play(s, m, true);
    if (b.size() != 1 || !(b[0] == a[0])) a.insert(a.end(), b.begin(), b.end());
    return b.empty() ? b : a;
  }
  vector<State> play(const State& s, const Move& m, bool planOnce) const {
    vector<State> done;
    if (m.mover >= MAXM + MAXB) {
      State x = s;
      if (Mask gone = suction(s, m.cell)) x.smoke &= ~gone, done.push_back(x);
      return done;
    }
    if (m.mover >= MAXM) {  // the longer way first, sideways if equal, else the other
      const int k = m.mover - MAXM;
      State x = s;
      int dx = m.cell % lv.w - m.from % lv.w, dy = m.cell / lv.w - m.from / lv.w;
      if (!lv.boxes[k].x) dx = 0;
      if (!lv.boxes[k].y) dy = 0;
      // With dx = 3 and dy = -1 the box goes right three times, the tie at 1 and 1 going sideways,
      // then up once. If neither direction works the drag fails as a whole and the steps already
      // made in x are dropped.
      while (dx || dy) {
        const int a = dx < 0 ? 0 : 2, b = dy < 0 ? 3 : 1;
        auto go = [&](int d, int& left) {
          if (!left || !pushBox(x, k, d)) return false;
          left += left < 0 ? 1 : -1;
          if (x.box[k] == 255) dx = dy = 0;
          return true;
        };
        if (abs(dx) < abs(dy) ? !go(b, dy) && !go(a, dx) : !go(a, dx) && !go(b, dy)) return done;
      }
      done.push_back(x);
      return done;
    }
    const int i = m.mover;
    const Pull p = lv.grab(s, i, m.tail);
    if (p.members.empty()) return done;
    const Mask trail = p.tied || planOnce ? lv.cells(lv.held(s, p)) : 0;
    auto add = [](vector<State>& to, const State& x) {
      if (std::find(to.begin(), to.end(), x) == to.end()) to.push_back(x);
    };
    // All equally short ways advance side by side, one cell per round. Those that end early go to
    // done; those at the finger's cell wait in reached and start the next leg.
    vector<State> at{s};
    for (const int finger : {m.via, m.cell}) {
      if (finger < 0) continue;
      // who moves along one line only follows the finger along that
      const int from = lv.end(s, i, m.tail);
      // On a board 6 wide, from 14 with the finger at 27 and only p.x set, the row of 14 and the
      // column of 27 give 15.
      const int stop = (p.y ? finger : from) / lv.w * lv.w + (p.x ? finger : from) % lv.w;
      vector<State> reached;
      for (int n = 0; !at.empty(); n++) {
        vector<State> then;
        for (State x : at) {
          while (lv.touch(x, i, m.tail)) {
          }
          const int c = lv.end(x, i, m.tail);
          // Tested before the stop, so a way that merely passes an entrance ends there. A straight
          // snake may also go in by the end that is not held.
          const bool byThis = lv.entrances(x, i, m.tail) & bit(c);
          if (byThis || (lv.isStraight(x, i) && lv.entrances(x, i, !m.tail) & bit(lv.end(x, i, !m.tail)))) {
            lv.enter(x, i, lv.openHole(x, lv.end(x, i, byThis ? m.tail : !m.tail), lv.colour(x, i)));
            add(done, x);
            continue;
          }
          if (lv.hasSliced && lv.join(x)) {
            add(done, x);
            continue;
          }
          if (c == stop) {
            add(reached, x);
            continue;
          }
          const Body b = lv.held(x, p);
          const Mask full = lv.blocked(x, p) | lv.cells(b) | trail;
          const Mask food = p.tail ? 0 : lv.food(x, i) & ~lv.taken(x, p.all);
          // Gives up the whole drag, even if some ways are already in done.
          if (full & ~food & bit(stop) || n > 60 || at.size() > 60) return {};
          int dist[128], best = 999;
          for (int& d : dist) d = 999;
          // Distances spread backwards from the stop, so a step is rated by the cell its end lands
          // on. Food does not block here.
          vector<int> q{stop};
          dist[stop] = 0;
          for (size_t j = 0; j < q.size(); j++)
            for (int d = 0; d < 4; d++)
              if (int k = lv.nb[q[j]][d]; k >= 0 && !(full & ~food & bit(k)) && dist[k] == 999)
                dist[k] = dist[q[j]] + 1, q.push_back(k);
          vector<std::pair<int, State>> ways;
          lv.steps(p, b, full, food, [&](Body y, int eaten, bool ahead) {
            if (!ahead || dist[y & 127] > best) return;
            best = dist[y & 127];
            State next = x;
            if (eaten >= 0) lv.eat(next, eaten);
            lv.lay(next, p, y);
            ways.push_back({best, next});
          });
          if (best == 999) return {};
          // ways can still hold steps from before best fell: of 5, 4, 4 only the two 4s go on.
          for (auto& way : ways)
            if (way.first == best) add(then, way.second);
        }
        at.swap(then);
      }
      at.swap(reached);
    }
    for (State& x : at) {
      if (p.tied) x.b[i] = s.b[i];  // pulled back
      add(done, x);
    }
    return done;
  }
  // A solution of the fewest drags made of written drags, from s on, which is left at the win. Call after solve().
  bool write(State& s, const vector<int>& dist, vector<Move>& log, int& budget) {
    // One budget for the whole recursion: it limits the calls in total, not the depth.
    if (--budget < 0) return false;
    State calm = s;
    settle(calm);
    const auto here = index.find(calm);
    if (here == index.end() || dist[here->second] < 0) return false;
    const int d = dist[here->second];
    // Zero is not enough: settle() sent the safe snakes home only in calm, while in s each still
    // needs a written drag.
    if (!d && won(s)) return true;
    vector<Move> all;
    for (int i = 0; i < int(lv.snakes.size() + lv.ropes.size()); i++)
      for (int tail = 0; tail < 2; tail++)
        for (int c = 0; c < lv.w * lv.h; c++) {
          Move m;
          m.mover = i, m.tail = tail, m.cell = c;
          if (s.b[i] != GONE) m.from = lv.end(s, i, tail), all.push_back(m);
        }
    for (size_t k = 0; k < lv.boxes.size(); k++)
      if (s.box[k] != 255)
        for (int c = 0; c < lv.w * lv.h; c++) {
          Move m;
          m.mover = MAXM + k, m.from = s.box[k], m.cell = c;
          all.push_back(m);
        }
    if (lv.vacuum >= 0)
      for (int c = 0; c < lv.w * lv.h; c++) {
        Move m;
        m.mover = MAXM + MAXB, m.from = lv.vacuum, m.cell = c;
        all.push_back(m);
      }
    auto far = [&](const Move& m) {
      // A tail drag of two cells ranks with a head drag of five.
      return abs(m.from % lv.w - m.cell % lv.w) + abs(m.from / lv.w - m.cell / lv.w) + 3 * m.tail;
    };
    std::stable_sort(all.begin(), all.end(), [&](const Move& x, const Move& y) { return far(x) < far(y); });
    Mask doors[MAXM] = {};  // cells beside a hole of the snake's colour
    for (size_t i = 0; i < lv.snakes.size(); i++)
      for (size_t k = 0; k < lv.holes.size(); k++)
        for (int c : lv.holes[k].colours)
          if (!lv.isHome(s, i) && c == lv.colour(s, i) && (lv.holes[k].carrier < 0 || lv.holeIsThere(s, k)))
            doors[i] |= lv.beside[lv.holeCell(s, k)];
    // First those that bring somebody home, right to the hole if it can be; over another cell only if nothing else
    // does.
    for (int pass = 0; pass < 5; pass++)
      for (size_t k = 0, vias = pass == 2 || pass == 4 ? lv.w * lv.h : 1; k < all.size() * vias; k++) {
        Move m = all[k / vias];
        const bool toDoor = m.mover < (int)lv.snakes.size() && doors[m.mover] & bit(m.cell);
        if (pass == 0 && !toDoor) continue;
        if (vias > 1) {
          if (m.mover >= (int)lv.snakes.size() || !lv.isBusy(m.mover) || (pass == 2 && !toDoor)) continue;
          // With 48 cells, k = 100 is drag 2 over cell 4.
          m.via = k % vias;
        }
        vector<State> r = play(s, m);
        if (r.size() != 1) continue;
        const bool home = m.mover < MAXM && r[0].done > s.done;
        if (home != (pass < 3)) continue;
        State next = r[0], x = next;
        settle(x);
        const auto it = index.find(x);
        // The distance must fall by exactly what the drag costs: from 2, a parking must lead to 1,
        // while a homecoming stays at 2 unless it is a race.
        if (it == index.end() || dist[it->second] < 0 || dist[it->second] != d - (race || !home)) continue;
        lv.rest(next);
        log.push_back(m);
        // s changes only on success, when next already stands at the win.
        if (write(next, dist, log, budget)) return s = next, true;
        log.pop_back();
        // A safe snake's going blocks nobody, so if the rest fails after it, no other drag is
        // tried from here.
        if (home && reduce && isSafe(s, m.mover)) return false;
      }
    return false;
  }
};
