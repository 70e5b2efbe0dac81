#pragma once
#include <vector>

#include "Game/Scripts/Level/GameSettings.h"
#include "core/PathMath.h"

// The ways on which snakes come to a hole. Both append to `result`.
namespace Game::SnakePathGenerator {

using namespace Vesko;

void CreatePath(Path line, std::vector<Vec3>& result, const SnakePathParameters&);  // wriggles along the line
void CreateBezierPath(Vec3 from, Vec3 to, std::vector<Vec3>& result);               // an arc, without its last point

}  // namespace Game::SnakePathGenerator
