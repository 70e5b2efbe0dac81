#pragma once
#include <span>
#include <string>
#include <string_view>

namespace Game {

// Tunables that may be changed without a new build: the remote text "economy_settings_1" is laid over them at start-up.
struct RemoteSettingsKey {
  std::string_view settings;  // the class
  std::string_view key;
  int version;  // counts up when old texts no longer fit

  std::string FullKey() const;
};

namespace RemoteConfigLoader {

void Load();  // before anything reads the settings
std::span<const RemoteSettingsKey> GetAllRemoteKeys();
std::string_view FindRemoteKeyFromGlobalSettings(std::string_view settingsClass);  // no version; empty: there is none

}  // namespace RemoteConfigLoader

}  // namespace Game
