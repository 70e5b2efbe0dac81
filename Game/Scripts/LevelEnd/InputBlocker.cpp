/*
 * Makes the entity that blocks input, from the template InputBlockerPopup.
 */
#include "Game/Scripts/LevelEnd/InputBlocker.h"

#include "engine/Templates.h"

namespace Game {

VES_COMPONENTS(InputBlockerUIComp)

Vesko::Entity InputBlockerUIUtils::CreateInputBlocker(Vesko::World& world) {
  return Vesko::Instantiate(world, Vesko::GetTemplate("InputBlockerPopup"));
}

}  // namespace Game
