#pragma once
// What nearly every file uses, compiled once. Of our own only what half of all files include and what seldom changes:
// each change there compiles everything.
#include <algorithm>
#include <array>
#include <cmath>
#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include <fmt/format.h>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "ecs/System.h"
#include "ecs/World.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Behaviour.h"
#include "engine/Fields.h"
#include "engine/GameObject.h"
#include "engine/Transform.h"
