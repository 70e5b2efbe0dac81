#pragma once
#include "core/Timer.h"
#include "ecs/System.h"
#include "engine/ui/ScrollView.h"

namespace Game {

using namespace Vesko;

// On the popup of a lost level: what can be bought to go on with it, a page each. They turn by themselves until the
// player does it.
struct PlayOnFailOffersComp {
  Ref<ScrollView> scrollViewMono;
  Ref<GameObject> bundleParent;     // holds the pages
  Ref<GameObject> pageCircleArray;  // shows which page it is, if there are several
  Timer autoScrollTimer;
  int currentPageIdx = 0, lastPageIdx = -1;
  bool wasDragging = false;

  // Whoever buys one goes on. The pass counts wherever it was bought, also if it was paid before and is claimed now.
  static int PurchasedCount();
};
VES_FIELDS(PlayOnFailOffersComp, scrollViewMono, bundleParent, pageCircleArray, autoScrollTimer)

class PlayOnOffersSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
