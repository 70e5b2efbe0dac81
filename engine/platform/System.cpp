/*
 * Answers questions about the machine through SDL, Linux calls and the system's own text files,
 * and hands addresses to the desktop. The clipboard and the graphics names depend on
 * Platform::HasGraphics and make do without it. Web pages, files and mails all end in open:
 * OpenAddress checks what it is given, while the other two build their address from escaped parts.
 * What must be remembered between calls lies in ProcessState.
 */
#include "engine/System.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/timex.h>
#include <sys/utsname.h>

#include <cctype>
#include <ctime>
#include <fstream>
#include <utility>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Time.h"
#include "engine/platform/Platform.h"

namespace Vesko::System {

namespace {

ProcessState<std::string> ownClipboard;  // while there is no desktop to share one with

// Empty means that the machine itself is asked.
ProcessState<std::optional<bool>> pretendedOnline;
ProcessState<int> drawnIds;

struct Network {
  // Starts at -1, so that the first question looks even in frame 0.
  int frame = -1;  // in which we looked
  bool isThere = false;
};
ProcessState<Network> network;

bool findsNetwork() {
  ifaddrs* interfaces = nullptr;
  if (getifaddrs(&interfaces) != 0) return true;  // the request itself will tell
  bool online = false;
  // One running interface with an IP address is enough, apart from loopback. An interface may come
  // without an address, hence the test for null. Whether the internet can be reached is not tried.
  for (const ifaddrs* at = interfaces; at; at = at->ifa_next)
    online |= at->ifa_addr && (at->ifa_addr->sa_family == AF_INET || at->ifa_addr->sa_family == AF_INET6) &&
              (at->ifa_flags & IFF_RUNNING) && !(at->ifa_flags & IFF_LOOPBACK);
  freeifaddrs(interfaces);
  return online;
}

// The value of the first line that begins with a name, such as  model name : ...  or  PRETTY_NAME="..."
std::string valueIn(const Files::Path& path, std::string_view name) {
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(name)) continue;
    // Skips what stands between name and value: PRETTY_NAME="Some System 1" gives Some System 1,
    // without the closing quote. An empty value gives an empty text.
    const std::size_t from = line.find_first_not_of("\t :=\"", name.size());
    return from == line.npos ? "" : line.substr(from, line.find_last_not_of('"') + 1 - from);
  }
  return {};
}

bool startsWithIgnoringCase(std::string_view text, std::string_view start) {
  return text.size() > start.size() && std::equal(start.begin(), start.end(), text.begin(), [](char a, char b) {
           return a == std::tolower(static_cast<unsigned char>(b));
         });
}

std::string escaped(std::string_view text, std::string_view keep = {}) {
  std::string result;
  for (const char c : text) {
    const auto byte = static_cast<unsigned char>(c);
    // Other bytes become % and two hex digits: a space turns into %20, and ü, two bytes in UTF-8,
    // into %C3%BC.
    if (std::isalnum(byte) || std::string_view("-._~").find(c) != text.npos || keep.find(c) != text.npos)
      result += c;
    else
      result += fmt::format("%{:02X}", byte);
  }
  return result;
}

// Starts the desktop's own program for the address, as an argument of its own.
bool open(const std::string& address) {
  if (SDL_OpenURL(address.c_str()) == 0) return true;
  Log::Warning("Nothing opens addresses here: {}", SDL_GetError());
  return false;
}

}  // namespace

std::string Clipboard() {
  if (!Platform::HasGraphics()) return *ownClipboard;
  char* text = SDL_GetClipboardText();
  const std::string result = text;
  // SDL allocated the text, so SDL must free it, after the copy is made.
  SDL_free(text);
  return result;
}

void SetClipboard(std::string_view text) {
  *ownClipboard = text;
  // Passed on from the copy, which ends in a zero; a string_view need not.
  if (Platform::HasGraphics()) SDL_SetClipboardText(ownClipboard->c_str());
}

