#pragma once
#include <string>
#include <vector>

#include "Game-Meta/Shop/ShopSettings.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

using namespace Vesko;

struct NoAdsOfferButtonComp {};  // opens the offer; goes when there are no ads any more
VES_FIELDS(NoAdsOfferButtonComp)

struct NoAdsOfferPopupComp {
  Ref<GameObject> noAdsPack, noAdsBundlePack;
};
VES_FIELDS(NoAdsOfferPopupComp, noAdsPack, noAdsBundlePack)

class NoAdsOfferSystem : public Ecs::SystemBase {
 public:
  void Update();
  void AskForOffer();  // once, after the first ad between levels

  static Entity InstantiateNoAdsOfferPopup(World&);

 private:
  Routine showOffer();
};

// On a popup that offers products for money: reports whether one of them was bought while it was open.
struct OfferPopupComp {
  std::string offerType;  // its name in reports
  std::vector<ShopItemType> productTypes;
  bool isReported = false;
};
VES_FIELDS(OfferPopupComp, offerType, productTypes)

// What was offered, and now and then a question for a rating, or the news that one can follow the game.
class OfferSystem : public Ecs::SystemBase {
 public:
  void Update();
  void AskForPopups();

 private:
  struct LiveOffer {
    Entity entity;
    std::string offerType;
    std::vector<std::string> offeredProductIds;
    int lastOfferedPurchaseCount = 0;  // of all of them
  };
  std::vector<LiveOffer> liveOffers;
};

}  // namespace Game
