#pragma once

namespace Vesko {

// Set once, by `--dev`, before anything else starts. Development is what the game does at its maker's desk: saves in
// the preferences, recording always on, purchases simulated. Device is what the player gets.
enum class RunMode { Device, Development };

inline RunMode runMode = RunMode::Device;

inline bool IsDevelopment() {
  return runMode == RunMode::Development;
}

}  // namespace Vesko
