/*
 * Calls behaviours through their lives and ends them in two stages. settle compares a behaviour's
 * flags with its running state, wakes, enables or disables it, and signs it up with the Turns of
 * the steps it has. Each Turns::Run first starts those that wait for it, then calls its step by
 * order number. Removal and destruction say the goodbyes and move things to the gone lists;
 * freeGone, the last act of DestroyRequested, clears the remaining plain pointers and frees.
 */
#include "engine/Lifecycle.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "engine/Time.h"

namespace Vesko {

namespace {

std::vector<Behaviour*> waitingForStart;

std::vector<Ref<GameObject>> leaving;
struct DelayedDestroy {
  Ref<GameObject> object;
  float time;
};
std::vector<DelayedDestroy> leavingLater;

// These own what has said goodbye but may still be pointed to by lists or by calls in progress.
std::vector<std::unique_ptr<Behaviour>> goneBehaviours;
std::vector<GameObject*> goneObjects;

// By an order number of their types; equal ones stay as they came.
void sort(std::vector<Behaviour*>& all, int BehaviourType::* order) {
  const auto earlier = [order](const Behaviour* a, const Behaviour* b) { return a->Kind().*order < b->Kind().*order; };
  if (std::is_sorted(all.begin(), all.end(), earlier)) return;
  std::stable_sort(all.begin(), all.end(), earlier);
}

void gather(GameObject& tree, std::vector<Behaviour*>& all) {
  for (const auto& one : tree.Behaviours()) all.push_back(one.get());
  for (Transform* child : tree.transform.Children()) gather(child->gameObject, all);
}

}  // namespace

void Lifecycle::logFault(const Behaviour& one, std::string_view what, const std::exception& exception) {
  Log::Exception(exception, fmt::format("{} on '{}', {}", one.Kind().name, one.Owner().name, what));
}

// The behaviours that take part in one step of the frame, by order. Who becomes active during the step takes part from
// the next one on.
class Lifecycle::Turns {
 public:
  // `flag` is this list's own bit in Behaviour::turns and marks who is in `all` or `joined`.
  // Turning off and on again between steps thus adds no second entry.
  Turns(unsigned char flag, int BehaviourType::* order) : flag(flag), order(order) {}

  void Join(Behaviour& one) {
    if (one.turns & flag) return;
    one.turns |= flag;
    joined.push_back(&one);
  }

  void DropIdle() {
    for (auto* list : {&all, &joined})
      std::erase_if(*list, [this](Behaviour* one) {
        if (!one->running) one->turns &= ~flag;
        return !one->running;
      });
  }

  // Starting comes first, as it may enable others that then join in time for this step. Whoever
  // joins during the loop goes to `joined`, so `all` doesn't change under the iteration. Running
  // is tested for each one just before its call, since an earlier call may have stopped it.
  void Run(void (Behaviour::*step)(), std::string_view name) {
    startWaiting();
    DropIdle();
    all.insert(all.end(), joined.begin(), joined.end());
    sort(all, order);
    joined.clear();
    for (Behaviour* one : all)
      if (one->running && one->started) guarded(*one, name, [&] { (one->*step)(); });
  }

