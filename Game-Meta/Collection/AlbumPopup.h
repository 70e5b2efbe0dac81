#pragma once
#include <string>
#include <vector>

#include "Game-Meta/Collection/CollectionData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// The album: the season's cards, what a whole one brings, and the mascot that grows when all are whole.
namespace Game {

using namespace Vesko;

struct CollectionPopupComp {
  Ref<GameObject> contentGo, collectionCardContent;
  Ref<Text> seasonNameText, goldenPieceText, sessionTimerText, collectedCardsText;
  Ref<Slider> collectedCardsSlider;
  Ref<UI::ButtonMono> evolveButton, infoButton, shopButton, mascotInfoButton;
  Ref<Image> mascotImage;  // the form to come
  Ref<Text> mascotNameText;
  std::vector<Ref<GameObject>> mascotStars;
  Ref<GameObject> giftBoxGrandPrizeEntity, evolveGo, collectionEndGo;  // one of them shows
  // In place of the content
  Ref<GameObject> lockStateGo, updateForNewSeasonGo, comingSoonGo, howItWorksGo;
  Ref<Text> unlockLevelText;

  bool isEvolving = false;
};
VES_FIELDS(CollectionPopupComp, contentGo, collectionCardContent, seasonNameText, goldenPieceText, sessionTimerText,
           collectedCardsText, collectedCardsSlider, evolveButton, infoButton, shopButton, mascotInfoButton,
           mascotImage, mascotNameText, mascotStars, giftBoxGrandPrizeEntity, evolveGo, collectionEndGo, lockStateGo,
           updateForNewSeasonGo, comingSoonGo, howItWorksGo, unlockLevelText)

// A card in it.
struct CardUICompCollection {
  std::string cardId;
  Ref<Image> greyScaleImage;  // what is missing; of a whole card all of it
  Ref<UI::ButtonMono> buttonMono;
  std::vector<Ref<GameObject>> frames;  // by rarity, from Common
  Ref<Text> cardNameText;
  std::vector<Ref<GameObject>> pieceGoList, newPieceIndicatorGoList;
  Ref<GameObject> pieceBorderGo, claimButtonGo, giftLayout;
  Ref<CanvasGroup> giftCanvasGroup;
};
VES_FIELDS(CardUICompCollection, greyScaleImage, buttonMono, frames, cardNameText, pieceGoList, newPieceIndicatorGoList,
           pieceBorderGo, claimButtonGo, giftLayout, giftCanvasGroup)

class CollectionPopupSystem : public Ecs::SystemBase {
 public:
  static void InstantiatePopup(World&);
  void Update();

 private:
  void updateAlbum(const Season&, CollectionPopupComp&);
  void updateCard(const Season&, const CardUICompCollection&);
  void claim(const Season&, const CardInfoCollection&, const CardUICompCollection&);
  Routine showClaim(CardUICompCollection);
  Routine evolve(std::string seasonId);
  void closeAll();
  bool wasOpen = false;
};

// A card from near.
struct CardPopupCompCollection {
  std::string cardId;
  Ref<GameObject> pieceLayout, completeLayout, giftParent;
  Ref<Text> cardNameText, progressSliderText;
  Ref<Slider> progressSlider;
  std::vector<Ref<GameObject>> pieceGoeList;
  Ref<GameObject> ground;  // where its snake sits
};
VES_FIELDS(CardPopupCompCollection, pieceLayout, completeLayout, giftParent, cardNameText, progressSliderText,
           progressSlider, pieceGoeList, ground)

// One of its pieces.
struct CardPieceIUCompCollection {
  Ref<Image> icon;
  Ref<GameObject> checkGo, newPieceIndicatorGo;
  std::vector<Ref<GameObject>> stars;
};
VES_FIELDS(CardPieceIUCompCollection, icon, checkGo, newPieceIndicatorGo, stars)

class CardPopupSystemCollection : public Ecs::SystemBase {
 public:
  // The album marks what is new; from near it is marked once more.
  static void InstantiatePopup(World&, const Season&, const CardInfoCollection&, const CardUICompCollection& inAlbum);
  void Update();
};

}  // namespace Game
