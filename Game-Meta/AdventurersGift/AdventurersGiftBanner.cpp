/*
 * Shows the streak over the popup that starts a level and settles one that was left at stake. A
 * new banner is filled from the save record, which also remembers the step shown, so that a stitch
 * fills before the player's eyes once. Awake then fits the saved step to the settings and drops
 * the streak if the event isn't open or the flag is still up. The lesson removes the lock and sets
 * tutorialShown, from which wins count.
 */
#include "Game-Meta/AdventurersGift/AdventurersGiftBanner.h"

#include <algorithm>

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "core/Draw.h"
#include "core/Sound.h"
#include "core/tutorial/Lesson.h"
#include "engine/Log.h"
#include "engine/Templates.h"

using namespace Vesko;

namespace Game {

VES_BEHAVIOURS(BoxMonoAdventurersGift)
VES_COMPONENTS(AdventurersGiftBannerComp, InfoPopupCompAdventurersGift)
SYSTEM_PHASES(AdventurersGiftBannerSystem, PreAwake, Awake, Update)

namespace {

void showBooster(GameObject& place, std::string_view kind, int count) {
  GameObject* const image = place.FindChild(fmt::format("{}Image", kind));
  Text* const text = image ? image->GetInChildren<Text>(Inactive::Include) : nullptr;
  // A template that lacks the image or its text ends in an exception here, before anything is
  // changed.
  if (!text) throw std::runtime_error(fmt::format("{} needs a {}Image with a text", place.name, kind));
  // A count of 0 hides the picture with its text, 1 shows the picture alone, and 2 adds "x2".
  image->SetActive(count > 0);
  text->text = fmt::format("x{}", count);
  text->Owner().SetActive(count > 1);
}

// A stitch for each step, filled up to the player's. One that is new fills before his eyes.
void showSteps(GameObject& row, int step, int shownBefore) {
  const int count = AdventurersGiftSettings::Get().TotalStepCount();
  for (int i = 1; i <= count; ++i) {
    // The start is tested first, so a row of a single step gets the start's look and not the
    // end's.
    const char* look = i == 1       ? "StepStartAdventurersGift"
                       : i == count ? "StepEndAdventurersGift"
                                    : "StepMiddleAdventurersGift";
    Animator& stitch = *Clone(GetTemplate(look), {.parent = &row.transform}).Get<Animator>();
    // Time 1 puts the clip at its end and 0 plays it from the beginning. Going from step 2 to 3,
    // stitches 1 and 2 are full at once and the third one fills. Those after it aren't played.
    if (i <= step) stitch.Play("Base Layer.GiftLevel", 0, i == step && step != shownBefore ? 0.0f : 1.0f);
  }
}

void fill(AdventurersGiftBannerComp& banner) {
  AdventurersGiftData& gift = AdventurersGiftData::Get();
  const AdventurersGiftSettings& settings = AdventurersGiftSettings::Get();
  const int step = gift.currentAdventurersGiftStepIndex;
  ReplaceAll(banner.unlockText->text, "{x}", std::to_string(settings.unlockLevel));
  banner.lockedGo->SetActive(!gift.IsOpen() || !gift.tutorialShown);
  // The exchange passes on the step shown last and stores the present one. A banner opened again
  // at the same step finds both equal and animates nothing, and the save below keeps this for the
  // next start of the game.
  showSteps(*banner.steps, step, std::exchange(gift.oldStepIdxToProgressAnimation, step));
  banner.stepText->text = fmt::format("{0}/{1}", step, settings.TotalStepCount());
  AdventurersGiftData::Save();
}

// All steps, or of many the first five and the last.
Entity showInfo(World& world) {
  constexpr int kFewSteps = 5;
  const Entity popup = Instantiate(world, GetTemplate("InfoPopupAdventurersGift"));
  const auto& info = popup.GetComponent<InfoPopupCompAdventurersGift>();
  const int count = AdventurersGiftSettings::Get().TotalStepCount();
  info.version1->SetActive(count <= kFewSteps);
  info.version2->SetActive(count > kFewSteps);
  int step = 0;
  for (const Transform* child : (count > kFewSteps ? info.version2 : info.version1)->transform.Children()) {
    ++step;
    child->gameObject.SetActive(step <= count);
    // With 8 steps, the first five children show steps 1 to 5 and the sixth shows step 8. With 3
    // steps, the children after the third are hidden and not set up.
    if (step <= count) child->gameObject.Get<BoxMonoAdventurersGift>()->Setup(step > kFewSteps ? count : step);
  }
  return popup;
}

}  // namespace

void BoxMonoAdventurersGift::Start() {
  // A step still at -1 means that nobody has called Setup. A step set before Start, as by the info
  // popup, is kept and not replaced by the player's own.
  if (step < 0) Setup(AdventurersGiftData::Get().currentAdventurersGiftStepIndex);
}

void BoxMonoAdventurersGift::Setup(int shownStep) {
  constexpr int kPictures = 5;
  step = shownStep;
  // Pictures end at 5, so step 7 shows "suitcase-5" but still has the number 7 in its text.
  boxImage->sprite = fmt::format("suitcase-{}", std::min(step, kPictures));
  stepText->Owner().SetActive(step > 0);
  stepText->text = std::to_string(step);
  AdventurersGiftStep boosters = AdventurersGiftSettings::Get().Step(step);
  const int more = AdventurersGiftSettings::MoreOfEach(step);
  boosters.timeBoosterCount += more;
  boosters.tailCutterBoosterCount += more;
  // Judged after the extra is added: a step of 2 clocks and no scissors, with one more of each,
  // becomes 3 and 1 and moves to the place for two kinds.
  const bool hasBoth = boosters.timeBoosterCount > 0 && boosters.tailCutterBoosterCount > 0;
  oneBoosterRect->SetActive(step > 0 && !hasBoth);
  twoBoosterRect->SetActive(step > 0 && hasBoth);
  // Both places are filled, though at most one is active, so each must have both pictures. The
  // place for one kind hides the picture whose count is 0.
  for (GameObject* place : {oneBoosterRect.Get(), twoBoosterRect.Get()}) {
    showBooster(*place, "TimeBooster", boosters.timeBoosterCount);
    showBooster(*place, "TailCutter", boosters.tailCutterBoosterCount);
  }
}

void AdventurersGiftBannerSystem::PreAwake() {
  C().For([](AdventurersGiftBannerComp& banner) { fill(banner); });
}

void AdventurersGiftBannerSystem::Awake() {
  AdventurersGiftData& gift = AdventurersGiftData::Get();
  // The settings may have fewer steps than when the streak was saved: a saved 5 becomes 4 if only
  // four are left.
  gift.currentAdventurersGiftStepIndex =
      std::clamp(gift.currentAdventurersGiftStepIndex, 0, AdventurersGiftSettings::Get().TotalStepCount());
  // A streak that ends because the event isn't open is dropped without a report; one that was at
  // stake is reported as lost.
  if (!gift.IsOpen())
    gift.ResetStep();
  else if (gift.resetStepsOnNewSession)
    gift.LoseStreak();  // the level was left in some other way than by a win
  else
    return;
  AdventurersGiftData::Save();
}

void AdventurersGiftBannerSystem::Update() {
  // Checked at each update, so a banner also goes away if the event becomes hidden while it is on
  // screen.
  if (AdventurersGiftData::EventState() == EventVisibility::Hide) Q().Include<AdventurersGiftBannerComp>().DestroyAll();
  Q().For([this](const AdventurersGiftBannerComp& banner) {
    if (banner.infoButton->clicked) showInfo(world());
  });
}

bool AdventurersGiftBannerSystem::IsLessonDue() {
  return AdventurersGiftData::IsOpen() && !AdventurersGiftData::Get().tutorialShown;
}

Routine AdventurersGiftBannerSystem::ShowLesson(World& world) {
  constexpr float kFade = 0.7f;
  Log::Info("[AdventurersGift] AdventurersGift tutorial started");
  // Set and saved before the first wait, so a player who leaves during the animation isn't taught
  // again, and his wins count from here.
  AdventurersGiftData::Get().tutorialShown = true;
  AdventurersGiftData::Save();
  // A copy, because the routine goes on over many frames and a reference into the component could
  // outlive it. The objects behind its Refs may still go away, which is why they are tested again
  // after the wait.
  const AdventurersGiftBannerComp banner =
      world.Q().Singleton<AdventurersGiftBannerComp>().Get<AdventurersGiftBannerComp>();
  Lesson lesson(world);
  lesson.Darken(0);
  PlaySound(world, "unlock");
  banner.lock->Play("Base Layer.UnlockLock");
  banner.lock->Advance(0.01f);
  co_await Until([&] { return !banner.lock || banner.lock->NormalizedTime() >= 0.99f; });
  if (!banner.lockedGo) co_return;
  banner.lockedGo->SetActive(false);
  co_await Animate(kFade, [&](float t) { lesson.Darken(t * Lesson::kDark); });
  // The lesson points at the button until an info popup exists. The popup is opened by Update when
  // the button is clicked.
  if (banner.infoButton)
    co_await lesson.Point(banner.infoButton->Owner(),
                          [&] { return !world.Q().Include<InfoPopupCompAdventurersGift>().IsEmpty(); });
}

}  // namespace Game
