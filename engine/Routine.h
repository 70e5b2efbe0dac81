#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace Vesko {

// Something that takes time, written from top to bottom:
//
//   Routine Show(Entity card) {
//     co_await WaitSeconds(0.5f);
//     co_await Animate(0.3f, [=](float t) { ... });
//     while (card.IsAlive()) co_await Frame();
//   }
//
// Its owner calls `Step` once a frame. A step runs up to the next awaited frame; an awaited routine runs as part of it,
// and when that ends, its caller goes on in the same step. Parameters are taken by value, and a lambda that captures
// is never itself a coroutine: both would outlive what they name.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&&) = default;
  Routine& operator=(Routine&&) = default;

  // True once the routine has ended. What it throws reaches the caller and ends it. The routine may destroy this very
  // object while it runs: its frame lives until the step returns.
  bool Step();
  bool IsDone() const { return !frame || frame->root.done(); }

  // co_await other(): runs it to its end within this one.
  auto operator co_await() && noexcept;

 private:
  struct OwnedFrame {
    explicit OwnedFrame(Handle handle) : root(handle) {}
    OwnedFrame(const OwnedFrame&) = delete;
    ~OwnedFrame() { root.destroy(); }
    Handle root;
  };
  explicit Routine(Handle handle) : frame(std::make_shared<OwnedFrame>(handle)) {}
  std::shared_ptr<OwnedFrame> frame;
};

struct Routine::promise_type {
  Handle caller;  // who awaits this routine; none for the root
  Handle root;    // whom the owner steps
  Handle leaf;    // in the root: the innermost running one
  std::exception_ptr error;

  Routine get_return_object() {
    const Handle self = Handle::from_promise(*this);
    root = leaf = self;
    return Routine(self);
  }
  std::suspend_always initial_suspend() noexcept { return {}; }
  void return_void() noexcept {}
  void unhandled_exception() noexcept { error = std::current_exception(); }

  struct BackToCaller {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle ended) noexcept {
      const promise_type& promise = ended.promise();
      if (!promise.caller) return std::noop_coroutine();
      promise.root.promise().leaf = promise.caller;
      return promise.caller;
    }
    void await_resume() noexcept {}
  };
  BackToCaller final_suspend() noexcept { return {}; }
};

inline auto Routine::operator co_await() && noexcept {
  struct RunToItsEnd {
    Routine inner;
    bool await_ready() { return inner.IsDone(); }
    std::coroutine_handle<> await_suspend(Handle caller) {
      promise_type& promise = inner.frame->root.promise();
      promise.caller = caller;
      promise.root = caller.promise().root;
      promise.root.promise().leaf = inner.frame->root;
      return inner.frame->root;
    }
    void await_resume() {
      if (inner.frame && inner.frame->root.promise().error) std::rethrow_exception(inner.frame->root.promise().error);
    }
  };
  return RunToItsEnd{std::move(*this)};
}

// Ends this frame's step.
struct Frame : std::suspend_always {};

Routine WaitSeconds(float seconds);                               // game time; 0 costs no frame
Routine Until(std::function<bool()> condition);                   // tested at once, then each frame
Routine Animate(float seconds, std::function<void(float)> show);  // each frame with the progress, lastly exactly 1

// Names a routine hosted by a behaviour.
struct RoutineId {
  int number = 0;
  explicit operator bool() const { return number != 0; }
  bool operator==(const RoutineId&) const = default;
};

}  // namespace Vesko
