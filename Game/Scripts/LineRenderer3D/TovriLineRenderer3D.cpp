/*
 * Rebuilds a body's mesh when something it watches has changed, and works out the width at each
 * ring. UpdateMesh asks NeedRenderUpdate first, notes the state it builds from, measures the path
 * and hands it to the builder, which calls back for the radius.
 */
#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"

#include <algorithm>
#include <limits>

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(TovriLineRenderer3D, AutoUpdateMono)

float WidthCurve::EvaluateByDistance(float distance) const {
  float nearest = std::numeric_limits<float>::max();
  for (const float center : swellCenterPoints) nearest = std::min(nearest, std::abs(center - distance));
  return nearest < swellRadiusInUnits ? Easing::SmoothStart2Stop2(1 - nearest / swellRadiusInUnits) * swellAmount : 0;
}

float TovriPipeMeshSettings::GetRadius(float t) const {
  if (curveLength > 0 && length > curveLength) {
    // Each half of the curve is laid over curveLength / 2 units at its end of the body; what lies
    // between reads the curve's middle, 0.5.
    const float fromStart = t * length, fromEnd = length - fromStart, half = curveLength / 2;
    t = fromStart < half ? fromStart / curveLength : fromEnd < half ? 1 - fromEnd / curveLength : 0.5f;
  }
  return radius * ValueAt(lineRadiusCurve, t);
}

void TovriLineRenderer3D::Awake() {
  if (generateOnAwake) UpdateMesh();
}

bool TovriLineRenderer3D::NeedRenderUpdate() const {
  if (forceUpdateEveryFrame || renderDirty) return true;
  const std::vector<Vec3>& positions = tovriPathData.positions;
  if (positions.size() > 2 &&
      (glm::distance(positions.front(), headPosOld) > 0.01f || glm::distance(positions.back(), tailPosOld) > 0.01f))
    return true;
  const float radius = tovriPipeMeshSettings.radius;
  return std::abs(radius - oldRadius) > 1e-6f * std::max(std::abs(radius), std::abs(oldRadius)) ||
         positions.size() != oldPointCount;
}

void TovriLineRenderer3D::UpdateMesh() {
  if (!NeedRenderUpdate()) return;
  TovriPathData& path = tovriPathData;
  TovriPipeMeshSettings& settings = tovriPipeMeshSettings;
  // Noted before the return below, so that a path with too few points doesn't stay dirty.
  renderDirty = false;
  oldRadius = settings.radius;
  oldPointCount = path.positions.size();
  if (path.positions.size() < 2) return;
  headPosOld = path.positions.front();
  tailPosOld = path.positions.back();

  if (!mesh) mesh = std::make_shared<Mesh>();
  if (meshRenderer) meshRenderer->mesh = mesh;
  path.Measure(TubePath::Frames::Upright);
  // GetRadius reads this length during the build, so it is set after Measure and before Build.
  settings.length = path.totalLength;
  gaps.clear();
  for (const int index : path.ignoreSegmentsIndices)
    gaps.push_back(static_cast<int>(path.positions.size()) - 1 - index);
  TubeForm form;
  form.verticesPerLoop = settings.nVertexPerLoop;
  form.lengthToUV = settings.lengthToUV;
  form.ends = path.ignoreCaps ? TubeForm::Ends::Open : TubeForm::Ends::Round;
  form.gaps = gaps;
  // Bulges are counted from the end: on a length of 10 the ring at 7 asks for distance 3. The
  // lower limit of the divisor keeps coinciding points from dividing by zero.
  builder.Build(*mesh, path, form, [&](float distance) {
    return settings.GetRadius(distance / std::max(settings.length, 1e-6f)) +
           settings.widthCurve.EvaluateByDistance(settings.length - distance);
  });
  ++buildNumber;
}

void AutoUpdateMono::Update() {
  if (lineRenderer) lineRenderer->UpdateMesh();
}

}  // namespace Game
