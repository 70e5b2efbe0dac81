/*
 * Gifts are paid out in two steps. Claim first swaps each gift for one that can be had at the
 * moment and leaves it in the world as an entity with a ClaimGiftComp. ProcessClaimedGifts later
 * gathers these entities, sorts them by the turn of their kind and calls the grant function from
 * the kind's row. Valid is the shared gate, so merged lists and claims both follow the same
 * fallbacks.
 */
#include "Game-Meta/Gifts/Gift.h"

#include <algorithm>

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftKind.h"
#include "app/SaveRecord.h"
#include "ecs_bridge/Component.h"
#include "engine/Log.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

struct ClaimGiftComp {
  Gift gift;  // None once it was granted
  std::string giftSource;
};
VES_COMPONENTS(ClaimGiftComp)

bool canBeHad(GiftType type) {
  // Packs depend on the state of the collection event and keys on their currency; for other kinds
  // a row with a grant function is enough.
  if (Gift{type}.IsPiecePack()) return CollectionData::EventState() == EventVisibility::ShowUnlocked;
  if (type == GiftType::SeasonPassKey) return GetCurrency(CurrencyType::SeasonPassKey).IsKept();
  const GiftKind* const kind = GiftKind::Find(type);
  return kind && kind->grant;
}

}  // namespace

bool Gift::IsPiecePack() const {
  // Relies on the three pack kinds standing side by side in GiftType, from Common to Epic.
  return GiftType::CommonPiecePackCollection <= giftType && giftType <= GiftType::EpicPiecePackCollection;
}

Gift Gift::Valid() const {
  if (giftType == GiftType::None || canBeHad(giftType)) return *this;
  const auto& fallbacks = GlobalSettings<GiftFallbackSettings>::Instance().giftFallbacks;
  // Takes the first option that can be had and multiplies the amount: 2 packs with a multiplier of
  // 50 become 100 of the option. Options are not looked up for fallbacks of their own.
  if (const auto row = std::ranges::find(fallbacks, giftType, &GiftFallback::giftType); row != fallbacks.end())
    for (const GiftFallbackOption& option : row->fallbackOptions)
      if (canBeHad(option.giftType)) return {option.giftType, amount * option.multiplier};
  Log::Error("{0} is not a valid gift type. And no valid fallback found. Returning Coin as default.",
             static_cast<int>(giftType) < 0 || GiftKind::Find(giftType) ? NameOf(giftType) : "?");
  return {GiftType::Coin, amount};
}

std::vector<GiftGroup> GiftGroup::MergeGifts(const std::vector<GiftGroup>& groups) {
  std::vector<GiftGroup> merged;
  for (const GiftGroup& group : groups)
    for (const Gift& written : group.gifts) {
      // Resolved before comparing, so a pack that falls back to coins is added to the coins
      // already there: Coin 50, Hammer 1 and Coin 30 give Coin 80 and Hammer 1.
      const Gift gift = written.Valid();
      const bool isAvatar = gift.giftType == GiftType::NewProfileAvatar;
      const auto same = std::ranges::find_if(merged, [&](const GiftGroup& one) {
        // An avatar's amount is its id and must not be summed, so the same avatar is listed once
        // and another id gets its own group.
        return isAvatar ? one.gifts[0] == gift : one.gifts[0].giftType == gift.giftType;
      });
      if (same == merged.end())
        merged.push_back(SingleGift(gift.giftType, gift.amount));
      else if (!isAvatar)
        same->IncreaseAmount(gift.amount);
    }
  return merged;
}

GiftType GiftGroup::ContainsSinglePiecePack() const {
  const auto pack = std::ranges::find_if(gifts, &Gift::IsPiecePack);
  return pack == gifts.end() ? GiftType::None : pack->giftType;
}

void GiftGroup::Claim(World& world, std::string_view source) const {
  std::vector<ClaimGiftComp> claims;  // first: one of no kind must not stop half-way
  for (const Gift& gift : gifts) {
    const Gift valid = gift.Valid();
    // "shop" and a coin gift make "shop_coin".
    claims.push_back({valid, std::string(source) + std::string(GetTransactionName(valid.giftType))});
  }
  for (ClaimGiftComp& claim : claims) world.CreateEntity(std::move(claim));
}

void RefuseFaultyGifts(const std::vector<Gift>& gifts) {
  Refuse(gifts.empty(), "gifts are missing");
  for (const Gift& gift : gifts) Refuse(!GiftKind::Find(gift.giftType) || gift.amount < 0, "a gift is none");
}

std::string_view GetTransactionName(GiftType type) {
  return GiftKind::Of(type).suffix;
}

void ProcessClaimedGifts(World& world) {
  struct Claim {
    Entity entity;
    GiftTurn turn;
  };
  std::vector<Claim> claims;
  world.Q().For([&](Entity entity, const ClaimGiftComp& claim) {
    // A claim whose gift is None was already taken by an earlier run.
    if (claim.gift.giftType != GiftType::None) claims.push_back({entity, GiftKind::Of(claim.gift.giftType).turn});
  });
  if (claims.empty()) return;
  // Stable, so claims of the same turn keep the order in which the query found them.
  std::ranges::stable_sort(claims, {}, &Claim::turn);
  MarkDocument();
  for (const Claim& claim : claims) {
    ClaimGiftComp& comp = claim.entity.GetComponent<ClaimGiftComp>();
    // Gift and source are moved out before Destroy, as comp belongs to the entity. If a grant
    // throws, the claims after it still hold their gifts for the next call.
    const Gift gift = std::exchange(comp.gift, Gift());  // what fails is not tried for ever, and keeps no other back
    const std::string source = std::move(comp.giftSource);
    claim.entity.Destroy();
    GiftKind::Of(gift.giftType).grant(world, gift, source);
  }
  // Ends as soon as a round finds no claim that still holds a gift.
  ProcessClaimedGifts(world);  // what these have claimed belongs to the same write of the document
}

void GiftFallbackSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(giftFallbacks.empty(), "no fallbacks");
}

}  // namespace Game
