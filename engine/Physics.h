#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/Math.h"
#include "engine/Signal.h"

// Bodies that fall, roll and hang together. Simulated in fixed steps, on one thread and in the order in which things
// came, so that a recorded session repeats. All values may be changed at any time: the next step takes them up.
namespace Vesko {

// The outer form of a collider, in world units.
struct ColliderShape {
  enum Kind { Sphere, Box, Capsule, Mesh } kind = Sphere;
  Vec3 halfSize{0.5f};
  int axis = 1;                                      // along which a capsule stands
  std::shared_ptr<const std::vector<Vec3>> corners;  // of a mesh's triangles, three each
  Vec3 meshScale{1};
  // Nearly: the world scale of what turns trembles in its last digits.
  bool operator==(const ColliderShape&) const;
};

class Collider;

enum class ContactPhase : std::uint8_t { Enter, Stay, Exit };

// Two colliders touch, or have met inside a trigger; told in each physics step while it lasts.
struct Contact {
  Collider& other;
  ContactPhase phase;
  bool trigger;
};

// A shape that bodies bump into and that queries find; one for each object. Without a RigidBody beside it, it goes
// where its transform goes and nothing pushes it.
class Collider : public BehaviourOf<Collider> {
 public:
  bool trigger = false;  // found by queries, but bodies pass through
  Vec3 center{0};
  Signal<const Contact&> contact;  // with a falling body, or as one

  Bounds WorldBounds() const;

  virtual ColliderShape Shape() const = 0;

  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(Collider, trigger, center)

class SphereCollider : public BehaviourOf<SphereCollider, Collider> {
 public:
  float radius = 0.5f;
  ColliderShape Shape() const override;
};
VES_FIELDS_FROM(SphereCollider, Collider, radius)

class BoxCollider : public BehaviourOf<BoxCollider, Collider> {
 public:
  Vec3 size{1};
  ColliderShape Shape() const override;
};
VES_FIELDS_FROM(BoxCollider, Collider, size)

class CapsuleCollider : public BehaviourOf<CapsuleCollider, Collider> {
 public:
  float radius = 0.5f, height = 2;  // the height counts both caps
  int axis = 1;                     // along x, y or z: 0, 1, 2
  ColliderShape Shape() const override;
};
VES_FIELDS_FROM(CapsuleCollider, Collider, radius, height, axis)

// The surface of a mesh. Falling bodies can't have it.
class MeshCollider : public BehaviourOf<MeshCollider, Collider> {
 public:
  void SetTriangles(std::span<const Vec3> points, std::span<const std::uint32_t> indices);
  ColliderShape Shape() const override;

 private:
  std::shared_ptr<const std::vector<Vec3>> corners;
  Vec3 reach{0};  // of the corners from the object's origin
};
VES_FIELDS_FROM(MeshCollider, Collider)

enum class ForceMode : std::uint8_t {
  Force,           // pushes through the next step; heavy ones move less
  Acceleration,    // the same whatever the mass
  Impulse,         // a blow; heavy ones move less
  VelocityChange,  // the same whatever the mass
};

// Lets physics move its object, with the shape of the collider beside it. Without one it only falls.
class RigidBody : public BehaviourOf<RigidBody> {
 public:
  float mass = 1;
  float drag = 0, angularDrag = 0.05f;  // share of the speed lost in a second
  bool useGravity = true;
  bool continuous = false;  // for fast ones: never flies through a thin wall
  bool kinematic = false;   // only its transform moves it

  Vec3 Velocity() const;
  void SetVelocity(Vec3);
  void AddForce(Vec3, ForceMode = ForceMode::Force);
  void AddForceAt(Vec3 position, Vec3 force, ForceMode = ForceMode::Force);  // beside the centre it also turns the body

  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(RigidBody, mass, drag, angularDrag, useGravity, continuous, kinematic)

// Ties the body beside it to another one, as they lie in the next step. They may turn against each other within the
// limits; beyond them a spring pulls them back.
class LimitedJoint : public BehaviourOf<LimitedJoint> {
 public:
  Ref<RigidBody> connectedBody;
  Vec3 lowAngles{0}, highAngles{0};  // degrees about x, y, z; both 0: does not turn
  float spring = 0, damper = 0;      // 0: the limits are hard

  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(LimitedJoint, connectedBody, lowAngles, highAngles, spring, damper)

struct RayHit {
  Collider* collider = nullptr;
  Vec3 point{0};
  float distance = 0;
};

namespace Physics {

// Both fill the buffer, triggers included, and return how many they found: never more than it holds. Rays give the
// nearest first.
int Raycast(Vec3 from, Vec3 direction, float distance, std::span<RayHit> hits);
int OverlapBox(Vec3 center, Vec3 halfExtents, Quat rotation, std::span<Collider*> found);

void Step();  // one of Time::FixedDelta, for the frame loop

}  // namespace Physics
}  // namespace Vesko
