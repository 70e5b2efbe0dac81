/*
 * Draws a panel tab with one button for each kept replay; pressing it shares the file. The list is
 * kept between draws and read again on Refresh or Save.
 */
#include <optional>

#include "devtools/Panel/DevPanel.h"
#include "devtools/Replay/FrameRecorder.h"
#include "engine/ImmediateGui.h"
#include "services/NativeShare.h"

namespace Game {

namespace {

class ReplayTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const bool refreshes = Gui::Button("Refresh"), saves = Gui::Button("Save");
    if (saves) Replay::FrameRecorder::SaveCurrentReplay();
    // Comes after the saving, so that the new replay is listed in the same draw.
    if (refreshes || saves || !replayFiles) replayFiles = Replay::GetReplayFiles();
    Gui::Label(fmt::format("Found {0} replays", replayFiles->size()));
    for (const Files::Path& file : *replayFiles)
      if (Gui::Button(file.filename().string()))
        NativeShare::Share({file.string()}, NativeShare::FileType::TEXT, "", "");
  }

 private:
  std::optional<std::vector<Files::Path>> replayFiles;  // none until it is first drawn
};

}  // namespace

DEVELOPMENT_TAB(ReplayTab)

}  // namespace Game
