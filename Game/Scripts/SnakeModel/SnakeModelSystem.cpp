/*
 * Lays the parts of a snake along its line of points and switches them on or off by the locks in
 * SnakeModelActiveness. Render places the head, body, legs and tail in turn; the tail comes after
 * the body because it reads the length that UpdateSnakeBody stores. A line of fewer than five
 * points leaves the parts where they were, but their visibility is still brought up to date.
 */
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "core/PathMath.h"

namespace Game {

VES_COMPONENTS(SnakeModelComp, SnakeScalePingPongTweenComp)
SYSTEM_PHASES(SnakeModelSystem, Render)

namespace {

constexpr std::size_t kFewestPointsForTail = 11;

void withholdLegs(KeyLocks& legs, KeyLocks& steps, std::string_view key, bool lock) {
  legs.Set(key, lock);
  // The suffix keeps this apart from steps withheld alone under the same key: showing the legs
  // again for "Crate" releases "CrateModel" and leaves a "Crate" set by
  // SetAnimatorAllLegsInActivators.
  steps.Set(std::string(key) + "Model", lock);
}

void placeLeg(Transform& leg, const SnakeModelComp& model, float part, bool isRight) {
  const std::vector<Vec3>& points = model.renderPointsWorld;
  const int last = static_cast<int>(points.size()) - 1;
  // Kept off both ends, since the direction needs a neighbour on either side. With 20 points a
  // part of 0.25 gives 4.75, so index 4, and a part of 1 gives 18 instead of 19.
  const int at = std::clamp(static_cast<int>(static_cast<float>(last) * part), 1, last - 1);
  const auto point = [&](int index) { return points[static_cast<std::size_t>(index)]; };
  // Halfway between the directions of the two segments that meet here, so that a leg doesn't snap
  // round at a bend.
  const Quat towardsHead =
      Slerp(LookRotation(point(at - 1) - point(at)), LookRotation(point(at) - point(at + 1)), 0.5f);
  const float side = isRight ? model.legOffset : -model.legOffset;
  leg.SetPose(point(at) + towardsHead * (kRight * side + kUp * 0.1f), towardsHead);
  // Right legs are mirrored by a negative x scale. The sign is tested first, because this runs at
  // each Render and would otherwise flip them back; the size is left as it is.
  if (isRight) leg.SetLocalScale(leg.LocalScale() * Vec3(leg.LocalScale().x > 0 ? -1 : 1, 1, 1));
}

// An animator that is switched off begins anew, but a head keeps its face.
void showHead(const SnakeModelComp& model, bool shown) {
  // Goes on at a change alone, or a hidden head would start its face anew in each frame.
  if (model.snakeHeadModel->ActiveSelf() == shown) return;
  Animator& head = *model.headAnimator;
  // Read before the switch, which loses it. A next state with hash 0 means that no transition is
  // running; during one, the face that is coming counts.
  const AnimatorStateInfo now = head.CurrentState(), next = head.NextState(), face = next.hash == 0 ? now : next;
  model.snakeHeadModel->SetActive(shown);
  if (!shown) head.Play(face.hash, 0, face.normalizedTime);
}

}  // namespace

void SnakeModelActiveness::SetFrontLegInActivators(std::string_view key, bool lock) {
  withholdLegs(frontLegInActivators, frontLegAnimatorsInActivators, key, lock);
}
void SnakeModelActiveness::SetBackLegInActivators(std::string_view key, bool lock) {
  withholdLegs(backLegInActivators, backLegAnimatorsInActivators, key, lock);
}
void SnakeModelActiveness::SetAllLegInActivators(std::string_view key, bool lock) {
  SetFrontLegInActivators(key, lock);
  SetBackLegInActivators(key, lock);
}
void SnakeModelActiveness::SetAnimatorAllLegsInActivators(std::string_view key, bool lock) {
  frontLegAnimatorsInActivators.Set(key, lock);
  backLegAnimatorsInActivators.Set(key, lock);
}

void SnakeModelComp::Bind(SnakeModelComp& model, GameObjectEntity&) {
  for (const Ref<Animator>& leg : model.snakeLegAnimators) leg->speed = 0;  // they step by hand
}

void SnakeModelComp::PlaceLegs(float length) {
  constexpr float kFrontLegsFromHead = 0.52f, kBackLegsFromTail = 0.62f;
  // Lines below one unit are treated as one unit long, which also keeps the divisions from blowing
  // up.
  length = std::max(length, 1.0f);
  const float front = kFrontLegsFromHead / length;
  // A length of 2 gives 0.26 and 0.69. A length of 1 gives 0.52 and 0.38, which would put the back
  // legs before the front ones, so they move to 0.77.
  snakeLegPositionsT = {front, std::max(1 - kBackLegsFromTail / length, front + 0.25f)};
}

void SnakeModelSystem::Render() {
  Q().For([](SnakeModelComp& model) {
    if (model.HasLine()) {
      UpdateHeadModel(model);
      UpdateSnakeBody(model);
      UpdateLegModel(model);
      UpdateTailModel(model);
    }
    // Read after the parts are placed, since UpdateTailModel sets a tail lock of its own.
    const SnakeModelActiveness& shown = model.snakeModelActiveness;
    showHead(model, shown.headInActivators.IsOpen());
    model.snakeTailModel->SetActive(shown.tailInActivators.IsOpen());
    for (std::size_t leg = 0; leg < model.snakeLegModels.size(); ++leg)
      model.snakeLegModels[leg]->SetActive((leg < 2 ? shown.frontLegInActivators : shown.backLegInActivators).IsOpen());
  });
}

void SnakeModelSystem::UpdateHeadModel(SnakeModelComp& model) {
  PathWalker walker = PathMath::GetStartWalker(model.renderPointsWorld);
  PathMath::Walk(model.renderPointsWorld, walker, model.headDistanceFromStart);
  model.snakeHeadModel->transform.SetPosition(walker.currentPosition);
}

void SnakeModelSystem::UpdateSnakeBody(SnakeModelComp& model) {
  const std::vector<Vec3>& points = model.renderPointsWorld;
  TovriLineRenderer3D& tube = *model.snakeBodyLineRenderer3D;
  std::vector<Vec3>& body = tube.tovriPathData.positions;
  PathWalker walker = PathMath::GetStartWalker(points);
  PathMath::Walk(points, walker, model.bodyOffsetFromStart);

  // The line is in world space, but the tube wants its positions in its own.
  const Mat4 toTube = glm::inverse(tube.transform().LocalToWorld());
  body.clear();
  const auto add = [&](Vec3 point) {
    const Vec3 local(toTube * Vec4(point, 1));
    // The first point has nothing to be compared with; a step of 1 lets it through, so body is
    // never empty below.
    const Vec3 step = body.empty() ? Vec3(1) : local - body.back();
    // The limit is on the squared length, so points closer than about 0.03 to the last one kept
    // are dropped.
    if (glm::dot(step, step) >= 0.001f) body.push_back(local);  // rings need a direction from one to the next
  };
  add(walker.currentPosition);
  // The walker stands between currentIdx and the next point; those it has passed are cut off with
  // the offset.
  for (std::size_t i = static_cast<std::size_t>(walker.currentIdx) + 1; i < points.size(); ++i) add(points[i]);
  // A line that is too short gets points hanging below its end: from a single one, at 0.1 and then
  // 0.2 further down.
  const Vec3 end = body.back();
  while (body.size() < 3) body.push_back(end - kUp * (0.1f * static_cast<float>(body.size())));

  // Measured over the whole line, without the cut at the start.
  model.bodyLength = PathMath::GetLength(points);
  // The tube is built from the tail to the head.
  std::reverse(body.begin(), body.end());
  tube.UpdateMesh();
}

void SnakeModelSystem::UpdateTailModel(SnakeModelComp& model) {
  const std::vector<Vec3>& points = model.renderPointsWorld;
  // Under a key of its own, so that a tail hidden for another reason stays hidden when the line
  // grows long enough.
  model.snakeModelActiveness.tailInActivators.Set("snake_length_short", points.size() < kFewestPointsForTail);
  PathWalker walker = PathMath::GetEndWalker(points);
  PathMath::WalkBack(points, walker, model.tailDistanceFromEnd);
  const Vec3 position = walker.currentPosition;
  // Back towards the end of the line: the tail looks away from the head.
  PathMath::Walk(points, walker, 0.1f);
  const float radius = model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.GetRadius(
      model.tailDistanceFromEnd / model.bodyLength - model.bodyLength + 1);
  model.snakeTailModel->transform.SetPose(position + kUp * radius, LookRotation(walker.currentPosition - position));
}

void SnakeModelSystem::UpdateLegModel(SnakeModelComp& model) {
  // Legs 0 and 1 take the front place, 2 and 3 the back one; even numbers are right legs.
  for (std::size_t leg = 0; leg < model.snakeLegModels.size(); ++leg)
    placeLeg(model.snakeLegModels[leg]->transform, model, model.snakeLegPositionsT[leg / 2], leg % 2 == 0);
}

}  // namespace Game
