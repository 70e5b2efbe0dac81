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

SYSTEM_PHASES(MissionExpeditionSystem, Awake, Update)
MENU_TASKS(MissionExpeditionSystem, ScheduleTutorial, ScheduleTasksMainMenu, StartScheduledTaskMainMenu)

namespace {

struct Tasks {
  TaskId tutorial = TaskId::New("TutorialMissionExpeditionTaskId");
  TaskId timeEnd = TaskId::New("TimeEndMissionExpeditionTaskId");
  TaskId showPopup = TaskId::New("ShowMissionExpeditionPopUpTaskId");
};
const Tasks& tasks() {
  static const Tasks all;
  return all;
}

bool isOpen() {
  return MissionExpeditionData::EventState() == EventStateQuest::ShowUnlocked;
}

int levelNo() {
  return ProgressData::Get().lastUnlockedLevel;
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
  const int difficulty = Json::Parse(quest.questState.state).At("levelDifficulty").AsInt();
  return fmt::format("{}_{}", config.questID, NameOf(static_cast<LevelDifficulty>(difficulty)));
}

// The player opens the expedition, sees its first quests, and then how it works. Whoever leaves in the middle gets all
// of it again.
Routine showTutorial(World& world, Scheduler& scheduler) {
  const auto popups = [&world] { return UI::PopupStack::Count(world); };
  {
    Lesson lesson(world);
    const Entity button = world.Q().Include<EventButtonCompMissionExpedition>().Singleton();
    co_await lesson.Point(GetGameObject(button), [&] { return popups() > 0; });
    lesson.Darken(0);
    co_await WaitSeconds(2);
    lesson.Darken(Lesson::kDark);
    if (const auto popup = world.Q().Include<MissionExpeditionPopupComp>(); !popup.IsEmpty())
      co_await lesson.Point(popup.Singleton().GetComponent<MissionExpeditionPopupComp>().infoButton->Owner(),
                            [&] { return popups() > 1; });
  }
  co_await Until([&] { return popups() == 0; });
  MissionExpeditionData::Get().tutorialShown = true;
  MissionExpeditionData::Save();
  scheduler.EndTask(tasks().tutorial);
}

}  // namespace

void MissionExpeditionSystem::Awake() {
  if (!isOpen()) {
    MissionExpeditionData::Get() = {};
  } else {
    const MissionExpeditionSettings& settings = MissionExpeditionSettings::Get();
    for (StageActiveQuestsInfo& stage : way().StagesAhead())
      RenewChangedQuests(stage.activeQuestList, QuestRunState::Locked, [&](const ActiveQuest& quest) {
        const QuestConfig* config = configOf(quest);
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
      if (i <= set.currentStageIndex) quest.runState = QuestRunState::Progressing;
      const QuestConfig* config = configOf(quest);
      if (!config || !quest.Update(*config, played ? &*played : nullptr, WhileLocked::Counts)) continue;
      SDK::AnalyticsUtils::MissionExpeditionQuestCompleted(levelNo(), nameInReports(*config, quest), i,
                                                           NameOf(set.periodType));
      openPopup |= i == set.currentStageIndex && Q().Include<MissionExpeditionPopupComp>().IsEmpty();
    }
  played.reset();
  hasCounted = true;
}

void MissionExpeditionSystem::ScheduleTutorial(Scheduler& scheduler) {
  if (isOpen() && !MissionExpeditionData::Get().tutorialShown) scheduler.Schedule(tasks().tutorial);
}

void MissionExpeditionSystem::ScheduleTasksMainMenu(Scheduler& scheduler) {
  MissionExpeditionData& data = MissionExpeditionData::Get();
  if (!isOpen() || !data.tutorialShown || !hasCounted) return;
  if (data.IsSessionOver())
    scheduler.Schedule(tasks().timeEnd);
  else if (openPopup)
    scheduler.Schedule(tasks().showPopup);
}

void MissionExpeditionSystem::StartScheduledTaskMainMenu(Scheduler& scheduler) {
  if (scheduler.IsScheduled(tasks().tutorial)) {
    startPeriod();
    openPopup = false;
    StartCoroutine(world(), showTutorial(world(), scheduler));
  } else if (scheduler.IsScheduled(tasks().timeEnd)) {
    const std::vector<GiftGroup> unclaimed = GiftGroup::MergeGifts(takeUnclaimed());
    startPeriod();
    openPopup = true;
    Entity popup;
    for (const GiftGroup& group : unclaimed) group.Claim(world(), "mission_expedition_reward_unclaimed");
    if (!unclaimed.empty()) popup = GiftSystem::SpawnUnclaimedGiftAnimation(unclaimed, world());
    StartCoroutine(world(), ScheduleUtils::EndTaskWhenPopupIsDestroyed(popup, scheduler, tasks().timeEnd));
  } else if (scheduler.IsScheduled(tasks().showPopup)) {
    openPopup = false;
    const Entity popup = MissionExpeditionPopupSystem::Open(world());
    StartCoroutine(world(), ScheduleUtils::EndTaskWhenPopupIsDestroyed(popup, scheduler, tasks().showPopup));
  }
}

void MissionExpeditionSystem::startPeriod() {
  MissionExpeditionData::Get().ResetToNewSession();
  MissionExpeditionData::Save();
  played.reset();  // was played before
  SDK::AnalyticsUtils::MissionExpeditionStarted(levelNo(), NameOf(way().periodType), CurrencyData::Get().goldCoin);
}

// The chests of all stages whose quests are done, one after the other, are the player's.
std::vector<GiftGroup> MissionExpeditionSystem::takeUnclaimed() {
  MissionExpeditionSetData& set = way();
  int openQuests = 0;
  for (const StageActiveQuestsInfo& stage : set.StagesAhead())
    openQuests += static_cast<int>(std::ranges::count_if(
        stage.activeQuestList, [](const ActiveQuest& quest) { return quest.runState != QuestRunState::Completed; }));
  SDK::AnalyticsUtils::MissionExpeditionEnded(levelNo(), openQuests);

  std::vector<GiftGroup> chests;
  int stageIndex = 0;
  for (const StageActiveQuestsInfo& stage : set.stageActiveQuestsInfoList) {
    if (!stage.stageRewardClaimed && !stage.AllCompleted()) return chests;
    const GiftGroup* chest = set.GetChest(stageIndex++);
    if (!stage.stageRewardClaimed && chest) chests.push_back(*chest);
  }
  if (stageIndex > 0) SDK::AnalyticsUtils::MissionExpeditionCompleted(levelNo(), CurrencyData::Get().goldCoin);
  return chests;
}

}  // namespace Game
