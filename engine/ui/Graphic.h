#pragma once
#include <string>

#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

class UiPainter;

// Something that is drawn in its rectangle. All its fields may be changed at any time: the next frame shows them.
class Graphic : public BehaviourOf<Graphic>, public LayoutSource {
 public:
  Color color;              // multiplies what is drawn
  bool touchTarget = true;  // stops touches, also for what lies below; they go to the nearest ancestor that takes them

  virtual void Draw(UiPainter&) = 0;
  virtual bool CatchesPoint(Vec2 local) const;  // of its rectangle, for a touch target

  RectTransform& Rect() const;
  void OnAdded() override;
};
VES_BEHAVIOUR(Graphic, color, touchTarget)

enum class FillFrom { Left, Right, Bottom, Top };
VES_ENUM(FillFrom, Left, Right, Bottom, Top)

// A picture: an icon, a photo, or a plain colour when it has no sprite.
class Image : public BehaviourOf<Image, Graphic> {
 public:
  std::string sprite;      // by name, under assets/sprites or assets/icons
  bool keepAspect = true;  // fits the picture into the rectangle instead of stretching it
  float border = 0;        // above 0 a nine-slice: its outer part, in the sprite's units, keeps its shape
  float fillAmount = 1;    // 0..1 of it is shown
  FillFrom fillFrom = FillFrom::Left;
  Color shade{0, 0, 0, 0};  // a copy in this colour below it: white icons stand out on any felt

  void Draw(UiPainter&) override;
};
VES_BEHAVIOUR_FROM(Image, Graphic, sprite, keepAspect, border, fillAmount, fillFrom, shade)

// A piece of felt: buttons, panels, cards, pills. Its looks stand by name in assets/ui/panels.json.
class Panel : public BehaviourOf<Panel, Graphic> {
 public:
  std::string style = "panel";

  float pressed = 0;  // 1: the face has sunk onto its lip, and everything that lies on it sinks along

  void Draw(UiPainter&) override;
  float SinkDepth() const;  // of the face, in canvas units
};
VES_BEHAVIOUR_FROM(Panel, Graphic, style)

}  // namespace Vesko
