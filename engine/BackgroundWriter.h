#pragma once
#include <functional>
#include <future>

namespace Vesko {

// Writes something again and again on another thread: a frame must not wait for the disk.
class BackgroundWriter {
 public:
  // Call it every frame. When something has changed and the last write is done, `collect` gathers what to write and
  // returns the call that writes it. `changed` is cleared then, and set again when that call failed.
  void Update(bool& changed, const std::function<std::function<bool()>()>& collect) {
    constexpr int kFramesBetweenTries = 60;
    if (framesToWait > 0) return void(--framesToWait);
    if (last.valid() && last.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    if (!Finish()) {
      changed = true;
      framesToWait = kFramesBetweenTries;
    } else if (changed) {
      last = std::async(std::launch::async, collect());
      changed = false;
    }
  }

  // Waits for the last one; false when it failed. The next `Update` writes without delay.
  bool Finish() {
    framesToWait = 0;
    return !last.valid() || last.get();
  }

 private:
  std::future<bool> last;
  int framesToWait = 0;
};

}  // namespace Vesko
