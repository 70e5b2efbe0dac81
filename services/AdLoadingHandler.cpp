#include "engine/GameObject.h"
#include "services/Ads.h"

namespace Vesko {

// Shows its object while an ad lies over the game.
class AdLoadingHandler : public BehaviourOf<AdLoadingHandler> {
 public:
  Ref<GameObject> loading;

  void Awake() override { Update(); }
  void Update() override {
    const AdService* ads = AdService::Instance();
    if (loading) loading->SetActive(ads && ads->ShowingAd());
  }
};
VES_FIELDS(AdLoadingHandler, loading)
VES_BEHAVIOURS(AdLoadingHandler)

}  // namespace Vesko
