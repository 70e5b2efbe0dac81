#include "Game/Scripts/Look/ModelParts.h"

#include "engine/GameObject.h"

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(MeshCut, KeepsDirection)

void MeshCut::LateUpdate() {
  auto* shown = Owner().Get<MeshRenderer>();
  const Vec4 cut(direction, distance);
  if (shown && shown->material && shown->material->cut != cut) shown->OwnMaterial().cut = cut;
}

void KeepsDirection::Start() {
  transform().SetRotation(kNoRotation);
}

}  // namespace Game
