#include "engine/ui/ParticleGraphic.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/GameObject.h"
#include "engine/graphics/Batch2D.h"

namespace Vesko {

void DrawParticles(Batch2D& batch, const Mat4& place, Quat facing, const ParticleSystem& system,
                   std::span<const Particle> particles, std::string_view sprite) {
  for (const Particle& one : particles) {
    const Quat turned = facing * AngleAxis(-one.rotation, kForward);
    batch.SetTransform(glm::translate(place, one.position) * glm::mat4_cast(turned));
    const Vec2 half(one.size * 0.5f);
    const auto look = static_cast<std::size_t>(one.look);
    std::string_view name = sprite;
    if (name.empty() && look < system.sprites.size()) name = system.sprites[look];
    if (const Sprite* picture = name.empty() ? nullptr : FindSprite(name))
      batch.Draw(*picture, -half, half, one.color);
    else
      batch.Draw(RoundedRect{-half, half, 0, one.color, one.color});
  }
}

void UIParticleGraphic::Awake() {
  if (!particleSystemSource) particleSystemSource = Owner().Get<ParticleSystem>();
}

void UIParticleGraphic::OnEnable() {
  if (particleSystemSource) particleSystemSource->drawn = false;
}

void UIParticleGraphic::Draw(Batch2D& batch, Color) {
  if (!particleSystemSource) return;
  const auto live = particleSystemSource->Live();
  const auto capacity = static_cast<std::size_t>(std::max(initialParticleCapacity, 64));
  DrawParticles(batch, batch.Transform(), kNoRotation, *particleSystemSource,
                live.first(std::min(live.size(), capacity)), particleTexture);
}

}  // namespace Vesko
