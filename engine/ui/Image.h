#pragma once
#include <string>

#include "engine/ui/Graphic.h"

namespace Vesko {

// A picture, or a plain colour when it has no sprite. It keeps its proportions, unless it is made to be stretched.
class Image : public BehaviourOf<Image, Graphic> {
 public:
  std::string sprite;         // of assets/sprites
  float fillAmount = 1;       // this part of it is shown, 0..1, from the left
  bool fillsUpwards = false;  // or from the bottom
  bool raised = false;        // a copy in ink lies below it: white icons need that

  void Draw(Batch2D&, Color ink) override;

 private:
  bool hasComplained = false;
};
VES_FIELDS_FROM(Image, Graphic, sprite, fillAmount, fillsUpwards, raised)

// A piece of felt: buttons, panels, cards, pills. Its lip hangs below the rectangle, so that things on it are centred
// on its face.
class Panel : public BehaviourOf<Panel, Graphic> {
 public:
  std::string style = "panel";  // a name that FindFelt knows
  float pressed = 0;            // 1: the face has sunk onto its lip, with everything on it

  void Draw(Batch2D&, Color ink) override;
  void Carry(DrawnGraphic& onIt) const override;
};
VES_FIELDS_FROM(Panel, Graphic, style)

}  // namespace Vesko
