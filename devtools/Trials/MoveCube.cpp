#include "core/Timer.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "engine/Haptics.h"
#include "engine/Time.h"

// Something to push about, which tells the hand how a finger's way, the phone's pulses and a jump feel.
namespace Game {

using namespace Vesko;

struct CubeComp {
  float speed = 5;  // for each inch of the finger's way
};
VES_FIELDS(CubeComp, speed)
VES_COMPONENTS(CubeComp)

class TempSystem : public Ecs::SystemBase {
 public:
  void MoveCube();

 private:
  Timer pulseTimer{0.1f};  // while it is held
};
SYSTEM_PHASES(TempSystem, MoveCube)

void TempSystem::MoveCube() {
  const Finger finger = FingerInput::Default();
  const Vec2 way = finger.onUI ? Vec2(0) : finger.DeltaInch();
  const bool jumps = finger.upThisFrame && !finger.onUI;
  if (finger.DownThisFrameNoUI()) Haptics::Play(Pulse::Heavy);
  if (finger.DownNoUI() && pulseTimer.UpdateLooped(Time::Delta())) Haptics::Play(Pulse::Light);
  Q().For([&](Entity cube, const CubeComp& comp, const TransformComp& at) {
    if (finger.DownThisFrameNoUI()) ForceCompleteTween(cube);
    at.transform->SetPosition(at.transform->Position() + Vec3(way.x, 0, way.y) * comp.speed);
    if (jumps) Tween(cube).Jump(1, 2.0f * kUp);
  });
}

}  // namespace Game
