/*
 * Lets one menu task run at a time and picks the most urgent request when the place is free.
 * Requests pile up until StartNewTask, and EndTask clears the place for the next one.
 */
#include "app/menu/Scheduler.h"

#include <algorithm>

#include "engine/Log.h"

using namespace Vesko;

namespace Game {

namespace {

// A function, as features make their tasks before main() begins.
std::vector<std::string>& Names() {
  static std::vector<std::string> names;
  return names;
}

}  // namespace

TaskId TaskId::New(std::string name, int priority) {
  Names().push_back(std::move(name));
  // Ids start at 1, one above the index of the name. Id 0 has no name, and looking it up throws.
  return {static_cast<int>(Names().size()), priority};
}

std::string_view TaskId::TaskIdToName(int id) {
  return Names().at(static_cast<std::size_t>(id) - 1);
}

bool Scheduler::StartNewTask() {
  // The requests are dropped even when a task is running, so whoever still wants a turn must ask
  // again.
  const std::vector<TaskId> asked = std::exchange(requests, {});
  if (HasRunningTask() || asked.empty()) return false;
  currentTask = *std::ranges::min_element(asked, {}, &TaskId::priority);  // of equal ones the first
  return true;
}

void Scheduler::EndTask(TaskId task) {
  if (IsScheduled(task))
    currentTask = {};
  else
    Log::Error("Only current task can be completed");
}

// The scheduler is held by reference across the wait, so it must outlive the routine.
Routine ScheduleUtils::EndTaskWhenPopupIsDestroyed(Ecs::Entity popup, Scheduler& scheduler, TaskId task) {
  co_await UntilGone(popup);
  scheduler.EndTask(task);
}

}  // namespace Game
