/*
 * Opens gaps in a snake's body through which others may pass, and draws bridges over them.
 * SetupHollowSnake frees the gap cells on the grid and clones the second tube and the arches.
 * Update blocks the snake's input while a gap is occupied. BeforeSnakeRender divides the segments
 * between the two tubes; AfterRender places the arches, swings the bridges on their springs and
 * rebuilds their mesh. Both gap lists hold the same cells in rising order.
 */
#include <algorithm>

#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(HollowSnakeComp)
SYSTEM_PHASES(HollowSnakeSystem, Awake, Update, SnakeCantTakeInputFeedbackUpdate, BeforeSnakeRender, AfterRender)
LEVEL_WORDS({.place = kSnake,
             .word = "hollow",
             .value = Value::BodyCells,
             .mechanic = MechanicType::HollowTovri,
             .check =
                 [](const Json& cells, const WordOwner& owner) {
                   for (const Json& cell : cells.Items())
                     if (cell.AsInt() + 1 == static_cast<int>(owner.snake->cells.size()))
                       cell.Fail("a bridge needs the tail behind it");
                 },
             .add =
                 [](GameObject& head, const Json& cells, LevelBuilder&) {
                   HollowSnakeComp& hollow = head.Get<GameObjectEntity>()->Add<HollowSnakeComp>();
                   for (const Json& cell : cells.Items()) hollow.spaceIndexList.push_back(cell.AsInt());
                 }})

namespace {

constexpr auto kKey = LockConstants::HollowSnakeKey;
constexpr float kReach = 0.6f;  // of a gap to each side of its cell's middle
constexpr float kPush = 2.5f;   // to the bridge, in units a second

struct Span {
  int from, to;  // points of the drawn body
};
Span spanOf(const HollowSnakeGapPoint& gap) {
  const int middle = SnakeUtils::EdgeCount(static_cast<float>(gap.gridIdx)), reach = SnakeUtils::EdgeCount(kReach);
  return {middle - reach, middle + reach};
}

Vec3 cellOf(const GridComp& grid, const SnakeComp& snake, int index) {
  return grid.GridPosToWorldPos(snake.pointsGrid[static_cast<std::size_t>(index)]);
}

// How somebody has just moved there.
Vec3 movementAt(Entity who, Vec3 place) {
  // Snakes and ropes have the same fields for this. The end nearer to the gap is taken as the one
  // that moves through it.
  const auto ofNearerEnd = [&](const auto& body) {
    const std::vector<Vec3>& line = body.interpolatedPointsWorld;
    return glm::distance(place, line.front()) < glm::distance(place, line.back()) ? body.headMovement
                                                                                  : body.tailMovement;
  };
  if (who.HasComponent<SnakeComp>()) return ofNearerEnd(who.GetComponent<SnakeComp>());
  if (who.HasComponent<RopeComp>()) return ofNearerEnd(who.GetComponent<RopeComp>());
  if (!who.HasComponent<VacuumCleanerComp>()) return Vec3(0);
  const VacuumCleanerComp& hose = who.GetComponent<VacuumCleanerComp>();
  return hose.newTipPos - hose.oldTipPos;
}

// Who comes or goes takes the bridge along for a moment, who passes below pushes it aside.
void pushBridge(Entity owner, HollowSnakeGapPoint& gap, const SnakeComp& snake, const GridComp& grid) {
  const Vec3 place = cellOf(grid, snake, gap.gridIdx);
  const Entity inside = grid.GetCell(grid.WorldPosToGridPos(place));
  // The snake's own body in the cell is no guest and gives no push.
  if (inside == owner) return;
  const bool wasTaken = gap.insideEntity.IsAlive(), isTaken = inside.IsAlive();
  if (!wasTaken && !isTaken) return;
  // Who has just come is asked for the movement; otherwise it is the remembered guest, who is
  // alive in that case, since an empty gap without a former guest has returned above.
  const Vec3 movement = movementAt(isTaken && !wasTaken ? inside : gap.insideEntity, place);
  Vec3 push = movement;
  if (wasTaken && isTaken) {
    // This is the direction across the body, taken from the cell before the gap, so a gap can't be
    // the head's cell. If the body runs along +x the side is -z; for a guest moving towards +z the
    // sign turns it, and the bridge gives way to +z.
    const Vec3 side = glm::cross(kUp, Normalized(place - cellOf(grid, snake, gap.gridIdx - 1)));
    push = side * (glm::dot(side, movement) < 0 ? -1.0f : 1.0f) * glm::length(movement);
  } else {
    // The guest is remembered on coming and forgotten on leaving, so that each of the two pushes
    // the bridge along just once.
    gap.insideEntity = inside;
  }
  // Only the direction of the movement counts here. The speed added is kPush, however fast the
  // guest is.
  gap.hollowOffsetSpring.velocity += Normalized(push) * kPush;
}

void placeArches(HollowSnakeComp& hollow, const SnakeModelComp& model) {
  const std::vector<Vec3>& line = model.renderPointsWorld;
  const int last = static_cast<int>(line.size()) - 1;
  // The index is clamped because the neighbours of a span's end, or a span near the end of the
  // body, can lie outside the drawn points.
  const auto at = [&](int index) { return line[static_cast<std::size_t>(std::clamp(index, 0, last))]; };
  for (std::size_t i = 0; i < hollow.gapPointList.size(); ++i) {
    const HollowSnakeGapPoint& gap = hollow.gapPointList[i];
    const Span span = spanOf(gap);
    for (const auto& [arch, end] : {std::pair(gap.modelTransforms[0], span.from), {gap.modelTransforms[1], span.to}}) {
      // Both arches look towards the head, along the line between the neighbouring points, and
      // hand in their own up direction again.
      arch->transform.SetPose(at(end), LookRotation(at(end - 1) - at(end + 1), arch->transform.Up()));
      ShowWorn(*arch, model, static_cast<float>(gap.gridIdx));
    }
    // For gaps at 1 and 2, the second arch of the first and the first arch of the second would
    // stand in the middle of the opening. The comparison with the entry before works only in
    // rising order.
    if (i == 0 || hollow.gapPointList[i - 1].gridIdx != gap.gridIdx - 1) continue;
    gap.modelTransforms[0]->SetActive(false);  // one long gap
    hollow.gapPointList[i - 1].modelTransforms[1]->SetActive(false);
  }
}

}  // namespace

