#include "core/grid/TileGenerator8.h"

namespace Vesko {

VES_COMPONENTS(TileGeneratorComp)

namespace {

// Four sides (right, up, left, down), then four corners (down-right, up-right, up-left, down-left): a quarter turn
// moves each of them one bit on.
constexpr unsigned Right = 1, Up = 2, Left = 4, Down = 8;
constexpr unsigned DownRight = 16, UpRight = 32, UpLeft = 64, DownLeft = 128;

constexpr unsigned kKinds[16] = {
    0,  // nothing
    0,  // joined to nobody
    Right,
    Right | Up,
    Right | Left,
    Right | Up | Left,
    Right | Up | Left | Down,
    Right | Down | DownRight,
    Right | Up | Down | DownRight,
    Right | Left | Down | DownRight,
    Right | Up | Left | Down | DownRight,
    Right | Up | Down | DownRight | UpRight,
    Right | Up | Left | Down | DownRight | UpRight,
    Right | Up | Left | Down | DownRight | UpLeft,
    Right | Up | Left | Down | DownRight | UpRight | UpLeft,
    Right | Up | Left | Down | DownRight | UpRight | UpLeft | DownLeft,
};

constexpr unsigned turn(unsigned mask) {
  return (mask << 1 & 0xEE) | (mask >> 3 & 0x11);
}

}  // namespace

Tile8 GetTile(const NeighborPattern& n) {
  unsigned mask = (n[4] ? Right : 0) | (n[2] ? Up : 0) | (n[0] ? Left : 0) | (n[6] ? Down : 0);
  const auto corner = [&](bool isThere, unsigned bit, unsigned sides) {  // counts only between two sides
    if (isThere && (mask & sides) == sides) mask |= bit;
  };
  corner(n[5], DownRight, Down | Right);
  corner(n[3], UpRight, Up | Right);
  corner(n[1], UpLeft, Up | Left);
  corner(n[7], DownLeft, Down | Left);

  for (int kind = 1; kind < 16; ++kind) {
    unsigned turned = kKinds[kind];
    const unsigned once = turn(turned), twice = turn(once), thrice = turn(twice);
    // What looks the same after half a turn is never turned by a quarter but by three.
    for (const auto& [degrees, pattern] : {std::pair(0, turned), {270, thrice}, {180, twice}, {90, once}})
      if (pattern == mask) return {kind, degrees};
  }
  return {};
}

NeighborPattern PatternOf(int kind) {
  constexpr std::array kBits{Left, UpLeft, Up, UpRight, Right, DownRight, Down, DownLeft};
  NeighborPattern pattern;
  std::ranges::transform(kBits, pattern.begin(), [&](unsigned bit) { return (kKinds[kind] & bit) != 0; });
  return pattern;
}

}  // namespace Vesko
