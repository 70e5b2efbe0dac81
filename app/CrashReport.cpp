/*
 * Sends the game's events and the log's warnings and errors to the crash reporter, along with keys
 * that describe the player and the app. RegisterLog waits for the reporter and then hooks into the
 * log; Init restarts the numbering of the lines. All event functions go through Log, which writes
 * to the local log as well.
 */
#include "app/CrashReport.h"

#include <algorithm>
#include <atomic>

#include "app/CustomSceneManager.h"
#include "app/PlayerData.h"
#include "devtools/Panel/DevPanel.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "services/sdk/CrashReporter.h"
#include "services/sdk/PublisherAds.h"
#include "services/sdk/PublisherCore.h"

using namespace Vesko;

namespace SDK::CrashReportUtils {

namespace {

constexpr std::string_view kTag = "[GameCrashReportLog]";
// Takes its hook out of the log when the state is renewed. An id of 0 means that none is set.
struct LogHook {
  ~LogHook() { Log::RemoveHook(id); }
  int id = 0;
};
ProcessState<LogHook> hook;  // once the reporter is ready
ProcessState<std::atomic<int>> crashReportLogCount;

// These must match the field names of PlayerData exactly; a section whose name does not match
// stays in the report.
const std::vector<std::string_view> kFeatureSections = {
    "seasonPassData",      "offerData",     "adData",       "purchaseData",     "toolData",       "boosterData",
    "adventurersGiftData", "profileData",   "wipeOutData",  "mineDashData",     "levelData",      "questData",
    "questLevelSummary",   "winFrenzyData", "timeBankData", "fortuneWheelData", "collectionData", "appleHuntData",
    "welcomeBackGiftData"};

// Each scene asks for it: what is left out, which is most of it, is not even written.
std::string playerWithout(const std::vector<std::string_view>& sections) {
  // Fields are read from the record by their offset and written one by one. The first one written
  // opens the object and later ones add a comma, as in {"a":1,"b":2}.
  const auto* player = reinterpret_cast<const std::byte*>(&Game::PlayerData::Get());
  std::string text;
  for (const Field& field : TypeOf<Game::PlayerData>().Fields())
    if (std::ranges::find(sections, field.name) == sections.end())
      text += fmt::format("{}\"{}\":{}", text.empty() ? '{' : ',', field.name,
                          WriteJson(*field.type, player + field.offset, Dialect::Document));
  return text + '}';
}

std::string yesNo(bool value) {
  return value ? "True" : "False";
}

std::string cell(Vec2i position) {
  return fmt::format("({0},{1})", position.x, position.y);
}

std::string levelInfo() {
  const Game::LevelSample& level = Game::CustomSceneManager::CurrentLevelSample();
  return fmt::format("lvl:{0},loop:{1},sceneName:{2}", level.levelNo, yesNo(level.isLoopLevel), level.sceneName);
}

void onLogMessageReceived(Log::Level level, std::string_view message, std::string_view stack) {
  // Indexed by the number of the level, so the order has to follow that of Log::Level.
  constexpr std::string_view kNames[] = {"", "Warning", "Error", "Assert", "Exception"};
  // Info has to be left out: Log below writes an Info line itself, which would come back here
  // without end.
  if (level != Log::Level::Info)
    CrashReportUtils::Log(fmt::format("{0} {1} {2}", kNames[static_cast<int>(level)], message, stack));
}

}  // namespace

void RegisterLog() {
  PublisherAds::Instance().crashReporterInitialized.Add([] {
    // Removes the hook of an earlier call first, so a repeated event does not send every message
    // twice.
    Log::RemoveHook(hook->id);
    hook->id = Log::AddHook(onLogMessageReceived);
  });
}

// The hook is set only by the reporter's own event, so its id tells whether that has come.
bool IsReporterReady() {
  return hook->id != 0;
}

// Runs after the scene of each Enter, so the numbers begin at 0 again for every game.
void Init() {
  *crashReportLogCount = 0;
}

void Log(std::string_view text) {
  Log::Info("{} {}", kTag, text);
  // In development the line stays in the local log and uses up no number.
  if (IsDevelopment()) return;
  CrashReporter::Instance().Log(fmt::format("{}({}) {}", kTag, (*crashReportLogCount)++, text));
}

// Leaves out the purchases alone; unlike the key below, it keeps the other feature sections.
std::string PlayerWithoutPurchases() {
  return playerWithout({"purchaseData"});
}

// The keys are a snapshot of this moment, so they have to be set again when the scene, the
// player's data or the purchases change.
void UpdateCrashReportKeys() {
  CrashReporter& reporter = CrashReporter::Instance();
  reporter.SetKey("pellarin_id", PublisherUserId());
  reporter.SetKey("player_data", Json::Parse(playerWithout(kFeatureSections)).Write(true));
  reporter.SetKey("app_version", System::ApplicationInfo().version);
  reporter.SetKey("ads_removed", yesNo(Game::PurchaseData::Get().adsRemoved));
  reporter.SetKey("scene_name", Scenes::ActiveName());
  reporter.SetKey("dev_ui", yesNo(*Game::DevUIMono::loggedIn));
  reporter.SetKey("git_commit_hash", System::ApplicationInfo().commit);
}

// The level is read from CustomSceneManager at the time of the call, here and in the next three,
// so they must run while that level is still the current one.
void LevelStarted() {
  Log("level_started " + levelInfo());
}
void LevelCompleted() {
  Log("level_completed " + levelInfo());
}
void LevelFailed() {
  Log("level_failed " + levelInfo());
}
void PlayOn() {
  Log("play_on " + levelInfo());
}
// Gives for example: snake_movement endPos:(1,2) newEndPos:(1,3).
void SnakeMovement(Vec2i endPos, Vec2i newEndPos) {
  Log("snake_movement endPos:" + cell(endPos) + " newEndPos:" + cell(newEndPos));
}
void MovableBoxMovement(Vec2i oldPos, Vec2i newPos) {
  Log("movable_box_movement oldPos:" + cell(oldPos) + " newPos:" + cell(newPos));
}
void SnakeEntersHole(Vec2i holePos) {
  Log("snake_enters_hole holePos:" + cell(holePos));
}
void PickerUsed(Vec2i pos) {
  Log("picker_used pos:" + cell(pos));
}
void HammerUsed(Vec2i pos) {
  Log("hammer_used pos:" + cell(pos));
}
void FreezeTimeUsed() {
  Log("freeze_time_used ");
}
void ScissorsUsed(Vec2i pos) {
  Log("scissors_used pos:" + cell(pos));
}
void BonusTimeUsed() {
  Log("bonus_time_used ");
}
void BonusTimeInsteadOfScissorsUsed() {
  Log("bonus_time_instead_of_scissors_used ");
}
void OnApplicationFocus(bool focus) {
  Log("on_application_focus " + yesNo(focus));
}

}  // namespace SDK::CrashReportUtils
