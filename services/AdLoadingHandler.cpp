#include "engine/GameObject.h"
#include "services/Ads.h"

namespace Vesko {

// Shows its object from the request for an ad to its end. That lies over the whole screen, so that nothing of the game
// can be tapped meanwhile.
class AdLoadingHandler : public BehaviourOf<AdLoadingHandler> {
 public:
  Ref<GameObject> loading;

  void Awake() override { LateUpdate(); }
  void LateUpdate() override {  // after all who may ask for an ad: the next touch is too late already
    const AdService* ads = AdService::Instance();
    if (loading) loading->SetActive(ads && ads->ShowingAd());
  }
};
VES_FIELDS(AdLoadingHandler, loading)
VES_BEHAVIOURS(AdLoadingHandler)

}  // namespace Vesko
