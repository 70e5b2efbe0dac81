/*
 * Lists who is asked for tasks to show in the menu, such as lessons, popups and news.
 */
#include "app/menu/MenuTasks.h"

// Each row has a line of its own, so that many hands can add theirs.
// clang-format off
namespace Game {

// Scheduler takes the lowest priority number, so the row order decides only between equals: a
// later row with a lower number still wins.
const std::vector<Call> MenuTasks::kRequests = {
    STEP(GiveWelcomeBackGift),
    CALL(MainMenuSystemCollection, AskForSeason),
    CALL(SeasonPassMainMenuSystem, AskForLesson),
    CALL(WipeOutMainMenuSystem, AskForLesson),
    CALL(MineDashMainMenuSystem, AskForLesson),
    CALL(QuestSystem, AskForLesson),
    CALL(MissionExpeditionSystem, AskForLesson),
    CALL(GrandDealSystem, AskForLesson),
    CALL(WinFrenzyMainMenuSystem, AskForLesson),
    CALL(AppleHuntMainMenuSystem, AskForLesson),
    CALL(SeasonPassMainMenuSystem, AskForEnd),
    CALL(WipeOutMainMenuSystem, AskForPopup),
    CALL(WipeOutMainMenuSystem, AskForReminder),
    CALL(MineDashMainMenuSystem, AskForNews),
    CALL(QuestSystem, AskForPopups),
    CALL(MissionExpeditionSystem, AskForPopups),
    CALL(GrandDealSystem, AskForPopups),
    CALL(OfferSystem, AskForPopups),
    CALL(NoAdsOfferSystem, AskForOffer),
    CALL(AppleHuntMainMenuSystem, AskForNews),
    CALL(TerrariumSnakeSpawnerSystem, AskForSnakes),
    CALL(SessionEventMainMenuSystem, AskForPrize),
};

// This repeats rows from the table above and doesn't replace them; a feature that fits both has to
// be entered in both.
const std::vector<Call> MenuTasks::kTimeless = {
    CALL(TerrariumSnakeSpawnerSystem, AskForSnakes),
};

}  // namespace Game
