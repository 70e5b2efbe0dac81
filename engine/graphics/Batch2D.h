#pragma once
#include <array>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Sprite.h"

namespace Vesko {

// A rounded rectangle: buttons, panels, pills and seams are made of some of them, one over the other.
struct RoundedRect {
  Vec2 min{0}, max{0};
  float radius = 0;
  Color top, bottom;     // a gradient
  float stroke = 0;      // width of a line along the edge, inwards; 0 fills it
  float softness = 0;    // blurs the edge, for shadows
  float dashOn = 0, dashOff = 0;  // a seam instead of a line
};

// Everything flat: the user interface, labels on the board, development tools. Calls are collected into few draw calls
// and appear in their order. Without a graphics device it takes everything and draws nothing.
class Batch2D {
 public:
  // `toClip` takes the points given below to the screen; `Flush` draws what was collected.
  void Begin(const Mat4& toClip);
  void Flush();

  void SetTransform(const Mat4& placement);  // for what follows: from its own space to that of `Begin`
  void SetAlpha(float);                      // multiplies the alpha of what follows
  void PushClip(Vec2 screenMin, Vec2 screenMax);  // pixels from the bottom left; inside the clip that is there
  void PopClip();

  void Draw(const RoundedRect&);
  // `fill` cuts it from the right (x) or the top (y). A border stays unstretched, `borderScale` units a drawn one.
  void Draw(const Sprite&, Vec2 min, Vec2 max, Color = {}, Vec2 fill = Vec2(1), float borderScale = 1);
  // Weight thickens letters by that part of their size to each side, an outline is given in the same way.
  struct Letters {
    Color color, outline{0, 0, 0, 0};
    float outlineWidth = 0, weight = 0;
  };
  // Corners from the bottom left clockwise, as UI texts keep them.
  struct Letter {
    std::array<Vec3, 4> corners;
    Vec2 uvMin, uvMax;
    Color color;
  };
  void Draw(std::span<const Letter>, const Letters&);
  // Any mesh of plain triangles; `texture` 0 leaves them untextured.
  struct Vertex {
    Vec3 position;
    Vec2 uv;
    Color color;
  };
  void Draw(std::span<const Vertex>, std::span<const std::uint32_t> triangles, unsigned texture = 0);

 private:
  struct Corner {
    Vec3 position;
    Vec2 uv;               // of the picture; in a rounded rectangle the place from its centre
    std::uint32_t color;
    float kind;            // what the shader makes of the rest
    std::array<float, 7> shape;  // half size, radius, stroke, softness, dash on and off; or a letter's threshold
  };
  struct Call {
    std::size_t end;  // of its corners' indices
    unsigned texture;
    Vec2i clipMin, clipMax;
  };
  void quad(const std::array<Corner, 4>&, unsigned texture);

  Mat4 toClip{1}, placement{1};
  float alpha = 1;
  std::vector<std::array<Vec2i, 2>> clips;
  std::vector<Corner> corners;
  std::vector<std::uint32_t> indices;
  std::vector<Call> calls;
};

// Width of one line and where each letter goes: the place of `Batch2D::Letter` before any layout.
float MeasureText(std::string_view line, float size);

}  // namespace Vesko
