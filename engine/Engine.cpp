#include "engine/Engine.h"

#include "engine/FrameLoop.h"
#include "engine/ImmediateGui.h"
#include "engine/Input.h"
#include "engine/Preferences.h"
#include "engine/Web.h"
#include "engine/platform/Platform.h"

namespace Vesko {

void StartEngine() {
  AtPhase(Phase::Events, Platform::PumpEvents);
  AtPhase(Phase::Events, Input::BeginFrame);
  AtPhase(Phase::Events, Web::Poll);
  AtPhase(Phase::End, Gui::EndFrame);
  AtPhase(Phase::End, Preferences::EndFrame);
}

}  // namespace Vesko
