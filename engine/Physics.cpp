/*
 * Mirrors objects that have a collider or a body into a Bullet world and brings the movement back.
 * Enabling a part enters it into the one PhysicsWorld, which keeps a Solid per object, shared by
 * its collider and its body. A step reads the objects, fastens joints, simulates, writes the
 * falling bodies back and last tells colliders about contacts. Raycasts, overlap tests and pushes
 * read the object state first too, so they see changes made since the last step.
 */
#include "engine/Physics.h"

#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Time.h"

namespace Vesko {

VES_BEHAVIOURS(Collider, SphereCollider, BoxCollider, CapsuleCollider, MeshCollider, RigidBody, LimitedJoint)

namespace {

constexpr Vec3 kGravity{0, -9.81f, 0};

btVector3 toBullet(Vec3 v) {
  return {v.x, v.y, v.z};
}
Vec3 fromBullet(const btVector3& v) {
  return {v.x(), v.y(), v.z()};
}
btQuaternion toBullet(Quat q) {
  return {q.x, q.y, q.z, q.w};
}
Quat fromBullet(const btQuaternion& q) {
  return {q.w(), q.x(), q.y(), q.z()};
}

// Keeps its triangles, which Bullet only points to.
struct Triangles {
  btTriangleMesh triangles;
};
// Triangles has to be the first base: bases are built in order, and Bullet's shape builds its tree
// from the triangles in its own constructor. As a member they would not exist yet.
class TriangleShape : private Triangles, public btBvhTriangleMeshShape {
 public:
  explicit TriangleShape(const std::vector<Vec3>& corners) : btBvhTriangleMeshShape(Filled(triangles, corners), true) {}

 private:
  static btTriangleMesh* Filled(btTriangleMesh& triangles, const std::vector<Vec3>& corners) {
    // Three corners make a triangle, and a remainder is dropped: 7 corners give 2 triangles.
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3)
      triangles.addTriangle(toBullet(corners[i]), toBullet(corners[i + 1]), toBullet(corners[i + 2]));
    return &triangles;
  }
};

std::unique_ptr<btCollisionShape> makeShape(const ColliderShape& shape) {
  if (shape.kind == ColliderShape::Mesh) {
    if (!shape.corners || shape.corners->empty()) return std::make_unique<btEmptyShape>();
    auto mesh = std::make_unique<TriangleShape>(*shape.corners);
    mesh->setLocalScaling(toBullet(shape.meshScale));
    return mesh;
  }
  const Vec3 half = shape.halfSize;
  if (shape.kind == ColliderShape::Sphere) return std::make_unique<btSphereShape>(half.x);
  if (shape.kind == ColliderShape::Box) return std::make_unique<btBoxShape>(toBullet(half));
  // Bullet's capsule height leaves out the round ends. For half sizes 0.5, 1, 0.5 along axis 1 the
  // radius is 0.5 and the straight part 2 * (1 - 0.5) = 1, so the whole is 2 high.
  const float radius = half[(shape.axis + 1) % 3], straight = 2 * (half[shape.axis] - radius);
  if (shape.axis == 0) return std::make_unique<btCapsuleShapeX>(radius, straight);
  if (shape.axis == 1) return std::make_unique<btCapsuleShape>(radius, straight);
  return std::make_unique<btCapsuleShapeZ>(radius, straight);
}

// The parts of Bullet, which hold pointers to each other.
struct Simulation {
  // The order matters: each part is handed pointers to earlier ones, and the world, declared last,
  // is destroyed first.
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};

  Simulation() { world.getSolverInfo().m_numIterations = 20; }  // chains of a dozen bodies stay together
};

// An object with a collider, a body or both, and its counterpart in the simulation.
class Solid {
 public:
  // Begins as a massless body with an empty shape. The real form comes with the first ReadObject,
  // as form is still unset then.
  Solid(GameObject& object, Simulation& simulation) : object(object), world(simulation.world) {
    shape = std::make_unique<btEmptyShape>();
    bullet.emplace(btRigidBody::btRigidBodyConstructionInfo(0, nullptr, shape.get()));
    // The way back from what Bullet reports in contacts, rays and overlaps to our object.
    bullet->setUserPointer(this);
    bullet->setActivationState(DISABLE_DEACTIVATION);
    // Must come before addRigidBody, which otherwise gives a falling body the world's gravity.
    bullet->setFlags(BT_DISABLE_WORLD_GRAVITY);  // each has its own
    world.addRigidBody(&*bullet);
  }
  ~Solid() { world.removeRigidBody(&*bullet); }
  Solid(const Solid&) = delete;

