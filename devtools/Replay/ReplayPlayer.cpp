/*
 * Plays a recording by feeding its input, clocks and deltas into the frame loop and comparing what
 * comes out. Prepare fills the one shared state before the game is entered; OnLoad then restores
 * the recorded beginning and hands over the first frame. From there two hooks take turns:
 * updateFrame compares and mends in the middle of a frame, endFrame counts on and either hands
 * over the next frame or ends the replay. Entering a scene is checked apart from that, against the
 * list of scene changes.
 */
#include "devtools/Replay/ReplayPlayer.h"

#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <filesystem>

#include "app/PlayerStorage.h"
#include "app/RemoteConfigLoader.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Replay/FrameRecorder.h"
#include "devtools/Replay/InputVisualizer.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "engine/platform/Platform.h"
#include "services/Clock.h"
#include "services/ServiceProvider.h"
#include "services/sdk/DeviceClock.h"

namespace Vesko::Replay {

namespace {

// Stands in for the device's clock. Sessions, refreshes and server offsets do nothing here, so the
// time moves only when prepareFrame sets it.
class RecordedClock final : public SDK::DeviceClock {
 public:
  void StartSession() override {}
  void EndSession() override {}
  void Refresh() override {}
  // Zero means that no time was recorded; the system's clock answers then.
  DateTime UtcNow() override { return now != 0 ? DateTime{now, DateTime::Kind::Utc} : DateTime::SystemUtc(); }
  void SetServerOffset(TimeSpan) override {}
  DateTime UtcNowWithServerOffset() override { return UtcNow(); }

  std::int64_t now = 0;  // not in older recordings
};

// Everything a replay knows, for the whole process. While frames are played, frameCounter is the
// index of the current one; after the last it equals the number of frames.
struct State {
  Recording recording;
  RecordedClock clock;
  ReplayPlayer::Settings settings;
  bool isPlaying = false;
  int frameCounter = 0, targetFrameRate = 60;
  std::size_t nextScene = 0;
  bool isSkipping = false;  // what is left of this frame belongs to no recorded one
  int firstDifference = -1;
  Files::Path folder;

