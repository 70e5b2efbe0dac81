#include "Game/Scripts/FireworkSnake/FireworkSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(FireworkHolderSnakeComp, FireworkBoxComp, FireworkComp, FireworkWallComp)
SYSTEM_PHASES(FireworkSnakeSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake, .word = "firework", .mechanic = MechanicType::FireworkTovri, .isPlanned = true},
            {.place = kBoard, .word = "fireworkWall", .isPlanned = true, .isSolid = true})

void FireworkSnakeSystem::Awake() {}
void FireworkSnakeSystem::Update() {}
void FireworkSnakeSystem::Render() {}

}  // namespace Game
