#pragma once
#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/DailyQuests/QuestData.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/MissionExpedition/ExpeditionData.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopData.h"
#include "Game-Meta/WelcomeBackGift/WelcomeBackGift.h"
#include "Game-Meta/WinFrenzy/FortuneWheelData.h"
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/AppData.h"
#include "app/MiscData.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"

namespace Game {

// All that the player owns, in one document. Its text has the members in this order and under these names; a member
// that a stored text lacks keeps the value it has here.
struct PlayerData {
  bool newInstall = true;
  SettingsData settingsData;
  ProgressData progressData;
  InstallInformation installInformation;
  CurrencyData currencyData;
  HeartData heartData;
  OfferData offerData;
  AdData adData;
  PurchaseData purchaseData;
  ToolData toolData;
  CheatData cheatData;
  BoosterData boosterData;
  AdventurersGiftData adventurersGiftData;
  SeasonPassData seasonPassData;
  ProfileData profileData;
  WipeOutData wipeOutData;
  MineDashData mineDashData;
  LevelData levelData;
  QuestData questData;
  MissionExpeditionData missionExpeditionData;
  QuestLevelSummary questLevelSummary;
  WinFrenzyData winFrenzyData;
  TimeBankData timeBankData;
  FortuneWheelData fortuneWheelData;
  CollectionData collectionData;
  AppleHuntData appleHuntData;
  WelcomeBackGiftData welcomeBackGiftData;
  ShopData shopData;
  MiscData miscData;
  SessionEventData sessionEventData;
  UserData userData;
  GrandDealData grandDealData;

  static PlayerData& Get();  // the live one, loaded at the first call
  static bool IsLoaded();
  static void Save() { MarkDocument(); }
  static bool SaveImmediately();  // for what must not be lost at any price: this waits for the disk
  // Once it is known how late it is: what waited for that begins, and no timer or race begins later than now.
  // Each frame does so before all else.
  static void FollowTheClock();
};
// Each name has a line of its own, so that many hands can add theirs.
// clang-format off
VES_FIELDS(PlayerData,
           newInstall,
           settingsData,
           progressData,
           installInformation,
           currencyData,
           heartData,
           offerData,
           adData,
           purchaseData,
           toolData,
           cheatData,
           boosterData,
           adventurersGiftData,
           seasonPassData,
           profileData,
           wipeOutData,
           mineDashData,
           levelData,
           questData,
           missionExpeditionData,
           questLevelSummary,
           winFrenzyData,
           timeBankData,
           fortuneWheelData,
           collectionData,
           appleHuntData,
           welcomeBackGiftData,
           shopData,
           miscData,
           sessionEventData,
           userData,
           grandDealData)

}  // namespace Game
