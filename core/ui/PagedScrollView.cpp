/*
 * Makes a horizontal scroll view come to rest on a page. The end of a drag sets a flag, the next
 * update picks a page from the position, and the updates after it move the view there unless it is
 * being dragged. Positions are normalized, from 0 at the first page to 1 at the last, and the late
 * update clears the flag so that one drag chooses once.
 */
#include "core/ui/PagedScrollView.h"

#include <algorithm>
#include <stdexcept>

#include "core/ui/UIMath.h"
#include "engine/Time.h"

namespace Vesko::UI {

VES_BEHAVIOURS(PagedScrollViewMono)

ScrollView& PagedScrollViewMono::scrollRect() const {
  if (auto* view = Owner().Get<ScrollView>()) return *view;
  throw std::logic_error("A paged view needs a ScrollView beside it.");
}

void PagedScrollViewMono::Awake() {
  ScrollView& view = scrollRect();
  if (pages.empty() && view.content)
    for (const Transform* page : view.content->transform().Children()) pages.push_back(RectOf(page->gameObject));
  view.dragEnded.Add([this] { dragEnded = true; });
}

void PagedScrollViewMono::UpdatePageSizes() {
  const Canvas* canvas = Owner().GetInParents<Canvas>();
  if (!canvas) return;
  for (const Ref<RectTransform>& page : pages)
    if (page) page->SetSizeDelta(UIMath::FullScreenPageSize(canvas->RootCanvas()));
}

void PagedScrollViewMono::SetPage(int pageIdx, bool animate) {
  // With animation this is all that happens here; Update then does the moving.
  currentPageIdx = pageIdx;
  if (!animate) scrollRect().SetNormalizedPosition(0, GetPageNormalizedPos(pageIdx));
}

float PagedScrollViewMono::pageWidth() const {
  // The distance between neighbours: 0.25 for five pages.
  return pages.size() < 2 ? 0 : 1 / static_cast<float>(pages.size() - 1);
}

float PagedScrollViewMono::GetNormalizedDistanceToScrollPos(int pageIdx) const {
  const float distance = std::abs(GetPageNormalizedPos(pageIdx) - position());
  return pageWidth() == 0 ? 1 : Clamp01(1 - distance / pageWidth());
}

void PagedScrollViewMono::choosePage() {
  const int nearest = RoundToInt(position() / pageWidth());
  const float offset = position() - GetPageNormalizedPos(nearest);
  // A short drag can turn the page as well. With five pages, page 1 at 0.25 and a drag to 0.3, the
  // nearest is still 1, but 0.05 is more than 0.025, so page 2 is chosen.
  const bool isTurned = nearest == currentPageIdx && std::abs(offset) > pageWidth() * pageChangeThreshold;
  const int chosen = isTurned ? nearest + (offset >= 0 ? 1 : -1) : nearest;
  currentPageIdx = std::clamp(chosen, 0, static_cast<int>(pages.size()) - 1);
}

void PagedScrollViewMono::Update() {
  // Fewer than two pages have nowhere to go, and choosePage would divide by 0.
  if (pageWidth() == 0) return;
  if (dragEnded) choosePage();
  if (scrollRect().IsDragging()) return;
  const float target = GetPageNormalizedPos(currentPageIdx), distance = std::abs(target - position());
  if (distance == 0) return;
  // The minimum keeps the last stretch from getting slower and slower.
  const float speed = std::max(snapSpeedMin, distance * snapSpeedMultiplier);
  scrollRect().SetNormalizedPosition(0, MoveTowards(position(), target, speed * Time::Delta()));
}

}  // namespace Vesko::UI