  ~State() {
    // A replay that is dropped midway never reaches end(), so the player has to be let in again
    // here.
    if (isPlaying) Platform::KeepPlayerOut(false);
    // The error goes into a variable because an exception must not leave a destructor.
    std::error_code ignored;
    if (!folder.empty()) std::filesystem::remove_all(folder, ignored);
  }
  // Valid only while frameCounter is below the number of frames, so callers ask isPlaying first or
  // have just compared the two.
  const Frame& frame() const { return recording.frames[static_cast<std::size_t>(frameCounter)]; }
};
ProcessState<State> state;

// Only the first difference is kept and logged, since later ones may merely follow from it.
// SkipToScene sets firstDifference too, which silences this from then on.
void tellDifference(std::string_view what) {
  if (state->firstDifference >= 0) return;
  state->firstDifference = state->frameCounter;
  Log::Error("[ReplayPlayerMono] Frame {} differs from the recording: {}", state->frameCounter, what);
}

// Inside here the name state means the random state and hides the replay's own. The difference is
// told before the overwriting, while both values can still be printed.
void restoreChance(const RandomState& recorded) {
  RandomState& state = SharedRandom().state;
  if (state == recorded) return;
  tellDifference(fmt::format("chance is at {}, not at {}", VesToString(state), VesToString(recorded)));
  state = recorded;
}

void useDataFolder(const std::map<std::string, std::string>& files) {
  // The process id in the name keeps replays that run side by side apart. A folder left by an
  // earlier process with the same id is emptied first.
  state->folder = Files::TemporaryFolder() / fmt::format("tovrifen-replay-{}", getpid());
  std::filesystem::remove_all(state->folder);
  for (const auto& [name, text] : files) {
    // A name may contain folders of its own, which must exist before the file is written.
    std::filesystem::create_directories((state->folder / name).parent_path());
    if (!Files::WriteWhole(state->folder / name, text))
      throw std::runtime_error("the replay can't write into " + state->folder.string());
  }
  Files::SetDataFolder(state->folder);
}

// For 330 minutes east of UTC, west is -330 and the zone becomes REC-5:30; for -120 it is
// REC+2:00. The sign is written apart from the hours because -30 / 60 is 0 and would lose it.
void useTimeZone(int minutesFromUtc) {  // its name may be unknown here; the sign counts the other way round
  const int west = -minutesFromUtc;
  const std::string zone = fmt::format("REC{}{}:{:02}", west < 0 ? "-" : "+", std::abs(west) / 60, std::abs(west) % 60);
  setenv("TZ", zone.c_str(), 1);
  // Makes the C library take up the changed variable now.
  tzset();
}

// The first "delta" event of a frame overrules its deltaTime.
float unscaledDelta(const Frame& frame) {
  for (const OutsideEvent& event : frame.outside.events)
    if (event.what == "delta") return event.value.x;
  return frame.deltaTime;
}

// The kinds "delta" and "cancel" are passed over here: unscaledDelta and prepareFrame read them.
void hand(const OutsideEvent& event) {
  if (event.what == "text") Input::InjectText(event.text);
  if (event.what == "back") Input::PressBack();
  if (event.what == "screen") Screen::Set(event.value, Screen::DotsPerInch());
  if (event.what == "panel") Game::DevUIMono::Instance().Show(event.text, event.value);
  if (event.what == "focus") Post([gained = event.value.x != 0] { TellFocus(gained); });
}

// All that comes from outside in a frame, before it begins.
void prepareFrame() {
  const Frame& frame = state->frame();
  // Set again before each frame, which overwrites a rate chosen in the meantime.
  Time::SetTargetFrameRate(state->targetFrameRate);
  Time::ForceNextDelta(unscaledDelta(frame));
  // Zero means not recorded, and the clock is left as it is.
  if (frame.outside.machineClock != 0) Time::SetMachineClock(frame.outside.machineClock);
  state->clock.now = frame.outside.deviceClock;
  // The recorded finger doesn't tell a cancelled touch from a lifted one; a "cancel" event does,
  // with the finger's id in value.x.
  const auto isCanceled = [&](const Finger& finger) {
    return std::ranges::any_of(frame.outside.events, [&](const OutsideEvent& event) {
      return event.what == "cancel" && static_cast<int>(event.value.x) == finger.id;
    });
  };
  for (const Finger& finger : frame.state.fingerCurrentStates) {
    if (!finger.down && !finger.upThisFrame) continue;
    // Cancelling is tested before lifting, or a cancelled finger with upThisFrame set would count
    // as Ended. A finger held still is handed over as Moved.
    Input::Inject({finger.id, finger.pos,
                   finger.downThisFrame ? TouchPhase::Began
                   : isCanceled(finger) ? TouchPhase::Canceled
                   : finger.upThisFrame ? TouchPhase::Ended
                                        : TouchPhase::Moved});
  }
  for (const OutsideEvent& event : frame.outside.events) hand(event);
}

// Views and recorded places are paired by their order; what either side has beyond the other is
// left alone.
void restoreScrollViews(const std::vector<Vec2>& recorded) {
  const std::vector<ScrollView*> views = ScrollViewsInOrder();
  for (std::size_t i = 0; i < std::min(views.size(), recorded.size()); ++i) {
    if (views[i]->NormalizedPosition() == recorded[i]) continue;  // setting it ends a glide
    tellDifference("a scroll view");
    views[i]->SetNormalizedPosition(recorded[i]);
  }
}

// After the user interface had the touches, before the game's own part of the frame: when it was recorded.
void updateFrame() {
  if (!state->isPlaying || state->isSkipping) return;
  // Listeners are called before the mending below, so they see the frame as it really went.
  for (IReplayListener* const one : state->settings.replayListeners) one->Update(state->frameCounter);
  const Frame& frame = state->frame();
  // Fingers are compared as written text, the form in which a recording file holds them.
  const auto text = [](const FingerStates& fingers) { return WriteJson(fingers, Dialect::Document); };
  FingerStates& fingers = FingerInput::RealStates();
  if (!fingers.fingerCurrentStates.empty() || !frame.state.fingerCurrentStates.empty()) {
    if (text(fingers) != text(frame.state)) {
      tellDifference("a finger");
      fingers = frame.state;
    }
  }
  // The clock is only reported, not corrected; zero means that it wasn't recorded.
  if (TimeProvider::Now().ticks != frame.timeProviderNow && frame.timeProviderNow != 0) tellDifference("the clock");
  if (*Game::DevUIMono::visible != frame.devUIVisible) {
    tellDifference("the development panel");
    Game::DevUIMono::Instance().SetVisible(frame.devUIVisible);
  }
  // Below this version chance and scrolling run free.
  if (state->recording.version < Recording::V1_RandomStateAndScroll) return;
  restoreChance(frame.randomState);
  restoreScrollViews(frame.scrollRectNormalizedPositions);
}

void end() {
  // Listeners hear of the end while IsPlaying is still true. The run mode, time zone, clock and
  // data folder stay as Prepare set them.
  for (IReplayListener* const one : state->settings.replayListeners) one->OnReplayEnd();
  Log::Info("Recording Finished");
  state->isPlaying = false;
  Platform::KeepPlayerOut(false);
  if (state->settings.targetFrameRateMode == TargetFrameRateMode::AsFastAsPossible) Platform::SetVerticalSync(true);
}

void endFrame() {
  if (!state->isPlaying) return;
  // The rest of a frame in which SkipToScene was called doesn't count. After a skip to frame 50
  // the counter stays at 50 here, and prepareFrame hands over frame 50 instead of 51.
  if (!std::exchange(state->isSkipping, false)) {
    for (IReplayListener* const one : state->settings.replayListeners) one->LateUpdate(state->frameCounter);
    ++state->frameCounter;
  }
  if (state->frameCounter < static_cast<int>(state->recording.frames.size()))
    prepareFrame();
  else
    end();
}

void onEnteringScene() {
  if (!state->isPlaying || state->nextScene >= state->recording.sceneChangeEvents.size()) return;
  // The event is used up even when the scene differs, so the next entering is compared with the
  // next event.
  const SceneChangeEvent& recorded = state->recording.sceneChangeEvents[state->nextScene++];
  if (recorded.newScenePath != Scenes::ActiveName()) return tellDifference("the scene");
  restoreChance(recorded.randomState);
  // The document is compared but not put back. An empty one was not recorded.
  if (!recorded.playerDataJson.empty() && Game::PlayerData::IsLoaded() &&
      WriteJson(Game::PlayerData::Get(), Dialect::Document) != recorded.playerDataJson)
    tellDifference("the player's document");
}

}  // namespace

void ReplayPlayer::Start() {
  AtPhase(Phase::Ui, updateFrame);
  Scenes::AtEntering(onEnteringScene);
  AtPhase(Phase::End, endFrame);
}

void ReplayPlayer::Prepare(Recording recording, Settings settings) {
  // A reference into the parameter, so all reading through it, and FrameRateFor too, must come
  // before the recording is moved into the state.
  const Beginning& begin = recording.beginning;
  useDataFolder(begin.files);
  useTimeZone(begin.minutesFromUtc);
  runMode = begin.isDevelopment ? RunMode::Development : RunMode::Device;
  System::PretendOnline(begin.isOnline);
  SDK::DeviceClock::Replace(state->clock);
  state->targetFrameRate = FrameRateFor(settings.targetFrameRateMode, recording);
  state->recording = std::move(recording);
  state->settings = std::move(settings);
  // Set last: if something above throws, the hooks and OnLoad stay idle.
  state->isPlaying = true;
}

void ReplayPlayer::OnLoad() {
  if (!state->isPlaying) return;
  const Recording& recording = state->recording;
  const Beginning& begin = recording.beginning;
  if (begin.screenSize != Vec2(0))
    Screen::Set(begin.screenSize, begin.dotsPerInch, {begin.safeAreaMin, begin.safeAreaMax});
  if (begin.machineClock != 0) Time::SetMachineClock(begin.machineClock);
  Platform::KeepPlayerOut(true);
  if (state->settings.targetFrameRateMode == TargetFrameRateMode::AsFastAsPossible) Platform::SetVerticalSync(false);
  // A recording that starts later in a process needs the document and the services that were there
  // already. The document is saved first, so that it is in place when they load.
  if (!begin.isWholeProcess && !recording.playerDataJson.empty()) {
    // What came before, as far as it is known.
    Game::PlayerData document;
    ReadJson(recording.playerDataJson, document, Dialect::Document);
    Game::PlayerStorage::Save(document);
    ServiceProvider::LoadServices();
    Game::RemoteConfigLoader::Load();
  }
  // Set after the loading above, as any number drawn there would shift the sequence.
  SharedRandom().state = recording.randomState;
  for (IReplayListener* const one : state->settings.replayListeners) one->OnReplayStart(recording);
  if (state->settings.visualizeInput) ShowRecordedInput();
  // endFrame only hands over the frames that follow, so the first is handed over here.
  prepareFrame();
}

void ReplayPlayer::SkipToScene(int sceneChange) {
  // A number outside of the recorded scene changes throws std::out_of_range before anything is
  // altered.
  const SceneChangeEvent& target = state->recording.sceneChangeEvents.at(static_cast<std::size_t>(sceneChange));
  Log::Info("[ReplayPlayerMono] SkipToScene {}", target.newScenePath);
  state->frameCounter = target.frameIndex;
  state->isSkipping = true;
  if (state->firstDifference < 0) state->firstDifference = target.frameIndex;  // what comes is another player's past
  // Points at the target itself, so that entering it uses its own event and gets its recorded
  // chance. It has to be set before the scene is loaded.
  state->nextScene = static_cast<std::size_t>(sceneChange);
  Scenes::Load(target.newScenePath);
}

bool ReplayPlayer::IsPlaying() {
  return state->isPlaying;
}
int ReplayPlayer::CurrentFrameIdx() {
  return state->frameCounter;
}
int ReplayPlayer::FirstDifference() {
  return state->firstDifference;
}

// The calculated rate comes from the middle delta, not the mean, so one long hang doesn't drag it
// down. Of 0.016, 0.016, 0.017 and 0.5 the one at index 2 counts: 1 / 0.017 rounds to 59. There
// must be at least one frame.
int ReplayPlayer::FrameRateFor(TargetFrameRateMode mode, const Recording& recording) {
  switch (mode) {
    case TargetFrameRateMode::AsFastAsPossible:
      return 1000;
    case TargetFrameRateMode::Fixed10FPS:
      return 10;
    case TargetFrameRateMode::Fixed30FPS:
      return 30;
    case TargetFrameRateMode::CalculateFromMeanDeltaTime:
      break;
  }
  std::vector<float> deltas;
  for (const Frame& frame : recording.frames) deltas.push_back(frame.deltaTime);
  const auto middle = deltas.begin() + static_cast<std::ptrdiff_t>(deltas.size() / 2);
  std::ranges::nth_element(deltas, middle);
  constexpr int kLeast = 30;
  return *middle > 0 ? std::max(kLeast, static_cast<int>(std::nearbyint(1 / *middle))) : kLeast;
}

}  // namespace Vesko::Replay
