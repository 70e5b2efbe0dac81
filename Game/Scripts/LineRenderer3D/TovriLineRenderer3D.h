#pragma once
#include <memory>
#include <vector>

#include "Game/Scripts/LineRenderer3D/TubeMesh.h"
#include "engine/Curve.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

// Bulges that travel through a body.
struct WidthCurve {
  std::vector<float> swellCenterPoints;  // distances from the path's end, where a snake has its head
  float swellAmount = 1;                 // added to the radius at a centre
  float swellRadiusInUnits = 1;          // how far one reaches to each side

  float EvaluateByDistance(float distance) const;
};
VES_FIELDS(WidthCurve, swellCenterPoints, swellAmount, swellRadiusInUnits)

struct TovriPipeMeshSettings {
  float radius = 0.25f;
  Vesko::Curve lineRadiusCurve;  // factor of the radius, from the path's start (0) to its end (1)
  // The length for which that curve is drawn: on a longer body both ends keep their form and the middle stretches. 0:
  // it stretches as a whole.
  float curveLength = 0;
  WidthCurve widthCurve;
  int nVertexPerLoop = 10;
  float lengthToUV = 0.01f;

  float length = 0;  // of the path, as it was last built

  float GetRadius(float t) const;  // without bulges
};
VES_FIELDS(TovriPipeMeshSettings, radius, lineRadiusCurve, curveLength, widthCurve, nVertexPerLoop, lengthToUV)

struct TovriPathData : TubePath {  // a snake's runs from its tail to its head
  bool ignoreCaps = false;
  std::vector<int> ignoreSegmentsIndices;  // gaps, counted in the other direction, as a snake's cells are
};
VES_FIELDS(TovriPathData, positions, ignoreCaps)

// The body of a snake: a tube along the path, in the space of its object. Whoever changes the path calls `UpdateMesh`,
// which does nothing unless one of its ends has moved, the radius changed, or `renderDirty` asks for it.
class TovriLineRenderer3D : public Vesko::BehaviourOf<TovriLineRenderer3D> {
 public:
  Vesko::Ref<Vesko::MeshRenderer> meshRenderer;  // shows the tube
  TovriPathData tovriPathData;
  TovriPipeMeshSettings tovriPipeMeshSettings;
  bool generateOnAwake = true, forceUpdateEveryFrame = false;
  bool renderDirty = true;

  void UpdateMesh();
  bool NeedRenderUpdate() const;
  int BuildNumber() const { return buildNumber; }  // for those who follow its form

  void Awake() override;

 private:
  std::shared_ptr<Vesko::Mesh> mesh;
  TubeBuilder builder;
  std::vector<int> gaps;
  Vesko::Vec3 headPosOld{0}, tailPosOld{0};
  float oldRadius = 0;
  std::size_t oldPointCount = 0;
  int buildNumber = 0;
};
VES_FIELDS(TovriLineRenderer3D, meshRenderer, tovriPathData, tovriPipeMeshSettings, generateOnAwake,
           forceUpdateEveryFrame)

// For tubes whose path nobody else watches.
class AutoUpdateMono : public Vesko::BehaviourOf<AutoUpdateMono> {
 public:
  Vesko::Ref<TovriLineRenderer3D> lineRenderer;
  void Update() override;
};
VES_FIELDS(AutoUpdateMono, lineRenderer)

}  // namespace Game
