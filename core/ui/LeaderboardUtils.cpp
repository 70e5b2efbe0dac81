/*
 * Scrolls a list to one of its rows and animates a row's change of rank. The animation first
 * brings the row into view, then changes the sibling order and lets the layout compute the final
 * places, and finally moves rows and content from old to new places with the layout switched off.
 * It is a coroutine that waits a frame between steps, so it checks after each wait that the view,
 * its content and the row still exist.
 */
#include "core/ui/LeaderboardUtils.h"

#include <algorithm>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Time.h"
#include "engine/ui/Layout.h"

namespace Vesko::UI {

namespace {

// While it lives the rows stay where they are put.
class WithoutLayout {
 public:
  explicit WithoutLayout(RectTransform& list)
      : group(list.Owner().Get<LayoutGroup>()), fitter(list.Owner().Get<SizeFitter>()) {
    // The earlier states are remembered, so a group or fitter that was already off is still off
    // afterwards.
    groupWasEnabled = group && group->Enabled();
    fitterWasEnabled = fitter && fitter->Enabled();
    set(false, false);
  }
  WithoutLayout(const WithoutLayout&) = delete;
  // This also runs when the coroutine is destroyed halfway, as the guard lives in its frame.
  ~WithoutLayout() { set(groupWasEnabled, fitterWasEnabled); }

 private:
  void set(bool groupEnabled, bool fitterEnabled) const {
    if (group) group->SetEnabled(groupEnabled);
    if (fitter) fitter->SetEnabled(fitterEnabled);
  }
  Ref<LayoutGroup> group;
  Ref<SizeFitter> fitter;
  bool groupWasEnabled, fitterWasEnabled;
};

struct Move {
  Ref<RectTransform> rect;
  Vec2 from{0}, to{0};

