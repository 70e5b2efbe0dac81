/*
 * Compares two dotted texts number by number, taking one part off each per round until they differ
 * or both are used up. Parts behind the first difference are never parsed: "1.2" against "1.3.x"
 * gives FirstIsOlder and doesn't throw.
 */
#include "app/VersionComparer.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

namespace Game {

namespace {

// The next part, which is taken off the text; 0 behind its end.
int takePart(std::string_view& version) {
  // A null pointer marks a text that is used up. An empty rest behind a dot still points into the
  // text, so the second part of "1." is parsed and throws.
  if (version.data() == nullptr) return 0;
  const std::size_t dot = version.find('.');
  const std::string_view part = version.substr(0, dot);
  version = dot == version.npos ? std::string_view() : version.substr(dot + 1);
  int number = 0;
  const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
  if (error != std::errc() || end != part.data() + part.size())
    throw std::invalid_argument(fmt::format("'{}' is no part of a version", part));
  return number;
}

}  // namespace

AppVersionComparisonResult VersionComparer::CompareAppVersions(std::string_view first, std::string_view second) {
  // The shorter text goes on with zeros: "2" against "2.0.1" compares 2 with 2, 0 with 0 and 0
  // with 1.
  while (first.data() || second.data()) {
    const int one = takePart(first), other = takePart(second);
    if (one < other) return AppVersionComparisonResult::FirstIsOlder;
    if (one > other) return AppVersionComparisonResult::SecondIsOlder;
  }
  return AppVersionComparisonResult::Equal;
}

bool VersionComparer::IsOlderVersion(std::string_view baseVersion, std::string_view version) {
  return CompareAppVersions(baseVersion, version) == AppVersionComparisonResult::SecondIsOlder;
}

}  // namespace Game
