#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "ecs/World.h"
#include "engine/Fields.h"

// All that the game gives away, whoever gives it: shop, quests, chests, events. What a kind is and does stands in
// GiftKinds.cpp, one row each.
namespace Game {

enum class GiftType {  // their numbers are saved
  None = -1,
  Coin,
  Hammer,
  FreezeTime,
  Picker,
  UnlimitedHeart,
  RemoveAds,
  SeasonPassActivation,
  TimeBooster,
  SnakeTailCutterBooster,
  SeasonPassKey,
  UnlimitedTimeBooster,
  UnlimitedSnakeTailCutterBooster,
  CommonPiecePackCollection,
  RarePiecePackCollection,
  EpicPiecePackCollection,
  NewProfileAvatar,
  GrandDeal
};
VES_ENUM(GiftType, None, Coin, Hammer, FreezeTime, Picker, UnlimitedHeart, RemoveAds, SeasonPassActivation, TimeBooster,
         SnakeTailCutterBooster, SeasonPassKey, UnlimitedTimeBooster, UnlimitedSnakeTailCutterBooster,
         CommonPiecePackCollection, RarePiecePackCollection, EpicPiecePackCollection, NewProfileAvatar, GrandDeal)

enum class GiftGroupType {  // in what the gifts come
  None = -1,
  Single,
  PackageCommon,
  PackageGold,
  PackageLegendary,
  RedGiftBox,
  BlueGiftBox,
  GreenGiftBox,
  ChestBronze,
  ChestSilver,
  ChestGold,
  ChestStage1,
  ChestStage2,
  ChestStage3,
  ChestStage4,
  ChestStage5
};
VES_ENUM(GiftGroupType, None, Single, PackageCommon, PackageGold, PackageLegendary, RedGiftBox, BlueGiftBox,
         GreenGiftBox, ChestBronze, ChestSilver, ChestGold, ChestStage1, ChestStage2, ChestStage3, ChestStage4,
         ChestStage5)

inline bool IsBox(GiftGroupType type) {  // which GiftBoxOpenPopup can open
  return type >= GiftGroupType::PackageCommon && type <= GiftGroupType::GreenGiftBox;
}

inline bool IsChest(GiftGroupType type) {  // which ChestGiftPopup can open
  return type >= GiftGroupType::ChestBronze;
}

struct Gift {
  GiftType giftType = GiftType::None;
  int amount = 0;  // how many; minutes of what is unlimited; the id of an avatar
  bool operator==(const Gift&) const = default;

  bool IsPiecePack() const;
  // The gift itself, or what the player gets in its place while its kind can't be had: see GiftFallbackSettings.
  Gift Valid() const;
};
VES_FIELDS(Gift, giftType, amount)

struct GiftGroup {
  GiftGroupType giftGroupType = GiftGroupType::None;
  std::vector<Gift> gifts;  // in the order in which they are shown and claimed

  static GiftGroup SingleGift(GiftType type, int amount) { return {GiftGroupType::Single, {{type, amount}}}; }
  // One group a kind, with all of it, as it can be had now. Avatars stay apart.
  static std::vector<GiftGroup> MergeGifts(const std::vector<GiftGroup>&);

  void IncreaseAmount(int amount) { gifts.at(0).amount += amount; }
  GiftType ContainsSinglePiecePack() const;  // the kind of the first one; None without any

  // Whoever pays out calls this: the gifts are the player's at the end of this frame, or after ProcessClaimedGifts.
  // `source` names who pays, in reports.
  void Claim(Vesko::Ecs::World&, std::string_view source) const;
};
VES_FIELDS(GiftGroup, giftGroupType, gifts)

void RefuseFaultyGifts(const std::vector<Gift>&);  // for checks of settings: none at all, or one of no kind

std::string_view GetTransactionName(GiftType);  // "_coin": what its reports add to the source

// Grants what was claimed, in the written order. Not within a query: there, claims wait for its end.
void ProcessClaimedGifts(Vesko::Ecs::World&);

struct GiftFallbackOption {
  GiftType giftType = GiftType::Coin;
  int multiplier = 1;
};
VES_FIELDS(GiftFallbackOption, giftType, multiplier)

struct GiftFallback {
  GiftType giftType = GiftType::None;
  std::vector<GiftFallbackOption> fallbackOptions;  // the first that can be had
};
VES_FIELDS(GiftFallback, giftType, fallbackOptions)

struct GiftFallbackSettings {
  std::vector<GiftFallback> giftFallbacks;
  void Check() const;
};
VES_FIELDS(GiftFallbackSettings, giftFallbacks)

}  // namespace Game
