#pragma once
#include <string>
#include <vector>

#include "engine/graphics/Batch2D.h"
#include "engine/ui/Graphic.h"

namespace Vesko {

// Words, in several lines if they need it. `<coin>` puts the sprite of that name into the line, and what stands in
// `<color=#A31225>...</color>` has its own colour. On felt they are outlined in its ink, if they are white.
class Text : public BehaviourOf<Text, Graphic> {
 public:
  Text() { touchTarget = false; }

  std::string text;
  float size = 46;  // of the letters, in canvas units; lines are a quarter higher
  Alignment alignment = Alignment::MiddleCenter;
  bool wrap = false;    // breaks lines at the rectangle's width
  bool bestFit = true;  // shrinks to fit the rectangle, down to `minSize`
  float minSize = 20;
  float outline = 0.1f;            // to each side, as a part of the size; 0: none
  Color outlineColor{0, 0, 0, 0};  // instead of the ink
  float weight = 1;                // small texts are easier to read with half of it

  // The letters as they are drawn, in local space. They may be rewritten after layout (bent, waved) and stay so until
  // something makes the text lay itself out anew.
  std::vector<Batch2D::Letter>& Letters();
  void RebuildLetters();

  void Draw(Batch2D&, Color ink) override;
  LayoutSize SizeAlong(int axis) const override;

 private:
  struct Icon {
    const Sprite* sprite;
    Vec2 min, max;
  };
  struct Basis {
    float size = 0, minSize = 0;
    Vec2 area{0}, pivot{0};
    Alignment alignment{};
    bool wrap = false, bestFit = false;
    bool operator==(const Basis&) const = default;
  };
  void update() const;

  mutable Basis basis;  // what the letters were laid out for
  mutable std::string basisText;
  mutable std::vector<Batch2D::Letter> letters;
  mutable std::vector<Icon> icons;
  mutable float usedSize = 0;  // after shrinking
  mutable Vec2 preferred{0};   // the width without breaks, the height with them
};
VES_FIELDS_FROM(Text, Graphic, text, size, alignment, wrap, bestFit, minSize, outline, outlineColor, weight)

}  // namespace Vesko
