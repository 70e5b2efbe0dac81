#pragma once
#include <vector>

#include "Game-Meta/Collection/CollectionData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// Packs of pieces. They wait until the player is in the main menu; then one after the other opens.
namespace Game {

using namespace Vesko;

// A piece out of a pack.
struct PieceGiftForPiecePack {
  const CardInfoCollection* card = nullptr;
  int pieceIndex = 0;
  bool isUniq = false;  // new; else it became golden pieces
};

struct PiecePackOpenPopupComp {
  std::vector<Ref<Animator>> allAnimators;  // go faster with each tap
  Ref<Animator> cardAnimator;
  Ref<GameObject> pieceUIPrefab;
  Ref<UI::ButtonMono> claimButtonMono;
  std::vector<Ref<GameObject>> giftParents;
  Ref<Image> packageTopImage, packageBottomImage;
  Ref<GameObject> shopButton;  // counts golden pieces
  Ref<Text> goldenPieceText;
  Ref<Image> goldenPieceIcon;

  // Shows what the player has got already.
  static void Open(World&, GiftType pack, const std::vector<PieceGiftForPiecePack>&);
};
VES_FIELDS(PiecePackOpenPopupComp, allAnimators, cardAnimator, pieceUIPrefab, claimButtonMono, giftParents,
           packageTopImage, packageBottomImage, shopButton, goldenPieceText, goldenPieceIcon)

struct CardPieceInPiecePackComp {
  Ref<Image> icon;
  std::vector<Ref<GameObject>> stars;
  Ref<GameObject> newGo, bonusPieceGo;
  Ref<Animator> animator;
  Ref<Text> goldenPieceText;
  int goldenPiece = 0;  // what a double of it is worth
  bool isUniq = false;
};
VES_FIELDS(CardPieceInPiecePackComp, icon, stars, newGo, bonusPieceGo, animator, goldenPieceText)

class PiecePackOpenSystem : public Ecs::SystemBase {
 public:
  void Update();

  // In the menu, while the season has all that a pack needs. Else packs wait, and nothing waits for them.
  static bool CanOpenPacks();
  // At once, whoever holds packs back. What can't be opened now goes to the waiting ones.
  static void GivePiecePack(World&, GiftType pack, const PiecePackInfo&);
  // For who holds packs back while he shows something: all that wait, one after the other.
  static Routine GiveAllUnclaimedPiecePacksAndWait(World&);
};

}  // namespace Game
