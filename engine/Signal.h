#pragma once
#include <functional>
#include <utility>
#include <vector>

namespace Vesko {

// A list of listeners. One may add or remove others, or itself, while it is being called; added ones hear the next
// call.
template <class... Args>
class Signal {
 public:
  using Listener = std::function<void(Args...)>;

  Signal() = default;
  Signal(const Signal&) {}  // listeners belong to one object: a copy starts with none
  Signal& operator=(const Signal&) { return *this; }

  int Add(Listener listener) {
    listeners.push_back({++lastId, std::move(listener)});
    return lastId;
  }
  void Remove(int id) {
    for (auto& one : listeners)
      if (one.id == id) one = {};
    if (depth == 0) sweep();
  }
  void Clear() {
    for (auto& one : listeners) one = {};
    if (depth == 0) sweep();
  }

  void operator()(Args... args) {
    struct Depth {
      Signal& signal;
      explicit Depth(Signal& s) : signal(s) { ++signal.depth; }
      ~Depth() {
        if (--signal.depth == 0) signal.sweep();
      }
    } guard(*this);
    const std::size_t count = listeners.size();
    for (std::size_t i = 0; i < count; ++i) {
      if (!listeners[i].id) continue;
      const Listener call = listeners[i].call;  // a copy: the call may add listeners, which moves them
      call(args...);
    }
  }

 private:
  struct Entry {
    int id = 0;
    Listener call;
  };
  void sweep() {
    std::erase_if(listeners, [](const Entry& one) { return one.id == 0; });
  }
  std::vector<Entry> listeners;
  int lastId = 0, depth = 0;
};

}  // namespace Vesko