bool OpenAddress(std::string_view address) {
  constexpr std::string_view kAllowed[] = {"http://", "https://", "market://", "itms-apps://"};  // web pages, stores
  const bool isAllowed =
      std::ranges::any_of(kAllowed, [&](std::string_view start) { return startsWithIgnoringCase(address, start); });
  const bool isClean = std::none_of(address.begin(), address.end(), [](char c) {
    // Compared as unsigned: where char is signed, the bytes of UTF-8 beyond 127 would be negative
    // and be refused like control characters.
    return static_cast<unsigned char>(c) <= ' ' || c == '"' || c == '\'' || c == '\\' || c == '`' || c == 127;
  });
  if (isAllowed && isClean) return open(std::string(address));
  Log::Warning("Not opened, as it is no web or store address: {}", address);
  return false;
}

bool OpenFile(const std::filesystem::path& file) {
  // A file address needs the full path; its slashes stay as they are.
  return open("file://" + escaped(std::filesystem::absolute(file).string(), "/"));
}

bool WriteMail(std::string_view recipients, std::string_view subject, std::string_view body) {
  // Escaping keeps an & in the subject or body from starting another field.
  return open(fmt::format("mailto:{}?subject={}&body={}", escaped(recipients, "@,"), escaped(subject), escaped(body)));
}

void PretendOnline(std::optional<bool> online) {
  *pretendedOnline = online;
}

bool IsOnline() {
  if (*pretendedOnline) return **pretendedOnline;
  // Asked once a frame: each price of the shop wants to know it.
  if (std::exchange(network->frame, Time::FrameCount()) != Time::FrameCount()) network->isThere = findsNetwork();
  return network->isThere;
}

Timekeeping TimekeepingInfo() {
  Timekeeping result{.boot = valueIn("/proc/sys/kernel/random/boot_id", "")};
  timespec sinceBoot{};
  // This clock also counts the time the machine sleeps. It starts anew with each boot, which the
  // boot id tells apart.
  clock_gettime(CLOCK_BOOTTIME, &sinceBoot);
  result.sinceBoot = sinceBoot.tv_sec * 1'000'000'000 + sinceBoot.tv_nsec;
  constexpr long kUnknownError = 16'000'000;  // microseconds: the clock was set by hand, or has long been alone
  timex clock{};
  // With no modes set, the call merely reads the clock. From an error of 16 seconds on,
  // fromNetwork is left unset.
  if (adjtimex(&clock) >= 0 && clock.maxerror < kUnknownError) result.fromNetwork = clock.time.tv_sec;
  return result;
}

std::string DrawId() {
  // The counter tells apart ids drawn at the same clock value. It has three hex digits, so after
  // fff comes 000.
  return fmt::format("{:013x}{:03x}", Time::MachineClock() / 1000, ++*drawnIds % 0x1000);
}

const Application& ApplicationInfo() {
  static const Application info{APPLICATION_NAME, APPLICATION_VERSION, APPLICATION_PACKAGE, APPLICATION_COMMIT};
  return info;
}

Device DeviceInfo() {
  Device device;
  device.platform = SDL_GetPlatform();
  utsname system{};
  uname(&system);
  device.operatingSystem =
      fmt::format("{} ({} {})", valueIn("/etc/os-release", "PRETTY_NAME"), system.sysname, system.release);
  device.name = system.nodename;
  device.model = Files::Read("/sys/class/dmi/id/product_name").value_or("unknown\n");
  // Drops the line break at the end. If there is nothing else, npos + 1 is 0 and the whole text
  // goes.
  device.model.erase(device.model.find_last_not_of('\n') + 1);
  device.processor = valueIn("/proc/cpuinfo", "model name");
  device.processorCount = SDL_GetCPUCount();
  device.memoryMegabytes = SDL_GetSystemRAM();
  if (Platform::HasGraphics()) {
    device.graphics = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    device.graphicsVersion = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  }
  return device;
}

}  // namespace Vesko::System
