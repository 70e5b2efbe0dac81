/*
 * Reads the switches, prepares the data folder, the seed and a replay or autoplay, then starts the
 * app, opens the display and steps frames until something quits. The order counts: the folder is
 * named before it is taken, and a recording or autoplay script may change the scene before that
 * scene is looked up. Once the scene is entered, play decides the exit code.
 */
#include <cstdio>
#include <stdexcept>

#include "app/App.h"
#include "app/DataFolder.h"
#include "app/Preload.h"
#include "app/Switches.h"
#include "devtools/AutoPlay/AutoPlay.h"
#include "devtools/Replay/ReplayPlayer.h"
#include "engine/Engine.h"
#include "engine/FrameLoop.h"
#include "engine/InputScript.h"
#include "engine/Random.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "engine/platform/Mixer.h"
#include "engine/platform/Platform.h"

using namespace Vesko;

namespace {

constexpr int kBadStart = 2;  // exit codes: a bad switch or file,
constexpr int kDiffers = 3;   // and a replay that went another way than its recording

// With --frames a frame takes 1/60 s of game time however long it really takes, so that each run shows the same.
int play(const Game::Switches& switches, InputScript& script) {
  // Asked before the loop, because a replay ends within it. The change from playing to not playing
  // is what quits below.
  const bool isReplay = Replay::ReplayPlayer::IsPlaying();
  for (int frame = 1; !FrameLoop::IsQuitting(); ++frame) {
    // Frames count from 1, so with 0 none is the last and the loop runs until something else quits
    // it.
    const bool isLast = frame == switches.frames;
    if (switches.frames > 0 && !isReplay) Time::ForceNextDelta(1.0f / 60);
    // For a picture just the last frame is drawn, since no other is saved.
    Platform::SetDrawing(isLast || !switches.picture);
    script.Play(frame);
    // The loop looks at this only before the next frame, so the last one is still stepped, saved
    // and presented.
    if (isLast) FrameLoop::Quit();
    FrameLoop::Step();
    if (isReplay && !Replay::ReplayPlayer::IsPlaying()) FrameLoop::Quit();
    // Saved before Present. A failure leaves at once with 1, past the shutdown of neither engine
    // nor platform, which main does for each result of play.
    if (isLast && switches.picture && !Platform::SavePicture(*switches.picture)) return 1;
    Platform::Present();
    if (switches.frames == 0) Platform::WaitForFrame();
  }
  // A negative number means no difference, so one at 0 already gives kDiffers, ahead of the loop's
  // own exit code.
  return Replay::ReplayPlayer::FirstDifference() >= 0 ? kDiffers : FrameLoop::ExitCode();
}

std::string read(const Files::Path& file) {
  const auto text = Files::Read(file);
  if (!text) throw std::runtime_error(file.string() + ": cannot be read");
  return *text;
}

// The recording says how the game was started.
void follow(const Files::Path& file, Game::Switches& switches) {
  Replay::Recording recording = Replay::ReadRecording(read(file), file.string());
  // Scene and size replace those of the switches. They are taken out here because the recording is
  // moved away below.
  switches.scene = recording.scenePath;
  switches.size = recording.beginning.screenSize;
  using enum Replay::TargetFrameRateMode;
  // A replay in a window keeps its pace and shows the input; a headless one, or one for a picture,
  // runs as fast as it can.
  const bool isWatched = !switches.headless && !switches.picture;
  Replay::ReplayPlayer::Prepare(
      std::move(recording),
      {.targetFrameRateMode = isWatched ? CalculateFromMeanDeltaTime : AsFastAsPossible, .visualizeInput = isWatched});
}

}  // namespace

// The try covers the whole body, so a std::runtime_error from reading the switches ends in the
// handler below just like one from a later step.
int main(int argc, char** argv) try {
  Game::Switches switches = Game::ReadSwitches({argv + 1, argv + argc});
  InputScript script = switches.input ? InputScript(*switches.input) : InputScript();
  if (switches.data) Files::SetDataFolder(*switches.data);
  if (!Game::TakeDataFolder())
    throw std::runtime_error("the game is already running with " + Files::PersistentFolder().string() +
                             ": close it, or name another folder with --data");
  if (switches.development) runMode = RunMode::Development;

  // Seeded before the replay, the autoplay and the app are set up, so what they draw from this
  // generator follows the seed.
  SharedRandom().Seed(SeedOfChance(switches));
  if (switches.replay) follow(*switches.replay, switches);
  if (switches.autoplay) {
    // Hides the InputScript of the same name inside this block; play still gets the outer one. The
    // scene named here also replaces one from a replay, since it is set later.
    Game::AutoPlayReplay script = Game::AutoPlayer::Read(read(*switches.autoplay), switches.autoplay->string());
    switches.scene = script.scenePath;
    Game::AutoPlayer::Play(std::move(script));
  }
  Game::App::Start();
  const std::string scene = switches.scene.empty() ? std::string(Game::kFirstScene) : switches.scene;
  if (!Scenes::Exists(scene)) throw std::runtime_error("there is no scene '" + scene + "'");

  const auto display = switches.headless  ? Platform::Display::None
                       : switches.picture ? Platform::Display::Offscreen
                                          : Platform::Display::Window;
  Platform::Settings screen{.display = display, .title = System::ApplicationInfo().name};
  screen.mayShrink = !switches.size && !switches.input && !switches.picture;  // else somebody counts on its pixels
  if (switches.size) screen.size = *switches.size;
  Platform::Open(screen);
  // Runs without a window open no sound device.
  if (display == Platform::Display::Window) Mixer::OpenDevice();

  if (!Game::App::Enter(scene)) return kBadStart;
  const int exitCode = play(switches, script);

  // Goes backwards through the start: the engine stops while sound and display are still open.
  StopEngine();
  Mixer::CloseDevice();
  Platform::Close();
  return exitCode;
} catch (const std::runtime_error& fault) {
  std::fprintf(stderr, "tovrifen: %s\n", fault.what());
  return kBadStart;
}
