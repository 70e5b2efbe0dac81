/*
 * Moves heads and legs by the line of points that a snake is drawn along.
 * SetHeadDefaultTargetPositions chooses where each head looks; Update then turns it part of the
 * way there, picks idle states and steps the legs by the distance the head has moved since the
 * last call. Awake does the same once with a full turn, so that a level opens with heads already
 * in place. What is halted is decided by the locks in SnakeModelActiveness.
 */
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/Snake/SnakeSystem.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "core/PathMath.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(SnakeAnimationSystem, Awake, SetHeadDefaultTargetPositions, Update)

namespace {

constexpr float kFarthestTurn = 89;  // degrees from where the body points
constexpr float kTurnSharpness = 15;

// The first one comes twice as often as the others.
constexpr std::array kHeadIdleStates{StateHash("Base Layer.SnakeIdle1"), StateHash("Base Layer.SnakeIdle1"),
                                     StateHash("Base Layer.SnakeIdle2"), StateHash("Base Layer.SnakeIdle3")};

Vec3 pointAt(const std::vector<Vec3>& points, float distance) {
  PathWalker walker = PathMath::GetStartWalker(points);
  PathMath::Walk(points, walker, distance);
  return walker.currentPosition;
}

Vec3 turnedTowards(Vec3 direction, Vec3 wanted, float degrees) {
  // Parallel directions have no cross product. If they also agree, the angle is 0 and the axis
  // makes no difference.
  Vec3 axis = Normalized(glm::cross(direction, wanted));
  if (axis == Vec3(0)) axis = kUp;  // straight behind: either way is as good
  return AngleAxis(std::min(AngleBetween(direction, wanted), degrees), axis) * direction;
}

bool isIdle(const Animator& head) {
  return std::ranges::find(kHeadIdleStates, head.CurrentState().hash) != kHeadIdleStates.end();
}

void idle(const SnakeModelComp& model) {
  Animator& head = *model.headAnimator;
  head.speed = model.snakeModelActiveness.headAnimatorLockers.IsOpen() ? 1.0f : 0.0f;
  if (head.speed == 0) return;
  // A new idle state is picked when the last one is nearly over. Faces outside kHeadIdleStates,
  // such as closed eyes, stay until something else changes them.
  if (head.NormalizedTime() <= 0.99f || !isIdle(head)) return;
  head.Play(kHeadIdleStates[static_cast<std::size_t>(Random::Range(0, static_cast<int>(kHeadIdleStates.size())))], 0,
            0);
  head.Advance(0.01f);
}

// Who waits closes its eyes, unless it has another face. Whatever held it, it opens them when it is free.
void openOrCloseEyes(const SnakeModelActiveness& shown, bool isFree, Animator& head) {
  constexpr int kClosed = StateHash("Base Layer.TovriClosedEyes");
  if (isFree && (head.IsState(kClosed) || head.IsNextState(kClosed)))
    head.Play(kHeadIdleStates.front());
  else if (!isFree && !shown.eyeLockers.IsOpen() && shown.headAnimatorLockers.IsOpen() && isIdle(head))
    head.Play(kClosed);
}

void turnHead(const SnakeModelComp& model, float part) {
  Transform& head = model.snakeHeadModel->transform;
  // Points from half a unit behind the front of the line to a quarter behind it, which is the way
  // the front of the body heads.
  const Vec3 body = pointAt(model.renderPointsWorld, 0.25f) - pointAt(model.renderPointsWorld, 0.5f);
  Vec3 wanted = model.headLookTarget - head.Position();
  // Without its height the target can't make the head nod, however far below the head it lies.
  wanted.y = 0;
  Vec3 forward = turnedTowards(body, wanted, kFarthestTurn);
  // Looking almost straight up leaves the roll of a look rotation undefined, so the head follows
  // its body instead.
  if (Normalized(forward).y > 0.99f) forward = body;
  head.SetRotation(Slerp(head.Rotation(), LookRotation(forward), part));
}

// Both legs of a pair walk half a step apart.
void step(Animator& leading, Animator& other, float seconds) {
  // Leg animators rest at speed 0 so that time alone never moves them; the speed is lent for this
  // one advance.
  leading.speed = 1;
  leading.Advance(seconds);
  leading.speed = 0;
  other.SetNormalizedTime(leading.NormalizedTime() + 0.5f);
}

void stepLegs(SnakeModelComp& model) {
  const Transform& head = model.snakeHeadModel->transform;
  const Vec3 moved = head.LocalPosition() - model.oldHeadPos;
  // No movement means no direction to normalize, and the legs keep their pose.
  if (moved == Vec3(0)) return;
  // Noted even while the legs are withheld, or they would make up for the whole distance in one
  // step once released.
  model.oldHeadPos = head.LocalPosition();
  const bool forwards = glm::dot(head.Forward(), Normalized(moved)) > 0;
  // At a legAnimationSpeed of 1, a head pushed back by 0.1 gives -0.1 seconds, and the steps run
  // backwards.
  const float seconds = (forwards ? 1.0f : -1.0f) * glm::length(moved) * model.legAnimationSpeed;
  const auto& legs = model.snakeLegAnimators;
  if (model.snakeModelActiveness.frontLegAnimatorsInActivators.IsOpen()) step(*legs[0], *legs[1], seconds);
  // The back pair is led by its left leg and the front pair by its right one, so that legs on a
  // diagonal go together.
  if (model.snakeModelActiveness.backLegAnimatorsInActivators.IsOpen()) step(*legs[3], *legs[2], seconds);
}

}  // namespace

