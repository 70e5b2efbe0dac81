#pragma once
#include <cstdint>
#include <string>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "app/MiscData.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"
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
};
VES_FIELDS(UserData, lastSavedSessionTimeTickUtc)

// All that the player owns, in one document. Its text has the members in this order and under these names; a member
// that a stored text lacks keeps the value it has here.
struct PlayerData {
  bool newInstall = true;
  SettingsData settingsData;
  ProgressData progressData;
  InstallInformation installInformation;
  CurrencyData currencyData;
  HeartData heartData;
  AdData adData;
  PurchaseData purchaseData;
  CheatData cheatData;
  ProfileData profileData;
  LevelData levelData;
  QuestLevelSummary questLevelSummary;
  MiscData miscData;
  UserData userData;

  static PlayerData& Get();  // the live one, loaded at the first call
  static bool IsLoaded();
  static void Save() { MarkDocument(); }
  static bool SaveImmediately();  // for what must not be lost at any price: this waits for the disk
};
VES_FIELDS(PlayerData, newInstall, settingsData, progressData, installInformation, currencyData, heartData, adData,
           purchaseData, cheatData, profileData, levelData, questLevelSummary, miscData, userData)

}  // namespace Game