void HollowSnakeSystem::Awake() {
  CarryToSnakes<HollowSnakeComp>(world());
  Q().Include<SnakeComp>().For(
      [](Entity snake, const HollowSnakeComp& hollow) { SetupHollowSnake(snake, hollow.spaceIndexList); });
  // This is a pass of its own after the setup, because the tube and the arches are cloned in the
  // colour of the snake's type and have to exist before a look can be put on them.
  Q().Include<HollowSnakeComp, SnakeComp>().For([](Entity snake) { SnakeLook::Of(snake).PutOn(snake); });  // a disguise
}

// The gaps come by value: Awake passes the list out of the very component that the end of this
// method puts in anew.
void HollowSnakeSystem::SetupHollowSnake(Entity entity, std::vector<int> gaps) {
  const GridComp& grid = GameGrid(entity.world());
  const SnakeComp& snake = entity.GetComponent<SnakeComp>();
  SnakeModelComp& model = entity.GetComponent<SnakeModelComp>();
  const Placement onSnake{.parent = &GetTransform(entity)};
  const TemplateArguments color{{"color", std::string(NameOf(snake.type))}};
  std::ranges::sort(gaps);
  HollowSnakeComp hollow{
      gaps, *Clone(LevelBuilder::Template("HollowBodyRenderer", color), onSnake).Get<TovriLineRenderer3D>()};
  for (const int gap : gaps) {
    // The cell stays in the snake's pointsGrid but is free on the grid, and that is what lets
    // others in.
    Release(grid, entity, snake.pointsGrid[static_cast<std::size_t>(gap)]);
    const GameObject& arch = LevelBuilder::Template("HollowArch", color);
    hollow.gapPointList.push_back({.gridIdx = gap, .modelTransforms = {Clone(arch, onSnake), Clone(arch, onSnake)}});
  }
  model.snakeModelActiveness.SetAllLegInActivators(kKey, true);
  entity.AddComponent(std::move(hollow));
}

void HollowSnakeSystem::Update() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](const HollowSnakeComp& hollow, const SnakeComp& snake, SnakeModelComp& model,
              SnakeInteractionComp& interaction) {
    // This is worked out anew in every frame, so the snake is free again as soon as the last guest
    // has left. It relies on the gap cells not being held by the snake itself, or it would block
    // its own input.
    const bool isBlocked = std::ranges::any_of(
        hollow.spaceIndexList, [&](int gap) { return !grid.IsEmpty(snake.pointsGrid[static_cast<std::size_t>(gap)]); });
    interaction.inputLockers.Set(kKey, isBlocked);
    model.snakeModelActiveness.eyeLockers.Set(kKey, isBlocked);
  });
}

