/*
 * Records each share in calls and puts what is to be shared on the clipboard, where a tester can
 * paste it from.
 */
#include "services/sdk/ShareSheet.h"

#include <fmt/ranges.h>

#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/System.h"

namespace SDK {

ShareSheet& ShareSheet::Local() {
  static Vesko::ProcessState<LocalShareSheet> local;
  return *local;
}

void LocalShareSheet::ShareText(std::string_view message, std::string_view title) {
  calls.Add(fmt::format("text '{}': {}", title, message));
  Vesko::System::SetClipboard(message);
}

void LocalShareSheet::ShareFiles(const std::vector<std::string>& paths, std::string_view mimeType,
                                 std::string_view message, std::string_view title) {
  // One path a line: "a.png" and "b.png" become "a.png\nb.png". An empty list gives an empty text.
  const std::string all = fmt::format("{}", fmt::join(paths, "\n"));
  calls.Add(fmt::format("{} '{}': {} {}", mimeType, title, message, all));
  // Only the paths go there; message and title are kept in calls alone.
  Vesko::System::SetClipboard(all);
  Vesko::Log::Info("On the clipboard, to be shared:\n{}", all);
}

}  // namespace SDK
