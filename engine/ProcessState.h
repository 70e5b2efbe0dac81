#pragma once
#include <memory>
#include <utility>

// What the game keeps outside of its scenes: a counter, a cache, a "shown once". Each test and each recording begins in
// a new process, as far as the game can tell; state of these types takes part by itself:
//
//   ProcessState<int> hintsShown;  // in an unnamed namespace; in a class: static inline
//
//   if (++*hintsShown == 1) showHint();
//
// It begins as T{}: other values are defaults of a struct. Not for what is entered before main() runs, what the machine
// tells (window, screen), and caches that only hold files of the build. Where the new beginning needs a lock or a call:
//
//   const AtNewProcess silence([] { StopAllVoices(); });
namespace Vesko {

class Renewable {
 public:
  static void RenewAll() {
    for (Renewable* one = first; one; one = one->next) one->renew();
  }
  Renewable(const Renewable&) = delete;

 protected:
  Renewable() : next(std::exchange(first, this)) {}
  ~Renewable() = default;

 private:
  virtual void renew() = 0;
  Renewable* next;
  static inline constinit Renewable* first = nullptr;
};

template <class T>
class ProcessState final : Renewable {
 public:
  T& operator*() { return value; }
  T* operator->() { return &value; }

 private:
  void renew() override {
    std::destroy_at(&value);
    std::construct_at(&value);
  }
  T value{};
};

class AtNewProcess final : Renewable {
 public:
  explicit AtNewProcess(void (*call)()) : call(call) {}

 private:
  void renew() override { call(); }
  void (*call)();
};

}  // namespace Vesko
