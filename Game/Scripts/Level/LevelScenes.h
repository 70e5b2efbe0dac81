#pragma once
#include "Game/Scripts/Level/LevelFile.h"
#include "engine/GameObject.h"

// Each file under assets/levels is a scene of its name: what all levels share, and what the file says.
namespace Game::LevelScenes {

void Start();  // makes them known, once

void Build(LevelFile, Vesko::GameObject& scene);

}  // namespace Game::LevelScenes
