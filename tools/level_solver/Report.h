/*
 * Measures a level with the Solver and checks written solutions. analyse() searches for the
 * shortest way, writes it down and then works out how much of what can be reached is lost; with a
 * snake in a hurry, analyseRace() replaces the drag counts and the way. replay() plays given drags
 * from the start and tells the first that fails.
 */
#pragma once
#include "Solver.h"

struct Report {
  int drags = -1, parks = -1, orders = 0, race = 0;  // race: drags until the one in a hurry is home
  size_t positions = 0;
  double dead = 0;       // share of positions that are lost
  bool guessed = false;  // from a hundred of them
  bool exact = true;
  vector<Move> written;
};
// Drags that bring something home: one for each colour, so a snake with two more inside counts 3.
// With parks they make up all drags.
inline int homes(const Level& lv) {
  int n = 0;
  for (auto& x : lv.snakes) n += x.box < 0 && x.sliced != 'b' ? x.colours.size() : 0;
  return n;
}
// First the shortest race, then, of all its ends, one that leaves the least to do.
inline void analyseRace(const Level& lv, size_t cap, Report& r) {
  Solver a(lv);
  a.cap = cap, a.reduce = false, a.race = true;
  r.race = a.solve();
  r.exact &= !a.tooBig;
  if (r.race < 0) return;
  std::set<int> wins;
  int fewest = 999;
  for (size_t k = 0; k < a.st.size(); k++) {
    if (a.depth[k] != r.race || !a.won(a.st[k])) continue;
    Solver b(lv);
    b.cap = cap;
    // Drags still to do from this end of the race: with 2 parks, 7 homes and 3 done, 6 are left.
    // Equal ends are all kept in wins.
    const int parks = b.solve(a.st[k], false, fewest), more = parks + homes(lv) - (int)a.st[k].done;
    if (parks < 0 || more > fewest) continue;
    if (more < fewest) wins.clear();
    fewest = more, wins.insert(k);
  }
  if (wins.empty()) return;
  const vector<int> dist = a.distances(wins);
  r.drags = r.race + fewest, r.parks = r.drags - homes(lv), r.orders = a.orders(dist);
  State s = lv.start();
  lv.rest(s);
  int budget = 3000;
  bool ok = a.write(s, dist, r.written, budget);
  Solver b(lv);
  b.cap = cap;
  b.solve(s, false, 1000);
  // Race and rest are written by two solvers into one list, so if either fails, both go.
  if (!ok || !b.write(s, b.distances(), r.written, budget)) r.written.clear();
}
inline Report analyse(const Level& lv, size_t cap = 400000, bool quick = false) {
  Report r;
  Solver a(lv);
  a.cap = cap;
  r.parks = a.solve();
  r.exact = !a.tooBig;
  r.positions = a.st.size();
  if (r.parks < 0) return r;
  r.drags = r.parks + homes(lv);
  const vector<int> dist = a.distances();
  r.orders = a.orders(dist);
  if (quick) return r;
  State begin = lv.start();
  lv.rest(begin);
  int budget = 3000;
  // The race comes before the total, so the shortest way found above isn't written here.
  if (lv.hurry >= 0)
    analyseRace(lv, cap, r);
  else if (!a.write(begin, dist, r.written, budget))
    r.written.clear();
  // Can it be lost? Plain drags can be undone.
  bool canLose = lv.hasWorker || lv.hasApples || lv.hasSliced;
  for (auto& x : lv.boxes) canLose |= x.skate;
  int dirty = 0, kits = 0;
  for (auto& x : lv.snakes) {
    canLose |= x.colours.size() > 1 || x.rope || (lv.hasFloor && (x.link[0] >= 0 || x.link[1] >= 0));
    for (int c : x.colours) canLose |= !a.freeColour[c];
    dirty += x.dirty, kits += x.medic - x.sick;
  }
  if (!canLose && dirty < 2 && !kits) return r;
  Solver d(lv);
  d.cap = cap / 8;
  d.solve(true);
  r.guessed = d.tooBig;
  size_t lost = 0, asked = 0;
  // A full search counts every position; otherwise a hundred are taken at even distances, and one
  // whose own search grows too big doesn't count as lost.
  if (!r.guessed)
    for (int x : d.distances()) lost += x < 0, asked++;
  else
    for (size_t k = 0; asked < 100; k += d.st.size() / 100, asked++) {
      Solver b(lv);
      b.cap = cap / 8;
      lost += b.solve(d.st[k], false, 1000) < 0 && !b.tooBig;
    }
  r.dead = double(lost) / asked;
  return r;
}

// Why the written drags do not win, or nothing. All that equally short ways can lead to must win.
inline string replay(const Level& lv, const vector<Move>& solution, int race) {
  Solver a(lv);
  vector<State> now{lv.start()};
  lv.rest(now[0]);
  for (size_t k = 0; k < solution.size(); k++) {
    const string drag = "drag " + std::to_string(k + 1) + ": ";
    vector<State> next;
    for (auto& s : now) {
      Move m = solution[k];
      // Looked up for each state, since equally short ways can leave different things on this
      // cell.
      if (m.mover == BY_CELL) {
        if (m.from == lv.vacuum) m.mover = MAXM + MAXB;
        for (size_t b = 0; b < lv.boxes.size(); b++)
          if (lv.boxCells(s, b) & bit(m.from)) m.mover = MAXM + b;
        for (size_t i = lv.snakes.size(); i < lv.snakes.size() + lv.ropes.size(); i++)
          for (int tail = 0; tail < 2; tail++)
            if (s.b[i] != GONE && lv.end(s, i, tail) == m.from) m.mover = i, m.tail = tail;
        if (m.mover == BY_CELL) return drag + "nothing is there";
      }
      const vector<State> all = a.play(s, m);
      if (all.empty()) return drag + "no way";
      for (State x : all) {
        lv.rest(x);
        if (std::find(next.begin(), next.end(), x) == next.end()) next.push_back(x);
      }
    }
    now.swap(next);
    // k counts from 0, so a race of 3 is tested after the drag with k = 2, in all states.
    for (auto& s : now)
      if (lv.hurry >= 0 && (int)k + 1 == race && !lv.isHome(s, lv.hurry))
        return "snake " + lv.snakes[lv.hurry].id + " could be home by now";
  }
  for (auto& s : now)
    if (!a.won(s)) return "snakes left at the end";
  return "";
}
