/*
 * Runs the expedition from the main menu. Awake takes over the saved quests and the levels played
 * since, Update counts these levels once and reports finished quests, and the two Ask methods hand
 * routines to the menu's schedule: the tutorial first, and once it was shown the end of a period
 * or the popup. Both the tutorial and endPeriod begin a period through startPeriod, and endPeriod
 * settles the old way before that.
 */
#include "Game-Meta/MissionExpedition/ExpeditionSystem.h"

#include <algorithm>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/MissionExpedition/ExpeditionPopup.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/Popups.h"
#include "engine/Json.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

SYSTEM_PHASES(MissionExpeditionSystem, Awake, Update, AskForLesson, AskForPopups)

namespace {

bool isOpen() {
  return MissionExpeditionData::EventState() == EventVisibility::ShowUnlocked;
}

MissionExpeditionSetData& way() {
  return MissionExpeditionData::Get().currentExpeditionSetData;
}

const QuestConfig* configOf(const ActiveQuest& quest) {
  return MissionExpeditionSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
}

// Its kind; quests for won levels also say how hard these have to be.
std::string nameInReports(const QuestConfig& config, const ActiveQuest& quest) {
  if (config.questID != "win_level_quest") return config.questID;
  // The difficulty comes from the quest's own state, not its config; the name is then
  // win_level_quest_ followed by that of the difficulty.
  const int difficulty = Json::Parse(quest.questState.state).At("levelDifficulty").AsInt();
  return fmt::format("{}_{}", config.questID, NameOf(static_cast<LevelDifficulty>(difficulty)));
}

}  // namespace

void MissionExpeditionSystem::Awake() {
  if (!isOpen()) {
    // Also forgets tutorialShown, so the tutorial runs again when the event opens next.
    MissionExpeditionData::Get() = {};
  } else {
    const MissionExpeditionSettings& settings = MissionExpeditionSettings::Get();
    for (StageActiveQuestsInfo& stage : way().StagesAhead())
      RenewChangedQuests(stage.activeQuestList, QuestRunState::Locked, [&](const ActiveQuest& quest) {
        const QuestConfig* config = configOf(quest);
        // A finished quest keeps its config even when its event is switched off; the others get
        // what is in force now.
        return config && quest.runState != QuestRunState::Completed ? &settings.InForce(*config) : config;
      });
    if (way().GetCurrentStage()) played = QuestLevelSummary::Get().StartedLevels();
  }
  MissionExpeditionData::Save();
}

// The quests of all stages count from the first day, also those that are still locked.
void MissionExpeditionSystem::Update() {
  if (!isOpen()) return;
  MissionExpeditionSetData& set = way();
  for (int i = 0; i < std::ssize(set.stageActiveQuestsInfoList); ++i)
    for (ActiveQuest& quest : set.stageActiveQuestsInfoList[static_cast<std::size_t>(i)].activeQuestList) {
      if (quest.runState == QuestRunState::Completed) continue;
      // Opening a chest only moves the index; the quests of the next stage leave Locked here, in
      // the next Update.
      if (i <= set.currentStageIndex) quest.runState = QuestRunState::Progressing;
      const QuestConfig* config = configOf(quest);
      if (!config || !quest.Update(*config, played ? &*played : nullptr, WhileLocked::Counts)) continue;
      SDK::AnalyticsUtils::MissionExpeditionQuestCompleted(LastUnlockedLevel(), nameInReports(*config, quest), i,
                                                           NameOf(set.periodType));
      // A finished quest of a locked stage doesn't ask for the popup, nor does one while the popup
      // is on the screen.
      openPopup |= i == set.currentStageIndex && Q().Include<MissionExpeditionPopupComp>().IsEmpty();
    }
  // Without this the same levels would count again in the next frame.
  played.reset();
  hasCounted = true;
}

void MissionExpeditionSystem::AskForLesson() {
  if (isOpen() && !MissionExpeditionData::Get().tutorialShown)
    Get<MainMenuScheduleSystem>().Request("TutorialMissionExpeditionTaskId", showTutorial());
}

