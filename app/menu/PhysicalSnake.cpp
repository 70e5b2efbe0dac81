/*
 * Moves the menu's snakes as chains of balls and hands the line through those balls to the snake
 * model. PreAwake subscribes to new snakes, and build gives each one its chain. In each frame
 * BeforeSnakeRender smooths the ball positions into render points, then Update pushes, walks and
 * confines the snakes in the terrarium. Two timers per snake switch between rest and walk, and the
 * direction chosen at the end of one Update steers the next.
 */
#include "app/menu/PhysicalSnake.h"

#include <algorithm>
#include <numeric>

#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "app/menu/Terrarium.h"
#include "core/Ragdoll.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

VES_COMPONENTS(PhysicalSnakeComp, SnakeInsideTerrariumBoxComp)
SYSTEM_PHASES(PhysicalSnakeSystem, PreAwake, BeforeSnakeRender, Update)

namespace {

Vec3 flat(Vec3 direction) {
  return Normalized(direction * Vec3(1, 0, 1));
}

// Against the spin, and harder further out, as if the snake were left behind.
Vec3 pushBySpin(Vec3 head, Vec3 center, const std::vector<float>& turns) {
  const Vec3 along = Normalized(glm::cross(-kUp, flat(center - head)));
  const float reach = std::max(glm::distance(center, head), 1.0f);
  // Turns are in degrees, and their sum over a fixed step becomes radians per second. A sum of 2
  // with a step of 0.02 s gives about 1.75, and at a distance of 3 the push is about 5.2. The
  // reach is at least 1, so a head near the centre still feels the spin.
  const float speeds = glm::radians(std::accumulate(turns.begin(), turns.end(), 0.0f)) / Time::FixedDelta();
  return along * (reach * speeds);
}

// Walls that turn fast may press a ball through themselves.
void keepInside(RigidBody& ball, const Transform& box) {
  // In the box's own space. A ball at x = 2.1 is beyond the wall at 1.95 and is put back at 1.65,
  // a little inside, so that it isn't caught again at once. Its speed is cleared, or it would go
  // on through the wall.
  constexpr Vec3 kMiddle{0, 1.35f, 0}, kWalls{1.95f, 1.35f, 1.2f}, kRoom = kWalls - 0.3f;
  const Vec3 place = box.InverseTransformPoint(ball.transform().Position()) - kMiddle;
  if (glm::all(glm::lessThan(glm::abs(place), kWalls))) return;
  ball.transform().SetPosition(box.TransformPoint(kMiddle + glm::clamp(place, -kRoom, kRoom)));
  ball.SetVelocity(Vec3(0));
}

void letLegsStep(SnakeModelActiveness& model, bool step) {
  const bool front = model.frontLegAnimatorsInActivators.IsOpen(), back = model.backLegAnimatorsInActivators.IsOpen();
  // Acts only on a mismatch: to step, when either pair is held; to stop, when both are free. The
  // flag passed on is the opposite of step.
  if (step ? !front || !back : front && back)
    model.SetAnimatorAllLegsInActivators(LockConstants::TerrariumSnakeKey, !step);
}

// The walk timer stands still while the snake rests, and its end starts the next rest. Setting
// lastTimeDirectionChanged to 0 makes changeDirection pick a new direction in the same frame.
void restOrWalk(SnakeInsideTerrariumBoxComp& inside) {
  bool hasRested = false;
  if (!inside.idleTimer.Update(Time::Delta(), hasRested)) return;
  if (hasRested) {
    inside.walkTimer.Restart(Random::Range(10.0f, 15.0f));
    inside.lastTimeDirectionChanged = 0;
  }
  if (inside.walkTimer.Update(Time::Delta())) inside.idleTimer.Restart(Random::Range(5.0f, 10.0f));
}

void changeDirection(SnakeInsideTerrariumBoxComp& inside, const Transform& head) {
  if (inside.walkTimer.Done()) return;
  // Despite its name this counts down the seconds to the next turn. A walk of 12 s with 4.5 s
  // between turns has three directions, chosen at 0, 4.5 and 9 s.
  if (inside.lastTimeDirectionChanged <= 0) {
    const float angle = Random::Range(45.0f, 100.0f) * (Random::Range(0, 2) == 0 ? -1.0f : 1.0f);
    inside.walkDirection = Normalized(AngleAxis(angle, kUp) * flat(head.Forward()));
    inside.lastTimeDirectionChanged = Random::Range(4.0f, 5.0f);
  }
  inside.lastTimeDirectionChanged -= Time::Delta();
}

}  // namespace

