/*
 * Shows a long list through a small window of live rows. Setup creates the first rows, and each
 * update moves the window along by creating a row at one end and destroying one at the other, for
 * as long as the scroll position lies beyond a threshold. The deque mirrors the order of the rows
 * under the content, so both must change together.
 */
#include "core/ui/InfiniteScrollView.h"

#include <algorithm>
#include <stdexcept>

#include "engine/GameObject.h"
#include "engine/ui/Layout.h"

namespace Vesko::UI {

VES_BEHAVIOURS(InfiniteScrollViewMono)

ScrollView& InfiniteScrollViewMono::scrollRect() const {
  auto* view = Owner().Get<ScrollView>();
  if (view && view->content) return *view;
  throw std::logic_error("An infinite list needs a ScrollView with content beside it.");
}

void InfiniteScrollViewMono::Setup(InfiniteScrollViewSettings newSettings) {
  settings = std::move(newSettings);
  // The end is exclusive: with 30 items, 8 live ones and a start at 1 it is 9, so items 1 to 8 are
  // made.
  const int end = std::min(settings.firstItemIdx + settings.numberOfLiveItems, settings.numberOfItems + 1);
  for (int idx = settings.firstItemIdx; idx < end; ++idx) create(idx, settings.bottomToTop);
  scrollRect().SetNormalizedPosition(kVertical, settings.bottomToTop ? 0.0f : 1.0f);
}

void InfiniteScrollViewMono::create(int idx, bool atTop) {
  GameObject& object = settings.createNewItem(idx);
  object.transform.SetParent(&scrollRect().content->transform(), false);
  if (atTop) {
    object.transform.SetSiblingIndex(0);
    items.push_front({object, idx});
  } else {
    object.transform.SetAsLastSibling();
    items.push_back({object, idx});
  }
}

bool InfiniteScrollViewMono::recycle(bool atTop) {
  const Item edge = atTop ? items.front() : items.back();
  // Numbers rise towards the top in a list that runs from bottom to top, and towards the bottom
  // otherwise.
  const int idx = edge.idx + (atTop == settings.bottomToTop ? 1 : -1);
  if (idx < 1 || idx > settings.numberOfItems) return false;

  RectTransform &content = *scrollRect().content, &view = scrollRect().Viewport();
  const auto height = [&] { return view.transform().InverseTransformPoint(edge.object->transform.Position()).y; };
  const float before = height();
  create(idx, atTop);
  const Item gone = atTop ? items.back() : items.front();
  atTop ? items.pop_back() : items.pop_front();
  gone.object->SetActive(false);  // or it would take up room until the frame ends
  settings.destroyItem(*gone.object, gone.idx);
  UpdateLayout(view);
  // If the old edge row slipped from -20 to -130 in the viewport, the content goes up by 110.
  content.SetAnchoredPosition(content.AnchoredPosition() + Vec2(0, before - height()));  // what is seen stays there
  return true;
}

void InfiniteScrollViewMono::Update() {
  // With a single row, the row that recycle measures by would also be the one it destroys.
  if (items.size() < 2 || scrollRect().IsDragging()) return;
  const auto isBeyond = [this](bool top) {
    const float position = scrollRect().NormalizedPosition().y;
    return top ? position > settings.topThreshold : position < settings.bottomThreshold;
  };
  // The position is read again after each exchange, since that has moved the content, often back
  // within the threshold.
  for (const bool top : {true, false})
    for (int i = 0; i < settings.nMaxItemGenerationPerFrame && isBeyond(top) && recycle(top);) ++i;
}

}  // namespace Vesko::UI
