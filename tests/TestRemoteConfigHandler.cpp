/*
 * Answers requests for remote texts from a map of overrides first, and passes on to Local() what
 * the map does not have.
 */
#include "tests/TestRemoteConfigHandler.h"

#include <algorithm>

#include "engine/Log.h"

using Vesko::Log::Info;

TestRemoteConfigHandler::TestRemoteConfigHandler(std::map<std::string, std::string, std::less<>> overrides)
    : configOverrides(std::move(overrides)) {
  std::string keys;
  for (const auto& [key, text] : configOverrides) keys += (keys.empty() ? "" : ", ") + key;
  if (keys.empty())
    Info("[TestRemoteConfigHandler] No config overrides found");
  else
    Info("[TestRemoteConfigHandler] Config overrides found: {}", keys);
  Replace(*this);
}

void TestRemoteConfigHandler::OverrideRemoteConfig(std::string_view key, std::string text) {
  configOverrides.insert_or_assign(std::string(key), std::move(text));
}

std::optional<std::string> TestRemoteConfigHandler::Text(std::string_view key) {
  // A version is a last '_' with only digits after it: economy_settings_1 has one,
  // economy_settings has none.
  const std::size_t version = key.rfind('_');
  const bool hasVersion =
      version != key.npos && version + 1 < key.size() &&
      std::ranges::all_of(key.substr(version + 1), [](char one) { return one >= '0' && one <= '9'; });
  // The exact key goes first, then the key without its version, so an override for
  // economy_settings also answers economy_settings_1. A key without a version is just looked up
  // twice.
  for (const std::string_view name : {key, hasVersion ? key.substr(0, version) : key}) {
    const auto found = configOverrides.find(name);
    if (found == configOverrides.end()) continue;
    Info("[TestRemoteConfigHandler] Config override config found for key: {}", name);
    return found->second;
  }
  return Local().Text(key);
}
