/*
 * Counts played levels for the active quests and settles periods that are over. Awake brings the
 * stored sets in line with the settings and takes the level history; the first Update counts it
 * for both categories and then drops it. The Ask methods hand routines to the menu's schedule: the
 * lesson first, then renewal, then the popup with news. The member openPopup links them, as
 * counting and renewal set it and showing the page clears it. A period is settled only after
 * hasCounted is set, so that its last levels are included.
 */
#include "Game-Meta/DailyQuests/QuestSystem.h"

#include "Game-Meta/DailyQuests/QuestPopup.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/Popups.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

SYSTEM_PHASES(QuestSystem, Awake, Update, AskForLesson, AskForPopups)

namespace {

constexpr QuestCategory kCategories[] = {QuestCategory::Daily, QuestCategory::Weekly};

bool isOpen() {
  return QuestData::EventState() == EventVisibility::ShowUnlocked;
}

}  // namespace

// Reads the index of the day or week from the stored set, so it has to run before that set is
// reset. Steps count from 0 in the code and from 1 in the reports: step 0 is reported as 1.
void ReportGiftStep(QuestCategory category, int step, const GiftGroup& group) {
  const int dayOrWeekIdx = QuestData::Get().GetQuestSet(category).dayOrWeekIdx;
  SDK::AnalyticsUtils::QuestGiftStepReached(LastUnlockedLevel(), step + 1, dayOrWeekIdx, NameOf(category));
  for (const Gift& gift : group.gifts)
    SDK::AnalyticsUtils::QuestGiftClaimed(LastUnlockedLevel(), step + 1, NameOf(gift.giftType), dayOrWeekIdx,
                                          NameOf(category));
}

void QuestSystem::Awake() {
  QuestData& data = QuestData::Get();
  if (!isOpen()) {
    // While the feature is not open no quests are kept, so they begin afresh once it opens.
    data.ResetSets();
  } else {
    for (const QuestCategory category : kCategories) {
      // The stored quests may differ from the settings or no longer be in them; the callback gives
      // nullptr for those that cannot be found.
      RenewChangedQuests(data.GetQuestSet(category).activeQuests, QuestRunState::Progressing,
                         [](const ActiveQuest& quest) -> const QuestConfig* {
                           const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
                           return config ? config->questConfig.get() : nullptr;
                         });
      // Comes after the renewal, so that it judges quests which the settings do have.
      data.ReplaceImpossible(category);
    }
    // The first quests of all begin in the first frame: they don't count what was played before.
    if (!data.dailySetData.activeQuests.empty() || !data.weeklySetData.activeQuests.empty())
      played = QuestLevelSummary::Get().StartedLevels();
  }
  QuestData::Save();
}

void QuestSystem::Update() {
  if (!isOpen()) return;
  if (QuestData::Get().tutorialShown)
    for (const QuestCategory category : kCategories) advance(category);
  // Has to follow the counting: a quest completed in this very frame on the visible page would
  // otherwise open the popup again after it was closed.
  Q().Include<UI::PopupComp>().For([this](const QuestPopupComp& popup) {
    if (openPopup == popup.currentTab) openPopup.reset();  // the player sees it
  });
  // Dropped only after both categories have used it. If it stayed, the same levels would be
  // counted again in the next frame.
  played.reset();
  hasCounted = true;
}

void QuestSystem::advance(QuestCategory category) {
  DailyAndWeeklySetData& set = QuestData::Get().GetQuestSet(category);
  for (ActiveQuest& quest : set.activeQuests) {
    const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
    // Runs in each frame, also without a history, because quests can progress through other things
    // than levels. The code below is reached only when Update reports a completion.
    if (!config || !quest.Update(*config->questConfig, played ? &*played : nullptr)) continue;
    SDK::AnalyticsUtils::QuestQuestCompleted(LastUnlockedLevel(), quest.questOrderID, NameOf(config->questDifficulty),
                                             set.dayOrWeekIdx, NameOf(category));
    // When both categories have news in one frame, the weekly page wins, as it is advanced last.
    openPopup = category;
  }
}

void QuestSystem::AskForLesson() {
  if (isOpen() && !QuestData::Get().tutorialShown)
    Get<MainMenuScheduleSystem>().Request("TutorialQuestTaskId", showTutorial());
}

