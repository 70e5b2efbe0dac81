#include "Game/Scripts/Level/LevelSteps.h"

// Each row has a line of its own, so that many hands can add theirs.
// clang-format off
namespace Game {

const std::vector<Call> LevelSteps::kStarted = {
    STEP(HeartIsAtStake),
    STEP(WinStreakIsAtStake),
    STEP(SuitcaseIsAtStake),
    STEP(WinFrenzyIsAtStake),
    STEP(UseUpWheelPrize),
    STEP(WipeOutIsAtStake),
    STEP(AppleStreakIsAtStake),
    // last: a record of all that was set
    STEP(RecordLevelStart),
};

const std::vector<Call> LevelSteps::kWon = {
    STEP(PayLevelReward),
    STEP(HeartIsSafe),
    STEP(EarnSeasonPassKeys),
    STEP(WinWipeOutStep),
    STEP(FillSuitcase),
    STEP(ClimbTape),
    STEP(CountWinFrenzyWin),
    STEP(CountWinForPack),
    STEP(CollectApples),
    CALL(TerrariumSnakeSpawnerSystem, SendSnakeTypesToMainMenu),
    STEP(RecordLevelWin),
    STEP(CountFirstTryWin),
    STEP(NoteTestResult),
    // the next level: its tries and the streak count on from here
    STEP(AdvanceProgress),
    STEP(RaiseLongestWinStreak),
};

// Defined in the .cpp of each feature.
bool IsWipeOutPlayed();
Vesko::Routine LoseWipeOut(Vesko::Ecs::World&);
bool IsSuitcaseAtStake();
Vesko::Routine LoseSuitcase(Vesko::Ecs::World&);
bool IsWinFrenzyAtStake();
bool IsRarePackAtStake();
bool IsAppleStreakAtStake();
Vesko::Routine LoseWinFrenzy(Vesko::Ecs::World&);
Vesko::Routine LoseRarePack(Vesko::Ecs::World&);
Vesko::Routine LoseAppleStreak(Vesko::Ecs::World&);

const std::vector<LossPage> LevelSteps::kLossPages = {
    {"wipeOutContentGO", IsWipeOutPlayed, LoseWipeOut},
    {"adventurersGiftContentGO", IsSuitcaseAtStake, LoseSuitcase},
    {"winFrenzyContentGO", IsWinFrenzyAtStake, LoseWinFrenzy},
    {"rarePiecePackContentGO", IsRarePackAtStake, LoseRarePack},
    {"appleHuntContentGO", IsAppleStreakAtStake, LoseAppleStreak},
};

const std::vector<Call> LevelSteps::kGivenUp = {
    STEP(PayBegunToolUses),
    STEP(SpendHeart),
    STEP(LoseWinStreak),
    STEP(KeepFilledSuitcase),
};

}  // namespace Game
