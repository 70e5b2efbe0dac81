#include <array>
#include <cstdio>
#include <span>
#include <stdexcept>

#include "Game/Scripts/Level/LevelScenes.h"
#include "app/Switches.h"
#include "core/input/FingerInput.h"
#include "engine/Engine.h"
#include "engine/FrameLoop.h"
#include "engine/InputScript.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "engine/platform/Mixer.h"
#include "engine/platform/Platform.h"

using namespace Vesko;

namespace {

// Everything that is done once in a process, in this order; nothing starts by itself.
using Step = void (*)();
constexpr std::array earliest{StartEngine, FingerInput::Start, Game::LevelScenes::Start};
constexpr std::array<Step, 0> beforeFirstScene{};
constexpr std::array<Step, 0> afterFirstScene{};

constexpr auto kFirstScene = "Preload";
constexpr int kBadStart = 2;  // exit code: a bad switch or file

void run(std::span<const Step> steps) {
  for (const Step step : steps) step();
}

// With --frames a frame takes 1/60 s of game time however long it really takes, so that each run shows the same.
int play(const Game::Switches& switches, InputScript& script) {
  for (int frame = 1; !FrameLoop::IsQuitting(); ++frame) {
    const bool isLast = frame == switches.frames;
    if (switches.frames > 0) Time::ForceNextDelta(1.0f / 60);
    Platform::SetDrawing(isLast || !switches.picture);
    script.Play(frame);
    if (isLast) FrameLoop::Quit();
    FrameLoop::Step();
    if (isLast && switches.picture && !Platform::SavePicture(*switches.picture)) return 1;
    Platform::Present();
    if (switches.frames == 0) Platform::WaitForFrame();
  }
  return FrameLoop::ExitCode();
}

}  // namespace

int main(int argc, char** argv) try {
  const Game::Switches switches = Game::ReadSwitches({argv + 1, argv + argc});
  InputScript script = switches.input ? InputScript(*switches.input) : InputScript();
  if (switches.data) Files::SetDataFolder(*switches.data);
  if (switches.development) runMode = RunMode::Development;

  run(earliest);
  const std::string scene = switches.scene.empty() ? kFirstScene : switches.scene;
  if (!Scenes::Exists(scene)) throw std::runtime_error("there is no scene '" + scene + "'");

  const auto display = switches.headless  ? Platform::Display::None
                       : switches.picture ? Platform::Display::Offscreen
                                          : Platform::Display::Window;
  Platform::Open({display, switches.size, System::ApplicationInfo().name});
  if (display == Platform::Display::Window) Mixer::OpenDevice();

  run(beforeFirstScene);
  if (!Scenes::Load(scene)) return kBadStart;
  Scenes::EnterLoaded();
  run(afterFirstScene);
  const int exitCode = play(switches, script);

  StopEngine();
  Mixer::CloseDevice();
  Platform::Close();
  return exitCode;
} catch (const std::runtime_error& fault) {
  std::fprintf(stderr, "tovrifen: %s\n", fault.what());
  return kBadStart;
}