void MissionExpeditionSystem::AskForPopups() {
  MissionExpeditionData& data = MissionExpeditionData::Get();
  if (!isOpen() || !data.tutorialShown || !hasCounted) return;
  // The end goes first: a popup of a way that is over would be closed by its own CloseWhen.
  if (data.IsSessionOver())
    Get<MainMenuScheduleSystem>().Request("TimeEndMissionExpeditionTaskId", endPeriod());
  else if (openPopup)
    Get<MainMenuScheduleSystem>().Request("ShowMissionExpeditionPopUpTaskId", showPopup());
}

// The player opens the expedition, sees its first quests, and then how it works. Whoever leaves in the middle gets all
// of it again.
Routine MissionExpeditionSystem::showTutorial() {
  startPeriod();
  openPopup = false;
  const auto popups = [this] { return UI::PopupStack::Count(world()); };
  {
    Lesson lesson(world());
    const Entity button = Q().Include<EventButtonCompMissionExpedition>().Singleton();
    co_await lesson.Point(GetGameObject(button), [&] { return popups() > 0; });
    lesson.Darken(0);
    co_await WaitSeconds(2);
    lesson.Darken(Lesson::kDark);
    // The player may have closed the popup in these two seconds; the lesson then leaves out the
    // info button.
    if (const auto popup = Q().Include<MissionExpeditionPopupComp>(); !popup.IsEmpty())
      co_await lesson.Point(popup.Singleton().GetComponent<MissionExpeditionPopupComp>().infoButton->Owner(),
                            [&] { return popups() > 1; });
  }
  // The lesson is destroyed with its block, before the wait for the player to close the popups.
  co_await Until([&] { return popups() == 0; });
  MissionExpeditionData::Get().tutorialShown = true;
  MissionExpeditionData::Save();
}

Routine MissionExpeditionSystem::endPeriod() {
  // Must come before startPeriod, which overwrites the stages and the set index that the chests
  // are looked up with.
  const std::vector<GiftGroup> unclaimed = GiftGroup::MergeGifts(takeUnclaimed());
  startPeriod();
  // Makes AskForPopups show the new way after this.
  openPopup = true;
  for (const GiftGroup& group : unclaimed) group.Claim(world(), "mission_expedition_reward_unclaimed");
  if (!unclaimed.empty()) co_await UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(unclaimed, world()));
}

Routine MissionExpeditionSystem::showPopup() {
  // Cleared before the wait, so the same news doesn't ask for the popup again.
  openPopup = false;
  co_await UntilGone(MissionExpeditionPopupSystem::Open(world()));
}

void MissionExpeditionSystem::startPeriod() {
  MissionExpeditionData::Get().ResetToNewSession();
  MissionExpeditionData::Save();
  played.reset();  // was played before
  SDK::AnalyticsUtils::MissionExpeditionStarted(LastUnlockedLevel(), NameOf(way().periodType),
                                                CurrencyData::Get().goldCoin);
}

// The chests of all stages whose quests are done, one after the other, are the player's.
std::vector<GiftGroup> MissionExpeditionSystem::takeUnclaimed() {
  MissionExpeditionSetData& set = way();
  int openQuests = 0;
  for (const StageActiveQuestsInfo& stage : set.StagesAhead())
    openQuests += static_cast<int>(std::ranges::count_if(
        stage.activeQuestList, [](const ActiveQuest& quest) { return quest.runState != QuestRunState::Completed; }));
  SDK::AnalyticsUtils::MissionExpeditionEnded(LastUnlockedLevel(), openQuests);

  std::vector<GiftGroup> chests;
  int stageIndex = 0;
  for (const StageActiveQuestsInfo& stage : set.stageActiveQuestsInfoList) {
    // Finished quests are enough here, even unclaimed. Chests stay in order: with stage 0 opened,
    // 1 finished, 2 unfinished and 3 finished, only the chest of 1 is given.
    if (!stage.stageRewardClaimed && !stage.AllCompleted()) return chests;
    const GiftGroup* chest = set.GetChest(stageIndex++);
    if (!stage.stageRewardClaimed && chest) chests.push_back(*chest);
  }
  // An empty stage list also gets here, and it isn't a completed expedition.
  if (stageIndex > 0)
    SDK::AnalyticsUtils::MissionExpeditionCompleted(LastUnlockedLevel(), CurrencyData::Get().goldCoin);
  return chests;
}

}  // namespace Game
