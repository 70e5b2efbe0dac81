#include "app/menu/MenuTasks.h"

// clang-format off: each row has a line of its own, so that many hands can add theirs
namespace Game {

const std::vector<Call> MenuTasks::kRequests = {
    CALL(QuestSystem, ScheduleTutorial),
    CALL(MissionExpeditionSystem, ScheduleTutorial),
    CALL(QuestSystem, ScheduleTasksMainMenu),
    CALL(MissionExpeditionSystem, ScheduleTasksMainMenu),
    CALL(OfferSystem, ScheduleTasksMainMenu),
    CALL(NoAdsOfferSystem, ScheduleTasksMainMenu),
    CALL(TerrariumSnakeSpawnerSystem, ScheduleTasksMainMenu),
};

const std::vector<Call> MenuTasks::kStarts = {
    CALL(OfferSystem, StartScheduledTaskMainMenu),
    CALL(NoAdsOfferSystem, StartScheduledTaskMainMenu),
    CALL(TerrariumSnakeSpawnerSystem, StartScheduledTaskMainMenu),
    CALL(QuestSystem, StartScheduledTaskMainMenu),
    CALL(MissionExpeditionSystem, StartScheduledTaskMainMenu),
};

}  // namespace Game
