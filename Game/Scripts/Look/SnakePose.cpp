/*
 * Poses a still snake from a list of corners. The corners are smoothed into one line from head to
 * tail; head, tail and legs are placed by their distance along it, and the body's line renderer
 * gets the same points. Changing the fields alone moves nothing: Lay has to run again.
 */
#include "Game/Scripts/Look/SnakePose.h"

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "core/PathMath.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;

VES_BEHAVIOURS(SnakePose)

namespace {

struct Spot {
  Vec3 position, forward;  // towards the head
};

Spot spotAt(Path line, float distance) {
  PathWalker walker = PathMath::GetStartWalker(line);
  PathMath::Walk(line, walker, distance);
  // The walk goes from head to tail, so its direction is turned round to face the head.
  return {walker.currentPosition, -PathMath::GetDirection(line, walker)};
}

void placePart(GameObject& snake, const char* part, const Spot& spot) {
  GameObject* const object = snake.FindChild(part);
  if (!object) return;
  object->transform.SetLocalPosition(spot.position);
  object->transform.SetLocalRotation(LookRotation(spot.forward));
}

}  // namespace

void SnakePose::Lay() {
  if (path.size() < 2) return;
  const std::vector<Vec3> line = MeshShapes::Smooth(path, bend, 0.1f);
  const float length = PathMath::GetLength(line);
  Spot start = spotAt(line, 0);
  if (headForward != Vec3(0)) start.forward = headForward;
  placePart(Owner(), "Head", start);
  const Spot end = spotAt(line, length);
  placePart(Owner(), "Tail", {end.position - end.forward * 0.1f, end.forward});
  for (const auto& [part, distance, side] : {std::tuple("LegFrontRight", 0.52f, 1.0f),
                                             {"LegFrontLeft", 0.52f, -1.0f},
                                             {"LegBackRight", length - 0.62f, 1.0f},
                                             {"LegBackLeft", length - 0.62f, -1.0f}}) {
    Spot spot = spotAt(line, distance);
    const Vec3 right = Normalized(glm::cross(kUp, spot.forward));
    spot.position = spot.position + right * (side * 0.345f) + spot.forward * 0.03f;
    spot.position.y = 0;
    placePart(Owner(), part, spot);
    if (GameObject* leg = Owner().FindChild(part); leg && !standing) leg->SetActive(false);
  }
  if (GameObject* shade = Owner().FindChild("Body/Shade"); shade && !standing) shade->SetActive(false);
  if (auto* body = Owner().GetInChildren<TovriLineRenderer3D>(Inactive::Include)) {
    // The renderer takes the line tail first, so it is copied in reverse.
    body->tovriPathData.positions.assign(line.rbegin(), line.rend());
    body->renderDirty = true;
    body->UpdateMesh();
  }
}

}  // namespace Game
