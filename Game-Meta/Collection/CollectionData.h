#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Game-Meta/Collection/CollectionSettings.h"
#include "Game-Meta/Events/Event.h"
#include "app/SaveRecord.h"

namespace Game {

struct PieceData {
  bool shownInCollection = false;  // no longer new
};
VES_FIELDS(PieceData, shownInCollection)

struct CardData {
  std::string id;
  std::map<int, PieceData> pieceDataMap;  // what the player has, by the place on the card
  bool modelSpawnedInMainMenu = false;    // its snake sits in the season's box
  bool giftClaimed = false, completedEventSent = false;

  bool Has(int pieceIndex) const { return pieceDataMap.contains(pieceIndex); }
  int CollectedPieceCount() const { return static_cast<int>(pieceDataMap.size()); }
  bool IsAllPiecesCollected() const { return CollectedPieceCount() == kCardPieceCount; }
  bool IsGiftWaiting() const { return IsAllPiecesCollected() && !giftClaimed; }
  bool HasNewPiece() const;
  void MarkPiecesSeen();
};
VES_FIELDS(CardData, id, pieceDataMap, modelSpawnedInMainMenu, giftClaimed, completedEventSent)

struct SeasonData {
  std::string id;
  int currentMascotIdx = 0;  // its form, 0 is the egg: how often the album was whole
  std::map<std::string, CardData, std::less<>> cardDataDict;
  std::vector<int> pieceKeyPool;  // what is left in the bag
  bool finalFormGiftClaimed = false;
  bool mascotCompletedEventSent = false;

  bool HasBegun() const;
};
VES_FIELDS(SeasonData, id, currentMascotIdx, cardDataDict, pieceKeyPool, finalFormGiftClaimed, mascotCompletedEventSent)

struct PiecePackInfo {
  std::string source;  // for reports
};
VES_FIELDS(PiecePackInfo, source)

struct CollectionData : SaveRecord<CollectionData> {
  std::map<std::string, SeasonData, std::less<>> seasonDataDict;  // old seasons, too
  int winCountToCommonPack = 0;
  float commonPackSliderValue = 0;
  int goldenPieceCount = 0;
  std::string activeSeasonId;  // that the player takes part in; empty: none
  int totalCollectedPieceCount = 0;
  std::vector<PiecePackInfo> unclaimedCommonPacks, unclaimedRarePacks, unclaimedEpicPacks;  // the oldest first
  bool collectionDataResetFlag = false;

  static EventVisibility EventState();
  bool IsInActiveSeason() const { return !activeSeasonId.empty(); }
  // Wins count for packs. Who promises one asks this, too.
  static bool IsRunning();
  // Packs can be opened: between two seasons nobody gets a piece.
  static bool HasPieces();

  // Of one kind; nullptr, which is logged, when there is no such kind of packs.
  std::vector<PiecePackInfo>* UnclaimedPacks(GiftType);
  bool HasUnclaimedPacks() const;
  void AddUnclaimedPiecePack(GiftType, int amount, std::string_view source);

  void OnAfterPlayerLoad();
  // Gives each season and card that has none its record, and takes out of the others what their season lacks.
  void CreateSeasonDataMap();
};
VES_FIELDS(CollectionData, seasonDataDict, winCountToCommonPack, commonPackSliderValue, goldenPieceCount,
           activeSeasonId, totalCollectedPieceCount, unclaimedCommonPacks, unclaimedRarePacks, unclaimedEpicPacks,
           collectionDataResetFlag)

// A season with all that belongs to it. Where one of these is missing, there is no season.
struct Season {
  const SeasonSettings& settings;
  const SeasonInfoCollection& info;
  SeasonData& data;

  static std::optional<Season> Find(std::string_view id);
  static std::optional<Season> Active();         // that the player is in; it may be over
  static Vesko::TemplateArguments ActiveLook();  // for popups; without a season they keep their own colours

  bool IsOver() const;
  Vesko::TimeSpan TimeLeft() const;

  CardData& DataOf(const CardInfoCollection& card) const { return data.cardDataDict.at(card.id); }
  int PieceCount() const { return static_cast<int>(info.cardInfoList.size()) * kCardPieceCount; }
  int CollectedPieceCount() const;
  bool IsWhole() const { return CollectedPieceCount() == PieceCount(); }
  float CollectedPart() const { return static_cast<float>(CollectedPieceCount()) / static_cast<float>(PieceCount()); }
  bool IsAllCardsGiftClaimed() const;

  const MascotForm* FormAt(int mascotLevel) const;    // nullptr: there is none
  GiftGroup GiftOf(const CardInfoCollection&) const;  // for the whole card
  GiftGroup GrandPrize() const;                       // for the whole album
  void Evolve() const;                                // after the grand prize: the next form, and the next round

  // A piece out of the bag, which is filled anew when it is empty. No card: the season's settings name no piece.
  PieceKey GetPieceKeyFromPool() const;
  // Packs can be opened for it: it is not over, and its settings name pieces that this build has.
  bool HasPieces() const;

 private:
  friend struct CollectionData;
  std::vector<int> filledBag() const;
};

}  // namespace Game
