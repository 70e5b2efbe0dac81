/*
 * Draws a developer tab that ends the running level as won or lost and flips the switches in
 * levelStartCheats. The two end buttons act on the level found in the scene, while the switches
 * only change shared state for levels that begin later.
 */
#include "Game/Scripts/Level/LevelController.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "devtools/Cheats/CheatTab.h"
#include "devtools/Cheats/LevelStartCheats.h"
#include "devtools/Panel/TabText.h"
#include "engine/GameObject.h"

namespace Game {

namespace {

class LevelCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    // Looked up anew in each frame, as the level can go between two of them; without one the tab
    // stops before level is dereferenced.
    LevelController* level = FindBehaviour<LevelController>();
    if (!CheatsAreOpen(level, "This tab is only available in level scene")) return;
    if (Gui::Button("Complete Level", GreenButtonStyle))
      level->Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    if (Gui::Button("Fail Level", RedButtonStyle)) LevelEndDetectionSystem::ForceFail(level->GetWorld());
    LevelStartCheats& cheats = *levelStartCheats;
    flip("Force Mirror X", cheats.forceMirrorLevelX);
    flip("Force Mirror Y", cheats.forceMirrorLevelY);
    flip("Force Type Swap", cheats.forceTypeSwap);
  }

 private:
  static void flip(std::string_view name, bool& flag) {
    // The label is made before the flip, so the new value shows from the next frame on.
    if (Gui::Button(fmt::format("{} {}", name, YesNo(flag)))) flag = !flag;
  }
};

}  // namespace

DEVELOPMENT_TAB(LevelCheatTab)

}  // namespace Game
