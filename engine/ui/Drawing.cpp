/*
 * Draws the sorted list of graphics and effects through one batch that is kept between frames.
 * Neighbours with the same root share a projection, and those with the same clip share that too,
 * so the batch is flushed or its clip replaced only where these change. Entries that are
 * transparent or out of sight are skipped before they can cause such a change.
 */
#include "engine/ui/Drawing.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Particles.h"
#include "engine/platform/Platform.h"
#include "engine/ui/DrawOrder.h"

namespace Vesko {

namespace {

constexpr float kDepth = 10000;  // pixels that a turned element may reach out of an overlay

Mat4 worldToClip(const Canvas& root) {
  if (const Camera* camera = root.EventCamera()) return camera->Projection() * camera->View();
  const Vec2 screen = Vec2(Screen::Size());
  // One unit is one pixel, with the origin at the bottom left.
  return glm::orthoLH_NO(0.f, screen.x, 0.f, screen.y, -kDepth, kDepth);
}

}  // namespace

void DrawCanvases() {
  if (!Platform::IsDrawing()) return;
  static Batch2D batch;
  const Canvas* root = nullptr;
  Rect clip;
  for (const DrawnGraphic& one : DrawOrder::Collect()) {
    if (one.alpha <= 0 || !one.MayBeSeen()) continue;
    if (one.root != root) {
      // What has been gathered still needs the old root's matrix, so it goes out before Begin sets
      // another.
      if (root) batch.Flush();
      root = one.root;
      batch.Begin(worldToClip(*root));
      clip = one.clip;
      batch.PushClip(clip.min, clip.max);
    } else if (clip.min != one.clip.min || clip.max != one.clip.max) {
      clip = one.clip;
      batch.PopClip();
      batch.PushClip(clip.min, clip.max);
    }
    batch.SetAlpha(one.alpha);
    if (one.particles) {
      DrawParticles(batch, *one.particles, root->transform().Rotation());
      continue;
    }
    Mat4 place = one.graphic->transform().LocalToWorld();
    // Added to the translation column, so the shift is in world space, whatever the element's own
    // rotation and scale.
    place[3] += Vec4(one.shift, 0);
    batch.SetTransform(place);
    one.graphic->Draw(batch, one.ink);
  }
  if (root) batch.Flush();
}

}  // namespace Vesko
