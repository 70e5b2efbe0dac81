/*
 * Records the running session frame by frame and writes it out as replay files. Start hangs
 * capture and the scene and focus handlers into the engine; OnLoad or EnableRuntimeRecording then
 * opens a recording through begin, which notes what a replay has to find at its start. From there
 * capture adds one Frame at a time, and a scene change notes where its frames begin. All of them
 * share the one state, in which a null recording means that nothing is being recorded.
 * SaveCurrentReplay writes what there is so far and leaves the recording running.
 */
#include "devtools/Replay/FrameRecorder.h"

#include <algorithm>
#include <filesystem>

#include "app/PlayerData.h"
#include "app/Preload.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Replay/ReplayPlayer.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "services/Clock.h"
#include "services/sdk/DeviceClock.h"

namespace Vesko::Replay {

namespace {

// The preference that carries a developer's status over to the next start: EnableRuntimeRecording
// writes it, and OnLoad already depends on it before anybody is identified.
constexpr auto kEnabled = "com.vodavuredo.enablerecordingatruntime";
constexpr auto kExtension = ".replay";
constexpr std::size_t kMostReplays = 64;

struct State {
  std::unique_ptr<Recording> recording;
  std::vector<OutsideEvent> events;  // of this frame, before it is captured
  // The size last noted; noteOutsideEvents compares with it, so that a change gives one event and
  // not one per frame.
  Vec2i screen{0};
  bool isOnTrial = false;  // nobody knows yet whether this player is a developer
};
ProcessState<State> state;

bool isEnabledOnDevice() {
  return Preferences::GetInt(kEnabled) == 1;
}

std::string documentText() {
  // Empty text stands for "no document yet"; capture relies on that to try again in the next
  // frame.
  return Game::PlayerData::IsLoaded() ? WriteJson(Game::PlayerData::Get(), Dialect::Document) : "";
}

// What the game has stored, and what it was told from outside.
std::map<std::string, std::string> storedFiles() {
  std::map<std::string, std::string> files;
  // The parent of the replay folder, so that everything below "Vesko" stays out of the recording.
  const Files::Path folder = Files::PersistentFolder(), ownFolder = ReplayFolder().parent_path();
  std::error_code missing;
  // With an error code in place of exceptions, a folder that doesn't exist yet gives the end
  // iterator at once, and the map stays empty.
  for (std::filesystem::recursive_directory_iterator entry(folder, missing), end; entry != end;
       entry.increment(missing)) {
    if (entry->path() == ownFolder) entry.disable_recursion_pending();
    if (entry->path().extension() != ".json") continue;
    // The key is relative to the data folder, as the check in ReadRecording demands of the names.
    // A file that can't be read is left out.
    if (auto text = Files::Read(entry->path())) files[entry->path().lexically_relative(folder)] = std::move(*text);
  }
  return files;
}

void tellStart() {
  Log::Info("[Vesko] FrameRecorderMono initialized");
}

void begin(std::string_view scene, bool isWholeProcess) {
  state->recording = std::make_unique<Recording>();
  Recording& recording = *state->recording;
  recording.frames.reserve(1024);
  // Taken before the first captured frame, as the state of chance from which the replay sets out.
  recording.randomState = SharedRandom().state;
  recording.scenePath = scene;

  // In the middle of a session the document in memory may be ahead of the stored one. Both it and
  // the preferences have to be written before storedFiles reads the folder below, or the replay
  // would begin with old data.
  if (!isWholeProcess && Game::PlayerData::IsLoaded()) Game::PlayerData::SaveImmediately();
  Preferences::Flush();
  const Screen::Area safe = Screen::SafeArea();
  const DateTime utc = DateTime::SystemUtc();
  recording.beginning = {.isWholeProcess = isWholeProcess,
                         .files = storedFiles(),
                         .isDevelopment = IsDevelopment(),
                         .isOnline = System::IsOnline(),
                         .minutesFromUtc = static_cast<int>((utc.ToLocal().ticks - utc.ticks) / TimeSpan::kMinute),
                         .machineClock = Time::MachineClock(),
                         .screenSize = Screen::Size(),
                         .safeAreaMin = safe.min,
                         .safeAreaMax = safe.max,
                         .dotsPerInch = Screen::DotsPerInch()};
  // The size is part of the beginning already; without this line the first frame could report it
  // again as a change.
  state->screen = Screen::Size();
}

void noteOutsideEvents() {
  std::vector<OutsideEvent>& events = state->events;
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Canceled) events.push_back({"cancel", "", {touch.id, 0}});
  if (!Input::TypedText().empty()) events.push_back({"text", std::string(Input::TypedText())});
  if (Input::BackPressed()) events.push_back({"back"});
  // Noted just where the two differ, so an ordinary frame carries no such event.
  if (Time::UnscaledDelta() != Time::Delta()) events.push_back({"delta", "", {Time::UnscaledDelta(), 0}});
  if (*Game::DevUIMono::visible) {
    const Game::DevUIMono& panel = Game::DevUIMono::Instance();
    events.push_back({"panel", panel.Page(), panel.Scroll()});
  }
  if (state->screen != Screen::Size()) {
    state->screen = Screen::Size();
    events.push_back({"screen", "", state->screen});
  }
}

void capture() {
  // A session that is being played back isn't recorded again: whatever recording there is gets
  // dropped here.
  if (ReplayPlayer::IsPlaying()) state->recording.reset();
  if (!state->recording) return;
  Recording& recording = *state->recording;
  // The document may load some frames after the recording began, so this asks until there is a
  // text, and then keeps that first one.
  if (recording.playerDataJson.empty()) recording.playerDataJson = documentText();

  // Has to run before the events are moved into the frame below. Focus events are in the list
  // already, put there by onFocus since the last capture.
  noteOutsideEvents();
  Frame& frame = recording.frames.emplace_back();
  frame.deltaTime = Time::Delta();
  // The real fingers are asked for explicitly, not whichever source the game listens to.
  frame.state = FingerInput::States(FingerInput::Source::Real);
  frame.timeProviderNow = TimeProvider::Now().ticks;
  frame.devUIVisible = *Game::DevUIMono::visible;
  frame.randomState = SharedRandom().state;
  for (const ScrollView* view : ScrollViewsInOrder())
    frame.scrollRectNormalizedPositions.push_back(view->NormalizedPosition());
  // The exchange hands the events over and leaves an empty list, so that none appears in two
  // frames.
  frame.outside = {Time::MachineClock(), std::exchange(state->events, {}),
                   SDK::DeviceClock::Instance().UtcNowWithServerOffset().ticks};
}

void onEnteringScene() {
  if (!state->recording) return;
  const std::string scene(Scenes::ActiveName());
  // The number of frames so far is the index of the next one: after 120 frames (0 to 119) the new
  // scene begins at 120. Scenes with "Preload" in their name get no document.
  state->recording->sceneChangeEvents.push_back({SharedRandom().state,
                                                 scene.find("Preload") == scene.npos ? documentText() : "", scene,
                                                 static_cast<int>(state->recording->frames.size())});
}

void onFocus(bool gained) {
  if (!state->recording) return;
  // The event waits in the state for the next capture, so the file saved on the next line doesn't
  // hold it yet.
  state->events.push_back({"focus", "", {gained, 0}});
  if (!gained) FrameRecorder::SaveCurrentReplay();
}

std::string timeOfDay() {
  // Hyphens and underscores, because this goes into file names: 14:07 on March 5 gives
  // "14-07_05-03".
  const auto now = DateTime::SystemLocal().Calendar();
  return fmt::format("{:02}-{:02}_{:02}-{:02}", now.hour, now.minute, now.day, now.month);
}

bool isLevel(std::string_view scene) {
  // A part of the name is enough to rule a scene out; what is not listed here counts as a level.
  for (const std::string_view other : {"Preload", "MainMenu", "pellarin_scene"})
    if (scene.find(other) != scene.npos) return false;
  return true;
}

// One file for each visit of a level, which tells a fault in it without all that came before.
void saveLevels(const Recording& whole) {
  const auto& changes = whole.sceneChangeEvents;
  for (std::size_t i = 0; i < changes.size(); ++i) {
    const SceneChangeEvent& visit = changes[i];
    // One past the visit's last frame. With changes at 0, 120 and 300 in 500 frames, the second
    // visit covers 120 to 299 and the last one 300 to 499.
    const std::size_t end =
        i + 1 < changes.size() ? static_cast<std::size_t>(changes[i + 1].frameIndex) : whole.frames.size();
    // A visit without frames is skipped, since ReadRecording refuses a recording without frames
    // and front() below needs one.
    if (!isLevel(visit.newScenePath) || end == static_cast<std::size_t>(visit.frameIndex)) continue;
    Recording part;
    part.width = whole.width;
    part.height = whole.height;
    part.scenePath = visit.newScenePath;
    part.playerDataJson = visit.playerDataJson;
    part.randomState = visit.randomState;
    part.frames.assign(whole.frames.begin() + visit.frameIndex, whole.frames.begin() + static_cast<long>(end));
    part.beginning = whole.beginning;
    // The part starts in the middle of the process, and its clock must agree with its own first
    // frame. The rest of the beginning, the stored files too, remains that of the whole recording.
    part.beginning.isWholeProcess = false;
    part.beginning.machineClock = part.frames.front().outside.machineClock;
    const Files::Path folder = ReplayFolder() / "Levels" / part.scenePath;
    std::filesystem::create_directories(folder);
    Files::WriteWhole(folder / fmt::format("{}_{}{}", part.scenePath, timeOfDay(), kExtension), WriteRecording(part));
  }
}

}  // namespace

