#pragma once
#include <string>
#include <string_view>
#include <vector>

// Reads a log file back into its entries.
namespace Game::Logging {

enum class LogKind { Log, Error, Exception, Warning, Assert, Unknown };

struct ParsedLog {
  LogKind Kind = LogKind::Unknown;
  std::string DateRaw;  // as it was written
  int Counter = 0;
  std::string Message;  // the rest of its first line
  std::string Content;  // all of it, without that line's beginning
};

namespace LogBlockParser {
std::vector<ParsedLog> Parse(std::string_view text);  // what stands before the first entry is left out
LogKind ParseKind(std::string_view name);
}  // namespace LogBlockParser

}  // namespace Game::Logging
