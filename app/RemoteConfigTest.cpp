/*
 * Feeds texts to RemoteConfigLoader through a test handler and looks at the live settings
 * afterwards: faulty texts must leave no trace, good ones must arrive. Each test loads the
 * services first, then sets up the handler, and only then calls Load, which reads from it.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/GrandDeal/GrandDealSettings.h"
#include "app/RemoteConfigLoader.h"
#include "engine/Json.h"
#include "services/ServiceProvider.h"
#include "services/Settings.h"
#include "tests/LogCapture.h"
#include "tests/TestRemoteConfigHandler.h"

using namespace Game;
using namespace Vesko;

namespace {

// Comparing the whole instance as text catches a change in any field that is written, not only in
// those a case names.
std::string Written(const SettingsClass& settings) {
  return WriteJson(*settings.type, settings.instance(), Dialect::Engine);
}

TEST(RemoteConfig, ATextThatWouldBreakTheGameChangesNothing) {
  struct Case {
    const char *settings, *file, *text;
  };
  // The first three rows put a new completeReward ahead of the faulty part, so a text applied
  // halfway could be noticed. Others hold values that are fine alone and wrong together, such as 2
  // hearts at most where 3 are required to play.
  const Case cases[] = {
      {"EconomySettings", "economy_settings_1", R"({"completeReward": 50, "revivePrices": []})"},
      {"EconomySettings", "economy_settings_1", R"({"completeReward": 50, "revivePrices": [80, -100]})"},
      {"EconomySettings", "economy_settings_1", R"({"completeReward": 50, "revivePrices": [80,)"},
      {"EconomySettings", "economy_settings_1", R"({"completeReward": 100, "completeRewardWithBonus": 60})"},
      {"HeartSettings", "heart_settings_1", R"({"maxAmount": 0})"},
      {"HeartSettings", "heart_settings_1", R"({"maxAmount": 2, "heartRequiredToPlay": 3})"},
      {"ToolSettings", "tool_settings_1", R"({"toolSettingsData": {"keys": [0], "values": [{"price": 5}]}})"},
      {"ToolSettings", "tool_settings_1", R"({"toolCountPerPurchase": -3})"},
      {"BoosterSettings", "booster_settings_2", R"({"boosterSettingsTable": {"keys": [], "values": []}})"},
      {"WinFrenzySettings", "win_frenzy_settings_1", R"({"winFrenzyType": 4})"},
      {"AppleHuntSettings", "apple_hunt_settings_2", R"({"rankGifts": [{"gift": {"gifts": [{"giftType": 99}]}}]})"},
      {"ToolSettings", "tool_settings_1",
       R"({"toolSettingsData": {"keys": [0, 1, 2, 9], "values": [{}, {}, {}, {}]}})"},
      {"GiftFallbackSettings", "gift_fallback_settings_1", R"({"giftFallbacks": []})"},
  };
  ServiceProvider::LoadServices();
  for (const auto& [name, file, text] : cases) {
    // FindSettings gives null for an unknown class, so each name in the table has to be a real
    // one.
    const SettingsClass& settings = *FindSettings(name);
    const std::string before = Written(settings);
    settings.check(settings.instance());  // or the built-in values were refused, too
    // Made anew in each round, so that Load meets the text of this case alone.
    const TestRemoteConfigHandler remote({{file, text}});
    LogCapture log;
    RemoteConfigLoader::Load();
    EXPECT_EQ(Written(settings), before) << text;
    // The refusal must be reported once, under the full key with its version.
    EXPECT_EQ(log.Count(fmt::format("for key {} with", file)), 1) << text;
  }
}

TEST(RemoteConfig, ADealMayBeForAllWhoPaidMoreThanASum) {
  ServiceProvider::LoadServices();
  // A copy: the live settings stay as they are until Load brings the text in.
  GrandDealRemoteSettings wanted = GrandDealRemoteSettings::Get();
  // The upper bound of -1 lies below the lower one of 50, and the check has to accept that.
  ReadJson(R"({"groupId": "whales", "conditionConfigs":
               [{"conditionConfig": {"type": "LTVConditionConfig", "minLTV": 50, "maxLTV": -1}}]})",
           wanted.grandDealGroups[0], Dialect::Authored);
  TestRemoteConfigHandler remote;
  remote.OverrideRemoteConfig(wanted);
  RemoteConfigLoader::Load();
  // A refused text would have left the old group id in place.
  EXPECT_EQ(GrandDealRemoteSettings::Get().grandDealGroups[0].groupId, "whales");
}

TEST(RemoteConfig, ATextWithoutVersionServesEveryVersion) {
  ServiceProvider::LoadServices();
  TestRemoteConfigHandler remote;
  EconomySettings economy = GlobalSettings<EconomySettings>::Instance();
  // Adding to the present value makes sure that the wanted one differs from it, so the comparison
  // cannot pass by chance.
  economy.completeReward += 7;
  remote.OverrideRemoteConfig(economy);
  LogCapture log;
  RemoteConfigLoader::Load();
  EXPECT_EQ(GlobalSettings<EconomySettings>::Instance().completeReward, economy.completeReward);
  // Load asks for the key with its version, economy_settings_1, and the handler answers with the
  // text that is stored without one.
  EXPECT_TRUE(log.Has("[TestRemoteConfigHandler] Config override config found for key: economy_settings"));
  // Only a version may be dropped from a key. Another ending makes it a different key, for which
  // there is no text.
  EXPECT_FALSE(remote.Text("economy_settings_old")) << "that is no version";
}

}  // namespace
