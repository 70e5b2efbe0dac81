#pragma once
#include <cstdint>
#include <optional>

#include "engine/Behaviour.h"
#include "services/DateTime.h"

namespace Game {

// Decides what time it is in the game. While the player is away, and until the server was asked, the game's clock
// stands still. Then the device's clock counts, corrected when it is more than five minutes off.
class TimeManager : public Vesko::BehaviourOf<TimeManager> {
 public:
  static void Freeze();      // before the first scene
  static void Initialize();  // after it
  static TimeManager* Instance() { return instance.Get(); }

  struct SessionInfo {
    Vesko::DateTime thisSessionStart, prevSessionEnd;  // UTC
  };
  static std::optional<SessionInfo> TryGetSessionInfo();  // none until both are known

  struct Sync {  // the last comparison, UTC
    Vesko::DateTime device, package;
    std::optional<Vesko::DateTime> server;
    Vesko::TimeSpan difference;  // from the device's time to the valid one
  };
  const std::optional<Sync>& LastSync() const { return lastSync; }

  void Awake() override { startSync(); }
  void LateUpdate() override;
  void OnFocus(bool gained) override;
  void OnPause(bool paused) override;
  void OnQuit() override;

 private:
  void startSync();
  static Vesko::Routine sync(TimeManager&);
  void finishSync(std::optional<Vesko::DateTime> server);

  Vesko::RoutineId running;
  bool isSynced = false;
  std::int64_t thisSessionStartedTimeTickUtc = 0, prevSessionEndTimeTickUtc = 0;  // 0: not known yet
  std::optional<Sync> lastSync;
  static inline Vesko::Ref<TimeManager> instance;
};
VES_FIELDS(TimeManager)

}  // namespace Game