// Beside the head, the bridge says no: it is what hinders the snake.
void HollowSnakeSystem::SnakeCantTakeInputFeedbackUpdate() {
  Q().Include<SnakeCantTakeInputEventComp>().For([](HollowSnakeComp& hollow) {
    for (HollowSnakeGapPoint& gap : hollow.gapPointList)
      gap.hollowOffsetSpring.velocity += gap.modelTransforms[0]->transform.Right() * (2 * kPush);
  });
}

// Two tubes share the body: one has the gaps, the other one the bridges.
void HollowSnakeSystem::BeforeSnakeRender() {
  Q().For([](const HollowSnakeComp& hollow, const SnakeModelComp& model) {
    std::vector<int>& gaps = model.snakeBodyLineRenderer3D->tovriPathData.ignoreSegmentsIndices;
    std::vector<int>& solid = hollow.hollowBodyLineRenderer3D->tovriPathData.ignoreSegmentsIndices;
    // A body of 21 points has 20 segments. With 6 left out of one tube and 14 out of the other,
    // the sum fits and the lists are kept. Covered segments stand in both lists, so the sum is too
    // large and they are built again in each frame until the cover is gone.
    if (gaps.size() + solid.size() + 1 == model.renderPointsWorld.size()) return;
    model.snakeBodyLineRenderer3D->renderDirty = hollow.hollowBodyLineRenderer3D->renderDirty = true;
    gaps.clear();
    solid.clear();
    for (int segment = 1; segment < static_cast<int>(model.renderPointsWorld.size()); ++segment) {
      bool isOpen = false, isCovered = false;  // then neither is drawn: the bridge would lie on the crate
      for (const HollowSnakeGapPoint& gap : hollow.gapPointList) {
        // Segment n joins the points n - 1 and n, so a span from 4 to 16 holds the segments 5 to
        // 16.
        if (segment <= spanOf(gap).from || segment > spanOf(gap).to) continue;
        isOpen = true;
        isCovered |= model.snakeModelActiveness.IsCovered(gap.gridIdx);
      }
      if (isOpen) gaps.push_back(segment);
      if (!isOpen || isCovered) solid.push_back(segment);
    }
  });
}

void HollowSnakeSystem::AfterRender() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, HollowSnakeComp& hollow, const SnakeModelComp& model, const SnakeComp& snake) {
    placeArches(hollow, model);
    TovriLineRenderer3D& bridge = *hollow.hollowBodyLineRenderer3D;
    for (HollowSnakeGapPoint& gap : hollow.gapPointList) {
      // The push comes before the spring's update, so that the bridge already moves in the same
      // frame.
      pushBridge(entity, gap, snake, grid);
      const Vec3 before = gap.hollowOffsetSpring.position;
      gap.hollowOffsetSpring.Update(Vec3(0), Vec3(0), 12, 0.4f, Time::Delta());
      // A bridge at rest doesn't ask for a new mesh; movements of up to 0.001 in a frame are left
      // out.
      if (glm::distance(before, gap.hollowOffsetSpring.position) > 0.001f) bridge.renderDirty = true;
    }
    const TovriLineRenderer3D& body = *model.snakeBodyLineRenderer3D;
    // The positions are taken fresh from the body in each frame, so the offsets added below don't
    // pile up.
    bridge.tovriPathData.positions = body.tovriPathData.positions;
    for (Vec3& point : bridge.tovriPathData.positions) {
      const Vec3 place = body.transform().TransformPoint(point);
      for (const HollowSnakeGapPoint& gap : hollow.gapPointList) {
        // Height is left out, so the distance to the gap is measured on the ground.
        const Vec3 away = (place - cellOf(grid, snake, gap.gridIdx)) * Vec3(1, 0, 1);
        // The offset fades with the distance from the middle of the gap: in full at 0, three
        // quarters at 0.25 and nothing from 1 on. Near two gaps, both offsets add up.
        point += gap.hollowOffsetSpring.position * (1 - std::min(glm::length(away), 1.0f));
      }
    }
    bridge.UpdateMesh();
  });
}

}  // namespace Game
