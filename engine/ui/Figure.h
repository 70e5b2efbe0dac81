#pragma once
#include "engine/graphics/RenderTarget.h"
#include "engine/ui/Graphic.h"

namespace Vesko {

// Shows the meshes below it, where they lie in the canvas and nowhere outside its rectangle: a snake on a popup. They
// are as large as canvas units, so scale them.
class Figure : public BehaviourOf<Figure, Graphic> {
 public:
  Figure() { touchTarget = false; }

  float fieldOfView = 20;  // degrees, from the rectangle's bottom to its top

  void Draw(Batch2D&, Color ink) override;

 private:
  RenderTarget target;
};
VES_FIELDS_FROM(Figure, Graphic, fieldOfView)

}  // namespace Vesko
