#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

// Lets the player choose a program that takes what the game gives away.
class ShareSheet : public Adapter<ShareSheet> {
 public:
  static ShareSheet& Local();
  virtual void ShareText(std::string_view message, std::string_view title) = 0;
  virtual void ShareFiles(const std::vector<std::string>& paths, std::string_view mimeType, std::string_view message,
                          std::string_view title) = 0;
};

// Puts the text, or the paths of the files, on the clipboard.
class LocalShareSheet final : public ShareSheet {
 public:
  void ShareText(std::string_view message, std::string_view title) override;
  void ShareFiles(const std::vector<std::string>& paths, std::string_view mimeType, std::string_view message,
                  std::string_view title) override;
  CallList calls;
};

}  // namespace SDK
