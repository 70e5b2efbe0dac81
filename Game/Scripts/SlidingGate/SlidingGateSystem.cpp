/*
 * Builds gates from the level's words, lays their tapes over the board and draws them in as snakes
 * get home. Awake turns the case, takes the cells and hangs the pieces on one moving parent.
 * Update compares the level's count of completed snakes with the one each gate last saw; drawIn
 * then frees cells and sets a target, and slide moves the picture there over the next frames. So
 * gateLength is ahead of what is seen until the slide ends.
 */
#include "Game/Scripts/SlidingGate/SlidingGate.h"

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(SlidingGateComp, SlidingGateCloseComp)
SYSTEM_PHASES(SlidingGateSystem, Awake, Update)

namespace {

// A tape of 3 cells has weight 30; the longest that a level may ask for, 10 cells, has 100.
constexpr float kWeightOfCell = 10;  // of the edge's blend shape

void checkTape(const Json& side, const WordOwner& owner) {
  const Json* length = owner.thing->words.Find("length");
  if (!length) side.Fail("a gate needs a \"length\"");
  // Starts at 1, because cell 0 is the gate's own. A gate at 0,2 that points right with length 3
  // needs 1,2 to 3,2 free.
  for (int i = 1; i <= length->AsInt(); ++i)
    BoardObject::CheckIsFree(owner, owner.thing->cells.front() + BoardObject::StepTo(side.AsText()) * i, side,
                             "the tape of this gate");
}

// Only direction and length are set here. Awake works out the rest from them, so they have to be
// in place before it runs.
GameObject& makeGate(const BoardThing& thing, const Json& side, LevelBuilder& builder) {
  GameObject& gate = builder.Place("SlidingGate", thing.cells.front());
  auto& comp = *gate.Get<GameObjectEntity>()->Find<SlidingGateComp>();
  comp.gateDirection = BoardObject::StepTo(side.AsText());
  comp.gateLength = thing.words.At("length").AsInt();
  return gate;
}

}  // namespace

LEVEL_WORDS({.place = kBoard,
             .word = "gate",
             .value = Value::Side,
             .mechanic = MechanicType::SlidingGate,
             .isSolid = true,
             .check = checkTape,
             .make = makeGate},
            {.place = kBoard, .word = "length", .value = Value::Number(1, 10), .with = "gate"})

void SlidingGateSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, SlidingGateComp& gate, const TransformComp& place) {
    Transform& box = *place.transform;
    gate.selfGridPos = grid.WorldPosToGridPos(box.Position());
    grid.SetCell(entity, gate.selfGridPos);
    const Vec2 way(gate.gateDirection);
    box.SetRotation(AngleAxis(glm::degrees(std::atan2(-way.y, way.x)), kUp));
    GameObject& tape = GameObject::Create("MoveParent", &box);
    gate.gatePieceMoveParent = tape;
    // The tape's local x is the length that is seen, and slide reads it back as such. With length
    // 3 the pieces lie at -2, -1 and 0 in the tape, so at 1, 2 and 3 from the case.
    tape.transform.SetLocalPosition(kRight * static_cast<float>(gate.gateLength));
    for (int i = 0; i < gate.gateLength; ++i) {
      gate.occupiedGridList.push_back(gate.selfGridPos + gate.gateDirection * (i + 1));
      grid.SetCell(entity, gate.occupiedGridList.back());
      GameObject& piece = Clone(i % 2 ? *gate.gatePiecePrefab2 : *gate.gatePiecePrefab, {.parent = &tape.transform});
      piece.transform.SetLocalPosition(kRight * static_cast<float>(i + 1 - gate.gateLength));
      piece.transform.SetLocalRotation(kNoRotation);
      gate.gatePieceList.push_back(piece);
    }
    gate.outlineSkinnedMeshRenderer->weight = static_cast<float>(gate.gateLength) * kWeightOfCell;
  });
}

void SlidingGateSystem::Update() {
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity entity, SlidingGateComp& gate) {
    // The exchange makes each completed snake count once for this gate. Two in the same frame give
    // 2, and the tape then draws in by two cells, but never by more than it has left.
    const int news = completed - std::exchange(gate.lastCompletedSnakeCount, completed);
    if (news > 0 && gate.gateLength > 0) drawIn(entity, gate, std::min(news, gate.gateLength));
  });
  Q().For([&](Entity entity, const SlidingGateComp& gate, const SlidingGateCloseComp& close) {
    slide(entity, gate, close.targetLength);
  });
}

// The cells are free at once, the farthest first; what is seen follows.
void SlidingGateSystem::drawIn(Entity entity, SlidingGateComp& gate, int cells) {
  const GridComp& grid = GameGrid(world());
  // The list and gateLength shrink together, so the last entry is the tape's far end. The case
  // keeps its own cell until the length is 0.
  for (; cells > 0; --cells, --gate.gateLength) {
    Release(grid, entity, gate.occupiedGridList.back());
    gate.occupiedGridList.pop_back();
  }
  if (gate.gateLength == 0) Release(grid, entity, gate.selfGridPos);
  entity.AddComponent(SlidingGateCloseComp{static_cast<float>(gate.gateLength)});
  InstantiateSound(world(), *gate.slideSoundPrefab);
}

void SlidingGateSystem::slide(Entity entity, const SlidingGateComp& gate, float targetLength) {
  constexpr float kCellsPerSecond = 7.5f, kNear = 0.001f;
  Transform& tape = gate.gatePieceMoveParent->transform;
  const float step = kCellsPerSecond * Time::Delta(), left = tape.LocalPosition().x - targetLength;
  // The last step lands on the target itself, which lets the comparison below be exact. At 60
  // frames a second a step is 0.125, so one cell takes about 8 frames.
  const float length = std::abs(left) <= std::max(step, kNear) ? targetLength : targetLength + left - step;
  gate.outlineSkinnedMeshRenderer->weight = length * kWeightOfCell;
  tape.SetLocalPosition(kRight * length);
  // Pieces that have come through the case are no longer seen.
  const std::size_t count = gate.gatePieceList.size();
  // Piece i lies at length - (count - 1 - i) from the case, and is hidden once that is below zero.
  // Of 3 pieces at length 1.5 the first lies at -0.5 and is gone.
  for (std::size_t i = 0; i < count; ++i) gate.gatePieceList[i]->SetActive(static_cast<float>(count - 1 - i) <= length);
  if (length != targetLength) return;

  entity.RemoveComponent<SlidingGateCloseComp>();
  if (gate.gateLength > 0) return;
  // Case and tape vanish at once, while the entity stays for another 0.35 seconds before it is
  // destroyed.
  gate.outlineSkinnedMeshRenderer->Owner().SetActive(false);
  tape.gameObject.SetActive(false);
  Tween(entity).Wait(0.25f).ScaleTo(0.1f, Vec3(0), Easing::SmoothStop3).Callback([entity] { entity.Destroy(); });
}

}  // namespace Game
