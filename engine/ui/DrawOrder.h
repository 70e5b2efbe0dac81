#pragma once
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace Vesko {

class ParticleSystem;

// A graphic as it stands on the screen now.
struct DrawnGraphic {
  Graphic* graphic = nullptr;
  const ParticleSystem* particles = nullptr;  // instead of a graphic: an effect below the canvas
  Canvas* root = nullptr;
  float alpha = 1;         // of all groups above
  Rect clip;               // pixels
  Vec3 shift{0};           // world: what lies on pressed felt sinks with it
  Color ink{0, 0, 0, 0};   // of the felt below
  bool touchable = false;  // its canvas has an enabled raycaster
  // Sorted by these. Canvases that stand in the world belong to the scene, so they come first among equals.
  int layer = 0, order = 0;
  bool isOnScreen = true;
  int index = 0;

  bool Catches(Vec2 screenPoint) const;
  bool MayBeSeen() const;  // no, when it lies well outside its clip: most rows of a long list
};

namespace DrawOrder {

// All active graphics of all canvases, the lowest first. The list is kept and filled anew by the next call.
const std::vector<DrawnGraphic>& Collect();

}  // namespace DrawOrder

}  // namespace Vesko
