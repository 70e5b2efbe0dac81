#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RoyalSnake/RoyalSnake.h"

namespace Game {

VES_COMPONENTS(RoyalSnakeComp, RoyalSnakeCrownComp, RoyalSnakeLockModelComp)
SYSTEM_PHASES(RoyalSnakeSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake, .word = "royal", .mechanic = MechanicType::RoyalTovri, .isPlanned = true})

void RoyalSnakeSystem::Awake() {}
void RoyalSnakeSystem::Update() {}
void RoyalSnakeSystem::Render() {}

}  // namespace Game
