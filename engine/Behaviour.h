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
class TreeCopy;

// What the frame loop and scene files need to know of a class of behaviours. All but name and base is known once the
// class is entered: see VES_BEHAVIOURS.
struct BehaviourType {
  std::string_view name;
  const BehaviourType* base = nullptr;               // nullptr for a direct child of Behaviour
  const Type* fields = nullptr;                      // nullptr until the class is entered
  void* (*record)(Behaviour&) = nullptr;             // where `fields` count from
  std::unique_ptr<Behaviour> (*create)() = nullptr;  // nullptr for an abstract class
  int updateOrder = 0, lateUpdateOrder = 0;          // kUpdateOrder, kLateUpdateOrder of the class: low ones first
  bool hasFixedUpdate = false, hasUpdate = false, hasLateUpdate = false, hasGui = false;
  bool holdsReferences = false;

  bool Is(const BehaviourType& other) const {
    for (const BehaviourType* at = this; at; at = at->base)
      if (at == &other) return true;
    return false;
  }
};

// Code that lives on a scene object. Awake: once, at once when the object first becomes active; Start: before its first
// update. OnDestroy only if Awake ran. What wakes or starts together does so by update order, then by place in the
// tree. An exception that leaves a call is logged, and the next behaviour goes on.
//
// Any of these calls may add, remove, switch and destroy objects and behaviours, its own too.
class Behaviour : public Object {
 public:
  GameObject& Owner() const { return *owner; }
  Transform& transform() const;
  const BehaviourType& Kind() const { return *kind; }

  bool Enabled() const { return enabled; }
  void SetEnabled(bool);
  bool IsActive() const;  // enabled, and its object active in the hierarchy

  virtual void OnAdded() {}    // joins its object, also in a sleeping template; its fields are not read yet
  virtual void OnRemoved() {}  // leaves its object, which lives on
  virtual void OnCopied(const Behaviour& /*original*/, const TreeCopy&) {}  // copies what its fields don't describe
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
  friend class Lifecycle;
  GameObject* owner = nullptr;
  const BehaviourType* kind = nullptr;
  bool enabled = true;
  bool awakened = false;  // Awake was called
  bool running = false;   // between OnEnable and OnDisable
  bool started = false;   // Start was called
  bool removed = false;   // off its object; the memory goes at the end of the frame
  bool hostsRoutines = false;
  unsigned char turns = 0;  // the lists of the frame loop that hold it
};

bool EnterBehaviourType(const BehaviourType&);  // true, so that it can initialise a constant
const BehaviourType* FindBehaviourType(std::string_view name);

template <class T>
constexpr const BehaviourType& BehaviourTypeOf() {
  static_assert(std::is_same_v<typename T::DescribedAs, T>, "Derive it from BehaviourOf<Class, Base>");
  return T::StaticKind();
}

// What fields that name scene objects have in common, so that scene files and copies can treat them alike. The class is
// known by name, as headers often only announce it. Handles of other layers that name an object join in with their own
// get and set.
inline constexpr std::string_view kSceneReference = "scene object";
struct SceneReferenceInfo : ReferenceInfo {
  std::string_view className;  // "GameObject", or that of a behaviour
  Object* (*get)(const void* reference);
  void (*set)(void* reference, Object*);
};
template <class T>
struct ReferenceTraits<Ref<T>> {
  static constexpr SceneReferenceInfo info{
      {kSceneReference},
      Detail::PlainName<T>(),
      [](const void* at) { return static_cast<const Reference*>(at)->GetObject(); },
      [](void* at, Object* object) { static_cast<Reference*>(at)->SetObject(object); }};
};
inline const SceneReferenceInfo* AsSceneReference(const Type& type) {
  const bool isOne = type.reference && type.reference->kind == kSceneReference;
  return isOne ? static_cast<const SceneReferenceInfo*>(type.reference) : nullptr;
}

namespace Detail {
// True when a class or one of its bases gave the phase a body: the frame loop calls only those.
template <class Phase>
constexpr bool kOverridden = !std::is_same_v<Phase, void (Behaviour::*)()>;

template <class Base>
constexpr const BehaviourType* BaseTypeOf() {
  if constexpr (std::is_same_v<Base, Behaviour>)
    return nullptr;
  else
    return &BehaviourTypeOf<Base>();
}
template <class T, class Base>
inline constinit BehaviourType kBehaviourType{PlainName<T>(), BaseTypeOf<Base>()};

template <class T>
bool EnterBehaviour() {
  BehaviourType& type = kBehaviourType<T, typename T::DescribedBase>;
  type.fields = &TypeOf<T>();
  type.record = [](Behaviour& one) -> void* { return static_cast<T*>(&one); };
  if constexpr (!std::is_abstract_v<T>)
    type.create = []() -> std::unique_ptr<Behaviour> { return std::make_unique<T>(); };
  if constexpr (requires { T::kUpdateOrder; }) type.updateOrder = T::kUpdateOrder;
  if constexpr (requires { T::kLateUpdateOrder; }) type.lateUpdateOrder = T::kLateUpdateOrder;
  type.hasFixedUpdate = kOverridden<decltype(&T::FixedUpdate)>;
  type.hasUpdate = kOverridden<decltype(&T::Update)>;
  type.hasLateUpdate = kOverridden<decltype(&T::LateUpdate)>;
  type.hasGui = kOverridden<decltype(&T::OnGui)>;
  type.holdsReferences = MayHoldReferences(TypeOf<T>());
  return EnterBehaviourType(type);
}
}  // namespace Detail

// In a header:     class Lid : public BehaviourOf<Lid> { ... };
//                  VES_FIELDS(Lid, openAngle, seconds)           // VES_FIELDS_FROM if its base has some, too
// In one .cpp:     VES_BEHAVIOURS(Lid, Hinge)                    // in their namespace: known by name from now on
template <class T, class Base = Behaviour>
class BehaviourOf : public Base {
 public:
  using DescribedAs = T;
  using DescribedBase = Base;
  static constexpr const BehaviourType& StaticKind() { return Detail::kBehaviourType<T, Base>; }
};

#define VES_BEHAVIOURS(...) VES_FOR_EACH(VES_ENTER_BEHAVIOUR, __VA_ARGS__)
#define VES_ENTER_BEHAVIOUR(T) \
  [[maybe_unused]] static const bool k##T##IsEntered = ::Vesko::Detail::EnterBehaviour<T>();

}  // namespace Vesko
