/*
 * Tells the player how many pieces the packs hold, in a bubble over a pack and in a popup that
 * lists the three kinds. Both take their numbers from the collection's settings.
 * UpdatePiecePackInfo polls the buttons and must be called once a frame.
 */
#include "Game-Meta/Collection/PiecePackInfo.h"

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "engine/System.h"
#include "engine/Templates.h"

namespace Game {

VES_COMPONENTS(PiecePackGiftUIComp, PiecePackInfoPopupComp)

namespace {

std::string pieceCount(GiftType pack) {
  return std::to_string(CollectionRemoteSettings::Get().GetPieceCountForPackType(pack));
}

void toggle(const PiecePackGiftUIComp& pack, const Transform& place) {
  GameObject& bubble = *pack.infoLayoutGo;
  bubble.SetActive(!bubble.ActiveSelf());
  if (!bubble.ActiveSelf()) return;
  std::string& text = pack.descriptionText->text;
  // The placeholder is there only the first time. On later openings the text already has its
  // number, and the search finds nothing.
  if (const auto at = text.find("{x}"); at != text.npos) text.replace(at, 3, pieceCount(pack.piecePackType));
  ClampGiftContainerInsideScreen(RectOf(bubble), pack.arrow->transform(), place.Position().x);
}

}  // namespace

void PiecePackInfoPopupComp::Bind(PiecePackInfoPopupComp& popup, GameObjectEntity&) {
  popup.common->text = pieceCount(GiftType::CommonPiecePackCollection);
  popup.rare->text = pieceCount(GiftType::RarePiecePackCollection);
  popup.epic->text = pieceCount(GiftType::EpicPiecePackCollection);
}

void UpdatePiecePackInfo(World& world) {
  world.Q().For([&](const PiecePackGiftUIComp& pack, const TransformComp& place) {
    // Scrolling away counts only while the bubble is shown, so it can only close it. Without that
    // test, toggle would open hidden bubbles off the screen.
    if (pack.infoButton->clicked || (pack.infoLayoutGo->ActiveSelf() && IsScrolledAway(*place.transform)))
      toggle(pack, *place.transform);
    if (pack.infoPopupButton->clicked) Instantiate(world, GetTemplate("PiecePackInfoPopup", Season::ActiveLook()));
  });
  world.Q().For([](const PiecePackInfoPopupComp& popup) {
    if (popup.showButton->clicked) System::OpenAddress(CollectionRemoteSettings::Get().packInfoURL);
  });
}

}  // namespace Game
