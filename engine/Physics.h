#pragma once
#include <memory>
#include <span>

#include "engine/Behaviour.h"
#include "engine/Math.h"

// Bodies that fall, roll and hang together. Simulated in fixed steps, on one thread and in the order in which things
// were made, so that a recorded session repeats. Nothing here costs anything while a scene has no bodies.
namespace Vesko {

struct Bounds {
  Vec3 min{0}, max{0};
  Vec3 Center() const { return (min + max) * 0.5f; }
  Vec3 Size() const { return max - min; }
};

// A shape that bodies bump into and that queries find. Without a RigidBody on its object it goes where its transform
// goes and is moved by nothing.
class Collider : public BehaviourOf<Collider> {
 public:
  bool trigger = false;  // found by queries, but lets everything through
  Vec3 center{0};

  Bounds WorldBounds() const;

  void OnEnable() override;
  void OnDisable() override;

 protected:
  Collider() = default;

 private:
  friend struct PhysicsWorld;
  virtual Vec3 halfExtents() const = 0;
};
VES_FIELDS(Collider, trigger, center)

class SphereCollider : public BehaviourOf<SphereCollider, Collider> {
 public:
  float radius = 0.5f;

 private:
  Vec3 halfExtents() const override { return Vec3(radius); }
};
VES_BEHAVIOUR_FROM(SphereCollider, Collider, radius)

class BoxCollider : public BehaviourOf<BoxCollider, Collider> {
 public:
  Vec3 size{1};

 private:
  Vec3 halfExtents() const override { return size * 0.5f; }
};
VES_BEHAVIOUR_FROM(BoxCollider, Collider, size)

class CapsuleCollider : public BehaviourOf<CapsuleCollider, Collider> {
 public:
  float radius = 0.5f, height = 2;  // the height counts both caps
  int axis = 1;                     // 0 x, 1 y, 2 z

 private:
  Vec3 halfExtents() const override;
};
VES_BEHAVIOUR_FROM(CapsuleCollider, Collider, radius, height, axis)

enum class ForceMode : std::uint8_t {
  Force,           // over one step, divided by the mass
  Acceleration,    // over one step
  Impulse,         // at once, divided by the mass
  VelocityChange,  // at once
};

// Moves its object by the laws of physics, with the shape of the collider beside it. Without one it only falls.
class RigidBody : public BehaviourOf<RigidBody> {
 public:
  float mass = 1;
  float drag = 0, angularDrag = 0.05f;  // share of the speed lost in a second
  bool useGravity = true;
  bool continuous = false;  // for fast ones: never flies through a thin wall
  bool kinematic = false;   // only its transform moves it

  Vec3 Velocity() const;
  void SetVelocity(Vec3);
  Vec3 AngularVelocity() const;  // degrees a second
  void SetAngularVelocity(Vec3);
  void AddForce(Vec3, ForceMode = ForceMode::Force);

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PhysicsWorld;
  int bodyIndex = -1;
};
VES_BEHAVIOUR(RigidBody, mass, drag, angularDrag, useGravity, continuous, kinematic)

// Ties this body to another at the place they have when it wakes. They may turn against each other within the limits,
// beyond which a spring pulls them back.
class LimitedJoint : public BehaviourOf<LimitedJoint> {
 public:
  Ref<RigidBody> connectedBody;
  float lowAngleX = 0, highAngleX = 0, angleY = 0, angleZ = 0;  // degrees; 0 to 0 is locked
  float spring = 0, damper = 0;                                 // 0: the limits are hard

  void OnEnable() override;
  void OnDisable() override;
};
VES_BEHAVIOUR(LimitedJoint, connectedBody, lowAngleX, highAngleX, angleY, angleZ, spring, damper)

struct RayHit {
  Collider* collider = nullptr;
  Vec3 point{0};
  float distance = 0;
};

namespace Physics {

// Both fill the buffer and return how many they found, never more than it holds; rays give the nearest first.
int Raycast(Vec3 from, Vec3 direction, float distance, std::span<RayHit> hits);
int OverlapBox(Vec3 center, Vec3 halfExtents, Quat rotation, std::span<Collider*> found);

void SetGravity(Vec3);

}  // namespace Physics
}  // namespace Vesko
