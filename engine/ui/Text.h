#pragma once
#include <string>
#include <vector>

#include "engine/ui/Graphic.h"

namespace Vesko {

// Words, in several lines if they need it. `<coin>` puts the icon of that name into the line.
class Text : public BehaviourOf<Text, Graphic> {
 public:
  Text() { touchTarget = false; }

  std::string text;
  float size = 40;  // height of a line's letters, in canvas units
  Alignment alignment = Alignment::MiddleCenter;
  bool wrap = true;      // breaks lines at the rectangle's width
  bool bestFit = false;  // shrinks to fit the rectangle, down to `minSize`
  float minSize = 18;
  Color outline{0, 0, 0, 0};
  float outlineWidth = 0.1f;  // to each side, as a part of the size
  bool bold = true;           // the full weight of titles and buttons; small texts take half of it

  // The letters as they are drawn, in local space: four corners each, from the bottom left clockwise. They may be
  // rewritten after layout (bent, waved) and stay so until the text changes or `RebuildMesh` is called.
  struct Glyph {
    Vec3 corners[4];
    Vec2 uvMin, uvMax;
    Color color;
  };
  std::vector<Glyph>& Mesh();
  void RebuildMesh();

  void Draw(UiPainter&) override;
  LayoutSize SizeAlong(int axis) const override;
};
VES_BEHAVIOUR_FROM(Text, Graphic, text, size, alignment, wrap, bestFit, minSize, outline, outlineWidth, bold)

}  // namespace Vesko
