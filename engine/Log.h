#pragma once
#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

// Callable from any thread.
namespace Vesko::Log {

enum class Level { Info, Warning, Error, Assert, Exception };

void Write(Level, std::string_view message, std::string_view stack = {});

template <class... Args>
void Info(fmt::format_string<Args...> text, Args&&... args) {
  Write(Level::Info, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> text, Args&&... args) {
  Write(Level::Warning, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> text, Args&&... args) {
  Write(Level::Error, fmt::format(text, std::forward<Args>(args)...));
}
void Exception(const std::exception&, std::string_view where);

void SetPrinting(bool);  // on the terminal; hooks are called all the same

// Called on the thread that writes; returns a number for RemoveHook.
using Hook = std::function<void(Level, std::string_view message, std::string_view stack)>;
int AddHook(Hook);
void RemoveHook(int);

}  // namespace Vesko::Log
