/*
 * Keeps the table of behaviour types by name and runs the routines that behaviours host. All
 * routines share one list: starting one appends it and takes its first step at once, StepRoutines
 * gives the others a step a frame, and stopping only clears the host. Entries leave the list at
 * the end of StepRoutines alone, so an index stays good while routines start and stop each other.
 */
#include "engine/Behaviour.h"

#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <unordered_map>

#include "engine/GameObject.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace Vesko {

namespace {

// Inside a function, so that it exists as soon as the first static constant of some .cpp enters
// its type.
auto& typesByName() {
  static std::unordered_map<std::string_view, const BehaviourType*> all;
  return all;
}

struct HostedRoutine {
  RoutineId id;
  Behaviour* host;  // nullptr once it has ended
  Routine routine;
  int lastStep;  // the frame
};
std::vector<HostedRoutine> hosted;

}  // namespace

bool EnterBehaviourType(const BehaviourType& type) {
  const auto [entry, isNew] = typesByName().emplace(type.name, &type);
  // The same description may enter twice; only another one under its name is a clash.
  if (!isNew && entry->second != &type) {
    // Scene files could not tell them apart. Nobody could catch an exception yet.
    fmt::print(stderr, "Two classes of behaviours are named {}: rename one.\n", type.name);
    std::abort();
  }
  return true;
}

const BehaviourType* FindBehaviourType(std::string_view name) {
  const auto found = typesByName().find(name);
  return found == typesByName().end() ? nullptr : found->second;
}

Transform& Behaviour::transform() const {
  return owner->transform;
}

bool Behaviour::IsActive() const {
  return enabled && !removed && owner->ActiveInHierarchy();
}

void Behaviour::SetEnabled(bool value) {
  enabled = value;
  Lifecycle::settle(*this);
}

RoutineId Behaviour::StartRoutine(Routine routine) {
  if (removed || !owner->ActiveInHierarchy()) {
    Log::Error("{} on '{}' can't start a routine: its object is switched off.", kind->name, owner->name);
    return {};
  }
  static int lastNumber = 0;
  const RoutineId id{++lastNumber};
  hostsRoutines = true;
  hosted.push_back({id, this, std::move(routine), 0});
  Lifecycle::stepRoutine(hosted.size() - 1);
  return id;
}

void Behaviour::StopRoutine(RoutineId id) {
  for (HostedRoutine& one : hosted) {
    if (one.id != id || one.host != this) continue;
    one.host = nullptr;
    const Routine stopped = std::move(one.routine);  // ends last: what it holds may start and stop others
    return;
  }
}

void Behaviour::StopAllRoutines() {
  // Spares the walk through the list for a behaviour that has started none since the last call.
  if (!std::exchange(hostsRoutines, false)) return;
  for (std::size_t i = 0; i < hosted.size(); ++i)
    if (hosted[i].host == this) StopRoutine(hosted[i].id);
}

void Lifecycle::stepRoutine(std::size_t index) {
  // Marked before the step, so StepRoutines passes over a routine that was started in this frame.
  hosted[index].lastStep = Time::FrameCount();
  Behaviour& host = *hosted[index].host;
  // Outside the list while it runs, as it may start others or stop itself.
  Routine running = std::move(hosted[index].routine);
  // Stays true when the step throws, so a routine that failed isn't tried again.
  bool ended = true;
  guarded(host, "in a routine", [&] { ended = running.Step(); });
  // Looked up by index again, as the step may have made the list grow and move. If the routine
  // stopped itself, its host is gone and it ends with this function.
  if (ended) hosted[index].host = nullptr;
  if (hosted[index].host) hosted[index].routine = std::move(running);
}

void Lifecycle::StepRoutines() {
  for (std::size_t i = 0; i < hosted.size(); ++i)
    if (hosted[i].host && hosted[i].lastStep != Time::FrameCount()) stepRoutine(i);
  std::erase_if(hosted, [](const HostedRoutine& one) { return !one.host; });
}

}  // namespace Vesko
