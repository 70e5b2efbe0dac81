/*
 * Draws the cheats for the card album: packs, golden pieces, the win count and the pieces of each
 * card. It stops at a notice unless the collection is enabled and a season is active. The buttons
 * alter the album's records in place and call CollectionData::Save, while the list of cards comes
 * from the season's settings and is matched to the records by DataOf.
 */
#include "Game-Meta/Collection/CollectionData.h"
#include "devtools/Cheats/CheatTab.h"

namespace Game {

namespace {

// try_emplace adds the missing pieces and leaves the data of those already there untouched.
void collectAllPieces(CardData& card) {
  for (int piece = 0; piece < kCardPieceCount; ++piece) card.pieceDataMap.try_emplace(piece);
}

class CollectionCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(CollectionRemoteSettings::Get().enabled, "Collection is Disabled")) return;
    const std::optional<Season> season = Season::Active();
    if (!CheatsAreOpen(season.has_value(), "Not in active season.")) return;
    CollectionData& album = CollectionData::Get();
    if (Gui::Button("Reset Active Season")) {
      // The erase needs the season's id, so the id is cleared last. The return leaves out the rest
      // of the page for this one draw.
      album.seasonDataDict.erase(album.activeSeasonId);
      album.CreateSeasonDataMap();
      album.activeSeasonId.clear();
      return CollectionData::Save();
    }
    givePacks(album);
    add("Add Golden Piece", goldenPieceAmountString, album.goldenPieceCount);
    add("Add Win Count Key", freePieceKeyAmountString, album.winCountToCommonPack);
    drawCards(*season);
  }

 private:
  static void givePacks(CollectionData& album) {
    // Pointers to members let one loop serve the three lists; another kind of pack needs just
    // another row.
    constexpr std::pair<const char*, std::vector<PiecePackInfo> CollectionData::*> kPacks[] = {
        {"Give Common Piece Pack", &CollectionData::unclaimedCommonPacks},
        {"Give Rare Piece Pack", &CollectionData::unclaimedRarePacks},
        {"Give Epic Piece Pack", &CollectionData::unclaimedEpicPacks}};
    for (const auto& [button, packs] : kPacks) {
      if (!Gui::Button(button)) continue;
      (album.*packs).push_back({"CheatTab"});
      CollectionData::Save();
    }
  }

  static void add(std::string_view name, std::string& text, int& count) {
    const auto amount = ButtonCheatFieldInt(name, text, {1, 10});
    if (!amount) return;
    // A typed amount may be negative: -3 turns 5 into 2.
    count += *amount;
    CollectionData::Save();
  }

  static void drawCards(const Season& season) {
    // Both buttons stand once above the list; their presses are remembered and applied to each
    // card in the loop.
    const bool collects = Gui::Button(fmt::format("Collect All Cards In {} season", season.info.seasonName));
    const bool claims = Gui::Button(fmt::format("Claim All Cards In {} season", season.info.seasonName));
    if (collects || claims) CollectionData::Save();
    for (const CardInfoCollection& info : season.info.cardInfoList) {
      CardData& card = season.DataOf(info);
      if (collects) collectAllPieces(card);
      if (claims) card.giftClaimed = true;
      Gui::Label("Card ID: " + info.id);
      const Gui::Row row;
      // Both presses are read before either is acted on, so the second button is drawn whatever
      // the first reports.
      const bool fills = Gui::Button("Collect All Pieces"), empties = Gui::Button("Remove All Pieces");
      if (fills) collectAllPieces(card);
      if (empties) card.pieceDataMap.clear();
      if (fills || empties) CollectionData::Save();
    }
  }

  // The typed text has to outlast a draw, and each field has its own so that one does not show in
  // the other.
  std::string goldenPieceAmountString, freePieceKeyAmountString;
};

}  // namespace

DEVELOPMENT_TAB(CollectionCheatTab)

}  // namespace Game
