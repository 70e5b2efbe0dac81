/*
 * Opens piece packs in the main menu and keeps those that cannot be opened yet. GivePiecePack is
 * the common way in: it either adds the pack to the unclaimed ones or draws its pieces, books them
 * and shows the popup. Update opens waiting packs by itself while AutoPiecePackGiveLock is open,
 * and GiveAllUnclaimedPiecePacksAndWait does so for a caller that wants to wait.
 */
#include "Game-Meta/Collection/PiecePackOpenSystem.h"

#include <algorithm>

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Collection/PiecePackInfo.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Draw.h"
#include "core/input/FingerInput.h"
#include "services/AnalyticsUtils.h"

namespace Game {

SYSTEM_PHASES(PiecePackOpenSystem, Update)

namespace {

constexpr GiftType kPacks[] = {GiftType::CommonPiecePackCollection, GiftType::RarePiecePackCollection,
                               GiftType::EpicPiecePackCollection};  // in the order of opening

PieceGiftForPiecePack give(const Season& season, const PieceKey& piece) {
  CardData& card = season.DataOf(*piece.card);
  // Inserts and tells in one step whether the piece was missing. If a pack holds the same piece
  // twice, the second is therefore already a double.
  const bool isNew = card.pieceDataMap.try_emplace(piece.pieceIndex).second;
  const std::string pieceId = std::to_string(piece.pieceIndex);
  if (isNew) {
    SDK::AnalyticsUtils::PieceClaimed(LastUnlockedLevel(), pieceId, card.id);
    GetCurrency(CurrencyType::CardPieceKey).Increase(1, true);
  } else {
    CurrencyBase& golden = GetCurrency(CurrencyType::GoldenPieceCollection);
    const int worth = piece.card->PieceStars(piece.pieceIndex);
    golden.Increase(worth, true);
    SDK::AnalyticsUtils::PieceDuplicated(LastUnlockedLevel(), pieceId, card.id, golden.RealValue());
    SDK::AnalyticsUtils::GoldenPieceTransaction(LastUnlockedLevel(), worth, golden.RealValue(), "piece_pack");
  }
  return {piece.card, piece.pieceIndex, isNew};
}

// One that the player lacks; of a whole album any.
PieceKey findNewPiece(const Season& season) {
  std::vector<const CardInfoCollection*> cards;
  for (const CardInfoCollection& card : season.info.cardInfoList) cards.push_back(&card);
  VesShuffle(cards);
  for (const CardInfoCollection* card : cards)
    for (int piece = 0; piece < kCardPieceCount; ++piece)
      if (!season.DataOf(*card).Has(piece)) return {card, piece};
  return season.GetPieceKeyFromPool();
}

// Takes the oldest one of the first kind that has any.
bool openNext(World& world, GiftType pack) {
  std::vector<PiecePackInfo>& waiting = *CollectionData::Get().UnclaimedPacks(pack);
  if (waiting.empty()) return false;
  // Taken out before it is given, because GivePiecePack can append to this same list.
  const PiecePackInfo next = std::move(waiting.front());
  waiting.erase(waiting.begin());
  PiecePackOpenSystem::GivePiecePack(world, pack, next);
  return true;
}

}  // namespace

bool PiecePackOpenSystem::CanOpenPacks() {
  if (CustomSceneManager::GetCurrentSceneType() != SceneType::MainMenu) return false;
  const auto season = Season::Active();
  return season && season->HasPieces();
}

void PiecePackOpenSystem::Update() {
  if (FingerInput::Default().downThisFrame)
    Q().For([](const PiecePackOpenPopupComp& popup) {
      // Each press adds 1 to the speed, so two presses take it from 1 to 3.
      for (const Ref<Animator>& animator : popup.allAnimators) ++animator->speed;
    });
  UpdatePiecePackInfo(world());
  if (!GetInjection<AutoPiecePackGiveLock>()->IsOpen() || !CanOpenPacks()) return;
  // any_of stops at the first kind that had a pack, so one call opens one at most. The popup then
  // holds the lock.
  std::ranges::any_of(kPacks, [this](GiftType pack) { return openNext(world(), pack); });
}

void PiecePackOpenSystem::GivePiecePack(World& world, GiftType pack, const PiecePackInfo& info) {
  CollectionData& data = CollectionData::Get();
  CollectionData::Save();
  if (!CanOpenPacks()) return data.AddUnclaimedPiecePack(pack, 1, info.source);

  const Season season = *Season::Active();
  const int count = CollectionRemoteSettings::Get().GetPieceCountForPackType(pack) +
                    SessionEventData::PrizeAmount(PrizeType::ExtraPieceInPiecePack, 0);
  const bool hasNewPiece = pack == GiftType::EpicPiecePackCollection;
  data.totalCollectedPieceCount += count;
  std::vector<PieceGiftForPiecePack> pieces;
  // An epic pack draws one piece fewer from the pool, and findNewPiece supplies the last. With 6
  // pieces, 5 are booked first, so the new one cannot repeat any of them unless the album is
  // whole.
  for (int i = hasNewPiece ? 1 : 0; i < count; ++i) pieces.push_back(give(season, season.GetPieceKeyFromPool()));
  if (hasNewPiece) pieces.push_back(give(season, findNewPiece(season)));

  PiecePackOpenPopupComp::Open(world, pack, pieces);
  SDK::AnalyticsUtils::PiecePackOpened(LastUnlockedLevel(), NameOf(pack), info.source,
                                       static_cast<int>(season.data.pieceKeyPool.size()));
}

Routine PiecePackOpenSystem::GiveAllUnclaimedPiecePacksAndWait(World& world) {
  for (const GiftType pack : kPacks)
    while (CanOpenPacks() && openNext(world, pack)) {
      do co_await Frame();
      while (!world.Q().Include<PiecePackOpenPopupComp>().IsEmpty());
    }
}

}  // namespace Game
