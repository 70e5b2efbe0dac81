// What developers send to each other when something went wrong.
#include <algorithm>
#include <stdexcept>

#include "app/PlayerStorage.h"
#include "devtools/Log/Logger.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Panel/TabText.h"
#include "devtools/Replay/FrameRecorder.h"
#include "engine/ImmediateGui.h"
#include "engine/Log.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "services/NativeShare.h"
#include "services/sdk/PublisherCore.h"

namespace Game {

namespace {

// The one way out for the pages here: a single path is wrapped into the list that the native share
// call takes, always as text, the zip of a bug report included.
void shareFile(const Files::Path& path, std::string_view title, std::string_view message) {
  NativeShare::Share({path.string()}, NativeShare::FileType::TEXT, title, message);
}

class BugReportTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (Gui::Button("Share Bug Report")) share();
  }

 private:
  static std::string describe() {
    // Each line of the text ends with a line break, so that share can append its replay line
    // without adding one.
    const System::Device device = System::DeviceInfo();
    return fmt::format("Date:{}\nVersion:{}\nDeviceInfo:{}, {}, {}, {}, {}, {}MB\nCommitHash:{}\nPellarinId:{}\n",
                       TimeText(DateTime::SystemLocal()), System::ApplicationInfo().version, device.model, device.name,
                       device.operatingSystem, device.graphics, device.graphicsVersion, device.graphicsMemoryMegabytes,
                       System::ApplicationInfo().commit, SDK::PublisherUserId());
  }

  static void share() {
    constexpr std::size_t kMostReplays = 3;
    std::string text = describe();
    std::vector<Files::Path> files;
    // Saving comes before listing: the session that runs now is then the newest file and survives
    // the cut below.
    if (Replay::FrameRecorder::Current()) {
      Replay::FrameRecorder::SaveCurrentReplay();
      files = Replay::GetReplayFiles();
      // The list is newest first, so shrinking it drops the oldest: of 5 files the first 3 stay.
      // The min matters when there are fewer, since resize would otherwise fill up with empty
      // paths.
      files.resize(std::min(files.size(), kMostReplays));
      text += fmt::format("ReplayFileCount:{0}\n", files.size());
    } else {
      text += "Replay: Not Recording\n";
    }
    const Files::Path report = Files::PersistentFolder() / "bug_report.txt";
    // The log goes on meanwhile: what is packed is a copy.
    const Files::Path log = Files::TemporaryFolder() / "log.txt";
    if (!Files::WriteWhole(report, text) || !Files::WriteWhole(log, Logger::ReadFullLog()))
      throw std::runtime_error("the bug report can't be written");
    files.push_back(report);
    files.push_back(log);
    if (IsDevelopment()) {
      std::string paths;
      for (const Files::Path& file : files) paths += (paths.empty() ? "" : "\n") + file.string();
      Log::Info("[BugReportTab] files to share:\n{0}\nAdditionalInfo:\n{1}", paths, text);
    }

    std::string name = TimeText(DateTime::SystemLocal());
    // The name becomes part of a path, where a slash would start a folder: "05/03/2024 14:07:09"
    // turns into "05-03-2024_14-07-09", followed by "_bug_report.zip".
    std::ranges::replace_if(name, [](char letter) { return letter == ':' || letter == '/'; }, '-');
    std::ranges::replace(name, ' ', '_');
    const Files::Path archive = Files::TemporaryFolder() / (name + "_bug_report.zip");
    Log::Info("[BugReportTab] {}", archive.string());
    if (!Files::WriteZip(archive, files)) throw std::runtime_error("the bug report can't be packed");
    shareFile(archive, "Bug Report", text);
  }
};

class SharePlayerDataTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    // The copy is written and shared in the very frame of the click; in other frames nothing below
    // runs.
    if (!Gui::Button("Share Initial Player Data")) return;
    const Files::Path path = Files::TemporaryFolder() / "PlayerDataTemp.txt";
    if (!Files::WriteWhole(path, *copiedInitialPlayerData)) throw std::runtime_error("the copy can't be written");
    shareFile(path, "", "");
    Log::Info("[PlayerDataCopyTab] Path: {}", path.string());
  }

  // Filled by CopyInitialPlayerData and read by the button above. Being static, it can be set
  // before a page object exists.
  static inline ProcessState<std::string> copiedInitialPlayerData;
};

class CrashReportTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    // Nothing here catches the exception: it leaves OnGUI at once, and the second button isn't
    // reached in that frame.
    if (Gui::Button("Send Test Crash: Exception")) throw std::runtime_error("a test crash for the crash reporter");
    if (Gui::Button("Send Test Crash: Empty Reference")) ThrowEmptyReference("test crash for the crash reporter");
  }
};

}  // namespace

// Takes the stored text as it is at the moment of the call. What is stored later doesn't change
// the copy until this is called again, so the call has to come while the data is still the initial
// one.
void CopyInitialPlayerData() {
  *SharePlayerDataTab::copiedInitialPlayerData = PlayerStorage::StoredText();
}

DEVELOPMENT_TAB(BugReportTab)
DEVELOPMENT_TAB(SharePlayerDataTab)
DEVELOPMENT_TAB(CrashReportTab)

}  // namespace Game
