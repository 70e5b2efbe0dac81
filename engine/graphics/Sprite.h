#pragma once
#include <string>
#include <string_view>

#include "engine/Math.h"

namespace Vesko {

// A picture of assets/sprites: a drawing (SVG), sharp at every size, or a photo (WebP). Its proportions are known
// without a graphics device.
struct Sprite {
  std::string name;
  Vec2 size{1};    // as drawn in its file
  Vec4 border{0};  // left, bottom, right, top of what a stretched one keeps: data-border="l b r t" in its file
};

const Sprite* FindSprite(std::string_view name);  // nullptr when there is none

// Where a sprite lies in a texture, painted for this many pixels of height.
struct SpritePicture {
  unsigned texture = 0;  // 0 when it cannot be painted
  Vec2 uvMin{0}, uvMax{0};
};
SpritePicture PaintSprite(const Sprite&, float pixels);
void ForgetSpritePictures();  // the device is gone

}  // namespace Vesko
