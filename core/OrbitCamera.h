#pragma once
#include "core/Timer.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Curve.h"

namespace Vesko {

struct OrbitCamPosRot {
  float radius = 0;
  Vec2 rotation{0};
  Vec3 pivotLocalPos{0};
};
VES_FIELDS(OrbitCamPosRot, radius, rotation, pivotLocalPos)

struct OrbitCameraSettings {
  OrbitCamPosRot orbitCamPosRot;
  bool rotateWithTarget = false;
  Ref<GameObject> targetTransform;
  bool smoothMovement = false;
  float movementTime = 0;
  Vec3 movementVelocity{0};
  bool smoothRotate = false;
  float rotationTime = 0;
  Vec4 rotationVelocity{0};
};
VES_FIELDS(OrbitCameraSettings, orbitCamPosRot, rotateWithTarget, targetTransform, smoothMovement, movementTime,
           smoothRotate, rotationTime)

struct CameraTransition {
  Timer transitionTimer;
  EasingFunction positionEasing = nullptr, rotationEasing = nullptr;
  Vec3 transitionStartPos{0};
  Quat transitionStartRot = kNoRotation;
};

// A camera that circles a target. The settings on top of the stack hold. No scene of this game has one yet.
struct OrbitCameraComp {
  OrbitCameraSettings defaultSettings;
  std::vector<OrbitCameraSettings> settingsStack;
  CameraTransition cameraTransition;

  static void Bind(OrbitCameraComp&, GameObjectEntity&);
};
VES_FIELDS(OrbitCameraComp, defaultSettings)

}  // namespace Vesko
