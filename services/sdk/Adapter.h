#pragma once
#include <functional>

#include "engine/Object.h"

namespace SDK {

// A way out of the game: `T` lists the calls, and its `Local()` is a version that needs nothing but this machine. A
// maker's package takes its place by deriving from T; tests and the development tools do the same.
template <class T>
class Adapter {
 public:
  static T& Instance() { return replacement ? *replacement : T::Local(); }
  static void Replace(T& other) { replacement = &other; }  // as long as it lives

  virtual ~Adapter() {
    if (replacement == this) replacement = nullptr;
  }

 private:
  static inline T* replacement = nullptr;
};

// How services and handlers listen to adapters, which outlive them.
template <class T, class Result, class... Args>
std::function<Result(Args...)> WhileAlive(T& self, Result (T::*call)(Args...)) {
  return [self = Vesko::Ref<T>(self), call](Args... args) { return self ? ((*self).*call)(args...) : Result(); };
}

}  // namespace SDK
