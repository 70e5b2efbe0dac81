#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "core/Sound.h"

namespace Game {

VES_COMPONENTS(BombHolderSnakeComp, SnakeBombComp)
SYSTEM_PHASES(SnakeBombSystem, PreAwake, Awake, OnEnteringHoleEvent, Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "bomb",
             .value = Value::Seconds,
             .mechanic = MechanicType::BomberTovri,
             .isPlanned = true})

void SnakeBombSystem::PreAwake() {}
void SnakeBombSystem::Awake() {}
void SnakeBombSystem::OnEnteringHoleEvent() {}
void SnakeBombSystem::Update() {}
void SnakeBombSystem::Render() {}

bool SnakeBombSystem::AnyBombWillExplode(World& world) {
  bool explodes = false;
  world.Q().For([&](SnakeBombComp& bomb) {
    if (explodes || !bomb.bombTimer.Done()) return;
    explodes = true;
    bomb.explosionEffectGo->SetActive(true);
    InstantiateSound(world, *bomb.bombExplosionSoundEntityPrefab);
    bomb.bombWarningSoundEntity.Destroy();
  });
  return explodes;
}

void SnakeBombSystem::ResetBombEffects(World& world) {
  world.Q().For([](const SnakeBombComp& bomb) {
    if (bomb.bombTimer.Done()) bomb.explosionEffectGo->SetActive(false);
  });
}

}  // namespace Game