 private:
  unsigned char flag;
  int BehaviourType::* order;
  std::vector<Behaviour*> all, joined;
};

Lifecycle::Turns Lifecycle::fixedUpdates(1, &BehaviourType::updateOrder);
Lifecycle::Turns Lifecycle::updates(2, &BehaviourType::updateOrder);
Lifecycle::Turns Lifecycle::lateUpdates(4, &BehaviourType::lateUpdateOrder);
Lifecycle::Turns Lifecycle::guiCalls(8, &BehaviourType::updateOrder);

void Lifecycle::FixedUpdates() {
  fixedUpdates.Run(&Behaviour::FixedUpdate, "FixedUpdate");
}
void Lifecycle::Updates() {
  updates.Run(&Behaviour::Update, "Update");
}
void Lifecycle::LateUpdates() {
  lateUpdates.Run(&Behaviour::LateUpdate, "LateUpdate");
}
void Lifecycle::GuiCalls() {
  guiCalls.Run(&Behaviour::OnGui, "OnGui");
}

void Lifecycle::settle(std::vector<Behaviour*>& changed) {
  sort(changed, &BehaviourType::updateOrder);
  for (Behaviour* one : changed) settle(*one);
}

void Lifecycle::settle(Behaviour& one) {
  // Awake asks only whether the object is active, while running follows IsActive(). That is
  // evaluated after Awake, which may have changed the flags. Both states are stored before the
  // callbacks, so a nested settle sees the current ones.
  if (!one.awakened && !one.removed && one.owner->activeInHierarchy) {
    one.awakened = true;
    guarded(one, "Awake", [&] { one.Awake(); });
  }
  if (one.running != one.IsActive()) {
    one.running = !one.running;
    if (one.running) {
      // Off and on again before the first Start puts the behaviour in twice; startWaiting skips
      // the second entry because `started` is set by then.
      if (!one.started) waitingForStart.push_back(&one);
      if (one.kind->hasFixedUpdate) fixedUpdates.Join(one);
      if (one.kind->hasUpdate) updates.Join(one);
      if (one.kind->hasLateUpdate) lateUpdates.Join(one);
      if (one.kind->hasGui) guiCalls.Join(one);
      guarded(one, "OnEnable", [&] { one.OnEnable(); });
    } else {
      guarded(one, "OnDisable", [&] { one.OnDisable(); });
    }
  }
  if (!one.owner->activeInHierarchy) one.StopAllRoutines();
}

void Lifecycle::startWaiting() {
  while (!waitingForStart.empty()) {  // starting may wake others
    // The batch is taken out first, so Start may add to the list. Those added run in the next
    // batch, even with a lower order number.
    auto due = std::exchange(waitingForStart, {});
    sort(due, &BehaviourType::updateOrder);
    for (Behaviour* one : due) {
      if (!one->running || one->started) continue;
      one->started = true;
      guarded(*one, "Start", [&] { one->Start(); });
    }
  }
}

void Lifecycle::sayGoodbye(Behaviour& one) {
  // Without an Awake there is no OnDestroy, and clearing the flag keeps it from coming twice.
  if (!std::exchange(one.awakened, false)) return;
  one.started = false;
  guarded(one, "OnDestroy", [&] { one.OnDestroy(); });
}

void Lifecycle::remove(Behaviour& one) {
  // Set before the callbacks, so that a nested removal returns at once and settle doesn't wake it
  // any more.
  if (std::exchange(one.removed, true)) return;
  settle(one);
  one.StopAllRoutines();
  sayGoodbye(one);
  guarded(one, "OnRemoved", [&] { one.OnRemoved(); });
  one.LeaveReferences();
  auto& all = one.owner->behaviours;
  const auto found = std::find_if(all.begin(), all.end(), [&](const auto& other) { return other.get() == &one; });
  goneBehaviours.push_back(std::move(*found));
  all.erase(found);
}

void Lifecycle::destroy(GameObject& tree) {
  tree.asleep = true;
  tree.refreshActive();
  // A goodbye may put others into the tree, or take a child out to let it live on.
  std::vector<Behaviour*> all;
  // Calls change the tree, so it is gathered again until a pass finds nobody left to say goodbye.
  // A child moved out by an earlier goodbye is skipped and lives on.
  for (bool isDone = false; !isDone;) {
    isDone = true;
    all.clear();
    gather(tree, all);
    for (Behaviour* one : all) {
      if (!one->awakened || !one->owner->transform.IsChildOf(tree.transform)) continue;
      sayGoodbye(*one);
      isDone = false;
    }
  }
  tree.transform.leave();
  retire(tree);
  goneObjects.push_back(&tree);
}

void Lifecycle::retire(GameObject& tree) {
  tree.LeaveReferences();
  for (const auto& one : tree.behaviours) {
    one->removed = true;
    one->LeaveReferences();
  }
  for (Transform* child : tree.transform.children) retire(child->gameObject);
}

void Lifecycle::freeGone() {
  if (goneBehaviours.empty() && goneObjects.empty()) return;
  std::erase_if(waitingForStart, [](const Behaviour* one) { return one->removed; });
  // Turns hold plain pointers, which have to go before their behaviours are deleted.
  for (Turns* turns : {&fixedUpdates, &updates, &lateUpdates, &guiCalls}) turns->DropIdle();
  // Behaviours first: they may still look at their object.
  std::exchange(goneBehaviours, {}).clear();
  for (GameObject* one : std::exchange(goneObjects, {})) delete one;
}

void Lifecycle::DestroyRequested() {
  // Requests that are due go into `leaving` and are carried out in this same call.
  std::erase_if(leavingLater, [](const DelayedDestroy& one) {
    if (Time::SinceStart() < one.time) return false;
    if (one.object) one.object->Destroy();
    return true;
  });
  for (std::size_t i = 0; i < leaving.size(); ++i)  // some ask for others in their goodbyes
    if (GameObject* one = leaving[i].Get()) destroy(*one);
  leaving.clear();
  freeGone();
}

void Lifecycle::TakeOutOfScene(GameObject& root) {
  root.asleep = true;
  root.refreshActive();
  root.transform.leave();
}

void Lifecycle::PutIntoScene(GameObject& container) {
  std::vector<Behaviour*> woken;
  // A copy, because leave() changes the list of children.
  for (Transform* one : std::vector(container.transform.children)) {
    one->leave();
    one->enter(roots, nullptr);
  }
  for (std::size_t i = 0; i < roots.size(); ++i) roots[i]->gameObject.spreadActive(true, woken);
  container.Destroy();
  // Waking waits until the roots have been gone through, so an Awake finds the others already in
  // place.
  settle(woken);
}

void Lifecycle::DestroyAll() {
  for (const auto* list : {&roots, &keptRoots})
    for (const Transform* root : *list) root->gameObject.Destroy();
  DestroyRequested();
}

void GameObject::Destroy() {
  if (!std::exchange(destroyRequested, true)) leaving.push_back(this);
}
void GameObject::Destroy(float afterSeconds) {
  leavingLater.push_back({this, Time::SinceStart() + afterSeconds});
}

void Lifecycle::tellAll(std::string_view name, const std::function<void(Behaviour&)>& call) {
  std::vector<Behaviour*> all;
  for (const auto* list : {&roots, &keptRoots})
    for (Transform* root : *list) gather(root->gameObject, all);
  // Gathered beforehand, so the calls may change roots and children; who was stopped meanwhile is
  // skipped.
  for (Behaviour* one : all)
    if (one->running) guarded(*one, name, [&] { call(*one); });
}

void Lifecycle::TellFocus(bool gained) {
  tellAll("OnFocus", [&](Behaviour& one) { one.OnFocus(gained); });
  tellAll("OnPause", [&](Behaviour& one) { one.OnPause(!gained); });
}
void Lifecycle::TellQuit() {
  tellAll("OnQuit", [](Behaviour& one) { one.OnQuit(); });
}

}  // namespace Vesko
