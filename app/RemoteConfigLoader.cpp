/*
 * Lays remote texts over the built-in settings, driven by one table that ties a settings class to
 * its remote key and version. Load goes through the rows in order; for each, overwrite looks up
 * the live instance and passes it to the remote service together with its check. The level lists
 * are derived from two of these classes, so they are rebuilt on the way, once both rows are done.
 * The key lookup reads the same table.
 */
#include "app/RemoteConfigLoader.h"

#include <algorithm>

#include "app/LevelList.h"
#include "engine/Log.h"
#include "services/RemoteConfig.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

// Tunables that may be changed without a new build: the remote text "ad_settings_1" belongs to the first row.
struct RemoteSettingsKey {
  // Has to match the name under which FindSettings knows the class. Otherwise the row is logged as
  // an error and skipped, and the rows after it still load.
  std::string_view settings;  // the class
  std::string_view key;
  int version;  // counts up when old texts no longer fit

  std::string FullKey() const { return fmt::format("{0}_{1}", key, version); }
};

// The order matters for the two level lists: the unique list must stay above the loop list,
// because the rebuild follows directly after the latter.
constexpr RemoteSettingsKey kKeys[] = {
    {"AdSettings", "ad_settings", 1},
    {"EconomySettings", "economy_settings", 1},
    {"HeartSettings", "heart_settings", 1},
    {"LevelListRemoteSettings", "level_list_settings", 4},
    {"LoopLevelListRemoteSettings", "loop_level_list_settings", 1},
    {"MiscSettings", "misc_settings", 2},
    {"SeasonPassSettings", "season_pass_settings", 2},
    {"SeasonPassGiftSettings", "season_pass_gift_settings", 5},
    {"ShopSettings", "shop_settings", 7},
    {"ToolSettings", "tool_settings", 1},
    {"BoosterSettings", "booster_settings", 2},
    {"AdventurersGiftSettings", "adventurers_gift_settings", 1},
    {"WipeOutSettings", "island_quest_settings", 1},
    {"MineDashSettings", "ancient_climb_settings", 1},
    {"DevToolSettings", "dev_tool_settings", 1},
    {"UpdateNotificationSettings", "update_notification_settings", 1},
    {"QuestSettings", "quest_settings", 3},
    {"MissionExpeditionSettings", "mission_expedition_settings", 1},
    {"WinFrenzySettings", "win_frenzy_settings", 1},
    {"GiftFallbackSettings", "gift_fallback_settings", 1},
    {"WebStoreSettings", "web_store_settings", 1},
    {"CollectionRemoteSettings", "collection_remote_settings", 2},
    {"CollectionShopSettings", "collection_shop_settings", 1},
    {"AppleHuntSettings", "apple_hunt_settings", 2},
    {"WelcomeBackGiftSettings", "welcome_back_gift_settings", 1},
    {"SessionEventRemoteSettings", "session_event_settings", 2},
    {"GrandDealRemoteSettings", "grand_deal_offer_settings", 1},
};
// Must equal the class name in the later of the two level list rows. If it matched no row, Load
// would never rebuild the lists.
constexpr std::string_view kLastOfLevelLists = "LoopLevelListRemoteSettings";

void overwrite(const RemoteSettingsKey& row) {
  const SettingsClass* settings = FindSettings(row.settings);
  if (!settings) return Log::Error("[RemoteConfigLoader] there are no settings of the class '{}'", row.settings);
  const RemoteConfigService* service = RemoteConfigService::Instance();
  // Without a service the built-in values simply stay. The check goes along so that a text which
  // can be read but holds unusable values is refused as well.
  if (service && service->FromJsonOverwrite(row.FullKey(), *settings->type, settings->instance(), settings->check))
    Log::Info("[RemoteConfigLoader] {} has been modified in remote config", row.FullKey());
}

}  // namespace

void RemoteConfigLoader::Load() {
  for (const RemoteSettingsKey& row : kKeys) {
    overwrite(row);
    // Runs whether or not a remote text was found, so the lists are also built when only the
    // built-in settings are there.
    if (row.settings == kLastOfLevelLists) LevelListSettings::Init();
  }
}

// The view points into the constant table and stays valid for the whole run. An unknown class is
// logged and gives an empty view.
std::string_view RemoteConfigLoader::FindRemoteKeyFromGlobalSettings(std::string_view settingsClass) {
  const auto found = std::ranges::find(kKeys, settingsClass, &RemoteSettingsKey::settings);
  if (found != std::end(kKeys)) return found->key;
  Log::Error("[RemoteConfigLoader] No remote key found for global settings type: {}", settingsClass);
  return {};
}

}  // namespace Game
