#pragma once
#include <string>

#include "ecs/Component.h"

// Components of the tests here. Their names differ from the game's, which can be looked up by name in the same program.
namespace Vesko::Ecs {

struct WormComp {
  int length = 3;
};
struct BurrowComp {
  std::string colour = "blue";
};
struct AsleepComp {};
inline const bool kTestComponentsAreStored = StoreComponents<WormComp, BurrowComp, AsleepComp>();

}  // namespace Vesko::Ecs
