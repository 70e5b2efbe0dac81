#pragma once

namespace Game::RemoteConfigLoader {

// Lays what comes from outside over the built-in settings, before anything reads them.
void Load();

}  // namespace Game::RemoteConfigLoader