  void Show(float part) const {
    if (rect) rect->SetAnchoredPosition(glm::mix(from, to, part));
  }
};

Rect inViewport(const RectTransform& rect, const RectTransform& viewport) {
  const auto corners = rect.WorldCorners();
  // Corners 0 and 2 lie opposite each other, so they are enough for the rectangle in the
  // viewport's own coordinates.
  return {Vec2(viewport.transform().InverseTransformPoint(corners[0])),
          Vec2(viewport.transform().InverseTransformPoint(corners[2]))};
}

// Where the content has to be for the row to be seen.
Vec2 placeToShow(const ScrollView& view, const RectTransform& row, float padding) {
  const RectTransform& viewport = view.Viewport();
  const Rect whole = viewport.LocalRect(), target = inViewport(row, viewport),
             content = inViewport(*view.content, viewport);
  Vec2 by(0);
  for (const int axis : {kHorizontal, kVertical}) {
    if (!(axis == kHorizontal ? view.horizontal : view.vertical)) continue;
    // At most half the viewport, or low would pass high and no place would satisfy both.
    const float inset = std::min(padding, whole.Size()[axis] / 2);
    const float low = whole.min[axis] + inset, high = whole.max[axis] - inset;
    if (target.min[axis] < low)
      by[axis] = low - target.min[axis];
    else if (target.max[axis] > high)
      by[axis] = high - target.max[axis];
    // In a list shorter than the viewport the two bounds below cross, and the one applied last
    // wins. A list 150 high at the top of a viewport 250 high has farthest -100 and nearest 0, so
    // it moves by 0.
    if (view.movement != ScrollMovement::Clamped) continue;
    // Never beyond an end of the list; a list that is too short stays at its beginning.
    const float farthest = whole.min[axis] - content.min[axis], nearest = whole.max[axis] - content.max[axis];
    by[axis] = axis == kVertical ? std::max(std::min(by[axis], farthest), nearest)
                                 : std::min(std::max(by[axis], nearest), farthest);
  }
  return view.content->AnchoredPosition() + by;
}

std::vector<Move> rowsOf(const RectTransform& list) {
  std::vector<Move> rows;
  for (const Transform* child : list.transform().Children())
    rows.push_back({child->rect, child->rect->AnchoredPosition()});
  return rows;
}

// False when something it needs has gone.
bool isThere(const Ref<ScrollView>& view, const Ref<RectTransform>& row) {
  return view && row && view->content;
}

}  // namespace

float LeaderboardUtils::SmootherStep01(float t) {
  // Speed and acceleration are 0 at both ends; 0 gives 0, 0.5 gives 0.5 and 1 gives 1. The input
  // is not clamped.
  return t * t * t * (t * (6 * t - 15) + 10);
}

void LeaderboardUtils::ShowEntry(ScrollView& view, const RectTransform& row) {
  RebuildLayoutNow(*view.content);
  const Vec2 room = view.Viewport().Size() - row.Size();
  // Half the spare height as padding leaves a band just as high as the row, which centres it: a
  // row of 100 in a viewport of 250 gets 75 on either side. A row higher than the viewport gets 0.
  view.content->SetAnchoredPosition(placeToShow(view, row, std::max(room[kVertical] / 2, 0.0f)));
  view.SetNormalizedPosition(kVertical, Clamp01(view.NormalizedPosition().y));  // not beyond an end of the list
}

Routine LeaderboardUtils::AnimateMoveEntry(Ref<ScrollView> view, Ref<RectTransform> row, int startIdx, int endIdx,
                                           MoveStyle style) {
  if (!isThere(view, row) || row->transform().Parent() != &view->content->transform()) co_return;
  RectTransform& list = *view->content;
  const int last = list.transform().ChildCount() - 1;
  startIdx = std::clamp(startIdx, 0, last);
  endIdx = std::clamp(endIdx, 0, last);
  if (startIdx == endIdx) co_return;
  if (style.speed <= 0) style.speed = MoveStyle().speed;

  RebuildLayoutNow(list);
  Move content{list, list.AnchoredPosition(), placeToShow(*view, *row, std::max(style.visibilityPadding, 0.0f))};
  // A duration of 0 skips the loop, so nothing is divided by it, and the content jumps to its
  // place below.
  for (float time = 0; time < style.preScrollDuration; time += Time::UnscaledDelta()) {
    view->Stop();
    content.Show(SmootherStep01(time / style.preScrollDuration));
    co_await Frame();
    // The list is held as a plain reference, so it must not be touched once the view or its
    // content is gone.
    if (!isThere(view, row)) co_return;
  }
  content.Show(1);
  view->Stop();

  // The layout says where all will be; then they go there by hand, with the row above the others.
  std::vector<Move> rows = rowsOf(list);
  // The old places must have been read before this, because the rebuild overwrites them with the
  // new ones.
  row->transform().SetSiblingIndex(endIdx);
  RebuildLayoutNow(list);
  content = {list, list.AnchoredPosition(), placeToShow(*view, *row, std::max(style.visibilityPadding, 0.0f))};
  float farthest = glm::distance(content.from, content.to);
  for (Move& one : rows) {
    one.to = one.rect->AnchoredPosition();
    farthest = std::max(farthest, glm::distance(one.from, one.to));
  }
  {
    const WithoutLayout still(list);
    row->transform().SetAsLastSibling();
    // The longest way sets the time for all, so they arrive together: 300 units at 900 a second
    // take a third of a second.
    const float duration = std::clamp(farthest / style.speed, 0.18f, 0.8f);
    for (float time = 0; time < duration; time += Time::UnscaledDelta()) {
      view->Stop();
      const float part = SmootherStep01(time / duration);
      // In the first pass the part is 0, which puts the rows back to their old places before a
      // frame is awaited.
      for (const Move& one : rows) one.Show(part);
      content.Show(part);
      co_await Frame();
      if (!isThere(view, row)) co_return;
    }
    // Still inside the scope: the order has to be final before the layout is switched on again, or
    // it would place the row last.
    row->transform().SetSiblingIndex(endIdx);
  }
  RebuildLayoutNow(list);
  content.Show(1);
  view->Stop();
}

}  // namespace Vesko::UI
