#pragma once
#include "engine/Behaviour.h"
#include "engine/Math.h"

namespace Vesko {

class GlProgram;

// What is seen where the scene holds nothing: a gradient from top to bottom, knitted.
class Backdrop : public BehaviourOf<Backdrop> {
 public:
  Color top{0.706f, 0.769f, 0.984f, 1}, middle{0.498f, 0.565f, 0.878f, 1}, bottom{0.384f, 0.447f, 0.776f, 1};
  float middleAt = 0.55f;  // of the height, from the top
  float knit = 0.05f;      // how clearly its stitches show

  void OnEnable() override;
  void OnDisable() override;

  static const Backdrop* Active();  // the one that came last; nullptr when there is none
  void Draw(const GlProgram&) const;
};
VES_FIELDS(Backdrop, top, middle, bottom, middleAt, knit)

}  // namespace Vesko
