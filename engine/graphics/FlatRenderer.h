#pragma once
#include "engine/ActiveList.h"
#include "engine/Behaviour.h"
#include "engine/Math.h"

namespace Vesko {

class Batch2D;
class Camera;

// Something flat that is drawn in the scene, where solid things may hide it.
class FlatRenderer : public BehaviourOf<FlatRenderer> {
 public:
  Color color;
  int order = 0;  // among what one can see through: low ones first, equal ones from far to near

  virtual void Draw(Batch2D&, const Camera&) const = 0;

  static ActiveList<FlatRenderer>& Active();
  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(FlatRenderer, color, order)

}  // namespace Vesko
