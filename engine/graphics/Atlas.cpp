/*
 * Hands out room in one square texture from left to right in rows that stack upwards, and uploads
 * pixels into it. Room is not given back singly; Forget starts over.
 */
#include "engine/graphics/Atlas.h"

#include <algorithm>

#include "engine/graphics/Gl.h"

namespace Vesko {

std::optional<Vec2i> Atlas::Reserve(Vec2i size) {
  // With side 256, a width of 60 at x 200 reaches 260, so a new row begins. If the old one began
  // at y 1 and was 20 high, the new one begins at 22.
  if (next.x + size.x >= side) {
    next = {1, next.y + rowHeight + 1};
    rowHeight = 0;
  }
  if (next.x + size.x >= side || next.y + size.y >= side) return std::nullopt;
  const Vec2i corner = next;
  next.x += size.x + 1;  // a free pixel between neighbours keeps them from bleeding into each other
  rowHeight = std::max(rowHeight, size.y);
  return corner;
}

unsigned Atlas::Texture() {
  if (texture) return texture;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  const bool isColored = bytesPerPixel == 4;
  // Zeros, because the gaps between pictures are not written by Reserve's callers as part of their
  // area.
  const std::vector<std::uint8_t> empty(static_cast<std::size_t>(side) * side * bytesPerPixel);
  glTexImage2D(GL_TEXTURE_2D, 0, isColored ? GL_RGBA8 : GL_R8, side, side, 0, isColored ? GL_RGBA : GL_RED,
               GL_UNSIGNED_BYTE, empty.data());
  SmoothTexture();
  return texture;
}

void Atlas::Write(Vec2i corner, Vec2i size, const std::uint8_t* pixels) {
  glBindTexture(GL_TEXTURE_2D, Texture());
  // Rows follow each other without padding. By default GL would expect a row of 5 single bytes to
  // take up 8.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, corner.x, corner.y, size.x, size.y, bytesPerPixel == 4 ? GL_RGBA : GL_RED,
                  GL_UNSIGNED_BYTE, pixels);
}

void Atlas::Forget() {
  if (texture) glDeleteTextures(1, &texture);
  texture = 0;
  next = Vec2i(1);
  rowHeight = 0;
}

}  // namespace Vesko
