/*
 * Hands texts and files to the SDK's share sheet, whose calls take the message before the title.
 */
#include "services/NativeShare.h"

#include "services/sdk/ShareSheet.h"

namespace Vesko::NativeShare {

void Share(const std::vector<std::string>& filePaths, FileType type, std::string_view title, std::string_view message) {
  constexpr std::string_view kMimeTypes[] = {"video/*", "audio/*",          "image/*",
                                             "file/*",  "application/pdf*", "text/plain"};
  SDK::ShareSheet::Instance().ShareFiles(filePaths, kMimeTypes[static_cast<int>(type)], message, title);
}

void Share(std::string_view title, std::string_view message) {
  SDK::ShareSheet::Instance().ShareText(message, title);
}

}  // namespace Vesko::NativeShare