  GameObject& object;
  Collider* collider = nullptr;
  RigidBody* body = nullptr;
  std::optional<btRigidBody> bullet;

  bool Falls() const { return body && !body->kinematic; }

  // Takes up what has changed since the last step.
  void ReadObject() {
    // What cannot change while the body is in the world. It is compared whole, so the costly take
    // runs only after a change. Mass 0 stands for a body that the simulation does not move.
    const Form wanted{Falls() ? body->mass : 0, collider ? std::optional(collider->Shape()) : std::nullopt,
                      collider && collider->trigger};
    if (!form || *form != wanted) take(wanted);
    if (Falls()) {
      bullet->setDamping(std::min(body->drag, 1.0f), std::min(body->angularDrag, 1.0f));
      bullet->setGravity(toBullet(body->useGravity ? kGravity : Vec3(0)));
      const float size = collider ? collider->Shape().halfSize.x : 0;
      // A threshold of 0 turns the sweep off. With a half size of 0.2, a continuous body that
      // moves more than 0.2 in a step is swept as a sphere of radius 0.1, so that it does not pass
      // through thin things.
      bullet->setCcdMotionThreshold(body->continuous ? size : 0);
      bullet->setCcdSweptSphereRadius(size * 0.5f);
    }
    // An object that has not been moved keeps Bullet's own pose. Setting it each time would lose
    // nothing but work for resting things, yet round the pose of flying ones.
    if (isPlaced && version == object.transform.Version()) return;
    version = object.transform.Version();
    // Bullet turns a body about its origin, so that is put at the collider's centre, not the
    // object's. WriteObject takes the offset off again: with centre (0, 1, 0) and scale 2 the body
    // is 2 above an unrotated object.
    const btTransform pose(toBullet(object.transform.Rotation()), toBullet(object.transform.TransformPoint(center())));
    bullet->setWorldTransform(pose);
    if (!isPlaced) bullet->setInterpolationWorldTransform(pose);  // it did not fly here from the origin
    isPlaced = true;
    // Rays and overlap tests search by these bounds and may come before the next step, which would
    // renew them.
    world.updateSingleAabb(&*bullet);
  }

  void WriteObject() {
    const btTransform& pose = bullet->getWorldTransform();
    const Quat rotation = fromBullet(pose.getRotation());
    object.transform.SetPose(fromBullet(pose.getOrigin()) - rotation * (center() * object.transform.WorldScale()),
                             rotation);
  }
  void RememberPlace() { version = object.transform.Version(); }

 private:
  struct Form {
    float mass;
    std::optional<ColliderShape> shape;
    bool trigger;
    bool operator==(const Form&) const = default;
  };

  Vec3 center() const { return collider ? collider->center : Vec3(0); }

  void take(const Form& wanted) {
    form = wanted;
    world.removeRigidBody(&*bullet);  // its group depends on what follows
    // A body without a collider still needs some inertia to turn, so it borrows that of a sphere:
    // for mass 2 it is 0.4 * 2 * 0.25 = 0.2 about each axis.
    auto made = wanted.shape ? makeShape(*wanted.shape) : std::make_unique<btSphereShape>(0.5f);
    // The body gets the new shape before the next line frees the old one, so it does not point to
    // freed memory.
    bullet->setCollisionShape(made.get());
    shape = std::move(made);
    btVector3 inertia(0, 0, 0);
    if (wanted.mass > 0) shape->calculateLocalInertia(wanted.mass, inertia);
    bullet->setMassProps(wanted.mass, inertia);
    bullet->updateInertiaTensor();
    // Read after setMassProps, which marks a body of mass 0 as static. That mark is cleared and
    // kinematic set instead, so that Bullet works out a speed when the object is moved.
    int flags =
        bullet->getCollisionFlags() & ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT |
                                        btCollisionObject::CF_NO_CONTACT_RESPONSE);
    if (wanted.mass == 0) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    if (wanted.trigger || !wanted.shape) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    // Has to precede addRigidBody, which picks the default group by these flags: two solids that
    // do not fall are not tested against each other.
    bullet->setCollisionFlags(flags);
    if (wanted.shape)
      world.addRigidBody(&*bullet);
    else
      world.addRigidBody(&*bullet, 0, 0);  // touches nothing and is found by nothing
  }

  btDiscreteDynamicsWorld& world;
  std::unique_ptr<btCollisionShape> shape;
  std::optional<Form> form;
  bool isPlaced = false;
  std::uint32_t version = 0;  // of the transform when we last read or wrote it
};

