#pragma once
#include <string>

#include "engine/ui/Graphic.h"

namespace Vesko {

enum class FillFrom { Left, Right, Bottom, Top };
VES_ENUM(FillFrom, Left, Right, Bottom, Top)

// A picture: an icon, a photo, or a plain colour when it has no sprite.
class Image : public BehaviourOf<Image, Graphic> {
 public:
  std::string sprite;      // by name; those under assets/icons are drawn sharp at any size
  bool keepAspect = true;  // fits the whole picture into the rectangle instead of stretching it
  float border = 0;        // above 0 a nine-slice: this much of each edge, in canvas units, keeps its shape
  float fillAmount = 1;    // this part of it is shown, 0..1
  FillFrom fillFrom = FillFrom::Left;
  Color shade{0, 0, 0, 0};  // a copy in this colour a little lower: white icons need it to stand out

  void Draw(UiPainter&) override;
};
VES_BEHAVIOUR_FROM(Image, Graphic, sprite, keepAspect, border, fillAmount, fillFrom, shade)

// A piece of felt: buttons, panels, cards, pills. Its looks are found by name in assets/ui/felt.json.
class Panel : public BehaviourOf<Panel, Graphic> {
 public:
  std::string style = "panel";
  float pressed = 0;  // 1: the face has sunk onto its lip, with everything on it

  void Draw(UiPainter&) override;
  float SinkDepth() const override;
};
VES_BEHAVIOUR_FROM(Panel, Graphic, style)

}  // namespace Vesko
