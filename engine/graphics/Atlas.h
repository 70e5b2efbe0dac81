#pragma once
#include <cstdint>
#include <optional>

#include "engine/Math.h"

namespace Vesko {

// One texture that holds many small pictures, filled row by row.
class Atlas {
 public:
  Atlas(int side, int bytesPerPixel) : side(side), bytesPerPixel(bytesPerPixel) {}

  std::optional<Vec2i> Reserve(Vec2i size);  // bottom left corner; none when it is full
  void Write(Vec2i corner, Vec2i size, const std::uint8_t* pixels);
  unsigned Texture();  // makes it when it is first asked for
  void Forget();       // the device is gone, and the texture with it
  Vec2 ToUv(Vec2i point) const { return Vec2(point) / static_cast<float>(side); }

 private:
  const int side, bytesPerPixel;
  unsigned texture = 0;
  Vec2i next{1};
  int rowHeight = 0;
};

}  // namespace Vesko
