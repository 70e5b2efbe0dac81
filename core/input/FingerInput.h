#pragma once
#include <vector>

#include "engine/Fields.h"
#include "engine/Input.h"
#include "engine/Routine.h"

namespace Vesko {

class Camera;

// One finger, or the mouse, in one frame.
struct Finger {
  Vec2 pos{0}, oldPos{0}, startPos{0};  // pixels: now, a frame ago, where it went down
  bool downThisFrame = false, upThisFrame = false, down = false;
  bool onUI = false, inputStartedOnUI = false;
  float duration = 0;    // seconds held
  int id = 0;            // -1: no finger
  float totalDelta = 0;  // pixels travelled since it went down

  bool DownThisFrameNoUI() const { return downThisFrame && !onUI; }
  bool DownNoUI() const { return down && !inputStartedOnUI; }

  static float DotsPerInch();
  Vec2 DeltaInch() const { return (pos - oldPos) / DotsPerInch(); }
  Vec2 DeltaFromStartInch() const { return (pos - startPos) / DotsPerInch(); }

  // Through the main camera unless another is named.
  Vesko::Ray Ray(const Camera* = nullptr) const;
  Vec3 HitY(float y, const Camera* camera = nullptr) const { return HitY(pos, y, camera); }
  static Vec3 HitY(Vec2 screenPos, float y, const Camera* = nullptr);  // the point at that height under the finger
  static Vec3 HitPlane(Vec2 screenPos, Vec3 point, Vec3 normal, const Camera* = nullptr);

  static Finger Default(int id) { return {.id = id}; }
};
VES_FIELDS(Finger, pos, oldPos, startPos, downThisFrame, upThisFrame, down, onUI, inputStartedOnUI, duration, id,
           totalDelta)

struct FingerStates {
  std::vector<Finger> fingerCurrentStates, fingerOldStates;  // of this frame and of the one before

  Finger GetCurrent(int id) const { return Find(fingerCurrentStates, id); }  // a finger at rest when there is none
  Finger GetOld(int id) const { return Find(fingerOldStates, id); }
  void SetCurrent(const Finger&);

 private:
  static Finger Find(const std::vector<Finger>&, int id);
};
VES_FIELDS(FingerStates, fingerCurrentStates, fingerOldStates)

// What game systems read of the player's touches. A script may put its own finger in their place: then only those see
// the real ones who ask for them.
namespace FingerInput {

enum class Source { Game, Real };  // Game: the scripted finger while there is one

void Start();  // hangs itself into the frame, once: after the user interface had the touches, before the updates

const FingerStates& States(Source = Source::Game);
int Count(Source = Source::Game);
Finger GetByIdx(int idx, Source = Source::Game);  // with the id -1 when there are fewer
Finger GetById(int id, Source = Source::Game);
inline Finger Default(Source source = Source::Game) {  // the finger that all single-touch features follow
  return GetById(0, source);
}

void SetFakeData(const FingerStates&);  // must live until it is cleared
void ClearFakeData();

FingerStates& RealStates();  // a replay puts what it recorded here

// The next frame of the fingers out of what the screen reports.
struct TouchEvent {
  bool downThisFrame = false, upThisFrame = false;  // neither: still held
  bool onUI = false;
  int fingerId = 0;
  Vec2 screenPosition{0};
};
void Advance(FingerStates&, std::vector<TouchEvent>, float deltaTime);

}  // namespace FingerInput

// By a finger, anywhere on the screen, from the next frame on. What then comes, or lay below, has to be seen before a
// hasty second tap there means it.
Routine UntilTouched();

// A scripted finger. From `Start` on the game sees it alone; one call a frame.
class FakeFinger {
 public:
  FakeFinger() = default;
  FakeFinger(const FakeFinger&) = delete;
  ~FakeFinger() { End(); }

  void Start();
  void End();
  bool IsInCharge() const;  // until it ends, or somebody clears it away
  void DownScreen(Vec2 screenPos);
  void MoveScreen(Vec2 screenPos);
  void UpScreen(Vec2 screenPos);
  void Up() { UpScreen(finger.pos); }

  Finger finger;

 private:
  FingerStates state;
};

}  // namespace Vesko
