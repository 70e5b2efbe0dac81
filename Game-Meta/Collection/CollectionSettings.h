#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "app/profile/ProfileAvatar.h"
#include "engine/Templates.h"
#include "services/DateTime.h"

// What the album is made of. A season has two descriptions with the same id: what it shows comes with the game, when it
// runs and what it pays may come from outside.
namespace Game {

inline constexpr int kCardPieceCount = 9;

enum class CardRarity { None, Common, Rare, Epic, Legendary };
VES_ENUM(CardRarity, None, Common, Rare, Epic, Legendary)

// Its id names all else of it: the picture "card-cook", the same as a sewing pattern "card-cook-pattern", and the
// template of its snake "CardSnake-cook".
struct CardInfoCollection {
  std::string id, name;
  CardRarity cardRarity = CardRarity::None;

  std::string Icon() const { return "card-" + id; }
  std::string GreyscaleIcon() const { return Icon() + "-pattern"; }
  std::string TovriModelPrefab() const { return "CardSnake-" + id; }
  int PieceStars(int pieceIndex) const;  // how rare it is; as many golden pieces a double of it brings
};
VES_FIELDS(CardInfoCollection, id, name, cardRarity)

// The picture "mascot-egg" and the template "Mascot-egg" are those of the form "egg".
struct MascotForm {
  std::string id, name;

  std::string Icon() const { return "mascot-" + id; }
  std::string ModelPrefab() const { return "Mascot-" + id; }
};
VES_FIELDS(MascotForm, id, name)

// What its popups and its box take in place of their own colours, see assets/templates.
struct SeasonLook {
  std::string color;               // a felt of assets/ui
  std::string seam, lining, trim;  // of the box in the menu; the last is a material

  Vesko::TemplateArguments With(Vesko::TemplateArguments others = {}) const;
};
VES_FIELDS(SeasonLook, color, seam, lining, trim)

struct SeasonInfoCollection {
  std::string seasonId, seasonName;
  SeasonLook look;
  std::string mainMenuBoxModelPrefab = "SeasonBox";  // stands in the main menu in place of the terrarium
  std::vector<CardInfoCollection> cardInfoList;      // in the order of the album; new ones come last, see PieceKey
  std::vector<MascotForm> mascotCardList;            // in the order in which it grows
  std::vector<ProfileAvatarSo> mascotAvatarList;     // the face that each whole album brings

  const CardInfoCollection* GetCardInfoById(std::string_view id) const;
};
VES_FIELDS(SeasonInfoCollection, seasonId, seasonName, look, mainMenuBoxModelPrefab, cardInfoList, mascotCardList,
           mascotAvatarList)

struct CollectionSettings {
  std::vector<SeasonInfoCollection> seasons;
  std::map<std::string, std::string, std::less<>> returns;  // by its new id, which season comes again

  static const SeasonInfoCollection* GetSeasonInfo(std::string_view seasonId);  // nullptr: this build has none
};
VES_FIELDS(CollectionSettings, seasons, returns)

// One piece of one card as a number: the card's place in the album x 10 + the piece's place on the card.
struct PieceKey {
  const CardInfoCollection* card = nullptr;  // nullptr: the season has no such piece
  int pieceIndex = 0;

  static PieceKey Find(const SeasonInfoCollection&, int key);
  static int Of(const SeasonInfoCollection&, std::string_view cardId, int pieceIndex);
};

struct CardSettings {
  GiftGroup giftGroup;  // for the whole card
};
VES_FIELDS(CardSettings, giftGroup)

struct SeasonSettings {
  std::string seasonId;
  std::int64_t startTimeDateTick = 0, endTimeDateTick = 0;  // only their days count
  int coinGrandPrize = 1000, toolGrandPrize = 5;            // for the whole album: coins, and of each tool
  std::vector<float> giftMultiplierPerMascotLevel{1, 1.5f, 2};
  std::map<std::string, CardSettings, std::less<>> cardSettingsMap;
  std::vector<int> pieceKeyPool;  // the bag of one round; what lies in it more often comes more often

  Vesko::DateTime StartDate() const { return Vesko::DateTime{startTimeDateTick}.Date(); }
  Vesko::DateTime EndDate() const { return Vesko::DateTime{endTimeDateTick}.Date(); }

  // Each new form of the mascot begins a round with better prizes.
  int Multiplied(int amount, int mascotLevel) const;
  GiftGroup GiftGroupWithMultiplier(std::string_view cardId, int mascotLevel) const;  // empty for an unknown card
};
VES_FIELDS(SeasonSettings, seasonId, startTimeDateTick, endTimeDateTick, coinGrandPrize, toolGrandPrize,
           giftMultiplierPerMascotLevel, cardSettingsMap, pieceKeyPool)

struct CollectionRemoteSettings {
  enum class SeasonState { Valid, Invalid, NoInfoInBuild };  // Invalid: there is none

  bool enabled = true;
  int showAfterReachedLevel = 10, unlockReachedLevel = 30;
  int targetWinCountToCommonPack = 10;
  int commonPackPieceCount = 2, rarePackPieceCount = 3, epicPackPieceCount = 5;
  std::string packInfoURL;
  std::vector<SeasonSettings> seasonSettingsList;  // of two that run at the same time the first one counts

  static const CollectionRemoteSettings& Get();

  const SeasonSettings* GetSeasonSettingsById(std::string_view seasonId) const;
  std::string GetCurrentPeriodSeasonId() const;  // empty between two seasons
  SeasonState GetCurrentPeriodSeasonState() const { return GetSeasonState(GetCurrentPeriodSeasonId()); }
  SeasonState GetSeasonState(std::string_view seasonId) const;
  int GetPieceCountForPackType(GiftType) const;

  void Check() const;
};
VES_FIELDS(CollectionRemoteSettings, enabled, showAfterReachedLevel, unlockReachedLevel, targetWinCountToCommonPack,
           commonPackPieceCount, rarePackPieceCount, epicPackPieceCount, packInfoURL, seasonSettingsList)

}  // namespace Game
