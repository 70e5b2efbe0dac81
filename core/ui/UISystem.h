#pragma once
#include "ecs/System.h"

namespace Vesko::UI {

// The one that scene drivers call, early in their update and late in their late update.
class UISystem : public Ecs::SystemBase {
 public:
  void Update();
  void LateUpdate();

 private:
  void showLater();
  void spawnClicked();
  void moveBars();
  void selectClicked();
  void showStates();
};

}  // namespace Vesko::UI
