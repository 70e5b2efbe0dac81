/*
 * Builds the popup that shows the gift steps of the hunt as a ladder, the last step at the top.
 * The number of steps reached is read once, when the popup opens; it decides how each row looks
 * and which row the list is scrolled to. The rows must all exist before the scrolling, which
 * measures them.
 */
#include "Game-Meta/AppleHunt/AppleHuntPopup.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "engine/Templates.h"
#include "engine/ui/Layout.h"

namespace Game {

VES_COMPONENTS(GiftTreePopupAppleHuntComp, GiftStepUICompAppleHunt)

namespace {

// The joining line is filled up to step `done` and no further: with 3 of 5 done, row 3 has its
// lower half filled and its upper half empty, as 3 < 3 fails. The first row has no lower half, the
// last no upper one.
void showStep(const GiftStepUICompAppleHunt& row, int step, int done, int last) {
  const bool isClaimed = step <= done, isGrand = step == last;
  row.giftStepNoText->text = std::to_string(step);
  for (const auto& mark : {row.claimedStateGo, row.checkGo, row.claimedGiftStepNoGo}) mark->SetActive(isClaimed);
  row.lockGo->SetActive(!isClaimed);
  for (const auto& mark : {row.grandPrizeGo, row.grandBgGo}) mark->SetActive(isGrand);
  row.bottomBgSliderGo->SetActive(step > 1);
  row.bottomFillSliderGo->SetActive(step > 1 && isClaimed);
  row.topBgSliderGo->SetActive(!isGrand);
  row.topFillSliderGo->SetActive(!isGrand && step < done);
}

// As far as the list allows.
void scrollToMiddle(ScrollView& view, const RectTransform* row) {
  // No step is done yet, so the list starts at the bottom, where step 1 is.
  if (!row) return view.SetNormalizedPosition(1, 0);
  // The rows were created just now; their sizes and places are read below and need the layout
  // first.
  RebuildLayoutNow(*view.content);
  const float height = view.content->Size().y, room = height - view.Viewport().Size().y;
  // Everything fits. This also keeps the division below from a zero.
  if (room <= 0) return view.SetNormalizedPosition(1, 1);
  const float fromTop = view.content->LocalRect().max.y - row->transform().LocalPosition().y;
  // 1 is the top. With content 1000 high, a viewport of 400 and a row 500 from the top, it is 1 -
  // (500 - 200) / 600 = 0.5.
  view.SetNormalizedPosition(1, 1 - std::clamp(fromTop - view.Viewport().Size().y / 2, 0.0f, room) / room);
}

}  // namespace

Entity AppleHuntPopupSystem::ShowGiftTree(World& world) {
  const Entity popup = Instantiate(world, GetTemplate("GiftTreePopupAppleHunt"));
  ScrollView& list = *popup.GetComponent<GiftTreePopupAppleHuntComp>().scrollRect;
  const auto& steps = AppleHuntSettings::Get().giftSteps;
  const int last = static_cast<int>(steps.size());
  const int done = AppleHuntData::Get().sessionData.GetGiftStepProgressFromCollectedApples().stepIndex;
  const RectTransform* target = nullptr;
  for (int step = last; step >= 1; --step) {  // the grand one on top
    const Entity entity =
        Instantiate(world, GetTemplate("GiftStepUIAppleHunt"), {.parent = &list.content->transform()});
    const auto& row = entity.GetComponent<GiftStepUICompAppleHunt>();
    showStep(row, step, done, last);
    CreateGift(world, steps[static_cast<std::size_t>(step) - 1].gift, row.giftContainer->transform,
               GetTemplate("Gift"));
    if (step == done) target = &RectOf(GetGameObject(entity));
  }
  scrollToMiddle(list, target);
  return popup;
}

}  // namespace Game
