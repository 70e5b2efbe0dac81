/*
 * Checks that a recorded session can be played again frame by frame. Most cases follow one path:
 * play with made-up input, take the recording from FrameRecorder, reset the app, prepare the
 * replay, enter and step until it is over. The fixture puts back the data folder and the time
 * zone, which a replay changes for the whole process. The cases at the end need no running game
 * and look at the frame rate and at the refusal of bad files.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/Snake/Snake.h"
#include "app/App.h"
#include "app/PlayerData.h"
#include "app/PlayerStorage.h"
#include "app/SceneDriver.h"
#include "devtools/Replay/FrameRecorder.h"
#include "devtools/Replay/ReplayPlayer.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Preferences.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "services/BuildSettings.h"
#include "services/sdk/DeviceClock.h"
#include "services/sdk/PublisherCore.h"
#include "tests/LogCapture.h"
#include "tests/Mutations.h"

using namespace Vesko;
using namespace Vesko::Replay;

namespace {

// What a frame has led to: the scene, the snakes' places, chance, and the document.
std::string traceOfFrame() {
  std::string trace(Scenes::ActiveName());
  const RandomState& chance = SharedRandom().state;
  trace += fmt::format(" {} {} {} {}", chance.s0, chance.s1, chance.s2, chance.s3);
  // Without a running driver the snakes are simply left out of the trace.
  if (Game::SceneDriver* const driver = Game::SceneDriver::Running())
    driver->GetWorld().Q().For([&](Game::SnakeComp& snake) {
      for (const auto& point : snake.pointsWorld) trace += fmt::format(" {},{},{}", point.x, point.y, point.z);
    });
  if (Game::PlayerData::IsLoaded()) trace += WriteJson(Game::PlayerData::Get(), Dialect::Document);
  // The hash keeps thousands of traces small. It tells that two frames differ but not in what, and
  // its values are comparable only within one run of the program.
  return std::to_string(std::hash<std::string>()(trace));
}

// The folder and the zone are read when the fixture is constructed, before any replay can change
// them, and TearDown returns to them.
struct Session : testing::Test {
  void SetUp() override { runMode = RunMode::Development; }
  void TearDown() override {
    Files::SetDataFolder(folder);
    zone ? setenv("TZ", zone->c_str(), 1) : unsetenv("TZ");  // a replay has that of its recording
    tzset();
  }

  // A player who taps and drags everywhere, at a frame rate that wavers.
  std::vector<std::string> Play(int frames) {
    std::vector<std::string> traces;
    // A generator of its own with a fixed seed: the same input comes each time, and it draws
    // nothing from the chance that the game shares.
    RandomGenerator hand(7);
    Vec2 finger{0};
    bool isDown = false;
    EXPECT_TRUE(Game::App::Enter("Preload"));
    for (int i = 0; i < frames; ++i) {
      const int turn = hand.Range(0, 20);
      if (turn < 2) {
        // Only a new touch picks a new place; a lift happens where the finger was last.
        if (!isDown) finger = {hand.Range(0, 540), hand.Range(0, 960)};
        isDown = !isDown;
        Input::Inject({0, finger, isDown ? TouchPhase::Began : TouchPhase::Ended});
      } else if (isDown && turn < 12) {
        // Nothing holds the finger inside the screen, so drags may also run over its edge.
        finger += Vec2(hand.Range(-40.0f, 40.0f), hand.Range(-40.0f, 40.0f));
        Input::Inject({0, finger, TouchPhase::Moved});
      } else if (turn == 19 && i % 7 == 0) {
        // The touch is broken off from outside; isDown follows, so that the next turn below 2
        // begins a new touch instead of lifting this one.
        Input::ReleaseAll();
        isDown = false;
      }
      // Between 5 and 50 milliseconds, so 200 to 20 frames a second.
      FrameLoop::Step(hand.Range(0.005f, 0.05f));
      traces.push_back(traceOfFrame());
    }
    return traces;
  }

  const Files::Path folder = Files::PersistentFolder();
  const std::optional<std::string> zone =
      std::getenv("TZ") ? std::optional<std::string>(std::getenv("TZ")) : std::nullopt;
};

// endFrame calls LateUpdate before it counts on, once for each recorded frame, so the traces line
// up with those that Play takes after each step.
struct Tracer : IReplayListener {
  void LateUpdate(int) override { traces.push_back(traceOfFrame()); }
  std::vector<std::string> traces;
};

TEST_F(Session, IsPlayedAgainToTheFrame) {
  LogCapture faults;  // whoever taps everywhere meets pages that fail
  // The device's clock is wrong, and the game knows it.
  SDK::LocalDeviceClock clock([] { return System::Timekeeping{.fromNetwork = 1'800'000'000}; });
  SDK::DeviceClock::Replace(clock);
  Game::PlayerData before;
  before.newInstall = false;
  before.progressData.lastUnlockedLevel = 30;
  before.currencyData.goldCoin = 5000;
  Game::PlayerStorage::Save(before);
  const std::vector<std::string> traces = Play(12000);
  // Goes through text, so that writing and reading are tested along with the replay.
  const std::string text = WriteRecording(*FrameRecorder::Current());
  // Read before the reset, to be compared at the very end with what the player's folder holds
  // then.
  const std::string document = Preferences::GetText("player_data");
  Game::App::Reset();
  // Leaves the mode that the session was played in, so the replay depends on Prepare to take it
  // from the recording.
  runMode = RunMode::Device;

  Tracer tracer;
  ReplayPlayer::Prepare(ReadRecording(text, "session"), {.replayListeners = {&tracer}});
  ASSERT_TRUE(Game::App::Enter("Preload"));
  while (ReplayPlayer::IsPlaying()) FrameLoop::Step();
  // This alone is not enough, as the player looks only at some values; the traces below also cover
  // snakes and the document.
  EXPECT_EQ(ReplayPlayer::FirstDifference(), -1);
  ASSERT_EQ(tracer.traces.size(), traces.size());
  // Stops at the first unequal pair, and the distance from the beginning is the number of that
  // frame.
  const auto [played, recorded] = std::ranges::mismatch(tracer.traces, traces);
  EXPECT_EQ(played, tracer.traces.end()) << "from frame " << played - tracer.traces.begin() << " on";
  // A replay is not recorded again.
  EXPECT_EQ(FrameRecorder::Current(), nullptr);

  Game::App::Reset();
  // The replay's folder is still in use until here, and without this line the document would be
  // read from there.
  Files::SetDataFolder(folder);
  EXPECT_EQ(Preferences::GetText("player_data"), document) << "the player's own data are touched";
}

// One of its pages lists the recordings, which a replay does not find, and all pages are scrolled as one.
TEST_F(Session, IsPlayedAgainAlsoWhenThePanelWasScrolled) {
  std::filesystem::create_directories(ReplayFolder());
  // Makes the page long while recording and short while replaying, so the same drags scroll a page
  // of another height.
  for (int i = 0; i < 40; ++i) Files::WriteWhole(ReplayFolder() / fmt::format("{}.replay", i), "");
  ASSERT_TRUE(Game::App::Enter("Preload"));
  // Ten moves lead from one place to the other, and the half second after the lift leaves time for
  // a glide. With two equal places it is a tap.
  const auto drag = [](Vec2 from, Vec2 to) {
    Input::Inject({0, from, TouchPhase::Began});
    FrameLoop::Step(1 / 60.0f);
    for (int i = 1; i <= 10; ++i) {
      Input::Inject({0, Lerp(from, to, static_cast<float>(i) / 10), TouchPhase::Moved});
      FrameLoop::Step(1 / 60.0f);
    }
    Input::Inject({0, to, TouchPhase::Ended});
    for (int i = 0; i < 30; ++i) FrameLoop::Step(1 / 60.0f);
  };
  for (int i = 0; i < 120; ++i) FrameLoop::Step(1 / 60.0f);
  // Places on a screen of 540 by 960. They hang on the panel's layout and have to move with it.
  const Vec2 panel(15, 945), replays(60, 569), levels(60, 633);
  for (const Vec2 button : {panel, replays}) drag(button, button);
  for (int i = 0; i < 3; ++i) drag({200, 160}, {200, 460});
  drag(levels, levels);
  // Feels its way down for the button with taps at 340, 328 and so on to 280, and stops as soon as
  // another scene is active.
  for (float y = 340; y > 270 && Scenes::ActiveName() == "001"; y -= 12) drag({150, y}, {150, y});  // a level's button
  for (int i = 0; i < 60; ++i) FrameLoop::Step(1 / 60.0f);
  const std::string scene(Scenes::ActiveName());
  // If no tap had hit a button, the replay would prove little.
  EXPECT_NE(scene, "001");
  const Recording recording = ReadRecording(WriteRecording(*FrameRecorder::Current()), "session");
  Game::App::Reset();
  ReplayPlayer::Prepare(recording);
  ASSERT_TRUE(Game::App::Enter("Preload"));
  while (ReplayPlayer::IsPlaying()) FrameLoop::Step();
  EXPECT_EQ(ReplayPlayer::FirstDifference(), -1);
  EXPECT_EQ(Scenes::ActiveName(), scene);
}

TEST_F(Session, GoesOnWithTheRecordedWayWhereItDiffers) {
  Play(200);
  Recording recording = *FrameRecorder::Current();
  Game::App::Reset();
  // One part of the recorded chance is altered, so exactly this frame can't match.
  recording.frames[120].randomState.s1 += 1;
  LogCapture log;
  ReplayPlayer::Prepare(recording);
  ASSERT_TRUE(Game::App::Enter("Preload"));
  while (ReplayPlayer::CurrentFrameIdx() < 121) FrameLoop::Step();
  EXPECT_EQ(ReplayPlayer::FirstDifference(), 120);
  EXPECT_TRUE(log.Has("[ReplayPlayerMono] Frame 120 differs from the recording: chance"));

  const int scene = static_cast<int>(recording.sceneChangeEvents.size()) - 1;
  ReplayPlayer::SkipToScene(scene);
  FrameLoop::Step();
  // The step finishes the frame that was skipped from, which isn't counted, so the counter stands
  // at the scene's first frame and not one further.
  EXPECT_EQ(ReplayPlayer::CurrentFrameIdx(), recording.sceneChangeEvents.back().frameIndex);
  EXPECT_EQ(Scenes::ActiveName(), recording.sceneChangeEvents.back().newScenePath);
}

TEST_F(Session, BeginsAnewAtItsFirstScene) {
  Play(60);
  const Recording recording = *FrameRecorder::Current();
  Game::App::Reset();
  ReplayPlayer::Prepare(recording);
  ASSERT_TRUE(Game::App::Enter("Preload"));
  // Ten frames are played first, so the skip leads backwards.
  for (int i = 0; i < 10; ++i) FrameLoop::Step();
  ReplayPlayer::SkipToScene(0);
  FrameLoop::Step();
  EXPECT_EQ(ReplayPlayer::CurrentFrameIdx(), 0);
}

// On a device, where nobody knows at the start that this one is to be kept.
TEST_F(Session, OfANewDeveloperIsKeptFromItsStart) {
  runMode = RunMode::Device;
  Play(200);
  // No settings file names this user yet.
  EXPECT_EQ(FrameRecorder::Current(), nullptr) << "players are not recorded";
  Game::App::Reset();
  // Names the current user in the settings, which the second Play then finds while the mode is
  // still Device. The doubled braces come out of the formatting as single ones.
  Files::WriteWhole(folder / SDK::BuildSettings::Get().remoteTextsFolder / "dev_tool_settings_1.json",
                    fmt::format(R"({{"ids": [{{"alias": "me", "pellarinId": "{}"}}]}})", SDK::PublisherUserId()));
  Play(200);
  // Stops the test here if there is none, as the next line dereferences it.
  ASSERT_TRUE(FrameRecorder::Current());
  const Recording recording = ReadRecording(WriteRecording(*FrameRecorder::Current()), "session");
  Game::App::Reset();
  const LogCapture log;
  ReplayPlayer::Prepare(recording);
  ASSERT_TRUE(Game::App::Enter(recording.scenePath));
  while (ReplayPlayer::IsPlaying()) FrameLoop::Step();
  EXPECT_EQ(ReplayPlayer::FirstDifference(), -1);
}

TEST_F(Session, IsKeptWhenThePlayerLooksAway) {
  Play(60);
  std::filesystem::create_directories(ReplayFolder());
  // 63 old files and the one saved on the first loss of focus make 64.
  for (int i = 0; i < 63; ++i) Files::WriteWhole(ReplayFolder() / fmt::format("{}.replay", i), "old");
  TellFocus(false);
  EXPECT_EQ(GetReplayFiles().size(), 64u);
  // One more frame, so that the second saving differs from the first. It would be the 65th file,
  // and the oldest makes room for it.
  FrameLoop::Step(0.1f);
  TellFocus(false);
  const std::vector<Files::Path> files = GetReplayFiles();
  ASSERT_EQ(files.size(), 64u) << "the oldest goes";
  // The newest comes first, so index 1 is what the first loss of focus saved.
  EXPECT_TRUE(
      Files::Read(files[1]).value().starts_with(R"({"version":1,"width":540,"height":960,"scenePath":"Preload")"));

  const Recording whole = ReadRecording(Files::Read(files.front()).value(), "whole");
  // Sixty frames from Play and the single step after it.
  EXPECT_EQ(whole.frames.size(), 61u);
  ASSERT_EQ(whole.sceneChangeEvents.size(), 2u);
  // No document was loaded yet when the first scene began; the replay skips its comparison for an
  // empty one.
  EXPECT_EQ(whole.sceneChangeEvents[0].playerDataJson, "");

  // A visit of a level can be played by itself.
  const auto visits = Files::NewestFirst(ReplayFolder() / "Levels" / "001");
  // One visit gives one file, although the focus was lost twice.
  ASSERT_EQ(visits.size(), 1u);
  const Recording visit = ReadRecording(Files::Read(visits.front()).value(), "visit");
  // Had the level begun at frame 20, its visit would hold 41 frames.
  EXPECT_EQ(visit.frames.size(), 61u - static_cast<std::size_t>(whole.sceneChangeEvents[1].frameIndex));
  Game::App::Reset();
  ReplayPlayer::Prepare(visit);
  LogCapture log;
  ASSERT_TRUE(Game::App::Enter(visit.scenePath));
  while (ReplayPlayer::IsPlaying()) FrameLoop::Step();
  EXPECT_EQ(Scenes::ActiveName(), "001");
}

// Each damaged text may be refused with a runtime_error or played to its end; another exception, a
// crash or an endless replay would fail the test.
TEST_F(Session, DamagedRecordingsAreRefusedOrPlayed) {
  Play(45);
  const std::string sound = WriteRecording(*FrameRecorder::Current());
  int played = 0;
  for (const std::string& text : Mutations(sound, 80)) {
    // Also clears away what the round before left running.
    Game::App::Reset();
    LogCapture log;
    try {
      ReplayPlayer::Prepare(ReadRecording(text, "damaged"));
    } catch (const std::runtime_error&) {
      continue;
    }
    if (!Game::App::Enter("Preload")) continue;
    while (ReplayPlayer::IsPlaying()) FrameLoop::Step();
    ++played;
  }
  // If all were refused, the playing of damaged recordings would not have been tried at all.
  EXPECT_GT(played, 0);
}

TEST(Replay, IsAsFastAsTheRecordingWas) {
  for (const auto& [delta, rate] : {std::pair(0.0333f, 30), {0.01f, 100}, {0.05f, 30}, {0.0f, 30}}) {
    Recording recording;
    // The middle one of three deltas decides, so neither the 0 nor the 9 seconds count. 0.01 gives
    // 100; 0.05 gives 20 and is raised to 30; 0 can't be divided by and gives 30.
    recording.frames = {{.deltaTime = 0}, {.deltaTime = delta}, {.deltaTime = 9}};
    EXPECT_EQ(ReplayPlayer::FrameRateFor(TargetFrameRateMode::CalculateFromMeanDeltaTime, recording), rate) << delta;
  }
}

TEST(Replay, RecordingsFromElsewhereAreChecked) {
  const auto fault = [](const std::string& text) -> std::string {
    try {
      ReadRecording(text, "file");
      return "none";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  };
  // The addition is pasted in behind the list of frames, so it has to begin with a comma.
  const auto with = [](std::string_view more) {
    return fmt::format(R"({{"scenePath":"Preload","frames":[{{"deltaTime":0.1}}]{}}})", more);
  };
  EXPECT_EQ(fault(with("")), "none");
  // The second text has to occur in the message. The smallest int is refused as a time zone
  // because useTimeZone negates it, which would overflow. File names must stay inside the folder:
  // ".." leads out of it, and joining an absolute path replaces the folder altogether.
  for (const auto& [text, why] : std::vector<std::pair<std::string, std::string>>{
           {"", "file:1:1"},
           {R"({"scenePath":"Preload"})", "it has no frames"},
           {R"({"scenePath":"Preload","frames":[{"deltaTime":-1}]})", "frame 0: its deltaTime"},
           {R"({"scenePath":"Preload","frames":[{"outside":{"events":[{"what":"rm"}]}}]})", "an event 'rm'"},
           {with(R"(,"beginning":{"minutesFromUtc":-2147483648})"), "there is no such time zone"},
           {with(R"(,"beginning":{"screenSize":{"x":540,"y":960},"safeAreaMax":{"x":1e30,"y":960}})"),
            "there is no such screen"},
           {with(R"(,"beginning":{"files":{"../player.json":""}})"), "'../player.json' is no file of a data folder"},
           {with(R"(,"beginning":{"files":{"/etc/passwd":""}})"), "is no file of a data folder"},
           {with(R"(,"sceneChangeEvents":[{"frameIndex":2}])"), "a scene begins after the last frame"}})
    EXPECT_NE(fault(text).find(why), std::string::npos) << text << "\n" << fault(text);

  // Has no version, which reads as 0, and the older name of the scroll positions, which must still
  // end up in the present field.
  const std::string old = R"({"scenePath":"Preload","frames":[{"scrollPositions":[{"x":0,"y":0.5}]}]})";
  const Recording read = ReadRecording(old, "old");
  EXPECT_EQ(read.version, 0);
  EXPECT_EQ(read.frames[0].scrollRectNormalizedPositions, std::vector{Vec2(0, 0.5f)});
}

}  // namespace
