/*
 * Turns recordings into text and back, and refuses those that can't be played. ReadRecording
 * renames an old member, parses the text and then passes the whole recording through check, which
 * goes over its frames, scene changes and beginning and throws at the first fault. The message
 * gathers its context on the way out, so the reader learns the file, the frame and the fault.
 * Writing does no checks.
 */
#include "devtools/Replay/Recording.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "engine/Json.h"
#include "services/DateTime.h"

std::string Vesko::VesToString(const RandomState& state) {
  return fmt::format("{0},{1},{2},{3}", state.s0, state.s1, state.s2, state.s3);
}

namespace Vesko::Replay {

namespace {

constexpr std::int64_t kLastTick = 3'155'378'975'999'999'999;  // of the year 9999
constexpr float kLongestFrame = 10;                            // seconds

// The texts passed here are ends of sentences. The callers put the rest in front, as in "a.replay:
// it can't be played: frame 12: a finger is nowhere".
void check(bool isRight, const std::string& what) {
  if (!isRight) throw std::runtime_error(what);
}

bool isInside(float value, float least, float most) {
  return value >= least && value <= most;  // not when it is no number
}
bool isPlace(Vec2 place) {
  return std::isfinite(place.x) && std::isfinite(place.y);
}

// Inside the data folder, whatever the file says.
bool isPlainPath(const std::string& name) {
  const std::filesystem::path path(name);
  // "prefs/a.json" passes; "/a.json" isn't relative, "../a.json" climbs out, and "a/" ends in an
  // empty part and so names no file.
  return !name.empty() && path.is_relative() &&
         std::ranges::none_of(path, [](const auto& part) { return part.empty() || part == "." || part == ".."; });
}

void checkFrame(const Frame& frame) {
  check(isInside(frame.deltaTime, 0, kLongestFrame), "its deltaTime is no length of a frame");
  check(frame.timeProviderNow >= 0 && frame.timeProviderNow <= kLastTick, "its timeProviderNow is no time");
  check(frame.outside.machineClock >= 0, "its machineClock is no time");
  check(frame.outside.deviceClock >= 0 && frame.outside.deviceClock <= kLastTick, "its deviceClock is no time");
  for (const Finger& finger : frame.state.fingerCurrentStates) check(isPlace(finger.pos), "a finger is nowhere");
  for (const Vec2 position : frame.scrollRectNormalizedPositions) check(isPlace(position), "a scroll view is nowhere");
  for (const OutsideEvent& event : frame.outside.events) {
    constexpr std::string_view kKnown[] = {"text", "back", "cancel", "focus", "screen", "delta", "panel"};
    check(std::ranges::find(kKnown, event.what) != std::end(kKnown), "it has an event '" + event.what + "'");
    // The limits hold for x and y alike. A screen needs at least one pixel each way, while a
    // panel's scrolling may go far beyond the size of a screen.
    const float least = event.what == "screen" ? 1 : 0, most = event.what == "panel" ? 1e6f : 16384;
    check(isInside(event.value.x, least, most) && isInside(event.value.y, least, most),
          "the value of its event '" + event.what + "' is out of range");
  }
}

void check(const Recording& recording) {
  check(!recording.scenePath.empty(), "it names no scene");
  check(!recording.frames.empty(), "it has no frames");
  // The inner try adds the index of the frame, which checkFrame doesn't know.
  for (std::size_t i = 0; i < recording.frames.size(); ++i) try {
      checkFrame(recording.frames[i]);
    } catch (const std::runtime_error& fault) {
      throw std::runtime_error(fmt::format("frame {}: {}", i, fault.what()));
    }
  for (const SceneChangeEvent& change : recording.sceneChangeEvents)
    check(change.frameIndex >= 0 && change.frameIndex <= static_cast<int>(recording.frames.size()),
          "a scene begins after the last frame");
  const Beginning& start = recording.beginning;
  for (const auto& [name, text] : start.files) check(isPlainPath(name), "'" + name + "' is no file of a data folder");
  constexpr int kDay = 24 * 60;
  check(start.minutesFromUtc >= -kDay && start.minutesFromUtc <= kDay, "there is no such time zone");
  check(start.machineClock >= 0, "its machineClock is no time");
  const auto isWithin = [](Vec2 place, Vec2 size) {
    return isInside(place.x, 0, size.x) && isInside(place.y, 0, size.y);
  };
  // Each check leans on the one before: the screen is limited first, then the safe area's far
  // corner to the screen, then its near corner to the far one.
  check(isWithin(start.screenSize, Vec2(16384)) && isWithin(start.safeAreaMax, start.screenSize) &&
            isWithin(start.safeAreaMin, start.safeAreaMax) && isInside(start.dotsPerInch, 0, 10000),
        "there is no such screen");
}

}  // namespace

Recording ReadRecording(std::string text, const std::string& origin) try {
  // An older name. Inside of texts it has backslashes.
  constexpr std::string_view kOld = "\"scrollPositions\":", kNew = "\"scrollRectNormalizedPositions\":";
  // Going on behind the new name avoids searching the replaced text again.
  for (std::size_t at = 0; (at = text.find(kOld, at)) != text.npos; at += kNew.size())
    text.replace(at, kOld.size(), kNew);

  Recording recording;
  // The member's default is the current version; with 0, a file that names none isn't taken for a
  // current one.
  recording.version = 0;
  ReadJson(text, recording, Dialect::Document, Fill::Fresh, origin);
  check(recording);
  return recording;
} catch (const JsonError&) {
  throw;  // it names the file
} catch (const std::runtime_error& fault) {
  throw std::runtime_error(fmt::format("{}: it can't be played: {}", origin, fault.what()));
}

std::string WriteRecording(const Recording& recording) {
  return WriteJson(recording, Dialect::Document);
}

}  // namespace Vesko::Replay
