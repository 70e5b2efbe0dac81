#pragma once
#include <fmt/format.h>

#include <string>

#include "services/DateTime.h"

// How the panel's pages write what they show.
namespace Game {

inline std::string TimeText(Vesko::DateTime time) {
  const auto [year, month, day, hour, minute, second] = time.Calendar();
  return fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", day, month, year, hour, minute, second);
}

inline const char* YesNo(bool value) {
  return value ? "True" : "False";
}

}  // namespace Game
