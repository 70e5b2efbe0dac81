/*
 * Turns two halves of a snake into one when their cut ends meet. The level check wants as many
 * fronts as backs of a colour. Awake locks both halves out of the holes, hides what they lack and
 * gives each a model of the cut, which Render keeps at the cut end. Update looks from the front
 * halves for a back half beside them, and join then lengthens the front one, takes its locks away
 * and destroys the back one.
 */
#include <algorithm>

#include "Game/Scripts/DirtySnake/DirtySnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SlicedSnake/SlicedSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"
#include "engine/Haptics.h"

namespace Game {

VES_COMPONENTS(SlicedSnakeComp)
SYSTEM_PHASES(SlicedSnakeSystem, Awake, Update, Render)

namespace {

void checkOtherHalf(const Json& half, const WordOwner& owner) {
  int surplus = 0;  // of front halves of this colour
  for (const SnakeLine& snake : owner.level.snakes)
    if (const Json* other = snake.words.Find("sliced"); other && snake.type == owner.snake->type)
      surplus += other->AsText() == "front" ? 1 : -1;
  // A front counts 1 and a back -1: two fronts and one back leave 1 and fail, two of each leave 0
  // and pass.
  if (surplus != 0) half.Fail("a half of this colour is missing");
  if (half.AsText() == "front") return;
  constexpr std::string_view kEndsWithTheHalf[] = {"sliced", "hidden", "masked", "dirty", "frozen", "lock", "tutorial"};
  for (const auto& [word, value] : owner.snake->words.Members())
    if (std::ranges::find(kEndsWithTheHalf, word) == std::end(kEndsWithTheHalf))
      value.Fail("the half with the tail can't have this: it becomes a part of the other one");
}

// Not while it lies in ice, behind a lock or under a sponge: that would stay behind.
bool mayJoin(Entity half) {
  return half.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen() && !half.HasComponent<DirtySnakeEffectComp>();
}

// Each half hides what the other one has.
void setSliced(SliceSnakeType half, SnakeInteractionComp& interaction, SnakeModelActiveness& shown, bool sliced) {
  // Both ends are locked for either half, though only one is cut, so the whole end can't enter a
  // hole either. join calls this again with false and has to name the same half, or other parts
  // would be shown than were hidden.
  constexpr auto kKey = LockConstants::SlicedSnakeKey;
  interaction.SetBothEnterHoleLockers(kKey, sliced);
  if (half == SliceSnakeType::Front) {
    shown.tailInActivators.Set(kKey, sliced);
    shown.SetBackLegInActivators(kKey, sliced);
  } else {
    shown.headInActivators.Set(kKey, sliced);
    shown.SetFrontLegInActivators(kKey, sliced);
  }
}

// One line out of two whose ends lie a cell apart.
std::vector<Vec3> withBridge(std::vector<Vec3> line, const std::vector<Vec3>& next) {
  const int steps = SnakeUtils::EdgeCount(1);
  const Vec3 from = line.back();
  // Leaves out both ends, which are in the two lists already. With 4 steps it would add the points
  // at 0.25, 0.5 and 0.75.
  for (int i = 1; i < steps; ++i)
    line.push_back(Lerp(from, next.front(), static_cast<float>(i) / static_cast<float>(steps)));
  line.insert(line.end(), next.begin(), next.end());
  return line;
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "sliced",
             .value = Value::OneOf("front", "back"),
             .mechanic = MechanicType::SlicedTovri,
             .notWith = {"headOnly", "straight"},
             .check = checkOtherHalf,
             .add = [](GameObject& head, const Json& half, LevelBuilder&) {
               AddKind<SlicedSnakeComp>(head).sliceSnakeType =
                   half.AsText() == "front" ? SliceSnakeType::Front : SliceSnakeType::Back;
             }})

void SlicedSnakeSystem::Awake() {
  // Comes first, because the query below needs the component on the same entity as SnakeComp.
  CarryToSnakes<SlicedSnakeComp>(world());
  Q().For([](Entity entity, SlicedSnakeComp& sliced, const SnakeComp& snake, SnakeInteractionComp& interaction,
             SnakeModelComp& model) {
    setSliced(sliced.sliceSnakeType, interaction, model.snakeModelActiveness, true);
    const char* cut = sliced.sliceSnakeType == SliceSnakeType::Front ? "FrontSlice" : "BackSlice";
    const SnakeLook look = SnakeLook::Of(entity);  // it may be in disguise
    sliced.slicedModelGo = Clone(LevelBuilder::Template(cut, {{"color", std::string(NameOf(snake.type))}}));
    look.PutOn(entity);
  });
}

void SlicedSnakeSystem::Update() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity front, const SlicedSnakeComp& sliced, const SnakeComp& snake) {
    // Only the front half searches, so a pair is joined once.
    if (sliced.sliceSnakeType != SliceSnakeType::Front || !mayJoin(front)) return;
    const Entity back = FirstNeighbor(grid, snake.pointsGrid.back(), [&](Entity other, Vec2i cell) {
      if (!other.HasComponent<SlicedSnakeComp>()) return false;
      const SnakeComp& body = other.GetComponent<SnakeComp>();
      // The back half has to lie there with its first cell, which is its cut. One that comes near
      // with its tail is passed over.
      return other.GetComponent<SlicedSnakeComp>().sliceSnakeType == SliceSnakeType::Back &&
             body.pointsGrid.front() == cell && body.type == snake.type && mayJoin(other);
    });
    if (back.IsAlive()) join(front, back);
  });
}

