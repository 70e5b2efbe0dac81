#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// What else the machine offers.
namespace Vesko::System {

std::string Clipboard();
void SetClipboard(std::string_view);

// In the browser or the store, and never through a shell. False, with a warning, for any other kind of address.
bool OpenAddress(std::string_view);
bool OpenFile(const std::filesystem::path&);  // in the program that the desktop has for it
// A new mail in the player's mail program; recipients are separated by commas.
bool WriteMail(std::string_view recipients, std::string_view subject, std::string_view body);

bool IsOnline();                          // some network is reachable, which does not promise an answer
void PretendOnline(std::optional<bool>);  // for trials; none: as the machine says

// What the machine knows of the time besides its clock, which a player can turn.
struct Timekeeping {
  std::string boot;                         // no other start of a machine has this name; empty: unknown
  std::int64_t sinceBoot = 0;               // nanoseconds, awake or asleep
  std::optional<std::int64_t> fromNetwork;  // seconds since 1970, while a time server keeps the clock right
};
Timekeeping TimekeepingInfo();

std::string DrawId();  // no other has it; a replayed session draws the same

struct Application {
  std::string name, version, package;
  std::string commit;  // that it was built from, or "test_commit_hash"
};
const Application& ApplicationInfo();

struct Device {
  std::string platform, operatingSystem, model, name, processor;
  int processorCount = 0, memoryMegabytes = 0;
  std::string graphics = "none", graphicsVersion;  // of the current graphics context
  int graphicsMemoryMegabytes = 0;                 // 0 when unknown
};
Device DeviceInfo();

}  // namespace Vesko::System
