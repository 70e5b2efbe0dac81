/*
 * Checks how a settings object gets its values: from its own file on first use, from a remote text
 * laid over it, and from another file that a scene names. The fixture writes these files into the
 * persistent folder and drops the loaded object, so that each test starts from the file again. The
 * tests then compare the object with what the texts named and with the defaults of LampSettings.
 */
#include "services/Settings.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Templates.h"
#include "services/BuildSettings.h"
#include "services/RemoteConfig.h"
#include "tests/LogCapture.h"

namespace {

struct LampPart {
  int watts = 40, turns = 1;
};
VES_FIELDS(LampPart, watts, turns)

struct LampSettings {
  int brightness = 1;
  std::string name = "lamp";
  std::vector<int> steps{1, 2};
  LampPart part;
  std::map<std::string, int> prices;
  std::set<int> seen;
  int glowTimeInHours = 0;
};
VES_FIELDS(LampSettings, brightness, name, steps, part, prices, seen, glowTimeInHours)

using Lamp = Vesko::GlobalSettings<LampSettings>;

class Settings : public testing::Test {
 protected:
  Settings() {
    // The trailing comma is deliberate: authored files may have one.
    write("assets/GlobalSettings/LampSettings.json", R"({"brightness": 5, "steps": [3],})");
    write("assets/GlobalSettings/DimLampSettings.json", R"({"brightness": 2})");
    Vesko::Files::AddAssetFolder(folder / "assets");
    Vesko::ServiceProvider::LoadServices();
    // The instance outlives a single test, so without this a later test would see the values of an
    // earlier one.
    Lamp::ReplaceInstance(nullptr);
  }
  void write(const char* file, std::string_view text) const { Vesko::Files::WriteWhole(folder / file, text); }
  // Writes the remote text first, since FromJsonOverwrite finds it by the key, which is also the
  // file's name.
  bool overwrite(std::string_view remoteText) const {
    write("remote/lamp_settings_2.json", remoteText);
    return Vesko::RemoteConfigService::Instance()->FromJsonOverwrite("lamp_settings_2", Lamp::Instance());
  }
  const Vesko::Files::Path folder = Vesko::Files::PersistentFolder();
};

TEST_F(Settings, ComeFromTheirFileOnFirstUse) {
  EXPECT_FALSE(Lamp::IsLoaded());
  LampSettings& lamp = Lamp::Instance();
  EXPECT_EQ(lamp.brightness, 5);
  // The list from the file replaces the default {1, 2} and is not appended to it.
  EXPECT_EQ(lamp.steps, std::vector{3});
  EXPECT_EQ(lamp.name, "lamp");
  EXPECT_EQ(&Lamp::Instance(), &lamp);
}

TEST_F(Settings, ARemoteTextChangesWhatItNames) {
  // No file was written for this key, so there is nothing to lay over the settings.
  EXPECT_FALSE(Vesko::RemoteConfigService::Instance()->FromJsonOverwrite("lamp_settings_3", Lamp::Instance()));
  EXPECT_FALSE(overwrite(""));
  EXPECT_FALSE(overwrite("{}"));
  // Key "b" has no value beside it and is dropped, the repeated 1 in "seen" collapses, and the
  // unknown field is passed over.
  EXPECT_TRUE(overwrite(
      R"({"name": "sun", "part": {"watts": 60}, "unknown": [1], "prices": {"keys": ["a", "b"], "values": [7]}, "seen": {"keys": [1, 2, 1]}})"));
  const LampSettings& lamp = Lamp::Instance();
  EXPECT_EQ(lamp.name, "sun");
  EXPECT_EQ(lamp.brightness, 5);
  EXPECT_EQ(lamp.part.watts, 60);
  EXPECT_EQ(lamp.part.turns, 1);
  EXPECT_EQ(lamp.prices, (std::map<std::string, int>{{"a", 7}}));
  EXPECT_EQ(lamp.seen, (std::set{1, 2}));
}

TEST_F(Settings, AFaultyRemoteTextChangesNothing) {
  const std::string before = Vesko::WriteJson(Lamp::Instance(), Vesko::Dialect::Engine);
  // Several texts set brightness to 9 ahead of their fault, so a text applied halfway would show
  // up in the comparison with the state before.
  for (const char* faulty : {R"({"brightness": 9, "name")", R"({"brightness": 9, "steps": [1, "two"]})", "[1]", "null",
                             "\"{}\"", "<html>", R"({"brightness": 1e99})",
                             R"({"brightness": 9, "glowTimeInHours": -2})", R"({"glowTimeInHours": 2000000000})"}) {
    LogCapture log;
    EXPECT_FALSE(overwrite(faulty)) << faulty;
    EXPECT_TRUE(log.Has("Failed to parse json for key lamp_settings_2 with exception ")) << faulty;
    EXPECT_EQ(Vesko::WriteJson(Lamp::Instance(), Vesko::Dialect::Engine), before) << faulty;
  }
}

TEST_F(Settings, ASceneBringsItsOwn) {
  // Loads the usual file first, with brightness 5, so that the 2 at the end proves a replacement.
  // The unknown class comes first in the scene to show that it does not stop the entry after it.
  Lamp::Instance();
  LogCapture log;
  Vesko::Clone(Vesko::ReadTemplate(
      R"({"name": "Dark", "parts": {"SettingsOverride": {"settings": [["NoSettings", "X"], ["LampSettings", "DimLampSettings"]]}}})",
      "test.json"));
  EXPECT_TRUE(log.Has("there are no settings of the class 'NoSettings'"));
  EXPECT_EQ(Lamp::Instance().brightness, 2);
}

TEST_F(Settings, RemoteTextsLieWhereTheBuildSays) {
  write("elsewhere/greeting.json", "hello");
  auto& build = Vesko::GlobalSettings<SDK::BuildSettings>::Instance();
  // The build settings are shared beyond this test, so the usual folder is put back at the end.
  const std::string usual = std::exchange(build.remoteTextsFolder, "elsewhere");
  EXPECT_EQ(Vesko::RemoteConfigService::Instance()->Get("greeting", "none"), "hello");
  EXPECT_EQ(Vesko::RemoteConfigService::Instance()->Get("farewell", "none"), "none");
  build.remoteTextsFolder = usual;
}

}  // namespace
