#pragma once
#include <memory>
#include <string_view>
#include <type_traits>

#include "engine/Fields.h"
#include "engine/Object.h"
#include "engine/Routine.h"

namespace Vesko {

class Behaviour;
class GameObject;
class Transform;

// What the frame loop and scene files need to know of a class of behaviours.
struct BehaviourType {
  std::string_view name;
  const Type* fields;
  const BehaviourType* base = nullptr;               // nullptr for a direct child of Behaviour
  std::unique_ptr<Behaviour> (*create)() = nullptr;  // nullptr for an abstract class
  int updateOrder = 0, lateUpdateOrder = 0;          // kUpdateOrder, kLateUpdateOrder of the class: low ones first
  bool hasUpdate = false, hasLateUpdate = false, hasFixedUpdate = false, hasGui = false;

  bool Is(const BehaviourType& other) const {
    for (const BehaviourType* at = this; at; at = at->base)
      if (at == &other) return true;
    return false;
  }
};

// Code that lives on a scene object. Awake: once, at once when the object first becomes active; Start: before its first
// update. OnDestroy only if Awake ran. An exception that leaves a call is logged, and the next behaviour goes on.
class Behaviour : public Object {
 public:
  GameObject& Owner() const { return *owner; }
  Transform& transform() const;
  virtual const BehaviourType& Kind() const = 0;

  bool Enabled() const { return enabled; }
  void SetEnabled(bool);
  bool IsActive() const;  // enabled, and its object active in the hierarchy

  virtual void OnAdded() {}  // just put on its object, also in a sleeping template; its fields are not read yet
  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  virtual void FixedUpdate() {}
  virtual void Update() {}
  virtual void LateUpdate() {}
  virtual void OnGui() {}
  virtual void OnFocus(bool /*gained*/) {}
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnQuit() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}

  // The first step runs inside the call, then one a frame after the updates; it ends with its behaviour or when its
  // object is switched off. A routine may stop itself or destroy the object it runs on.
  RoutineId StartRoutine(Routine);
  void StopRoutine(RoutineId);
  void StopAllRoutines();

 protected:
  Behaviour() = default;

 private:
  friend class GameObject;
  friend class Scene;
  friend class FrameLoop;
  GameObject* owner = nullptr;
  bool enabled = true, awakened = false, started = false;
};

bool EnterBehaviourType(const BehaviourType&);  // true, so that it can initialise a constant
const BehaviourType* FindBehaviourType(std::string_view name);

template <class T>
const BehaviourType& BehaviourTypeOf() {
  return T::StaticKind();
}

namespace Detail {
// True when T or one of its bases gave the phase a body: the frame loop calls only those.
template <class Phase>
constexpr bool kOverridden = !std::is_same_v<Phase, void (Behaviour::*)()>;

template <class T, class Base>
const BehaviourType& MakeBehaviourType() {
  static const BehaviourType type = [] {
    BehaviourType made{TypeOf<T>().name, &TypeOf<T>()};
    if constexpr (!std::is_same_v<Base, Behaviour>) made.base = &BehaviourTypeOf<Base>();
    if constexpr (!std::is_abstract_v<T>)
      made.create = []() -> std::unique_ptr<Behaviour> { return std::make_unique<T>(); };
    if constexpr (requires { T::kUpdateOrder; }) made.updateOrder = T::kUpdateOrder;
    if constexpr (requires { T::kLateUpdateOrder; }) made.lateUpdateOrder = T::kLateUpdateOrder;
    made.hasUpdate = kOverridden<decltype(&T::Update)>;
    made.hasLateUpdate = kOverridden<decltype(&T::LateUpdate)>;
    made.hasFixedUpdate = kOverridden<decltype(&T::FixedUpdate)>;
    made.hasGui = kOverridden<decltype(&T::OnGui)>;
    return made;
  }();
  return type;
}
}  // namespace Detail

// class Lid : public BehaviourOf<Lid> { ... };  and beside it  VES_BEHAVIOUR(Lid, openAngle, seconds)
template <class T, class Base = Behaviour>
class BehaviourOf : public Base {
 public:
  static const BehaviourType& StaticKind() { return Detail::MakeBehaviourType<T, Base>(); }
  const BehaviourType& Kind() const override { return StaticKind(); }
};

// The authored fields of a behaviour, and its entry by name for scene files.
#define VES_BEHAVIOUR(T, ...) VES_FIELDS(T __VA_OPT__(, ) __VA_ARGS__) VES_ENTER_BEHAVIOUR(T)
#define VES_BEHAVIOUR_FROM(T, Base, ...) VES_FIELDS_FROM(T, Base __VA_OPT__(, ) __VA_ARGS__) VES_ENTER_BEHAVIOUR(T)
#define VES_ENTER_BEHAVIOUR(T) inline const bool k##T##IsEntered = ::Vesko::EnterBehaviourType(T::StaticKind());

}  // namespace Vesko
