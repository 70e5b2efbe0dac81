/*
 * Shows the leaderboard of the hunt and its info popup. Opening the leaderboard first settles the
 * data: gifts reached since the last time are paid, what was last shown is replaced by what is
 * true now, and the result is saved. The animations then play from the old values to the new, so
 * closing the popup early loses nothing. The lesson, the end of a session and the button all come
 * through ShowLeaderboard or ShowInfo.
 */
#include "Game-Meta/AppleHunt/AppleHuntPopup.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Events/EventPopup.h"
#include "Game-Meta/Events/Leaderboard.h"
#include "Game-Meta/Events/Rivals.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/ProgressData.h"
#include "app/profile/ProfileAvatar.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tween/Tween.h"
#include "core/ui/LeaderboardUtils.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(AppleHuntPopupComp, AppleHuntInfoPopupComp)
SYSTEM_PHASES(AppleHuntPopupSystem, Update)

namespace {

AppleHuntSessionData& session() {
  return AppleHuntData::Get().sessionData;
}

// Pays the steps from firstStep up to but not including endStep: with 0 and 2 these are steps 0
// and 1, and with equal indices none. Each gift is claimed by itself; the merged list returned is
// only for showing.
std::vector<GiftGroup> payGiftSteps(World& world, int firstStep, int endStep) {
  std::vector<GiftGroup> paid;
  for (int step = firstStep; step < endStep; ++step)
    for (const Gift& gift : AppleHuntSettings::Get().giftSteps.at(static_cast<std::size_t>(step)).gift.gifts) {
      paid.push_back(GiftGroup::SingleGift(gift.giftType, gift.amount));
      paid.back().Claim(world, "apple_hunt_gift");
      SDK::AnalyticsUtils::AppleHuntPersonalRewardClaimed(LastUnlockedLevel(), NameOf(gift.giftType), gift.amount,
                                                          step);
    }
  return GiftGroup::MergeGifts(paid);
}

// Its touches belong to what lies around it: also a box does not open its preview.
void showGift(World& world, GameObject& place, const GiftGroup& gift) {
  // The list is copied first, since destroying children may change the one being walked.
  for (Transform* old : std::vector(place.transform.Children().begin(), place.transform.Children().end()))
    old->gameObject.Destroy();
  if (gift.giftGroupType == GiftGroupType::Single)
    CreateGift(world, gift, place.transform, GetTemplate("Gift"));
  else
    Clone(GetTemplate("ClosedBox", {{"icon", BoxSprite(gift.giftGroupType)}}), {.parent = &place.transform});
}

void showBar(const AppleHuntPopupComp& popup, AppleHuntGiftStepProgress progress) {
  const int needed = progress.Step().necessaryAppleCount;
  // With 5 of 30 the slider stands at about 0.17. The step must need at least one apple, as its
  // count is the divisor.
  popup.giftProgressSlider->value = static_cast<float>(progress.collectedAppleCount) / static_cast<float>(needed);
  popup.giftProgressText->text = fmt::format("{0}/{1}", progress.collectedAppleCount, needed);
}

// From where it stood the last time, through the gifts that were reached since.
Routine fillBar(Entity entity, AppleHuntGiftStepProgress progress, AppleHuntGiftStepProgress reached) {
  const AppleHuntPopupComp popup = entity.GetComponent<AppleHuntPopupComp>();
  Transform& gift = popup.giftContainer->transform;
  while (!progress.IsAllStepsCompleted()) {
    const int needed = progress.Step().necessaryAppleCount;
    // Steps before the reached one fill to the end, the reached one only to its count. From {0, 0}
    // to {2, 5} with steps of 10, 20 and 30 the bar runs 0 to 10, 0 to 20, then 0 to 5.
    const int until = progress.stepIndex == reached.stepIndex ? reached.collectedAppleCount : needed;
    const int from = progress.collectedAppleCount;
    if (until > from) PlaySound(entity.world(), "bar_fill");
    // The duration is the share of the bar to be filled, so the speed is the same for large and
    // small steps. If nothing was gained it is zero.
    co_await Animate(static_cast<float>(until - from) / static_cast<float>(needed), [&](float t) {
      progress.collectedAppleCount = from + static_cast<int>(std::lround(t * static_cast<float>(until - from)));
      showBar(popup, progress);
    });
    if (until < needed) co_return;
    const auto scaleTo = [&gift](float scale) {
      // The starting scale is taken anew at each call, so every leg goes on from where the last
      // one ended.
      return Animate(0.1f, [&gift, from = gift.LocalScale(), scale](float t) {
        gift.SetLocalScale(glm::mix(from, Vec3(scale), t));
      });
    };
    // The container shrinks to nothing before its gift is exchanged, so the exchange is not seen;
    // the new gift then grows in.
    for (const float scale : {1.2f, 1.0f, 0.0f}) co_await scaleTo(scale);
    // Asked again because the count has just changed: after the last step there is no next gift to
    // bring in.
    if (progress.IsAllStepsCompleted()) {
      popup.giftProgressText->text = "Finished!";
      co_return;
    }
    progress.NextStep();
    showGift(entity.world(), *popup.giftContainer, progress.Step().gift);
    for (const float scale : {1.1f, 1.0f}) co_await scaleTo(scale);
  }
}

Routine playMove(Entity popup, float secondsUntilMove, bool up) {
  co_await WaitSeconds(secondsUntilMove);
  // The popup may have been closed during the wait.
  if (popup.IsAlive()) PlaySound(popup.world(), up ? "rank_up" : "rank_down");
}

void showPlayers(Entity entity) {
  constexpr float kSecondsUntilMove = 1;
  World& world = entity.world();
  const AppleHuntPopupComp popup = entity.GetComponent<AppleHuntPopupComp>();
  const int place = session().GetPlayerOrder();
  Standings standings{.playerCount = session().collectedApple, .playerPlace = place, .giftOf = [](int at) {
                        return &AppleHuntSettings::Get().GetRankGift(at);
                      }};
  for (const OtherPlayerAppleHunt& rival : session().otherPlayers)
    standings.rivals.push_back({BotUsernameContainer::Instance().GetUsername(rival.nameIdx),
                                ProfileAvatar::GetOtherPlayerAvatar(rival.iconIdx).avatar, rival.collectedApple});
  // Stable, so that rivals with equal apples keep their order and do not change places from one
  // opening to the next.
  std::ranges::stable_sort(standings.rivals, std::greater(), &Competitor::count);
  RectTransform& row = Game::ShowLeaderboard(world, popup.playersScrollRect->content->transform(), standings, "apple");
  // lastSeenRank counts from 0 and place from 1. Last seen at 4 and now in place 2, the row is put
  // at 4 and moves to 1, with the sound for going up. The exchange makes this place the start of
  // the next move.
  const int last = std::exchange(session().lastSeenRank, place - 1);
  row.transform().SetSiblingIndex(last);
  UI::LeaderboardUtils::ShowEntry(*popup.playersScrollRect, row);
  const UI::LeaderboardUtils::MoveStyle style{.visibilityPadding = 20, .preScrollDuration = kSecondsUntilMove};
  StartCoroutine(world, UI::LeaderboardUtils::AnimateMoveEntry(popup.playersScrollRect, &row, last, place - 1, style));
  if (last != place - 1) StartCoroutine(world, playMove(entity, kSecondsUntilMove, last > place - 1));
}

}  // namespace

