/*
 * Draws the live particles of an effect into the interface's batch, and turns off the effect's own
 * drawing when enabled.
 */
#include "engine/ui/ParticleGraphic.h"

#include "engine/GameObject.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Particles.h"

namespace Vesko {

VES_BEHAVIOURS(UIParticleGraphic)

void UIParticleGraphic::Awake() {
  if (!particleSystemSource) particleSystemSource = Owner().Get<ParticleSystem>();
}

void UIParticleGraphic::OnEnable() {
  if (particleSystemSource) particleSystemSource->drawn = false;
}

void UIParticleGraphic::Draw(Batch2D& batch, Color) {
  if (!particleSystemSource) return;
  const auto live = particleSystemSource->Live();
  // A setting of 10 still allows 64; with 1024, the first 1024 of 1500 live particles are drawn.
  const auto capacity = static_cast<std::size_t>(std::max(initialParticleCapacity, 64));
  DrawParticles(batch, *particleSystemSource, live.first(std::min(live.size(), capacity)), particleTexture);
}

}  // namespace Vesko
