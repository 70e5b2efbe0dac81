/*
 * Ties the parts of the engine together. StartEngine does no work of a frame itself: it hangs
 * calls into the phases, the focus changes and the entering of scenes, and they run when those
 * come. StopEngine ends the objects first and then closes what they were drawn with.
 */
#include "engine/Engine.h"

#include "engine/Animator.h"
#include "engine/FrameLoop.h"
#include "engine/ImmediateGui.h"
#include "engine/Input.h"
#include "engine/Lifecycle.h"
#include "engine/ParticleSystem.h"
#include "engine/Physics.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"
#include "engine/Web.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Drawing.h"
#include "engine/ui/Events.h"
#include "engine/ui/Layout.h"

namespace Vesko {

void StartEngine() {
  AtPhase(Phase::Events, Platform::PumpEvents);
  AtPhase(Phase::Events, Input::BeginFrame);
  AtPhase(Phase::Events, Web::Poll);
  // Before the physics step, so what behaviours change here counts in that step.
  AtPhase(Phase::Physics, Lifecycle::FixedUpdates);
  AtPhase(Phase::Physics, Physics::Step);
  AtPhase(Phase::Ui, UiEvents::Dispatch);
  AtPhase(Phase::Updates, Lifecycle::Updates);
  AtPhase(Phase::Routines, Lifecycle::StepRoutines);
  AtPhase(Phase::Animation, Animator::StepAll);
  AtPhase(Phase::Animation, ParticleSystem::StepAll);
  AtPhase(Phase::LateUpdates, Lifecycle::LateUpdates);
  AtPhase(Phase::Destruction, Lifecycle::DestroyRequested);
  AtPhase(Phase::Layout, UpdateAllLayouts);
  AtPhase(Phase::Drawing, SceneRenderer::Draw);
  AtPhase(Phase::Drawing, DrawCanvases);
  AtPhase(Phase::Drawing, Lifecycle::GuiCalls);
  AtFocusChange(Lifecycle::TellFocus);
  // After TellFocus, so that what behaviours store on losing the focus is flushed with the rest.
  AtFocusChange([](bool gained) {
    if (!gained) Preferences::Flush();  // the system may end a game that nobody looks at
  });
  AtPhase(Phase::End, Gui::EndFrame);
  AtPhase(Phase::End, Scenes::EnterLoaded);
  AtPhase(Phase::End, [] {
    if (FrameLoop::IsQuitting()) Lifecycle::TellQuit();
  });
  AtPhase(Phase::End, Preferences::EndFrame);  // last: what behaviours store when the game quits is written too
  // Who changes it does so for his scene.
  Scenes::AtEntering([] { RenderSettings::Current().shadowDistance = RenderSettings().shadowDistance; });
}

void StopEngine() {
  // Templates and objects go while the renderer, the GUI and the batches are still open, as an
  // OnDestroy or what an object holds may need them.
  ForgetTemplates();
  Lifecycle::DestroyAll();
  SceneRenderer::Close();
  Gui::Close();
  CloseBatches();
}

}  // namespace Vesko
