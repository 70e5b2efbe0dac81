/*
 * A dirty snake wears a muddy copy of its own look and enters no hole. When it moves and its
 * leading end comes to stand beside a bucket, the bucket leaves the board and its sponge is sent
 * along the snake. From then on DirtySnakeEffectComp takes the place of DirtySnakeComp and carries
 * both looks, while the mud draws back behind the sponge frame by frame. The holes open to the
 * snake when the sponge has reached the end of its path.
 */
#include <algorithm>

#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/DirtySnake/DirtySnake.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Time.h"

namespace Game {

// A snake has DirtySnakeComp until the washing starts and DirtySnakeEffectComp while it lasts, so
// the queries in Update tell the two stages apart.
VES_COMPONENTS(DirtySnakeComp, BucketComp, SpongeComp, DirtySnakeEffectComp)
SYSTEM_PHASES(DirtySnakeSystem, Awake, Update)
SYSTEM_PHASES(BucketSystem, Awake)

LEVEL_WORDS({.place = kSnake,
             .word = "dirty",
             .mechanic = MechanicType::DirtyTovri,
             .check =
                 [](const Json& dirty, const WordOwner& owner) {
                   // One test for both lists, as things and snakes keep their words in the same
                   // way. Spare buckets are allowed.
                   const auto has = [](const char* word) {
                     return [word](const auto& owner) { return owner.words.Find(word) != nullptr; };
                   };
                   if (std::ranges::count_if(owner.level.things, has("bucket")) <
                       std::ranges::count_if(owner.level.snakes, has("dirty")))
                     dirty.Fail("a bucket washes one snake: there are too few of them");
                 },
             .add = AddKind<DirtySnakeComp>},
            {.place = kBoard,
             .word = "bucket",
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("Bucket", thing.cells.front());
             }})

namespace {

constexpr float kSpongeSpeed = 10, kSpongeHeight = 0.75f, kSpongeSharpness = 20;
constexpr float kEverywhere = 1000;  // longer than any snake
constexpr float kOverEnds = 0.2f;    // the mud's edge begins and ends outside of the body

std::shared_ptr<Material> muddy(const Material& clean, Color mud) {
  // A copy, because the mud's edge is moved in the material itself; a shared one would change
  // other snakes along with this one.
  auto muddy = std::make_shared<Material>(clean);
  muddy->mudColor = mud;
  muddy->mud.x = kEverywhere;
  return muddy;
}

float triangleWave(float seconds) {  // from -36 to 36 degrees and back in 0.4 s
  const float at = std::fmod(seconds, 0.4f);
  // Starts at -36, is at 0 after 0.1 s and at 36 after 0.2 s, where both branches give the same
  // value, so the swing has no jump.
  return (at < 0.2f ? at - 0.1f : 0.3f - at) * 360;
}

// From 0, all muddy, to 1. The yarn's lengths begin at the tail.
void showCleanliness(Entity snake, const DirtySnakeEffectComp& effect, float clean) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  model.tailRenderer->material = MixedMaterial(*effect.mud.tail, *effect.ownLook.tail, clean);
  // Washed from the head, the head is clean from the start, as the sponge passes it first. From
  // the other side it keeps its mud until the end.
  if (effect.isFromHead || clean >= 1) model.headRenderer->material = effect.ownLook.head;
  for (std::size_t leg = 0; leg < model.snakeLegModels.size(); ++leg) {
    // Two legs share one position, so 0 and 1 read the first, 2 and 3 the second. Legs at 0.25
    // turn clean at 0.25 when washed from the head, and at 0.75 when washed from the tail.
    const float fromHead = model.snakeLegPositionsT[leg / 2];
    if (clean >= (effect.isFromHead ? fromHead : 1 - fromHead))
      model.snakeLegModels[leg]->GetInChildren<MeshRenderer>(Inactive::Include)->material = effect.ownLook.feet;
  }
  // In the units in which the body's texture is laid, since that is how the edge is measured.
  const float length = model.bodyLength * model.snakeBodyLineRenderer3D->tovriPipeMeshSettings.lengthToUV;
  // With a length of 5 and a quarter done, the edge is at 3.85 when washed from the head and at
  // 1.15 when washed from the tail. The side that isn't in use is put out of reach at 1000 or
  // -1000.
  const float fromTail = Lerp(-kOverEnds, length + kOverEnds, effect.isFromHead ? 1 - clean : clean);
  effect.mud.body->mud = effect.isFromHead ? Vec2(fromTail, kEverywhere) : Vec2(-kEverywhere, fromTail);
}

