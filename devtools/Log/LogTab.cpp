/*
 * Shows where the log file lies and how large it is, and offers to open, share, copy or delete it.
 * The size is asked for in each frame, and that call also tells whether there is a file to offer.
 */
#include "devtools/Log/Logger.h"
#include "devtools/Panel/DevPanel.h"
#include "engine/ImmediateGui.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "services/NativeShare.h"

namespace Game {

namespace {

class LogTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const Files::Path path = Logger::LogFilePath();
    Gui::Label("Log File Path: " + path.string());
    std::error_code failed;
    // This overload reports a missing file through failed instead of throwing.
    const auto size = std::filesystem::file_size(path, failed);
    if (failed) {
      Gui::Label("Log file not found.");
    } else {
      // Whole kilobytes, rounded down: 1535 bytes show as 1 kb.
      Gui::Label(fmt::format("File Size: {0} kb", size / 1024));
      Gui::Space(32);
      if (Gui::Button("Open [Editor Only]") && IsDevelopment()) System::OpenFile(path);
      if (Gui::Button("Share")) NativeShare::Share({path.string()}, NativeShare::FileType::TEXT, "", "");
      if (Gui::Button("Copy")) System::SetClipboard(Logger::ReadFullLog());
    }
    if (Gui::Button("Delete")) Logger::DeleteLog();
  }
};

}  // namespace

DEVELOPMENT_TAB(LogTab)

}  // namespace Game
