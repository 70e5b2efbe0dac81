#pragma once
#include <string>
#include <string_view>

#include "engine/Files.h"

namespace Game {

// How somebody who tries the game has won a level. Each won level of a developer adds a row to a table, from which time
// limits can be set.
struct VeskoTestData {
  static constexpr std::string_view CSVFields = "LevelNo,FailCount,RestartCount,TimeToComplete";

  int levelNo = 0;
  int failCount = 0;     // bought off in the attempt that won
  int restartCount = 0;  // attempts before it
  float timeToComplete = 0;

  std::string GetCSV() const;
  static VeskoTestData FromCSV(std::string_view line);  // throws std::runtime_error

  static Vesko::Files::Path Table();
};

}  // namespace Game
