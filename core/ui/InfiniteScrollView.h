#pragma once
#include <deque>
#include <functional>

#include "engine/ui/ScrollView.h"

namespace Vesko::UI {

struct InfiniteScrollViewSettings {
  int numberOfItems = 0;  // they count from 1
  int numberOfLiveItems = 10, firstItemIdx = 1;
  std::function<GameObject&(int itemIdx)> createNewItem;
  std::function<void(GameObject&, int itemIdx)> destroyItem;
  bool bottomToTop = false;                           // item 1 lies lowest
  float topThreshold = 0.7f, bottomThreshold = 0.3f;  // scrolled beyond them, rows change from end to end
  int nMaxItemGenerationPerFrame = 10;                // at each end
};

// A list of any length out of a few rows: beside a vertical ScrollView with a column that grows with its rows, it takes
// away what has left the view at one end and adds as many at the other.
class InfiniteScrollViewMono : public BehaviourOf<InfiniteScrollViewMono> {
 public:
  void Setup(InfiniteScrollViewSettings);
  void Update() override;

 private:
  struct Item {
    Ref<GameObject> object;
    int idx;
  };
  void create(int idx, bool atTop);
  bool recycle(bool atTop);  // false at the end of the list
  ScrollView& scrollRect() const;

  InfiniteScrollViewSettings settings;
  std::deque<Item> items;  // from top to bottom
};
VES_FIELDS(InfiniteScrollViewMono)

}  // namespace Vesko::UI
