#pragma once
#include <functional>

#include "engine/System.h"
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

// While a time server keeps the machine's clock, that is right. Otherwise time goes on from the last moment seen, by
// the time since the machine was started. After a new start its clock is believed: then one put right by hand counts.
class LocalDeviceClock final : public DeviceClock {
 public:
  using Machine = std::function<Vesko::System::Timekeeping()>;
  explicit LocalDeviceClock(Machine machine = Vesko::System::TimekeepingInfo) : machine(std::move(machine)) {}

  void StartSession() override { Refresh(); }
  void EndSession() override { Refresh(); }
  void Refresh() override;
  Vesko::DateTime UtcNow() override { return Vesko::DateTime::SystemUtc() + ahead; }
  void SetServerOffset(Vesko::TimeSpan) override;
  Vesko::DateTime UtcNowWithServerOffset() override;

 private:
  Machine machine;
  Vesko::TimeSpan ahead;  // of the machine's clock
};

}  // namespace SDK