void PhysicalSnakeSystem::PreAwake() {
  // The callback keeps this system's address, so the system must live as long as entities can be
  // created.
  C().Include<SnakeModelComp>().For(
      [this](PhysicalSnakeComp& snake, const TransformComp& at) { build(snake, *at.transform); });
}

void PhysicalSnakeSystem::build(PhysicalSnakeComp& snake, const Transform& at) {
  const float spacing = snake.pointsSegmentLength;
  // With the default sizes 3 / 0.5 gives six balls, from the head back to 2.5 behind it. Update
  // takes the front ball, so a snake in the terrarium needs a length of at least one segment.
  const int count = static_cast<int>(snake.snakeLength / spacing);
  for (int i = 0; i < count; ++i) {
    GameObject& point = Clone(*snake.pointPrefab, {.parent = &snake.pointsParent->transform});
    point.transform.SetPose(at.Position() - at.Forward() * (static_cast<float>(i) * spacing), at.Rotation());
    point.transform.SetLocalScale(Vec3(spacing));
    RigidBody& ball = *point.Get<RigidBody>();
    ball.mass = nextMass;
    // The link must be made before the new ball is added, while back() is still the one ahead of
    // it.
    if (i > 0) HoldTogether(ball, *snake.snakePartRigidbodies.back(), {1, 1, 0});
    snake.snakePartRigidbodies.push_back(ball);
  }
  nextMass += 0.01f;
}

void PhysicalSnakeSystem::BeforeSnakeRender() {
  constexpr float kBend = 0.3f, kStep = 0.1f;
  Q().For([&](const PhysicalSnakeComp& snake, SnakeModelComp& model) {
    std::vector<Vec3> points;
    for (const Ref<RigidBody>& ball : snake.snakePartRigidbodies) points.push_back(ball->transform().Position());
    std::vector<Vec3> line = MeshShapes::Smooth(points, kBend, kStep);
    const auto isNear = [](Vec3 now, Vec3 drawn) { return glm::distance(now, drawn) < 0.002f; };
    // The comparison is with the line last drawn, not with the last frame, so slow drift adds up:
    // at 0.0015 a frame the second frame redraws. A different number of points also counts as a
    // change.
    if (std::ranges::equal(line, model.renderPointsWorld, isNear)) return;  // at rest, but for a tremble
    model.renderPointsWorld = std::move(line);
    model.snakeBodyLineRenderer3D->renderDirty = true;
  });
}

void PhysicalSnakeSystem::Update() {
  const auto box = Q().Singleton<TerrariumRotateComp, TransformComp>();
  if (!box) return;
  const std::vector<float>& turns = box.Get<TerrariumRotateComp>().rotationThisFrameList;
  const Transform& boxPlace = *box.Get<TransformComp>().transform;
  const Vec3 center = boxPlace.Position();
  // Turns of +5 and -5 cancel out in the push, but count as 10 here, so the snake doesn't walk
  // while the box shakes.
  const bool isSpinning = std::accumulate(turns.begin(), turns.end(), 0.0f,
                                          [](float sum, float turn) { return sum + std::abs(turn); }) >= 0.01f;

  Q().For([&](const PhysicalSnakeComp& snake, SnakeInsideTerrariumBoxComp& inside, SnakeModelComp& model) {
    RigidBody& head = *snake.snakePartRigidbodies.front();
    head.AddForce(pushBySpin(head.transform().Position(), center, turns) * 10.0f, ForceMode::Acceleration);
    // Without turns the legs and forces are left alone, while the wall check and the timers below
    // still run.
    if (!turns.empty()) {
      const bool walks = !isSpinning && !inside.walkTimer.Done();
      letLegsStep(model.snakeModelActiveness, walks);
      if (walks)
        head.SetVelocity(inside.walkDirection * 2.0f);
      else
        for (const Ref<RigidBody>& ball : snake.snakePartRigidbodies) ball->AddForce(-kUp * 10.0f);
    }
    for (const Ref<RigidBody>& ball : snake.snakePartRigidbodies) keepInside(*ball, boxPlace);
    restOrWalk(inside);
    changeDirection(inside, model.snakeHeadModel->transform);
  });
}

}  // namespace Game
