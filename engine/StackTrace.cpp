#include "engine/StackTrace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <memory>

namespace Vesko {

namespace {

struct Frames {
  std::array<void*, 32> at;
  int count = 0;
};
thread_local Frames lastThrow;

}  // namespace

std::string StackOfLastException() {
  std::string text;
  for (int i = 1; i < lastThrow.count; ++i) {
    Dl_info info{};
    if (!dladdr(lastThrow.at[static_cast<std::size_t>(i)], &info) || !info.dli_sname) continue;
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr), std::free);
    text += fmt::format("  {}\n", name ? name.get() : info.dli_sname);
    if (std::string_view(info.dli_sname) == "main") break;
  }
  return text;
}

}  // namespace Vesko

// Stands before the function that every throw calls, since a stack is gone by the time somebody catches. The address
// sanitizer has put its own there.
#if !__has_feature(address_sanitizer)
extern "C" void __cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
  using Throw = void (*)(void*, std::type_info*, void (*)(void*));
  static const Throw real = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  auto& frames = Vesko::lastThrow;
  frames.count = backtrace(frames.at.data(), static_cast<int>(frames.at.size()));
  real(exception, type, destroy);
  std::abort();
}
#endif
