/*
 * Runs snakes that carry others. Sleeping ones are made at the start and locked against input, and
 * Update works out their points anew from the carrier's. When the carrier enters its hole, the
 * first sleeper wakes, takes the carrier's cells and the remaining sleepers, and hangs above the
 * board until the carrier has slid off. Then it falls, and landing lifts its locks, so it can be
 * played and go home in its turn.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MatryoshkaSnake/MatryoshkaSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Destroy.h"
#include "core/Sound.h"
#include "engine/Haptics.h"
#include "engine/Templates.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(MatryoshkaSnakeComp, MatroshkaSnakeFallDownComp)
SYSTEM_PHASES(MatryoshkaSnakeSystem, Awake, OnEnteringHoleEvent, Update, FallDownEffectUpdate)
LEVEL_WORDS({.place = kSnake,
             .word = "matryoshka",
             .value = Value::Colours,
             .mechanic = MechanicType::MatryoshkaTovri,
             .holdsSnakes = true,
             .notWith = {"stacked", "rope"},
             .check =
                 [](const Json& colours, const WordOwner& owner) {
                   // Two colours need at least 4 cells: the sleepers then get 3 and 2 as they
                   // wake.
                   if (owner.snake->cells.size() < colours.Items().size() + 2)
                     colours.Fail("each one is a cell shorter than the one around it: the last has only one");
                 },
             .add =
                 [](GameObject& head, const Json& colours, LevelBuilder&) {
                   AddKind<MatryoshkaSnakeComp>(head).insideSnakePrefabs = SnakePrefabs(colours);
                 }})

namespace {

constexpr auto kKey = LockConstants::MatryoshkaSnakeKey;
constexpr float kHeight = 0.5f;  // above the one around it

void setAsleep(Entity snake, bool asleep) {
  SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  model.snakeModelActiveness.SetAllLegInActivators(kKey, asleep);
  model.snakeModelActiveness.tailInActivators.Set(kKey, asleep);
  model.headAnimator->Play(asleep ? "Base Layer.TovriSleeping" : "Base Layer.SnakeIdle1");
  model.headAnimator->Advance(0.1f);
  // Names both the template and the child cloned from it. Waking looks that child up, so it has to
  // come after falling asleep.
  constexpr auto kLetters = "SleepingEffect";
  if (asleep)
    Clone(GetTemplate(kLetters), {.parent = &model.snakeHeadModel->transform});
  else
    model.snakeHeadModel->FindChild(kLetters)->Destroy();
}

void setUntouchable(SnakeInteractionComp& interaction, bool untouchable) {
  interaction.inputLockers.Set(kKey, untouchable);
  interaction.ignoreInputLogicLockers.Set(kKey, untouchable);
}

// Each one half a cell shorter at both ends.
void updateInsideSnakePoints(const MatryoshkaSnakeComp& dolls, const SnakeComp& outer, const SnakeModelComp& model) {
  const int halfCell = SnakeUtils::EdgeCount(0.5f);
  const std::vector<Vec3>* around = &outer.interpolatedPointsWorld;
  int first = 0;  // of the outer one's points
  for (const Entity doll : dolls.insideSnakeEntities) {
    SnakeComp& snake = doll.GetComponent<SnakeComp>();
    snake.pointsWorld.clear();
    first += halfCell;
    // Leaves out halfCell points at each end of the one below: with 5, a line of 41 points leaves
    // 31 and the next 21. Point i of that line is point first + i - halfCell of the carrier, and
    // there the height is asked for.
    for (int i = halfCell; i + halfCell < std::ssize(*around); ++i)
      snake.pointsWorld.push_back((*around)[static_cast<std::size_t>(i)] +
                                  kUp * HeightOnBack(model, first + i - halfCell, kHeight));
    doll.GetComponent<SnakeModelComp>().snakeModelActiveness.headInActivators.Set(
        LockConstants::CrateSnakeKey, model.snakeModelActiveness.IsCovered(RoundToInt(CellsTo(first))));
    snake.interpolatedPointsWorld = snake.pointsWorld;
    snake.snakeWorldPointsCount = static_cast<int>(snake.pointsWorld.size());
    around = &snake.pointsWorld;
  }
}

}  // namespace

void MatryoshkaSnakeSystem::Awake() {
  CarryToSnakes<MatryoshkaSnakeComp>(world());
  Q().For([this](MatryoshkaSnakeComp& dolls, const SnakeComp& snake, SnakeModelComp& model) {
    for (const Ref<GameObject>& prefab : dolls.insideSnakePrefabs) {
      const Entity doll = Instantiate(world(), *prefab);
      setAsleep(doll, true);
      setUntouchable(doll.GetComponent<SnakeInteractionComp>(), true);
      dolls.insideSnakeEntities.push_back(doll);
    }
    // Gives the sleepers their points at once, before the first Update.
    updateInsideSnakePoints(dolls, snake, model);
    // The rest that it wears lies on the last one, behind that one's head.
    const auto count = static_cast<float>(dolls.insideSnakeEntities.size());
    // Two sleepers give 1.8 and a height of 1: each starts half a cell further back and lies 0.5
    // higher.
    model.backFrom = 0.5f * count + 0.8f;
    model.backHeight = kHeight * count;
  });
}

void MatryoshkaSnakeSystem::Update() {
  Q().For([](const MatryoshkaSnakeComp& dolls, const SnakeComp& snake, const SnakeModelComp& model) {
    updateInsideSnakePoints(dolls, snake, model);
  });
}

void MatryoshkaSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For(
      [this](Entity outer, const MatryoshkaSnakeComp& dolls) { takeOver(outer, dolls); });
}

// The next one gets all cells but that of the head, and the others.
void MatryoshkaSnakeSystem::takeOver(Entity outer, const MatryoshkaSnakeComp& dolls) {
  const Entity next = dolls.insideSnakeEntities.front();
  SnakeComp& snake = next.GetComponent<SnakeComp>();
  // Copied first, as setting the snake on its cells replaces these points.
  std::vector<Vec3> drawn = snake.interpolatedPointsWorld;
  SnakeUtils::InitializeSnakePoints(next, std::span(outer.GetComponent<SnakeComp>().pointsGrid).subspan(1));
  snake.interpolatedPointsWorld = std::move(drawn);  // from there it moves onto its cells softly

  setAsleep(next, false);
  // Keeps it from entering a hole before it has landed; FallDownEffectUpdate lifts this lock and
  // the one on input, with the same key.
  next.GetComponent<SnakeInteractionComp>().SetBothEnterHoleLockers(kKey, true);
  // The last one gets no such component and so goes home without a successor.
  if (dolls.insideSnakeEntities.size() > 1)
    next.AddComponent(MatryoshkaSnakeComp{
        {}, {dolls.insideSnakeEntities.begin() + 1, dolls.insideSnakeEntities.end()}, dolls.dustEffectPrefab});
  next.AddComponent(MatroshkaSnakeFallDownComp{outer});
  outer.RemoveComponent<MatryoshkaSnakeComp>();

  PathWalker walker = PathMath::GetStartWalker(snake.pointsWorld);
  // Dust at the start and then after each unit along the body, until Walk reports the end.
  do {
    const Vec3 place(walker.currentPosition.x, 0.25f, walker.currentPosition.z);
    BindToEntity(Clone(*dolls.dustEffectPrefab, {.position = place, .rotation = kNoRotation}), world())
        .AddComponent(DestroyLaterComp{3});
  } while (!PathMath::Walk(snake.pointsWorld, walker, 1));
}

void MatryoshkaSnakeSystem::FallDownEffectUpdate() {
  Q().For([this](Entity entity, MatroshkaSnakeFallDownComp& fall, SnakeComp& snake, SnakeInteractionComp& interaction) {
    // The timer runs only once the carrier is gone, since && skips its Update before that. The
    // flag is set further down, so the fall starts a frame later.
    const bool hasLanded = fall.waitOtherSnakeDone && fall.fallTimer.Update(Time::Delta());
    // Height 0.5 at time 0 and 0 at time 1; the min keeps the bounce from going below the board.
    const float height = kHeight * (1 - std::min(Easing::BounceOut(fall.fallTimer.NormalizedTime()), 1.0f));
    for (std::vector<Vec3>* points : {&snake.pointsWorld, &snake.interpolatedPointsWorld})
      for (Vec3& point : *points) point.y = height;
    // Once true, the carrier isn't asked about again, so it may be destroyed during the fall.
    fall.waitOtherSnakeDone = fall.waitOtherSnakeDone || HasSlidOff(fall.waitingSnakeEntity, snake.pointsWorld);
    if (!hasLanded) return;
    interaction.SetBothEnterHoleLockers(kKey, false);
    setUntouchable(interaction, false);
    entity.RemoveComponent<MatroshkaSnakeFallDownComp>();
    InstantiateSound(world(), *GetInjection<PrefabReferences>()->snakeReleaseSoundEntityPrefab);
    Haptics::Play(Pulse::Medium);
  });
}

}  // namespace Game