struct Tie {
  LimitedJoint* joint;
  std::unique_ptr<btGeneric6DofSpring2Constraint> constraint;  // made in the first step that finds both bodies
};

class PhysicsWorld {
 public:
  template <class Part>
  void Enter(Part& part, Part* Solid::* place) {
    if (!simulation) simulation = std::make_unique<Simulation>();
    // A reference into the map, so the next line also fills the entry. The pointer stays good when
    // solids grows, as each Solid has its own allocation.
    Solid*& solid = solidOf[&part.Owner()];
    if (!solid) solid = solids.emplace_back(std::make_unique<Solid>(part.Owner(), *simulation)).get();
    (solid->*place) = &part;
  }

  template <class Part>
  void Leave(Part& part, Part* Solid::* place) {
    Solid* solid = Find(part);
    // Another part of the same kind on this object may have taken the place since; then it is not
    // ours to clear.
    if (!solid || solid->*place != &part) return;
    (solid->*place) = nullptr;
    if (solid->collider || solid->body) return;
    // A constraint refers to both bodies, so it must go before either of them. The tie itself
    // stays and can be fastened again in a later step.
    for (Tie& tie : ties)
      if (tie.constraint &&
          (&tie.constraint->getRigidBodyA() == &*solid->bullet || &tie.constraint->getRigidBodyB() == &*solid->bullet))
        loosen(tie);
    solidOf.erase(&part.Owner());
    std::erase_if(solids, [solid](const auto& one) { return one.get() == solid; });
    if (solids.empty()) simulation.reset();  // the next scene begins afresh, and so always in the same way
  }

  void Enter(LimitedJoint& joint) { ties.push_back({&joint, nullptr}); }
  void Leave(LimitedJoint& joint) {
    // Out of the world first, as erasing the tie frees the constraint that the world points to.
    for (Tie& tie : ties)
      if (tie.joint == &joint) loosen(tie);
    std::erase_if(ties, [&joint](const Tie& tie) { return tie.joint == &joint; });
  }

  Solid* Find(const Behaviour& part) const {
    const auto found = solidOf.find(&part.Owner());
    return found == solidOf.end() ? nullptr : found->second;
  }

  void Step() {
    // Also true with no solids at all, when simulation is null, so the lines below can rely on it.
    if (std::none_of(solids.begin(), solids.end(), [](const auto& solid) { return solid->Falls(); })) return;
    // Before fastening, since a constraint is made from the poses that the bodies have at that
    // moment.
    readObjects();
    for (Tie& tie : ties)
      if (!tie.constraint) fasten(tie);
    // With 0 substeps Bullet takes one step of just this length and does not interpolate.
    simulation->world.stepSimulation(Time::FixedDelta(), 0);
    for (const auto& solid : solids)
      if (solid->Falls()) solid->WriteObject();
    // After the writes, which change the transforms; otherwise the next read would take the
    // simulation's own results for moves made by the game.
    for (const auto& solid : solids) solid->RememberPlace();
    tellContacts();
  }

  // The simulation with all things where their objects are now; nullptr when there is nothing in it.
  btDiscreteDynamicsWorld* UpToDate() {
    readObjects();
    return simulation ? &simulation->world : nullptr;
  }

  static PhysicsWorld& Get() {
    static PhysicsWorld world;
    return world;
  }

 private:
  using Pair = std::pair<Ref<Collider>, Ref<Collider>>;

  void tellContacts() {
    std::vector<Pair> met;
    for (int i = 0; i < simulation->dispatcher.getNumManifolds(); ++i) {
      const btPersistentManifold& manifold = *simulation->dispatcher.getManifoldByIndexInternal(i);
      // Bullet keeps a manifold as soon as bounding boxes overlap, so one without points is no
      // touch.
      if (manifold.getNumContacts() == 0) continue;
      Collider* one = static_cast<Solid*>(manifold.getBody0()->getUserPointer())->collider;
      Collider* other = static_cast<Solid*>(manifold.getBody1()->getUserPointer())->collider;
      // Ordered by id, so that a pair equals itself in the next step whichever body Bullet names
      // first.
      if (one->InstanceId() > other->InstanceId()) std::swap(one, other);
      met.emplace_back(one, other);
    }
    // The new list is stored before anyone is told. If before held A-B and met holds A-C, A-B gets
    // Exit and then A-C gets Enter; a pair in both gets Stay.
    const std::vector<Pair> before = std::exchange(touching, met);
    const auto contains = [](const std::vector<Pair>& pairs, const Pair& one) {
      return std::find(pairs.begin(), pairs.end(), one) != pairs.end();
    };
    // Who is told may end any of them.
    for (const Pair& pair : before)
      if (!contains(met, pair)) tell(pair, ContactPhase::Exit);
    for (const Pair& pair : met) tell(pair, contains(before, pair) ? ContactPhase::Stay : ContactPhase::Enter);
  }

