/*
 * Gives a hole two opposite sides with a colour each, and turns it into a plain hole for the
 * colour that is left once a snake has gone in. The level word checks the sides and stores the
 * first one; the second is always its negative. The two entering components are one-shot messages:
 * the first tints the effect, the second rewrites HoleComp and trades TwoSidedHoleComp for a
 * routine. Update then plays that routine, moving the line between the colours until one of them
 * fills the hole.
 */
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Look/Yarn.h"
#include "engine/Curve.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(TwoSidedHoleComp, TwoSidedHoleEnteringHoleEventComp, TwoSidedHoleEnteringFinishedComp,
               TwoSideToNormalHoleRoutineComp)
SYSTEM_PHASES(TwoSidedHoleSystem, Awake, OnEnteringHoleEvent, OnEnteringHoleFinishedEvent, Update)

namespace {

void checkSides(const Json& sides, const WordOwner& owner) {
  const auto& members = sides.Members();
  // The count is tested first, so members[1] isn't read when just one side is named. "left" with
  // "right" passes, as each step is the negative of the other; "left" with "up" fails.
  if (members.size() != 2 || BoardObject::StepTo(members[0].first) != -BoardObject::StepTo(members[1].first))
    sides.Fail("a hole with two sides names two that lie opposite");
  if (ReadColour(members[0].second) == ReadColour(members[1].second)) sides.Fail("the two sides have two colours");
  if (ReadColour(owner.thing->words.At("hole")) != ReadColour(members[0].second))
    sides.Fail("\"hole\" repeats the colour of the first side");
}

void show(const std::vector<Ref<MeshCut>>& cuts, float upTo) {
  for (const Ref<MeshCut>& cut : cuts) cut->distance = upTo;
}

}  // namespace

LEVEL_WORDS({.place = kBoard,
             .word = "sides",
             .value = Value::SideColours,
             .mechanic = MechanicType::TwinHole,
             .takesSnakes = true,
             .with = "hole",
             .notWith = {"once"},  // it is one that takes a snake from each side
             .check = checkSides,
             .add = [](GameObject& hole, const Json& sides, LevelBuilder&) {
               // The side is seen from the hole, while a snake's step is seen from the snake. With
               // "left" first the side is (-1, 0), and a snake of the first colour steps in by (1,
               // 0).
               hole.Get<GameObjectEntity>()->Find<TwoSidedHoleComp>()->firstHoleEnterSide =
                   BoardObject::StepTo(sides.Members()[0].first);
             }})

// Its models stand as if the first colour came from below.
void TwoSidedHoleSystem::Awake() {
  Q().For([](const TwoSidedHoleComp& sides, const TransformComp& hole) {
    // The default side (0, -1) gives a forward of (0, 0, 1), which is no turn at all; other sides
    // turn the models from there.
    const Vec2 away(-sides.firstHoleEnterSide);
    hole.transform->SetRotation(LookRotation({away.x, 0, away.y}));
  });
}

void TwoSidedHoleSystem::OnEnteringHoleEvent() {
  Q().For([](Entity entity, const TwoSidedHoleComp& sides, const TwoSidedHoleEnteringHoleEventComp& entering,
             HoleComp& hole) {
    hole.effectColor = YarnOf(sides.GetTypeFromEnterDirection(entering.enterDirectionGrid)).body;
    entity.RemoveComponent<TwoSidedHoleEnteringHoleEventComp>();
  });
}

// From now on it is a hole for one snake of the other colour.
void TwoSidedHoleSystem::OnEnteringHoleFinishedEvent() {
  Q().For([](Entity entity, const TwoSidedHoleComp& sides, const TwoSidedHoleEnteringFinishedComp& entered,
             HoleComp& hole) {
    // The step must be one from either side. Any other yields None, which would count here as the
    // second colour having been served.
    const bool firstIsServed = sides.GetTypeFromEnterDirection(entered.enterDirectionGrid) == sides.firstHoleType;
    hole.type = firstIsServed ? sides.secondHoleType : sides.firstHoleType;
    hole.effectColor = YarnOf(hole.type).body;
    // Cuts and pegs are copied into the routine before TwoSidedHoleComp goes, since they are
    // reached through it.
    entity.AddComponent(TwoSideToNormalHoleRoutineComp{.linePositionEndValue = firstIsServed ? -0.5f : 0.5f,
                                                       .firstCuts = sides.firstCuts,
                                                       .secondCuts = sides.secondCuts,
                                                       .pegs = sides.pegs});
    entity.RemoveComponent<TwoSidedHoleEnteringFinishedComp>();
    entity.RemoveComponent<TwoSidedHoleComp>();
  });
}

void TwoSidedHoleSystem::Update() {
  Q().For([](Entity hole, TwoSideToNormalHoleRoutineComp& routine) {
    const bool isDone = routine.animTimer.Update(Time::Delta());
    const float part = Easing::SmoothStart2Stop2(routine.animTimer.NormalizedTime());
    // Both lines start at 0, the middle. When the first colour is served its cuts run to -0.5 and
    // those of the second to 0.5, so that one spreads as the other shrinks, and they meet at one
    // line throughout.
    show(routine.firstCuts, routine.linePositionEndValue * part);
    show(routine.secondCuts, -routine.linePositionEndValue * part);
    routine.pegs->transform.SetLocalScale(Vec3(1 - part));
    // Removed last, because the lines above still read the routine, and the final frame has to be
    // drawn too.
    if (isDone) hole.RemoveComponent<TwoSideToNormalHoleRoutineComp>();
  });
}

}  // namespace Game
