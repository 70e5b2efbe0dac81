#pragma once
#include <string_view>

namespace Game {

enum class AppVersionComparisonResult { Equal, FirstIsOlder, SecondIsOlder };

// "1.10" is newer than "1.9", and "2.0" the same as "2.0.0". Throws std::invalid_argument for parts that are no
// numbers.
namespace VersionComparer {
AppVersionComparisonResult CompareAppVersions(std::string_view firstVersion, std::string_view secondVersion);
bool IsOlderVersion(std::string_view baseVersion, std::string_view version);
}  // namespace VersionComparer

}  // namespace Game
