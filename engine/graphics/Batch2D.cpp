/*
 * Collects flat shapes, pictures and letters as corners and indices in shared lists, then draws
 * them together. Begin resets the state and has to come first; the Draw methods place their points
 * at once with the current transform and alpha, and addCall notes which texture and clip the new
 * indices need. Flush uploads the lists once and goes through the calls in order, so later shapes
 * cover earlier ones.
 */
#include "engine/graphics/Batch2D.h"

#include <algorithm>
#include <cstddef>
#include <memory>

#include "engine/Input.h"
#include "engine/graphics/Gl.h"
#include "engine/platform/Platform.h"

namespace Vesko {

namespace {

// The kind travels with each corner, so different kinds can share a program and a draw call.
constexpr float kPlain = 0, kPicture = 1, kLetter = 2, kRoundedRect = 3;  // in flat.frag

struct Device {
  GlProgram program{"flat", "flat"};
  GLint toClip = program["toClip"];
  GLuint vertexArray = 0, buffers[2] = {0, 0};
};
// Made by the first Flush that has something to draw, and again after CloseBatches.
std::unique_ptr<Device> device;

void describeCorner(GLuint location, GLint count, GLenum type, std::size_t stride, std::size_t offset) {
  glEnableVertexAttribArray(location);
  // Bytes are normalized: a colour part of 255 reaches the shader as 1.
  glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, static_cast<GLsizei>(stride),
                        reinterpret_cast<void*>(offset));
}

}  // namespace

void CloseBatches() {
  if (!device) return;
  glDeleteVertexArrays(1, &device->vertexArray);
  glDeleteBuffers(2, device->buffers);
  device.reset();
  Font::Default().ForgetTexture();
  ForgetSpritePictures();
}

void Batch2D::Begin(const Mat4& newToClip) {
  toClip = newToClip;
  placement = Mat4(1);
  alpha = 1;
  // The whole screen is the outermost clip. It has to stay, as addCall and PushClip read the last
  // one, so each PopClip needs its PushClip.
  clips.assign(1, {Vec2i(0), Screen::Size()});
  corners.clear();
  indices.clear();
  calls.clear();
}

void Batch2D::PushClip(Vec2 screenMin, Vec2 screenMax) {
  const Clip& outer = clips.back();
  const Vec2i min = glm::max(Vec2i(glm::round(screenMin)), outer.min);
  // The upper corner never falls below the lower one. Within an outer clip from 0 to 100, a clip
  // from 120 to 150 becomes 120 to 120, which is empty and which Flush skips. `outer` is read
  // before push_back can move the list.
  clips.push_back({min, glm::max(min, glm::min(Vec2i(glm::round(screenMax)), outer.max))});
}

void Batch2D::PopClip() {
  clips.pop_back();
}

std::array<std::uint8_t, 4> Batch2D::pack(Color color) const {
  // Clamped first, as a part outside 0 to 1 would not fit a byte; adding a half rounds, so 0.5
  // becomes 128.
  const auto byte = [](float part) { return static_cast<std::uint8_t>(Clamp01(part) * 255 + 0.5f); };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a * alpha)};
}

// Call this after the indices are added, since the call ends at their current count. Only the last
// call can be extended, which keeps the order. A plain shape, then texture 7, then letters make
// one call with texture 7; texture 9 after them starts another.
void Batch2D::addCall(unsigned texture) {
  const Clip& clip = clips.back();
  // Letters and plain shapes need no picture, so they join any call.
  if (!calls.empty() && calls.back().clip == clip &&
      (texture == 0 || calls.back().texture == 0 || calls.back().texture == texture)) {
    calls.back().end = indices.size();
    if (texture) calls.back().texture = texture;
  } else {
    calls.push_back({indices.size(), texture, clip});
  }
}

void Batch2D::addQuad(const std::array<Corner, 4>& quad, unsigned texture) {
  // Taken before the corners are added, as the indices count from here.
  const auto first = static_cast<std::uint32_t>(corners.size());
  corners.insert(corners.end(), quad.begin(), quad.end());
  for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
  addCall(texture);
}

