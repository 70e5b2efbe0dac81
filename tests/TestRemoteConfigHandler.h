#pragma once
#include <map>
#include <string>
#include <string_view>

#include "app/RemoteConfigLoader.h"
#include "engine/Json.h"
#include "services/sdk/RemoteTexts.h"

// Remote texts of a test's own, as long as it lives. What it does not have is asked of the usual ones.
//
//   TestRemoteConfigHandler remote({{"economy_settings_1", R"({"completeReward": 50})"}});
//   remote.OverrideRemoteConfig(HeartSettings{.maxAmount = 7});   // whatever the version of their key
//   RemoteConfigLoader::Load();
class TestRemoteConfigHandler final : public SDK::RemoteTexts {
 public:
  explicit TestRemoteConfigHandler(std::map<std::string, std::string, std::less<>> overrides = {});

  void OverrideRemoteConfig(std::string_view key, std::string text);
  template <class... Settings>
  void OverrideRemoteConfig(const Settings&... settings) {
    (OverrideRemoteConfig(Game::RemoteConfigLoader::FindRemoteKeyFromGlobalSettings(Vesko::TypeOf<Settings>().name),
                          WriteJson(settings, Vesko::Dialect::Engine)),
     ...);
  }

  std::optional<std::string> Text(std::string_view key) override;

 private:
  std::map<std::string, std::string, std::less<>> configOverrides;
};
