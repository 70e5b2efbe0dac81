/*
 * Lays a flat ribbon along the ground part of a body's path, and lays it anew, into the same mesh,
 * only when the body's build number changes.
 */
#include "Game/Scripts/Look/BodyShade.h"

#include <algorithm>

#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(BodyShade)

void BodyShade::LateUpdate() {
  if (!body || !meshRenderer || seenBuild == body->BuildNumber()) return;
  seenBuild = body->BuildNumber();
  constexpr float kHeight = 0.012f;
  const float radius = body->tovriPipeMeshSettings.radius;
  const auto lies = [&](Vec3 point) { return point.y > radius * 0.7f && point.y < radius * 1.5f; };
  const std::vector<Vec3>& path = body->tovriPathData.positions;
  const auto first = std::ranges::find_if(path, lies);
  // Ends at the first point outside that height, so a later stretch that lies again gets no shade.
  const auto last = std::find_if_not(first, path.end(), lies);
  if (!mesh) mesh = std::make_shared<Mesh>();
  meshRenderer->mesh = mesh;
  MeshShapes::LayRibbon(*mesh, {first, last}, halfWidth, kHeight);
}

}  // namespace Game
