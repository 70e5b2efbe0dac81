#pragma once
#include <span>

#include "engine/graphics/Camera.h"

namespace Vesko {

// Beside a camera that looks at things among a user interface: they keep their size in canvas units, as if both were
// one picture. Screens of other proportions show more around them.
class CanvasView : public BehaviourOf<CanvasView> {
 public:
  float fieldOfView = 22;  // on a screen of the size that canvases are authored for

  void Awake() override { Fit(); }
  void LateUpdate() override { Fit(); }
  void Fit();
};
VES_FIELDS(CanvasView, fieldOfView)

}  // namespace Vesko

namespace Vesko::CameraUtils {

struct Framing {
  bool needZoom = false;  // all is in view with room to spare; the movement then goes forward
  Vec3 movement{0};       // along the view, until the outermost point touches the edge
};
Framing GetMinimumMovementToSeeTargets(const Camera&, std::span<const Vec3> controlPoints);
Framing GetMinimumMovementToSeeTargets(const Camera&, Vec3 boxCenter, Vec3 boxSize);

}  // namespace Vesko::CameraUtils
