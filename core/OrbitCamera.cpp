/*
 * Readies an orbit camera at binding: its defaults become the only settings, and no transition is
 * pending.
 */
#include "core/OrbitCamera.h"

namespace Vesko {

VES_COMPONENTS(OrbitCameraComp)

void OrbitCameraComp::Bind(OrbitCameraComp& orbit, GameObjectEntity&) {
  orbit.settingsStack = {orbit.defaultSettings};
  orbit.cameraTransition.transitionTimer = Timer(1);
  orbit.cameraTransition.transitionTimer.ForceComplete();
}

}  // namespace Vesko