void SnakeAnimationSystem::Awake() {
  // The order matters: legs are placed by the length of the line, Render uses those places, and
  // turning and stepping read the head position that Render sets.
  Get<SnakeSystem>().BeforeSnakeRender();
  Q().For([](SnakeModelComp& model) { model.PlaceLegs(PathMath::GetLength(model.renderPointsWorld)); });
  Get<SnakeModelSystem>().Render();
  SetHeadDefaultTargetPositions();
  Q().For([](SnakeModelComp& model) {
    if (!model.HasLine()) return;
    turnHead(model, 1);
    // Also takes the starting place into oldHeadPos, so that the first Update doesn't count the
    // way from the origin as a step.
    stepLegs(model);
    if (model.snakeModelActiveness.headAnimatorLockers.IsOpen())  // who stands still keeps its eyes open
      model.headAnimator->SetNormalizedTime(Random::Value());     // or all would blink together
  });
}

void SnakeAnimationSystem::SetHeadDefaultTargetPositions() {
  Q().For([](SnakeModelComp& model) {
    if (model.renderPointsWorld.empty()) return;
    // The two points are 0.01 apart, so the target lies 0.02 ahead of the line's front. The head
    // itself sits further back, at headDistanceFromStart, and so has it in front.
    const Vec3 ahead = pointAt(model.renderPointsWorld, 0.01f) - pointAt(model.renderPointsWorld, 0.02f);
    model.headLookTarget = (model.renderPointsWorld.front() + 2.0f * ahead) * Vec3(1, 0, 1);
  });
  // Who holds another's tail looks along that one's body, also round a bend.
  Q().For([](const ConnectedSnakeComp& connected, SnakeModelComp& model) {
    for (const SnakeConnectionData& connection : connected.snakeConnectionDataList) {
      if (connection.connectedThisSnakePart != SnakePartType::Start) continue;
      const auto& held = connection.connectedOtherSnake.GetComponent<SnakeComp>().interpolatedPointsWorld;
      // The fifth point from the end is a little way up from the tail; with six points that is
      // index 1.
      if (held.size() >= 6) model.headLookTarget = held[held.size() - 5] * Vec3(1, 0, 1);
    }
  });
}

void SnakeAnimationSystem::Update() {
  const float part = FloatMath::LerpT(Time::Delta(), kTurnSharpness);
  Q().For([](const SnakeInteractionComp& interaction, const SnakeModelComp& model) {
    openOrCloseEyes(model.snakeModelActiveness, interaction.inputLockers.IsOpen(), *model.headAnimator);
  });
  Q().For([&](SnakeModelComp& model) {
    if (!model.HasLine()) return;
    idle(model);
    turnHead(model, part);
    stepLegs(model);
  });
}

}  // namespace Game
