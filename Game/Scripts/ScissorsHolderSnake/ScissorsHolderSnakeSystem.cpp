/*
 * Lets a snake carry scissors that fly off and cut the ribbon when the snake enters its hole.
 * Awake makes the scissors and Render keeps them on the snake. OnEnteringHoleEvent sends them off
 * and takes the holder component away, and from then on Update alone moves them: first along an
 * arc to the ribbon, then through a short cut that frees the ribbon's cells. The scissors are an
 * entity of their own, so their flight does not depend on the snake.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Ribbon/Ribbon.h"
#include "Game/Scripts/ScissorsHolderSnake/ScissorsHolderSnake.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "app/constants/AnimC.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(ScissorsHolderSnakeComp, ScissorsComp, ScissorsMoveToRibbonComp)
SYSTEM_PHASES(ScissorsSystem, Awake, OnEnteringHoleEvent, Update, Render)

namespace {

constexpr float kFlightHeight = 1, kFlightSpeed = 10, kCutSeconds = 0.1f;

// Looks through the things that stand on the board; a ribbon that is only named in the legend does
// not count.
void checkRibbonIsThere(const Json& scissors, const WordOwner& owner) {
  for (const BoardThing& thing : owner.level.things)
    if (thing.words.Find("ribbon")) return;
  scissors.Fail("there is no ribbon for these scissors");
}

// They stop a little before the ribbon, on the side from which they come, and look across it.
void aimAt(const RibbonComp& ribbon, ScissorsMoveToRibbonComp& flight) {
  const Vec3 middle = ribbon.points[ribbon.points.size() / 2];
  // A ribbon whose ends differ by at most 0.5 in z counts as lying along x, and any other as lying
  // along z.
  const bool runsAlongX = std::abs(ribbon.points.front().z - ribbon.points.back().z) <= 0.5f;
  Vec3 across = runsAlongX ? kForward : kRight;
  // After this, across points from the scissors' side over the ribbon. For a ribbon at z 2,
  // scissors from z 1 stop at 1.8 and those from z 3 at 2.2.
  const bool comesFromBehind = glm::dot(middle - flight.initialPos, across) <= 0;
  if (comesFromBehind) across = -across;
  flight.targetPos = middle + kUp * 0.1f - across * 0.2f;
  flight.targetRot = LookRotation(across) * AngleAxis(comesFromBehind ? 60 : -30, kForward);
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "scissors",
             .mechanic = MechanicType::ScissorRope,
             .check = checkRibbonIsThere,
             .add = AddKind<ScissorsHolderSnakeComp>})

void ScissorsSystem::Awake() {
  CarryToSnakes<ScissorsHolderSnakeComp>(world());
  Q().Include<SnakeComp>().For([this](ScissorsHolderSnakeComp& holder) {
    holder.scissorsEntity = Instantiate(world(), *holder.scissorsEntityPrefab);
  });
}

void ScissorsSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([this](Entity snake, const ScissorsHolderSnakeComp& holder) {
    // The flight is started before the component is removed, as holder refers to it. Without the
    // removal, Render would go on setting the scissors back on the snake.
    flyToRibbon(holder.scissorsEntity);
    snake.RemoveComponent<ScissorsHolderSnakeComp>();
  });
}

void ScissorsSystem::flyToRibbon(Entity scissors) {
  const ScissorsComp& parts = scissors.GetComponent<ScissorsComp>();
  Transform& place = GetTransform(scissors);
  // The root moves to where the model is seen, and only then are the model's own offsets cleared;
  // the other way round the scissors would jump.
  place.SetPosition(parts.scissorsModelGo->transform.Position());
  parts.scissorsModelGo->transform.SetLocalPosition(Vec3(0));
  parts.scissorsModelParentGo->transform.SetLocalPosition(Vec3(0));
  parts.ropeModelGo->SetActive(false);
  parts.scissorsAnimator->Play(AnimC::StateHash::Base_Layer_ScissorsCutAnim);

  ScissorsMoveToRibbonComp flight{.initialPos = place.Position(), .initialRot = place.Rotation()};
  // With several ribbons the last one found is the target. With none, flight.ribbon stays unset,
  // and Update lets the scissors shrink away.
  Q().For([&](Entity ribbon, const RibbonComp& line) {
    flight.ribbon = ribbon;
    aimAt(line, flight);
  });
  // The time follows from the way, so the average speed is the same for near and far ribbons: an
  // arc of length 5 takes half a second.
  flight.timer = Timer(ArcLength(flight.initialPos, flight.targetPos, kFlightHeight) / kFlightSpeed);
  scissors.AddComponent(std::move(flight));
}

void ScissorsSystem::Update() {
  Q().For(
      [this](Entity scissors, const ScissorsComp& parts, ScissorsMoveToRibbonComp& flight, const TransformComp& place) {
        // Asked in both states, since other scissors can cut the ribbon during the flight as well
        // as during the cut. Without the flight component the shrinking scissors are not handled
        // here again.
        if (!flight.ribbon.IsAlive()) {
          scissors.RemoveComponent<ScissorsMoveToRibbonComp>();
          return ShrinkAway(scissors, 0.2f);
        }
        // One timer serves both states: it measures the flight first and is then replaced by the
        // one for the cut.
        const bool isOver = flight.timer.Update(Time::Delta());
        if (flight.state == ScissorsMoveToRibbonComp::State::Cut) {
          if (!isOver) return;
          Instantiate(world(), *parts.ropeParticleEntityPrefab, {.position = flight.targetPos});
          cut(flight.ribbon);
          return scissors.Destroy();
        }
        // The square makes the flight start slowly and speed up. Halfway through the time, part is
        // 0.25 and the turn is half done; the turn is complete when part is 0.5.
        const float part = flight.timer.NormalizedTime() * flight.timer.NormalizedTime();
        place.transform->SetPose(OnArc(flight.initialPos, flight.targetPos, kFlightHeight, part),
                                 Slerp(flight.initialRot, flight.targetRot, 2 * part));
        if (!flight.timer.Done()) return;
        flight.state = ScissorsMoveToRibbonComp::State::Cut;
        flight.timer = Timer(kCutSeconds);
        InstantiateSound(world(), *parts.scissorsInteractionSoundEntityPrefab);
      });
}

void ScissorsSystem::cut(Entity ribbon) {
  const GridComp& grid = GameGrid(world());
  // The cells have to be freed while the ribbon still has the component that lists them.
  for (const Vec2i cell : ribbon.GetComponent<RibbonComp>().gridPoints) Release(grid, ribbon, cell);
  ribbon.Destroy();
  // Takes the holders of any ribbon, not just of this one. Each swells a little, shrinks to
  // nothing and is then destroyed; end is captured by value because the callback runs later.
  Q().Include<RibbonHolderComp>().For([](Entity end) {
    Tween(end).ScaleTo(0.1f, Vec3(1.1f)).ScaleTo(0.1f, Vec3(0)).Callback([end] { end.Destroy(); });
  });
}

void ScissorsSystem::Render() {
  Q().For([](const ScissorsHolderSnakeComp& holder, const SnakeModelComp& model) {
    Ride(GetTransform(holder.scissorsEntity), model, {.fromHead = 0.5f, .lift = -1.5f, .facesTail = -1});
  });
}

}  // namespace Game
