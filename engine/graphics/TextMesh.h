#pragma once
#include <string>

#include "engine/graphics/FlatRenderer.h"

namespace Vesko {

// A short label in the scene, such as the number on a block. Its middle is the object's place.
class TextMesh : public BehaviourOf<TextMesh, FlatRenderer> {
 public:
  std::string text;
  float size = 0.8f;     // digits are 0.7 of it high
  float outline = 0.1f;  // to each side, as a part of the size
  Color outlineColor{0.23f, 0.18f, 0.36f, 1};
  bool facesCamera = true;  // false: it lies on the object's x and y axes
  float lift = 0;           // drawn that much nearer to the camera, out of the thing that it labels

  void Draw(Batch2D&, const Camera&) const override;
};
VES_FIELDS_FROM(TextMesh, FlatRenderer, text, size, outline, outlineColor, facesCamera, lift)

}  // namespace Vesko
