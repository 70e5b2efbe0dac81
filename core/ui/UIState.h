#pragma once
#include "ecs_bridge/GameObjectEntity.h"

// What the player does reaches systems as components that live until the end of the frame.
namespace Vesko::UI {

struct UIStateComp {
  static constexpr int ACTIVE_STATE = 0, INACTIVE_STATE = 1;  // larger ones are a feature's own: only looks know them
  int state = ACTIVE_STATE;
};
VES_FIELDS(UIStateComp, state)

struct UIStateChangedComp {};  // this frame, or its looks are to be set again
struct ClickedComp {
  Entity buttonEntity;  // whose button it was; others may be told too
};
struct ToggleChangedComp {};

namespace UIState {
void Activate(Entity);
void Deactivate(Entity);
void TriggerStateUpdate(Entity);  // its looks only
}  // namespace UIState

}  // namespace Vesko::UI
