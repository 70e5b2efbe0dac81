#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"

namespace Game {

VES_COMPONENTS(VacuumCleanerComp)
SYSTEM_PHASES(VacuumCleanerMovementSystem, Awake, InputMovementUpdate, PullVacuumMovement)
SYSTEM_PHASES(VacuumCleanerRotationSystem, Awake, Update)
SYSTEM_PHASES(VacuumCleanerPipeSystem, Update)
SYSTEM_PHASES(VacuumCleanerParticleAndAnimationSystem, Update)
SYSTEM_PHASES(VacuumCleanerLeafMovementSystem, Update)
SYSTEM_PHASES(VacuumCleanerSmokeDetectionSystem, CheckSmokes)
SYSTEM_PHASES(VacuumCleanerRenderSystem, Render)

void VacuumCleanerMovementSystem::Awake() {}
void VacuumCleanerMovementSystem::InputMovementUpdate() {}
void VacuumCleanerMovementSystem::PullVacuumMovement() {}
void VacuumCleanerRotationSystem::Awake() {}
void VacuumCleanerRotationSystem::Update() {}
void VacuumCleanerPipeSystem::Update() {}
void VacuumCleanerParticleAndAnimationSystem::Update() {}
void VacuumCleanerLeafMovementSystem::Update() {}
void VacuumCleanerSmokeDetectionSystem::CheckSmokes() {}
void VacuumCleanerRenderSystem::Render() {}

}  // namespace Game
