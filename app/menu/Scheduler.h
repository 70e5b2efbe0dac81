#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/Coroutines.h"

namespace Game {

// Something that a feature shows by itself when the player comes to the main menu. Features hold theirs as constants.
struct TaskId {
  int id = 0;        // 0: none
  int priority = 0;  // lower ones go first

  static TaskId New(std::string name, int priority = 0);
  static std::string_view TaskIdToName(int id);
  bool IsNull() const { return id == 0; }
  bool operator==(const TaskId& other) const { return id == other.id; }
};

// Lets one task run at a time. In a turn all features ask for theirs, one is chosen, and the others ask again later.
class Scheduler {
 public:
  void Schedule(TaskId task) { requests.push_back(task); }
  bool StartNewTask();  // ends the turn; false when nothing begins
  bool IsScheduled(TaskId task) const { return currentTask == task; }
  void EndTask(TaskId);

  TaskId CurrentTask() const { return currentTask; }
  int RequestCount() const { return static_cast<int>(requests.size()); }
  bool HasRunningTask() const { return !currentTask.IsNull(); }

 private:
  std::vector<TaskId> requests;  // in the order in which they came
  TaskId currentTask;
};

namespace ScheduleUtils {
Vesko::Routine EndTaskWhenPopupIsDestroyed(Vesko::Ecs::Entity popup, Scheduler& scheduler, TaskId task);
}

}  // namespace Game
