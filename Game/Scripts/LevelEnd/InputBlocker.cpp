#include "Game/Scripts/LevelEnd/InputBlocker.h"

#include "engine/Templates.h"

namespace Game::InputBlockerUIUtils {

Vesko::Entity CreateInputBlocker(Vesko::World& world) {
  return Vesko::Instantiate(world, *Vesko::FindTemplate("InputBlockerPopup"));
}

}  // namespace Game::InputBlockerUIUtils
