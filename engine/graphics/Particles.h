#pragma once
#include <span>
#include <string_view>

#include "engine/ParticleSystem.h"

namespace Vesko {

class Batch2D;

// The live particles as flat pictures that face a camera or canvas with this rotation.
void DrawParticles(Batch2D&, const ParticleSystem&, Quat viewer);

// Some of them, where the batch is now; instead of their own sprites all can have the same one.
void DrawParticles(Batch2D&, const ParticleSystem&, std::span<const Particle>, std::string_view sprite = {},
                   Quat facing = kNoRotation);

}  // namespace Vesko
