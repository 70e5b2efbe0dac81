#include <array>
#include <cstdio>
#include <stdexcept>

#include "app/Switches.h"
#include "engine/Engine.h"
#include "engine/FrameLoop.h"
#include "engine/InputScript.h"
#include "engine/RunMode.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "engine/platform/Mixer.h"
#include "engine/platform/Platform.h"

using namespace Vesko;

namespace {

// What happens once in a process, in this order. Nothing else does start-up work, so this is the place to look.
using Step = void (*)();
constexpr std::array<Step, 1> earliest{StartEngine};
constexpr std::array<Step, 0> beforeTheFirstScene{};
constexpr std::array<Step, 0> afterTheFirstScene{};

void run(std::span<const Step> steps) {
  for (const Step step : steps) step();
}
