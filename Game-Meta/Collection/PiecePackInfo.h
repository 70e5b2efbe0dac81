#pragma once
#include "Game-Meta/Gifts/Gift.h"
#include "core/ui/Buttons.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ui/Text.h"

// What a pack holds, for who asks.
namespace Game {

using namespace Vesko;

// Lies over a pack among other gifts: a tap shows or hides a bubble.
struct PiecePackGiftUIComp {
  GiftType piecePackType = GiftType::None;
  Ref<UI::ButtonMono> infoButton;
  Ref<GameObject> infoLayoutGo;  // the bubble
  Ref<RectTransform> arrow;
  Ref<Text> descriptionText;  // "{x}" becomes the number of pieces
  Ref<UI::ButtonMono> infoPopupButton;
};
VES_FIELDS(PiecePackGiftUIComp, piecePackType, infoButton, infoLayoutGo, arrow, descriptionText, infoPopupButton)

struct PiecePackInfoPopupComp {
  Ref<UI::ButtonMono> showButton;  // the way to the page that tells the chances
  Ref<Text> common, rare, epic;
  static void Bind(PiecePackInfoPopupComp&, GameObjectEntity&);
};
VES_FIELDS(PiecePackInfoPopupComp, showButton, common, rare, epic)

void UpdatePiecePackInfo(World&);

}  // namespace Game
