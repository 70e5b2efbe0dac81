#include "Game/Scripts/DirtySnake/DirtySnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(DirtySnakeComp, BucketComp, SpongeComp)
SYSTEM_PHASES(DirtySnakeSystem, Awake, Update, LateUpdate)
SYSTEM_PHASES(BucketSystem, Awake)
LEVEL_WORDS({.place = kSnake, .word = "dirty", .mechanic = MechanicType::DirtyTovri, .isPlanned = true},
            {.place = kBoard, .word = "bucket", .isPlanned = true, .isSolid = true})

void DirtySnakeSystem::Awake() {}
void DirtySnakeSystem::Update() {}
void DirtySnakeSystem::LateUpdate() {}
void BucketSystem::Awake() {}

}  // namespace Game
