/*
 * Turns the text of a log back into entries. A line that matches the header begins an entry, and
 * other lines join the Content of the entry before them, which keeps stack traces and longer
 * messages together.
 */
#include "devtools/Log/LogBlockParser.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <regex>

namespace Game::Logging::LogBlockParser {

namespace {

// A line ends at a line feed, a carriage return or both.
std::vector<std::string_view> splitLines(std::string_view text) {
  std::vector<std::string_view> lines;
  while (!text.empty()) {
    // Without a further line break the search gives npos, which min turns into the end of the
    // text.
    const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    lines.push_back(text.substr(0, end));
    text.remove_prefix(end);
    // Taken as one break, so "a\r\nb" gives two lines and no empty one between them.
    if (text.starts_with("\r\n"))
      text.remove_prefix(2);
    else if (!text.empty())
      text.remove_prefix(1);
  }
  return lines;
}

std::optional<ParsedLog> readHeader(std::string_view line) {
  // Only the beginning is left to the expression: its depth grows with the text.
  static const std::regex kBeginning(
      R"(\[(Log|Error|Exception|Warning|Assert)\s+(\d{2}[./]\d{2}-\d{2}:\d{2}:\d{2})\s+(\d+)\]:\s?)");
  constexpr std::size_t kLongest = 100;
  std::cmatch found;
  const char* const end = line.data() + std::min(line.size(), kLongest);
  // The match must start at the line's first character. The limit of 100 holds only for the
  // header; the message is later cut from the whole line.
  if (!std::regex_search(line.data(), end, found, kBeginning, std::regex_constants::match_continuous))
    return std::nullopt;
  ParsedLog entry{ParseKind(found[1].str()), found[2]};
  // A number that doesn't fit, such as 99999999999, becomes 0 and the entry is kept.
  if (std::from_chars(found[3].first, found[3].second, entry.Counter).ec != std::errc()) entry.Counter = 0;
  entry.Message = line.substr(static_cast<std::size_t>(found.length()));
  entry.Content = entry.Message;
  return entry;
}

}  // namespace

std::vector<ParsedLog> Parse(std::string_view text) {
  std::vector<ParsedLog> entries;
  for (const std::string_view line : splitLines(text)) {
    if (auto entry = readHeader(line))
      entries.push_back(std::move(*entry));
    else if (!entries.empty())
      entries.back().Content.append("\n").append(line);
  }
  // For Content made of white space alone the search gives npos, and adding 1 wraps to 0, so all
  // of it is erased.
  for (ParsedLog& entry : entries) entry.Content.erase(entry.Content.find_last_not_of(" \t\n\v\f\r") + 1);
  return entries;
}

LogKind ParseKind(std::string_view name) {
  constexpr std::string_view kNames[] = {"Log", "Error", "Exception", "Warning", "Assert"};
  // The position in kNames is the value of LogKind, so both must keep the same order. An unknown
  // name gives the position past the last, 5, which is Unknown.
  return static_cast<LogKind>(std::ranges::find(kNames, name) - std::begin(kNames));
}

}  // namespace Game::Logging::LogBlockParser
