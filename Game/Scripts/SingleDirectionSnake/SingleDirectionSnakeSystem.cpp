/*
 * Keeps a snake to its own line, from the level word "straight" to the double arrow drawn on its
 * back. A bent body is refused when the level is checked, and Awake relies on that when it reads
 * the direction and clones the arrow. Render then moves the arrow with the body until the snake
 * enters a hole, when arrow and component go.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"

namespace Game {

VES_COMPONENTS(SingleDirectionSnakeComp)
SYSTEM_PHASES(SingleDirectionSnakeSystem, Awake, OnEnteringHoleEvent, Render)

namespace {

// Each step between cells has to equal the first one, so two cells pass. Cells (0,0), (1,0), (1,1)
// fail, as the second step is (0,1) and not (1,0).
void checkIsStraight(const Json& word, const WordOwner& owner) {
  const std::vector<Vec2i>& cells = owner.snake->cells;
  for (std::size_t i = 2; i < cells.size(); ++i)
    if (cells[i] - cells[i - 1] != cells[1] - cells[0]) word.Fail("a snake that bends can't move along one line");
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "straight",
             .mechanic = MechanicType::StraightTovri,
             .check = checkIsStraight,
             .add = AddComponent<SingleDirectionSnakeComp>})

void SingleDirectionSnakeSystem::Awake() {
  CarryToSnakes<SingleDirectionSnakeComp>(world());
  Q().For([](SingleDirectionSnakeComp& way, const SnakeComp& snake, SnakeModelComp& model) {
    model.snakeModelActiveness.tailInActivators.Set(LockConstants::SingleDirectionSnakeKey, true);
    // Two cells are enough to tell the direction, because checkIsStraight let no bend through.
    way.xDirection = snake.pointsGrid[0].x != snake.pointsGrid[1].x;
    way.yDirection = snake.pointsGrid[0].y != snake.pointsGrid[1].y;
    const TemplateArguments color{{"color", std::string(NameOf(snake.type))}};
    way.arrowModelStart = Clone(LevelBuilder::Template("SingleDirectionArrowHead", color));
    way.arrowModelMid = Clone(LevelBuilder::Template("SingleDirectionArrowShaft", color));
    way.arrowModelEnd = Clone(LevelBuilder::Template("SingleDirectionArrowHead", color));
  });
}

void SingleDirectionSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([](Entity snake, const SingleDirectionSnakeComp& way) {
    // Destroyed before the component goes, since it holds the references to them.
    for (const Ref<GameObject>& part : {way.arrowModelStart, way.arrowModelMid, way.arrowModelEnd}) part->Destroy();
    snake.RemoveComponent<SingleDirectionSnakeComp>();
  });
}

// Along the back, from behind the head to the tail.
void SingleDirectionSnakeSystem::Render() {
  Q().For([](const SingleDirectionSnakeComp& way, const SnakeModelComp& model) {
    const BodyPlace start = BodyAt(model, 0.6f);
    const std::vector<Vec3>& line = model.renderPointsWorld;
    const Vec3 onBack = kUp * start.radius, from = start.position + onBack, to = line.back() + onBack;
    const Quat towardsHead = LookRotation(-start.direction);
    const float last = CellsTo(static_cast<int>(line.size()) - 1);
    ShowWorn(*way.arrowModelStart, model, start.cells);
    ShowWorn(*way.arrowModelEnd, model, last);
    // One piece spans the whole back, so a single covered cell hides it, while the two heads are
    // judged by their own place.
    way.arrowModelMid->SetActive(model.snakeModelActiveness.coveredCells.empty());
    way.arrowModelStart->transform.SetPose(from, towardsHead);
    way.arrowModelMid->transform.SetPose(from - kUp * 0.01f, towardsHead);
    // Stretched from one head to the other: a distance of 2 gives a scale of 2.025.
    way.arrowModelMid->transform.SetLocalScale({1, 1, glm::distance(from, to) + 0.025f});
    way.arrowModelEnd->transform.SetPose(to, LookRotation(start.direction));
  });
}

}  // namespace Game
