#pragma once
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"

// How gifts are shown: one by one, in a closed box that can be asked what it holds, in a box that is opened, and in a
// popup for those that came by themselves. None of these grants anything.
namespace Game {

using namespace Vesko;

// On the templates Gift and SmallGift.
struct GiftUIComp {
  Gift gift;
  Ref<Image> icon;
  Ref<Text> label;
  Ref<GameObject> endless;
  bool explainsPacks = false;  // a tap on a pack of pieces tells what it holds
  static void Bind(GiftUIComp&, GameObjectEntity&);
};
VES_FIELDS(GiftUIComp, gift, icon, label, endless, explainsPacks)

// The picture of a closed box; with "-box" and "-cover" those of its parts.
std::string BoxSprite(GiftGroupType);

// Look like `Gift`, or `SmallGift`. A group that is no single gift is a box, whose preview tells what it holds. Null at
// a place that is switched off: there they appear with it.
Entity CreateGift(World&, Gift, Transform& parent, const GameObject& look);
Entity CreateGift(World&, const GiftGroup&, Transform& parent, const GameObject& look);

// A closed box: a click shows or hides a bubble with its gifts. Who makes the box says which.
struct GiftPreviewBoxComp {
  std::vector<Gift> gifts;
  Ref<UI::ButtonMono> showPreviewButtonMono;
  Ref<GameObject> giftPreviewGameObject;  // the bubble, and what holds the gifts
  Ref<RectTransform> arrowRectTransform;
  bool closeOthersIfClicked = true;
  bool showingPreview = false, init = false;
};
VES_FIELDS(GiftPreviewBoxComp, gifts, showPreviewButtonMono, giftPreviewGameObject, arrowRectTransform,
           closeOthersIfClicked)

struct GiftBoxOpenPopupComp {
  Ref<Animator> animator;
  Ref<Image> boxImage, coverImage;
  std::vector<Ref<GameObject>> giftParents;
  Ref<GameObject> tapToClaimGo;

  void Setup(const GiftGroup&, World&) const;
  static Routine OpenAnim(Entity popup);  // opens at a tap, goes at the next
};
VES_FIELDS(GiftBoxOpenPopupComp, animator, boxImage, coverImage, giftParents, tapToClaimGo)

struct ChestGiftPopupComp {
  Ref<Animator> chest, giftAnimator;
  std::vector<Ref<GameObject>> giftContainers;
  Ref<GameObject> tapToOpenGo, tapToClaimGo;

  static Routine OpenAnim(Entity popup, std::vector<Gift>);  // opens at a tap, goes at the next
};
VES_FIELDS(ChestGiftPopupComp, chest, giftAnimator, giftContainers, tapToOpenGo, tapToClaimGo)

struct UnclaimedGiftPopupComp {
  Ref<GameObject> giftContainer;
};
VES_FIELDS(UnclaimedGiftPopupComp, giftContainer)

class GiftSystem : public Ecs::SystemBase {
 public:
  void UpdateUI();
  void LateUpdate() { ProcessClaimedGifts(world()); }

  // All return an entity that lives until all of it is over, also the packs that the gifts brought.
  static Entity SpawnOpenPackAnimation(const GiftGroup& package, World&, const GameObject* customPrefab = nullptr);
  static Entity SpawnChestAnimation(const GiftGroup& chest, World&, const GameObject* customPrefab = nullptr);
  static Entity SpawnUnclaimedGiftAnimation(const std::vector<GiftGroup>&, World&,
                                            const GameObject* customPrefab = nullptr);

 private:
  void toggle(Entity box, GiftPreviewBoxComp&);
  void show(GiftPreviewBoxComp&, const Transform& box);
};

// Nothing of this place can be seen in its list any more: then its bubble closes, or it would hang over title and
// buttons.
bool IsScrolledAway(const Transform& place);

// Moves a bubble sideways until it is wholly on the screen, or in its middle if it is too wide. Its arrow stays at the
// place in the world that it points to.
void ClampGiftContainerInsideScreen(RectTransform& container, Transform& arrow, float giftPackagePosX);

}  // namespace Game
