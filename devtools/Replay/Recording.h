#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/input/FingerInput.h"
#include "engine/Fields.h"
#include "engine/Random.h"

namespace Vesko {
VES_FIELDS(RandomState, s0, s1, s2, s3)
std::string VesToString(const RandomState&);  // "1,2,3,4"
}  // namespace Vesko

// A session, frame by frame, as files with the extension .replay hold it. Members keep their names and their order, and
// new ones come last: older versions still read the file.
namespace Vesko::Replay {

struct ReplayCheatCommand {  // nothing makes any; older recordings may hold some
  int commandType = 0;       // 0 none, 1 ForceLevelComplete, 2 ForceLevelFailed, 3 AddCoin
  int intValue = 0;
};
VES_FIELDS(ReplayCheatCommand, commandType, intValue)

// What came from outside besides fingers.
struct OutsideEvent {
  std::string what;  // "text", "back", "cancel" (x: the finger), "focus" (x: gained or lost), "screen" (its size),
                     // "delta" (x: the unscaled one, where it differs), "panel" (its page and scrolling, while open)
  std::string text;
  Vec2 value{0};
};
VES_FIELDS(OutsideEvent, what, text, value)

struct Outside {
  std::int64_t machineClock = 0;  // Time::MachineClock
  std::vector<OutsideEvent> events;
  std::int64_t deviceClock = 0;  // what SDK::DeviceClock made of it: ticks, UTC
};
VES_FIELDS(Outside, machineClock, events, deviceClock)

struct Frame {
  float deltaTime = 0;
  FingerStates state;
  std::int64_t timeProviderNow = 0;  // ticks
  bool devUIVisible = false;
  std::vector<ReplayCheatCommand> cheatCommands;
  RandomState randomState;                          // before the game's own part of the frame
  std::vector<Vec2> scrollRectNormalizedPositions;  // of all scroll views, as ScrollViewsInOrder gives them
  Outside outside;
};
VES_FIELDS(Frame, deltaTime, state, timeProviderNow, devUIVisible, cheatCommands, randomState,
           scrollRectNormalizedPositions, outside)

struct SceneChangeEvent {
  RandomState randomState;     // when the scene was about to wake
  std::string playerDataJson;  // empty while there is no document
  std::string newScenePath;
  int frameIndex = 0;  // of the scene's first frame
};
VES_FIELDS(SceneChangeEvent, randomState, playerDataJson, newScenePath, frameIndex)

// What a replay has to find when it begins.
struct Beginning {
  bool isWholeProcess = false;               // or the recording begins in its middle
  std::map<std::string, std::string> files;  // of the data folder: preferences, the document, texts from outside
  bool isDevelopment = false, isOnline = false;
  int minutesFromUtc = 0;
  std::int64_t machineClock = 0;
  Vec2 screenSize{0}, safeAreaMin{0}, safeAreaMax{0};
  float dotsPerInch = 0;
};
VES_FIELDS(Beginning, isWholeProcess, files, isDevelopment, isOnline, minutesFromUtc, machineClock, screenSize,
           safeAreaMin, safeAreaMax, dotsPerInch)

struct Recording {
  static constexpr int V1_RandomStateAndScroll = 1;  // older frames have neither chance nor scroll positions

  int version = V1_RandomStateAndScroll;
  int width = 0, height = 0;  // of the screen when the file was written
  std::string scenePath;
  std::string playerDataJson;
  RandomState randomState;
  std::vector<Frame> frames;
  std::vector<SceneChangeEvent> sceneChangeEvents;
  Beginning beginning;
};
VES_FIELDS(Recording, version, width, height, scenePath, playerDataJson, randomState, frames, sceneChangeEvents,
           beginning)

// Throws std::runtime_error that says what is wrong with the text. Nothing in a recording is trusted.
Recording ReadRecording(std::string text, const std::string& origin);
std::string WriteRecording(const Recording&);

}  // namespace Vesko::Replay