void FrameRecorder::Start() {
  // Called once: a second call would register capture again, and each frame would be recorded
  // twice.
  AtPhase(Phase::Ui, capture);
  Scenes::AtEntering(onEnteringScene);
  AtFocusChange(onFocus);
  AtPhase(Phase::End, [] {  // on a phone a game loses the attention before it ends
    if (FrameLoop::IsQuitting()) SaveCurrentReplay();
  });
}

void FrameRecorder::OnLoad(std::string_view firstScene) {
  if (ReplayPlayer::IsPlaying()) return;
  // The first session of a new developer is kept from its start.
  state->isOnTrial = !RecordingEnabled() && firstScene == Game::kFirstScene;
  if (!RecordingEnabled() && !state->isOnTrial) return;
  begin(firstScene, true);
  if (!state->isOnTrial) tellStart();
}

void FrameRecorder::EnableRuntimeRecording(bool isDeveloper) {
  // The trial ends here whatever the answer is. For a developer the recording made so far is kept,
  // and its start is logged now; for others it is dropped, unsaved.
  const bool wasOnTrial = std::exchange(state->isOnTrial, false);
  // Recorded by right already: nothing to change.
  if (isDeveloper && state->recording && !wasOnTrial) return;
  Preferences::SetInt(kEnabled, isDeveloper);
  if (!isDeveloper && wasOnTrial) state->recording.reset();
  if (!isDeveloper || ReplayPlayer::IsPlaying()) return;
  // There was no trial to take over, so the recording begins in the middle of the process.
  if (!state->recording) begin(Scenes::ActiveName(), false);
  tellStart();
}