void QuestSystem::AskForPopups() {
  QuestData& data = QuestData::Get();
  if (!isOpen() || !data.tutorialShown || !hasCounted) return;
  // Renewal goes before news, since a page of quests that are over would be replaced at once.
  if (data.IsSessionOver(QuestCategory::Daily) || data.IsSessionOver(QuestCategory::Weekly))
    Get<MainMenuScheduleSystem>().Request("TimeEndQuestTaskId", startNewPeriods());
  else if (openPopup)
    Get<MainMenuScheduleSystem>().Request("ShowQuestPopUpTaskId", showPopup());
}

// The player learns where the quests are by opening them.
Routine QuestSystem::showTutorial() {
  QuestData& data = QuestData::Get();
  for (const QuestCategory category : kCategories) data.ResetToNewSession(category);
  // Set and saved before the lesson begins, so a player who leaves in the middle of it is not
  // taught again, and the new quests count from here on.
  data.tutorialShown = true;
  QuestData::Save();
  openPopup.reset();

  {
    // The braces end the lesson before the info popup appears, so the highlight does not lie over
    // it.
    Lesson lesson(world());
    const Entity button = Q().Include<EventButtonCompQuest>().Singleton();
    co_await lesson.Point(GetGameObject(button), [this] { return !Q().Include<QuestPopupComp>().IsEmpty(); });
  }
  co_await UntilGone(Instantiate(world(), *Q().Singleton<QuestPopupComp>().Get<QuestPopupComp>().infoPopupPrefab));
}

Routine QuestSystem::showPopup() {
  // The wish is cleared while the popup is being opened, so that it is not asked for a second
  // time.
  co_await UntilGone(QuestPopupSystem::Open(world(), *std::exchange(openPopup, std::nullopt)));
}

// What was earned and not claimed is the player's. The day is settled first: its quests may pay for the week, too.
Routine QuestSystem::startNewPeriods() {
  QuestData& data = QuestData::Get();
  std::vector<GiftGroup> unclaimed;
  std::vector<QuestCategory> over;
  for (const QuestCategory category : kCategories)
    if (data.IsSessionOver(category)) over.push_back(category);
  // Payment and reset are separate loops because settling the day still adds tokens to the set of
  // the week, which must not have been reset by then.
  for (const QuestCategory category : over)
    for (GiftGroup& group : takeUnclaimed(category)) unclaimed.push_back(std::move(group));
  for (const QuestCategory category : over) {
    data.ResetToNewSession(category);
    openPopup = category;
  }
  QuestData::Save();

  if (unclaimed.empty()) co_return;
  unclaimed = GiftGroup::MergeGifts(unclaimed);
  // Claimed before the animation starts, so the gifts do not depend on how long the popup stays
  // open.
  for (const GiftGroup& group : unclaimed) group.Claim(world(), "daily_quest_reward_unclaimed");
  co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(unclaimed, world()));
}

// Adds the tokens of completed but unclaimed quests, then collects each gift step that the new
// total reaches. It marks neither quests nor steps as taken, so the caller must reset the set
// afterwards or a second call would give the same gifts again.
std::vector<GiftGroup> QuestSystem::takeUnclaimed(QuestCategory category) {
  QuestData& data = QuestData::Get();
  DailyAndWeeklySetData& set = data.GetQuestSet(category);
  const QuestCategory other = category == QuestCategory::Daily ? QuestCategory::Weekly : QuestCategory::Daily;
  for (const ActiveQuest& quest : set.activeQuests) {
    const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
    if (!config) continue;
    if (quest.runState != QuestRunState::Completed) {
      SDK::AnalyticsUtils::QuestQuestFailed(LastUnlockedLevel(), quest.questOrderID, NameOf(config->questDifficulty),
                                            set.dayOrWeekIdx, NameOf(category));
    } else if (!quest.claimed) {
      set.totalCollectedToken += config->TokenReward(category);
      // A quest pays into both sets. If only the day is over, its weekly tokens stay in the
      // running week.
      data.GetQuestSet(other).totalCollectedToken += config->TokenReward(other);
    }
  }
  std::vector<GiftGroup> gifts;
  const auto& steps = data.GiftSteps(category);
  // Starts at the first unopened box. With steps at 10, 20 and 30 tokens, a current step of 1 and
  // a total of 25, only the box for 20 is given.
  for (int step = std::max(0, set.currentGiftBoxStep); step < std::ssize(steps); ++step) {
    const GiftStepQuest& reached = steps[static_cast<std::size_t>(step)];
    // Later steps need more tokens still, so the search can end here.
    if (reached.requiredToken > set.totalCollectedToken) break;
    gifts.push_back(reached.giftGroup);
    ReportGiftStep(category, step, reached.giftGroup);
  }
  return gifts;
}

}  // namespace Game
