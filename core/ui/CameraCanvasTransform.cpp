#include "engine/GameObject.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

namespace Vesko::UI {

// Holds a thing of the scene on the plane of a camera's canvas, wherever the camera goes. It must not lie below that
// canvas.
class CameraCanvasTransform : public BehaviourOf<CameraCanvasTransform> {
 public:
  Ref<Canvas> parentCanvas;
  Vec3 localPos{0}, localRotation{0};  // from the middle of the view; degrees

  void Update() override {
    if (!parentCanvas || !parentCanvas->camera) return;
    const Transform& eye = parentCanvas->camera->transform();
    const Vec3 place = localPos + kForward * parentCanvas->planeDistance;
    transform().SetPose(eye.Position() + eye.Rotation() * place, eye.Rotation() * FromEuler(localRotation));
  }
};
VES_FIELDS(CameraCanvasTransform, parentCanvas, localPos, localRotation)
VES_BEHAVIOURS(CameraCanvasTransform)

}  // namespace Vesko::UI