bool FrameRecorder::RecordingEnabled() {
  return IsDevelopment() || isEnabledOnDevice();
}

const Recording* FrameRecorder::Current() {
  return state->recording.get();
}

void FrameRecorder::SaveCurrentReplay() {
  // During a trial RecordingEnabled is false, so nothing reaches the disk about a player who may
  // be no developer.
  if (!RecordingEnabled() || !state->recording) return;
  const Files::Path folder = ReplayFolder();
  std::filesystem::create_directories(folder);
  const std::vector<Files::Path> files = GetReplayFiles();
  // The list is newest first, so the last one is the oldest. Removing it before writing turns 64
  // files into 63, and the new one makes 64 again.
  if (files.size() >= kMostReplays) std::filesystem::remove(files.back());

  Recording& recording = *state->recording;
  // Set at each saving, since the screen may have changed since the last one.
  recording.width = Screen::Size().x;
  recording.height = Screen::Size().y;
  Files::WriteWhole(folder / fmt::format("{}_{}x{}_{}_{}{}", GenerateName(5, 5), recording.width, recording.height,
                                         recording.scenePath, timeOfDay(), kExtension),
                    WriteRecording(recording));
  if (IsDevelopment()) saveLevels(recording);
}

Files::Path ReplayFolder() {
  return Files::PersistentFolder() / "Vesko" / "Replays";
}

std::vector<Files::Path> GetReplayFiles() {
  return Files::NewestFirst(ReplayFolder());
}

std::string GenerateName(int minLength, int maxLength) {
  // Seeded once per process; later names continue the same sequence.
  static RandomGenerator random(static_cast<int>(Time::MachineClock()));
  constexpr std::string_view kVowels = "aeiou", kConsonants = "bcdfghjklmnpqrstvwxyz";
  // The upper bound of Range is excluded, hence the + 1: with 5 and 5 the length is 5. Vowels and
  // consonants take turns, as in "tameb".
  const int length = random.Range(minLength, maxLength + 1);
  bool isVowel = random.Range(0, 2) == 0;
  std::string name;
  for (int i = 0; i < length; ++i, isVowel = !isVowel) {
    const std::string_view letters = isVowel ? kVowels : kConsonants;
    name += letters[static_cast<std::size_t>(random.Range(0, static_cast<int>(letters.size())))];
  }
  return name;
}

std::vector<ScrollView*> ScrollViewsInOrder() {
  std::vector<std::pair<std::vector<int>, ScrollView*>> all;
  for (Behaviour* const one : FindBehaviours(BehaviourTypeOf<ScrollView>())) {
    // The sibling indices from the view up to the root; their number is the depth. The result
    // doesn't depend on the order in which FindBehaviours returns the views, so positions recorded
    // by index can find their views again.
    std::vector<int> place;
    for (const Transform* at = &one->Owner().transform; at; at = at->Parent()) place.push_back(at->SiblingIndex());
    all.emplace_back(std::move(place), static_cast<ScrollView*>(one));
  }
  // Depth decides first, then the indices one by one: {5} comes before {0, 2}, and that before {1,
  // 0}. Comparing the vectors alone would put {5} last.
  std::ranges::sort(all, [](const auto& a, const auto& b) {
    return a.first.size() != b.first.size() ? a.first.size() < b.first.size() : a.first < b.first;
  });
  std::vector<ScrollView*> views;
  for (const auto& [place, view] : all) views.push_back(view);
  return views;
}

}  // namespace Vesko::Replay