Routine AppleHuntPopupSystem::ShowLeaderboard(World& world) {
  // Both keys are held until the routine ends, so also while the gift popup after the leaderboard
  // is open.
  const HeldKey held(GoldCoin::Instance().spawners, "apple_hunt");
  const HeldKey packsWait(*world.GetInjection<AutoPiecePackGiveLock>(), "apple_hunt");  // they would hide the places
  const AppleHuntGiftStepProgress reached = session().GetGiftStepProgressFromCollectedApples();
  // Taking the old progress and storing the new in one step is what pays each gift once: a second
  // opening finds both equal.
  const AppleHuntGiftStepProgress shown = std::exchange(session().playerShownProgress, reached);
  const std::vector<GiftGroup> gifts = payGiftSteps(world, shown.stepIndex, reached.stepIndex);

  const Entity entity = Instantiate(world, GetTemplate("AppleHuntPopup"));
  const AppleHuntPopupComp popup = entity.GetComponent<AppleHuntPopupComp>();
  popup.streakAreas->MoveMarker(std::exchange(AppleHuntData::Get().lastShownStreakIdxOnPopup, session().streakIdx));
  showBar(popup, shown);
  if (shown.IsAllStepsCompleted()) {
    popup.giftProgressText->text = "Finished";
    popup.giftContainer->SetActive(false);
  } else {
    showGift(world, *popup.giftContainer, shown.Step().gift);
  }
  StartCoroutine(entity, fillBar(entity, shown, reached));
  showPlayers(entity);

  const bool isOver = AppleHuntData::Get().IsSessionOver();
  popup.activeState->SetActive(!isOver);
  popup.finishState->SetActive(isOver);
  // A leaderboard opened during the hunt closes when the time runs out, and endSession then shows
  // the final one. One opened after the end stays until the player closes it.
  if (!isOver) CloseWhen(entity, [] { return AppleHuntData::Get().IsSessionOver(); });
  const int place = session().GetPlayerOrder();
  ReplaceAll(popup.finishStateRankText->text, "{x}", std::to_string(place));
  showGift(world, *popup.finishStateGiftContainer, AppleHuntSettings::Get().GetRankGift(place));
  // Saved before the first wait, so payment and the record of what was shown are kept together.
  AppleHuntData::Save();

  co_await UntilGone(entity);
  if (!gifts.empty())
    co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(gifts, world, &GetTemplate("GiveGiftPopupAppleHunt")));
}

// Returns the popup so that the lesson can wait until it is gone. The text names the highest
// multiplier a streak can reach.
Entity AppleHuntPopupSystem::ShowInfo(World& world) {
  const Entity popup = Instantiate(world, GetTemplate("AppleHuntInfoPopup"));
  const AppleHuntSettings& settings = AppleHuntSettings::Get();
  ReplaceAll(popup.GetComponent<AppleHuntInfoPopupComp>().streakText->text, "{x}",
             fmt::format("x{0}", settings.Multiplier(settings.LastStreakIdx())));
  return popup;
}

void AppleHuntPopupSystem::Update() {
  Q().For([this](AppleHuntPopupComp& popup) {
    const AppleHuntData& hunt = AppleHuntData::Get();
    popup.timerText->text = hunt.IsSessionOver() ? "Finished" : TimeLeftText(hunt.eventTimer);
    if (popup.infoButton->clicked) ShowInfo(world());
    if (popup.giftTreeButton->clicked) ShowGiftTree(world());
    const float scroll = popup.playersScrollRect->NormalizedPosition().y;
    // Compared with the last frame: a scroll of more than a hundredth of the list closes open gift
    // previews, while smaller tremors leave them.
    if (std::abs(scroll - popup.oldScrollViewValue) > 0.01f)
      Q().For([](GiftPreviewBoxComp& box) { box.showingPreview = false; });
    popup.oldScrollViewValue = scroll;
  });
}

}  // namespace Game
