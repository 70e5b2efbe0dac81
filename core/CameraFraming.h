#pragma once
#include <span>

#include "engine/graphics/Camera.h"

namespace Vesko::CameraUtils {

struct Framing {
  bool needZoom = false;  // all is in view with room to spare; the movement then goes forward
  Vec3 movement{0};       // along the view, until the outermost point touches the edge
};
Framing GetMinimumMovementToSeeTargets(const Camera&, std::span<const Vec3> controlPoints);
Framing GetMinimumMovementToSeeTargets(const Camera&, Vec3 boxCenter, Vec3 boxSize);

}  // namespace Vesko::CameraUtils
