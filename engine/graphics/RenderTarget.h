#pragma once
#include "engine/Math.h"

namespace Vesko {

inline float renderScale = 1;  // the scene's pixels for each one of the screen, to a side

// Something to draw on, with depth and smooth edges, that ends as a texture or on the screen.
class RenderTarget {
 public:
  RenderTarget() = default;
  RenderTarget(const RenderTarget&) = delete;
  ~RenderTarget() { Free(); }

  void Begin(Vec2i size, int samples, Color clearedTo);  // what is drawn from now on goes here
  unsigned Finish();                                     // the texture; what is drawn from now on goes to the screen
  void Show();                                           // the same, and the picture fills the screen
  Vec2i Size() const { return size; }

 private:
  void Free();

  Vec2i size{0};
  int samples = 0, device = 0;
  unsigned smooth = 0, color = 0, depth = 0;  // what is drawn on
  unsigned plain = 0, texture = 0;            // the same with one colour a pixel
};

}  // namespace Vesko
