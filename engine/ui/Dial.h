#pragma once
#include "engine/ui/Image.h"

namespace Vesko {

// A ring that fills clockwise from the top, up to `fillAmount`.
class Dial : public BehaviourOf<Dial, Image> {
 public:
  float width = 20;

  void Draw(Batch2D&, Color ink) override;
};
VES_FIELDS_FROM(Dial, Image, width)

}  // namespace Vesko
