#pragma once
#include <span>
#include <string>
#include <string_view>

#include "engine/Type.h"

namespace Game {

// Tunables that may be changed without a new build: the remote text "economy_settings_1" is laid over them at start-up.
struct RemoteSettingsKey {
  const Vesko::Type* settings;
  std::string_view key;
  int version;  // counts up when old texts no longer fit
  void (*overwrite)(const std::string& fullKey);

  std::string FullKey() const;
};

namespace RemoteConfigLoader {

void Load();  // before anything reads the settings
std::span<const RemoteSettingsKey> GetAllRemoteKeys();
std::string_view FindRemoteKeyFromGlobalSettings(
    const Vesko::Type& settings);  // without version; empty if there is none

}  // namespace RemoteConfigLoader

}  // namespace Game
