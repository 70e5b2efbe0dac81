#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"

namespace Game {

VES_COMPONENTS(TurretHolderComp, TurretComp, TurretBlockerComp, TurretBulletComp)
SYSTEM_PHASES(TurretBlockerSystem, Awake, Update)
SYSTEM_PHASES(TurretHolderSystem, Awake, Update, Render)
SYSTEM_PHASES(TurretSystem, AfterRender)
SYSTEM_PHASES(TurretBulletSystem, AfterTurretSystem)
LEVEL_WORDS(
    {.place = kSnake, .word = "turret", .value = Value::BodyCell, .mechanic = MechanicType::Turret, .isPlanned = true},
    {.place = kBoard, .word = "turretTarget", .isPlanned = true, .isSolid = true})

void TurretBlockerSystem::Awake() {}
void TurretBlockerSystem::Update() {}
void TurretHolderSystem::Awake() {}
void TurretHolderSystem::Update() {}
void TurretHolderSystem::Render() {}
void TurretSystem::AfterRender() {}
void TurretBulletSystem::AfterTurretSystem() {}

}  // namespace Game
