/*
 * Tests objects, behaviours, references, routines and transforms by running whole frames with
 * FrameLoop::Step. Witness writes the calls it gets into `heard`, which tests take and compare
 * with the expected order, and its onCall lets a test throw or start a routine in the middle of
 * one. Tests have to clear away their objects, as leftovers would be heard in the frames of later
 * ones. The last test follows no script: many behaviours change the scene at random from inside
 * their calls.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

std::string heard;

// Says which calls it gets, and does on each of them what a test wants.
class Witness : public BehaviourOf<Witness> {
 public:
  std::string label;
  Ref<Witness> friendOfMine;
  std::vector<Ref<GameObject>> others;
  std::function<void(Witness&, std::string_view call)> onCall;

  void Awake() override { say("awake"); }
  void OnEnable() override { say("enable"); }
  void Start() override { say("start"); }
  void Update() override { say("update"); }
  void LateUpdate() override { say("late"); }
  void OnDisable() override { say("disable"); }
  void OnDestroy() override { say("destroy"); }

 private:
  // A label wins over the object's name, which tells two witnesses on one object apart. The call
  // is noted before onCall runs, so one that throws is still heard.
  void say(std::string_view call) {
    heard += fmt::format("{}:{} ", label.empty() ? Owner().name : label, call);
    if (onCall) onCall(*this, call);
  }
};
VES_FIELDS(Witness, label, friendOfMine, others)
VES_BEHAVIOURS(Witness)

class Driver : public BehaviourOf<Driver, Witness> {
 public:
  // Later than a plain Witness in Update, earlier in LateUpdate. Awake, OnEnable and Start go by
  // the update order, as the test of orders expects.
  static constexpr int kUpdateOrder = 1, kLateUpdateOrder = -1;
};
VES_FIELDS_FROM(Driver, Witness)
VES_BEHAVIOURS(Driver)

std::string takeHeard() {
  return std::exchange(heard, {});
}

TEST(Objects, LifeCycleInOrder) {
  takeHeard();
  GameObject& parent = GameObject::Create("parent");
  parent.SetActive(false);
  parent.Add<Witness>();
  GameObject& child = GameObject::Create("child", &parent.transform);
  child.Add<Witness>();
  EXPECT_EQ(takeHeard(), "");
  parent.SetActive(true);
  EXPECT_EQ(takeHeard(), "parent:awake parent:enable child:awake child:enable ");
  FrameLoop::Step();
  EXPECT_EQ(takeHeard(), "parent:start child:start parent:update child:update parent:late child:late ");
  // Switching off and on again brings disable and enable, but no second awake or start. The child
  // keeps its own flag throughout.
  parent.SetActive(false);
  EXPECT_TRUE(child.ActiveSelf());
  EXPECT_FALSE(child.ActiveInHierarchy());
  parent.SetActive(true);
  // Only asks for it: both objects live through one more full frame, and references hold until its
  // end.
  parent.Destroy();
  EXPECT_EQ(takeHeard(), "parent:disable child:disable parent:enable child:enable ");
  const Ref<GameObject> kept = child;
  EXPECT_TRUE(kept && kept->IsDestroyRequested());
  FrameLoop::Step();
  EXPECT_EQ(takeHeard(),
            "parent:update child:update parent:late child:late "
            "parent:disable child:disable parent:destroy child:destroy ");
  EXPECT_FALSE(kept);
}

TEST(Objects, AnEmptyReferenceSaysWhatItShouldHaveNamed) {
  Ref<Witness> gone;
  {
    GameObject& object = GameObject::Create("short-lived");
    gone = object.Add<Witness>();
    EXPECT_EQ(gone->label, "");
    object.Destroy();
    FrameLoop::Step();
  }
  EXPECT_EQ(gone.Get(), nullptr);
  // Gives the text of the error, or an empty one if nothing was thrown, in which the searches
  // below fail.
  const auto complaintOf = [](const auto& use) -> std::string {
    try {
      use();
    } catch (const std::logic_error& fault) {
      return fault.what();
    }
    return {};
  };
  EXPECT_NE(complaintOf([&] { gone->label = "x"; }).find("empty reference to a Witness"), std::string::npos);
  EXPECT_NE(complaintOf([&] { (*Ref<GameObject>()).SetActive(true); }).find("GameObject"), std::string::npos);
}

TEST(Objects, HigherOrdersComeLaterWhereverTheyLie) {
  takeHeard();
  GameObject& root = GameObject::Create("root");
  // Off until both behaviours exist, so that one switch wakes them together and their order shows.
  root.SetActive(false);
  root.Add<Driver>();
  GameObject::Create("child", &root.transform).Add<Witness>();
  root.SetActive(true);
  FrameLoop::Step();
  EXPECT_EQ(takeHeard(),
            "child:awake child:enable root:awake root:enable child:start root:start "
            "child:update root:update root:late child:late ");
  root.Destroy();
  FrameLoop::Step();
}

TEST(Objects, AFaultStopsNoOther) {
  takeHeard();
  GameObject& object = GameObject::Create("board");
  object.Add<Witness>().onCall = [](Witness&, std::string_view call) {
    if (call == "update") throw std::runtime_error("no grid");
  };
  // Shares the object with the faulty one, and its update must be heard all the same.
  object.Add<Witness>().label = "next";
  const LogCapture expected;
  std::string place;
  const int hook = Log::AddHook([&](Log::Level, std::string_view, std::string_view stack) { place = stack; });
  FrameLoop::Step();
  Log::RemoveHook(hook);
  EXPECT_NE(place.find("Witness on 'board', Update"), place.npos) << place;
  EXPECT_NE(takeHeard().find("next:update"), std::string::npos);
  object.Destroy();
  FrameLoop::Step();
}

TEST(Objects, ACopyRefersToItsOwnParts) {
  GameObject& original = GameObject::Create("chest");
  // An inactive original keeps quiet, so what is heard later comes from the copy.
  original.SetActive(false);
  GameObject& lid = GameObject::Create("lid", &original.transform);
  GameObject& outside = GameObject::Create("outside");
  lid.transform.SetLocalPosition({0, 2, 0});
  auto& witness = original.Add<Witness>();
  witness.label = "mine";
  witness.friendOfMine = lid.Add<Witness>();
  // One inside the copied tree, one outside and one empty: the first must become the copy's own
  // lid, the others stay as they are.
  witness.others = {lid, outside, nullptr};

  takeHeard();
  GameObject& copy = CloneAsleep(original, {.position = Vec3(1, 0, 0)});
  // Active but still asleep, so the label can change before Awake is called.
  copy.SetActive(true);
  copy.Get<Witness>()->label = "changed";
  EXPECT_EQ(takeHeard(), "");
  // The original is inactive and the copy asleep, so neither is found.
  EXPECT_EQ(FindBehaviour<Witness>(), nullptr);
  copy.Wake();
  EXPECT_EQ(takeHeard(), "changed:awake changed:enable lid:awake lid:enable ");
  auto& copied = *copy.Get<Witness>();
  EXPECT_EQ(&copied.friendOfMine->Owner(), &copy.transform.Child(0).gameObject);
  EXPECT_EQ(copied.others, (std::vector<Ref<GameObject>>{copy.transform.Child(0).gameObject, outside, nullptr}));
  // The copy's (1, 0, 0) plus the lid's own (0, 2, 0).
  EXPECT_EQ(copy.FindChild("lid")->transform.Position(), Vec3(1, 2, 0));
  EXPECT_EQ(witness.label, "mine");
  for (GameObject* one : {&original, &copy, &outside}) one->Destroy();
  FrameLoop::Step();
}

// Stops itself and destroys its host from inside a step. The code up to the next co_await still
// runs, but the third count must never come.
Routine hostile(Witness* host, int* steps) {
  ++*steps;
  co_await Frame();
  ++*steps;
  host->StopAllRoutines();
  host->Owner().Destroy();
  co_await Frame();
  ++*steps;
}

TEST(Objects, RoutinesStepOnceAFrameAndEndWithTheirHost) {
  GameObject& object = GameObject::Create("host");
  auto& host = object.Add<Witness>();
  int steps = 0, waiting = 0;
  host.onCall = [&](Witness&, std::string_view call) {
    if (call == "start") host.StartRoutine(hostile(&host, &steps));
  };
  FrameLoop::Step();
  EXPECT_EQ(steps, 1);
  // Never done, as the first count is already 1. It is tried at once, before any frame passes. In
  // the next frame the routine started earlier stops it ahead of a second try, so `waiting` stays
  // 1.
  host.StartRoutine(Until([&] { return ++waiting == 0; }));
  EXPECT_EQ(waiting, 1);
  const Ref<GameObject> kept = object;
  FrameLoop::Step();
  EXPECT_FALSE(kept);
  FrameLoop::Step();
  EXPECT_EQ(steps, 2);
  EXPECT_EQ(waiting, 1);
}

TEST(Objects, LeaveAfterTheirTime) {
  const Ref<GameObject> object = GameObject::Create("apple");
  object->Destroy(0.25f);
  for (const bool stays : {true, true, false}) {
    // Set anew for each step. The time passed is 0.1, 0.2 and then 0.3, the first beyond 0.25.
    Time::ForceNextDelta(0.1f);
    FrameLoop::Step();
    EXPECT_EQ(bool(object), stays);
  }
}

TEST(Transform, KeepsItsWorldPlaceUnderAnyParent) {
  GameObject& parent = GameObject::Create("parent");
  GameObject& child = GameObject::Create("child");
  Transform &outer = parent.transform, &inner = child.transform;
  inner.SetPose({1, 2, 3}, FromEuler({0, 90, 0}));
  inner.SetLocalScale({1, 2, 1});
  const auto expectPlace = [&](Vec3 position, Quat rotation, Vec3 scale) {
    EXPECT_LT(glm::distance(inner.Position(), position), 1e-4f);
    EXPECT_LT(AngleBetween(inner.Rotation(), rotation), 0.1f);
    EXPECT_LT(glm::distance(inner.WorldScale(), scale), 1e-4f);
  };
  struct Case {
    Vec3 euler, scale;
  };
  // Uneven scales come only with right angles between parent and child. Other angles would shear
  // the child, which position, rotation and scale can't express.
  for (const auto& [euler, scale] :
       {Case{{0, 0, 0}, Vec3(1)}, {{30, 40, 50}, Vec3(2)}, {{0, 90, 0}, {3, 1, 1}}, {{0, 0, 0}, {1, -1, 1}}}) {
    outer.SetPose({5, 0, -5}, FromEuler(euler));
    outer.SetLocalScale(scale);
    inner.SetParent(&outer);
    expectPlace({1, 2, 3}, FromEuler({0, 90, 0}), {1, 2, 1});
    EXPECT_LT(glm::distance(inner.InverseTransformPoint(inner.TransformPoint({1, 2, 3})), Vec3(1, 2, 3)), 1e-4f);
    inner.SetParent(nullptr);
    expectPlace({1, 2, 3}, FromEuler({0, 90, 0}), {1, 2, 1});
  }
  // A popup that has not grown yet.
  outer.SetLocalScale(Vec3(0));
  // A parent of scale 0 can't be divided by, so the child's own scale has to last until the parent
  // has grown.
  inner.SetParent(&outer);
  outer.SetLocalScale(Vec3(1));
  EXPECT_LT(glm::distance(inner.WorldScale(), Vec3(1, 2, 1)), 1e-4f);

  inner.SetLocalPosition({1, 0, 0});
  // With false the local values stay instead of the world place, so the parent's (5, 0, -5) drops
  // out.
  inner.SetParent(nullptr, false);
  EXPECT_EQ(inner.Position(), Vec3(1, 0, 0));
  outer.SetParent(&inner);
  EXPECT_THROW(inner.SetParent(&outer), std::invalid_argument);
  // `outer` hangs below `inner` by now, so this takes both.
  child.Destroy();
  FrameLoop::Step();
}

// Does something at random in every call it gets, and knows which calls may follow which.
class Troublemaker : public BehaviourOf<Troublemaker> {
 public:
  // References, so the dead turn empty by themselves and act() can sweep them out.
  static inline std::vector<Ref<Troublemaker>> all;
  static inline RandomGenerator random{3};
  static inline int living = 0;
  static inline bool isTired = false;

  // In these calls the flag changes before act(), which may bring further calls to this very
  // behaviour; those must find the new state.
  void Awake() override { expect(!awake && !on, "Awake"), awake = true, act(); }
  void OnEnable() override { expect(awake && !on, "OnEnable"), on = true, act(); }
  void Start() override { expect(on && !started, "Start"), started = true, act(); }
  void FixedUpdate() override { expect(on && started, "FixedUpdate"), act(); }
  void Update() override { expect(on && started, "Update"), act(); }
  void LateUpdate() override { expect(on && started, "LateUpdate"), act(); }
  void OnDisable() override { expect(on, "OnDisable"), on = false, act(); }
  // The destructor checks `awake`: whoever woke must have had this call before it dies.
  void OnDestroy() override { expect(awake && !on, "OnDestroy"), awake = started = false, act(); }

  Troublemaker() {
    ++living;
    all.push_back(this);
  }
  ~Troublemaker() override {
    --living;
    EXPECT_FALSE(awake);
  }

 private:
  void expect(bool allowed, const char* call) { EXPECT_TRUE(allowed) << call; }
  // Static and with a reference, since the behaviour may be gone by the next frame.
  static Routine wander(Ref<Troublemaker> self) {
    for (int i = 0; i < 3; ++i) {
      co_await Frame();
      if (self) self->act();
    }
  }
  void act() {
    static int depth = 0;
    // The depth is shared by all, as an act may set off calls in others: at most five nest.
    if (depth > 4 || isTired) return;
    ++depth;
    std::erase_if(all, [](const auto& one) { return !one; });
    // Range must leave out its upper end for this index, and the 14 cases below count on the same.
    Troublemaker* other =
        all.empty() ? this : all[static_cast<std::size_t>(random.Range(0, static_cast<int>(all.size())))].Get();
    GameObject& object = other->Owner();
    const bool crowded = living > 200;
    switch (random.Range(0, 14)) {
      case 0:
        if (!crowded) GameObject::Create("new", &object.transform).Add<Troublemaker>();
        break;
      case 1:
        if (!crowded) GameObject::Create("root").Add<Troublemaker>();
        break;
      case 2:
        if (!crowded) object.Add<Troublemaker>();
        break;
      case 3:
        if (!crowded) Clone(object);
        break;
      case 4:
        object.Remove(*other);
        break;
      case 5:
        object.Destroy();
        break;
      case 6:
        Owner().Remove(*this);
        break;
      case 7:
      case 8:
        object.SetActive(!object.ActiveSelf());
        break;
      case 9:
        other->SetEnabled(!other->Enabled());
        break;
      case 10:
        // Hanging an ancestor below its own descendant would make SetParent throw.
        if (!transform().IsChildOf(object.transform)) object.transform.SetParent(&transform());
        break;
      case 11:
        object.transform.SetParent(nullptr);
        break;
      case 12:
        if (IsActive()) StartRoutine(wander(*this));
        break;
      case 13:
        other->StopAllRoutines();
        break;
    }
    --depth;
  }
  bool awake = false, on = false, started = false;
};
VES_FIELDS(Troublemaker)
VES_BEHAVIOURS(Troublemaker)

TEST(Objects, AnyCallMayChangeAnything) {
  for (int frame = 0; frame < 500; ++frame) {
    if (Troublemaker::living < 20) GameObject::Create("seed").Add<Troublemaker>();
    FrameLoop::Step();
  }
  // From here on act() does nothing, so no new objects appear while the rest is cleared.
  Troublemaker::isTired = true;
  for (const auto& one : std::vector(Troublemaker::all))
    if (one) one->transform().Root().gameObject.Destroy();
  FrameLoop::Step();
  // As many destroyed as constructed, whatever happened in between.
  EXPECT_EQ(Troublemaker::living, 0);
}

}  // namespace