void Batch2D::Draw(const RoundedRect& rect) {
  const Vec2 center = (rect.min + rect.max) * 0.5f, halfSize = glm::max((rect.max - rect.min) * 0.5f, Vec2(0));
  // Two pixels more than the blur needs: at 4 pixels per unit that is half a unit on each side.
  const Vec2 reach = halfSize + rect.softness + 2 / std::max(pixelsPerUnit(), 0.01f);  // room for the smooth edge
  const auto corner = [&](float side, float y, Color color) {
    const Vec2 at(side * reach.x, y);
    return Corner{place(Vec3(center + at, 0)),
                  at,
                  pack(color),
                  kRoundedRect,
                  {halfSize.x, halfSize.y, rect.radius, rect.stroke, rect.softness, rect.dashOn, rect.dashOff}};
  };
  const auto band = [&](float from, float to, Color bottom, Color top) {
    addQuad({corner(-1, from, bottom), corner(-1, to, top), corner(1, to, top), corner(1, from, bottom)}, 0);
  };
  // The bands meet without a seam because both measure from the same centre and carry the same
  // shape.
  if (rect.gradientEnd >= 1) return band(-reach.y, reach.y, rect.bottom, rect.top);
  // With a half height of 50 and a gradientEnd of 0.25, the gradient ends at 25, a quarter of the
  // height below the top. The rest is plain `bottom`.
  const float end = halfSize.y * (1 - 2 * rect.gradientEnd);
  band(end, reach.y, rect.bottom, rect.top);
  band(-reach.y, end, rect.bottom, rect.bottom);
}

// Measures how far one unit upwards goes on the screen, at the origin of the placement. Clip space
// is 2 high, hence the half: if a unit is 0.02 there and the screen 1000 pixels high, the result
// is 10. The lower limit for w avoids a division by zero.
float Batch2D::pixelsPerUnit() const {
  const Mat4 whole = toClip * placement;
  const float w = std::max(std::abs(whole[3][3]), 1e-4f);
  return glm::length(Vec2(whole[1])) / w * 0.5f * static_cast<float>(Screen::Size().y);
}

void Batch2D::addPicture(const SpritePicture& picture, Vec2 min, Vec2 max, Vec2 partMin, Vec2 partMax, Color color) {
  // Drops pieces without area, such as those of a border side that is 0 or of an empty fill.
  if (min.x >= max.x || min.y >= max.y) return;
  const Vec2 uvMin = glm::mix(picture.uvMin, picture.uvMax, partMin),
             uvMax = glm::mix(picture.uvMin, picture.uvMax, partMax);
  const auto packed = pack(color);
  addQuad({{{place({min, 0}), uvMin, packed, kPicture},
            {place({min.x, max.y, 0}), {uvMin.x, uvMax.y}, packed, kPicture},
            {place({max, 0}), uvMax, packed, kPicture},
            {place({max.x, min.y, 0}), {uvMax.x, uvMin.y}, packed, kPicture}}},
          picture.texture);
}

void Batch2D::Draw(const Sprite& sprite, Vec2 min, Vec2 max, Color color, Vec2 fill, float borderScale) {
  if (!Platform::HasGraphics()) return;
  const bool isStretched = sprite.border != Vec4(0);
  // A sprite with a border is painted for its own height times borderScale, not for the stretched
  // one, since its corners are shown at that size.
  const float height = isStretched ? sprite.size.y * borderScale : max.y - min.y;
  const SpritePicture picture = PaintSprite(sprite, height * pixelsPerUnit());
  if (picture.texture == 0) return;
  // The rectangle and the part of the picture are cut alike, so a fill of 0.5 in x shows the left
  // half instead of squeezing the whole.
  if (!isStretched) return addPicture(picture, min, glm::mix(min, max, fill), Vec2(0), fill, color);

  // The border holds left, bottom, right and top. On a sprite 40 wide, a left border of 10 is a
  // quarter of the picture, and with a borderScale of 2 it covers 20 units.
  const Vec4 border = sprite.border * borderScale, part = sprite.border / Vec4(sprite.size, sprite.size);
  const float xs[] = {min.x, min.x + border.x, max.x - border.z, max.x},
              ys[] = {min.y, min.y + border.y, max.y - border.w, max.y};
  const float us[] = {0, part.x, 1 - part.z, 1}, vs[] = {0, part.y, 1 - part.w, 1};
  // Nine pieces: the corners keep their size, the edges stretch one way and the middle both ways.
  for (int x = 0; x < 3; ++x)
    for (int y = 0; y < 3; ++y)
      addPicture(picture, {xs[x], ys[y]}, {xs[x + 1], ys[y + 1]}, {us[x], vs[y]}, {us[x + 1], vs[y + 1]}, color);
}

void Batch2D::Draw(std::span<const Letter> letters, float growth, const Color* instead) {
  for (const Letter& letter : letters) {
    const auto color = pack(instead ? *instead : letter.color);
    const Vec2 uvs[] = {letter.uvMin, {letter.uvMin.x, letter.uvMax.y}, letter.uvMax, {letter.uvMax.x, letter.uvMin.y}};
    std::array<Corner, 4> quad;
    // The growth takes the first of the shape numbers; the others become 0.
    for (std::size_t i = 0; i < 4; ++i) quad[i] = {place(letter.corners[i]), uvs[i], color, kLetter, {growth}};
    addQuad(quad, 0);
  }
}