// The front half becomes the whole snake.
void SlicedSnakeSystem::join(Entity front, Entity back) {
  const GridComp& grid = GameGrid(world());
  SnakeComp& snake = front.GetComponent<SnakeComp>();
  const SnakeComp& rest = back.GetComponent<SnakeComp>();
  for (const Vec2i cell : rest.pointsGrid) Release(grid, back, cell);
  // Runs from head to tail: (2,0), (1,0) and then (0,0), (0,1) make four cells. Taken as a copy,
  // like the drawn line, before InitializeSnakePoints lays out the front half anew.
  std::vector<Vec2i> cells = snake.pointsGrid;
  cells.insert(cells.end(), rest.pointsGrid.begin(), rest.pointsGrid.end());
  std::vector<Vec3> drawn = withBridge(snake.interpolatedPointsWorld, rest.interpolatedPointsWorld);
  const Vec3 joint = grid.GridPosToWorldPos(rest.pointsGrid.front());  // what is drawn comes there a little later
  SnakeUtils::InitializeSnakePoints(front, cells);
  snake.interpolatedPointsWorld = std::move(drawn);  // from where they were, they come together softly

  const SlicedSnakeComp& sliced = front.GetComponent<SlicedSnakeComp>();
  SnakeModelComp& model = front.GetComponent<SnakeModelComp>();
  setSliced(SliceSnakeType::Front, front.GetComponent<SnakeInteractionComp>(), model.snakeModelActiveness, false);
  // Measured after InitializeSnakePoints, so the legs are placed for the joined body and not for
  // the half.
  model.PlaceLegs(PathMath::GetLength(snake.pointsWorld));
  sliced.slicedModelGo->Destroy();
  back.GetComponent<SlicedSnakeComp>().slicedModelGo->Destroy();

  Instantiate(world(), *sliced.boneConnectedEffectPrefab, {.position = joint + kUp, .rotation = kNoRotation});
  InstantiateSound(world(), *sliced.snapSoundEffectPrefab);
  Haptics::Play(Pulse::Medium);
  SnakeWalkerMovementSystem::ForceCompleteMovement(front, true);
  // The removals come last, as sliced refers to this component and rest to one of the back half.
  front.RemoveComponent<SlicedSnakeComp>();
  back.Destroy();
}

// The cut looks from its end into the body, which is thinner there.
void SlicedSnakeSystem::Render() {
  Q().For([](const SlicedSnakeComp& sliced, const SnakeModelComp& model) {
    const std::vector<Vec3>& line = model.renderPointsWorld;
    const Curve& thickness = model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.lineRadiusCurve;
    Transform& cut = sliced.slicedModelGo->transform;
    if (sliced.sliceSnakeType == SliceSnakeType::Back) {
      const BodyPlace start = BodyAt(model, 0.41f);
      cut.SetPose(start.position, LookRotation(start.direction));
      cut.SetLocalScale(Vec3(ValueAt(thickness, 0)));
      ShowWorn(cut.gameObject, model, start.cells);
    } else {
      PathWalker walker = PathMath::GetEndWalker(line);
      // A step of 0.01 back from the end gives a second point, and the way from the end to it is
      // the direction into the body. The end alone has none.
      PathMath::WalkBack(line, walker, 0.01f);
      cut.SetPose(walker.currentPosition, LookRotation(walker.currentPosition - line.back()));
      // The curve is read at a share of the length: 0.01 on a body 2 long is 0.005.
      cut.SetLocalScale(Vec3(ValueAt(thickness, 0.01f / model.bodyLength) + 0.05f));
      ShowWorn(cut.gameObject, model, CellsTo(walker.currentIdx));
    }
  });
}

}  // namespace Game
