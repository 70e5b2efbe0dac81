/*
 * Draws one toggle and, on each OnGUI call, starts or ends the picker's auto play to match it;
 * StartAutoPlay returns at once if a player already exists.
 */
#include "devtools/AutoPlay/AutoPlay.h"
#include "devtools/Panel/DevPanel.h"
#include "engine/ImmediateGui.h"

namespace Game {

namespace {

class AutoPlayTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    Gui::Toggle(fmt::format("Picker Auto Play {0}", pickerAutoPlay ? "True" : "False"), pickerAutoPlay);
    if (pickerAutoPlay)
      PickerAutoPlayMono::StartAutoPlay();
    else
      PickerAutoPlayMono::EndAutoPlay();
  }

 private:
  bool pickerAutoPlay = false;
};

}  // namespace

DEVELOPMENT_TAB(AutoPlayTab)

}  // namespace Game
