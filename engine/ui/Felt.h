#pragma once
#include <optional>
#include <string_view>

#include "engine/Fields.h"

namespace Vesko {

// How a piece of felt looks, from below: soft shadow, lip, face with its gradient, light edge, seam. Lengths are canvas
// units; colours that are left out aren't drawn.
struct Felt {
  Color face, top;  // the gradient ends at `gradientEnd` of the height
  float gradientEnd = 0.62f;
  float radius = 48;      // at most half the height, which makes a pill
  Color lip{0, 0, 0, 0};  // peeps out below the face
  float lipDepth = 0;
  Color edge{0, 0, 0, 0};  // light along the upper rim
  float edgeWidth = 5;
  Color ring{0, 0, 0, 0};  // a border around it
  float ringWidth = 0;
  std::optional<Color> ink;  // outlines white texts and icons that lie on it; left out, the lip's colour does
  Color seam{0, 0, 0, 0};
  float seamInset = 14, seamWidth = 6;
  Color shadow{0, 0, 0, 0};
  float shadowDrop = 21, shadowBlur = 19;
};
VES_FIELDS(Felt, face, top, gradientEnd, radius, lip, lipDepth, ink, edge, edgeWidth, ring, ringWidth, seam, seamInset,
           seamWidth, shadow, shadowDrop, shadowBlur)

// By name from assets/ui/felt.json, like "green button". An unknown one is logged once and gives plain white.
const Felt& FindFelt(std::string_view name);

}  // namespace Vesko
