#pragma once
#include <cstdint>

typedef unsigned __int128 Mask;  // one bit a cell, cell = y * w + x, y upwards
typedef uint64_t Body;           // 7 bits first cell, 5 bits length, then 2 bits a step to the other end
constexpr Body GONE = 0;
constexpr int DX[] = {-1, 0, 1, 0}, DY[] = {0, 1, 0, -1};  // left, up, right, down

inline Mask bit(int c) {
  return (Mask)1 << c;
}
template <class F>
void each(Mask m, F f) {
  for (int half = 0; half < 2; half++)
    for (uint64_t p = (uint64_t)(m >> 64 * half); p; p &= p - 1) f(half * 64 + __builtin_ctzll(p));
}

// The cells of a board, and what can be said about bodies on them.
struct Grid {
  int w = 0, h = 0;
  Mask notLeft = 0, notRight = 0, beside[128];
  int nb[128][4];

  void setSize(int width, int height) {
    w = width, h = height;
    for (int c = 0; c < w * h; c++) {
      beside[c] = 0;
      if (c % w) notLeft |= bit(c);
      if (c % w < w - 1) notRight |= bit(c);
      for (int d = 0; d < 4; d++) {
        int x = c % w + DX[d], y = c / w + DY[d];
        nb[c][d] = x < 0 || y < 0 || x >= w || y >= h ? -1 : y * w + x;
        if (nb[c][d] >= 0) beside[c] |= bit(nb[c][d]);
      }
    }
  }

  static int len(Body b) { return b >> 7 & 31; }
  static Body single(int cell) { return Body(1) << 7 | cell; }
  Mask cells(Body b) const {
    Mask m = 0;
    int c = b & 127, n = len(b);
    for (b >>= 12; n; b >>= 2) {
      m |= bit(c);
      if (--n) c = nb[c][b & 3];
    }
    return m;
  }
  int cellAt(Body b, int k) const {
    int c = b & 127;
    for (b >>= 12; k--; b >>= 2) c = nb[c][b & 3];
    return c;
  }
  int last(Body b) const { return cellAt(b, len(b) - 1); }
  Body part(Body b, int from, int n) const {
    return (b >> (12 + 2 * from) & ((Body(1) << 2 * (n - 1)) - 1)) << 12 | Body(n) << 7 | cellAt(b, from);
  }
  Body joined(Body a, Body b) const {  // the first cell of b touches the last of a
    const int n = len(a), end = last(a);
    int d = 0;
    while (nb[end][d] != int(b & 127)) d++;
    return (b >> 12) << (12 + 2 * n) | Body(d) << (10 + 2 * n) | (a >> 12) << 12 | Body(n + len(b)) << 7 | (a & 127);
  }
  Body reversed(Body b) const {
    Body r = 0;
    const int n = len(b);
    int c = b & 127;
    b >>= 12;
    for (int k = n - 1; k; k--, b >>= 2) r = r << 2 | ((b & 3) ^ 2), c = nb[c][b & 3];
    return r << 12 | Body(n) << 7 | c;
  }
  Body forward(Body b, int d) const {  // the first cell steps to d, the rest follows
    const Body n = len(b), steps = ((b >> 12) << 2 | (d ^ 2)) & ((Body(1) << 2 * (n - 1)) - 1);
    return steps << 12 | n << 7 | nb[b & 127][d];
  }
  Body backward(Body b, int d) const {  // the last cell steps to d
    const Body n = len(b), steps = b >> 12;
    return (steps >> 2 | Body(d) << 2 * (n - 2)) << 12 | n << 7 | nb[b & 127][steps & 3];
  }
  Mask spread(Mask m, Mask free) const {
    for (Mask n;; m = n)
      if ((n = spreadOnce(m, free)) == m) return m;
  }
  Mask spreadOnce(Mask m, Mask free) const {
    return m | (((m & notRight) << 1 | (m & notLeft) >> 1 | m << w | m >> w) & free);
  }
};
