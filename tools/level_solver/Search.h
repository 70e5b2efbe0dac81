#pragma once
#include <array>
#include <map>
#include <set>
#include <unordered_map>

#include "Drags.h"

// The positions of a level, breadth first by parkings: drags that bring nobody home.
struct Search : Drags {
  size_t cap = 400000;  // give up beyond this many positions
  bool reduce = true;   // let safe snakes leave at once; false: plain search, to test that idea
  bool race = false;    // stop when the one in a hurry is home, and count every drag
  vector<State> st;
  vector<int> depth;
  vector<std::array<int, 3>> edges;                 // from, to, mover; -1 - mover if it went home
  std::unordered_map<State, int, StateHash> index;  // positions at rest
  std::unordered_map<State, int, StateHash> raw;    // what drags led to; only to save work
  vector<std::pair<int, int>> lastEdge;             // by position: the last edge that led there
  vector<char> freeColour;                          // it does not matter who takes which hole
  explicit Search(const Level& level) : Drags(level) {
    for (auto& x : lv.snakes)
      for (size_t c : x.colours)
        if (c >= freeColour.size()) freeColour.resize(c + 1, 1);
    for (size_t c = 0; c < freeColour.size(); c++) {
      int snakes = 0, holes = 0;
      bool often = true, carried = false;
      for (auto& x : lv.snakes) snakes += std::count(x.colours.begin(), x.colours.end(), (int)c);
      for (auto& o : lv.holes)
        for (int k : o.colours)
          if (k == (int)c) carried |= o.carrier >= 0, often &= !o.once && o.side < 0, holes++;
      freeColour[c] = !carried && (often || (snakes == 1 && holes == 1));
    }
  }
  bool isSafe(const State& s, int i) const {  // its going only frees cells
    const Snake& x = lv.snakes[i];
    return freeColour[lv.colour(s, i)] && !x.rope && x.box < 0 && !(x.dirty && !(s.well >> i & 1)) &&
           (x.colours.size() > 1 ? s.n[i] + 1u == x.colours.size() : s.n[i] >= x.medic) &&
           !(lv.hasFloor && (lv.linkedTo(s, i, false) >= 0 || lv.linkedTo(s, i, true) >= 0));
  }

