#pragma once
#include <string_view>

namespace Game::RemoteConfigLoader {

// Lays what comes from outside over the built-in settings, before anything reads them.
void Load();

// Which text that is for a class, without its version; empty when there is none.
std::string_view FindRemoteKeyFromGlobalSettings(std::string_view settingsClass);

}  // namespace Game::RemoteConfigLoader
