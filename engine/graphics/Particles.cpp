/*
 * Draws particles as sprites into a Batch2D. The first function picks the space and rotation for a
 * whole system, then hands its live particles to the second, which places each one.
 */
#include "engine/graphics/Particles.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/Transform.h"
#include "engine/graphics/Batch2D.h"

namespace Vesko {

void DrawParticles(Batch2D& batch, const ParticleSystem& system, Quat viewer) {
  const Transform& own = system.transform();
  batch.SetTransform(system.inWorld ? Mat4(1) : own.LocalToWorld());
  // The batch already holds the system's own rotation; the conjugate takes it out again, so that
  // only the viewer's is left.
  DrawParticles(batch, system, system.Live(), {}, system.inWorld ? viewer : glm::conjugate(own.Rotation()) * viewer);
}

void DrawParticles(Batch2D& batch, const ParticleSystem& system, std::span<const Particle> particles,
                   std::string_view sprite, Quat facing) {
  // Taken before the loop, which puts each particle's transform into the batch; the last of them
  // stays there.
  const Mat4 place = batch.Transform();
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

}  // namespace Vesko