// Runs on after the washing component is gone, so the callbacks hold the entities themselves and
// nothing of the effect.
void sendOff(Entity sponge, Entity sound, Vec3 away) {
  Tween(sponge)
      .Move(0.1f, away * 0.7f)
      .Wait(0.1f)
      .Callback([sponge, sound] {
        sound.Destroy();
        ParticleSystem& trail = *sponge.GetComponent<SpongeComp>().spongeTrailParticleSystem;
        // Taken off the sponge before that shrinks and is destroyed, so the last particles can
        // fade in peace.
        trail.transform().SetParent(nullptr);
        trail.Stop();
        trail.Owner().Destroy(1);
      })
      .ScaleTo(0.3f, Vec3(0), Easing::SmoothStop3)
      .Callback([sponge] { sponge.Destroy(); });
}

}  // namespace

// On the grid, buckets can be found as neighbours of a cell, which is how Update looks for them.
void BucketSystem::Awake() {
  BoardObject::TakeCells<BucketComp>(world());
}

void DirtySnakeSystem::Awake() {
  // Must come first: the query below wants the mud and the snake's own components on one entity.
  CarryToSnakes<DirtySnakeComp>(world());
  Q().For([](Entity entity, DirtySnakeComp& dirty, const SnakeComp& snake, SnakeInteractionComp& interaction) {
    // Read before the mud is put on, or the snake would be washed back to a muddy look. Parts of
    // the mud that aren't replaced below stay as the component brought them.
    dirty.ownLook = SnakeLook::Of(entity);
    dirty.mud.body = muddy(*dirty.ownLook.body, dirty.mudColor);
    dirty.mud.head = muddy(*dirty.ownLook.head, dirty.mudColor);
    dirty.mud.lids = dirty.ownLook.lids;
    dirty.mud.cheeks = dirty.ownLook.cheeks;
    dirty.mud.PutOn(entity);
    for (std::size_t i = 0; i < snake.pointsGrid.size(); ++i)
      dirty.dirtySnakeParticles.push_back(Clone(*dirty.mudParticlePrefab, {.parent = &GetTransform(entity)}));
    interaction.SetBothEnterHoleLockers(LockConstants::DirtySnakeKey, true);
  });
}

void DirtySnakeSystem::Update() {
  Q().For([](const DirtySnakeComp& dirty, const SnakeComp& snake, const SnakeModelComp& model) {
    PathWalker walker = PathMath::GetStartWalker(snake.interpolatedPointsWorld);
    // Each cell has its own particles, aimed at 0.5, 1.5, 2.5 and so on from the head, and they
    // follow the body as it moves.
    PathMath::Walk(snake.interpolatedPointsWorld, walker, 0.5f);
    for (const Ref<GameObject>& particles : dirty.dirtySnakeParticles) {
      particles->transform.SetPosition(walker.currentPosition);
      ShowWorn(*particles, model, CellsTo(walker.currentIdx));
      PathMath::Walk(snake.interpolatedPointsWorld, walker, 1);
    }
  });
  const GridComp& grid = GameGrid(world());
  const GridContainer<CellGround>& ground = GameGround(world());
  Q().For([&](Entity entity, const DirtySnakeComp& dirty, const SnakeComp& snake,
              const SnakeMovedOnGridThisFrameComp& moved) {
    // Only the end that leads the way touches a bucket. A snake that lies beside one isn't washed
    // until it moves, and a bucket in smoke doesn't count.
    const Vec2i leadingCell = moved.movementFromHead ? snake.pointsGrid.front() : snake.pointsGrid.back();
    const Entity bucket = FirstNeighbor(grid, leadingCell, [&](Entity one, Vec2i cell) {
      return one.HasComponent<BucketComp>() && ground.GetCell(cell).smoke.IsNull();
    });
    if (!bucket.IsAlive()) return;
    BoardObject::Leave(bucket);  // nobody else finds it
    startWashing(entity, dirty, bucket, moved.movementFromHead);
  });
  Q().For([this](Entity snake, DirtySnakeEffectComp& effect, SnakeInteractionComp& interaction) {
    if (!wash(snake, effect)) return;
    // Opened here and not when the washing starts, so a snake can't go home with the sponge still
    // on its back.
    interaction.SetBothEnterHoleLockers(LockConstants::DirtySnakeKey, false);
    snake.RemoveComponent<DirtySnakeEffectComp>();
  });
}

