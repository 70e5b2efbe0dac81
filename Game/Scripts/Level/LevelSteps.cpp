#include "Game/Scripts/Level/LevelSteps.h"

// Each row has a line of its own, so that many hands can add theirs.
// clang-format off
namespace Game {

const std::vector<Call> LevelSteps::kStarted = {
    STEP(HeartIsAtStake),
    STEP(WinStreakIsAtStake),
    // last: a record of all that was set
    STEP(RecordLevelStart),
};

const std::vector<Call> LevelSteps::kWon = {
    STEP(PayLevelReward),
    STEP(HeartIsSafe),
    CALL(TerrariumSnakeSpawnerSystem, SendSnakeTypesToMainMenu),
    STEP(RecordLevelWin),
    STEP(CountFirstTryWin),
    // the next level: its tries and the streak count on from here
    STEP(AdvanceProgress),
    STEP(RaiseLongestWinStreak),
};

// The functions of a row are declared above, and defined in the .cpp of its feature.
const std::vector<LossPage> LevelSteps::kLossPages = {};

const std::vector<Call> LevelSteps::kGivenUp = {
    STEP(SpendHeart),
    STEP(LoseWinStreak),
};

}  // namespace Game
