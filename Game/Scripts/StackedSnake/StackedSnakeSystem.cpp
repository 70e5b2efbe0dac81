/*
 * Handles snakes that lie in a pile under another one. At the start each pile is bound to its
 * snake, whose body shows the colours of the next two. When the outer snake enters a hole, the
 * next one is created in the same cells, takes over the rest of the pile and stays locked. Update
 * then uncovers its body bit by bit as the outer one slides away, and unlocks it once it is free.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Look/Yarn.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"

namespace Game {

VES_COMPONENTS(StackedSnakeComp, StackedInsideSnakeSpawnEffectComp)
SYSTEM_PHASES(StackedSnakeSystem, Awake, OnPickerUsedEvent, OnEnteringHoleEvent, Update)
LEVEL_WORDS({.place = kSnake,
             .word = "stacked",
             .value = Value::Colours,
             .mechanic = MechanicType::StackedTovri,
             .mechanicOfSeveral = MechanicType::MultiStackedTovri,
             .holdsSnakes = true,
             .add = [](GameObject& head, const Json& colours, LevelBuilder&) {
               // The body material is still empty here; SetupStackInsideSnake sets it when the
               // level awakes.
               head.Get<GameObjectEntity>()->Add(StackedSnakeComp{SnakePrefabs(colours)});
             }})

namespace {

// Locks or unlocks the holes, the input and the visible parts under one key, so locks that others
// have set under their own keys stay in force.
void setHidden(Entity snake, bool hidden) {
  constexpr auto kKey = LockConstants::StackedSnakeKey;
  SnakeInteractionComp& interaction = snake.GetComponent<SnakeInteractionComp>();
  interaction.SetBothEnterHoleLockers(kKey, hidden);
  interaction.inputLockers.Set(kKey, hidden);
  SnakeModelActiveness& shown = snake.GetComponent<SnakeModelComp>().snakeModelActiveness;
  shown.SetAllLegInActivators(kKey, hidden);
  shown.tailInActivators.Set(kKey, hidden);
  shown.headInActivators.Set(kKey, hidden);
}

// What the one above has already left of its body.
Path freePart(Path body, Entity above) {
  constexpr std::size_t kFewest = 3;
  const auto at = static_cast<std::size_t>(PathMath::GetClosestPointOnPath(body, TrailingEnd(above)).currentIdx);
  return above.GetComponent<SnakeMoveToHoleComp>().enterWithTail ? body.first(std::max(at, kFewest)) : body.subspan(at);
}

}  // namespace

void StackedSnakeSystem::Awake() {
  CarryToSnakes<StackedSnakeComp>(world());
  Q().Include<SnakeComp>().For(
      [](Entity snake, const StackedSnakeComp& stack) { SetupStackInsideSnake(snake, stack.insideSnakePrefabs); });
}

// The pile must have at least one snake. It comes by value, because Awake passes the list of the
// very component that is set anew at the end.
void StackedSnakeSystem::SetupStackInsideSnake(Entity snake, std::vector<Ref<GameObject>> pile) {
  std::shared_ptr<Material>& body = snake.GetComponent<SnakeModelComp>().snakeBodyMeshRenderer->material;
  // The snake gets its own copy of the material, or the strands would change on all that share it.
  body = std::make_shared<Material>(*body);
  for (std::size_t strand = 0; strand < 2; ++strand) {
    // With a single snake left in the pile, both pairs of strands show its colours.
    const GameObject& below = *pile[std::min(strand, pile.size() - 1)];
    const Material& its = *YarnMaterial(below.Get<GameObjectEntity>()->Find<SnakeComp>()->type, YarnPart::Body);
    body->otherStrands[2 * strand] = its.color;
    body->otherStrands[2 * strand + 1] = its.color2;
  }
  snake.AddComponent(StackedSnakeComp{std::move(pile), body});
}

// It leaves the others behind, so it flies in its own colours.
void StackedSnakeSystem::OnPickerUsedEvent() {
  Q().Include<PickerUsedOnSnakeEventComp>().For(
      [](const StackedSnakeComp& stack) { stack.bodyMaterial->otherStrands.fill(Material::kNone); });
}

void StackedSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp, StackedSnakeComp>().For(
      [](Entity outer) { HandleStackSnakeEnteringHole(outer); });
}

Entity StackedSnakeSystem::HandleStackSnakeEnteringHole(Entity outer) {
  const StackedSnakeComp& stack = outer.GetComponent<StackedSnakeComp>();
  auto& strands = stack.bodyMaterial->otherStrands;
  // The second pair takes the colours of the first. A red snake over blue and green now shows blue
  // twice, as green goes on under the blue one.
  strands[2] = strands[0];
  strands[3] = strands[1];

  const std::vector<Ref<GameObject>>& pile = stack.insideSnakePrefabs;
  // The first of the pile comes out and the others go under it, so the pile gets shorter by one
  // each time.
  const Entity next = Instantiate(outer.world(), *pile.front());
  if (pile.size() > 1) SetupStackInsideSnake(next, {pile.begin() + 1, pile.end()});
  setHidden(next, true);
  SnakeUtils::InitializeSnakePoints(next, outer.GetComponent<SnakeComp>().pointsGrid);
  const std::vector<Vec3>& body = next.GetComponent<SnakeComp>().pointsWorld;
  next.GetComponent<SnakeModelComp>().PlaceLegs(PathMath::GetLength(body));
  if (outer.HasComponent<HollowSnakeComp>())
    HollowSnakeSystem::SetupHollowSnake(next, outer.GetComponent<HollowSnakeComp>().spaceIndexList);
  if (outer.HasComponent<RopeCarrierSnakeComp>()) RopeCarrierSnakeSystem::HandOver(outer, next);
  // Keeps a copy of the whole body, because Update shortens pointsWorld while the outer snake
  // still covers it.
  next.AddComponent(StackedInsideSnakeSpawnEffectComp{outer, body});
  // Comes last, since stack, strands and pile all depend on this component. Without it the outer
  // snake can't bring out the same one again.
  outer.RemoveComponent<StackedSnakeComp>();
  return next;
}

void StackedSnakeSystem::Update() {
  Q().For([](Entity entity, const StackedInsideSnakeSpawnEffectComp& emerging, SnakeComp& snake,
             const SnakeModelComp& model) {
    const std::vector<Vec3>& body = emerging.snakePointsWorldReal;
    const bool isFree = HasSlidOff(emerging.parentSnakeEntity, body);
    // The outer snake is asked for its way into the hole just while it still covers something. In
    // the last pass the body is whole again before it is unlocked.
    const Path shown = isFree ? body : freePart(body, emerging.parentSnakeEntity);
    snake.pointsWorld.assign(shown.begin(), shown.end());
    snake.interpolatedPointsWorld = snake.pointsWorld;
    if (!isFree) return;
    setHidden(entity, false);
    PopOut(*model.snakeHeadModel);
    for (const Ref<GameObject>& leg : model.snakeLegModels) PopOut(*leg);
    // The stored body belongs to this component, so it goes after everything that reads it.
    entity.RemoveComponent<StackedInsideSnakeSpawnEffectComp>();
  });
}

}  // namespace Game