  static void tell(const Pair& pair, ContactPhase phase) {
    // Each side hears of the other. The references are tested before each call, as the first may
    // have ended either collider.
    for (const auto& [one, other] : {pair, Pair(pair.second, pair.first)})
      if (one && other) one->contact({*other, phase, one->trigger || other->trigger});
  }

  void readObjects() {
    for (const auto& solid : solids) solid->ReadObject();
  }

  void fasten(Tie& tie) {
    const LimitedJoint& joint = *tie.joint;
    Solid* const tied = Find(joint);
    Solid* const other = joint.connectedBody ? Find(*joint.connectedBody) : nullptr;
    // Leaves the constraint null, so the next step tries again.
    if (!tied || !other || tied == other) return;
    btRigidBody &from = *other->bullet, &to = *tied->bullet;
    // The tied body's pose as the other sees it. The joint therefore starts with all angles at
    // zero, and the limits count from the pose at fastening.
    const btTransform seen = from.getWorldTransform().inverse() * to.getWorldTransform();
    tie.constraint = std::make_unique<btGeneric6DofSpring2Constraint>(from, to, seen, btTransform::getIdentity());
    tie.constraint->setLinearLowerLimit({0, 0, 0});
    tie.constraint->setLinearUpperLimit({0, 0, 0});
    tie.constraint->setAngularLowerLimit(toBullet(glm::radians(joint.lowAngles)));
    tie.constraint->setAngularUpperLimit(toBullet(glm::radians(joint.highAngles)));
    if (joint.spring > 0) {
      // The solver's terms for a spring with a damper that works beyond the limit.
      const float pull = Time::FixedDelta() * joint.spring, both = pull + joint.damper;
      // Axes 3 to 5 are the turning ones. With a step of 0.02, spring 100 and damper 2, pull is 2
      // and both 4: ERP 0.5 mends half the error in a step, and CFM 0.25 lets the limit give way.
      for (int axis = 3; axis < 6; ++axis) {
        // An axis with equal limits is locked and stays stiff.
        if (joint.lowAngles[axis - 3] == joint.highAngles[axis - 3]) continue;
        tie.constraint->setParam(BT_CONSTRAINT_STOP_ERP, pull / both, axis);
        tie.constraint->setParam(BT_CONSTRAINT_STOP_CFM, 1 / both, axis);
      }
    }
    // True keeps the two joined bodies from colliding with each other.
    simulation->world.addConstraint(tie.constraint.get(), true);
  }

  void loosen(Tie& tie) {
    if (tie.constraint) simulation->world.removeConstraint(tie.constraint.get());
    tie.constraint.reset();
  }

  // Declared first and so destroyed last: a Solid takes its body out of the world in its
  // destructor.
  std::unique_ptr<Simulation> simulation;      // there while there is a solid
  // Steps go through this list and not the map, whose order depends on addresses.
  std::vector<std::unique_ptr<Solid>> solids;  // in the order in which they came
  std::vector<Tie> ties;
  std::vector<Pair> touching;
  std::unordered_map<const GameObject*, Solid*> solidOf;
};

Solid* solidToPush(const RigidBody& body) {
  Solid* solid = PhysicsWorld::Get().Find(body);
  if (solid) solid->ReadObject();  // its mass may have just been set
  return solid;
}

class AllHits : public btCollisionWorld::RayResultCallback {
 public:
  AllHits(Vec3 from, Vec3 way) : from(from), way(way) {}
  std::vector<RayHit> hits;

  btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool) override {
    const float share = result.m_hitFraction;
    // The way has the ray's full length, so share 0.25 of a ray 8 long is a distance of 2.
    hits.push_back({static_cast<Solid*>(result.m_collisionObject->getUserPointer())->collider, from + way * share,
                    glm::length(way) * share});
    return 1;  // go on to the end
  }

 private:
  Vec3 from, way;
};

class AllTouched : public btCollisionWorld::ContactResultCallback {
 public:
  explicit AllTouched(const btCollisionObject& probe) : probe(probe) {}
  std::vector<Collider*> colliders;

  btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                           const btCollisionObjectWrapper* b, int, int) override {
    // Bullet also reports points that are still slightly apart; zero or less means touching or
    // overlapping.
    if (point.getDistance() > 0) return 0;  // only near
    const btCollisionObject* other =
        a->getCollisionObject() == &probe ? b->getCollisionObject() : a->getCollisionObject();
    Collider* collider = static_cast<Solid*>(other->getUserPointer())->collider;
    // Called once per contact point, so a collider may come several times and is kept once.
    if (std::find(colliders.begin(), colliders.end(), collider) == colliders.end()) colliders.push_back(collider);
    return 0;
  }

 private:
  const btCollisionObject& probe;
};

}  // namespace

void Collider::OnEnable() {
  PhysicsWorld::Get().Enter(*this, &Solid::collider);
}
void Collider::OnDisable() {
  PhysicsWorld::Get().Leave(*this, &Solid::collider);
}
void RigidBody::OnEnable() {
  PhysicsWorld::Get().Enter(*this, &Solid::body);
}
void RigidBody::OnDisable() {
  PhysicsWorld::Get().Leave(*this, &Solid::body);
}
void LimitedJoint::OnEnable() {
  PhysicsWorld::Get().Enter(*this);
}
void LimitedJoint::OnDisable() {
  PhysicsWorld::Get().Leave(*this);
}

Vec3 RigidBody::Velocity() const {
  const Solid* solid = PhysicsWorld::Get().Find(*this);
  return solid ? fromBullet(solid->bullet->getLinearVelocity()) : Vec3(0);
}

void RigidBody::SetVelocity(Vec3 velocity) {
  if (Solid* solid = solidToPush(*this)) solid->bullet->setLinearVelocity(toBullet(velocity));
}

void RigidBody::AddForce(Vec3 force, ForceMode mode) {
  // At the centre of mass the arm is zero, so the push does not turn the body.
  if (const Solid* solid = solidToPush(*this))
    AddForceAt(fromBullet(solid->bullet->getCenterOfMassPosition()), force, mode);
}

void RigidBody::AddForceAt(Vec3 position, Vec3 force, ForceMode mode) {
  Solid* solid = solidToPush(*this);
  if (!solid || !solid->Falls()) return;
  btRigidBody& bullet = *solid->bullet;
  // Bullet wants forces and impulses: to change the speed of a mass of 2 by 3 takes an impulse of
  // 6.
  if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) force *= mass;
  const btVector3 arm = toBullet(position) - bullet.getCenterOfMassPosition();
  // A force is gathered and acts during the next step; an impulse changes the velocity at once.
  if (mode == ForceMode::Force || mode == ForceMode::Acceleration)
    bullet.applyForce(toBullet(force), arm);
  else
    bullet.applyImpulse(toBullet(force), arm);
}

namespace Physics {

int Raycast(Vec3 from, Vec3 direction, float distance, std::span<RayHit> hits) {
  btDiscreteDynamicsWorld* world = PhysicsWorld::Get().UpToDate();
  if (!world) return 0;
  const Vec3 way = Normalized(direction) * distance;
  AllHits all(from, way);
  world->rayTest(toBullet(from), toBullet(from + way), all);
  // Sorted before the cut, since Bullet reports hits in no order of distance: a short span still
  // gets the nearest.
  std::sort(all.hits.begin(), all.hits.end(), [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
  const std::size_t count = std::min(hits.size(), all.hits.size());
  std::copy_n(all.hits.begin(), count, hits.begin());
  return static_cast<int>(count);
}

int OverlapBox(Vec3 center, Vec3 halfExtents, Quat rotation, std::span<Collider*> found) {
  btDiscreteDynamicsWorld* world = PhysicsWorld::Get().UpToDate();
  if (!world) return 0;
  btBoxShape shape(toBullet(halfExtents));
  // Not added to the world, so it needs no removal, and AllTouched knows it by its address.
  btCollisionObject probe;
  probe.setCollisionShape(&shape);
  probe.setWorldTransform(btTransform(toBullet(rotation), toBullet(center)));
  AllTouched touched(probe);
  world->contactTest(&probe, touched);
  // What does not fit is dropped in the order found, not by distance.
  const std::size_t count = std::min(found.size(), touched.colliders.size());
  std::copy_n(touched.colliders.begin(), count, found.begin());
  return static_cast<int>(count);
}

void Step() {
  PhysicsWorld::Get().Step();
}

}  // namespace Physics
}  // namespace Vesko
