/*
 * Finds scenes by name and changes them in two stages. Load builds one apart from the running
 * scene and keeps it waiting; EnterLoaded later clears the old roots, runs the registered calls
 * and puts the new one in. Asset files come before the sources added in code.
 */
#include "engine/Scenes.h"

#include <algorithm>
#include <utility>

#include "engine/Files.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/NodeTree.h"
#include "engine/ProcessState.h"

namespace Vesko::Scenes {

namespace {

struct Source {
  std::vector<std::string> (*names)();
  Builder build;
};
auto& sources() {
  static std::vector<Source> all;
  return all;
}

auto& enteringCalls() {
  static std::vector<void (*)()> all;
  return all;
}

ProcessState<std::string> activeName;
std::string nextName;
Ref<GameObject> next;

GameObject* build(std::string_view name) {
  if (Files::FindAsset("scenes", name)) {
    // A file that gives no tree ends the search; sources are not asked.
    const GameObject* tree = FindTree("scenes", name);
    return tree ? &CloneAsleep(*tree) : nullptr;
  }
  for (const Source& source : sources()) {
    const std::vector<std::string> names = source.names();
    if (std::ranges::find(names, name) == names.end()) continue;
    GameObject& scene = GameObject::Create(std::string(name));
    // Before the builder runs, so that what it adds stays out of the running scene.
    Lifecycle::TakeOutOfScene(scene);
    if (source.build(name, scene)) return &scene;
    scene.Destroy();
    return nullptr;
  }
  Log::Error("There is no scene '{}'.", name);
  return nullptr;
}

}  // namespace

std::string_view ActiveName() {
  return *activeName;
}

std::vector<std::string> Names() {
  std::vector<std::string> all = Files::AssetNames("scenes");
  for (const Source& source : sources()) {
    const auto some = source.names();
    all.insert(all.end(), some.begin(), some.end());
  }
  std::ranges::sort(all);
  return all;
}
bool Exists(std::string_view name) {
  const std::vector<std::string> names = Names();
  return std::ranges::find(names, name) != names.end();
}

const std::vector<Transform*>& Roots() {
  return Lifecycle::roots;
}

void AddSource(std::vector<std::string> (*names)(), Builder builder) {
  sources().push_back({names, builder});
}

bool Load(std::string_view name) {
  GameObject* scene = build(name);
  if (!scene) return false;
  // Only now, so that a failed load leaves the waiting scene in place.
  if (next) next->Destroy();
  Lifecycle::TakeOutOfScene(*scene);
  next = scene;
  nextName = name;
  return true;
}

void AtEntering(void (*call)()) {
  enteringCalls().push_back(call);
}

void EnterLoaded() {
  if (!next) return;
  // Emptied first, so that a Load during the calls below can wait for the next entering.
  GameObject& scene = *std::exchange(next, {});
  for (const Transform* root : Lifecycle::roots) root->gameObject.Destroy();
  Lifecycle::DestroyRequested();
  *activeName = nextName;
  // The old objects are gone and the name is new, but the scene is not yet in.
  for (const auto call : enteringCalls()) call();
  Lifecycle::PutIntoScene(scene);
}

}  // namespace Vesko::Scenes
