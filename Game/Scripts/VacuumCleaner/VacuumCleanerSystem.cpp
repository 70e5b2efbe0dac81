// What a player sees of a vacuum cleaner, and what it does to the dust.
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Smoke/Smoke.h"
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(VacuumCleanerRotationSystem, Awake, Update)
SYSTEM_PHASES(VacuumCleanerPipeSystem, Update)
SYSTEM_PHASES(VacuumCleanerParticleAndAnimationSystem, Update)
SYSTEM_PHASES(VacuumCleanerLeafMovementSystem, Update)
SYSTEM_PHASES(VacuumCleanerSmokeDetectionSystem, CheckSmokes)
SYSTEM_PHASES(VacuumCleanerRenderSystem, Render)

void VacuumCleanerRotationSystem::Awake() {
  Q().For([](const VacuumCleanerComp& vacuumCleaner) {
    const bool isAtLeftEdge = vacuumCleaner.pointsGrid.front().x == 0;  // its nozzle stays on the board
    // A yaw of 90 looks along +x, so from column 0 into the board.
    vacuumCleaner.modelTransform->transform.SetRotation(AngleAxis(isAtLeftEdge ? 90.0f : -90.0f, kUp));
  });
}

void VacuumCleanerRotationSystem::Update() {
  Q().For([](Entity entity, const VacuumCleanerComp& vacuumCleaner, const TransformComp& place) {
    Transform& body = vacuumCleaner.modelTransform->transform;
    // At rest the body snaps to the nearest quarter turn: a yaw of 100 becomes 90. While the hose
    // is out or held, the body turns towards it instead.
    if (vacuumCleaner.IsDrawnIn() && !entity.HasComponent<VacuumCleanerInputMovementComp>()) {
      const Vec3 forward = body.Forward();
      const float yaw = glm::degrees(std::atan2(forward.x, forward.z));
      body.SetRotation(AngleAxis(static_cast<float>(RoundToInt(yaw / 90) * 90), kUp));
      // Leaves just this vacuum cleaner; the query goes on with the next.
      return;
    }
    PathWalker outside = PathMath::GetStartWalker(vacuumCleaner.pointsWorld);
    // The hose begins with a climb from below the floor, so a point near its start would lie right
    // under the body. At 1.1 it is past the climb and shows which way the hose leaves.
    PathMath::Walk(vacuumCleaner.pointsWorld, outside, 1.1f);
    const Vec3 way = (outside.currentPosition - place.transform->Position()) * Vec3(1, 0, 1);
    // A hose that is held but still drawn in ends above its own base and gives no direction, so
    // the body keeps its rotation. The turn's share is capped at 1, which is reached by frames of
    // 0.04 seconds or longer.
    if (glm::length(way) > 0.001f)
      body.SetRotation(Slerp(body.Rotation(), LookRotation(way), std::min(Time::Delta() * 25, 1.0f)));
  });
}

namespace {

// Along the part of the hose that is seen, from the nozzle on; the nozzle itself has none.
std::vector<std::pair<Vec3, Quat>> ribsOf(const std::vector<Vec3>& hose) {
  constexpr float kShortestHose = 1.8f, kHidden = 1.55f, kSpacing = 0.25f;
  std::vector<std::pair<Vec3, Quat>> ribs;
  const float length = PathMath::GetLength(hose);
  if (length < kShortestHose) return ribs;
  PathWalker walker = PathMath::GetEndWalker(hose);
  // The 1.55 nearest the base get no ribs, as they include the climb from below. A hose of 2.4
  // starts with 0.6 left, then 0.35 and 0.1, which makes three ribs at 0.25, 0.5 and 0.75 behind
  // the nozzle.
  for (float left = length - kHidden - kSpacing; left > 0; left -= kSpacing) {
    PathMath::WalkBack(hose, walker, kSpacing);
    // A copy runs a little towards the nozzle to give the rib its direction. The rib is 0.25
    // behind the nozzle, so there is always some hose ahead of it.
    PathWalker ahead = walker;
    PathMath::Walk(hose, ahead, 0.05f);
    ribs.emplace_back(walker.currentPosition, LookRotation(ahead.currentPosition - walker.currentPosition));
  }
  return ribs;
}

}  // namespace

void VacuumCleanerPipeSystem::Update() {
  static constexpr Vec3 kRestingNozzle{0, YOffset, 0.5f};
  Q().For([this](VacuumCleanerComp& vacuumCleaner) {
    const std::vector<Vec3>& hose = vacuumCleaner.pointsWorld;
    Transform& nozzle = vacuumCleaner.vacuumTipModelTransform->transform;
    if (vacuumCleaner.IsDrawnIn()) {
      const Quat rotation = vacuumCleaner.modelTransform->transform.Rotation();
      nozzle.SetRotation(rotation);
      // The resting place is given for a body that looks along +z, hence the turn.
      nozzle.SetLocalPosition(rotation * kRestingNozzle);
    } else {
      // Needs two points at least, which layHose provides.
      nozzle.SetPose(hose.back() + kUp * YOffset, LookRotation(hose.back() - hose[hose.size() - 2]));
    }

    const auto ribs = ribsOf(hose);
    std::vector<Entity>& shown = vacuumCleaner.pipeEntityList;
    // The list is brought to the right length at its end, and then each rib gets a new pose. Ribs
    // thus belong to a distance from the nozzle and not to a place on the hose.
    for (; shown.size() > ribs.size(); shown.pop_back()) shown.back().Destroy();
    while (shown.size() < ribs.size())
      shown.push_back(InstantiatePooled(world(), *vacuumCleaner.vacuumCleanerPipeEntityPrefab));
    for (std::size_t i = 0; i < ribs.size(); ++i)
      GetTransform(shown[i]).SetPose(ribs[i].first + kUp * YOffset, ribs[i].second);
  });
}

