/*
 * Resumes the innermost waiting routine of a chain, and builds waits as loops over frame times.
 */
#include "engine/Routine.h"

#include <algorithm>

#include "engine/Time.h"

namespace Vesko {

bool Routine::Step() {
  if (IsDone()) return true;
  // Keeps the frame alive if the routine empties the object it is stepped through.
  const std::shared_ptr<OwnedFrame> alive = frame;
  const Handle root = alive->root;
  root.promise().leaf.resume();
  if (!root.done()) return false;
  if (root.promise().error) std::rethrow_exception(std::exchange(root.promise().error, nullptr));
  return true;
}

Routine WaitSeconds(float seconds) {
  for (float elapsed = 0; elapsed < seconds;) {
    // The first frame's time counts already, before any waiting.
    elapsed += Time::Delta();
    co_await Frame();
  }
}

Routine Until(std::function<bool()> condition) {
  while (!condition()) co_await Frame();
}

Routine Animate(float seconds, std::function<void(float)> show) {
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Time::Delta();
    show(std::min(elapsed / seconds, 1.0f));
    co_await Frame();
  }
}

}  // namespace Vesko