void DirtySnakeSystem::startWashing(Entity snake, const DirtySnakeComp& dirty, Entity bucket, bool fromHead) {
  for (const Ref<GameObject>& particles : dirty.dirtySnakeParticles) {
    // Let go of the snake, so that the particles that are left fade where they are and don't
    // follow it.
    particles->transform.SetParent(nullptr);
    particles->GetInChildren<ParticleSystem>()->Stop();
    particles->Destroy(2);
  }
  const Entity sponge = bucket.GetComponent<BucketComp>().spongeEntity;
  // Taken out before the bucket shrinks, or it would shrink along with it.
  GetTransform(sponge).SetParent(nullptr);
  sponge.GetComponent<SpongeComp>().spongeTrailParticleSystem->Play();
  ShrinkAway(bucket, 0.2f, Easing::SmoothStart2Stop2);
  const Entity sound = InstantiateSound(world(), *dirty.dirtySnakeRevealSoundEntityPrefab);
  GetInjection<LevelEvents>()->onPause.Add([sound](bool paused) {  // it outlasts the washing a little
    // The listener stays after the sound has been destroyed, hence the question whether it is
    // alive.
    if (sound.IsAlive()) sound.GetComponent<AudioSourceComp>().SetPause(LockConstants::OnGamePauseKey, paused);
  });
  snake.AddComponent(DirtySnakeEffectComp{
      .isFromHead = fromHead,
      .spongeEntity = sponge,
      .cleanSoundEntity = sound,
      .mud = dirty.mud,
      .ownLook = dirty.ownLook,
  });
  // Last, because the particles, the prefab and both looks are read from it above.
  snake.RemoveComponent<DirtySnakeComp>();
}

bool DirtySnakeSystem::wash(Entity snake, DirtySnakeEffectComp& effect) {
  // Speeds up as it goes: the factor starts at 1 and grows by 2 a second, so after half a second
  // the sponge makes 20 units a second instead of 10.
  effect.distanceWalked += Time::Delta() * kSpongeSpeed * effect.acceleration;
  effect.acceleration += 2 * Time::Delta();
  // Gathered anew in each frame, since the snake may move while it is washed. Just the distance is
  // kept, so the sponge goes on from the same length along the new path.
  collectPath(snake.GetComponent<SnakeComp>(), snake.GetComponent<SnakeModelComp>(), effect.isFromHead);
  PathWalker walker = PathMath::GetStartWalker(spongePath);
  if (PathMath::Walk(spongePath, walker, effect.distanceWalked)) {
    // Puts on the whole look, also what the gradual change has left muddy so far.
    effect.ownLook.PutOn(snake);
    // The sponge should fly away from the body. A path from the head ends with a step back onto
    // the tail, so its direction is turned round; a path from the tail ends going out past the
    // head already.
    sendOff(effect.spongeEntity, effect.cleanSoundEntity,
            PathMath::GetDirection(spongePath, walker) * (effect.isFromHead ? -1.0f : 1.0f));
    return true;
  }
  Transform& sponge = GetTransform(effect.spongeEntity);
  // The sponge goes just part of the way to its place on the path, so it glides over from the
  // bucket at first and lags a little later on.
  const Vec3 step = (walker.currentPosition - sponge.Position()) * FloatMath::LerpT(Time::Delta(), kSpongeSharpness);
  sponge.SetPose(sponge.Position() + step, AngleAxis(-90, kUp) * LookRotation(step));
  effect.swingRotationTime += Time::Delta();
  effect.spongeEntity.GetComponent<SpongeComp>().spongeModelTransform->transform.SetLocalRotation(
      AngleAxis(triangleWave(effect.swingRotationTime), kUp));
  // A share of the whole path, with the stretches beyond both ends: 3 of 6 units give 0.5. It
  // stays below 1, as the end of the path has been dealt with above.
  showCleanliness(snake, effect, effect.distanceWalked / PathMath::GetLength(spongePath));
  return false;
}

// From beyond its one end over its back to beyond the other, and back onto that.
void DirtySnakeSystem::collectPath(const SnakeComp& snake, const SnakeModelComp& model, bool fromHead) {
  const std::vector<Vec3>& line = snake.pointsWorld;
  const Vec3 head = model.snakeHeadModel->transform.Position(), tail = model.snakeTailModel->transform.Position();
  // The path starts half a unit outside, in the direction in which the end points. This needs two
  // points at least, here and at the tail.
  spongePath = {head + Normalized(line[0] - line[1]) * 0.5f, head};
  spongePath.insert(spongePath.end(), snake.interpolatedPointsWorld.begin(), snake.interpolatedPointsWorld.end());
  spongePath.push_back(tail + Normalized(line[line.size() - 1] - line[line.size() - 2]) * 0.5f);
  spongePath.push_back(tail);
  // Turned round, it starts on the tail, goes out behind it, then over the back and ends beyond
  // the head.
  if (!fromHead) std::ranges::reverse(spongePath);
  // All at one height, so the sponge glides level, and lengths along the path don't depend on how
  // high the snake's parts are.
  for (Vec3& point : spongePath) point.y = kSpongeHeight;
}

}  // namespace Game
