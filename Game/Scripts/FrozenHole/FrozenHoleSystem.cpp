/*
 * Keeps a hole shut under ice until enough snakes have got home. The level word puts a
 * FrozenHoleComp with the count on the hole; Awake lays the ice, writes the number on it and locks
 * the hole. Update feeds the level's completedSnakeCount to each countdown, and a change either
 * cracks the ice or breaks it and opens the hole. ShowCrack and ShowBreak also serve the ice on
 * frozen snakes, which is why they make no sound.
 */
#include "Game/Scripts/FrozenHole/FrozenHole.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "core/Sound.h"

namespace Game {

VES_COMPONENTS(FrozenHoleComp, IceBlockComp)
SYSTEM_PHASES(FrozenHoleSystem, Awake, Update)

LEVEL_WORDS({.place = kBoard,
             .word = "frozen",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::FrozenHole,
             .with = "hole",
             .add = [](GameObject& hole, const Json& count, LevelBuilder&) {
               hole.Get<GameObjectEntity>()->Add(
                   FrozenHoleComp{LevelBuilder::Template("HoleIceBlock"), {count.AsInt()}});
             }})

namespace {

void setHoleAnimated(Entity hole, bool animated) {
  // Holes without this component have no animator to switch here, and are left as they are.
  if (hole.HasComponent<SingleEntryHoleComp>())
    hole.GetComponent<SingleEntryHoleComp>().holeAnimator->SetEnabled(animated);
}

}  // namespace

void ShowCrack(Entity ice) {
  Instantiate(ice.world(), *ice.GetComponent<IceBlockComp>().lightIceExplosionParticleEntityPrefab,
              {.position = GetTransform(ice).Position() + kUp * 2.0f, .rotation = AngleAxis(180, kRight)});
}

void ShowBreak(Entity ice) {
  Instantiate(ice.world(), *ice.GetComponent<IceBlockComp>().iceExplosionParticleEntityPrefab,
              {.position = GetTransform(ice).Position() + kUp * 2.0f, .rotation = AngleAxis(180, kForward)});
}

void FrozenHoleSystem::Awake() {
  Q().For([this](Entity hole, FrozenHoleComp& frozen, const TransformComp& place, HoleInteractionComp& interaction) {
    frozen.iceEntity = Instantiate(world(), *frozen.holeIcePrefabEntity,
                                   {.position = place.transform->Position(), .rotation = kNoRotation});
    frozen.iceEntity.GetComponent<IceBlockComp>().counterText->text = std::to_string(frozen.requiredSnakes.left);
    setHoleAnimated(hole, false);
    // The ice is just for show; it is this lock that keeps snakes out. Update must release it with
    // the same key.
    interaction.holeLockers.Set(LockConstants::FrozenHoleKey, true);
  });
}

void FrozenHoleSystem::Update() {
  // Read once, so that all holes are stepped with the same number.
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity hole, FrozenHoleComp& frozen, HoleInteractionComp& interaction) {
    // Zero means that nothing has changed for this hole, so the number and the effects are left
    // alone. Without this, the ice would crack in every frame.
    if (frozen.requiredSnakes.Step(completed) == 0) return;
    const IceBlockComp& ice = frozen.iceEntity.GetComponent<IceBlockComp>();
    ice.counterText->text = std::to_string(frozen.requiredSnakes.left);
    // With "frozen": 2, the first snake home leaves 1 and cracks the ice, and the second leaves 0
    // and goes on to the break below.
    if (frozen.requiredSnakes.left > 0) {
      ShowCrack(frozen.iceEntity);
      InstantiateSound(world(), *ice.iceHitSoundEntityPrefab);
      return;
    }
    interaction.holeLockers.Set(LockConstants::FrozenHoleKey, false);
    // Effect and sound come before Destroy, since both read their prefabs from the ice's
    // component.
    ShowBreak(frozen.iceEntity);
    InstantiateSound(world(), *ice.iceBreakSoundEntityPrefab);
    frozen.iceEntity.Destroy();
    // Ends the countdown: later snakes find no FrozenHoleComp here, and the destroyed ice is not
    // touched again.
    hole.RemoveComponent<FrozenHoleComp>();
    setHoleAnimated(hole, true);
  });
}

}  // namespace Game
