#pragma once
#include "engine/ui/Text.h"

namespace Vesko::UI {

// Bends the text beside it: round an upright cylinder, and into a smile. No text of this game is bent yet.
class TextBender : public BehaviourOf<TextBender> {
 public:
  float horizontalRadius = 0.5f;  // of the cylinder
  bool useHorizontalBend = true;
  float smileStrength = 0.05f;
  bool invertSmile = false;
  Ref<GameObject> upReference;  // the text's upwards is that of this object
  Ref<Text> text;

  void LateUpdate() override;

 private:
  Vec3 bent(Vec3 point) const;
};
VES_FIELDS(TextBender, horizontalRadius, useHorizontalBend, smileStrength, invertSmile, upReference, text)

}  // namespace Vesko::UI
