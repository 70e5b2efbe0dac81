#include "devtools/Panel/TabTable.h"

// Each row has a line of its own, so that many hands can add theirs.
// clang-format off
namespace Game {

// The order of the panel.
const std::vector<TabEntry> kPanelTabs = {
    TAB("Main", MainTab),
    TAB("BuildReport", BuildReportTab),
    TAB("Performance", PerformanceTab),
    TAB("Logs", LogTab),
    TAB("Hierarchy", HierarchyTab),
    TAB("Build Scenes", BuildScenesTab),
    TAB("CrashReport", CrashReportTab),
    TAB("Data", DataTab),
    TAB("Debug", DebugTab),
    TAB("LevelInfo", LevelInfoTab),
    TAB("Time", TimeTab),
    TAB("Level Filter", LevelFilterTab),
    TAB("Levels", LevelsTab),
    TAB("BugReport", BugReportTab),
    TAB("SharePlayerData", SharePlayerDataTab),
    TAB("IAP", IAPTab),
    TAB("Optimization", OptimizationTab),
    TAB("TimeManager", TimeManagerTab),
    TAB("SDK", SDKTab),
    TAB("AutoPlay", AutoPlayTab),
    TAB("Replay", ReplayTab),
    TAB("Cheat", CheatTab),
};

}  // namespace Game
