#pragma once
#include "engine/ui/RectTransform.h"

namespace SDK {

// The strip at the bottom of the screen where a banner would be.
class FakeBanner : public Vesko::BehaviourOf<FakeBanner> {
 public:
  Vesko::Ref<Vesko::RectTransform> bannerRect;

  static void Show();
  static void Hide();
  static float Height();  // pixels

  void Awake() override;
  void Update() override;
};
VES_FIELDS(FakeBanner, bannerRect)

}  // namespace SDK
