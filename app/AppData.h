#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "app/SaveRecord.h"
#include "services/DateTime.h"

namespace Game {

struct SettingsData : SaveRecord<SettingsData> {
  bool soundOn = true;
  bool vibrationOn = false;
};
VES_FIELDS(SettingsData, soundOn, vibrationOn)

// When and with which version the player came, and where from.
struct InstallInformation : SaveRecord<InstallInformation> {
  std::int64_t installDateTicks = -1;  // local time; -1: not set
  std::string installVersion;
  std::string network, campaign, adgroup, creative;
  double cpi = 0;

  Vesko::DateTime GetInstallDate() const { return {installDateTicks}; }
  int GetDaysSinceInstall() const;
};
VES_FIELDS(InstallInformation, installDateTicks, installVersion, network, campaign, adgroup, creative, cpi)

struct AdData : SaveRecord<AdData> {
  int interCounter = 0;  // interstitials shown, ever
  int rewardedCounter = 0;

  static void Register();  // counts from now on; the counts are written when something else is
};
VES_FIELDS(AdData, interCounter, rewardedCounter)

struct CheatData : SaveRecord<CheatData> {
  bool deviceTimeChanged = false;  // at the last comparison with the server
};
VES_FIELDS(CheatData, deviceTimeChanged)

struct UserData : SaveRecord<UserData> {
  std::int64_t lastSavedSessionTimeTickUtc = 0;  // when the previous session ended; 0: there was none
  std::optional<std::int16_t> zone;              // where the player was last: minutes from UTC
};
VES_FIELDS(UserData, lastSavedSessionTimeTickUtc, zone)

}  // namespace Game
