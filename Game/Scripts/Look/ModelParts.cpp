/*
 * Behaviours that adjust the look of meshes: a cut through one, a fixed rotation, and a plain
 * colour for each of many.
 */
#include "Game/Scripts/Look/ModelParts.h"

#include "engine/GameObject.h"

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(MeshCut, KeepsDirection, OutlineColors)

void MeshCut::LateUpdate() {
  auto* shown = Owner().Get<MeshRenderer>();
  const Vec4 cut(direction, distance);
  if (shown && shown->material && shown->material->cut != cut) shown->OwnMaterial().cut = cut;
}

void KeepsDirection::Start() {
  transform().SetRotation(kNoRotation);
}

void OutlineColors::LateUpdate() {
  RenderSettings::Current().light = {.sun = Vec3(0), .sky = Vec3(1), .ground = Vec3(1), .shadowStrength = 0};
  int count = 0;
  for (MeshRenderer* const part : Owner().AllInChildren<MeshRenderer>()) {
    if (!part->material || part->material->transparent) continue;
    ++count;
    // Reads the count as digits in base 3, one a channel: mesh 5 has 2, 1, 0 and gets 0.9, 0.5,
    // 0.1. The first 27 meshes all differ.
    const auto level = [&](int place) { return 0.1f + 0.4f * static_cast<float>(count / place % 3); };
    part->OwnMaterial() = {.color = {level(1), level(3), level(9), 1}, .specular = 0, .rim = 0, .castsShadow = false};
  }
}

}  // namespace Game
