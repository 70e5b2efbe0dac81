#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/Math.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Sprite.h"

namespace Vesko {

// A rounded rectangle: buttons, panels, pills and seams are made of some of them, one over the other.
struct RoundedRect {
  Vec2 min{0}, max{0};
  float radius = 0;
  Color top, bottom;              // a gradient from top to bottom
  float stroke = 0;               // width of a line along the edge, inwards; 0 fills it
  float softness = 0;             // blurs the edge, for shadows
  float dashOn = 0, dashOff = 0;  // with a stroke: a seam instead of a line
  float gradientEnd = 1;          // the part of the height where `bottom` is reached
};

// Everything flat: the user interface, labels on the board, development tools. Calls are collected into few draw calls
// and appear in their order. Without a graphics device it takes everything and draws nothing.
class Batch2D {
 public:
  void Begin(const Mat4& toClip);  // takes the points given below to the screen
  bool Flush();                    // draws what was collected; false when there was nothing

  void SetTransform(const Mat4& newPlacement) { placement = newPlacement; }  // of what follows, in the space of `Begin`
  const Mat4& Transform() const { return placement; }
  void SetAlpha(float newAlpha) { alpha = newAlpha; }  // multiplies that of what follows
  void PushClip(Vec2 screenMin, Vec2 screenMax);       // pixels from the bottom left, within the clip that is there
  void PopClip();

  void Draw(const RoundedRect&);
  // `fill` cuts it from the right (x) and from the top (y). A sprite's border keeps its size, times `borderScale`.
  void Draw(const Sprite&, Vec2 min, Vec2 max, Color = {}, Vec2 fill = Vec2(1), float borderScale = 1);

  struct Letter {
    std::array<Vec3, 4> corners;  // from the bottom left clockwise
    Vec2 uvMin{0}, uvMax{0};
    Color color;
  };
  // `growth` thickens the letters to each side by that part of their size: by their weight, or for an outline below
  // them.
  void Draw(std::span<const Letter>, float growth = 0, const Color* instead = nullptr);
  void DrawText(std::string_view line, Vec2 baseLine, float size, Color, float growth = 0);

  struct Vertex {
    Vec3 position{0};
    Vec2 uv{0};
    Color color;
  };
  // Any triangles; `texture` 0 leaves them plain. Textures hold colours multiplied by their alpha.
  void Draw(std::span<const Vertex>, std::span<const std::uint32_t> triangles, unsigned texture = 0);

 private:
  struct Corner {
    Vec3 position{0};
    Vec2 uv{0};  // in a rounded rectangle: from its centre
    std::array<std::uint8_t, 4> color{};
    float kind = 0;
    std::array<float, 7> shape{};  // as flat.frag reads them
  };
  struct Clip {
    Vec2i min{0}, max{0};
    bool operator==(const Clip&) const = default;
  };
  struct Call {
    std::size_t end;  // of its indices
    unsigned texture;
    Clip clip;
  };
  void addQuad(const std::array<Corner, 4>& fromBottomLeftClockwise, unsigned texture);
  void addCall(unsigned texture);
  void addPicture(const SpritePicture&, Vec2 min, Vec2 max, Vec2 partMin, Vec2 partMax, Color);
  Vec3 place(Vec3 point) const { return Vec3(placement * Vec4(point, 1)); }
  std::array<std::uint8_t, 4> pack(Color) const;
  float pixelsPerUnit() const;

  Mat4 toClip{1}, placement{1};
  float alpha = 1;
  std::vector<Clip> clips;
  std::vector<Corner> corners;
  std::vector<std::uint32_t> indices;
  std::vector<Call> calls;
};

void CloseBatches();  // the device is going

}  // namespace Vesko
