#pragma once
#include <memory>

#include "engine/graphics/Library.h"

namespace Game {

// What a snake's parts are covered with. What is empty is left as it is.
struct SnakeLook {
  std::shared_ptr<Vesko::Material> head, body, legs, tail;
};
VES_FIELDS(SnakeLook, head, body, legs, tail)

}  // namespace Game
