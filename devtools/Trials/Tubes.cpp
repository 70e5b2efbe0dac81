/*
 * Gives the line renderer beside it a fresh curve in every Update and has its mesh rebuilt at
 * once.
 */
#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "core/PathMath.h"
#include "engine/GameObject.h"
#include "engine/Time.h"

namespace Game {

using namespace Vesko;

// Bends a tube to and fro, to see how its mesh follows.
class JiggleMono : public BehaviourOf<JiggleMono> {
 public:
  // At least 2, as t is divided by one less: 10 points give steps of 1/9 from 0 to 1.
  int jigglePointCount = 10;

  void Update() override {
    constexpr Vec3 kEnd{0, 0, 15};
    // Added to one inner control point and taken from the other, so the tube bends into an S while
    // both ends stay put.
    const Vec3 sway = kUp * (5 * std::sin(Time::SinceStart()));
    auto& tube = *Owner().Get<TovriLineRenderer3D>();
    tube.tovriPathData.positions.clear();
    for (int i = 0; i < jigglePointCount; ++i) {
      const float t = static_cast<float>(i) / static_cast<float>(jigglePointCount - 1);
      tube.tovriPathData.positions.push_back(
          BezierMath::GetPoint4(Vec3(0), kEnd * 0.25f + sway, kEnd * 0.75f - sway, kEnd, t));
    }
    tube.renderDirty = true;
    tube.UpdateMesh();
  }
};
VES_FIELDS(JiggleMono, jigglePointCount)
VES_BEHAVIOURS(JiggleMono)

}  // namespace Game
