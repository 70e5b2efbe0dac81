#pragma once
#include <array>
#include <cstdint>

#include "engine/Fields.h"

namespace Vesko {

// How a surface answers the light. Colours are as people write them; the shader turns them into light.
struct Material {
  static constexpr Color kNone{0, 0, 0, 0};
  enum class Kind : std::uint8_t {
    Plain,
    Yarn,          // strands run round it; strands: x a turn, y a unit of length, z how deep they are
    HoleWall,      // from color to color2, which is reached at the depth strands.x
    Planks,        // strands.x a unit of height, beginning at strands.y
    ContactShade,  // a soft dark spot; strands: x and y where it begins to fade, z 1 for a round one
    Ice,           // bright at its edges
    Glass
  };

  // What is not seen itself, but decides what is.
  enum class Mask : std::uint8_t {
    None,
    Opening,  // cuts what was drawn before it out of the picture: holes
    Curtain   // what lies behind it and is drawn after it is left out
  };

  Kind kind = Kind::Plain;
  Color color, color2, color3;
  float specular = 0.1f, gloss = 28, rim = 0.1f;
  Vec3 strands{0};
  Vec4 cue{0};     // the second sign beside the colour: its kind, then how often and how large
  float sink = 0;  // fades into the dark below the board, down to this depth

  // Yarn of several colours: its second strand and the groove beside it, then the third. Transparent ones are like the
  // first strand.
  std::array<Color, 4> otherStrands{kNone, kNone, kNone, kNone};
  Color tint = kNone;  // laid over everything, as strongly as its alpha says: sick, frozen, touched
  Color mudColor{0.42f, 0.29f, 0.19f, 1};
  Vec2 mud{-1e6f, 1e6f};  // lies before the first length along it, and behind the second
  Vec4 cut{0};            // with x, y, z a direction: beyond the distance w that way nothing is drawn, in its own space

  bool transparent = false;
  bool castsShadow = true;
  bool doubleSided = false;
  bool hidesBehind = false;  // transparent things: only their foremost layer is seen
  Mask mask = Mask::None;
  int order = 0;  // low ones first; what lies flat on the board goes before what stands on it
};
VES_ENUM(Material::Kind, Plain, Yarn, HoleWall, Planks, ContactShade, Ice, Glass)
VES_ENUM(Material::Mask, None, Opening, Curtain)
VES_FIELDS(Material, kind, color, color2, color3, specular, gloss, rim, strands, cue, sink, otherStrands, tint,
           mudColor, mud, cut, transparent, castsShadow, doubleSided, hidesBehind, mask, order)

}  // namespace Vesko
