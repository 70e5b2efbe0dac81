#pragma once
#include <string>
#include <string_view>

#include "engine/Math.h"

namespace Vesko {

// A drawing of assets/sprites (SVG), sharp at every size. Its proportions are known without a graphics device.
struct Sprite {
  std::string name;
  Vec2 size{1};    // as drawn in its file
  Vec4 border{0};  // left, bottom, right, top of what a stretched one keeps; from its file's data-border="l b r t"
};

const Sprite* FindSprite(std::string_view name);  // nullptr when there is none

}  // namespace Vesko
