#pragma once
#include <memory>

#include "Game/Scripts/LineRenderer3D/TubeMesh.h"
#include "engine/Physics.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

enum class PipeType { Smooth, Flat };  // Flat: with faces
enum class CapType { Smooth, Flat };   // faceted pipes always end flat
enum class ColliderType { None, CapsuleCollider, MeshCollider };
VES_ENUM(PipeType, Smooth, Flat)
VES_ENUM(CapType, Smooth, Flat)
VES_ENUM(ColliderType, None, CapsuleCollider, MeshCollider)

struct PipeMeshSettings {
  float radius = 0.25f;
  int nVertexPerLoop = 10;
  int nCornerLoops = 1;  // more of them round off the corners
  float lengthToUV = 0.01f;
  float angleOffset = 0;  // degrees, of faceted pipes
};
VES_FIELDS(PipeMeshSettings, radius, nVertexPerLoop, nCornerLoops, lengthToUV, angleOffset)

struct PathData : TubePath {};
VES_FIELDS(PathData, positions)

// A rope, a ribbon or a hose: a tube of one width along the path, in the space of its object.
class LineRenderer3D : public Vesko::BehaviourOf<LineRenderer3D> {
 public:
  Vesko::Ref<Vesko::MeshRenderer> meshRenderer;  // shows the tube
  PathData pathData;
  PipeMeshSettings pipeMeshSettings;
  PipeType pipeType = PipeType::Flat;
  CapType capType = CapType::Flat;
  ColliderType colliderType = ColliderType::None;
  bool generateOnAwake = true;

  void UpdateMesh();  // builds it anew at every call, its colliders too

  void Awake() override;

 private:
  void updateCapsules();

  std::shared_ptr<Vesko::Mesh> mesh;
  TubeBuilder builder;
  Vesko::Ref<Vesko::GameObject> colliderContainer;
  std::vector<Vesko::Ref<Vesko::CapsuleCollider>> colliders;  // one for each segment; spare ones are switched off
};
VES_FIELDS(LineRenderer3D, meshRenderer, pathData, pipeMeshSettings, pipeType, capType, colliderType, generateOnAwake)

}  // namespace Game
