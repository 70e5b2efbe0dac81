/*
 * Fills the popup of one album card when it is opened and keeps its progress current afterwards.
 * InstantiatePopup sets what stays fixed while the popup is open: name, layout, stars, gifts and
 * the marks of new pieces. It leaves the card's id in the component, by which Update finds the
 * card in the active season again and redraws checks, pictures and the slider from the player's
 * record.
 */
#include "Game-Meta/Collection/AlbumPopup.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "engine/Templates.h"

namespace Game {

VES_COMPONENTS(CardPopupCompCollection, CardPieceIUCompCollection)
SYSTEM_PHASES(CardPopupSystemCollection, Update)

void CardPopupSystemCollection::InstantiatePopup(World& world, const Season& season, const CardInfoCollection& card,
                                                 const CardUICompCollection& inAlbum) {
  constexpr float kFigureSize = 350;
  const Entity entity = Instantiate(world, GetTemplate("CardPopup", season.info.look.With()));
  CardPopupCompCollection& popup = entity.GetComponent<CardPopupCompCollection>();
  popup.cardId = card.id;
  popup.cardNameText->text = card.name;
  CardData& data = season.DataOf(card);
  popup.pieceLayout->SetActive(!data.IsAllPiecesCollected());
  popup.completeLayout->SetActive(data.IsAllPiecesCollected());
  if (const GameObject* snake = FindTemplate(card.TovriModelPrefab()); snake && data.IsAllPiecesCollected())
    Clone(*snake, {.parent = &popup.ground->transform}).transform.SetLocalScale(Vec3(kFigureSize));

  for (int i = 0; i < std::ssize(popup.pieceGoeList); ++i) {
    const auto& piece =
        EntityOf(*popup.pieceGoeList[static_cast<std::size_t>(i)]).GetComponent<CardPieceIUCompCollection>();
    // Copied from the album's marks, not read from the record. The album's list must be at least
    // as long as the popup's, as at() throws past its end.
    piece.newPieceIndicatorGo->SetActive(inAlbum.newPieceIndicatorGoList.at(static_cast<std::size_t>(i))->ActiveSelf());
    for (int star = 0; star < std::ssize(piece.stars); ++star)
      piece.stars[static_cast<std::size_t>(star)]->SetActive(star < card.PieceStars(i));
  }
  for (const Gift& gift : season.GiftOf(card).gifts)
    CreateGift(world, gift, popup.giftParent->transform, GetTemplate("Gift"));
  // Opening the popup is what makes the pieces seen. The popup still shows the marks copied above,
  // because Update leaves them alone.
  data.MarkPiecesSeen();
  CollectionData::Save();
}

void CardPopupSystemCollection::Update() {
  const auto season = Season::Active();
  if (!season) return;
  Q().For([&](const CardPopupCompCollection& popup) {
    const CardInfoCollection* const card = season->info.GetCardInfoById(popup.cardId);
    // A popup whose card the active season lacks keeps what it showed last.
    if (!card) return;
    const CardData& data = season->DataOf(*card);
    for (int i = 0; i < std::ssize(popup.pieceGoeList); ++i) {
      const auto& piece =
          EntityOf(*popup.pieceGoeList[static_cast<std::size_t>(i)]).GetComponent<CardPieceIUCompCollection>();
      piece.checkGo->SetActive(data.Has(i));
      piece.icon->sprite = data.Has(i) ? card->Icon() : card->GreyscaleIcon();
    }
    // The cast comes before the division: 4 of 9 gives 0.44, where whole numbers would give 0.
    popup.progressSlider->value = static_cast<float>(data.CollectedPieceCount()) / kCardPieceCount;
    popup.progressSliderText->text = fmt::format("{0}/{1}", data.CollectedPieceCount(), kCardPieceCount);
  });
}

}  // namespace Game
