/*
 * Builds a tube along a path and, if wanted, colliders that follow it. UpdateMesh turns the
 * settings into a TubeForm, has the builder fill the mesh and derives the colliders from the same
 * path or mesh, so it has to run again after a change to either path or settings.
 */
#include "Game/Scripts/LineRenderer3D/LineRenderer3D.h"

#include "engine/GameObject.h"

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(LineRenderer3D)

void LineRenderer3D::Awake() {
  if (generateOnAwake) UpdateMesh();
}

void LineRenderer3D::UpdateMesh() {
  // Fewer than two points make no segment, and the former mesh and colliders stay as they were.
  if (pathData.positions.size() < 2) return;
  if (!mesh) mesh = std::make_shared<Mesh>();
  if (meshRenderer) meshRenderer->mesh = mesh;
  pathData.Measure(TubePath::Frames::Carried);
  TubeForm form;
  form.verticesPerLoop = pipeMeshSettings.nVertexPerLoop;
  form.cornerLoops = pipeMeshSettings.nCornerLoops;
  form.angleOffset = pipeMeshSettings.angleOffset;
  form.faceted = pipeType == PipeType::Flat;
  // A flat pipe gets flat ends whatever capType says.
  form.ends = form.faceted || capType == CapType::Flat ? TubeForm::Ends::Flat : TubeForm::Ends::Round;
  form.lengthToUV = pipeMeshSettings.lengthToUV;
  form.wrapsTexture = true;
  builder.Build(*mesh, pathData, form, [this](float) { return pipeMeshSettings.radius; });

  if (colliderContainer) colliderContainer->SetActive(colliderType == ColliderType::CapsuleCollider);
  if (colliderType == ColliderType::CapsuleCollider) updateCapsules();
  if (colliderType == ColliderType::MeshCollider) {
    MeshCollider* collider = Owner().Get<MeshCollider>();
    if (!collider) collider = &Owner().Add<MeshCollider>();
    std::vector<Vec3> points;
    for (const MeshVertex& vertex : mesh->vertices) points.push_back(vertex.position);
    collider->SetTriangles(points, mesh->indices);
  }
}

void LineRenderer3D::updateCapsules() {
  if (!colliderContainer) colliderContainer = GameObject::Create("Colliders", &transform());
  // One capsule for each segment: three points make two.
  const std::size_t count = pathData.lengths.size();
  while (colliders.size() < count)
    colliders.push_back(GameObject::Create("Collider", &colliderContainer->transform).Add<CapsuleCollider>());
  for (std::size_t i = 0; i < colliders.size(); ++i) {
    CapsuleCollider& one = *colliders[i];
    // Capsules left over from a longer path are switched off and kept for later.
    one.Owner().SetActive(i < count);
    if (i >= count) continue;
    one.radius = pipeMeshSettings.radius;
    // A segment of 2 with radius 0.5 gets a height of 2.5, so the capsule reaches 0.25 past each
    // end and overlaps its neighbour at the joint.
    one.height = pathData.lengths[i] + pipeMeshSettings.radius;
    // The z axis, which LookRotation turns along the segment.
    one.axis = 2;
    one.transform().SetLocalPosition((pathData.positions[i] + pathData.positions[i + 1]) * 0.5f);
    one.transform().SetLocalRotation(LookRotation(pathData.forwards[i]));
  }
}

}  // namespace Game
