#pragma once
#include "services/DateTime.h"
#include "services/sdk/Adapter.h"

namespace SDK {

// A clock that goes on evenly when the player changes that of the device, and remembers how far it is from the
// server's.
class DeviceClock : public Adapter<DeviceClock> {
 public:
  static DeviceClock& Local();

  virtual void StartSession() = 0;
  virtual void EndSession() = 0;
  virtual void Refresh() = 0;  // the game is back in front
  virtual Vesko::DateTime UtcNow() = 0;
  virtual void SetServerOffset(Vesko::TimeSpan) = 0;  // UtcNow less the server's time
  virtual Vesko::DateTime UtcNowWithServerOffset() = 0;
};

// The device's own clock, which on a desktop nobody has a reason to turn.
class LocalDeviceClock final : public DeviceClock {
 public:
  void StartSession() override {}
  void EndSession() override {}
  void Refresh() override {}
  Vesko::DateTime UtcNow() override { return Vesko::DateTime::SystemUtc(); }
  void SetServerOffset(Vesko::TimeSpan) override;
  Vesko::DateTime UtcNowWithServerOffset() override;
};

}  // namespace SDK
