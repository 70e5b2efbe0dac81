/*
 * Turns the piece cut off a snake into a string of linked bodies that falls, and then bursts. Drop
 * creates the bodies along the line and pushes them off; Update draws a tube through them in each
 * frame until the timer runs out and burstAndGo shrinks the piece away. The order of snakePoints
 * is the order along the tube, so it must be kept.
 */
#include "Game/Scripts/DirtySnake/DirtySnake.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "core/Ragdoll.h"
#include "core/tween/EntityTween.h"
#include "engine/ParticleSystem.h"
#include "engine/Physics.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace Game::SnakeCutPart {

namespace {

constexpr float kSpacing = 0.25f;

// Along the line, but for the half cell next to the cut.
std::vector<Vec3> pointsOf(Path line) {
  constexpr int kNextToCut = 2;
  std::vector<Vec3> points;
  PathWalker walker = PathMath::GetStartWalker(line);
  do points.push_back(walker.currentPosition);
  while (!PathMath::Walk(line, walker, kSpacing));
  points.resize(points.size() - kNextToCut);
  return points;
}

void burstAndGo(Entity entity, SnakeCutPartComp& part) {
  Vec3 middle(0);
  for (const Ref<GameObject>& point : part.snakePoints) {
    middle += point->transform.Position() / static_cast<float>(part.snakePoints.size());
    // Physics lets go of the points, so nothing but the shrinking moves them from here on.
    point->Get<RigidBody>()->kinematic = true;
    point->Get<Collider>()->SetEnabled(false);
  }
  Transform& points = part.pointsParent->transform;
  points.SetParent(nullptr);  // they stay where they are
  // The piece was created at the origin and would shrink towards it. Its points are taken off
  // while it moves to their middle, and then hang on it again, so they shrink towards that middle.
  GetTransform(entity).SetPosition(middle);
  points.SetParent(&GetTransform(entity));

  const Material& yarn = *part.meshRenderer->material;
  const Color color = part.isDirty ? yarn.mudColor : yarn.color;
  const Entity burst = Instantiate(entity.world(), *part.destroyParticlePrefab, {.position = middle + kUp});
  for (ParticleSystem* particles : GetGameObject(burst).AllInChildren<ParticleSystem>())
    particles->SetStartColor({color.r, color.g, color.b, 1});
  // Swells by a tenth, shrinks to nothing and is then destroyed.
  Tween(entity).ScaleTo(0.1f, Vec3(1.1f)).ScaleTo(0.1f, Vec3(0)).Callback([entity] { entity.Destroy(); });
}

}  // namespace

void Drop(Entity snake, const GameObject& prefab, Path line) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  const Entity entity = Instantiate(snake.world(), prefab, {.position = Vec3(0)});
  SnakeCutPartComp& part = entity.GetComponent<SnakeCutPartComp>();
  // The piece shares the snake's material, so it keeps her look without a copy.
  part.meshRenderer->material = model.snakeBodyMeshRenderer->material;
  part.isDirty = snake.HasComponent<DirtySnakeComp>();
  const Vec3 raised = kUp * model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.radius;
  for (const Vec3 place : pointsOf(line)) {
    GameObject& point = Clone(*part.pointPrefab, {.parent = &part.pointsParent->transform, .position = place + raised});
    // Each point is linked to the one before it; the first has none.
    if (!part.snakePoints.empty())
      HoldTogether(*point.Get<RigidBody>(), *part.snakePoints.back()->Get<RigidBody>(), {30, 3, 0});
    part.snakePoints.push_back(point);
  }
  // Upwards, and never back into the snake.
  Vec2 push = glm::abs(Random::InsideUnitCircle()) * 10.0f;
  // The push hits the point next to the cut. If the line goes from x 1 to a cut at x 3, the snake
  // is on the right, so the push goes left.
  if (line.front().x < line.back().x) push.x = -push.x;
  part.snakePoints.back()->Get<RigidBody>()->AddForce(Vec3(push, 0), ForceMode::Impulse);
}

void Update(Entity entity, SnakeCutPartComp& part) {
  bool isTimeToGo = false;
  part.destroyDelayTimer.Update(Time::Delta(), isTimeToGo);
  if (isTimeToGo) burstAndGo(entity, part);
  TovriLineRenderer3D& tube = *part.lineRenderer;
  // The tube is built anew from where physics has moved the points, turned from world positions
  // into its own space.
  tube.tovriPathData.positions.clear();
  for (const Ref<GameObject>& point : part.snakePoints)
    tube.tovriPathData.positions.push_back(tube.transform().InverseTransformPoint(point->transform.Position()));
  tube.UpdateMesh();
}

}  // namespace Game::SnakeCutPart