  void settle(State& s) {  // at rest, then every safe snake leaves that can
    lv.rest(s);
    for (bool again = reduce; again;) {
      again = false;
      for (size_t i = 0; i < lv.snakes.size(); i++)
        for (int tail = 0; tail < 2; tail++) {
          if (lv.isHome(s, i) || !isSafe(s, i)) continue;
          const bool linked = lv.snakes[i].link[0] >= 0 || lv.snakes[i].link[1] >= 0;
          State home;
          bool found = false;
          if (!lv.isBusy(i) && !lv.isStraight(s, i) && !linked && !lv.apples(s, lv.colour(s, i))) {
            const Mask target = lv.entrances(s, i, tail);
            if (!target) continue;
            const Pull p = lv.grab(s, i, tail);
            if (p.members.empty()) continue;
            const Mask full = lv.blocked(s, p), self = lv.cells(s.b[i]), end = bit(lv.end(s, i, tail));
            if (!(lv.spread(end, ~full) & target)) continue;
            if (Mask in = lv.spread(end, ~(full | self)) & target)
              each(in, [&](int c) {
                if (!found) home = s, lv.enter(home, i, lv.openHole(s, c, lv.colour(s, i))), found = true;
              });
          }
          if (!found)
            drags(s, i, tail, [&](const Move& m, const State& x) {
              if (m.home) home = x, found = true;
              return !found;
            });
          if (found) s = home, lv.rest(s), again = true;
          if (lv.isHome(s, i)) break;
        }
    }
  }
  bool won(const State& s) const {
    if (race) return lv.isHome(s, lv.hurry);
    return !lv.anyLeft(s, [](int) { return true; });
  }
  int find(const State& s, int dep) {
    auto [it, isNew] = index.insert({s, (int)st.size()});
    if (isNew) st.push_back(s), depth.push_back(dep), lastEdge.push_back({-1, 0});
    return it->second;
  }
  // Breadth first by parkings. Returns the fewest, or -1. `all`: do not stop at the win.
  int solve(bool all = false, int most = 1000) { return solve(lv.start(), all, most); }
  int solve(State s, bool all, int most) {
    settle(s);
    find(s, 0);
    int best = -1;
    vector<int> now{0};
    for (int dep = 0; !now.empty(); dep++) {
      vector<int> next;
      for (int k : now)
        if (best < 0 && won(st[k])) best = dep;
      if (best >= 0 && !all) return best;
      for (size_t q = 0; q < now.size(); q++) {
        const int k = now[q];
        if (depth[k] != dep) continue;
        const State from = st[k];
        if (won(from)) {
          if (best < 0) best = dep;
          continue;
        }
        if (st.size() > cap || tooBig) {
          tooBig = true;
          return best;
        }
        allDrags(from, [&](const Move& m, State x) {
          if (m.home && reduce && isSafe(from, m.mover)) return;
          const int cost = dep + (race || !m.home);
          if (cost > most) return;
          const size_t before = st.size();
          if (raw.size() > 1000000) raw.clear();
          const auto [known, isNew] = raw.insert({x, -1});
          if (isNew) {
            const auto it = index.find(x);
            if (it == index.end()) settle(x);
            known->second = it == index.end() ? find(x, cost) : it->second;
          }
          const int to = known->second;
          if (to == k) return;
          if (st.size() > before || cost < depth[to]) depth[to] = cost, (cost == dep ? now : next).push_back(to);
          const std::pair<int, int> edge{k, m.home ? -1 - m.mover : m.mover};
          if (lastEdge[to] != edge) edges.push_back({k, to, edge.second});
          lastEdge[to] = edge;
        });
      }
      if (best >= 0 && !all) return best;
      now.swap(next);
    }
    return best;
  }
  int cost(int edge) const { return race || edge >= 0; }
  vector<int> distances(const std::set<int>& wins = {}) const {  // parkings to the nearest win (or of these), or -1
    vector<vector<std::pair<int, int>>> back(st.size());
    for (auto& e : edges) back[e[1]].push_back({e[0], cost(e[2])});
    vector<int> d(st.size(), -1), now, next;
    for (size_t k = 0; k < st.size(); k++)
      if (wins.empty() ? won(st[k]) : wins.count(k) > 0) now.push_back(k);
    for (int n = 0; !now.empty(); n++, now.swap(next), next.clear())
      for (size_t q = 0; q < now.size(); q++) {
        if (d[now[q]] >= 0) continue;
        d[now[q]] = n;
        for (auto& p : back[now[q]])
          if (d[p.first] < 0) (p.second ? next : now).push_back(p.first);
      }
    return d;
  }
  int orders(const vector<int>& dist) const {  // different shortest sequences of who is parked; 200: at least that many
    vector<vector<std::pair<int, int>>> out(st.size());
    for (auto& e : edges)
      if (const int c = cost(e[2]); dist[e[0]] >= 0 && dist[e[1]] == dist[e[0]] - c && depth[e[1]] == depth[e[0]] + c)
        out[e[0]].push_back({e[1], c ? e[2] : -1});
    std::map<int, std::set<string>> now{{0, {""}}};
    std::set<string> all;
    for (int guard = 0; !now.empty() && guard < 200; guard++) {
      std::map<int, std::set<string>> next;
      for (auto& [k, seqs] : now) {
        if (!dist[k]) all.insert(seqs.begin(), seqs.end());
        for (auto& o : out[k])
          for (auto& q : seqs)
            if (next[o.first].size() < 200) next[o.first].insert(o.second == -1 ? q : q + char('a' + o.second));
      }
      now.swap(next);
    }
    return std::min<int>(all.size(), 200);
  }
};
