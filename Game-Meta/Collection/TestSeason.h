#pragma once
#include "Game-Meta/Collection/CollectionData.h"
#include "app/ProgressData.h"
#include "services/Clock.h"
#include "services/Settings.h"

namespace Game {

// A season of two cards, "bobble" and "muffy", for tests. The player is in it; it began yesterday and ends in ten days.
inline Season BeginTestSeason() {
  using namespace Vesko;
  const DateTime today = TimeProvider::Now();
  CollectionData& data = CollectionData::Get();
  ProgressData::Get().lastUnlockedLevel = 5;  // nothing else shows itself in the menu yet

  SeasonInfoCollection info = GlobalSettings<CollectionSettings>::Instance().seasons.at(0);
  info.seasonId = "test";
  info.cardInfoList.resize(2);
  GlobalSettings<CollectionSettings>::Instance().seasons = {info};

  SeasonSettings settings{.seasonId = "test",
                          .startTimeDateTick = today.AddDays(-1).ticks,
                          .endTimeDateTick = today.AddDays(10).ticks,
                          .pieceKeyPool = {0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 11, 12, 13, 14, 15, 16, 17, 18}};
  settings.cardSettingsMap["bobble"].giftGroup = settings.cardSettingsMap["muffy"].giftGroup =
      GiftGroup::SingleGift(GiftType::Coin, 100);
  CollectionRemoteSettings& remote = GlobalSettings<CollectionRemoteSettings>::Instance();
  remote.seasonSettingsList = {settings};
  remote.showAfterReachedLevel = remote.unlockReachedLevel = 1;

  data = {.activeSeasonId = "test", .collectionDataResetFlag = true};
  data.CreateSeasonDataMap();
  return *Season::Active();
}

inline void CollectAll(const Season& season) {
  for (const CardInfoCollection& card : season.info.cardInfoList)
    for (int piece = 0; piece < kCardPieceCount; ++piece) season.DataOf(card).pieceDataMap[piece];
}

}  // namespace Game
