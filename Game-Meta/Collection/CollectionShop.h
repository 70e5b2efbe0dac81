#pragma once
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

// Where golden pieces buy boxes of gifts.
namespace Game {

using namespace Vesko;

struct CollectionShopEntry {
  int price = 0;
  GiftGroup giftGroup;
};
VES_FIELDS(CollectionShopEntry, price, giftGroup)

struct CollectionShopSettings {
  std::vector<CollectionShopEntry> shopEntries;
  void Check() const;
};
VES_FIELDS(CollectionShopSettings, shopEntries)

struct ShopPopupCompCollection {
  Ref<Text> goldenPieceText;
};
VES_FIELDS(ShopPopupCompCollection, goldenPieceText)

// One of its offers.
struct ShopOfferCompCollection {
  int entry = 0;  // of the settings; without one the offer hides
  GiftGroupType giftGroupType = GiftGroupType::GreenGiftBox;
  Ref<UI::ButtonMono> buttonMono;
  Ref<GameObject> inactiveState;  // lies over the button while it is too dear
  Ref<Text> priceText, dearPriceText;
  Ref<GameObject> giftBoxEntity;  // holds what is in the box

  static void Bind(ShopOfferCompCollection&, GameObjectEntity&);
  static const CollectionShopEntry* Entry(int index);  // nullptr: none
};
VES_FIELDS(ShopOfferCompCollection, entry, giftGroupType, buttonMono, inactiveState, priceText, dearPriceText,
           giftBoxEntity)

class ShopPopupCollectionSystem : public Ecs::SystemBase {
 public:
  static Entity InstantiateShopPopup(World&, const GameObject& popup);
  void Update();

 private:
  void buy(const CollectionShopEntry&, GiftGroupType);
};

}  // namespace Game
