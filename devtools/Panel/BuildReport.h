#pragma once
#include <cstdint>
#include <string>

#include "engine/Fields.h"

namespace Game {

// How this build came to be, as CMake has written it beside the program. Name, version and commit are in
// System::ApplicationInfo.
struct EasyBuildReport {
  std::string buildMachineName, platform, buildNotes, branch, gitStatus, buildOptions;
  std::int64_t buildTime = 0;  // seconds since 1970

  static const EasyBuildReport& GetReport();
  std::string ToString() const;  // a line for each, for the log
};
VES_FIELDS(EasyBuildReport, buildMachineName, platform, buildNotes, branch, gitStatus, buildOptions, buildTime)

}  // namespace Game