void Batch2D::DrawText(std::string_view line, Vec2 at, float size, Color color, float growth) {
  Font& font = Font::Default();
  char32_t before = 0;
  for (std::size_t next = 0; next < line.size();) {
    // NextLetter moves `next` on, which is what ends the loop.
    const char32_t code = NextLetter(line, next);
    const Font::Glyph& glyph = font.Get(code);
    // The first letter has none before it, so it gets no kerning.
    if (before) at.x += font.Kerning(before, code) * size;
    const Vec2 min = at + glyph.min * size, max = at + glyph.max * size;
    const Letter letter{{{{min, 0}, {min.x, max.y, 0}, {max, 0}, {max.x, min.y, 0}}}, glyph.uvMin, glyph.uvMax, color};
    // A glyph without extent needs no quad, but still moves the pen by its advance.
    if (min != max) Draw({&letter, 1}, growth);
    at.x += glyph.advance * size;
    before = code;
  }
}

void Batch2D::Draw(std::span<const Vertex> vertices, std::span<const std::uint32_t> triangles, unsigned texture) {
  const auto first = static_cast<std::uint32_t>(corners.size());
  for (const Vertex& vertex : vertices)
    corners.push_back({place(vertex.position), vertex.uv, pack(vertex.color), texture ? kPicture : kPlain});
  // The given indices count from the caller's first vertex, so they are shifted behind the corners
  // already collected.
  for (const std::uint32_t index : triangles) indices.push_back(first + index);
  addCall(texture);
}

bool Batch2D::Flush() {
  // Without graphics the lists stay filled until the next Begin clears them.
  if (!Platform::HasGraphics() || indices.empty()) return false;
  if (!device) {
    device = std::make_unique<Device>();
    glGenVertexArrays(1, &device->vertexArray);
    glGenBuffers(2, device->buffers);
    glBindVertexArray(device->vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, device->buffers[0]);
    // The vertex array remembers this buffer and the layout below, so later flushes need only bind
    // the array. The binding of the corner buffer is not part of it and is renewed each time.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, device->buffers[1]);
    describeCorner(0, 3, GL_FLOAT, sizeof(Corner), offsetof(Corner, position));
    describeCorner(1, 2, GL_FLOAT, sizeof(Corner), offsetof(Corner, uv));
    describeCorner(2, 4, GL_UNSIGNED_BYTE, sizeof(Corner), offsetof(Corner, color));
    describeCorner(3, 1, GL_FLOAT, sizeof(Corner), offsetof(Corner, kind));
    describeCorner(4, 4, GL_FLOAT, sizeof(Corner), offsetof(Corner, shape));
    // An attribute holds at most four floats, so the seven of the shape are split into four and
    // three.
    describeCorner(5, 3, GL_FLOAT, sizeof(Corner), offsetof(Corner, shape) + 4 * sizeof(float));
    device->program.Use();
    // The program keeps these texture units, so setting them once is enough.
    glUniform1i(device->program["picture"], 0);
    glUniform1i(device->program["letters"], 1);
  }
  const unsigned letters = Font::Default().Texture();
  device->program.Use();
  glUniformMatrix4fv(device->toClip, 1, GL_FALSE, &toClip[0][0]);
  glBindVertexArray(device->vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, device->buffers[0]);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)), corners.data(),
               GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(std::uint32_t)), indices.data(),
               GL_STREAM_DRAW);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  glEnable(GL_BLEND);
  // Expects colours already multiplied by their alpha; with GL_SRC_ALPHA they would be darkened
  // twice.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glEnable(GL_SCISSOR_TEST);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, letters);
  // Back to unit 0, so that the loop changes the picture while the letters stay bound to unit 1.
  glActiveTexture(GL_TEXTURE0);

  std::size_t begin = 0;
  for (const Call& call : calls) {
    const Vec2i size = call.clip.max - call.clip.min;
    if (size.x > 0 && size.y > 0) {
      glScissor(call.clip.min.x, call.clip.min.y, size.x, size.y);
      glBindTexture(GL_TEXTURE_2D, call.texture);
      // The start is given in bytes: a call from index 6 to 18 draws 12 indices from byte 24 on.
      glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(call.end - begin), GL_UNSIGNED_INT,
                     reinterpret_cast<void*>(begin * sizeof(std::uint32_t)));
    }
    // Moves on for skipped calls too, or the next call would draw their indices as well.
    begin = call.end;
  }
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  // Unbound so that an index buffer bound elsewhere doesn't replace the one remembered here.
  glBindVertexArray(0);
  CheckGl("Batch2D");
  // Clips, transform and alpha stay as they are, so more can be collected without another Begin.
  corners.clear();
  indices.clear();
  calls.clear();
  return true;
}

}  // namespace Vesko
