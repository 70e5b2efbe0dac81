#pragma once
#include <string>

#include "engine/Files.h"

// A developer's log file. Until it is known whether there is a developer, all messages since the start of the process
// wait in memory. Callable from any thread.
namespace Game::Logger {

void StartInit();          // before all else that might write to the log
void Init(bool trackLog);  // begins the file with what has waited, or drops that

Vesko::Files::Path LogFilePath();  // empty until there is one
std::string ReadFullLog();
void DeleteLog();

}  // namespace Game::Logger