void VacuumCleanerParticleAndAnimationSystem::Update() {
  Q().For([this](Entity entity, VacuumCleanerComp& vacuumCleaner) {
    const bool runs = entity.HasComponent<VacuumCleanerInputMovementComp>();
    // The living sound doubles as the memory of the last state, so animation, particles and sound
    // change only when holding begins or ends. It has to last as long as the hose is held, or the
    // start would be played again.
    if (runs == vacuumCleaner.runSound.IsAlive()) return;
    vacuumCleaner.animator->CrossFadeOnce(
        runs ? StateHash("Base Layer.VacuumIdleEffect") : StateHash("Base Layer.VacuumClosed"), 0.2f);
    if (runs) {
      vacuumCleaner.vacuumParticle->Play();
      vacuumCleaner.runSound = InstantiateSound(world(), *vacuumCleaner.runSoundPrefab);
    } else {
      vacuumCleaner.vacuumParticle->Stop();
      vacuumCleaner.runSound.Destroy();
    }
  });
}

Vec3 VacuumCleanerLeafMovementSystem::GetFrontPos(Entity vacuumCleaner) {
  const std::vector<Vec3>& hose = vacuumCleaner.GetComponent<VacuumCleanerComp>().pointsWorld;
  // For a drawn-in hose the last stretch points straight up, so this lies above the nozzle; pullTo
  // sets its own height anyway.
  return hose.back() + Normalized(hose.back() - hose[hose.size() - 2]) * 0.25f;
}

void VacuumCleanerLeafMovementSystem::Update() {
  const float seconds = Time::Delta();
  Q().For([&](Entity entity, LeafMovementComp& leaf, const TransformComp& place) {
    const auto pullTo = [&](Vec3 target, const Timer& timer) {
      target.y = 0.2f;
      // It starts from where the dust is now, not from where it set out, so the dust speeds up and
      // follows a moving nozzle. At a normalized time of 0.5 it covers half of what remains in
      // that frame.
      place.transform->SetPosition(Lerp(place.transform->Position(), target, timer.NormalizedTime()));
    };
    // The timers run one after the other: a finished one lets the frame through to the next. The
    // dust waits, takes 0.25 seconds to the front of the nozzle while it shrinks to half, then 0.1
    // seconds into it, and is destroyed.
    if (!leaf.delayTimer.Update(seconds)) return;
    // The vacuum cleaner may be gone by now, and its hose is read below.
    if (!leaf.targetVacuumEntity.IsAlive()) return entity.Destroy();
    if (!leaf.vacuumToFrontTimer.Update(seconds)) {
      pullTo(GetFrontPos(leaf.targetVacuumEntity), leaf.vacuumToFrontTimer);
      place.transform->SetLocalScale(leaf.startScale * (1 - leaf.vacuumToFrontTimer.NormalizedTime() / 2));
    } else if (!leaf.vacuumTimer.Update(seconds)) {
      pullTo(leaf.targetVacuumEntity.GetComponent<VacuumCleanerComp>().pointsWorld.back(), leaf.vacuumTimer);
    } else {
      entity.Destroy();
    }
  });
}

void VacuumCleanerSmokeDetectionSystem::CheckSmokes() {
  const GridDescription& board = GameGrid(world()).description;
  // A cell can come up several times, and cells of the hose itself come up as neighbours of each
  // other, so the removal must cope with cells that have no dust left.
  Q().Include<VacuumCleanerInputMovementComp>().For([&](Entity entity, const VacuumCleanerComp& vacuumCleaner) {
    for (Vec2i cell : vacuumCleaner.pointsGrid)
      for (Vec2i beside : IterateNeighborPositions(cell))
        if (!board.IsOutOfBounds(beside)) Get<SmokeSystem>().RemoveSmokeFromGrid(beside, entity);
  });
}

void VacuumCleanerRenderSystem::Render() {
  Q().For([](const VacuumCleanerComp& vacuumCleaner) {
    LineRenderer3D& tube = *vacuumCleaner.ropeRenderer;
    std::vector<Vec3> line;
    for (Vec3 point : vacuumCleaner.pointsWorld) {
      const Vec3 local = tube.transform().InverseTransformPoint(point + kUp * VacuumCleanerPipeSystem::YOffset);
      // Points that nearly coincide would give the tube pieces without a direction, so they are
      // dropped.
      if (line.empty() || glm::distance(line.back(), local) > 0.03f) line.push_back(local);
    }
    // A hose at rest yields exactly the same points again, which saves building the mesh anew.
    if (line == tube.pathData.positions) return;
    tube.pathData.positions = std::move(line);
    tube.UpdateMesh();
  });
}

}  // namespace Game
