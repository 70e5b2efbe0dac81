/*
 * Helpers that the kinds of snakes share: where a thing sits on a body and whether it shows there,
 * when a snake has slid off another, arcs, and small effects of scale and colour. Places are given
 * in two measures, as length along the rounded line from the head and as cells counted by points.
 * These differ at corners, which the rounding makes shorter, so FromHeadToCell and CellsTo
 * translate.
 */
#include "Game/Scripts/SnakeKind/SnakeKind.h"

#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "core/tween/EntityTween.h"

namespace Game {

std::vector<Ref<GameObject>> SnakePrefabs(const Json& colours) {
  std::vector<Ref<GameObject>> prefabs;
  for (const Json& colour : colours.Items())
    prefabs.emplace_back(LevelBuilder::Template("Snake", {{"color", colour.AsText()}}));
  return prefabs;
}

BodyPlace BodyAt(const SnakeModelComp& model, float fromHead) {
  const std::vector<Vec3>& line = model.renderPointsWorld;
  PathWalker walker = PathMath::GetStartWalker(line);
  PathMath::Walk(line, walker, fromHead);
  const Vec3 position = walker.currentPosition;
  // Taken before the walker goes on, since it belongs to the position. The further 0.1 is only for
  // the direction, and at the tail's end there may be none left.
  const float cells = CellsTo(walker.currentIdx);
  PathMath::Walk(line, walker, 0.1f);
  // The tube counts from the tail, hence the 1 minus: on a body of length 4, a place 1 from the
  // head is at 0.75.
  const float radius = model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.GetRadius(1 - fromHead / model.bodyLength);
  return {position, Normalized(walker.currentPosition - position), radius, cells};
}

// With 10 spaces to a length of 1, point 25 is 2.5 cells from the head. Rounding keeps the number
// of points, so this also holds for the rendered line.
float CellsTo(int point) {
  return static_cast<float>(point) / static_cast<float>(SnakeUtils::EdgeCount(1));
}

// Finds the drawn point of the cell, then the nearest place on the rounded line, and adds up the
// line as far as that. The cell must be one of the body's.
float FromHeadToCell(const SnakeComp& snake, const SnakeModelComp& model, int cell) {
  const auto point = static_cast<std::size_t>(SnakeUtils::EdgeCount(static_cast<float>(cell)));
  const Path line = model.renderPointsWorld;
  const PathWalker at = PathMath::GetClosestPointOnPath(line, snake.interpolatedPointsWorld[point]);
  return PathMath::GetLength(line.first(static_cast<std::size_t>(at.currentIdx) + 1)) + at.currentDistanceToIdx;
}

namespace {

bool isCovered(const SnakeModelComp& model, float cells, float reach) {
  const SnakeModelActiveness& shown = model.snakeModelActiveness;
  // Whole numbers are the middles of cells, so near a border both neighbors count: 1.4 with reach
  // 0.2 looks at cells 1 and 2, while 1.0 looks at cell 1 alone.
  return shown.IsCovered(RoundToInt(std::max(cells - reach, 0.0f))) || shown.IsCovered(RoundToInt(cells + reach));
}

}  // namespace

void ShowWorn(GameObject& thing, const SnakeModelComp& model, float cells) {
  thing.SetActive(!isCovered(model, cells, 0.2f));
}

// It rises in the next cell only: halfway up it would stick out.
float HeightOnBack(const SnakeModelComp& model, int point, float height) {
  return isCovered(model, CellsTo(point), 0.5f) ? 0 : height;
}

void Ride(Transform& thing, const SnakeModelComp& model, const Riding& riding) {
  constexpr float kFreeEnd = 0.5f;  // nothing lies along there
  const bool isOnEnd = riding.fromHead > model.bodyLength - kFreeEnd;
  // Never nearer to the head than backFrom, where the back begins for things that ride on it.
  const BodyPlace place = BodyAt(model, std::max(riding.fromHead, model.backFrom));
  thing.SetPosition(place.position + kUp * (place.radius * riding.lift + (isOnEnd ? 0 : model.backHeight)));
  // Its own up instead of the world's: it leans into the hole with the body, and doesn't turn round there.
  if (riding.facesTail != 0 && place.direction != Vec3(0))
    thing.SetRotation(LookRotation(place.direction * riding.facesTail, thing.Up()));
  ShowWorn(riding.hidden ? *riding.hidden : thing.gameObject, model, place.cells);
}

Vec3 TrailingEnd(Entity goingHome) {
  const std::vector<Vec3>& line = goingHome.GetComponent<SnakeComp>().pointsWorld;
  // The points run head first, so when the tail goes in first, the head comes last.
  return goingHome.GetComponent<SnakeMoveToHoleComp>().enterWithTail ? line.front() : line.back();
}

bool HasSlidOff(Entity goingHome, Path body) {
  constexpr int kNearEnd = 5;  // points
  if (!goingHome.HasComponent<SnakeMoveToHoleComp>()) return true;
  const int at = PathMath::GetClosestPointOnPath(body, TrailingEnd(goingHome)).currentIdx;
  const int last = static_cast<int>(body.size()) - 1;
  // Going in tail first, the trailing end leaves over the path's last point, otherwise over its
  // first. On 41 points that is from 36 on, or from 5 down.
  return goingHome.GetComponent<SnakeMoveToHoleComp>().enterWithTail ? at > last - kNearEnd : at <= kNearEnd;
}

Vec3 OnArc(Vec3 from, Vec3 to, float height, float part) {
  return BezierMath::GetPoint3(from, (from + to) * 0.5f + kUp * height, to, part);
}

// Measures the two straight lines over the arc's middle point, which is at least as long as the
// arc. From 0 to 6 with height 4 it gives 5 + 5 = 10.
float ArcLength(Vec3 from, Vec3 to, float height) {
  const Vec3 middle = (from + to) * 0.5f + kUp * height;
  return glm::distance(from, middle) + glm::distance(middle, to);
}

void ShrinkAway(Entity thing, float seconds, EasingFunction easing) {
  Tween(thing).ScaleTo(seconds, Vec3(0), easing).Callback([thing] { thing.Destroy(); });
}

void Bounce(Entity thing) {
  // A bounce that still runs is finished first, so that two don't pull at the scale together. It
  // ends at scale 1, whatever the scale was before.
  ForceCompleteTween(thing);
  TweenRunner tween = Tween(thing);
  for (const float scale : {1.2f, 0.9f, 1.1f, 1.0f}) tween.ScaleTo(0.1f, Vec3(scale));
}

void PopOut(GameObject& thing) {
  thing.SetActive(true);
  // Read before the scale is set to 0, as the tween ends at this size. The thing must have its
  // full size when this is called.
  const Vec3 size = thing.transform.LocalScale();
  TweenRunner tween(thing.transform, Space::Local);
  tween.SetScale(Vec3(0));
  for (const float part : {1.1f, 0.9f, 1.0f}) tween.ScaleTo(0.1f, size * part);
  tween.Run();
}

void RedFlash::Start(const std::vector<GameObject*>& things, float seconds) {
  timer.Restart(seconds);
  // While it flashes, only the time starts anew. Saving the materials again would keep red as the
  // parts' own.
  if (!own.empty()) return;
  const std::shared_ptr<Material> red = FindMaterial("Warning");
  for (const GameObject* thing : things)
    for (MeshRenderer* part : thing->AllInChildren<MeshRenderer>())
      own.emplace_back(*part, std::exchange(part->material, red));
}

bool RedFlash::Update(float seconds) {
  if (!timer.Update(seconds)) return false;
  for (const auto& [part, material] : own)
    if (part) part->material = material;
  own.clear();
  return true;
}

}  // namespace Game
