/*
 * Loads the report of this build and presents it twice, as text through ToString and as a tab with
 * copy buttons. Both combine the report with name, version and commit from
 * System::ApplicationInfo, and both use the same helpers for date and debug state.
 */
#include "devtools/Panel/BuildReport.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Panel/TabText.h"
#include "engine/Files.h"
#include "engine/ImmediateGui.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/System.h"

namespace Game {

const EasyBuildReport& EasyBuildReport::GetReport() {
  // Filled by the first call and kept until the program ends, so the file is read once and the
  // returned reference stays valid.
  static const EasyBuildReport report = [] {
    // What a program says that has lost its report.
    EasyBuildReport read{
        .buildMachineName = System::DeviceInfo().name,
        .platform = "editor",
        .branch = "test_branch",
        .gitStatus = "test_git_status",
        .buildTime = (DateTime::SystemUtc() - DateTime::FromUnixMilliseconds(0)).ticks / TimeSpan::kSecond};
    // The report lies beside the asset folder, not in it.
    const Files::Path path = Files::AssetFolder().parent_path() / "BuildReport.json";
    try {
      // A missing file leaves the defaults in place without a word; only text that can't be read
      // as JSON leads to the warning.
      if (const auto text = Files::Read(path)) ReadJson(*text, read, Dialect::Engine, Fill::Fresh, path.string());
    } catch (const JsonError& fault) {
      Log::Warning("{}", fault.what());
    }
    return read;
  }();
  return report;
}

namespace {

std::string buildDate(const EasyBuildReport& report) {
  // The report counts seconds and the conversion takes milliseconds, so 1700000000 becomes
  // 1700000000000, which fits the 64-bit field. The date is then shown in the device's local time.
  return TimeText(DateTime::FromUnixMilliseconds(report.buildTime * 1000).ToLocal());
}

// Settled when this file is compiled, by the same macro that switches assert off, and not taken
// from the report. A missing or old report therefore can't change the answer.
const char* isDebugBuild() {
#ifdef NDEBUG
  return "False";
#else
  return "True";
#endif
}

}  // namespace

std::string EasyBuildReport::ToString() const {
  const System::Application& application = System::ApplicationInfo();
  std::string text;
  // Appends one line to text, which it holds by reference. An empty value still gets its line, so
  // the set of lines is the same for every build.
  const auto add = [&](std::string_view name, std::string_view value) { text += fmt::format("{}: {}\n", name, value); };
  add("Build Name", application.name);
  add("Package Name", application.package);
  add("Version", application.version);
  add("Build Machine Name", buildMachineName);
  add("Build Time", buildDate(*this));
  add("Platform", platform);
  add("Build Notes", buildNotes);
  add("Branch", branch);
  add("Commit Hash", application.commit);
  add("Build Options", buildOptions);
  add("Debug Build", isDebugBuild());
  add("Git Status", gitStatus);
  return text;
}

namespace {

class BuildReportTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const EasyBuildReport& report = EasyBuildReport::GetReport();
    const System::Application& application = System::ApplicationInfo();
    Gui::Label("-- Build Report --");
    Gui::Label("Build Name: " + application.name);
    Gui::Label("Package Name: " + application.package);
    Gui::Label("Application Version: " + application.version);
    Gui::Label("Build Machine Name: " + report.buildMachineName);
    Gui::Label("Build Date: " + buildDate(report));
    Gui::Label("Platform: " + report.platform);
    Gui::Label("Build Notes: " + report.buildNotes);
    Gui::Label("Build Options: " + report.buildOptions);
    Gui::Label(fmt::format("Debug Build: {}", isDebugBuild()));
    Gui::Label("Git");
    Gui::Label("Branch: " + report.branch);
    copyable("Commit Hash: ", application.commit);
    copyable("Git Status: ", report.gitStatus);
  }

 private:
  // Draws name and value with a button below them. Only the value goes to the clipboard, so a
  // copied commit hash can be pasted without its label.
  static void copyable(std::string_view name, const std::string& text) {
    Gui::Label(fmt::format("{}{}", name, text));
    if (Gui::Button("Copy")) System::SetClipboard(text);
  }
};

}  // namespace

DEVELOPMENT_TAB(BuildReportTab)

}  // namespace Game
