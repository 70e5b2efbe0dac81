#pragma once
#include <vector>

#include "engine/ui/ScrollView.h"

namespace Vesko::UI {

// Pages side by side, each as large as the screen: beside a horizontal ScrollView it settles on one of them.
class PagedScrollViewMono : public BehaviourOf<PagedScrollViewMono> {
 public:
  float snapSpeedMultiplier = 5;     // of the distance left
  float snapSpeedMin = 1;            // lengths of the whole view a second
  float pageChangeThreshold = 0.1f;  // part of a page: a drag beyond it turns the page
  int currentPageIdx = 0;
  std::vector<Ref<RectTransform>> pages;  // none: the children of the content

  void Setup() { UpdatePageSizes(); }
  void UpdatePageSizes();
  void SetPage(int pageIdx, bool animate);
  float GetPageNormalizedPos(int pageIdx) const { return static_cast<float>(pageIdx) * pageWidth(); }
  float GetNormalizedDistanceToScrollPos(int pageIdx) const;  // 1 on that page, 0 a page away or more

  void Awake() override;
  void Update() override;
  void LateUpdate() override { dragEnded = false; }

 private:
  ScrollView& scrollRect() const;
  float position() const { return scrollRect().NormalizedPosition().x; }
  float pageWidth() const;  // 0 for a single page
  void choosePage();
  bool dragEnded = false;
};
VES_FIELDS(PagedScrollViewMono, snapSpeedMultiplier, snapSpeedMin, pageChangeThreshold, currentPageIdx, pages)

}  // namespace Vesko::UI
