#include "app/PlayerData.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/Event.h"
#include "app/OldPlayerData.h"
#include "app/PlayerStorage.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "services/Ads.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "services/sdk/Attribution.h"

using namespace Vesko;

namespace Game {

namespace {

ProcessState<std::optional<PlayerData>> live;
ProcessState<bool> isDirty;

// Writes the document after all updates of a frame, at most once.
class PlayerDataSaveOnceMono : public BehaviourOf<PlayerDataSaveOnceMono> {
 public:
  static constexpr int kLateUpdateOrder = 2;  // after the drivers of the scenes
  void Update() override { PlayerData::FollowTheClock(); }
  void LateUpdate() override { PlayerStorage::SaveInBackground(**live, *isDirty); }
  void OnFocus(bool gained) override {  // one more frame follows, perhaps the last one: it must find the writer free
    if (!gained && !PlayerStorage::Finish()) *isDirty = true;
  }
  void OnQuit() override {
    if (!PlayerStorage::Finish() || *isDirty) PlayerData::SaveImmediately();
  }
};
VES_FIELDS(PlayerDataSaveOnceMono)
VES_BEHAVIOURS(PlayerDataSaveOnceMono)

void setInstallInformation(InstallInformation& information) {
  information.installDateTicks = TimeProvider::Now().ticks;
  information.installVersion = System::ApplicationInfo().version;
}

void setUpNewPlayer(PlayerData& player) {
  player.heartData.FreshInstall();
  setInstallInformation(player.installInformation = {});
  player.currencyData.goldCoin = GlobalSettings<EconomySettings>::Instance().initialGoldAmount;
}

// Every timer of that type which is a field of a record, so no feature has to guard its own. What belongs to a session
// lies deeper.
template <class Timer, class F>
void forTimers(PlayerData& player, F&& use) {
  static const std::vector<std::size_t> places = [] {
    std::vector<std::size_t> found;
    for (const Field& record : TypeOf<PlayerData>().Fields())
      for (const Field& field : record.type->Fields())
        if (field.type == &TypeOf<Timer>()) found.push_back(record.offset + field.offset);
    return found;
  }();
  for (const std::size_t place : places) use(*reinterpret_cast<Timer*>(reinterpret_cast<std::byte*>(&player) + place));
}

// Timers count by the local clock. After a flight, or when summer time begins, they go on where they were: nobody loses
// hours of what he has won or bought, or of a contest. A PeriodTimer keeps to the calendar, and each of its days is
// there once: who flies west and back again finds no new quests, and no second pond hop.
void followTheZone(PlayerData& player) {
  const auto zone =
      static_cast<std::int16_t>(std::lround((TimeProvider::Now() - TimeProvider::UtcNow()).TotalMinutes()));
  const int flown = zone - std::exchange(player.userData.zone, zone).value_or(zone);
  if (flown == 0) return;
  const std::int64_t moved = flown * TimeSpan::kMinute;
  forTimers<DateTimeTimer>(player, [moved](DateTimeTimer& timer) {
    if (timer.durationTicks != 0) timer.startTimeTicks += moved;
  });
  forTimers<ContestTimer>(player, [flown](ContestTimer& contest) { contest.Fly(flown); });
  if (auto& pond = player.wipeOutData.activeSession)  // its start stays: that decides who the others are
    pond->sessionTimer.durationTicks = std::max(pond->sessionTimer.durationTicks + moved, TimeSpan::kSecond);
  *isDirty = true;
}

void askWhereFrom() {
  if (IsDevelopment()) return;
  SDK::Attribution::Instance().AskForOrigin([](const SDK::Attribution::Origin& origin) {
    Post([origin] {
      InstallInformation& information = InstallInformation::Get();
      information.network = origin.network;
      information.campaign = origin.campaign;
      information.adgroup = origin.adgroup;
      information.creative = origin.creative;
      information.cpi = origin.cost;
      InstallInformation::Save();
    });
  });
}

// What the records have to do once they are read, in this order.
void afterLoading(PlayerData& player) {
  if (player.installInformation.installDateTicks == -1) {
    setInstallInformation(player.installInformation);
    Log::Error("Install information is not set, setting it to current time and version. This should not happen.");
  }
  player.seasonPassData.OnAfterPlayerLoad();
  player.heartData.OnAfterPlayerLoad();
  player.boosterData.OnAfterPlayerLoad();
  player.progressData.OnAfterPlayerLoad();
  player.wipeOutData.OnAfterPlayerLoaded();
  player.appleHuntData.OnAfterPlayerLoaded();
  player.profileData.OnAfterPlayerLoaded();
  player.collectionData.OnAfterPlayerLoad();
  player.miscData.OnAfterPlayerLoad();
  askWhereFrom();
}

}  // namespace

PlayerData& PlayerData::Get() {
  if (*live) return **live;
  GameObject& saver = GameObject::Create("PlayerDataSaveOnceMonoGO");
  saver.KeepAcrossScenes();
  saver.Add<PlayerDataSaveOnceMono>();

  PlayerData& player = live->emplace();  // before it is filled: what follows asks for its records
  PlayerStorage::Load(player);
  // Only a player without a document: the mark that the old files were read lies elsewhere and may get lost.
  const bool isTakenOver = player.newInstall && OldPlayerDataHandler::TryUpdatePlayerDataByOldPlayerData(player);
  if (isTakenOver) Log::Info("migration succeeded");
  if (player.newInstall && !isTakenOver) setUpNewPlayer(player);
  player.newInstall = false;
  afterLoading(player);
  *isDirty = true;
  if (isTakenOver && SaveImmediately())
    OldPlayerDataHandler::SetMigrated();
  else if (isTakenOver)
    OldPlayerDataHandler::ForgetAttempt();
  return player;
}

bool PlayerData::IsLoaded() {
  return live->has_value();
}

void PlayerData::FollowTheClock() {
  if (TimeProvider::IsFrozen()) return;
  PlayerData& player = Get();
  followTheZone(player);
  const DateTime now = TimeProvider::Now();
  forTimers<DateTimeTimer>(player, [now](DateTimeTimer& timer) {
    if (timer.startTimeTicks <= now.ticks) return;
    timer.Restart();
    *isDirty = true;
  });
  forTimers<ContestTimer>(player, [now](ContestTimer& contest) {
    if (contest.GetStartTime() <= now) return;
    contest.Start(now, contest.GetDuration());
    *isDirty = true;
  });
  player.boosterData.AddUnclaimedUnlimitedTimes();
  player.seasonPassData.FollowTheClock();
  std::int64_t& installed = player.installInformation.installDateTicks;
  if (BeganWhileClockWasAhead({installed})) installed = now.ticks;
}

bool PlayerData::SaveImmediately() {
  const bool isSaved = PlayerStorage::Save(**live);
  if (!isSaved) *isDirty = true;  // the next frames try again
  return isSaved;
}

std::byte* LiveDocument() {
  return reinterpret_cast<std::byte*>(&PlayerData::Get());
}

std::size_t PlaceInDocument(const Type& type) {
  const auto members = TypeOf<PlayerData>().Fields();
  const auto found = std::ranges::find(members, &type, &Field::type);
  if (found == members.end())
    throw std::logic_error(fmt::format("PlayerData lacks {}, as a member or in its VES_FIELDS", type.name));
  return found->offset;
}

void MarkDocument() {
  *isDirty = true;
}

void AdData::Register() {
  AdService::OnInterShown.Add([] { ++Get().interCounter; });
  AdService::OnRewardedShown.Add([] { ++Get().rewardedCounter; });
}

int InstallInformation::GetDaysSinceInstall() const {
  return (TimeProvider::Now() - GetInstallDate()).Days();
}

}  // namespace Game
