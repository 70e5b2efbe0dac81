#include "app/RemoteConfigLoader.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartData.h"
#include "app/Ads.h"
#include "app/LevelList.h"
#include "app/MiscSettings.h"
#include "app/menu/UpdateNotificationPopupSystem.h"
#include "engine/Log.h"
#include "services/RemoteConfig.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

template <class Settings>
RemoteSettingsKey row(std::string_view key, int version) {
  return {&TypeOf<Settings>(), key, version, [](const std::string& fullKey) {
            const RemoteConfigService* service = RemoteConfigService::Instance();
            if (service && service->FromJsonOverwrite(fullKey, GlobalSettings<Settings>::Instance()))
              Log::Info("[RemoteConfigLoader] {} has been modified in remote config", fullKey);
          }};
}

constexpr std::size_t kKeysBeforeLevelList = 5;
const RemoteSettingsKey kKeys[] = {
    row<SDK::AdSettings>("ad_settings", 1),
    row<EconomySettings>("economy_settings", 1),
    row<HeartSettings>("heart_settings", 1),
    row<LevelListRemoteSettings>("level_list_settings", 4),
    row<LoopLevelListRemoteSettings>("loop_level_list_settings", 1),
    row<MiscSettings>("misc_settings", 2),
    row<UpdateNotificationSettings>("update_notification_settings", 1),
};

}  // namespace

std::string RemoteSettingsKey::FullKey() const {
  return fmt::format("{0}_{1}", key, version);
}

void RemoteConfigLoader::Load() {
  const std::span keys(kKeys);
  for (const RemoteSettingsKey& row : keys.first(kKeysBeforeLevelList)) row.overwrite(row.FullKey());
  LevelListSettings::Init();
  for (const RemoteSettingsKey& row : keys.subspan(kKeysBeforeLevelList)) row.overwrite(row.FullKey());
}

std::span<const RemoteSettingsKey> RemoteConfigLoader::GetAllRemoteKeys() {
  return kKeys;
}

std::string_view RemoteConfigLoader::FindRemoteKeyFromGlobalSettings(const Type& settings) {
  const auto found = std::ranges::find(kKeys, &settings, &RemoteSettingsKey::settings);
  if (found != std::end(kKeys)) return found->key;
  Log::Error("[RemoteConfigLoader] No remote key found for global settings type: {}", settings.name);
  return {};
}

}  // namespace Game
